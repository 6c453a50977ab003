// One union, as a list or the status tells of it. What an answer lacks, or gives out of range, keeps the value here.
#pragma once

#include "client/database/data/friends.h"

#include <vector>

namespace stage {
class Value;
}

struct UnionData {
    TUnionMemberModelData userData; // the master; from the status, only the name
    std::string unionName, leaderName;
    std::string comment; // the introduction, for everybody
    std::string memo;    // the strategy, for members
    int leaderUserId = -1, unionId = -1, unionClass = -1, policy = -1, joiningLimit = -1, memberNum = -1;
    int requested = -1; // only lists tell it
    int rate = 0;

    [[nodiscard]] static std::vector<UnionData> fromList(const stage::Value& entries);
    [[nodiscard]] static UnionData fromStatus(const stage::Value& status);
};
