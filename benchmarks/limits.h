// A benchmark states its own limit, and ./bench prints it beside the result.
#pragma once

#include <benchmark/benchmark.h>

// In "What/ours": so many times the time of "What/plain", which is registered right after it.
inline void atMostTimesPlain(benchmark::State& state, double times) {
    state.counters["limit_times"] = times;
}
inline void atMostMilliseconds(benchmark::State& state, double milliseconds) {
    state.counters["limit_ms"] = milliseconds;
}
// Of 33 milliseconds each: 0.5 is half a frame.
inline void atMostFrames(benchmark::State& state, double frames) {
    state.counters["limit_frames"] = frames;
}
