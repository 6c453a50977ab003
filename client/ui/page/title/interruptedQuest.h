// A quest that was left in its middle can be taken up again at the next start.
#pragma once

#include <functional>

// Asks the player when there is one, and calls when the game goes on without it.
void offerInterruptedQuest(std::function<void()> goOn);
