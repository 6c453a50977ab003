// What a player waits for between the start of the game and the home page, in real time.
#include "benchmarks/limits.h"
#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/core/Vantor.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/ui/shell/PageController.h"
#include "sample/server/SampleWorld.h"
#include "stage/testing/Hand.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

// The title's wait counts from the moment the notice has gone, and the home page's is the sum of
// two spans, so the three don't add up to the whole start.
struct Waits { // seconds
    double forTheNotice = 0, forTheTitle = 0, forTheHomePage = 0;
};

Waits play() {
    const TemporaryFolder place;
    const std::string& folder = place.path;
    const auto began = std::chrono::steady_clock::now();
    const auto now = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count(); };
    Waits waits;
    {
        sample::SampleWorld world;
        world.start();
        world.introduce(Settings::instance());
        // Read after the sample world is up, so its own start isn't counted.
        const double start = now();
        stage::Settings settings;
        settings.storageFolder = folder;
        settings.cacheFolder = folder + "/cache";
        settings.packagedFolder = BUILD_FOLDER "/app";
        stage::Stage stage(settings);
        stage::testing::Hand hand(stage);
        // Checks first and turns the stage after, so a condition that already holds costs no turn.
        // The time returned can be late by up to one turn.
        const auto until = [&](auto holds) {
            while (!holds()) stage.turn(10);
            return now();
        };
        // Gives 0 on another page too, so leaving the splash page also counts as the notice being
        // gone.
        const auto noticeAlpha = [] {
            return PageController::isCurrent("SplashPage") ? PageController::currentPage()->childAt(0)->alpha() : 0;
        };
        Vantor::start();
        waits.forTheNotice = until([&] { return noticeAlpha() > 0.5; }) - start;
        // Has to follow the wait above: the alpha is also 0 before the notice has come up.
        const double gone = until([&] { return noticeAlpha() == 0; });
        waits.forTheTitle = until([&] { return hand.shows("画面をタッチしてください"); }) - gone;

        const auto login = world.login("kayoi");
        TUserBasicModel::insert({.unique_id = login.unique_id, .sha1_id = login.sha1_id});
        // The time until the page change is over belongs to no wait, because a player couldn't
        // have tapped yet.
        const double tapped = until([&] { return !PageController::isExecuting(); });
        hand.tap("画面をタッチしてください");
        until([&] { return hand.shows("ログインボーナス") && !PageController::isExecuting(); });
        const double bonus = now();
        hand.tap("OK");
        const double again = now();
        // Adds the spans after both taps and leaves out the tap on OK between them. With tapped
        // 5.0, bonus 5.8, again 5.9 and the home page at 6.3, it is 0.4 + 0.8 = 1.2 seconds.
        waits.forTheHomePage = until([&] { return hand.shows("ホーム"); }) - again + bonus - tapped;
        Run::end();
    }
    return waits;
}

void wait(benchmark::State& state, double Waits::*which, double milliseconds = 0) {
    if (milliseconds > 0) atMostMilliseconds(state, milliseconds);
    // Static, so the game is played once, by whichever case runs first, and the others read their
    // member from the same result.
    static const Waits waits = play();
    for (auto _ : state) state.SetIterationTime(waits.*which);
}

BENCHMARK_CAPTURE(wait, forTheNotice, &Waits::forTheNotice, 1000)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(wait, forTheTitle, &Waits::forTheTitle)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(wait, forTheHomePage, &Waits::forTheHomePage, 2000)->UseManualTime()->Iterations(1);

} // namespace
