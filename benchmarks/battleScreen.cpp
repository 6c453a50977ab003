// Frames of the battle on screen.
#include "tests/support/battleScreen.h"

#include "benchmarks/PlayedGame.h"
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/battleSystem/action/scene/ResultAction.h"
#include "client/battleSystem/rules/constants.h"

using namespace battles;

namespace {

const std::vector<UnitAt> PARTY = {{51, 20}, {46, 30}, {52, 20}, {31, 25}};

// Eight units, of whom the leader has the first turn.
std::shared_ptr<QuestData> crowdedQuest(UnitAt leader) {
    // The leader takes the place of PARTY[0]; the other three stay the same.
    const auto quest = shownQuest(134, {leader, PARTY[1], PARTY[2], PARTY[3]});
    place(*quest->battleDataList[0], unitsAt({{101, 50}, {105, 50}, {109, 50}, {113, 50}}));
    quest->position1UnitData->speed = 100'000;
    return quest;
}

// Frames before the first command belong to the opening, so the benchmarks let them pass
// unmeasured.
void untilCommand(PlayedGame& game) {
    game.hand.until([&] { return awaitsCommand(game.hand); }, "a command");
    game.rest();
}

// The median of 90 frames in which nobody gives a command, against half a frame.
void command(benchmark::State& state) {
    PlayedGame game("otori");
    open(crowdedQuest(PARTY[0]));
    untilCommand(game);
    game.measureFrames(state, {.limit = 0.5});
}
BENCHMARK(command)->Name("Battle, waiting for a command")->Apply(PlayedGame::once);

// The dragon's breath on four, critical, and so with its cut-in.
void busiest(benchmark::State& state) {
    PlayedGame game("otori");
    // The quest is changed before open(), so that the battle starts with the sure critical hit.
    const auto quest = crowdedQuest({82, 40});
    quest->position1UnitData->critical = 100;
    open(quest);
    untilCommand(game);
    (void)game.stage.picture(); // as in play, the field has been seen before the cut-in hides it
    const Battle& battle = onScreen()->battle;
    // The breath may be in either slot: when the first skill has another motion, the second is
    // taken.
    const int skill = battle.actor->activeSkill(1)->skill_motion_type == MotionType::BREATH ? 1 : 2;
    give(game.hand, {skill, BattleUnitUtil::getEnemySideUnits(battle).front()});
    // Measures from the command until the first turn has been counted. A quantile of 1 picks the
    // last of the sorted times, so a single slow frame decides.
    game.measureFrames(state, {.limit = 1, .quantile = 1, .until = [&] { return battle.turnCount > 0; }});
}
BENCHMARK(busiest)->Name("Battle, the busiest frame")->Apply(PlayedGame::once);

// Starts with the automatic choice switched on as soon as the opening runs, and measures up to the
// result. Of 1001 frames, sorted, the one at index 950 counts, so the slowest 50 may go over the
// limit.
void wholeQuest(benchmark::State& state) {
    PlayedGame game("otori");
    open(shownQuest(134, PARTY, {81, 25}));
    game.hand.until(isAt<InitialAction>, "the opening");
    game.hand.tap("autoBattleButton");
    game.measureFrames(state, {.limit = 0.5, .quantile = 0.95, .until = isAt<ResultAction>});
}
BENCHMARK(wholeQuest)->Name("Battle, 95 of 100 frames of a quest")->Apply(PlayedGame::once);

void loading(benchmark::State& state) {
    PlayedGame game("otori");
    open(shownQuest(134, PARTY, {81, 25}));
    // The limit is 50 milliseconds, written as a share of the 33 of a frame, about 1.52. The 33.0
    // matters: with whole numbers the division would give 1.
    game.measureFrames(state, {.limit = 50 / 33.0, .quantile = 1, .until = isAt<InitialAction>});
}
BENCHMARK(loading)->Name("Battle, the longest frame of the loading")->Apply(PlayedGame::once);

} // namespace
