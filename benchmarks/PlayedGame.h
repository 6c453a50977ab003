// The real game, played as in a journey as far as a page, whose frames are then measured, drawing included.
//
//     void presents(benchmark::State& state) {
//         PlayedGame game("otori");
//         game.tap("myPage_icon_present");
//         game.rest();
//         game.measureFrames(state, {.limit = 0.5});
//     }
//     BENCHMARK(presents)->Name("Present box")->Apply(PlayedGame::once);
#pragma once

#include "benchmarks/limits.h"
#include "stage/Stage.h"
#include "tests/support/Journey.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <vector>

// ./bench keeps the software rasteriser on one thread, for ratios of processor time. A frame is timed by the clock,
// with the threads that it has when the game is played; so it needs a quiet machine.
inline const bool RASTERISES_AS_IN_PLAY = unsetenv("LP_NUM_THREADS") == 0;

struct Frames {
    double limit = 0.5; // as a share of 33 milliseconds
    int count = 90;
    double quantile = 0.5;        // which frame counts: the median, 0.95 for "95 of 100", 1 for the longest
    std::function<void()> before; // each frame, and measured with it: a finger that moves
    std::function<bool()> until;  // in place of the count
};

class PlayedGame final : public Journey {
public:
    PlayedGame() : Journey(1136) {} // not yet started
    // At rest on the home page, with the news closed.
    explicit PlayedGame(const std::string& account) : PlayedGame() {
        goHome(account);
        tap("閉じる");
        rest();
    }
    using Journey::become, Journey::goBack, Journey::hold, Journey::rest, Journey::tap, Journey::waitFor;
    using Journey::hand, Journey::stage, Journey::world;

    static void once(benchmark::internal::Benchmark* it) { it->UseManualTime()->Iterations(1); }

    void measureFrames(benchmark::State& state, const Frames& frames) {
        const double seconds = secondsOf(frames);
        for (auto _ : state) state.SetIterationTime(seconds);
        atMostFrames(state, frames.limit);
    }

    [[nodiscard]] double secondsOf(const Frames& frames) {
        (void)stage.picture(); // no frame on the way here was drawn, so this one has all textures to upload
        std::vector<double> seconds;
        do {
            const auto start = std::chrono::steady_clock::now();
            if (frames.before) frames.before();
            stage.turn();
            stage.frame();
            benchmark::DoNotOptimize(stage.picture());
            seconds.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        } while (frames.until ? !frames.until() : std::ssize(seconds) < frames.count);
        std::ranges::sort(seconds);
        return seconds[static_cast<std::size_t>(frames.quantile * static_cast<double>(seconds.size() - 1))];
    }

private:
    void TestBody() override {}
};
