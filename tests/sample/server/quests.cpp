/*
 * Plays quests as a client of a sample world and checks what starting, clearing, retrying and
 * giving up cost and pay. The fixture logs one account in with chance fixed, so that rewards can
 * be compared number by number. start() keeps the quest token of its answer, and clear() and
 * retry() send whatever token is kept, so a quest must be started before it can be won. Tests also
 * change the stored player directly, then read it afresh to see what was booked.
 */
#include "client/utils/DateUtil.h"
#include "tests/support/Client.h"

#include <set>

namespace {

using sample::Player;

class Quests : public testing::Test {
protected:
    // The world has to run before a client can log in, and chance is fixed before a quest is
    // started. The day is a Wednesday, which matters for stages bound to a weekday.
    Quests() {
        world.start();
        world.fix("drop", 99); // gold only
        world.fix("flash", false);
        world.fix("charisma bonus", false);
        logIn("2027-01-06 10:00:00");
    }
    // Without a time the clock stays where it is. The old client is thrown away but token is not,
    // so a quest begun before a new login can still be cleared after it.
    void logIn(const char* time = nullptr) {
        if (time) world.setClock(DateUtil::getUnixTimeFromDateString(time));
        client.emplace(world);
        client->login = world.login("kayoi");
        client->start();
    }
    Value start(int quest, int type = 1, int helper = 3) {
        const Value answer = client->change("start_quest", {{"type", std::to_string(type)},
                                                            {"quest_id", std::to_string(quest)},
                                                            {"accompany_user_id", std::to_string(helper)},
                                                            {"deck_id", std::to_string(me().decks[0].user_deck_id)}});
        if (answer["data"].has("quest_token")) token = answer["data"]["quest_token"].toText();
        return answer;
    }
    Value clear(const std::string& flashed = "") {
        return client->change("clear_quest", {{"quest_token", token}, {"skill_level_up_unit_ids", flashed}});
    }
    Value retry(const char* number) {
        return client->change("retry_quest", {{"quest_token", token}, {"retry_num", number}});
    }
    // Checks by the way that a message comes exactly with a status other than 200. The number is 0
    // when nothing was refused.
    static int error(const Value& answer) {
        EXPECT_EQ(answer["message"].toText().empty(), answer["status"].toInt32() == 200);
        return answer["error_no"].toInt32();
    }
    Player me() { return world.player("kayoi"); }
    template <class Change> void change(Change it) {
        world.changePlayer("kayoi", [&](Player& player, auto&) { it(player); });
    }

