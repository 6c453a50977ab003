// How the player is told of a failed download. It is handed in, since files know nothing of dialogs.
#pragma once

#include <functional>

class GameError;

using RetryQuestion = std::function<void(const GameError& error, std::function<void()> retry)>;
