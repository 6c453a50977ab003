// Opens another session for the same player in the middle of a game, for the token that comes with it. The page, the
// day and all that is stored stay as they are. It takes an endpoint, so it is defined beside that, in
// client/server/api/session.
#pragma once

#include <functional>
#include <string>

// In place of the session `earlier`. Whoever asks for the same one shares it. A failure has the usual ways out.
void renewSession(const std::string& earlier, std::function<void()> renewed);