    sample::SampleWorld world;
    std::optional<Client> client;
    std::string token = "none";
};

TEST_F(Quests, StrangersAreTheNearestInRankWhoCouldBeAsked) {
    const Player player = me();
    // Holds the player and those already related to them, and grows with each card, so a failed
    // insert below means an acquaintance or a stranger listed twice.
    std::set<int> known{player.id()};
    for (const auto* relations : {&player.friends, &player.applies, &player.requests})
        for (const sample::Relation& relation : *relations) known.insert(relation.user_id);
    const Value list = client->read("get_accompany_list", {{"list_num", "7"}})["data"];
    EXPECT_EQ(list.size(), 7U);
    int distance = 0;
    for (const Value& card : list.items()) {
        EXPECT_TRUE(known.insert(card["user_id"].toInt32()).second);
        const int next = std::abs(card["rank"].toInt32() - player.status.rank);
        // Compares with the distance before and stores the new one in the same step: 0, 2, 2, 5
        // passes, 2 followed by 1 fails.
        EXPECT_LE(std::exchange(distance, next), next);
    }
}

TEST_F(Quests, RefusalsCostNothing) {
    const int stamina = me().status.stamina;
    EXPECT_EQ(error(clear()), 1803);
    EXPECT_EQ(error(start(42)), 1811);
    change([](Player& player) { player.quests.push_back(15); });
    EXPECT_EQ(error(start(15)), 1811);    // a bonus stage
    EXPECT_EQ(error(start(41, 2)), 1810); // Friday's
    EXPECT_EQ(error(start(11, 1, 987654)), 1809);
    // One place fewer than there are units refuses the start. Raised by one below, the box is
    // exactly full, which is allowed, and the stamina of 2 becomes the reason.
    change([](Player& player) { player.status.max_unit = static_cast<int>(player.units.size()) - 1; });
    EXPECT_EQ(error(start(11)), 1014);
    EXPECT_EQ(me().status.stamina, stamina);
    change([](Player& player) { ++player.status.max_unit, player.status.stamina = 2; });
    EXPECT_EQ(error(start(11)), 1802);

    change([](Player& player) { player.status.stamina = 6, player.status.orb = player.status.gift_orb = 0; });
    EXPECT_EQ(error(start(11)), 0);
    EXPECT_EQ(error(retry("1")), 1015);
    const std::string first = token;
    EXPECT_EQ(error(start(11)), 0);
    // The second start has replaced token, and the quest before it can no longer be cleared.
    token = first;
    EXPECT_EQ(error(clear()), 1804);
}

TEST_F(Quests, PayByTheCampaignThatRanAtTheStart) {
    change([](Player& player) { player.status.stamina = 300; });
    const auto win = [&](int quest, const char* time, int later = 0) {
        logIn(time);
        start(quest);
        world.moveClock(later);
        return clear()["data"];
    };
    EXPECT_EQ(win(11, "2027-01-06 10:00:00")["exp"].toInt32(), 120);
    // The second player's two hours of gold begin two hours later than the first's.
    const int plain = win(31, "2027-01-06 19:59:00", 120)["gold"].toInt32();
    // Begun at 21:59 and won at 22:01 the gold is doubled, while 19:59 to 20:01 was paid plainly:
    // the time of the start decides.
    EXPECT_EQ(win(31, "2027-01-06 21:59:00", 120)["gold"].toInt32(), 2 * plain);

    world.fix("drop", 45); // of beasts that follow four times in ten, or eight at the festival
    // A roll of 45 misses odds of 40 and hits odds of 80, so the same number gives nothing here
    // and several units below.
    EXPECT_EQ(win(11, nullptr)["units"]["user_units"].size(), 0U);
    start(81, 2);
    EXPECT_GT(clear()["data"]["units"]["user_units"].size(), 1U);
}

TEST_F(Quests, PayMoreUnderALeaderWhoSaysSo) {
    constexpr int GOLD_LEADER = 70, FINDS_LEADER = 71;
    const auto leader = [&](int kind) {
        change([&](Player& player) {
            player.status.stamina = 300, player.status.max_unit = 500, player.units[0].mst_unit_id = kind;
        });
    };
    const int plain = (start(11), clear()["data"]["gold"].toInt32());
    leader(GOLD_LEADER);
    start(11);
    EXPECT_EQ(clear()["data"]["gold"].toInt32(), std::lround(plain * 1.2));

    // A friend leads along, and a stranger does not.
    const int helper = me().friends.front().user_id;
    world.with([&](auto& game) { game.realm.players.change(helper).units.front().mst_unit_id = GOLD_LEADER; });
    start(11, 1, helper);
    // Two leaders add their shares, 0.2 and 0.2, and do not multiply them: 100 gold would become
    // 140, not 144.
    EXPECT_EQ(clear()["data"]["gold"].toInt32(), std::lround(plain * 1.4));
    change([](Player& player) { player.friends.clear(); });
    start(11, 1, helper);
    EXPECT_EQ(clear()["data"]["gold"].toInt32(), std::lround(plain * 1.2));

    world.fix("drop", 22); // of leaves, which one enemy in five lets fall; a win brings one more
    // The roll of 22 just misses odds of 20, so the single leaf is that of the win. A leader who
    // raises the odds turns the same roll into a hit.
    const auto leaves = [&] { return start(11), clear()["data"]["evolution_items"][1]["add_num"].toInt32(); };
    EXPECT_EQ(leaves(), 1);
    leader(FINDS_LEADER);
    EXPECT_GT(leaves(), 1);
}

TEST_F(Quests, TheFirstEventWonOnADayLeavesMedals) {
    const auto medals = [&] { return std::ranges::count(me().presents, 8, &TUserPresentBoxModelData::item_type); };
    const auto before = medals();
    const auto win = [&](int quest, int type) {
        change([](Player& player) { player.status.stamina = 300; });
        start(quest, type);
        return clear()["data"]["mission_clear_flg"].toInt32();
    };
    win(11, 1);
    EXPECT_EQ(medals(), before);
    EXPECT_EQ(win(81, 2), 1) << "the client fetches the present box";
    EXPECT_EQ(win(81, 2), 0);
    EXPECT_EQ(medals(), before + 1);
    logIn("2027-01-07 10:00:00");
    win(81, 2);
    EXPECT_EQ(medals(), before + 2);
}

TEST_F(Quests, PayOnceAlsoAfterANewLogin) {
    world.fix("flash", true);
    world.fix("charisma bonus", true);
    change([](Player& player) { player.units[1].active_skill_1_level = 3, player.status.union_cp = 0; });
    const Player before = me();
    const Value offered = start(11)["data"]["skill_level_up_unit_ids"];
    EXPECT_EQ(offered.size(), 3U) << "one is at the limit of its rarity";
    const std::string leader = offered[0].toText();
    retry("1");
    logIn();
    // The same retry number after a new login is the same retry, and costs one orb in all.
    retry("1");
    EXPECT_EQ(me().status.orb, before.status.orb - 1);
    // Naming one unit twice is refused, yet the quest stays open and the proper clear that follows
    // is paid.
    EXPECT_EQ(clear(leader + "," + leader)["status"].toInt32(), 400);

    const Value first = clear(leader)["data"];
    EXPECT_EQ(first["skill_level_up_units"][0]["active_skill_1_level"].toInt32(), 2);
    EXPECT_EQ(first["charisma_items"], first["clear_items"]);
    EXPECT_EQ(first["evolution_items"][0]["add_num"].toInt32(), 2);
    EXPECT_EQ(me().status.union_cp, before.status.union_cp + 10);
    EXPECT_EQ(me().status.friend_point, before.status.friend_point + 10);
    const Value paid = sample::toValue(me().status);
    logIn();
    EXPECT_EQ(error(retry("2")), 0);
    EXPECT_EQ(clear(leader)["data"], first);
    EXPECT_EQ(error(client->change("giveup_quest", {{"quest_token", token}, {"battle_num", "1"}})), 0);
    EXPECT_EQ(sample::toValue(me().status), paid);
    EXPECT_EQ(me().units[0].active_skill_1_level, 2);

    start(11);
    client->change("giveup_quest", {{"quest_token", token}, {"battle_num", "1"}});
    EXPECT_EQ(me().status.exp, paid["exp"].toInt32());
    // The first round pays the quest although it was given up. The second must show the same
    // total, with one quest's exp added and not two.
    for (int times = 0; times < 2; ++times) // a client that never heard so fights on, and wins
        EXPECT_EQ(clear()["data"]["user_status"]["exp"].toInt32(), paid["exp"].toInt32() + first["exp"].toInt32());
}

} // namespace
