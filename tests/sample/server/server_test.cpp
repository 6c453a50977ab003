/*
 * Runs a sample world and talks to it as the game's client does, from the tutorial to lost
 * answers, downloads, a change of device and a restart. A client starts a session, fetches what is
 * new to it and sends changes under a token by which a repeated request is recognised.
 * world.next() lets a coming request go wrong on purpose. The world also lists complaints about
 * wrong requests; the fixture demands an empty list after each of its tests, so a test that
 * provokes a complaint has to collect it.
 */
#include "client/utils/ItemType.h"
#include "tests/support/Client.h"
#include "tests/support/GameTest.h"

#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include <fstream>

using sample::SampleWorld;
using sample::Trouble;
using stage::Bytes;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class SampleServer : public testing::Test {
protected:
    SampleServer() { world.start(); }
    // Whatever a client does here, it must do right, unless the test says so.
    void TearDown() override {
        EXPECT_THAT(world.with([](auto& game) { return game.complaints; }), IsEmpty());
    }
    std::vector<std::string> complaints() {
        // Takes the list and leaves an empty one, so each check sees what came since the one
        // before.
        return world.with([](auto& game) { return std::exchange(game.complaints, {}); });
    }
    // A player who has just finished the tutorial.
    Client newPlayer() {
        Client client(world);
        client.startAnew();
        client.change("chg_tutorial_data", {{"tutorial_id", "2"}, {"name", "カノン"}, {"attribute_id", "0"}});
        client.change("chg_tutorial_data", {{"tutorial_id", "6"}, {"name", ""}, {"attribute_id", "2"}});
        client.read("chg_tutorial_status", {{"tutorial_id", "43"}});
        return client;
    }

    TemporaryFolder folder;
    // Declared after folder, so the world is built on a path that exists and is gone before folder
    // is destroyed.
    SampleWorld world{{.contents = folder.path}};
};

std::vector<int> numbers(const Value& rows, const char* column) {
    std::vector<int> result;
    for (const Value& row : rows.items()) result.push_back(row[column].toInt32());
    return result;
}

std::string ids(const Value& presents) {
    // Joined by commas, the form in which receive_present takes several ids at once.
    return fmt::format("{}", fmt::join(numbers(presents, "user_present_id"), ","));
}

TEST_F(SampleServer, TakesANewPlayerFromTheNameToTheFirstRewards) {
    Client client = newPlayer();
    const Value data = client.fetch();
    EXPECT_EQ(numbers(data["user_unit"], "mst_unit_id"), (std::vector{27, 44, 121, 123}));
    EXPECT_EQ(data["user_deck"][0]["position_2"].toInt32(), data["user_unit"][1]["user_unit_id"].toInt32());
    const Value& status = data["user_status"][0];
    EXPECT_EQ(status.size(), 19);
    EXPECT_EQ(status["name"].toText(), "カノン");
    EXPECT_EQ(status["rank"].toInt32(), 3);
    EXPECT_EQ(status["exp"].toInt32(), 220);
    EXPECT_EQ(status["gold"].toInt32(), 1700);
    EXPECT_FALSE(data.has("union_status"));
    EXPECT_GT(data["mst_unit"]["up"].size(), 40);
    EXPECT_EQ(data["user_friend_list"][0]["leader_unit_data"]["mst_unit_id"].toInt32(), 53);

    const std::vector<int> missions = numbers(data["user_mission_note"], "user_mission_note_id");
    ASSERT_EQ(missions.size(), 2);
    const auto receive = [&](int mission) {
        return client.change("receive_mission_bonus", {{"user_mission_note_id", std::to_string(mission)}});
    };
    EXPECT_EQ(receive(missions[0])["data"]["user_status"]["gift_orb"].toInt32(), 5);
    EXPECT_EQ(receive(missions[1])["data"]["user_status"]["gold"].toInt32(), 31700);
    EXPECT_EQ(receive(missions[1])["error_no"].toInt32(), ErrorCode::MISSION_NOTE_REWARD_ALREADY_RECEIVED);

    // Kept from before the receipt, since the box is empty afterwards and the same ids are needed
    // for the second attempt.
    const std::string all = ids(data["user_box"]);
    const Value gifts = client.change("receive_present", {{"user_present_id", all}})["data"];
    EXPECT_EQ(gifts["received_ids"].size(), 6);
    EXPECT_EQ(numbers(gifts["user_units"], "mst_unit_id"), std::vector{129});
    EXPECT_EQ(gifts["evolution_items"][0]["add_num"].toInt32(), 3);
    EXPECT_EQ(client.read("get_mypage_data")["data"]["user_box"].size(), 0);
    EXPECT_EQ(client.change("receive_present", {{"user_present_id", all}})["error_no"].toInt32(),
              ErrorCode::PRESENT_NOT_FOUND);
}

