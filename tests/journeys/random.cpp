/*
 * Sends a player through the client by chance, as several accounts and from several starting
 * places. Here play() does the work from an account, a place to visit first and limits on moves or
 * minutes. The suspended account is driven by hand instead: a Roamer roams and its looked hook
 * checks the page, until the suspension is lifted and the data is compared with the server's.
 */
#include "client/ui/shell/PageController.h"
#include "tests/support/RandomPlayer.h"
#include "tests/support/Roamer.h"
#include "tests/support/differences.h"

namespace {

class Anybody : public RandomPlayer, public testing::WithParamInterface<const char*> {};

TEST_P(Anybody, LosesNothingAndIsNeverStuck) {
    play({.account = GetParam(), .moves = 20, .minutes = 4});
}
INSTANTIATE_TEST_SUITE_P(Random, Anybody, testing::Values("", "hajime", "kayoi", "otori", "tamekomi", "itadaki"),
                         [](const auto& it) { return *it.param ? it.param : "new"; });

TEST_F(RandomPlayer, StaysOutsideWhileSuspended) {
    // Without PLAY_SEED the seed is 1; setting it tries another walk.
    Roamer roamer(stage, static_cast<unsigned>(fromEnvironment("PLAY_SEED", 1)));
    roamer.looked = [] { ASSERT_NE(Roamer::pageName(), "MyPage"); };
    start();
    become("oyasumi");
    while (roamer.played() < 60) roamer.roam();
    // The hook must go first, because it forbids MyPage and the way home may lead there.
    roamer.looked = nullptr;
    world.suspend("oyasumi", false);
    roamer.findTheWayHome();
    expectSameAsServer(LAGGING_TABLES);
}

TEST_F(RandomPlayer, OnANewDevice) {
    play({.ways = {"画面をタッチしてください 同意する 引き継いで =otori@kane.example =bigdong ログイン OK"},
          .minutes = 1});
}

TEST_F(RandomPlayer, InTheMissionNotes) {
    play({.account = "kayoi", .visit = [] { PageController::addPage("MissionNotePage"); }, .moves = 6});
}

TEST_F(RandomPlayer, InThePresentBox) {
    play({.account = "kayoi", .visit = [] { PageController::addPage("PresentBoxPage"); }, .moves = 6});
}

} // namespace
