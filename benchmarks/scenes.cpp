// A talk scene with three figures over the home page: a frame of it, drawing included; the wait for its strip; and what
// fifty of them leave behind.
#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/core/Vantor.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/database/model/scenarios.h"
#include "client/ui/core/MainGpuSprite.h"
#include "client/ui/scenario/ScenarioBase.h"
#include "sample/server/SampleWorld.h"
#include "stage/skeletal/SkeletalClock.h"
#include "stage/testing/Hand.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

namespace {

constexpr int TARGET = 9000;

class Home final {
public:
    Home() {
        _world.start();
        _world.introduce(Settings::instance());
        Vantor::start();
        waitFor("画面をタッチしてください");
        const auto login = _world.login("kayoi");
        TUserBasicModel::replace(TUserBasicModelData{.unique_id = login.unique_id, .sha1_id = login.sha1_id});
        TUserTutorialModel::replace(TUserTutorialModelData{
            .user_tutorial_id = 1, .current_scene_no = 97, .completed = 1, .clearDialogIsOpend = 1});
        for (const char* const button : {"画面をタッチしてください", "OK", "閉じる"}) {
            waitFor(button);
            hand.tap(button);
        }
        MScenarioModelData row;
        row.type = MScenarioModel::TYPE_NORMAL_QUEST, row.target_id = TARGET, row.display_order = 1;
        row.fist_line_text = row.second_line_text = row.third_line_text = "三人そろって、鐘を鳴らしましょう。";
        row.first_chara_id = 1, row.second_chara_id = 2, row.third_chara_id = 3;
        row.voice_id = 141, row.bgm_id = 120;
        MScenarioModel::insert(row);
        close(*openUntilItsRow()); // its files are on the disk from now on
    }
    ~Home() { Run::end(); }

    [[nodiscard]] static std::shared_ptr<ScenarioBase> open() {
        return MainGpuSprite::instance()->addChildAtByPriority(
            create<ScenarioBase>(TARGET, MScenarioModel::TYPE_NORMAL_QUEST, nullptr), DisplayPriorityKey::HIGH);
    }
    [[nodiscard]] std::shared_ptr<ScenarioBase> openUntilItsRow() {
        auto scene = open();
        hand.until([&] { return scene->isWaitingForTap(); }, "the row");
        return scene;
    }
    void close(ScenarioBase& scene) {
        scene.removeFromParent(true);
        hand.frames(1);
    }

private:
    void waitFor(std::string_view text) {
        hand.until([&] { return hand.shows(text); }, text);
        for (int i = 0; i < 4; ++i) hand.untilIdle(), hand.frames(1, 0.5);
    }
    [[nodiscard]] stage::Settings settings() const {
        stage::Settings made;
        made.byHand = true;
        made.storageFolder = _folder.path;
        made.cacheFolder = _folder.path + "/cache";
        made.packagedFolder = "build/release/app";
        return made;
    }

    TemporaryFolder _folder;
    sample::SampleWorld _world;

public:
    stage::Stage stage{settings()};
    stage::testing::Hand hand{stage};
};

// At most half of the 33 milliseconds. The page alone shows how much of it is the scene's.
void frame(benchmark::State& state, bool withScene) {
    Home home;
    const auto scene = home.openUntilItsRow();
    scene->setVisible(withScene);
    for (auto _ : state) {
        home.stage.frame();
        benchmark::DoNotOptimize(home.stage.picture());
    }
    home.close(*scene);
}
BENCHMARK_CAPTURE(frame, , true)->Name("Scene/frame")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);
BENCHMARK_CAPTURE(frame, , false)->Name("Scene/the page alone")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);

// At most 300 milliseconds: the loading as long as it takes, and the frames after it at thirty a second.
void strip(benchmark::State& state) {
    Home home;
    for (auto _ : state) {
        const auto began = std::chrono::steady_clock::now();
        const auto scene = Home::open();
        home.hand.untilIdle();
        double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
        home.hand.until(
            [&] {
                const bool shows = scene->textBackground && scene->textBackground->alpha() > 0;
                if (!shows) seconds += 1.0 / 30;
                return shows;
            },
            "the strip");
        state.SetIterationTime(seconds);
        home.close(*scene);
    }
}
BENCHMARK(strip)->Name("Scene/until the strip")->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

// Fails when the scenes after the first have left anything behind.
void fifty(benchmark::State& state) {
    constexpr double NOISE = 256 * 1024; // bytes; one figure's pictures are several times that
    const auto memory = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd); };
    Home home;
    const double before = memory();
    const std::size_t armatures = home.stage.skeletalClock().size();
    for (auto _ : state) home.close(*home.openUntilItsRow());
    home.hand.frames(1);
    const double grown = state.counters["bytes more"] = memory() - before;
    if (grown > NOISE || home.stage.skeletalClock().size() != armatures) state.SkipWithError("something is left");
}
BENCHMARK(fifty)->Name("Scene/one of fifty")->Unit(benchmark::kMillisecond)->Iterations(50);

} // namespace