TEST_F(SampleServer, SpendsNothingTwice) {
    Client client = newPlayer();
    const std::string id = client.fetch()["user_mission_note"][0]["user_mission_note_id"].toText();
    const auto receive = [&] { return client.change("receive_mission_bonus", {{"user_mission_note_id", id}}); };

    // The client has the token of the answer, yet asks again with the old one.
    for (const int status :
         {StatusCode::REQUEST_TIMEOUT, StatusCode::CONTENTS_VERSION_UP, StatusCode::MASTER_DATA_VERSION_UP}) {
        const std::string token = client.token;
        // The next such request is answered with this status. The client must still hold its old
        // token then, because the repeat has to go out under the same one.
        world.next("receive_mission_bonus", {.status = status});
        EXPECT_EQ(receive()["status"].toInt32(), status);
        EXPECT_EQ(client.token, token);
    }
    // Nothing arrives, so the client cannot tell whether the reward was booked. The repeat under
    // the same token brings a full answer, and the fetch after it shows 5 orbs, not 10.
    world.next("receive_mission_bonus", {.line = Trouble::Line::Lost});
    const std::string token = client.token;
    EXPECT_TRUE(receive().isNone());
    const Value answer = receive();
    EXPECT_EQ(answer["status"].toInt32(), 200);
    EXPECT_EQ(answer["data"]["user_status"]["gift_orb"].toInt32(), 5);
    EXPECT_EQ(client.fetch()["user_status"][0]["gift_orb"].toInt32(), 5);

    client.token = token; // for something else
    // This token was used for the mission. With a different request it is not taken for a repeat,
    // and the world complains.
    EXPECT_EQ(client.change("receive_present", {{"user_present_id", "1"}})["status"].toInt32(),
              StatusCode::BAD_REQUEST);
    EXPECT_THAT(complaints(), ElementsAre(HasSubstr("token")));
    EXPECT_EQ(receive()["error_no"].toInt32(), ErrorCode::MISSION_NOTE_REWARD_ALREADY_RECEIVED) << "the token goes on";
}

TEST_F(SampleServer, SendsOnlyWhatIsNew) {
    Client client = newPlayer();
    const Value news = client.fetch()["mst_news"]["up"];
    const auto ask = [&] { return client.read("get_mypage_data")["status"].toInt32(); };
    client.start();
    const Value nothing = client.fetch();
    // Both lists are there though empty: down names the ids of rows to drop, up holds the rows to
    // put in.
    EXPECT_EQ(nothing["mst_news"], (Value{{"down", Value::list()}, {"up", Value::list()}}));
    EXPECT_EQ(nothing["user_unit"].size(), 4) << "what the player owns always comes whole";

    Value changed = news[0];
    changed.set("title", "もうすぐ");
    world.putMasterRow("mst_news", changed);
    world.with([&](auto& game) {
        game.change([&] { game.master.remove("mst_news", news[1]["mst_news_id"].toInt32(), game.now()); });
    });
    EXPECT_EQ(ask(), StatusCode::MASTER_DATA_VERSION_UP);
    EXPECT_EQ(client.fetch()["mst_news"],
              (Value{{"down", Value::list({news[1]["mst_news_id"]})}, {"up", Value::list({changed})}}));
    EXPECT_EQ(ask(), StatusCode::OK);

    world.setClock(1420000000); // long before all of this
    client.fetch();
    // Before the fetch the client holds a stamp later than the world's clock. One fetch must
    // settle that, or the client would be told to fetch again and again.
    EXPECT_EQ(ask(), StatusCode::OK);
}

