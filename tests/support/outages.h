// What may fail alone, for as long as it likes: the game goes on without it.
#pragma once

#include "sample/server/SampleWorld.h"

#include <string>
#include <vector>

inline const std::vector<std::string> DISPENSABLE_ENDPOINTS{"get_mypage_data",
                                                            "get_union_chat",
                                                            "get_union_battle_status",
                                                            "chg_gvg_tutorial_status",
                                                            "send_client_error",
                                                            "receive_present",
                                                            "chg_deck",
                                                            "exec_gacha",
                                                            "exec_payment",
                                                            "clear_quest",
                                                            "get_accompany_list"};

inline const std::vector<sample::Trouble> OUTAGES{{.status = 404, .message = "ただいま使えません。"},
                                                  {.status = 500, .message = "ただいま使えません。"},
                                                  {.status = 503},
                                                  {.status = 408},
                                                  {.line = sample::Trouble::Line::Dead}};
