// A frame while a long list scrolls, drawing included. There are 33 milliseconds for it.
#include "benchmarks/limits.h"
#include "client/base/Run.h"
#include "client/database/LocalDB.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/buttons.h"
#include "stage/Stage.h"
#include "stage/testing/Hand.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>

namespace {

// The order matters at both ends: the folder is made before the connection, and the destructor
// disconnects before the member, and with it the folder, goes away.
struct Store { // sounds look up their volumes
    const TemporaryFolder folder;
    Store() { LocalDB::connect({.folder = folder.path}); }
    ~Store() { LocalDB::disconnect(); }
};

// A plain area in which all four channels are 200, alpha included, so it is translucent and has to
// be blended with what lies beneath.
stage::TexturePtr picture(int width, int height) {
    stage::Pixels pixels(width, height);
    std::ranges::fill(pixels.rgba, std::uint8_t{200});
    return stage::Texture::fromPixels(std::move(pixels));
}

// Builds the rows before the loop, so that only scrolling and drawing are timed. There is no game
// here, just a stage with an empty root.
void scroll(benchmark::State& state) {
    atMostFrames(state, 1);
    const Store store;
    stage::Settings settings;
    settings.byHand = true;
    stage::Stage stage(settings);
    stage.start([] { return stage::make<stage::Container>(); }, [] {});
    stage.turn();

    const ButtonStates states{.upState = picture(520, 92), .downState = picture(520, 92)};
    const stage::TexturePtr icon = picture(80, 80);
    const auto list = stage.root()->addChild(create<VerticalScrollView>(540, 600));
    for (int i = 0; i < state.range(0); ++i) {
        const std::string name = "プレイヤー" + std::to_string(i);
        const auto row = list->addContent(
            stage::make<TextFieldMountedButton>(states, ButtonLabel{.label = name, .bounds = {100, 6, 300, 40}}));
        // Buttons 92 high, 96 apart, leave a gap of 4.
        row->setY(96 * i);
        row->addChild(stage::make<ImageWrapper>(icon))->setPosition(6, 6);
        row->addChild(TextFieldUtil::create("Lv." + std::to_string(i % 99 + 1), {.size = 20}))->setPosition(110, 50);
        row->addChild(TextFieldUtil::create("3分前", {.size = 16}))->setPosition(400, 50);
    }
    stage::testing::Hand hand(stage);
    hand.frames(2);
    // Where the last row stands at the lower edge of the 600 high view. With 20 rows and a start
    // at 0 that is -1920 + 600 = -1320.
    const double end = list->currentScrollContainerPosition() - 96.0 * static_cast<double>(state.range(0)) + 600;
    for (auto _ : state) {
        const double here = list->currentScrollContainerPosition();
        // Past the middle it turns back to the top: with that end of -1320, from any position
        // below -660.
        list->scrollTo(here < end / 2 ? 0 : here - 400); // some 100 points a frame
        stage.frame();
        benchmark::DoNotOptimize(stage.picture());
    }
    // The list goes before Run::end(), while stage and store still exist.
    list->removeFromParent(true);
    Run::end();
}
// A short and a very long list side by side show whether the time grows with the rows that are out
// of sight.
BENCHMARK(scroll)->Name("Scroll")->Arg(20)->Arg(1000)->Unit(benchmark::kMillisecond)->Iterations(300);

} // namespace
