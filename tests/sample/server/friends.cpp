/*
 * Checks the rules between people: searching, applying and accepting, names, serial codes and
 * invitations. The clients talk to a real sample world, and the tests reach into it only to set
 * limits, add a master row or read a player afterwards. The long test is a single story in which
 * the friend limits, open applications and used codes of earlier steps decide the later answers,
 * so its steps cannot be reordered freely.
 */
#include "tests/support/Client.h"

namespace {

constexpr const char *MUGI = "101", *KURUMI = "102", *SUMIRE = "104", *HAJIME = "1", *KAYOI = "2";

// Player 101 gets 300000000 + 101 * 7919 = 300799819. The id must be a plain number, or stoi
// throws.
std::string customerId(const std::string& id) {
    return std::to_string(300000000 + std::stoi(id) * 7919);
}

class People : public testing::Test {
protected:
    People() { world.start(); }
    void TearDown() override {
        // What the rules refuse is an ordinary answer, so after each test the server's list of
        // complaints must still be empty.
        EXPECT_TRUE(world.with([](auto& game) { return game.complaints.empty(); }));
    }
    Client logIn(const std::string& account) {
        Client client(world);
        client.login = world.login(account);
        client.start();
        return client;
    }

    sample::SampleWorld world;
};

TEST_F(People, AreRefusedByTheRules) {
    Client kayoi = logIn("kayoi"), hajime = logIn("hajime"), newcomer(world);
    // The newcomer becomes player 1001 and stays in the tutorial, which the second search below
    // relies on.
    newcomer.startAnew();
    // Writes the limit straight into the player. In the table it stands before a comma, so it
    // takes effect before the request beside it.
    const auto limit = [&](const char* id, int most) {
        world.with([&](auto& game) { game.realm.players.change(std::stoi(id)).status.max_friend = most; });
    };
    const auto error = [](const Value& answer) {
        // A message must be there exactly when the status is not 200. The number returned is 0 for
        // a request that went through.
        EXPECT_EQ(answer["message"].toText().empty(), answer["status"].toInt32() == 200);
        return answer["error_no"].toInt32();
    };
    const auto search = [&](const std::string& id) {
        return error(kayoi.read("search_friend", {{"friend_user_customer_id", id}}));
    };
    const auto ask = [&](const char* endpoint, const std::string& id) {
        return error(kayoi.change(endpoint, {{"friend_user_id", id}}));
    };
    const auto accept = [&](const char* id) {
        return error(kayoi.change("put_friend_request", {{"friend_user_id", id}, {"reply", "1"}}));
    };
    const auto apply = [&](const std::string& id) { return ask("create_friend_apply", id); };
    const auto rename = [&](const char* name) { return error(kayoi.change("chg_profile", {{"name", name}})); };
    const auto redeem = [&](const char* campaign, const char* code) {
        return error(kayoi.change("set_serial_code", {{"campaign_id", campaign}, {"code", code}}));
    };
    const auto invited = [&](Client& guest, const char* by) {
        return error(guest.change("set_invitation", {{"code", customerId(by)}}));
    };

    // One after another: each step stands on those before it.
    const std::pair<int, int> steps[] = {
        {search("0" + customerId(MUGI)), 3210},
        {search(customerId("1001")), 3210}, // still in the tutorial
        {search(customerId(KAYOI)), 3212},
        {search(customerId(SUMIRE)), 3203},
        {search(customerId(KURUMI)), 3213},
        {apply(KURUMI), 3202},
        {apply(SUMIRE), 3203},
        {ask("cancel_friend_apply", HAJIME), 3209},
        {accept(HAJIME), 3208},
        {ask("delete_friend", HAJIME), 0},
        {(limit(KAYOI, 2), apply(HAJIME)), 3204},
        {accept(KURUMI), 3204},
        {(limit(KAYOI, 3), limit(HAJIME, 2), apply(HAJIME)), 3206},
        {(limit(KURUMI, 0), accept(KURUMI)), 3206},
        {apply(MUGI), 0},
        {apply(MUGI), 3201},
        {search(customerId(MUGI)), 3213},
        {rename(" 　"), 1013},
        {rename("運営です"), 1012},
        {redeem("0", ""), 1013},
        {redeem("3", "SUZURAN"), 3802},
        {redeem("2", "YUZUYU"), 3801},
        {redeem("1", "SUZURAN"), 0},
        {redeem("0", "suzuran"), 3803},
        {redeem("1", "RINRIN"), 3804},
        {invited(kayoi, KAYOI), 3220},
        {invited(kayoi, HAJIME), 0},
        {invited(kayoi, MUGI), 3221},
        {invited(hajime, KAYOI), 3222},
    };
    // The requests were all made while the table was filled, which a braced list does from left to
    // right. Here the results are only compared, and the step printed counts from 0.
    for (const auto& step : steps) EXPECT_EQ(step.first, step.second) << "step " << &step - steps;
    // The application to MUGI is still open, so 29 more, to 121 through 149, make 30. The one to
    // 150 is refused.
    for (int open = 1; open <= 30; ++open) EXPECT_EQ(apply(std::to_string(120 + open)), open < 30 ? 0 : 3205);
}

TEST_F(People, KeepTextsAndPushKindsInShape) {
    Client kayoi = logIn("kayoi");
    const Value data = kayoi.change("chg_profile", {{"name", "あいうえおかきくけこさ***"}, {"comment", ""}})["data"];
    // Eleven kana and three stars are 14 characters; the name is cut to 12, counted in characters
    // and not in bytes.
    EXPECT_EQ(data["name"].toText(), "あいうえおかきくけこさ*");
    for (const auto& [type, value] : {std::pair{"2", "0"}, {"2", "0"}, {"1", "0"}, {"99", "1"}})
        kayoi.change("chg_push_notification", {{"type", type}, {"value", value}});
    // A value of 0 puts the kind on the list, once even when it is sent twice, in order of
    // arrival. Switching on 99, which was never off, adds nothing.
    EXPECT_EQ(world.player("kayoi").ignore_push_notification_flgs, "2,1");
    EXPECT_EQ(world.player("kayoi").status.comment, "");
}

TEST_F(People, AreThankedForTheFirstGuestsOnly) {
    world.putMasterRow("mst_invitation", Value{{"mst_invitation_id", 1},
                                               {"name", "おさそい"},
                                               {"invitation_limit", 1},
                                               {"start_time", "2020-01-01 00:00:00"},
                                               {"end_time", "2037-12-31 23:59:59"}});
    const std::size_t before = world.player("hajime").presents.size();
    for (const char* const guest : {"kayoi", "otori"}) {
        const std::size_t own = world.player(guest).presents.size();
        logIn(guest).change("set_invitation", {{"code", customerId(HAJIME)}});
        // Both guests get their present, though the limit of 1 is used up by the first; it holds
        // back only the thanks to the host.
        EXPECT_EQ(world.player(guest).presents.size(), own + 1);
    }
    EXPECT_EQ(world.player("hajime").presents.size(), before + 1);
}

} // namespace
