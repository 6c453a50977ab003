// What a feature can count on, shown with one that exists only here; and what the state file keeps.
#include "client/database/data/units.h"
#include "sample/server/StateFile.h"
#include "sample/server/people.h"
#include "sample/server/unionRules.h"
#include "tests/support/Client.h"
#include "tests/support/GameTest.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

using namespace sample;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The wishes of one player. Each player has a record of their own, which is why kayoi still starts
// at 0 after hajime has wished.
struct Wishes {
    static constexpr const char* SHELF = "wishes";
    int count = 0;
    bool wasHeard = false;
    Value last;
};
// The names listed here become the keys of toValue(), and a later test compares a whole record by
// them.
FIELDS(Wishes, count, wasHeard, last)

struct Coin {
    static constexpr const char* SHELF = "coin";
    std::int64_t thrown = 0;
};
FIELDS(Coin, thrown)

Value wish(Call& call) {
    Wishes& wishes = call.own<Wishes>();
    // Turned into a value before the record is overwritten, so the answer can show both sides of
    // the change.
    const Value before = toValue(wishes);
    wishes = {wishes.count + 1, true, call.chance.between("wish", 1, 1000)};
    // Payment comes after the record is written and the number drawn, so a refusal here leaves the
    // server both of them to take back.
    payStamina(call.player, call.config["wish_cost"].toInt32(), call.now);
    return {{"before", before}, {"drawn", wishes.last}, {"stamina", call.player.status.stamina}};
}

// Changes a coin and erases it within one call. Its number is not given out again: once 1001 is
// gone, the next is still 1002.
Value takeCoin(Call& call) {
    Shelf<Coin>& coins = call.realm.shelf<Coin>();
    const int id = call.fields.integer("id");
    coins.change(id).thrown = 0;
    coins.erase(id);
    return {{"next", coins.nextId()}};
}

Feature wellFeature() {
    return {.endpoints = {{"wish", Base::Update, {}, wish}, {"take_coin", Base::Update, {"id"}, takeCoin}},
            .config = {{"wish_cost", 20}},
            .seed =
                [](Realm& realm, const MasterData&, std::int64_t now) {
                    // Only a realm that is new to the well gets a coin, so an erased one does not
                    // come back at the next start.
                    if (realm.isNew("well")) realm.shelf<Coin>().put(realm.shelf<Coin>().nextId(), {now});
                },
            .catchUp = [](Call& call) { call.realm.of<Coin>().thrown = call.now; },
            .addToHome = [](Call& call, Value& data) { data.set("well", call.realm.of<Coin>().thrown == call.now); }};
}

// Runs the server on a state file and a content folder of its own, and can stop it and start it
// again on the same files.
class ServerFeature : public testing::Test {
protected:
    // An ofstream makes no folders, so this one has to be there before a test writes into it.
    ServerFeature() { std::filesystem::create_directories(served); }
    // The old world is gone before the next one opens the same state file. The well has to be
    // added before start(), and withWell = false gives a run that knows nothing of it.
    void restart(bool withWell = true) {
        world.reset();
        world.emplace(SampleWorld::Options{.contents = served, .state = state});
        if (withWell) world->with([](GameServer& game) { game.add(wellFeature()); });
        world->start();
    }
    Client enter(const char* account = "hajime") {
        Client client(*world);
        client.login = world->login(account);
        client.start();
        return client;
    }

    // Members are built in this order and destroyed in reverse: the paths are made from the
    // folder, and the world has to go before the folder does.
    TemporaryFolder folder;
    const std::string served = folder.path + "/served", state = folder.path + "/world.db";
    std::optional<SampleWorld> world;
};

TEST_F(ServerFeature, ARefusalTakesBackStateAndChanceAndTheClockIsCaughtUpWith) {
    restart();
    Client client = enter();
    world->fixNext("wish", {5, 6, 7});
    // 31 stamina less the cost of 20 leaves 11, too little for a second wish.
    EXPECT_EQ(client.change("wish")["data"]["stamina"].toInt32(), 11);
    EXPECT_EQ(client.change("wish")["error_no"].toInt32(), ErrorCode::STAMINA_SHOTAGE);
    // Three hours bring the stamina back to 31, so at the new cost of 30 the next wish leaves 1.
    world->moveClock(3 * 3600);
    world->configure("wish_cost", 30);
    const Value second = client.change("wish")["data"];
    EXPECT_EQ(second["stamina"].toInt32(), 1);
    // The refused wish had already counted to 2 and drawn the 6. With both taken back, the count
    // before this wish is 1, and 6 comes again instead of 7.
    EXPECT_EQ(second["before"]["count"].toInt32(), 1);
    EXPECT_EQ(second["drawn"].toInt32(), 6);
    const Value data = client.fetch();
    EXPECT_EQ(data["app_config"]["wish_cost"].toInt32(), 30);
    // True only if catchUp ran before addToHome and both saw the same time.
    EXPECT_TRUE(data["well"].toFlag());
    EXPECT_EQ(enter("kayoi").change("wish")["data"]["before"]["count"], Value(0));
}