TEST_F(SampleServer, RefusesWhatNoClientShouldSend) {
    Client client = newPlayer();
    client.fetch();
    const auto status = [](const Value& answer) { return answer["status"].toInt32(); };
    const struct {
        const char* endpoint;
        Client::Fields fields;
        const char* complaint;
    } cases[] = {
        {"get_mypage_data", {{"page", "1"}}, "page does not belong"},
        {"get_mypage_data", {{"mst_timestamp", "0"}}, "mst_timestamp is written wrongly"},
        {"get_mypage_data", {{"contents_timestamp", "soon"}}, "No number in contents_timestamp"},
        {"chg_tutorial_status", {}, "tutorial_id is missing"},
        {"chg_tutorial_status", {{"tutorial_id", "44"}}, "no such step"},
        {"exec_everything", {}, "nobody answers"},
    };
    for (const auto& [endpoint, fields, complaint] : cases) {
        EXPECT_EQ(status(client.read(endpoint, fields)), StatusCode::BAD_REQUEST) << complaint;
        // ElementsAre wants exactly one complaint, and taking it empties the list for the next
        // case.
        EXPECT_THAT(complaints(), ElementsAre(HasSubstr(complaint)));
    }
    client.http.set_basic_auth("vantor", "guessed");
    // Goes straight through HTTP, since a failed authorisation shows in the HTTP status itself and
    // not in a status within the body.
    EXPECT_EQ(client.http.Post("/api/start")->status, 401);
    EXPECT_THAT(complaints(), ElementsAre(HasSubstr("authorisation")));
}

TEST_F(SampleServer, KnowsWhoComes) {
    Client client = newPlayer(), second(world);
    const auto refusal = [](const Value& answer) {
        return std::pair(answer["status"].toInt32(), answer["error_no"].toInt32());
    };
    second.login = client.login;
    EXPECT_EQ(refusal(second.start()).first, StatusCode::OK);
    EXPECT_EQ(refusal(client.read("get_mypage_data")).first, StatusCode::UNAUTHORIZED) << "one session for a player";

    second.login.sha1_id = "guessed";
    const std::pair leavesTheDevice(StatusCode::UNAUTHORIZED, ErrorCode::DATA_MIGRATION_TOKEN_TIMEOUT);
    EXPECT_EQ(refusal(second.start()), leavesTheDevice);
    second.login.unique_id = "of another world, now gone";
    EXPECT_EQ(refusal(second.start()), leavesTheDevice);
    second.login = world.login("oyasumi");
    EXPECT_EQ(refusal(second.start()).first, StatusCode::FORBIDDEN);

    // The client lost its session above. It needs a new one, so that the refusal below is due to
    // the maintenance.
    client.start();
    world.setMaintenance(true);
    const Value closed = client.read("get_mypage_data");
    EXPECT_EQ(refusal(closed).first, StatusCode::SERVICE_UNAVAILABLE);
    EXPECT_NE(closed["data"]["title"].toText(), "");
}

TEST_F(SampleServer, MovesAPlayerToAnotherDevice) {
    Client old = newPlayer(), fresh(world);
    const auto put = [&](const char* mail, const char* password) {
        return old.change("put_user_mail_pass", {{"mail", mail}, {"pass", password}})["error_no"].toInt32();
    };
    EXPECT_EQ(put("@", "abcdef"), ErrorCode::DATA_MIGRATION_MAIL_ADDRESS_VALIDATION_INVALID);
    EXPECT_EQ(put("kanon@kane.example", "abc"), ErrorCode::DATA_MIGRATION_PASSWORD_VALIDATION_INVALID);
    EXPECT_EQ(put("kayoi@kane.example", "abcdef"), ErrorCode::DATA_MIGRATION_MAIL_ADDRESS_ALREADY);
    EXPECT_EQ(put("kanon@kane.example", "abcdef"), 0);

    const auto ask = [&](const char* password) {
        return fresh.ask("exec_data_migration", {{"mail", "kanon@kane.example"}, {"pass", password}});
    };
    EXPECT_EQ(ask("abcdeg")["error_no"].toInt32(), ErrorCode::DATA_MIGRATION_NOT_FOUND);
    // The new device has no login of its own, so the migration token tells the server which player
    // to hand over.
    const Client::Fields way{{"init_flg", "2"}, {"migration_token", ask("abcdef")["data"]["migration_token"].toText()}};
    world.next("start", {.line = Trouble::Line::Lost});
    EXPECT_TRUE(fresh.start(way).isNone());
    // The token has to work again after the lost start. The plain start below then shows that the
    // client has taken over the login, and the old device is turned away.
    EXPECT_EQ(fresh.start(way)["status"].toInt32(), StatusCode::OK);
    EXPECT_EQ(fresh.fetch()["user_status"][0]["name"].toText(), "カノン");
    EXPECT_EQ(fresh.start()["status"].toInt32(), StatusCode::OK);
    EXPECT_EQ(old.start()["status"].toInt32(), StatusCode::UNAUTHORIZED);
    world.moveClock(3600);
    EXPECT_EQ(fresh.start(way)["error_no"].toInt32(), ErrorCode::DATA_MIGRATION_TOKEN_TIMEOUT);
}

