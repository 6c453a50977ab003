// The three shows with all their figures, and the strengthening page while it pulses.
#include "benchmarks/PlayedGame.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/growthAnimations.h"
#include "client/ui/shell/PageController.h"

namespace {

// The rarest first, which stand for the largest figures here.
std::vector<MUnitModelData> largest(int count) {
    return MUnitModel::find({}, "def_rarity DESC", count);
}

// Materials is a function, not a list: it is called only after the game has been built, since the
// rows are read from that game's database.
template <class Show, class Materials, class... More>
void measure(benchmark::State& state, Materials materials, More... more) {
    PlayedGame game("otori");
    // Set by the show when it is over, and the end of the measurement. The show holds a reference
    // to it, so this function must not return earlier.
    bool ended = false;
    const auto show = LayerViewBase::open<Show>(
        largest(1)[0], materials(), [&] { ended = true; }, more...);
    // Frames before the show is on stage would only pull the times down.
    game.hand.until([&] { return show->isOnStage(); }, "the show");
    game.measureFrames(state, {.limit = 0.5, .quantile = 0.95, .until = [&] { return ended; }});
}

void fusion(benchmark::State& state) {
    measure<UnitStrengthenAnimationBase>(
        state, [] { return largest(5); }, true);
}
BENCHMARK(fusion)->Name("Strengthening show, 95 of 100 frames")->Apply(PlayedGame::once);

void evolution(benchmark::State& state) {
    measure<UnitEvolutionAnimationBase>(state, [] { return MEvolutionItemModel::find({}, "", 4); });
}
BENCHMARK(evolution)->Name("Evolution show, 95 of 100 frames")->Apply(PlayedGame::once);

void contract(benchmark::State& state) {
    measure<UnitContractAnimationBase>(state, [] {
        std::vector<MUnitModelData> beasts = largest(4);
        // Replaces the first of the four; value() throws if the unit is not in the master data.
        beasts[0] = MUnitModel::findone({{"mst_unit_id", 118}}).value(); // its last form rises
        return beasts;
    });
}
BENCHMARK(contract)->Name("Contract show, 95 of 100 frames")->Apply(PlayedGame::once);

void pulsing(benchmark::State& state) {
    PlayedGame game("otori");
    const auto units = TUserUnitModel::find({}, "", 6);
    // The first unit is strengthened, the up to five others are its materials. The account must
    // own at least one, or begin() + 1 would point past the end.
    PageController::addPage<UnitStrengthenPage>({units[0], {units.begin() + 1, units.end()}});
    game.waitFor("合成開始");
    game.rest();
    game.measureFrames(state, {.limit = 0.5});
}
BENCHMARK(pulsing)->Name("Strengthening page, pulsing")->Apply(PlayedGame::once);

} // namespace
