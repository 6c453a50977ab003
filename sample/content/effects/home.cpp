// Behind and before the figures of the home page.
#include "sample/content/draw/Scenery.h"
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"
#include "sample/content/effects/Yard.h"

#include <fmt/format.h>

#include <cmath>

namespace sample::effects {

namespace {

// The shorter loops in behind and before take between 0.8 and 12 seconds, and each goes into 48
// without a rest. A new one has to as well, or it will jump when the scene starts again.
constexpr double day = 48; // seconds until everything stands as before
// Effects are placed from the middle of the screen, while the drawings count from its corner, so
// this is taken away from their positions: y = 70 becomes -250.
constexpr Point centre{568, 320};

// A part of the screen, drawn and shown where it lies; it turns about `pivot`.
void paint(Act& it, const std::string& name, const Rect& r, Drawing draw, const Curve& turn = 0, Point pivot = centre,
           double density = 1) {
    const Point middle{r.x + r.width / 2, r.y + r.height / 2};
    const Piece piece = pieces::solid(
        name, r.width, r.height,
        [=](Canvas& c) {
            // The drawing uses screen coordinates, but a piece has its origin in its middle. For
            // the tower's bell, {140, 100, 100, 104}, the point {190, 152} is moved to {0, 0}.
            c.placed({1, 0, 0, 1, -middle.x, -middle.y}, [&] { draw(c); });
        },
        density);
    // The outer frame turns at the pivot and the piece hangs inside it by what is left. Both
    // offsets add up to middle - centre, so the pivot does not change where the piece rests: the
    // lantern at {846, 170} gets {278, -150} outside and {0, 61} inside, together {278, -89}.
    it.within({.every = day, .x = pivot.x - centre.x, .y = pivot.y - centre.y, .turn = turn},
              [&] { it.show(piece, {.x = middle.x - pivot.x, .y = middle.y - pivot.y}); });
}

void behind(Act& it) {
    paint(it, "yard", {-12, -12, 1160, 664}, yard::whole);
    for (int i = 0; i < 5; ++i) {
        // The remainders scatter the values alike on every run: widths of 170, 217, 264, 181 and
        // 228.
        const double w = 170 + i * 47 % 130, y = 70 + i * 61 % 90;
        const Piece cloud = pieces::solid(
            fmt::format("cloud_{}", i), w + 20, w * 0.4 + 20,
            [=](Canvas& c) {
                sample::cloud(c, {-w / 2, -w * 0.2, w, w * 0.36}, 0xFFFFFF, static_cast<std::uint64_t>(i + 3));
            },
            0.7);
        // Starts 9.6 seconds apart spread the clouds evenly over their way. At 740 from the middle
        // even the widest piece, 284, lies wholly beyond the screen's edge at 568, so its leap
        // back is not seen.
        it.show(cloud,
                {.at = day * i / 5, .every = day, .x = {{0, -740}, {day, 740}}, .y = y - centre.y, .alpha = 0.92});
    }
    for (int i = 0; i < 3; ++i) // over the village's chimneys
        it.show(pieces::smoke(16, 0xFFFFFF), {.at = i * 2.0,
                                              .every = 6,
                                              .x = {{0, 88}, {6, 132}},
                                              .y = {{0, 42}, {6, -24}},
                                              .size = {{0, 0.2}, {6, 1}},
                                              .alpha = {{0, 0}, {1, 0.5}, {6, 0}}});
    const Piece bird = pieces::solid("bird", 30, 16, [](Canvas& c) {
        c.line(thread({{-12, -4}, {-5, -5}, {0, 2, true}, {5, -5}, {12, -4}}), Color(0x3E5A80, 0.8), 2.4);
    });
    // The last bird sets out at 7.8 and is gone at 29.8, well within the day. The remainders give
    // each its own line: the first climbs from -110 to -190, the fourth from -71 to -189.
    for (int i = 0; i < 5; ++i)
        it.show(bird, {.at = 5 + i * 0.7,
                       .lasts = 22,
                       .every = day,
                       .x = {{0, -600}, {22, 640}},
                       .y = Curve{{0, -110.0 + i * 13 % 40}, {22, -190.0 + i * 17 % 50}} + wave(7, 4, i * 0.2),
                       .size = 0.8,
                       .high = Curve(0.7) + wave(0.6, 0.8, i * 0.3)});
    it.drift(pieces::twinkle(9, 0xFFF8D8),
             {.every = 2, .count = 9, .area = {-60, 62, 90, 48}, .y = 0, .size = 0.9, .seed = 4}); // on the river
    // Once more, before the clouds.
    paint(it, "towerTop", {60, -20, 264, 236}, yard::tower);
    paint(
        it, "towerBell", {140, 100, 100, 104},
        [](Canvas& c) {
            handBell(c, {152, 106, 76, 92}, 0xF0BC4A, 2.4);
        },
        wave(9, 4), yard::towerBell);
    // The wait of 1 and the 3 seconds of ringing fill the same 4 seconds as the bell's swing, so
    // both keep step.
    it.rings(pieces::ring(130, 2, Color(0xFFF3C8, 0.8)), {.at = 1,
                                                          .lasts = 3,
                                                          .every = 4,
                                                          .x = yard::towerBell.x - centre.x,
                                                          .y = 170 - centre.y,
                                                          .from = 0.2,
                                                          .alpha = 0.6});
    paint(it, "crown", {700, -80, 460, 380}, yard::crown, wave(0.7, 8), yard::crownFoot);
    // Each lantern swings about the point it hangs from, near the top of its rectangle. The shift
    // x / 300 keeps the three from moving in step.
    for (const auto& [x, y, h] : {std::tuple{846.0, 170.0, 62.0}, {918.0, 196.0, 76.0}, {1082.0, 206.0, 68.0}})
        paint(it, fmt::format("lantern_{:g}", x), {x - 60, y - 4, 120, 130},
              [x = x, y = y, h = h](Canvas& c) {
                  yard::lantern(c, {x, y}, h);
              },
              wave(5, 4, x / 300), {x, y});
}

void before(Act& it) {
    const Piece shaft = pieces::beam(150, 900, Color(0xFFE8A8, 0.75));
    for (int i = 0; i < 3; ++i)
        it.show(shaft, {.every = day,
                        .x = -560 + i * 150,
                        .y = -400,
                        .turn = 146 - i * 5,
                        .wide = 1 - i * 0.2,
                        .alpha = Curve(0.32) + wave(0.18, 12, i * 0.37)});
    it.drift(pieces::petal(13, 0xFFFFFF), {.every = 12,
                                           .count = 12,
                                           .area = {-620, -380, 1000, 300},
                                           .x = 240,
                                           .y = 620,
                                           .sway = 34,
                                           .alpha = 0.95,
                                           .spin = 420,
                                           .seed = 11});
    it.drift(pieces::glow(9, 0xFFF0B0),
             {.every = 8, .count = 12, .area = {-540, 20, 1080, 230}, .x = 30, .y = -90, .sway = 12, .seed = 5});
    // The pivot at 644 lies just below the screen's lower edge at 640, so the flowers sway from a
    // foot that is out of sight. The seed names the piece too, so give each bunch its own.
    for (const auto& [x, size, seed] : {std::tuple{30.0, 84.0, 3},
                                        {104.0, 70.0, 9},
                                        {1108.0, 86.0, 5},
                                        {1040.0, 66.0, 12}}) // the footer hides them whole
        paint(it, fmt::format("flowers_{}", seed), {x - 90, 490, 190, 156},
              [x = x, size = size, seed = seed](Canvas& c) {
                  yard::flowers(c, {x, 644}, size, seed);
              },
              wave(1.8, 4, x / 400), {x, 644});
}

// The night that the tower burns: a wall of flames behind those who come to help.
void burning(Act& it) {
    // Must equal the length given for burning in home(). The flickers below, from 0.4 to 4
    // seconds, all go into it evenly.
    constexpr double period = 8;
    const Piece ground = pieces::solid(
        "blaze", 1160, 664,
        [](Canvas& c) {
            c.fill(box({-580, -332, 1160, 664}),
                   Paint::radial({0, 300}, 760, {{0, 0xFFB84A}, {0.3, 0xE8602E}, {0.62, 0x7A2034}, {1, 0x1C1230}}));
        },
        0.12);
    it.show(ground, {});
    const Piece tower = pieces::solid("burningTower", 460, 560, [](Canvas& c) {
        const Color dark = 0x2A1424;
        c.fill(polygon({{-92, 280}, {-70, -60}, {70, -60}, {92, 280}}), dark);
        c.fill(box({-88, -74, 176, 20}, 4), dark);
        for (const double side : {-66.0, 66.0}) c.fill(box({side - 9, -170, 18, 110}), dark);
        c.fill(blob({{-108, -162, true},
                     {-70, -190},
                     {-36, -240},
                     {0, -276, true},
                     {36, -240},
                     {70, -190},
                     {108, -162, true},
                     {0, -176}}),
               dark);
        c.fill(bell({-36, -154, 72, 84}), 0x4A2028);
        for (const double y : {0.0, 90.0}) c.fill(arch({-15, y, 30, 46}), 0xFFC65A);
    });
    it.show(tower, {.y = -40});
    for (int layer = 0; layer < 3; ++layer) {
        constexpr Color tones[] = {0xC23A2E, 0xF0702A, 0xFFA83A};
        const double size = 330 - layer * 70.0, low = 330;
        const Piece tongue = pieces::flame(size, tones[layer]);
        const int count = 8 + layer * 2;
        for (int i = 0; i < count; ++i) {
            // The middle layer is set half a gap aside, so its flames do not stand in line with
            // the others. The sine only varies the height, between 0.8 and 1.15.
            const double x = -600 + 1200.0 * (i + 0.5 * (layer % 2)) / (count - 1), start = i * 0.37 + layer * 0.21,
                         tall = 0.8 + 0.35 * std::abs(std::sin(i * 2.1 + layer));
            // This frame stands at the foot of the flame, 10 below the screen, and the piece is
            // lifted inside it. So `high` makes the flame grow upwards from the ground instead of
            // from its middle.
            it.within({.every = period,
                       .x = x,
                       .y = low,
                       .wide = Curve(1) + wave(0.1, 0.8, start),
                       .high = Curve(tall) + wave(0.13, 1, start) + wave(0.07, 0.4, start * 2)},
                      [&] {
                          // Only those in front lean: the large ones behind would be slow to draw, and just waver.
                          const bool leans = layer == 2;
                          it.show(tongue, {.every = period,
                                           .x = wave(9, 2, start) + wave(leans ? 0 : 8, 1.6, start),
                                           .y = -size * 0.42,
                                           .turn = wave(leans ? 5 : 0, 1.6, start)});
                      });
        }
    }
    it.show(pieces::glow(420, Color(0xFF9A3A, 0.5)),
            {.every = period, .y = 280, .high = 0.6, .alpha = Curve(0.6) + wave(0.14, 0.8) + wave(0.1, 0.5)});
    it.drift(pieces::glow(7, 0xFFD070),
             {.every = 4, .count = 34, .area = {-580, 60, 1160, 280}, .x = 50, .y = -430, .sway = 26, .seed = 9});
}

// The last name of an action is the one that follows it; here each follows itself and so runs on.
// Behind and before are separate effects because the figures stand between them.
std::vector<Effect> home() {
    return {{"myPageNormal_B", {{"start", day, behind, "start"}}},
            {"myPageNormal_F", {{"start", day, before, "start"}}},
            {"myPageFire_B", {{"start", 8, burning, "start"}}}};
}

} // namespace

Packs homePacks() {
    return {{"animation/myPage/myPageAnimation.skel", home}};
}

} // namespace sample::effects