TEST_F(SampleServer, LeavesInTheBoxWhatFindsNoRoom) {
    Client client(world);
    const auto receiveAll = [&](const char* account) {
        client.login = world.login(account);
        client.start();
        client.master = 0;
        return client.change("receive_present", {{"user_present_id", ids(client.fetch()["user_box"])}});
    };
    EXPECT_EQ(receiveAll("otori")["data"]["received_ids"].size(), 5) << "more friend points than anybody may have";
    // The second attempt finds just what could not be taken before, so nothing is received and the
    // answer is an error.
    EXPECT_EQ(receiveAll("otori")["error_no"].toInt32(), ErrorCode::PRESENT_NOT_RECEIVED);
    const Value data = client.fetch();
    EXPECT_EQ(data["user_box"][0]["item_type"].toInt32(), ItemType::FRIEND_POINT);
    EXPECT_EQ(data["union_status"]["leader_user_id"], data["user_status"][0]["user_id"]);
    EXPECT_GT(data["union_status"]["member_num"].toInt32(), 1);

    EXPECT_EQ(receiveAll("tamekomi")["data"]["received_ids"].size(), 5);
    EXPECT_EQ(client.fetch()["user_box"][0]["item_type"].toInt32(), ItemType::UNIT);
}

TEST_F(SampleServer, GreetsOnceADay) {
    Client client = newPlayer();
    EXPECT_FALSE(client.fetch().has("login_bonus"));
    world.moveClock(86400);
    world.next("get_app_data", {.line = Trouble::Line::Lost});
    // The first request of the new day goes unanswered. The greeting must still come with the next
    // fetch, and the total of 50 + 30 friend points shows that it was paid once.
    EXPECT_TRUE(client.read("get_app_data").isNone());
    const Value data = client.fetch();
    EXPECT_EQ(data["login_bonus"]["in_a_row_days"].toInt32(), 2);
    EXPECT_EQ(data["login_bonus"]["in_a_row"][0]["item_num"].toInt32(), 50);
    EXPECT_EQ(data["user_status"][0]["friend_point"].toInt32(), 80) << "with those for units that were lent";
    EXPECT_FALSE(client.fetch().has("login_bonus"));
}

