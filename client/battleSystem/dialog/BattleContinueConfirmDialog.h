// After a defeat: go on for an orb, or give up.
#pragma once

#include <functional>

class BattleContext;

class BattleContinueConfirmDialog final {
public:
    // Calls one of the two, once: `retry` when the orb is paid, `giveUp` when the player has confirmed that. Neither
    // when the battle has gone meanwhile.
    static void ask(BattleContext& context, std::function<void()> retry, std::function<void()> giveUp);
};
