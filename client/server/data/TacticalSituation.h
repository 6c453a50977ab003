// What the board shows of one status answer. Whatever it has no place or no figure for is left out here.
#pragma once

#include "client/server/data/TacticalSituationUtil.h"

#include <vector>

struct TacticalSituation {
    static constexpr std::size_t POSITIONS = 4, CREATE_UNIT_LIMITE_COUNT = 8;

    struct Union {
        int unionId = 0, point = 0;
        int position = 0; // 1 is the player's own, the others follow by their ids
        int rank = 0;     // equal points share one, and the next follows without a gap
        std::string name;
    };
    struct Support {
        int unionId = 0, yells = 0, prayers = 0;
    };
    struct Attack {
        int fromUnionId = 0, toUnionId = 0, result = 0;
        std::string unitFileId;
    };

    [[nodiscard]] static TacticalSituation of(const stage::Value& answer, int playerUserId);

    bool isMatching = false; // the union fights today
    int leaderUserId = 0;    // of the player's union
    UnionBonuses bonuses;
    std::vector<Union> unions;     // by position
    std::vector<Support> supports; // of the same unions
    std::vector<Attack> attacks;   // the first few of other players
};
