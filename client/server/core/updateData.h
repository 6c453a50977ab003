// Brings master data and contents up to date, over whatever page is open. It takes an endpoint, so it is defined
// beside that, in client/server/api/session.
#pragma once

#include <functional>

// Calls when that is done. Whoever asks meanwhile waits for the same update.
void updateData(std::function<void()> done);
[[nodiscard]] bool isUpdatingData();
// Takes it off the screen, and nobody is called. What is still missing is fetched after the title.
void giveUpDataUpdate();
