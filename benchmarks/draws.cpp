// A frame of the show of a draw with ten souls out, and of a long list of the medal exchange under a finger.
#include "benchmarks/PlayedGame.h"
#include "client/server/api/session/GetAppDataAPI.h"

namespace {

void tenSouls(benchmark::State& state) {
    PlayedGame game("otori");
    game.tap("footerCommon_icon_gacha");
    game.tap("draw-1-2");
    game.tap("はい");
    game.waitFor("オーブに触れよ！");
    game.rest();
    game.hand.tap({568, 320});
    game.hand.frames(160);
    game.measureFrames(state, {.limit = 0.5, .count = 30});
}
BENCHMARK(tenSouls)->Name("Draw, ten souls")->Apply(PlayedGame::once);

void medalList(benchmark::State& state) {
    PlayedGame game("otori");
    for (int i = 0; i < 46; ++i) { // beside the four of the sample world
        game.world.putMasterRow("mst_medal_shop_item", {{"mst_medal_shop_item_id", 100 + i},
                                                        {"medal_num", 10},
                                                        {"item_type", 4},
                                                        {"item_id", 22 + i % 10},
                                                        {"item_num", 1},
                                                        {"end_time", "2037-12-31 23:59:59"}});
    }
    refreshAppData();
    game.rest();
    game.tap("footerCommon_icon_gacha");
    game.tap("union_exchanger_icon");
    game.rest();
    double y = 520;
    game.hand.press({568, y});
    game.measureFrames(state, {.limit = 0.5, .before = [&] { game.hand.move({568, y -= 5}); }});
}
BENCHMARK(medalList)->Name("Medal exchange, 50 units")->Apply(PlayedGame::once);

} // namespace
