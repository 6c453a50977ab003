// What the server makes of requests about units that the game itself never sends.
#include "sample/world/values.h"
#include "tests/support/Client.h"
#include "tests/support/GameTest.h"

namespace {

// Each odd request has to be refused with a status other than 200 and to leave exactly one
// complaint in the game. What the player owns is compared with a snapshot after all of them, and
// one proper exchange at the end shows that the account still works.
TEST_F(GameTest, OddRequestsAboutUnitsChangeNothing) {
    sample::SampleWorld world;
    world.start();
    Client client(world);
    client.login = world.login("tamekomi");
    client.start();
    client.fetch();
    const sample::Player before = world.player("tamekomi");
    // Ids come from the snapshot, by position in the player's list; at() throws if there are too
    // few units, and this test needs at least 21.
    const auto unit = [&](std::size_t index) { return std::to_string(before.units.at(index).user_unit_id); };
    const std::string deck = std::to_string(before.decks[0].user_deck_id), nobodys = "999999";
    const auto party = [](const std::string& id, const std::string& first, const std::string& last) {
        return Client::Fields{{"user_deck_id", id},
                              {"position_1", first},
                              {"position_2", "0"},
                              {"position_3", "0"},
                              {"position_4", last}};
    };
    // Positions 10 to 20 give eleven ids in one list, separated by commas.
    std::string eleven = unit(10);
    for (std::size_t i = 11; i <= 20; ++i) eleven += "," + unit(i);

    const std::pair<const char*, Client::Fields> odd[] = {
        {"chg_deck", party(nobodys, unit(0), "0")},
        {"chg_deck", party(deck, unit(0), nobodys)},
        {"chg_deck", party(deck, "0", unit(0))},
        {"chg_deck", party(deck, unit(0), unit(0))},
        {"lock_unit", {{"user_unit_id", nobodys}, {"value", "1"}}},
        {"exec_sell_unit", {{"user_unit_ids", ""}}},
        {"exec_sell_unit", {{"user_unit_ids", eleven}}},
        {"exec_sell_unit", {{"user_unit_ids", unit(10) + "," + unit(10)}}},
        {"exec_evolution_item", {{"item_id", "3"}, {"num", "1"}}},
        {"exec_evolution_item", {{"item_id", "1"}, {"num", "7"}}},
    };
    for (const auto& [endpoint, fields] : odd) {
        client.start();
        EXPECT_NE(client.change(endpoint, fields)["status"].toInt32(), 200);
        // The exchange empties the list of complaints, so each request is counted by itself;
        // otherwise the second would already find two.
        EXPECT_EQ(world.with([](auto& game) { return std::exchange(game.complaints, {}).size(); }), 1U) << endpoint;
    }
    client.start();
    EXPECT_EQ(client.change("exec_evolution_item", {{"item_id", "1"}, {"num", "85"}})["error_no"].toInt32(), 2601);
    const auto owned = [](const sample::Player& it) {
        return Value::list(
            {sample::toValue(it.units), sample::toValue(it.decks), sample::toValue(it.items), it.status.gold});
    };
    EXPECT_TRUE(owned(world.player("tamekomi")) == owned(before));

    // 65 left after giving 15 means 80 before, so the 85 asked for above were more than the player
    // had.
    const Value items = client.change("exec_evolution_item", {{"item_id", "1"}, {"num", "15"}})["data"];
    EXPECT_EQ(items[0]["num"].toInt32(), 65);
    EXPECT_EQ(items[1]["num"].toInt32(), 3);
}

} // namespace
