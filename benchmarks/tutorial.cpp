// The frames of the tutorial that show the most at once.
#include "app/Newcomer.h"
#include "benchmarks/PlayedGame.h"
#include "client/database/model/scenarios.h"
#include "client/server/api/tutorial/TutorialProgress.h"

namespace {

// Writes the progress and the scenarios before it adds the page, so that the page finds both. It
// returns once the talk's touch area has come and the game has settled, so the opening itself
// isn't measured.
void open(PlayedGame& game, int step, std::string_view page) {
    TutorialProgress::record(step, [](TUserTutorialModelData& row) { row.attribute_id = 1; });
    MTutorialScenarioModel::insertDefaultData();
    PageController::addPage(page);
    game.waitFor(ScenarioPlayer::TOUCH_AREA_NAME);
    game.rest();
}

void fire(benchmark::State& state) {
    PlayedGame game("hajime");
    open(game, 4, "TutorialCharaSelectPage");
    game.measureFrames(state, {.limit = 0.5});
}
BENCHMARK(fire)->Name("Tutorial: the fire and its talk")->Apply(PlayedGame::once);

void turning(benchmark::State& state) {
    PlayedGame game("hajime");
    open(game, 4, "TutorialCharaSelectPage");
    // Plays on from the fire to the choice, then waits for the knight's line, so that measuring
    // begins with his talk on the page.
    Newcomer(game.stage).playUntil([&] { return game.hand.shows("take-along"); }, "the choice");
    game.waitFor("王国の騎士、カイルだ！");
    int frame = 0;
    const auto turn = [&] {
        // Taps on calls 0, 14, 28 and so on, to start one turn after another while the frames are
        // measured.
        if (frame++ % 14 == 0) game.hand.tap("left-arrow");
    };
    game.measureFrames(state, {.limit = 0.5, .before = turn});
}
BENCHMARK(turning)->Name("Tutorial: the choice during a turn")->Apply(PlayedGame::once);

void guidedHome(benchmark::State& state) {
    PlayedGame game("hajime");
    open(game, 18, "TutorialUnitStrengthenPage_1");
    game.measureFrames(state, {.limit = 0.5});
}
BENCHMARK(guidedHome)->Name("Tutorial: a guided home page and its talk")->Apply(PlayedGame::once);

} // namespace
