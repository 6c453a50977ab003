#include "client/ui/core/PageController.h"
#include "tests/support/RandomPlayer.h"

#include <cstdio>

namespace {

class Anybody : public RandomPlayer, public testing::WithParamInterface<const char*> {
public:
    static void TearDownTestSuite() {
        std::printf("Never reached:");
        for (const std::string& name : neverReached()) std::printf(" %s", name.c_str());
        std::puts("");
    }
};

TEST_P(Anybody, LosesNothingAndIsNeverStuck) {
    play({.account = GetParam(), .moves = 20, .minutes = 4});
}
INSTANTIATE_TEST_SUITE_P(Random, Anybody, testing::Values("", "hajime", "kayoi", "otori", "tamekomi", "itadaki"),
                         [](const auto& it) { return *it.param ? it.param : "new"; });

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
