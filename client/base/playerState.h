// What a class without objects remembers of the player for one run. It is gone with the run, or with the account when
// this device forgets that.
#pragma once

#include "client/base/Run.h"

struct ForgottenPlayers {
    int count = 0; // in this run
};

template <class State> [[nodiscard]] State& playerState() {
    struct Held {
        int players = 0;
        State state;
    };
    Held& held = runState<Held>();
    const int players = runState<ForgottenPlayers>().count;
    if (std::exchange(held.players, players) != players) held.state = {};
    return held.state;
}

inline void endPlayerStates() {
    ++runState<ForgottenPlayers>().count;
}
