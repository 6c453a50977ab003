// The union's home page at its busiest, and the frames in which a long answer arrives.
#include "benchmarks/PlayedGame.h"
#include "tests/journeys/unionBattle/Front.h"

namespace {

// Puts a second panel with an empty situation beside the game's own and hides that one, so the
// board shows what the benchmark hands to update(). The parent holds the new panel, which keeps
// the returned reference valid.
TacticalSituationPanel& openBoard(PlayedGame& game) {
    game.tap("footerCommon_icon_union");
    game.hand.until(battleBoard, "the board");
    game.rest();
    TacticalSituationPanel& own = *battleBoard();
    const auto board = own.parent()->addChild(create<TacticalSituationPanel>(TacticalSituation()));
    own.setVisible(false);
    game.rest();
    return *board;
}

constexpr int UNIONS[] = {12, 7, 19, 30};

void busiestBoard(benchmark::State& state) {
    PlayedGame game("otori");
    TacticalSituationPanel& board = openBoard(game);
    Value::List supports;
    for (int i = 0; i < 16; ++i) {
        // The second index is 1 to 3 places further on, so the two unions of an attack always
        // differ. For i = 5 they are UNIONS[1] and UNIONS[(5 + 1 + 1) % 4], so 7 and 30.
        board.update(GetUnionBattleStatusAPI::situationIn(
            statusWith({attackOf(UNIONS[i % 4], UNIONS[(i + 1 + i / 4 % 3) % 4], 91 + i)})));
        // Waits for the replay of this round before the next update, so that all 16 have come up
        // when the loop ends.
        game.hand.until([i] { return std::ssize(named("replay")) > i; }, "a replay");
        // Kept back for one update after the replays: 48 supports in the end, 12 for each union.
        supports.insert(supports.end(), 3, supportOf(1, UNIONS[i % 4]));
    }
    game.hand.frames(60);
    board.update(GetUnionBattleStatusAPI::situationIn(statusWith(supports)));
    game.measureFrames(state, {.limit = 0.5, .count = 30});
}
BENCHMARK(busiestBoard)->Name("Union board with 16 replays and four effects")->Apply(PlayedGame::once);

void longAnswer(benchmark::State& state) {
    PlayedGame game("otori");
    TacticalSituationPanel& board = openBoard(game);
    Value::List commands;
    for (int i = 0; i < 250; ++i)
        commands.insert(commands.end(), {attackOf(7, 12, 21 + i % 8), supportOf(1, UNIONS[i % 4])});
    // Built before the clock starts. The time taken covers reading the situation out of the answer
    // and updating the board.
    const Value status = statusWith(commands);
    const auto start = std::chrono::steady_clock::now();
    board.update(GetUnionBattleStatusAPI::situationIn(status));
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    for (auto _ : state) state.SetIterationTime(taken.count());
    atMostMilliseconds(state, 10);
}
BENCHMARK(longAnswer)->Name("Union status with 500 commands")->Apply(PlayedGame::once);

} // namespace
