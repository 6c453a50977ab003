/*
 * Calls the rules of the game directly, without a server or a client. The fixture fills the master
 * data and then a realm of sample accounts, both at one fixed time, and the tests hand that time
 * on, so nothing depends on the real clock. Refusals are exceptions, which refusalOf() turns into
 * numbers that can be compared. The test of chance at the end needs no realm and works by counting
 * many rolls.
 */
#include "sample/server/rules.h"

#include "client/database/data/quests.h"
#include "client/database/data/units.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"
#include "sample/server/Chance.h"
#include "sample/server/people.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace sample;
using stage::Value;

namespace {

constexpr int COMPLAINT = -1;

// The number of the refusal; 0 when there is none.
template <class Function> int refusalOf(Function function) {
    // Another kind of exception is not caught here and fails the test.
    try {
        function();
        return 0;
    } catch (const Refusal& refusal) {
        EXPECT_NE(refusal.message, "");
        return refusal.status == StatusCode::BAD_REQUEST ? COMPLAINT : refusal.error_no;
    }
}

class SharedRules : public testing::Test {
protected:
    SharedRules() {
        master.takeFiles(NOW);
        populate(realm, master, NOW);
    }
    // The name must begin the mail of an account that exists, as the search result is used at
    // once. Changes to the returned player stay in the realm.
    Player& account(const std::string& name) {
        const auto isIt = [&](const auto& entry) { return entry.second->mail.starts_with(name); };
        return realm.players.change(std::ranges::find_if(realm.players, isIt)->first);
    }

