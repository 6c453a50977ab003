// Opens another session for the same player in the middle of a game, for the token that comes with it. The page, the
// day and all that is stored stay as they are. It takes an endpoint, so it is defined beside that, in
// client/server/api/session.
#pragma once

#include <functional>

// With `failed` nobody is told of a failure; else the player has the usual ways out of it.
void renewSession(std::function<void()> renewed, std::function<void()> failed = nullptr);