// Endpoints and settings are both checked: get_app_data is in use already, and wish_cost belongs
// to the well.
TEST_F(ServerFeature, ANameIsGivenOnlyOnce) {
    restart();
    world->with([](GameServer& game) {
        EXPECT_THROW(game.add({.endpoints = {{"get_app_data", Base::Session, {}, wish}}}), std::logic_error);
        EXPECT_THROW(game.add({.config = {{"wish_cost", 1}}}), std::logic_error);
    });
}

TEST_F(ServerFeature, ItsRecordsAreKeptAndWhatWasErasedStaysAway) {
    restart();
    Client client = enter();
    const Value drawn = client.change("wish")["data"]["drawn"];
    EXPECT_EQ(client.change("take_coin", {{"id", "1001"}})["data"]["next"].toInt32(), 1002);
    world->with([](GameServer& game) { game.change([&] { game.realm.unions.erase(6); }); });
    // The records of the well must come through this run, although no feature that knows them is
    // there to keep them.
    restart(false); // a run in which nobody asks for those shelves
    enter().fetch();
    restart();
    // The first wish used up most of the stamina; at no cost the second does not depend on how
    // much has come back.
    world->configure("wish_cost", 0);
    Client again = enter();
    EXPECT_EQ(again.change("wish")["data"]["before"], (Value{{"count", 1}, {"wasHeard", true}, {"last", drawn}}));
    EXPECT_EQ(again.change("take_coin", {{"id", "1001"}})["status"].toInt32(), StatusCode::BAD_REQUEST);
    world->with([](GameServer& game) {
        EXPECT_THAT(game.complaints, ElementsAre(HasSubstr("no coin 1001")));
        EXPECT_EQ(game.realm.shelf<Coin>().nextId(), 1002);
        EXPECT_FALSE(game.realm.unions.has(6));
    });
}

TEST_F(ServerFeature, AnOlderFileKeepsItsProgressAndGainsTheNewerRows) {
    // Makes a player as an older file holds it: ever_owned is taken out, so the server has to fill
    // it from the units, here with 81.
    const auto player = [](int id, const char* mail, const char* login) {
        Player it{
            .unique_id = mail, .sha1_id = login, .mail = mail, .status = {.user_id = id, .name = "旧", .gold = 7}};
        it.units = {{.user_unit_id = 1, .mst_unit_id = 81}};
        it.friends = {{1001, 1}};
        Value document = toValue(it);
        document.remove("ever_owned");
        return document;
    };
    StateFile(state).write({{"file/version", {}},
                            {"player/2", player(2, "kayoi@kane.example", "played")},
                            {"player/3", player(3, "otori@kane.example", "")},
                            {"player/101", player(101, "", "")},
                            {"player/1001", player(1001, "kanon@kane.example", "played")},
                            {"union/2", toValue(Union{.union_id = 2, .master_id = 1001, .name = "旧"})}});
    // The second run reads what the first one left, so filling the gaps must not happen twice: the
    // board still has 8 posts, not 16.
    for (int run = 0; run < 2; ++run) {
        restart();
        for (const char* const played : {"kayoi", "kanon"}) {
            EXPECT_EQ(world->player(played).status.gold, 7);
            EXPECT_THAT(world->player(played).ever_owned, ElementsAre(81));
        }
        // With an empty sha1_id the old name gives way to the sample's own, while played accounts
        // keep their gold.
        EXPECT_EQ(world->player("otori").status.name, "おおとり") << "nobody has played this one";
        EXPECT_EQ(world->player("itadaki").status.rank, 100);
        world->with([](GameServer& game) {
            EXPECT_EQ(game.realm.players.get(101).status.name, "むぎ");
            // The row of 101 is renewed too, but its friendship with a played account stays.
            EXPECT_EQ(game.realm.players.get(101).friends.at(0).user_id, 1001);
            EXPECT_EQ(game.realm.unions.get(2).name, "旧");
            EXPECT_TRUE(game.realm.unions.has(1));
            EXPECT_EQ(game.realm.of<Board>(1).chats.size(), 8U) << "the first posts, once";
            EXPECT_TRUE(game.realm.shelf<Board>().has(2));
        });
    }
    world.reset();
    // A file of a far higher version is refused instead of being read as well as it can be.
    StateFile(state).write({{"file/version", 1000}});
    EXPECT_THROW(restart(), std::runtime_error);
}

TEST_F(ServerFeature, PacksAreOfferedWhenTheirBytesChangeWhereverTheClockStands) {
    // Carries what the last client held over to the next one, as if the same device came back
    // after each restart.
    std::int64_t held = 0;
    const auto packsAfterWriting = [&](const char* bytes) {
        // The stream is a temporary and closes at the end of this statement, so the bytes are
        // written before the server starts.
        std::ofstream(served + "/bell.txt") << bytes;
        restart();
        world->moveClock(30 * DAY);
        Client client = enter();
        client.contents = held;
        const std::size_t packs = client.fetch()["contents_data"].size();
        held = client.contents;
        return packs;
    };
    EXPECT_EQ(packsAfterWriting("ding"), 1);
    EXPECT_EQ(packsAfterWriting("ding"), 0);
    EXPECT_EQ(packsAfterWriting("dong"), 1);
    EXPECT_EQ(packsAfterWriting("dong"), 0);
}

} // namespace
