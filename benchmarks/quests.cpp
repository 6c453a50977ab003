// Frames of the sliding map, of the events with their passing banners, and of the results over the battlefield.
#include "benchmarks/PlayedGame.h"
#include "client/database/model/player.h"
#include "client/ui/page/battleResult/BattleResultView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "tests/support/battleScreen.h"

using stage::Value;

namespace {

void slidingMap(benchmark::State& state) {
    PlayedGame game("otori");
    game.tap("myPage_icon_quest");
    game.waitFor("previous-map");
    game.rest();
    int frame = 0;
    const auto turn = [&] { // before the slide has settled
        // Taps fall on frames 0, 15, 30 and so on, taking turns: 0 and 30 go back, 15 and 45 go
        // forward. The map thus swings between neighbours and does not run out of maps.
        if (frame % 15 == 0) game.hand.tap(frame % 30 == 0 ? "previous-map" : "next-map");
        ++frame;
    };
    // The callback refers to the local counter, which outlives the measuring because both belong
    // to this function.
    game.measureFrames(state, {.limit = 0.5, .before = turn});
}
BENCHMARK(slidingMap)->Name("Quest map, sliding")->Apply(PlayedGame::once);

// A frame in which nothing moves is not drawn, so a finger drags the banners to and fro.
void events(benchmark::State& state) {
    PlayedGame game("otori");
    game.tap("myPage_icon_event");
    game.waitFor("banners");
    game.rest();
    // The finger goes down once and is not lifted here, so each later move is part of the same
    // drag.
    game.hand.press("banners");
    int frame = 0;
    // The counter rises before the test: frames 1 to 9 hold x at 200, 10 to 19 at 400, 20 to 29 at
    // 200 again.
    const auto drag = [&] { game.hand.move({++frame % 20 < 10 ? 200.0 : 400.0, 350}); };
    game.measureFrames(state, {.limit = 0.5, .count = 60, .before = drag});
}
BENCHMARK(events)->Name("Event page, its banners dragged")->Apply(PlayedGame::once);

void results(benchmark::State& state) {
    PlayedGame game("otori");
    const auto quest = battles::shownQuest(11, {{22, 30}, {23, 30}});
    battles::open(quest);
    // The results are laid over a battle that is already on screen and waiting, so its opening is
    // not part of the measured frames.
    game.hand.until([&] { return battles::onScreen() && battles::awaitsCommand(game.hand); }, "a command");
    Value units = Value::list(), items = Value::list();
    for (const auto& unit : TUserUnitModel::find({}, "", 9)) units.add(Value{{"user_unit_id", unit.user_unit_id}});
    for (int id = 1; id <= 12; ++id) items.add(Value{{"mst_evolution_item_id", id}, {"add_num", 1}});
    const Value data{{"units", Value{{"user_units", units}}}, {"evolution_items", items}};
    MainGpuSprite::instance()->addChildAtByPriority(create<BattleResultView>(ClearResult(data), *quest, nullptr),
                                                    DisplayPriorityKey::MEDIUM_HIGH);
    game.tap("result-board");
    // Measuring starts once the page behind the tapped board shows its heading.
    game.waitFor("戦利品");
    game.measureFrames(state, {.limit = 0.5});
}
BENCHMARK(results)->Name("Results, nine souls over the battlefield")->Apply(PlayedGame::once);

} // namespace
