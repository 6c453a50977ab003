// A frame of the home page, with the largest party in the yard.
#include "benchmarks/PlayedGame.h"

namespace {

void homePage(benchmark::State& state) {
    PlayedGame game("otori");
    game.measureFrames(state, {.limit = 0.5});
}
BENCHMARK(homePage)->Name("Home page")->Apply(PlayedGame::once);

} // namespace
