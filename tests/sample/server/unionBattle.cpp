// The union battle as the server keeps it.
#include "sample/server/unionFront.h"
#include "tests/support/Client.h"
#include "tests/support/battles.h"

#include <gmock/gmock.h>

using namespace sample;

namespace {

// Sent as the difficulty of an attack and also used in wins() to work out how often enemies use
// their skills.
constexpr int NORMAL = 1, EXPERT = 3;

class UnionWar : public testing::Test {
protected:
    // Tests begin at 13:00 on the day after the world's own. The world must run before its time is
    // asked, and day is the midnight from which the tests count seconds.
    void SetUp() override {
        world.start();
        day = startOfDay(world.with([](auto& game) { return game.now(); })) + DAY;
        world.setClock(day + 13 * 3600);
        world.with([&](auto& game) { join(game.realm, 2, 1, day); });
    }
    void logIn(const std::string& account) {
        // Remembered because attack() and wins() look up this player's decks and units in the
        // world.
        _account = account;
        client.emplace(world);
        client->login = world.login(account);
        client->start();
        client->fetch();
    }
    Value status() { return client->read("get_union_battle_status")["data"]; }
    Value attack(int unionId, int difficulty = NORMAL, Client::Fields fields = {}) {
        // merge() keeps what is already there, so a field handed in, such as another deck_id, wins
        // over the default.
        fields.merge(Client::Fields{{"difficulty", std::to_string(difficulty)},
                                    {"union_id", std::to_string(unionId)},
                                    {"deck_id", std::to_string(world.player(_account).decks.front().user_deck_id)}});
        return client->change("start_union_attack", fields);
    }
    Value end(const std::string& endpoint, const Value& start) {
        return client->change(endpoint, {{"union_battle_token", start["data"]["union_battle_token"].toText()}});
    }
    // Of twenty, with the first deck, by themselves and without help.
    int wins(int unionId, int difficulty) {
        // One start supplies the enemies for all twenty battles, which are fought here and not
        // reported to the server. The seeds 1 to 20 make the count repeatable, and each battle
        // gets a quest and a party of its own, so none begins with the wounds of another.
        const Value start = attack(unionId, difficulty);
        const sample::Player player = world.player(_account);
        int won = 0;
        for (std::uint64_t seed = 1; seed <= 20; ++seed) {
            const auto quest = std::make_shared<QuestData>();
            std::vector<std::shared_ptr<QuestUnitData>> party;
            for (std::size_t i = 0; i < 4; ++i)
                party.push_back(QuestUnitData::createInstance(player.units.at(i), battles::rows()));
            battles::place(*quest, party);
            quest->questType = QuestData::QUEST_TYPE_UNION;
            quest->parseJSONObjectForUnion(start["data"], battles::rows());
            SeededRandom random(seed);
            BattleWatcher nobody;
            Battle battle({quest}, BattleRules::UNION_ATTACK, random, nobody);
            // This makes 50 on NORMAL, 30 + 20 * 1, and 90 on EXPERT, 30 + 20 * 3.
            battle.enemySkillRate = 30 + 20 * difficulty;
            won += battles::fightQuest(battle);
        }
        return won;
    }

