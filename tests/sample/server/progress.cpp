// Whether the sample world is a game: what the tutorial gives must carry a new player, who buys and draws nothing.
#include "tests/support/Regular.h"

#include <cstdlib>

namespace {

constexpr int FIRST_QUESTS[] = {11, 12, 13, 14, 15, 21, 22, 23, 24, 31, 32, 33, 34};
constexpr int TREASURE = 15;                 // played once
constexpr std::int64_t MORNING = 1798243200; // in Japan, so that no new day comes between

// By the element that was chosen in the tutorial.
class Progress : public testing::TestWithParam<int> {
protected:
    // Each in a world of its own, or those before would be offered as helpers.
    Regular newcomer(std::uint64_t seed) {
        sample::SampleWorld& world =
            _world.emplace(sample::SampleWorld::Options{.startTime = MORNING, .clockStands = true});
        world.start();
        world.seed(seed);
        Client client(world);
        client.startAnew();
        client.change("chg_tutorial_data",
                      {{"tutorial_id", "6"}, {"name", ""}, {"attribute_id", std::to_string(GetParam())}});
        client.read("chg_tutorial_status", {{"tutorial_id", "43"}});
        return {world, client.login, seed};
    }
    static std::uint64_t seeds() { return std::getenv("MANY_LIVES") ? 40 : 2; }

private:
    std::optional<sample::SampleWorld> _world;
};
INSTANTIATE_TEST_SUITE_P(Element, Progress, testing::Values(1, 2, 3));

TEST_P(Progress, TheFirstQuestIsWonWithThePartyAsItStands) {
    Regular player = newcomer(1);
    for (int i = 0; i < 10; ++i) {
        player.fight(11);
        player.sellSpares(); // or the box would be full
    }
    EXPECT_EQ(player.tally().lost, 0);
}

TEST_P(Progress, OneSittingReachesTheUnionsAndAnEveningAnEvolution) {
    for (std::uint64_t seed = 1; seed <= seeds(); ++seed) {
        SCOPED_TRACE(seed);
        Regular player = newcomer(seed);
        const int hero = player.me().decks.front().position_1;
        const auto play = [&](int quest) {
            player.prepare();
            return player.fight(quest);
        };
        int last = FIRST_QUESTS[0]; // who is beaten goes back there to grow
        for (const int quest : FIRST_QUESTS) {
            while (!play(quest)) play(last);
            if (quest != TREASURE) last = quest;
        }
        const Regular::Tally unions = player.tally();
        EXPECT_LE(unions.lost, 3);
        EXPECT_EQ(unions.minutesWaited, 0);

        const int home = std::array{34, 24, 41}.at(GetParam() - 1); // where the hero's element is found
        while (!player.evolutionWithinReach(hero)) play(home);
        const Regular::Tally& evolution = player.tally();
        EXPECT_LE(evolution.fought, 40);
        std::printf("unions after %d quests (%d lost), evolution after %d (%d lost, %d minutes without stamina)\n",
                    unions.fought, unions.lost, evolution.fought, evolution.lost, evolution.minutesWaited);
    }
}

} // namespace
