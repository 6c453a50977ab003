// Captions of a battle, and what passes over the whole screen between its parts.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <fmt/format.h>

namespace sample::effects {

namespace {

using pieces::Words;

const Words golden{.size = 104},
    fiery{.size = 112, .bottom = 0xF0402A, .line = 0x5A1420, .rim = 0xFFC06A, .outer = 0x3A1428},
    cool{.size = 96, .top = 0xE8F0FA, .bottom = 0x7A8CB8, .line = 0x2A3050, .rim = 0xA8B4D0, .outer = 0x1C2240},
    leafy{.size = 88, .bottom = 0x7AC84A, .line = 0x1E5A34, .rim = 0xFFF0A8, .outer = 0x1E4A4A};

// A dark band that makes letters stand out from any background.
void band(Act& it, double y, double height, const Color& tone, const Move& move) {
    // The name carries height and tone, the values the drawing depends on, so bands that look
    // different get different names. The place y is applied on showing.
    const Piece piece = pieces::solid(
        fmt::format("band_{:g}_{}", height, pieces::code(tone)), 1200, height,
        [=](Canvas& c) {
            const Rect r{-600, -height / 2, 1200, height};
            c.fill(box(r),
                   Paint::linear(
                       {0, r.y}, {0, r.bottom()},
                       {{0, tone.faded(0)}, {0.2, tone.faded(0.8)}, {0.8, tone.faded(0.8)}, {1, tone.faded(0)}}));
            // The thin lines sit where the dark has just become full. The 1.5 is half their
            // thickness: for a height of 210 the upper one starts at -64.5, so that its middle
            // lies at -63.
            for (const double at : {0.2, 0.8})
                c.fill(box({r.x, r.y + height * at - 1.5, 1200, 3}),
                       Paint::linear({-600, 0}, {600, 0},
                                     {{0, colors::lamp.faded(0)}, {0.5, colors::lamp}, {1, colors::lamp.faded(0)}}));
        },
        0.5);
    it.within(move, [&] { it.show(piece, {.y = y}); });
}

// What comes with a bang goes with a breath.
Move leaving(const Act& it, double seconds = 0.25) {
    // Counted back from the end of the part, so a changed length in captions() carries it along:
    // with 1.6 seconds it runs from 1.35 to 1.6. The part must be longer than seconds, or the
    // first key falls before its start.
    const double over = it.seconds(), from = over - seconds;
    return {.size = {{from, 1}, {over, 1.16}}, .alpha = {{from, 1}, {over, 0}}};
}

// Throws count pieces from either side, so 12 gives 24. Angles are in degrees with y pointing
// down, so -80 goes up. The right side mirrors the left by 180 minus the angle: -80 becomes 260
// and -35 becomes 215. The different seeds keep the two throws from looking alike.
void confetti(Act& it, double at, int count) {
    const std::vector<std::uint32_t> tints = {0xFF6A5A, 0xFFC84A, 0x6AC86A, 0x5AB4F0, 0xC88AF0};
    const Piece paper = pieces::solid("paper", 26, 18, [](Canvas& c) { c.fill(box({-11, -6, 22, 12}, 1), 0xFFFFFF); });
    for (const double side : {-1.0, 1.0})
        it.burst(paper, {.at = at,
                         .lasts = 1.8,
                         .count = count,
                         .x = side * 560,
                         .y = 260,
                         .reach = 760,
                         .from = side < 0 ? -80.0 : 215.0,
                         .to = side < 0 ? -35.0 : 260.0,
                         .fall = 420,
                         .spin = 900,
                         .size = 1,
                         .alpha = {{0, 1}, {0.8, 1}, {1, 0}},
                         .seed = side < 0 ? 3U : 8U,
                         .tints = tints});
}

void battleStarts(Act& it) {
    it.within(leaving(it), [&] {
        band(it, 0, 210, 0x141C40, {.high = {{0, 0}, {0.14, 1.1}, {0.24, 1}}});
        it.rings(pieces::ring(300, 4, 0xFFF3C8), {.at = 0.55, .lasts = 0.7, .count = 2, .flat = 0.7});
        pieces::spell(it, "バトル開始！", golden, {.at = 0.12, .apart = 0.05});
        it.burst(pieces::twinkle(18, 0xFFF3C8),
                 {.at = 0.6, .lasts = 0.6, .count = 16, .reach = 420, .flat = 0.4, .spin = 90});
    });
}

// Over the heads of the party, whose cheer and healing are seen under it.
void won(Act& it) {
    // The outer group lifts the caption, the inner one lets it go at the end. The confetti stays
    // outside both, so it is neither raised nor faded with the letters.
    it.within({.y = -195}, [&] {
        it.within(leaving(it), [&] {
            band(it, 0, 190, 0x141C40, {.high = {{0, 0}, {0.14, 1.1}, {0.24, 1}}});
            it.show(pieces::glow(360, Color(0xFFE08A, 0.8)), {.size = {{0, 0.2}, {0.3, 1}}, .high = 0.4});
            it.show(pieces::rays(380, 16, Color(0xFFE08A, 0.8)),
                    {.turn = {{0, 0}, {1.6, 40}}, .size = {{0, 0}, {0.3, 0.7}}});
            it.rings(pieces::ring(300, 4, 0xFFF3C8), {.at = 0.3, .lasts = 0.8, .count = 3, .apart = 0.2, .flat = 0.4});
            pieces::spell(it, "勝利！", {.size = 124}, {.at = 0.08, .apart = 0.1});
        });
    });
    confetti(it, 0.2, 12);
}

// A tone that goes out: the ring shrinks, the letters sink.
void lost(Act& it) {
    it.show(pieces::veil(Color(0x0A0E24, 0.6)), {.alpha = {{0, 0}, {0.8, 1}}});
    it.show(pieces::ring(300, 3, 0xA8B8E8),
            {.lasts = 1.1, .size = {{0, 1.3}, {1, 0}}, .alpha = {{0, 0}, {0.3, 0.9}, {1.1, 0.7}}});
    constexpr const char* letters[] = {"敗", "北", "…"};
    // The pass with rims goes first for all three letters, so that no rim covers the face of a
    // neighbour. Both passes need the same times and curves, or a letter would drift off its rim.
    for (const bool rims : {true, false})
        for (int i = 0; i < 3; ++i)
            pieces::letter(it, letters[i], cool, rims,
                           {.at = 0.5 + i * 0.2,
                            .x = (i - 1) * 104,
                            .y = {{0, -90}, {0.3, 8}, {0.4, -6}, {0.5, 0}},
                            .turn = {{0, -20}, {0.3, 8.0 - i * 7}, {0.6, 5.0 - i * 5}},
                            .alpha = {{0, 0}, {0.15, 1}}});
}

void cleared(Act& it, const char* words, double size, const Words& style) {
    it.show(pieces::veil(colors::night), {.alpha = {{0, 0}, {0.4, 0.62}}});
    it.show(pieces::glow(520, Color(0xFFE08A, 0.7)), {.size = {{0, 0.2}, {0.4, 1}}, .high = 0.6});
    it.show(pieces::rays(560, 16, Color(0xFFE08A, 0.7)), {.turn = {{0, 0}, {3, 50}}, .size = {{0, 0}, {0.4, 1}}});
    it.rings(pieces::ring(420, 4, 0xFFF3C8), {.at = 0.42, .lasts = 1, .count = 5, .apart = 0.32, .y = -90});
    // The curve gives the strength of the swing, the wave its back and forth: nothing until the
    // bell has dropped at 0.3, up to 18 degrees at 0.45, then down to 5. The bell hangs 62 below
    // the group's origin and swings about that.
    it.within({.y = {{0, -460}, {0.3, -214}, {0.4, -232}, {0.5, -218}},
               .turn = Curve{{0.3, 0}, {0.45, 18}, {2.8, 5}} * wave(1, 0.8, 0.6)},
              [&] { it.show(pieces::bell(140), {.y = 62}); });
    // The styles are shared constants, so the size goes into a copy. It replaces the style's own:
    // golden brings 104 but is spelled at 112.
    Words sized = style;
    sized.size = size;
    pieces::spell(it, words, sized, {.at = 0.5, .apart = 0.07, .y = 20});
    confetti(it, 1.0, 20);
    it.burst(pieces::twinkle(22, 0xFFF3C8),
             {.at = 1.1, .lasts = 1.1, .count = 20, .y = 10, .reach = 520, .fall = 40, .flat = 0.45, .spin = 90});
}

void gameOver(Act& it) {
    it.show(pieces::veil(Color(0x080A1C, 0.85)), {.alpha = {{0, 0}, {1, 1}}});
    it.show(
        pieces::bell(120, 0x8A8CA0),
        {.at = 0.6, .y = -120, .turn = {{0, 24}, {0.5, -16}, {1, 9}, {1.5, -4}, {2, 0}}, .alpha = {{0, 0}, {0.5, 1}}});
    pieces::spell(it, "ゲームオーバー", cool, {.at = 0.9, .apart = 0.09, .y = 20});
    it.show(pieces::words("鐘は、いつでも待っています",
                          {.size = 30, .bottom = 0xE8E0C8, .line = 0x2A3050, .rim = 0x3A4468, .outer = 0x141A34}),
            {.at = 1.9, .y = 110, .alpha = {{0, 0}, {0.4, 1}}});
}

// Black bronze rings and red light: something waits in the dark.
void bossBehind(Act& it) {
    // The part repeats after 2 seconds, so what moves must end as it began. The 20 rays stand 18
    // degrees apart: a turn of 72 moves them on by four places, and the jump back to 0 is not
    // seen.
    it.show(pieces::glow(520, Color(0xD0282A, 0.8)), {.every = 2, .alpha = Curve(0.75) + wave(0.25, 1)});
    it.show(pieces::rays(640, 20, Color(0xC0203A, 0.7)), {.every = 2, .turn = {{0, 0}, {2, 72}}});
    it.rings(pieces::jaggedRing(440, 5, 0xFF7A5A), {.lasts = 1, .every = 1, .from = 0.2, .to = 1.25});
    it.rings(pieces::jaggedRing(440, 5, 0xFF7A5A), {.at = 0.5, .lasts = 1, .every = 1, .from = 0.2, .to = 1.25});
    it.drift(pieces::glow(9, 0xFF8A4A),
             {.every = 2, .count = 24, .area = {-560, 60, 1120, 260}, .y = -330, .sway = 20});
}

void bossBefore(Act& it) {
    const double over = it.seconds();
    const Piece warning = pieces::solid("warning", 620, 52, [](Canvas& c) {
        c.fill(box({-310, -26, 620, 52}), 0x8A1420);
        // Sixteen stripes 38.75 apart make exactly 620, the width of the piece, so the pattern
        // runs on unbroken where two strips meet.
        for (int i = 0; i < 16; ++i) {
            const double x = -310 + i * 38.75;
            for (const double y : {-26.0, 18.0})
                c.fill(polygon({{x, y + 8}, {x + 10, y}, {x + 28, y}, {x + 18, y + 8}}), 0xFFC23A);
        }
        c.text("強敵注意　　強敵注意　　強敵注意", {-300, -18, 600, 36},
               {.size = 27, .color = 0xFFE9B0, .edge = 5, .edgeColor = 0x3A0A14, .face = Face::Display});
    });
    it.show(pieces::veil(colors::white), {.lasts = 0.3, .alpha = {{0, 0.9}, {0.3, 0}}});
    // Five strips side by side reach from -1550 to 1550. The upper row slides 310 to the left, the
    // lower one 310 to the right, which still leaves 1240 covered on the trailing side.
    for (const double side : {-1.0, 1.0})
        for (int i = -2; i <= 2; ++i)
            it.show(warning, {.x = {{0, i * 620.0}, {over, i * 620.0 + side * 310}},
                              .y = side * 294,
                              .high = {{0, 0}, {0.2, 1}, {over - 0.2, 1}, {over, 0}}});
    it.within({.x = shake(18, 0.5), .y = shake(11, 0.45), .alpha = {{over - 0.3, 1}, {over, 0}}},
              [&] { pieces::spell(it, "ボス出現！", fiery, {.at = 0.7, .apart = 0.09, .y = 190}); });
    // One flash for each of the five letters: the start 0.7, the step 0.09 and the height 190
    // repeat what spell is given above. A caption of another length or pace needs this loop
    // changed with it.
    for (int i = 0; i < 5; ++i)
        it.show(pieces::glow(120, Color(0xFF6A3A, 0.9)), {.at = 0.7 + i * 0.09,
                                                          .lasts = 0.35,
                                                          .x = (i - 2) * 110,
                                                          .y = 190,
                                                          .size = {{0, 0.3}, {0.1, 1.2}, {0.35, 0.6}},
                                                          .alpha = {{0, 1}, {0.35, 0}}});
    // The curve counts from the piece's own start, not from that of the part, so the black is full
    // exactly when the part ends.
    it.show(pieces::veil(0x000000), {.at = over - 0.25, .alpha = {{0, 0}, {0.25, 1}}});
}

void friendComes(Act& it, bool comes) {
    it.within(comes ? Move{.x = {{0, -1100}, {0.22, 24}, {0.32, 0}}}
                    : Move{.x = {{0, 0}, {0.25, 1100}}, .alpha = {{0, 1}, {0.25, 0}}},
              [&] {
                  band(it, -170, 170, 0x16443E, {});
                  it.show(pieces::words("助っ人、参上！", leafy), {.y = -170});
              });
    if (comes)
        it.burst(pieces::note(40, 0xFFF0A8),
                 {.at = 0.25, .lasts = 0.9, .count = 10, .y = -170, .reach = 460, .fall = 30, .flat = 0.4, .size = 1});
}

// Broad sheets that cover the screen one after the other and go the same way.
struct Wipe {
    // With covers at 0 the sheets hang in place from the first moment. Otherwise it has to be at
    // least 0.45, as the first sheet sets out that long before it.
    double covers, opens; // when everything is hidden, and until when
    Color cloth, trim;
};

void wipe(Act& it, const Wipe& how) {
    const Piece sheet = pieces::solid(
        fmt::format("sheet_{}", pieces::code(how.cloth)), 440, 720,
        [=](Canvas& c) {
            // The cloth leans 80 to the left on its way down but is 340 wide at every height.
            // Sheets hang 300 apart, so neighbours overlap by 40.
            const Shape cloth = polygon({{-130, -350}, {210, -350}, {130, 350}, {-210, 350}});
            c.fill(cloth, Paint::linear({-170, 0}, {170, 0}, {{0, how.cloth.lit(0.14)}, {1, how.cloth.dim(0.2)}}));
            c.within(cloth, [&] {
                for (int i = 0; i < 6; ++i)
                    c.fill(bell({-40 - i * 13.0 + (i % 2) * 50, -330 + i * 116.0, 44, 50}), how.trim.faded(0.16));
            });
            for (const double side : {-1.0, 1.0})
                c.line(polygon({{side * 158 + 32, -350}, {side * 158 - 48, 350}}), how.trim, 7);
        },
        0.5);
    constexpr int count = 6;
    for (int i = 0; i < count; ++i) {
        // The rightmost sheet goes first and the next ones follow 0.045 apart, so none overtakes
        // the one ahead. With opens at 1.9 the last leaves at 2.125 and has gone by 2.425, within
        // the 2.5 seconds of the part.
        const double late = i * 0.045, place = 800 - i * 300.0;
        // Without a covering phase the first two keys would lie before time 0, so the curve starts
        // with the sheet at rest.
        const Curve way = how.covers > 0 ? Curve{{how.covers - 0.45 + late, place - 1700},
                                                 {how.covers - 0.2 + late, place},
                                                 {how.opens + late, place},
                                                 {how.opens + 0.3 + late, place + 1700}}
                                         : Curve{{how.opens + late, place}, {how.opens + 0.3 + late, place + 1700}};
        it.show(sheet, {.x = way});
    }
}

// A part is a name, a length in seconds and the function that draws it. The fourth value of
// bossArrivalAnimation_B names the part that follows, here the same one, which makes it loop.
std::vector<Effect> captions() {
    return {{"startAnimation", {{"start", 1.6, battleStarts}}},
            {"winAnimation", {{"start", 1.7, won}}},
            {"loseAnimation", {{"start", 1.8, lost}}},
            {"clearAnimation", {{"start", 3.2, [](Act& it) { cleared(it, "クエストクリア！", 112, golden); }}}},
            {"clearUnionAnimation", {{"start", 3.2, [](Act& it) { cleared(it, "進軍成功！", 140, fiery); }}}},
            {"gameOverAnimation", {{"start", 3.4, gameOver}}},
            {"bossArrivalAnimation_F", {{"start", 3, bossBefore}}},
            {"bossArrivalAnimation_B", {{"start", 2, bossBehind, "start"}}},
            {"friendAttackAnimation",
             {{"start", 0.5, [](Act& it) { friendComes(it, true); }},
              {"end", 0.25, [](Act& it) { friendComes(it, false); }}}}};
}

std::vector<Effect> wipes() {
    // The lambdas copy these colours, because they run after wipes() has returned and its locals
    // are gone.
    const Color calm = 0x26356E, danger = 0x5A1424;
    return {{"wipe_atStart",
             {{"start", 0.75,
               [=](Act& it) {
                   wipe(it, {0, 0.1, calm, colors::lamp});
               }}}},
            {"wipe_betweenWave",
             {{"start", 2.5,
               [=](Act& it) {
                   wipe(it, {1.6, 1.9, calm, colors::lamp});
               }}}},
            {"wipe_toBoss", {{"start", 2.5, [=](Act& it) {
                                  wipe(it, {1.6, 1.9, danger, 0xFF8A4A});
                              }}}}};
}

} // namespace

Packs battlePacks() {
    const std::string folder = "animation/battle/";
    return {{folder + "battleAnimation.skel", captions}, {folder + "wipeAnimation.skel", wipes}};
}

} // namespace sample::effects