    SampleWorld world;
    std::optional<Client> client;
    std::int64_t day = 0;

private:
    std::string _account;
};

TEST_F(UnionWar, TheDifficultiesSuitTheAccounts) {
    logIn("kayoi");
    int best = 0;
    // One suitable opponent is enough, so the best count of the three is judged.
    for (const int opponent : {3, 4, 7}) best = std::max(best, wins(opponent, NORMAL));
    EXPECT_GE(best, 18);
    logIn("otori");
    EXPECT_EQ(wins(3, NORMAL), 20);
    EXPECT_LT(wins(3, EXPERT), 20);
    EXPECT_GT(wins(4, EXPERT), 0);
}

TEST_F(UnionWar, TheOthersFightTheSameHoweverOftenOneLooks) {
    logIn("otori");
    const auto standing = [&](int looks) {
        // Throws away the battle kept for union 7, so that both calls fight the day from the same
        // beginning, though the second turns the clock back.
        world.with([](auto& game) { game.realm.template shelf<Front>().erase(7); });
        for (int look = 1; look <= looks; ++look) {
            // Spreads the looks over 14100 seconds from 14:00. A single look falls at 17:55; seven
            // come about every 2014 seconds, and the last of them is at 17:55 again.
            world.setClock(day + 14 * 3600 + look * (3 * 3600 + 55 * 60) / looks); // the last in a pause
            status();
        }
        return status();
    };
    const Value once = standing(1);
    EXPECT_EQ(once["command_history"].size(), 0U);
    EXPECT_EQ(standing(7)["ranking"], once["ranking"]);
    std::vector<int> points;
    for (const Value& entry : once["ranking"].items()) points.push_back(entry["point"].toInt32());
    EXPECT_LT(std::ranges::max(points) - std::ranges::min(points), 1800) << "two wins on expert";

    const auto chats = world.with([](auto& game) { return game.realm.template of<Board>(7).chats; });
    EXPECT_GT(std::ranges::count(chats, Chat::REWARD, &Chat::type), 0);
}

TEST_F(UnionWar, ADayMovesEveryRateAndClassByItsRanking) {
    logIn("otori");
    const auto unions = [&] {
        return world.with([](auto& game) {
            std::map<int, Union> all;
            // Copies each union, so that before does not move along with the realm.
            for (const auto& [id, it] : game.realm.unions) all[id] = *it;
            return all;
        });
    };
    world.with([](auto& game) { game.realm.unions.change(7).rate = 1890; });
    std::map<int, Union> before = unions();
    // This look comes first, so that the battle of the day is under way when the next line gives
    // one side a lead of a million points.
    status();
    world.with([](auto& game) { game.realm.template of<Front>(7).sides.front().point = 1'000'000; });
    world.setClock(day + DAY - 60); // in the last pause
    const Value ranking = status()["ranking"];
    std::map<int, Union> after = unions();
    EXPECT_EQ(after[7].rate, 1926);
    EXPECT_EQ(after[7].unionClass, 4) << "from S to SS";
    int sum = 0;
    for (const Value& side : ranking.items()) {
        const int id = side["union_id"].toInt32();
        // What one union gains the others in the ranking lose, so the changes add up to nothing.
        sum += after[id].rate - before[id].rate;
    }
    EXPECT_EQ(sum, 0);
    status();
    EXPECT_EQ(unions()[7].rate, 1926) << "once a day";
}

TEST_F(UnionWar, AnAttackMeetsTheMastersParty) {
    logIn("otori");
    Client::Fields party{{"position_1", "1"},         {"position_1_user_id", "171"}, {"position_2", "0"},
                         {"position_2_user_id", "0"}, {"position_3", "1"},           {"position_3_user_id", "171"},
                         {"position_4", "0"},         {"position_4_user_id", "0"}};
    for (const auto& [owner, status] : {std::pair("171", 500), std::pair("101", 500), std::pair("3", 200)}) {
        // Position 3 alone varies. Unit 1 of player 171 already stands at position 1, and player
        // 101 is refused as well. The party with player 3 is accepted and is the one met below.
        party["position_3_user_id"] = owner;
        EXPECT_EQ(client->change("chg_defense_union_deck", party)["status"].toInt32(), status) << owner;
    }
    logIn("kayoi");
    EXPECT_EQ(client->change("chg_defense_union_deck", party)["status"].toInt32(), 500);
    // Reads the party back through an attack by the other account. A position sent as 0 comes back
    // as none.
    const Value enemies = attack(7)["data"]["enemy_data"];
    EXPECT_EQ(enemies["position_1"]["mst_unit_id"].toInt32(), 26);
    EXPECT_EQ(enemies["position_3"]["user_id"].toInt32(), 3);
    EXPECT_TRUE(enemies["position_2"].isNone());
}

TEST_F(UnionWar, RefusalsCostNothingAndLateWinsCountNothing) {
    logIn("otori");
    const Client::Fields stranger{
        {"accompany_user_id", "101"}, {"accompany_user_unit_id", "1"}, {"accompany_user_position_id", "1"}};
    for (const Value& answer : {attack(7), attack(6), attack(3, NORMAL, stranger),
                                attack(3, NORMAL, {{"deck_id", "1"}}), end("clear_union_attack", {})})
        EXPECT_EQ(answer["status"].toInt32(), 500);
    EXPECT_EQ(world.player("otori").status.union_cp, 300);

    const Value first = attack(3), second = attack(3);
    // The second start has replaced the first, whose token no longer clears anything.
    EXPECT_EQ(end("clear_union_attack", first)["status"].toInt32(), 500);
    world.setClock(day + 17 * 3600 + 55 * 60);
    EXPECT_EQ(client->change("exec_union_yell")["status"].toInt32(), 500);
    // Moves from 17:55:00 to 18:00:10. The win is still accepted, but it comes too late to bring
    // points.
    world.moveClock(310);
    const Value late = end("clear_union_attack", second);
    EXPECT_EQ(late["status"].toInt32(), 200);
    EXPECT_EQ(late["data"]["point"].toInt32(), 0);
}

} // namespace
