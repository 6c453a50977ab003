// The grid of units with a very large box: scrolling it, opening it, and changing its order.
#include "benchmarks/PlayedGame.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/ui/page/unit/UnitListPage.h"
#include "client/ui/shell/PageController.h"

namespace {

// Fills the box up to count with copies of the units the player already has, so there must be at
// least one. If there are enough, nothing is added. The page is opened after the transaction, when
// all rows are written.
void openList(PlayedGame& game, std::size_t count) {
    const std::vector<TUserUnitModelData> owned = TUserUnitModel::find();
    LocalDB::transaction([&] {
        for (std::size_t i = owned.size(); i < count; ++i) {
            TUserUnitModelData unit = owned[i % owned.size()];
            // Built from the index, so no two copies share an id.
            unit.user_unit_id = 1000000 + static_cast<int>(i);
            // 7 and 50 have no common factor, so the levels run through all of 1 to 50 before they
            // repeat: unit 10 gets 1 + 70 % 50 = 21. Every ninth index is locked.
            unit.level = 1 + static_cast<int>(i * 7 % 50), unit.locked = i % 9 == 0;
            TUserUnitModel::insert(unit);
        }
    });
    PageController::addPage<UnitListPage>();
    for (int frame = 0; frame < 120; ++frame) { // until all icons and their pictures have come
        game.hand.frames(1);
        game.hand.untilIdle();
    }
}

// Looked up anew at each call. The cast throws std::bad_cast if another page is current.
UnitScrollView& grid() {
    return *dynamic_cast<UnitListPage&>(*PageController::currentPage()).unitScrollView();
}

void scrolling(benchmark::State& state, std::size_t count) {
    PlayedGame game("otori");
    openList(game, count);
    // The lambda keeps its own position and moves it by 30 at each call: -30, -60, -90.
    game.measureFrames(state, {.limit = 0.5, .before = [top = 0.0]() mutable { grid().scrollTo(top -= 30); }});
}
void scrollingLarge(benchmark::State& state) {
    scrolling(state, 3000);
}
BENCHMARK(scrollingLarge)->Name("Unit grid of 3,000, scrolling")->Apply(PlayedGame::once);

void largeAgainstSmall(benchmark::State& state, std::size_t count) {
    scrolling(state, count);
    // Removes the counters that scrolling left, and must come before the limit below, so that
    // whatever that sets stays. Only the large grid has a limit; the small one is the measure.
    state.counters.clear();
    if (count > 150) atMostTimesPlain(state, 1.2);
}
BENCHMARK_CAPTURE(largeAgainstSmall, ours, 3000)->Name("Unit grid of 3,000 against 150/ours")->Apply(PlayedGame::once);
BENCHMARK_CAPTURE(largeAgainstSmall, plain, 150)->Name("Unit grid of 3,000 against 150/plain")->Apply(PlayedGame::once);

// The longest frame of the page change is the one that builds the list.
void opening(benchmark::State& state) {
    PlayedGame game("otori");
    // Opens the list once beforehand and waits for its pictures, so the opening measured below is
    // a second one.
    openList(game, 1000);
    game.goBack();
    game.rest();
    PageController::addPage<UnitListPage>();
    game.measureFrames(state, {.limit = 2, .count = 30, .quantile = 1});
}
BENCHMARK(opening)->Name("Unit list of 1,000, opening")->Apply(PlayedGame::once);

void sorting(benchmark::State& state) {
    PlayedGame game("otori");
    openList(game, 1000);
    // Each call asks for the next order, so the list is sorted again and again while measuring.
    game.measureFrames(state, {.limit = 2, .count = 10, .quantile = 1, .before = [] { grid().setNextSortIndex(); }});
}
BENCHMARK(sorting)->Name("Unit list of 1,000, another order")->Apply(PlayedGame::once);

} // namespace
