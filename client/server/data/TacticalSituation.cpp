/*
 * Turns a status answer into what the board shows. `unionsOf` picks the unions and gives them
 * positions and ranks; `of` makes a support entry for each, then goes through the command history
 * once to count yells and prayers and to collect attacks. Commands from a union that was not
 * picked are passed over.
 */
#include "client/server/data/TacticalSituation.h"

#include "client/database/model/units.h"
#include "stage/data/Value.h"

#include <algorithm>
#include <map>
#include <set>

using stage::Value;

namespace {

std::vector<TacticalSituation::Union> unionsOf(const Value& data) {
    std::map<int, Value> byId;
    // `emplace` keeps the first entry of a repeated id, and the map's ascending order later
    // decides the positions.
    for (const Value& entry : data["ranking"].items()) byId.emplace(entry["union_id"].toInt32(), entry);

    std::vector<TacticalSituation::Union> unions;
    const auto add = [&](int id, int position) {
        const Value& entry = byId.at(id);
        unions.push_back(
            {.unionId = id, .point = entry["point"].toInt32(), .position = position, .name = entry["name"].toText()});
    };
    const int own = data["my_union_id"].toInt32();
    if (byId.contains(own)) add(own, 1);
    // Starts at 1 even when the own union is missing, so that place stays free. With 7 as the own
    // id, 3, 5 and 9 get positions 2, 3 and 4, and 12 is left out.
    int position = 1;
    for (const auto& [id, entry] : byId)
        if (id != own && position < static_cast<int>(TacticalSituation::POSITIONS)) add(id, ++position);

    // Distinct points, highest first: 300, 300 and 100 give the ranks 1, 1 and 2. Only the unions
    // picked above count.
    std::set<int, std::greater<>> points;
    for (const auto& it : unions) points.insert(it.point);
    for (auto& it : unions) it.rank = 1 + static_cast<int>(std::distance(points.begin(), points.find(it.point)));
    return unions;
}

} // namespace

TacticalSituation TacticalSituation::of(const Value& answer, int playerUserId) {
    const Value& data = answer["data"];
    TacticalSituation it{.isMatching = data["is_matching"].toInt32() != 0,
                         .leaderUserId = data["my_union_leader_user_id"].toInt32(),
                         .bonuses = UnionBonuses::in(answer),
                         .unions = unionsOf(data)};
    for (const Union& shown : it.unions) it.supports.push_back({.unionId = shown.unionId});

    for (const Value& entry : data["command_history"].items()) {
        const int command = entry["command"].toInt32(), from = entry["union_id"].toInt32();
        const auto support = std::ranges::find(it.supports, from, &Support::unionId);
        if (support == it.supports.end()) continue;
        if (command == TacticalSituationUtil::COMMAND_YELL) ++support->yells;
        if (command == TacticalSituationUtil::COMMAND_PRAY) ++support->prayers;
        // A full list of attacks does not end the loop, because later yells and prayers still have
        // to be counted.
        if (command != TacticalSituationUtil::COMMAND_ATTACK || it.attacks.size() == CREATE_UNIT_LIMITE_COUNT) continue;

        const int to = entry["to_union_id"].toInt32();
        if (entry["user_id"].toInt32() == playerUserId || to == from) continue;
        if (std::ranges::count(it.unions, to, &Union::unionId) == 0) continue;
        // An attack whose unit is not in the master data is dropped and uses up none of the
        // places.
        if (const auto unit = MUnitModel::findone({{"mst_unit_id", entry["leader_unit_id"].toInt32()}}))
            it.attacks.push_back({from, to, entry["result"].toInt32(), unit->mst_unit_file_id});
    }
    return it;
}