    static constexpr std::int64_t NOW = 1'500'000'000;
    MasterData master;
    Realm realm;
};

TEST_F(SharedRules, BoughtOrbsGoFirstAndNobodyPaysWhatIsNotThere) {
    Player player{.status = {.gold = 100, .orb = 2, .gift_orb = 5}};
    payOrbs(player, 1);
    EXPECT_EQ(std::pair(player.status.orb, player.status.gift_orb), std::pair(1, 5));
    EXPECT_EQ(refusalOf([&] { payOrbs(player, 7); }), ErrorCode::ORB_SHORTAGE);
    // The refused 7 has taken nothing: 1 bought and 5 given orbs are still there, and paying 3
    // leaves 0 and 3.
    payOrbs(player, 3);
    EXPECT_EQ(std::pair(player.status.orb, player.status.gift_orb), std::pair(0, 3));
    EXPECT_EQ(refusalOf([&] { payOrbs(player, -1); }), COMPLAINT);
    // This is 2^32 + 1, which cut down to 32 bits would be 1 and could be paid from 100 gold.
    EXPECT_EQ(refusalOf([&] { payGold(player, 0x1'0000'0001); }), ErrorCode::GOLD_SHORTAGE);
    EXPECT_EQ(refusalOf([&] { payGold(player, 100); }), 0);
    EXPECT_EQ(refusalOf([&] { payItems(player, 3, 1); }), ErrorCode::EVOLUTION_ITEM_SHOTAGE);
}

TEST_F(SharedRules, StaminaRecoversFromTheFirstPaymentAndIsFullAtANewRank) {
    Player player;
    setRank(player, master, 1);
    const TUserStatusModelData& status = player.status;
    payStamina(player, 10, NOW);
    payStamina(player, 10, NOW + 100);
    EXPECT_EQ(refusalOf([&] { payStamina(player, 11, NOW + 100); }), ErrorCode::STAMINA_SHOTAGE);
    // Of the 400 seconds since the first payment 360 become stamina. The other 40 stay counted, so
    // the timestamp moves to NOW + 360 and not to the time of the call.
    recoverStamina(player, NOW + 400);
    EXPECT_EQ(status.stamina, 12);
    EXPECT_EQ(status.stamina_timestamp, NOW + 360);

    EXPECT_FALSE(gainExp(player, master, 49));
    EXPECT_EQ(status.stamina, 12);
    // 49 and 160 make 209 exp, enough to rise two ranks in one step, from 1 to 3.
    EXPECT_TRUE(gainExp(player, master, 160));
    EXPECT_EQ(std::tuple(status.rank, status.exp, status.stamina, status.max_friend), std::tuple(3, 209, 31, 32));
    EXPECT_EQ(status.stamina_timestamp, 0);
}

TEST_F(SharedRules, DropsOverfillTheBoxAndAreNewOnlyOnce) {
    constexpr int DRAGON = 81, FODDER = 129;
    Player& player = account("tamekomi");
    Gifts gifts(player, master, NOW);
    EXPECT_EQ(refusalOf([&] { refuseOverfullBox(player); }), 0);
    EXPECT_FALSE(gifts.give(ItemType::UNIT, DRAGON, 1));
    gifts.giveBeyondRoom(ItemType::UNIT, DRAGON, 2);
    gifts.giveBeyondRoom(ItemType::UNIT, FODDER, 1);
    EXPECT_EQ(gifts.units()["user_units"].size(), 3);
    // Two dragons came but the kind is listed once, and the fodder is not listed, so it was not
    // new to this account.
    EXPECT_EQ(gifts.units()["new_units"], Value::list({DRAGON}));
    EXPECT_EQ(refusalOf([&] { refuseOverfullBox(player); }), ErrorCode::UNIT_POSSESSION_LIMIT);

    // With all three given up, the dragon is still not new below: what was once owned counts, not
    // what is in the box.
    for (const Value& unit : gifts.units()["user_units"].items())
        giveUp(player, unit["user_unit_id"].toInt32(), {1, 2});
    Gifts later(player, master, NOW);
    later.giveBeyondRoom(ItemType::UNIT, DRAGON, 1);
    EXPECT_EQ(later.units()["new_units"].size(), 0);
}

TEST_F(SharedRules, AGreetingKeepsWhatFindsNoRoom) {
    Player& player = account("kayoi");
    player.last_login = NOW;
    player.days_in_a_row = 1; // the next day brings 50 friend points, and 30 for units that were lent
    player.status.friend_point = 9960;
    const std::size_t presents = player.presents.size();
    welcome(player, master, NOW + DAY);
    // The 30 points fit, 9960 + 30, but the 50 do not. They are not split and go whole into the
    // present box.
    EXPECT_EQ(player.status.friend_point, 9990);
    ASSERT_EQ(player.presents.size(), presents + 1);
    EXPECT_EQ(player.presents.back().item_num, 50);
}

TEST_F(SharedRules, OnlyAFreeUnitIsGivenUp) {
    constexpr int PROTECTED = 1, IN_USE = 2;
    Player& player = account("kayoi");
    const auto idAt = [&](std::size_t index) { return player.units.at(index).user_unit_id; };
    player.decks.back().position_4 = idAt(5);
    player.union_id = 1;
    player.defense_2 = idAt(6);
    // The order matters for unit 7: it is free the first time and gone the second. The ids are
    // read before the loop, as giving a unit up may shift the places.
    const std::pair<int, int> cases[] = {{idAt(0), IN_USE}, {idAt(4), PROTECTED}, {idAt(5), IN_USE}, {idAt(6), IN_USE},
                                         {idAt(7), 0},      {idAt(7), COMPLAINT}, {0, COMPLAINT}};
    for (const auto& it : cases)
        EXPECT_EQ(refusalOf([&] { giveUp(player, it.first, {PROTECTED, IN_USE}); }), it.second) << it.first;
}

TEST_F(SharedRules, ACardShowsTheLeaderOrNobody) {
    Player& player = account("kayoi");
    player.decks.front().position_1 = player.units.at(1).user_unit_id;
    EXPECT_EQ(card(player)["leader_unit_data"]["bonus_hp"].toInt32(), 12);
    EXPECT_EQ(card(addPlayer(realm, master, NOW))["leader_unit_data"]["mst_unit_id"], Value(0));
}

TEST_F(SharedRules, OtoriCanMakeAContractWithEitherBase) {
    for (const int id : {1, 4}) {
        Player player = account("otori");
        const auto recipe = master.get<MContractCostModelData>(id);
        const int top = master.get<MUnitModelData>(recipe.mst_unit_id).max_level;
        EXPECT_TRUE(std::ranges::any_of(
            player.units, [&](const auto& it) { return it.mst_unit_id == recipe.mst_unit_id && it.level == top; }));
        for (const Value& need : stage::parseJson(recipe.require_items).items()) {
            // Each beast is given up as soon as it is found, so one unit cannot serve two needs.
            // The player is a copy, which leaves the account whole for the other recipe.
            const auto beast = std::ranges::find_if(player.units, [&](const auto& it) {
                return it.mst_unit_id == need["mst_unit_id"].toInt32() && it.charisma >= need["charisma"].toInt32();
            });
            ASSERT_NE(beast, player.units.end()) << writeJson(need);
            EXPECT_EQ(refusalOf([&] { giveUp(player, beast->user_unit_id, {1, 2}); }), 0);
        }
    }
}

TEST_F(SharedRules, AScheduleGoesByTheTimeAndThePlayerHandedIn) {
    const Schedule fridayNoon{.time_flg = 1,
                              .start_time = "12:00:00",
                              .end_time = "12:59:59",
                              .offset_time = "01:00:00",
                              .offset_num = 2,
                              .day_flg = 1,
                              .day = 5};
    // Player 2 has the hour from 12:00:00 to 12:59:59, the last second included, and player 3 has
    // it one hour later. The last case is a Saturday.
    const struct {
        const char* time;
        int player;
        bool isOpen;
    } cases[] = {{"2015-06-12 11:59:59", 2, false}, {"2015-06-12 12:00:00", 2, true},  {"2015-06-12 12:59:59", 2, true},
                 {"2015-06-12 13:00:00", 2, false}, {"2015-06-12 12:30:00", 3, false}, {"2015-06-12 13:30:00", 3, true},
                 {"2015-06-13 12:30:00", 2, false}};
    for (const auto& it : cases)
        EXPECT_EQ(isOpen(fridayNoon, {.status = {.user_id = it.player}}, DateUtil::getUnixTimeFromDateString(it.time)),
                  it.isOpen)
            << it.time << " for " << it.player;
}

TEST(Chance, KeepsItsOddsAndEachPurposeToItself) {
    Chance chance(7), same(7), other(8);
    // Here the skill rolls are fixed while the other generator with the same seed really rolls
    // them, and still both throw the same dice for drops.
    same.fix("skill", true);
    int hits = 0, unlike = 0;
    std::map<int, int> picked;
    for (int i = 0; i < 10'000; ++i) {
        hits += chance.happens("skill", 10);
        ASSERT_TRUE(same.happens("skill", 10));
        ++picked[chance.pick("draw", {{21, 1}, {22, 0}, {23, 3}})];
        const int die = chance.between("drop", 1, 6);
        ++picked[die];
        ASSERT_EQ(same.between("drop", 1, 6), die);
        unlike += other.between("drop", 1, 6) != die;
    }
    EXPECT_NEAR(hits, 1000, 100);
    EXPECT_NEAR(picked[21], 2500, 150);
    // Two unrelated dice differ in five throws of six, which is 8333 of 10000.
    EXPECT_NEAR(unlike, 8333, 150);
    // Unit 22 has the weight 0 and must never be picked, so 21 and 23 are the two.
    EXPECT_EQ(picked.size(), 8) << "six sides and two units";
    EXPECT_FALSE(same.happens("skill", 0));

    same.fixNext("draw", {30, 81});
    // The two numbers set beforehand come first, though the list does not hold them, and then the
    // list decides again.
    for (const int unit : {30, 81, 21}) EXPECT_EQ(same.pick("draw", {{21, 1}}), unit);
}

} // namespace
