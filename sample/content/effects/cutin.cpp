// One second that belongs to whoever strikes: a strip of the screen in the colors of the skill, and their picture.
#include "sample/content/draw/Scenery.h"
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <fmt/format.h>

namespace sample::effects {

namespace {

// The strip reaches from -200 to 200 about the origin. The tilt is given once, to the frame that
// holds strip, streaks and things, so they all lean together.
constexpr double height = 400, tilt = -5;

struct Theme {
    // Serves twice: as the name of the effect in cutins() and as the ending of the strip's own
    // name.
    const char* name;
    Color deep, bright;
    // A plain function pointer, so the functions from pieces and the three local ones fit the same
    // column. A lambda that captures would not convert to it.
    Piece (*thing)(double, const Color&);
    double size;
    Color tone;
};

Piece hearts(double size, const Color& tone) {
    // The sheet is a tenth larger than the heart: size 44 gives 48.4, which leaves 2.2 on each
    // side for the edge.
    return pieces::solid("heart", size * 1.1, size * 1.1, [=](Canvas& c) {
        c.solid(heart({-size / 2, -size / 2, size, size}), tone,
                {.outline = 2, .soft = 5, .shadow = 0.2, .light = 0.5});
    });
}
Piece arrows(double size, const Color& tone) {
    return pieces::solid("arrow", size * 1.1, size * 1.1, [=](Canvas& c) {
        // The tip lies on the positive x side, the way background() moves it. At size 54 the tip
        // is at 27, the head 48.6 high and the shaft 21.6.
        c.solid(polygon({{size * 0.5, 0},
                         {0, size * 0.45},
                         {0, size * 0.2},
                         {-size * 0.5, size * 0.2},
                         {-size * 0.5, -size * 0.2},
                         {0, -size * 0.2},
                         {0, -size * 0.45}}),
                tone, {.outline = 2, .soft = 5, .shadow = 0.2, .light = 0.5});
    });
}
Piece stars(double size, const Color& tone) {
    // The table holds full sizes, so 70 becomes 35 here.
    return pieces::twinkle(size / 2, tone);
}

const Theme themes[] = {
    {"cutin_bg_heal", 0x1E7A6A, 0x8AF0B8, hearts, 44, 0xFFA8B8},
    {"cutin_bg_buff", 0xA8601E, 0xFFD86A, arrows, 54, 0xFFF0A8},
    {"cutin_bg_fire", 0x8A1E1E, 0xFF8A3A, pieces::flame, 90, 0xFF9A3A},
    {"cutin_bg_wind", 0x1E5A34, 0x9AE06A, pieces::leaf, 46, 0xA8E06A},
    {"cutin_bg_water", 0x183E8A, 0x6AC8F8, pieces::droplet, 44, 0x8AD8FF},
    {"cutin_bg_light", 0xB0802A, 0xFFF0A8, stars, 70, 0xFFFFFF},
    {"cutin_bg_dark", 0x2A1450, 0xA86AE8, pieces::shard, 60, 0xC89AFF},
};

void background(Act& it, const Theme& theme) {
    const Piece strip = pieces::solid(
        fmt::format("strip_{}", theme.name), 1300, height,
        [&](Canvas& c) {
            const Rect r{-650, -height / 2, 1300, height};
            // Both ends have x 0, so the color changes only from top to bottom. The brightest
            // stop, 0.55, lies at y 20, a little below the middle.
            c.fill(box(r), Paint::linear({0, r.y}, {0, r.bottom()},
                                         {{0, theme.deep.dim(0.3)},
                                          {0.2, theme.deep},
                                          {0.55, theme.deep.mixed(theme.bright, 0.5)},
                                          {0.85, theme.deep},
                                          {1, theme.deep.dim(0.3)}}));
            // The bars are centered on -193 and 193 and 8 high, so 3 units of the strip remain
            // outside each.
            for (const double y : {r.y + 7, r.bottom() - 7}) c.fill(box({r.x, y - 4, 1300, 8}), 0xFFF3C8);
        },
        0.4);
    // Shown outside the tilted frame, so the veil neither leans nor is squeezed when the strip
    // opens and shuts.
    it.show(pieces::veil(Color(0x0A0A1E, 0.5)), {.alpha = {{0, 0}, {0.12, 1}, {0.85, 1}, {1, 0}}});
    // The height overshoots to 1.12 before it settles, and falls back to 0 at the end. Whatever is
    // shown inside is squeezed with it.
    it.within({.turn = tilt, .high = {{0, 0}, {0.07, 1.12}, {0.12, 1}, {0.88, 1}, {1, 0}}}, [&] {
        it.show(strip, {});
        // Both loops roll these dice in turn, from a constant start. One more roll anywhere shifts
        // all that follow it, in each theme.
        Dice dice(5);
        const Piece line = pieces::streak(420, 9, theme.bright);
        for (int i = 0; i < 16; ++i) {
            const double y = dice.roll(-height * 0.44, height * 0.44), way = dice.roll(0.22, 0.36);
            // The period and the last key of x are the same way, so a streak starts again just
            // when it has arrived. The random start within that period keeps the sixteen from
            // setting off together.
            it.show(line, {.at = dice.roll(0, way),
                           .every = way,
                           .x = {{0, -760}, {way, 1150}},
                           .y = y,
                           .wide = dice.roll(0.7, 1.4),
                           .alpha = 0.75});
        }
        const Piece thing = theme.thing(theme.size, theme.tone);
        for (int i = 0; i < 14; ++i) {
            const double way = dice.roll(0.45, 0.7), y = dice.roll(-height * 0.4, height * 0.4),
                         turn = dice.roll(-30, 30);
            // Slower than the streaks, 0.45 to 0.7 seconds for a crossing. The ends, -720 and 760,
            // lie outside the strip's half width of 650, so the jump back happens beyond its edge.
            it.show(thing, {.at = dice.roll(0, way),
                            .every = way,
                            .x = {{0, -720}, {way, 760}},
                            .y = {{0, y}, {way, y - 20}},
                            .turn = {{0, turn}, {way, turn + 60}},
                            .size = dice.roll(0.6, 1.2)});
        }
    });
}

// The game hangs the pictures themselves into the first two slots: a large faint one, and before it the clear one.
void unit(Act& it) {
    // Paints nothing; it is there so that the two slots have something to carry their curves.
    const Piece place = pieces::solid("place", 2, 2, [](Canvas&) {});
    it.show(place,
            {.x = {{0, 700}, {0.14, 260}, {0.86, 190}, {1, -300}},
             .y = 90,
             .size = 1.9,
             .alpha = {{0, 0}, {0.12, 0.28}, {0.86, 0.28}, {1, 0}}},
            "picture_1");
    it.show(place,
            {.x = {{0, -900}, {0.13, -200}, {0.88, -130}, {1, 700}},
             .y = 60,
             .size = {{0, 1.5}, {0.13, 1.28}, {1, 1.34}},
             .alpha = {{0.9, 1}, {1, 0}}},
            "picture_2");
    // Lights up at 0.08, where the clear picture comes to rest at 0.13.
    it.show(pieces::glow(300, colors::white),
            {.at = 0.08, .lasts = 0.25, .x = -200, .high = 0.7, .alpha = {{0, 0.9}, {0.25, 0}}});
}

std::vector<Effect> cutins() {
    std::vector<Effect> all;
    // The lambda keeps a reference, which holds because the themes are a static array and not a
    // local copy.
    for (const Theme& theme : themes)
        all.push_back({theme.name, {{"Start", 1, [&theme](Act& it) { background(it, theme); }}}});
    all.push_back({"cutin_unit", {{"Start", 1, unit}}});
    return all;
}

} // namespace

Packs cutinPacks() {
    return {{"animation/battle/cutin.skel", cutins}};
}

} // namespace sample::effects
