/*
 * Builds unions from two shapes of answer, the entries of a list and a single status. `profileOf`
 * reads what both have in common; its callers pass the leader's id and name, which stand in
 * different places. Numbers go through `take`, so one out of range leaves the field's default in
 * place.
 */
#include "client/server/data/UnionData.h"

#include "client/database/model/friends.h"
#include "client/server/data/UnionConstant.h"

#include <climits>

using stage::Value;

namespace {

void take(int& field, const Value& value, int least, int most = INT_MAX) {
    // The fallback lies just below the range, so a value that yields no number fails the check
    // like any other: a class of 0 or 5 is ignored, 1 to 4 are taken.
    if (const int number = value.toInt32(least - 1); number >= least && number <= most) field = number;
}

UnionData profileOf(const Value& entry, const Value& masterId, const Value& masterName) {
    UnionData it;
    it.unionName = entry["name"].toText();
    it.leaderName = it.userData.name = masterName.toText();
    it.comment = entry["comment"].toText();
    take(it.leaderUserId, masterId, 1);
    take(it.unionId, entry["union_id"], 1);
    take(it.unionClass, entry["class"], UnionConstant::CLASS_B, UnionConstant::CLASS_SS);
    take(it.policy, entry["policy"], UnionConstant::POLICY_MATTARI, UnionConstant::POLICY_HONKIMODE);
    take(it.joiningLimit, entry["joining_limit"], UnionConstant::JOINING_LIMIT_AUTO,
         UnionConstant::JOINING_LIMIT_MANUAL);
    take(it.memberNum, entry["member_num"], 1);
    take(it.rate, entry["rate"], 1);
    return it;
}

} // namespace

std::vector<UnionData> UnionData::fromList(const Value& entries) {
    std::vector<UnionData> unions;
    for (const Value& entry : entries.items()) {
        const Value& master = entry["union_leader_data"];
        UnionData& it = unions.emplace_back(profileOf(entry, master["user_id"], master["name"]));
        // Replaces the whole of `userData`, including the name that `profileOf` put there;
        // `leaderName` keeps its own copy.
        it.userData = TUnionMemberModel::parseData(master);
        take(it.requested, entry["requested"], UnionConstant::REQUESTED_OFF, UnionConstant::REQUESTED_ON);
    }
    return unions;
}

UnionData UnionData::fromStatus(const Value& status) {
    UnionData it = profileOf(status, status["leader_user_id"], status["leader_user_name"]);
    it.memo = status["memo"].toText();
    return it;
}
