// A talk scene with three figures over the home page: a frame of it, the wait for its strip, and what fifty of them
// leave behind.
#include "benchmarks/PlayedGame.h"
#include "client/database/model/scenarios.h"
#include "client/ui/scenario/ScenarioBase.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "stage/skeletal/SkeletalClock.h"

#include <malloc.h>

namespace {

constexpr int TARGET = 9000;

std::shared_ptr<ScenarioBase> open() {
    return MainGpuSprite::instance()->addChildAtByPriority(
        create<ScenarioBase>(TARGET, MScenarioModel::TYPE_NORMAL_QUEST, nullptr), DisplayPriorityKey::HIGH);
}

std::shared_ptr<ScenarioBase> openUntilItsRow(PlayedGame& game) {
    auto scene = open();
    game.hand.until([&] { return scene->isWaitingForTap(); }, "the row");
    return scene;
}

void playOnce(PlayedGame& game) {
    openUntilItsRow(game)->removeFromParent(true);
    game.hand.frames(1);
}

void prepare(PlayedGame& game) {
    MScenarioModelData row;
    row.type = MScenarioModel::TYPE_NORMAL_QUEST, row.target_id = TARGET, row.display_order = 1;
    row.fist_line_text = row.second_line_text = row.third_line_text = "三人そろって、鐘を鳴らしましょう。";
    row.first_chara_id = 1, row.second_chara_id = 2, row.third_chara_id = 3;
    row.voice_id = 141, row.bgm_id = 120;
    MScenarioModel::insert(row);
    playOnce(game); // its files are on the disk from now on
}

void frame(benchmark::State& state) {
    PlayedGame game("kayoi");
    prepare(game);
    const auto scene = openUntilItsRow(game);
    game.measureFrames(state, {.limit = 0.5});
    scene->removeFromParent(true);
}
BENCHMARK(frame)->Name("Scene with three figures")->Apply(PlayedGame::once);

// The loading as long as it takes, and the frames after it at thirty a second.
void strip(benchmark::State& state) {
    PlayedGame game("kayoi");
    prepare(game);
    const auto began = std::chrono::steady_clock::now();
    const auto scene = open();
    game.hand.untilIdle();
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    game.hand.until(
        [&] {
            const bool shows = scene->textBackground && scene->textBackground->alpha() > 0;
            if (!shows) seconds += 1.0 / 30;
            return shows;
        },
        "the strip");
    for (auto _ : state) state.SetIterationTime(seconds);
    atMostMilliseconds(state, 300);
    scene->removeFromParent(true);
}
BENCHMARK(strip)->Name("Scene until its strip")->Apply(PlayedGame::once);

// Fails when the scenes after the first have left anything behind.
void fifty(benchmark::State& state) {
    constexpr double NOISE = 256 * 1024; // bytes; one figure's pictures are several times that
    const auto memory = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd); };
    PlayedGame game("kayoi");
    prepare(game);
    const double before = memory();
    const std::size_t armatures = game.stage.skeletalClock().size();
    for (auto _ : state) playOnce(game);
    game.hand.frames(1);
    const double grown = state.counters["bytes_more"] = memory() - before;
    if (grown > NOISE || game.stage.skeletalClock().size() != armatures) state.SkipWithError("something is left");
}
BENCHMARK(fifty)->Name("Scene, one of fifty")->Unit(benchmark::kMillisecond)->Iterations(50);

} // namespace
