// The units that members dispatch, and the party that the master makes of them.
#include "client/database/data/units.h"
#include "sample/server/unionFront.h"

#include <algorithm>
#include <set>

using stage::Value;

namespace sample {

namespace {

// Gathers the units that members lend and turns them into the union's defense party. dispatch
// writes up to two unit ids into the player's defense fields, dispatchedUnits makes the pool of
// them, and arrange fills the party's places from that pool. seed prepares this for a realm:
// equipOthers gives the scripted players a second unit to lend, and each new union then gets a
// first party.
Value getParty(Call& call) {
    return byPosition(defenseParty(call.realm, ownUnion(call).union_id));
}

Value getPool(Call& call) {
    Value list = Value::list();
    for (const LentUnit& lent : dispatchedUnits(call.realm, ownUnion(call).union_id)) list.add(toValue(lent.unit));
    return list;
}

Value dispatch(Call& call) {
    const int unionId = ownUnion(call).union_id;
    const int first = call.fields.integer("position_1"), second = call.fields.integer("position_2");
    // An id of 0 leaves the place empty, so two zeros withdraw both units.
    for (const int id : {first, second})
        if (id != 0 && std::ranges::count(call.player.units, id, &TUserUnitModelData::user_unit_id) == 0)
            refuse(0, "そのユニットは派兵できません。");
    if (first != 0 && first == second) refuse(0, "同じユニットは、一度しか派兵できません。");
    call.player.defense_1 = first;
    call.player.defense_2 = second;
    defenseParty(call.realm, unionId); // a withdrawn unit leaves it now, and for good
    return {};
}

Value arrange(Call& call) {
    const int unionId = ledUnion(call).union_id;
    // Must stay unchanged while the places are filled: lentAmong's results point into it, and
    // taken tells units apart by their addresses.
    const std::vector<LentUnit> pool = dispatchedUnits(call.realm, unionId);
    DefenseParty party;
    std::set<const LentUnit*> taken;
    for (std::size_t i = 0; i < party.size(); ++i) {
        const std::string position = "position_" + std::to_string(i + 1);
        const int unitId = call.fields.integer(position);
        if (unitId == 0) continue;
        const LentUnit* const lent = lentAmong(pool, call.fields.integer(position + "_user_id"), unitId);
        if (!lent) refuse(0, "そのユニットは、派兵されていません。");
        if (!taken.insert(lent).second) refuse(0, "同じユニットは、一度しか編成できません。");
        party[i] = lent->unit;
    }
    // Reached after every place has passed its checks, so a refusal halfway leaves the earlier
    // party standing.
    setDefenseParty(call.realm, unionId, party);
    return {};
}

// Each of the others gets a second unit, of the kind that leads for the one before, and dispatches both.
void equipOthers(Realm& realm, const MasterData& master, std::int64_t now) {
    constexpr int FAWN = 44;
    int kindId = FAWN;
    for (const auto& entry : realm.players) {
        if (!isScripted(*entry.second)) continue;
        // A copy and not a reference, because addUnit below adds to the same player's units and
        // could move them.
        const TUserUnitModelData leader = entry.second->units.front();
        // The exchange passes each leader's kind on to the next scripted player. Leaders of the
        // kinds 7, 9 and 12 get 44, 7 and 9 as second units. It stands before the test of the unit
        // count, so players already equipped keep their link in the chain.
        const auto kind = master.get<MUnitModelData>(std::exchange(kindId, leader.mst_unit_id));
        if (entry.second->units.size() > 1) continue;
        Player& player = realm.players.change(entry.first);
        // As strong as the leader, up to the limit of its kind: level 30 with a limit of 20 gives
        // 20.
        const int second = addUnit(player, kind, std::min(leader.level, kind.max_level), now).user_unit_id;
        player.decks.front().position_2 = second;
        if (player.union_id == 0) continue;
        player.defense_1 = leader.user_unit_id;
        player.defense_2 = second;
    }
}

// A first party is the leaders of the master and of the next three members.
void seed(Realm& realm, const MasterData& master, std::int64_t now) {
    // Has to come first, since the pools below are made of what it dispatches.
    equipOthers(realm, master, now);
    for (const auto& entry : realm.unions) {
        if (!realm.isNew("defense/" + std::to_string(entry.first))) continue;
        std::vector<LentUnit> pool = dispatchedUnits(realm, entry.first);
        // Sorts by position and, within one position, puts the master first, as false comes before
        // true. The stable sort leaves the other members in the order of the pool.
        std::ranges::stable_sort(pool, {}, [&](const LentUnit& it) {
            return std::pair(it.position, it.unit.user_id != entry.second->master_id);
        });
        DefenseParty party;
        // A pool of fewer units than places leaves the remaining places at their default.
        for (std::size_t i = 0; i < party.size() && i < pool.size(); ++i) party[i] = pool[i].unit;
        setDefenseParty(realm, entry.first, party);
    }
}

} // namespace

Feature unionDefenseFeature() {
    return {.endpoints = {{"get_defense_union_deck", Base::Session, {}, getParty},
                          {"get_defense_union_deck_list", Base::Session, {}, getPool},
                          {"chg_request_defense_union_deck", Base::Update, {"position_1", "position_2"}, dispatch},
                          {"chg_defense_union_deck",
                           Base::Update,
                           {"position_1", "position_2", "position_3", "position_4", "position_1_user_id",
                            "position_2_user_id", "position_3_user_id", "position_4_user_id"},
                           arrange}},
            .seed = seed};
}

} // namespace sample
