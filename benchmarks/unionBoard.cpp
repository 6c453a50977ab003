// The union's message board: its length must cost nothing, neither in a frame nor in a poll.
#include "benchmarks/PlayedGame.h"
#include "client/ui/page/union/bbs/BBSTabDataPeriodicGetter.h"
#include "tests/journeys/unions/boards.h"

namespace {

// A finger moves the list up and down over its first twenty messages.
void scrolling(benchmark::State& state, int messages) {
    PlayedGame game("otori");
    game.tap("footerCommon_icon_union");
    game.tap("掲示板");
    // The messages are in place before the tab is tapped, so the list opens with all of them.
    BBSTabDataPeriodicGetter::instance().tabDataManager().generateTabData(boardOf(messages, 5000));
    game.tap("総合");
    game.rest();
    int frame = 0;
    const auto drag = [&] {
        // Thirty calls up, then thirty down: three strokes of ten calls each way, so the list
        // comes back to where it was.
        const bool isUp = frame / 30 % 2 == 0;
        // A stroke covers 0 to 360 in steps of 40, from 500 to 140 or back. Call 13 goes up with a
        // way of 120, so the finger is at 380.
        const double way = 40.0 * (frame++ % 10), from = isUp ? 500 : 140;
        if (way == 0) {
            // The counter has already moved on, so it is 1 in the very first call, when no finger
            // is down yet that could be lifted.
            if (frame > 1) game.hand.lift();
            game.hand.press({600, from});
        }
        game.hand.move({600, from + (isUp ? -way : way)});
    };
    game.measureFrames(state, {.limit = 1.0 / 3, .count = 120, .before = drag});
}
void longBoard(benchmark::State& state) {
    scrolling(state, 1000);
    atMostTimesPlain(state, 1.2);
}
void shortBoard(benchmark::State& state) {
    scrolling(state, 20);
}
BENCHMARK_CAPTURE(scrolling, alone, 1000)->Name("Scrolling the message board")->Apply(PlayedGame::once);
BENCHMARK(longBoard)->Name("Scrolling 1,000 messages, against 20/ours")->Apply(PlayedGame::once);
BENCHMARK(shortBoard)->Name("Scrolling 1,000 messages, against 20/plain")->Apply(PlayedGame::once);

// The thousand messages are handed over before the loop, and the empty answer is made only once,
// so the time is that of a poll that brings nothing new.
void emptyAnswer(benchmark::State& state) {
    BBSTabDataManager store;
    store.generateTabData(boardOf(1000, 1));
    const stage::Value nothing = boardOf(0, 1);
    for (auto _ : state) store.generateTabData(nothing);
    atMostMilliseconds(state, 2);
}
BENCHMARK(emptyAnswer)->Name("An empty answer into 1,000 messages");

} // namespace