TEST_F(SampleServer, SendsFilesAndPacks) {
    std::filesystem::create_directories(folder.path + "/served/sound");
    // A long run of one letter packs well, hence the limit of 2000 bytes below for a pack with
    // more than 100000 bytes of contents.
    const std::string served = folder.path + "/served", voice = std::string(100000, 'a') + "b";
    std::ofstream(served + "/sound/鐘.mp3") << voice;
    std::ofstream(served + "/empty.txt");
    std::ofstream(folder.path + "/secret.txt") << "nobody's";
    // A world of its own, since that of the fixture serves the whole folder and would count
    // secret.txt among its contents.
    SampleWorld files({.contents = served});
    files.start();
    Client client(files);
    client.startAnew();
    client.read("chg_tutorial_status", {{"tutorial_id", "43"}});

    const std::string pack = client.fetch()["contents_data"][0].toText();
    const std::string body = client.download(pack)->body, file = folder.path + "/pack.zip";
    std::ofstream(file) << body;
    // unzip -t reads the archive through and checks its sums, so the test needs unzip on the
    // machine.
    EXPECT_EQ(std::system(("unzip -tq '" + file + "'").c_str()), 0);
    EXPECT_LT(body.size(), 2000);
    // In the pack the name is written in Shift_JIS, where 鐘 is these two bytes. The single
    // download asks for the same file in UTF-8.
    EXPECT_THAT(body, HasSubstr("sound/\x8f\xe0.mp3"));
    EXPECT_EQ(client.download("sound/鐘.mp3")->body, voice);
    EXPECT_EQ(client.download("../secret.txt")->status, 404);

    EXPECT_EQ(client.fetch()["contents_data"].size(), 0);
    files.renewContents();
    EXPECT_EQ(client.read("get_mypage_data")["status"].toInt32(), StatusCode::CONTENTS_VERSION_UP);
    EXPECT_EQ(client.fetch()["contents_data"].size(), 1);
    EXPECT_EQ(client.read("get_mypage_data")["status"].toInt32(), StatusCode::OK);

    files.next(pack, {.line = Trouble::Line::Cut});
    // A cut line gives no response at all, a garbled one a response with another body, and an
    // endless one the right body without its length.
    EXPECT_FALSE(client.download(pack));
    files.next(pack, {.line = Trouble::Line::Garbled});
    EXPECT_NE(client.download(pack)->body, body);
    files.next(pack, {.line = Trouble::Line::Endless});
    const auto endless = client.download(pack);
    EXPECT_FALSE(endless->has_header("Content-Length"));
    EXPECT_EQ(endless->body, body);
    files.next("", {.status = 503});
    EXPECT_EQ(client.download(pack)->status, 503);

    files.stop();
    EXPECT_FALSE(client.download(pack));
    files.start();
    EXPECT_TRUE(client.download(pack));
}

TEST_F(SampleServer, KeepsItsPlayersInAFile) {
    const SampleWorld::Options options{.contents = folder.path, .state = folder.path + "/state/world.db"};
    SampleWorld::Login login;
    std::int64_t fetched = 0;
    {
        // This block ends before second is built, as two worlds cannot hold one state file at the
        // same time.
        SampleWorld first(options);
        EXPECT_ANY_THROW(SampleWorld{options}) << "each would forget what the other has done";
        first.start();
        const std::string address = first.url();
        // The port is what follows the last colon of the address. Having no state file, this world
        // can be built and fails as late as start().
        SampleWorld late({.contents = folder.path, .port = std::stoi(address.substr(address.rfind(':') + 1))});
        EXPECT_ANY_THROW(late.start()) << "the port is taken";
        Client client(first);
        client.startAnew();
        client.change("chg_tutorial_data", {{"tutorial_id", "2"}, {"name", "カノン"}, {"attribute_id", "0"}});
        client.read("chg_tutorial_status", {{"tutorial_id", "43"}});
        client.fetch();
        login = client.login;
        fetched = client.master;
    }
    SampleWorld second(options);
    second.start();
    Client client(second);
    client.login = login;
    // With the stamp of the last fetch from the first world, the second has no unit rows to send.
    // The versions of the master data outlast the restart too.
    client.master = fetched;
    client.start();
    const Value data = client.fetch();
    EXPECT_EQ(data["user_status"][0]["name"].toText(), "カノン");
    EXPECT_EQ(data["user_unit"].size(), 4);
    EXPECT_EQ(data["mst_unit"]["up"].size(), 0);
}

TEST(VantorServer, ServesAGameAndEndsWithIt) {
    const std::string program = BUILD_FOLDER "/sample/vantor_server";
    const auto run = [&](const std::string& game) {
        // The command stands in single quotes, so the outer shell leaves its $ signs to the inner
        // bash. It must not hold a single quote itself.
        return std::system(("'" + program + "' -- bash -c '" + game + "'").c_str());
    };
    // Cuts /api/ off the address, takes the port after the last colon and connects to it. Exit
    // code 7 needs a successful connection, and the server has to pass it on as its own.
    EXPECT_EQ(WEXITSTATUS(run("address=${VANTOR_API_PRODUCTION%/api/}\n"
                              "exec 3<>/dev/tcp/127.0.0.1/${address##*:} && exit 7")),
              7);
    // The parent of bash is the server, which must end with 128 plus the number of the signal. The
    // sleep keeps the game from ending first.
    EXPECT_EQ(WEXITSTATUS(run("kill -TERM $PPID; sleep 5")), 128 + SIGTERM);
}

} // namespace
