// Whole quests by the automatic choice, from the server's answer to the last wave: three waves, a boss and a friend.
#include "benchmarks/limits.h"
#include "tests/support/battles.h"

#include <benchmark/benchmark.h>

namespace {

void fightQuests(benchmark::State& state) {
    atMostMilliseconds(state, 1);
    SeededRandom random(1);
    BattleWatcher nobody;
    std::int64_t won = 0;
    for (auto _ : state) {
        const auto quest = battles::questOf(134, {{51, 12}, {46, 22}, {52, 12}, {31, 17}}, {81, 25}, random);
        Battle battle({quest}, BattleRules::QUEST, random, nobody);
        won += battles::fightQuest(battle);
    }
    state.SetItemsProcessed(state.iterations());
    state.counters["won"] = static_cast<double>(won) / static_cast<double>(state.iterations());
}

} // namespace

BENCHMARK(fightQuests)->Unit(benchmark::kMicrosecond);
