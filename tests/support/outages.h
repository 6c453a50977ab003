// What may fail alone, for as long as it likes, since the game goes on without it. And what may change at any moment.
#pragma once

#include "client/database/data/quests.h"
#include "client/database/data/shop.h"
#include "sample/server/SampleWorld.h"
#include "sample/world/values.h"

#include <algorithm>
#include <string>
#include <vector>

// Gives tests the means to disturb a running sample world: endpoints to break, ways to break them,
// and a shift of prices in the master tables. The two lists know nothing of each other, so any
// outage can be paired with any endpoint.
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

// Two statuses with a message, two without, and a dead line for which no status is set: both an
// answer that refuses and a broken connection are covered.
inline const std::vector<sample::Trouble> OUTAGES{{.status = 404, .message = "ただいま使えません。"},
                                                  {.status = 500, .message = "ただいま使えません。"},
                                                  {.status = 503},
                                                  {.status = 408},
                                                  {.line = sample::Trouble::Line::Dead}};

// Behind whatever question is open.
inline void changePrices(sample::SampleWorld& world, int step) {
    world.with([step](sample::GameServer& game) {
        const auto shift = [&]<class Row>(const char* table, int Row::*price) {
            // Each row is a copy, so a new price reaches the table only through put.
            for (Row row : game.master.all<Row>()) {
                // No price falls below 1, so a step back need not restore it: 3 with a step of -5
                // becomes 1, and +5 then makes 6.
                row.*price = std::max(1, row.*price + step);
                game.master.put(table, sample::toValue(row), game.now());
            }
        };
        // All three tables shift within one change.
        game.change([&] {
            shift("mst_gacha", &MGachaModelData::require_item_num);
            shift("mst_medal_shop_item", &MMedalShopItemModelData::medal_num);
            // Row is spelled out because the type of a pointer to an inherited member names the
            // base that declares it; deduction would then take that base for the row instead of
            // MQuestModelData.
            shift.operator()<MQuestModelData>("mst_quest", &MQuestModelData::stamina_cost);
        });
    });
}
