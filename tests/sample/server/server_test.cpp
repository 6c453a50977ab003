#include "tests/sample/server/Client.h"
#include "tests/support/GameTest.h"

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
    SampleWorld world{{.contents = folder.path}};
};

std::vector<int> numbers(const Value& rows, const char* column) {
    std::vector<int> result;
    for (const Value& row : rows.items()) result.push_back(row[column].toInt32());
    return result;
}

TEST_F(SampleServer, TakesANewPlayerFromTheNameToTheFirstRewards) {
    Client client = newPlayer();
    const Value data = client.fetch();
    EXPECT_EQ(numbers(data["user_unit"], "mst_unit_id"), (std::vector{27, 44}));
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

    std::string all;
    for (const int present : numbers(data["user_box"], "user_present_id"))
        all += (all.empty() ? "" : ",") + std::to_string(present);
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
        world.next("receive_mission_bonus", {.status = status});
        EXPECT_EQ(receive()["status"].toInt32(), status);
        EXPECT_EQ(client.token, token);
    }
    world.next("receive_mission_bonus", {.line = Trouble::Line::Lost});
    const std::string token = client.token;
    EXPECT_TRUE(receive().isNone());
    const Value answer = receive();
    EXPECT_EQ(answer["status"].toInt32(), 200);
    EXPECT_EQ(answer["data"]["user_status"]["gift_orb"].toInt32(), 5);
    EXPECT_EQ(client.fetch()["user_status"][0]["gift_orb"].toInt32(), 5);

    client.token = token; // for something else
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
    EXPECT_EQ(nothing["mst_news"], (Value{{"down", Value::list()}, {"up", Value::list()}}));
    EXPECT_EQ(nothing["user_unit"].size(), 2) << "what the player owns always comes whole";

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
    EXPECT_EQ(ask(), StatusCode::OK);
}

} // namespace
