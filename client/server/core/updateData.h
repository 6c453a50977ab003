// Brings master data and contents up to date, over whatever page is open.
#pragma once

#include <functional>

// Calls when that is done. Whoever asks meanwhile waits for the same update; when the player gives it up, nobody is
// called.
void updateData(std::function<void()> done);
