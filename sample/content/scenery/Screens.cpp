/*
 * Paints the backdrops of whole screens and a few small pictures, and hands them out in a table of
 * names and drawing functions. A backdrop is built from far to near: sky or wall, light, floor,
 * things standing on it, and the darkened edge at the end. Shared helpers supply floors, beams and
 * pillars. Most coordinates are written out for a picture of one fixed size, 1136 by 640 for the
 * backdrops, so a drawing does not adapt to another canvas. Nothing is painted while the table is
 * built, and errors in a drawing appear only once it is run.
 */
#include "sample/content/scenery/Screens.h"

#include "sample/content/draw/Icons.h"
#include "sample/content/figures/Portrait.h"
#include "sample/content/scenery/Lands.h"
#include "sample/content/scenery/Props.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <numbers>
#include <stdexcept>

namespace sample {

namespace {

constexpr double pi = std::numbers::pi;

// The strength is the opacity of the dark tone, from 0.35 by day to 0.7 in the forge. Each
// backdrop calls this last, so that the shade falls on everything painted before.
void vignette(Canvas& c, double strength) {
    c.shade(box(whole(c)), Color(0x0A0618, strength), {0, 0}, 150);
}

// A round floor of stone with rings let into it; shows happen above its middle.
void stageFloor(Canvas& c, double y, const Color& stone, const Color& inlay) {
    const double x = c.width() / 2;
    for (int i = 0; i < 5; ++i) {
        // Five ovals share one centre and shrink from 880 to 240 wide, so the largest must come
        // first. Their height is 0.24 of the width, which sets how flat the floor looks.
        const double w = 880 - i * 160.0, h = w * 0.24;
        const Color tone = i % 2 == 0 ? stone : stone.dim(0.16);
        c.solid(oval({x - w / 2, y - h / 2, w, h}),
                Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, tone.lit(0.25)}, {1, tone.dim(0.2)}}),
                {.outline = 2.5, .ink = stone.dim(0.6), .soft = 10, .shadow = 0.25, .light = 0.3});
        // Moving in by 10 and 4 while taking off 20 and 8 keeps the inlay centred in its step.
        c.line(oval({x - w / 2 + 10, y - h / 2 + 4, w - 20, h - 8}), inlay.faded(0.7), 3);
    }
}

// The floor on which units are changed; rings and seams run round its dais.
void hallFloor(Canvas& c, const Color& stone, const Color& inlay) {
    // flat is the height of a circle on the floor divided by its width. It matches the top of the
    // dais, 264 / 760 = 0.347, whose centre is also middle, so change these together or the rings
    // will no longer fit round it.
    constexpr double horizon = 300, flat = 0.347;
    constexpr Point middle{568, 448};
    const Rect floor{0, horizon, 1136, 640 - horizon};
    c.fill(box(floor), Paint::down(floor, stone.dim(0.12), stone.dim(0.5)));
    // Clipping is needed because even the smallest ring rises above the horizon: 448 - 450 * 0.347
    // is about 292, and the floor begins at 300.
    c.within(box(floor), [&] {
        const auto ring = [&](double r) { return oval({middle.x - r, middle.y - r * flat, r * 2, r * 2 * flat}); };
        for (const double r : {450.0, 560.0, 700.0, 900.0}) c.line(ring(r), stone.dim(0.6).faded(0.5), 3);
        // The seams lie 11.25 degrees apart, and the half step keeps any from running straight up
        // or straight across. They start on the ring of 450 and end far outside the picture.
        for (int i = 0; i < 32; ++i) {
            const double a = (i + 0.5) * pi / 16, x = std::cos(a), y = std::sin(a) * flat;
            c.line(polygon({{middle.x + x * 450, middle.y + y * 450}, {middle.x + x * 1400, middle.y + y * 1400}}),
                   stone.dim(0.6).faded(0.35), 2.5);
        }
        // A faint line of 16 under a bright one of 4 reads as a glow. At 424 it lies between the
        // edge of the dais, 380, and the first ring.
        c.line(ring(424), inlay.faded(0.25), 16), c.line(ring(424), inlay.faded(0.8), 4);
    });
    // Covers the seam between the wall and the floor.
    c.fill(box({0, horizon - 2, 1136, 4}), stone.dim(0.7));

    // The dais on which all of them stand, the hindmost too. It is dark, for the circles of light on it.
    const Color dais = stone.dim(0.42);
    const Rect top{middle.x - 380, 316, 760, 264};
    const Finish look{.outline = 3, .ink = dais.dim(0.65), .soft = 10, .shadow = 0.25, .light = 0.3};
    c.cast(oval({top.x, top.y + 40, top.width, top.height}), Color(0x08040E, 0.6), {0, 0}, 14);
    // The side of the dais is the top oval lowered by 28, joined to a box that fills the gap at
    // its widest points. As one shape it gets a single outline, and the top painted next hides its
    // upper part.
    c.solid(oval({top.x, top.y + 28, top.width, top.height}) + box({top.x, top.y + top.height / 2, top.width, 28}),
            Paint::linear({top.x, 0}, {top.right(), 0}, {{0, dais}, {0.4, dais.dim(0.25)}, {1, dais.dim(0.6)}}), look);
    c.solid(oval(top), Paint::linear({top.x, 0}, {top.right(), 0}, {{0, dais.lit(0.12)}, {1, dais.dim(0.2)}}), look);
    // The insets down are about a third of those across, which keeps the grooves close to the
    // proportions of the dais.
    for (const double by : {30.0, 96.0, 190.0})
        c.line(oval({top.x + by, top.y + by * 0.34, top.width - by * 2, top.height - by * 0.68}),
               dais.dim(0.4).faded(0.6), 2.5);
}

void beams(Canvas& c, Point from, const Color& tone, int count, double reach) {
    for (int i = 0; i < count; ++i) {
        // Each beam fills 45 percent of its share of the circle, and the rest stays open. With 18
        // beams the share is 20 degrees and the beam 9 wide, 4.5 on each side of a.
        const double a = (i + 0.5) * 2 * pi / count, half = pi / count * 0.45;
        // The paint reaches full transparency at the same distance as the corners, so the straight
        // outer end of the triangle does not show.
        c.fill(polygon({from,
                        {from.x + std::cos(a - half) * reach, from.y + std::sin(a - half) * reach},
                        {from.x + std::cos(a + half) * reach, from.y + std::sin(a + half) * reach}}),
               Paint::radial(from, reach, {{0, tone}, {0.6, tone.faded(0.35)}, {1, tone.faded(0)}}));
    }
}

void pillars(Canvas& c, const Color& stone, double foot) {
    // The places mirror each other about 568, the middle of the picture. The outer pair is wider,
    // which makes it look nearer.
    for (const double x : {70.0, 220.0, 916.0, 1066.0}) {
        const double w = x < 200 || x > 1000 ? 92 : 62;
        // Starting at -20 keeps the upper outline out of the picture.
        c.solid(box({x - w / 2, -20, w, foot + 20}),
                Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, stone.lit(0.3)}, {0.4, stone}, {1, stone.dim(0.4)}}),
                scenic(stone, 0.8));
        // The base reaches 12 below foot. Whether that part shows depends on the floor being
        // painted before or after the pillars.
        c.solid(box({x - w * 0.64, foot - 14, w * 1.28, 26}, 5), stone.lit(0.1), scenic(stone, 0.8));
        for (const double at : {-0.2, 0.2})
            c.line(polygon({{x + w * at, 0}, {x + w * at, foot - 18}}), stone.dim(0.5).faded(0.5), 3);
    }
}

void rareDraw(Canvas& c) {
    sky(c, {0, 0, 1136, 640}, 0x140C38, 0x4A2E86, 0xC878B0);
    stars(c, {0, 0, 1136, 460}, 260, 5);
    // Beams and rings share the centre 568, 250.
    beams(c, {568, 250}, Color(0xFFE9A8, 0.4), 18, 760);
    // Opacity falls with the radius, from about 0.41 at 130 to 0.18 at 330. A ring of 495 or more
    // would have none left.
    for (const double r : {130.0, 190.0, 256.0, 330.0})
        c.line(circle({568, 250}, r), Color(0xFFF0C0, 0.55 - r / 900), 5);
    // The remainder scatters the heights without dice: 0, 13, 26, 39, 12 and so on, the same in
    // every run. The same trick varies clouds and trees elsewhere.
    for (int i = 0; i < 7; ++i)
        cloud(c, {i * 180.0 - 60, 400.0 + (i * 53 % 40), 280, 90}, 0x9A78C0, static_cast<std::uint64_t>(i + 1));
    pillars(c, 0xB89AC8, 500);
    // Painted after the pillars, so the floor cuts their bases off at 500.
    c.fill(box({0, 500, 1136, 140}), Paint::linear({0, 500}, {0, 640}, {{0, 0x7A5AA0}, {1, 0x2E1E58}}));
    stageFloor(c, 556, 0xB49AD0, 0xFFE08A);
    vignette(c, 0.65);
}

void plainDraw(Canvas& c) {
    sky(c, {0, 0, 1136, 640}, 0x4AA4E0, 0xB0E0EC, 0xFFF4D0);
    sun(c, {880, 110}, 40);
    for (int i = 0; i < 5; ++i)
        cloud(c, {i * 240.0 - 20, 60.0 + (i * 47 % 80), 200, 60}, 0xFFFFFF, static_cast<std::uint64_t>(i + 1));
    const Ridge hills(400, 60, 3, 1136, 2);
    c.fill(hills.above(660), Paint::linear({0, 370}, {0, 520}, {{0, 0xB8E0B0}, {1, 0x7AB87A}}));
    castle(c, {250, 420}, 230, 0xF2E6D0, 0xC8685A, 0.5);
    // The trees stand at 440, 446 and 452 in turn and are 84 to 123 in size. The meadow painted
    // next begins at 452, just where the lowest of them stand.
    for (int i = 0; i < 12; ++i)
        roundTree(c, {420 + i * 62.0, 440 + (i % 3) * 6.0}, 84 + (i * 31 % 40),
                  i % 2 == 0 ? Color(0x6EB85A) : Color(0x52A05A), 0.6);
    c.fill(box({0, 452, 1136, 190}), Paint::linear({0, 452}, {0, 640}, {{0, 0xA8DC84}, {1, 0x58A05A}}));
    stageFloor(c, 548, 0xF0DCB0, 0x5FA892);
    vignette(c, 0.35);
}

// Where units are forged stronger: a furnace, anvils, sparks.
void forge(Canvas& c) {
    c.fill(box(whole(c)), Paint::radial({568, 330}, 720, {{0, 0xE8823A}, {0.35, 0x8E3A34}, {1, 0x1E1428}}));
    // Odd rows move left by 48, half of the 96 between bricks, and 13 bricks still reach past the
    // right edge after that. The rows run on below the horizon, where the floor will cover them.
    for (int row = 0; row < 11; ++row)
        for (int i = 0; i < 13; ++i)
            c.line(box({i * 96.0 - (row % 2) * 48, row * 44.0, 92, 40}, 6), Color(0x1A0C14, 0.35), 3);
    c.solid(arch({424, 22, 288, 290}),
            Paint::radial({568, 240}, 220, {{0, 0xFFF6B0}, {0.35, 0xFFB040}, {0.8, 0xC8402A}, {1, 0x5A1E20}}),
            {.outline = 0});
    // The transform widens the icon by 1.1 and heightens it by 1.5, so the flames are stretched
    // upwards.
    for (const double x : {490.0, 568.0, 646.0}) c.placed({1.1, 0, 0, 1.5, x - 55, 158}, [&] { icons::fire(c, 1); });
    const Shape mouth = arch({408, 6, 320, 310});
    // This arch is 16 larger than the fire on the left, right and top, and its rod covers the edge
    // of the glow. Both arches run a little below 300, where the floor painted next cuts them off
    // level.
    rod(c, mouth, 0x9A7A6E, 30), c.line(mouth, Color(0xFFD8A0, 0.35), 9);
    hallFloor(c, 0xA8705E, 0xFFB04A);
    pillars(c, 0x8A6A66, 304);
    // The anvils come after the floor and pillars because they stand in front. Each bell ends at
    // 370, 4 below the top of its anvil, so it sits on it without a gap.
    for (const double x : {102.0, 1034.0}) {
        c.cast(oval({x - 74, 428, 148, 34}), Color(0x12060A, 0.6), {0, 0}, 8);
        c.solid(blob({{x - 76, 366, true},
                      {x + 60, 366, true},
                      {x + 84, 378},
                      {x + 30, 396},
                      {x + 24, 426},
                      {x + 50, 446, true},
                      {x - 50, 446, true},
                      {x - 24, 426},
                      {x - 30, 396}}),
                Paint::down({0, 366, 0, 80}, 0xA8B0BC, 0x4A4E5E), scenic(0x3A3E4C, 1));
        handBell(c, {x - 26, 310, 52, 60}, 0xF0A848);
    }
    // A fixed seed gives the same sparks each time. They are painted over the whole scene and
    // darkened only by the vignette.
    Dice dice(4);
    for (int i = 0; i < 90; ++i)
        c.fill(circle({dice.roll(120, 1016), dice.roll(20, 520)}, dice.roll(1, 3.5)),
               Color(0xFFD070, dice.roll(0.4, 1)));
    vignette(c, 0.7);
}

// Where units become what they were meant to be: a dawn of light rising from a ring.
void ascent(Canvas& c) {
    sky(c, {0, 0, 1136, 640}, 0x10204E, 0x2E7A9A, 0xBFF0D8);
    stars(c, {0, 0, 1136, 380}, 160, 8);
    // Nine shafts spread about the middle, from x = 200 to 936, with uneven widths from the
    // remainder. They are clear at the top and brightest at 320, an end that the floor hides from
    // 300 down.
    for (int i = 0; i < 9; ++i) {
        const double w = 60 + (i * 37 % 50), x = 568 + (i - 4) * 92.0;
        c.fill(polygon({{x - w * 0.3, 0}, {x + w * 0.3, 0}, {x + w * 0.5, 320}, {x - w * 0.5, 320}}),
               Paint::linear({0, 0}, {0, 320}, {{0, Color(0xF2FFF0, 0)}, {1, Color(0xF2FFF0, 0.55)}}));
    }
    // Each ring is 80 narrower than the one before, 40 further in and 66 higher, so all stay
    // centred on 568. Opacity drops from 0.8 to 0.32 on the way up.
    for (int i = 0; i < 4; ++i)
        c.line(oval({568 - 330 + i * 40.0, 214 - i * 66.0, 660 - i * 80.0, 96 - i * 12.0}),
               Color(0xFFFBE0, 0.8 - i * 0.16), 5);
    hallFloor(c, 0x7ABAC0, 0xFFF0B0);
    pillars(c, 0x8CB8C4, 304);
    vignette(c, 0.55);
}

// Where bonds are sealed: five signs on an arch, over old stones in the wood. They keep clear of the tallest beast.
void bond(Canvas& c) {
    sky(c, {0, 0, 1136, 640}, 0x1A1A44, 0x3A3A78, 0x8A6AA8);
    stars(c, {0, 0, 1136, 300}, 120, 3);
    // The firs have their feet at 306, just below the horizon, so the floor painted later hides
    // where they end.
    for (int i = 0; i < 14; ++i) fir(c, {i * 86.0 + 10, 306}, 190 + (i * 67 % 110), 0x2A4A5E, 0.5);
    const Point ring{568, 300};
    c.glow(ring, 380, Color(0xC8A0FF, 0.6));
    // The ring of 250 carries the signs and is the strongest; the other two only accompany it
    // inside and outside.
    for (const auto& [r, strength, width] : {std::array{250.0, 0.85, 6.0}, {266.0, 0.5, 3.0}, {230.0, 0.4, 3.0}})
        c.line(circle(ring, r), Color(0xFFF0C8, strength), width);
    // The order matters: sign i is shown in the colour of element i + 1.
    constexpr Icon signs[] = {icons::fire, icons::tree, icons::water, icons::light, icons::dark};
    for (int i = 0; i < 5; ++i) {
        // The signs are 30 degrees apart with the third straight up, as y grows downwards and -90
        // degrees points to the top. The first lands at about 351, 175 and the third at 568, 50.
        const double a = (i - 2) * pi / 6 - pi / 2;
        const Point p{ring.x + std::cos(a) * 250, ring.y + std::sin(a) * 250};
        c.glow(p, 60, colors::element(i + 1).lit(0.2));
        c.solid(circle(p, 28), colors::element(i + 1).dim(0.35),
                {.outline = 3, .soft = 10, .shadow = 0.4, .light = 0.3});
        draw(c, signs[i], {p.x - 19, p.y - 19, 38, 38});
    }
    // The horizon lies at the centre of the rings, so the floor covers their lower half and leaves
    // an arch.
    hallFloor(c, 0x7A8AA0, 0xE0B0FF);
    // Stones with their foot at 430 are drawn at 1.2 and those at 340 at 0.8, so the lower ones
    // look nearer.
    for (const auto& [x, foot] : {std::pair{70.0, 430.0}, {210.0, 340.0}, {926.0, 340.0}, {1066.0, 430.0}}) {
        const double size = foot > 400 ? 1.2 : 0.8;
        // The transform puts the origin at the foot of the stone, so one set of coordinates serves
        // all four, shadow included.
        c.placed({size, 0, 0, size, x, foot}, [&] {
            c.cast(oval({-46, -14, 92, 28}), Color(0x0A0818, 0.6), {0, 0}, 8);
            c.solid(blob({{-34, 0, true}, {-28, -120}, {0, -140}, {30, -116}, {38, 0, true}}),
                    Paint::linear({-34, 0}, {38, 0}, {{0, 0xB0B8CC}, {1, 0x4E5474}}), scenic(0x3A3E60, 0.9));
        });
    }
    vignette(c, 0.6);
}

// The bell tower on its hill by lamplight. What the player sees while something gets ready.
void ringingTower(Canvas& c, double x, double y) { // its foot
    // The halo is centred 292 above the foot, near the bell. Its opacity goes from 0.37 at 120 to
    // 0.1 at 360 and would run out at 450.
    for (const double r : {120.0, 190.0, 270.0, 360.0})
        c.line(circle({x, y - 292}, r), Color(0xFFE9A8, 0.5 - r / 900), 4);
    c.glow({x, y - 292}, 210, Color(0xFFC85A, 0.8));
    c.solid(polygon({{x - 66, y - 230}, {x + 66, y - 230}, {x + 88, y}, {x - 88, y}}),
            Paint::linear({x - 88, 0}, {x + 88, 0}, {{0, 0xC8B8B0}, {0.45, 0x8E8296}, {1, 0x3E3C62}}),
            scenic(0x2A2848, 0.9));
    c.solid(box({x - 80, y - 246, 160, 22}, 5), 0x9A8C9A, scenic(0x2A2848, 0.9));
    // The posts leave 53 free on either side of the middle, enough for a bell with a half width of
    // 44. They reach 4 into the ledge below.
    for (const double side : {-62.0, 62.0})
        c.solid(box({x + side - 9, y - 366, 18, 124}), 0x9A8C9A, scenic(0x2A2848, 0.9));
    handBell(c, {x - 44, y - 360, 88, 108}, 0xF6C050, 3);
    // The roof comes after the posts and the bell, because its eaves have to hide the tops of the
    // posts.
    c.solid(blob({{x - 108, y - 352, true},
                  {x - 66, y - 384},
                  {x - 34, y - 440},
                  {x, y - 476, true},
                  {x + 34, y - 440},
                  {x + 66, y - 384},
                  {x + 108, y - 352, true},
                  {x, y - 372}}),
            Paint::linear({x - 108, 0}, {x + 108, 0}, {{0, 0xE8806A}, {0.5, 0xA04A48}, {1, 0x4A2A50}}),
            scenic(0x2A1830, 0.9));
    for (const Point w : {Point{-12, -190}, {-12, -110}}) window(c, {x + w.x, y + w.y, 24, 40});
    c.solid(arch({x - 22, y - 48, 44, 48}), 0x4A2E34, scenic(0x2A1830, 0.9));
}

void towerByNight(Canvas& c) {
    sky(c, {0, 0, 1136, 640}, 0x111836, 0x2C3A6C, 0xC88A6A);
    stars(c, {0, 0, 1136, 380}, 260, 12);
    moon(c, {140, 96}, 40);
    for (int i = 0; i < 5; ++i)
        cloud(c, {i * 260.0 - 80, 300.0 + (i * 43 % 60), 260, 70}, 0x5A5E92, static_cast<std::uint64_t>(i + 2));
    // The ridges also answer for their height at a given x, which is how the trees, tower and
    // lamps below find the ground.
    const Ridge far(430, 70, 6, 1136, 2), near(500, 60, 2, 1136, 1);
    c.fill(far.above(660), Paint::linear({0, 400}, {0, 560}, {{0, 0x3E4A7C}, {1, 0x2A3460}}));
    for (int i = 0; i < 16; ++i) {
        const double x = i * 74.0 + 10;
        // The foot is sunk 16 below the crest, so no tree floats where the ridge slopes. The near
        // hill is painted later and covers whatever reaches down to it.
        fir(c, {x, far.at(x) + 16}, 50 + (i * 29 % 40), 0x2C3A66, 0.3);
    }
    c.fill(near.above(660), Paint::linear({0, 470}, {0, 640}, {{0, 0x36506A}, {1, 0x141C38}}));
    c.shade(near.above(660), Color(0xFFD890, 0.35), {0, 4}, 6);
    // Far off, and beyond the last speaker's place: behind a head its roof would be a hat.
    c.placed({0.66, 0, 0, 0.66, 976, near.at(976) + 10}, [&] { ringingTower(c, 0, 0); });
    // The lamps follow the near hill and stop at 790, clear of the tower at 976.
    for (const double at : {120.0, 330.0, 560.0, 790.0}) lamp(c, {at, near.at(at) + 24}, 100);
    // Rooted 8 below the lower edge, so only the blades show.
    for (int i = 0; i < 26; ++i) grass(c, {i * 46.0, 648}, 44, 0x22304E, static_cast<std::uint64_t>(i + 1));
    vignette(c, 0.5);
}

void splash(Canvas& c) {
    c.fill(box(whole(c)), Paint::radial({568, 270}, 640, {{0, 0x2E3C6A}, {1, 0x0C1024}}));
    c.glow({568, 230}, 260, Color(0xFFC85A, 0.5));
    c.rings({568, 230}, 250, 5, Color(0xFFE9B8, 0.8), 4);
    // The bell, its rings and both lines of text are centred on x = 568.
    handBell(c, {500, 134, 136, 172}, 0xF0B848, 4);
    c.text("Vantor", {268, 380, 600, 100},
           {.size = 92,
            .color = 0xFFF6DC,
            .lower = Color(0xE8B050),
            .edge = 8,
            .edgeColor = 0x1A1430,
            .face = Face::Display});
    c.text("音の帰る場所へ", {268, 486, 600, 40}, {.size = 26, .color = 0xE8DCC0, .edge = 0});
}

// Few large shapes: it is mostly seen at a quarter of this size or less.
void windowIcon(Canvas& c) {
    // The coordinates below take the canvas as 128 by 128, with 64 as the middle.
    const Shape plate = box(inset(whole(c), 4), 26);
    c.solid(plate, Paint::radial({64, 52}, 84, {{0, 0x4A68B0}, {1, 0x141C40}}),
            {.outline = 5, .soft = 10, .shadow = 0.4, .light = 0.4});
    // The outer ring has a radius of 62 while the plate reaches only 60 from the middle, so light
    // and rings are clipped to it. The bell is drawn afterwards, free of the clip.
    c.within(plate, [&] {
        c.glow({64, 60}, 60, Color(0xFFC85A, 0.8));
        c.rings({64, 60}, 62, 2, Color(0xFFE9B8, 0.9), 5);
    });
    handBell(c, {29, 16, 70, 94}, 0xF0B848, 5);
}

// How to invite a friend, in three steps from top to bottom.
void invitation(Canvas& c) {
    board(c, inset(whole(c), 6), 12);
    const struct {
        Icon icon;
        const char* words;
    } steps[] = {{icons::letter, "IDを送る"}, {icons::friends, "友だちが入力"}, {icons::gift, "贈り物が届く"}};
    // One step takes 122 of height. Within it come the disc, 84 high, then the words from 86 to
    // 106, then the arrow from 109 to 120, just short of the next disc. The icon of 62 shares the
    // centre of the disc.
    for (int i = 0; i < 3; ++i) {
        const double y = 24 + i * 122.0;
        c.solid(circle({104, y + 42}, 42), Paint::radial({94, y + 30}, 54, {{0, 0xFFFBE8}, {1, 0xE8C88A}}),
                {.outline = 2.5, .soft = 8, .shadow = 0.3, .light = 0.3});
        draw(c, steps[i].icon, {73, y + 11, 62, 62});
        c.text(steps[i].words, {20, y + 86, 168, 20},
               {.size = 18, .color = colors::ink, .edge = 0, .face = Face::Display});
        // The last step has nothing to point to.
        if (i < 2)
            c.solid(polygon({{94, y + 109}, {114, y + 109}, {104, y + 120}}), 0xE0803A,
                    {.outline = 2, .soft = 2, .shadow = 0.2, .light = 0.3});
    }
}

// What unions are for; a text covers the lower half.
auto unionSlide(std::array<int, 3> members, Place::Hour hour) {
    // Members and hour are captured by value, because the drawing is run after this function has
    // returned.
    return [=](Canvas& c) {
        c.picture(view({"", bellYard, hour}, 480, 782), {0, 0, 415, 340});
        beams(c, {207, 92}, Color(0xFFF6C8, 0.5), 16, 300);
        // The outer two come first and the second member last, since that one is larger and
        // overlaps both. The order of the ids therefore decides who stands in the middle.
        unit(c, members[0], {4, 26, 166, 166});
        unit(c, members[2], {245, 26, 166, 166});
        unit(c, members[1], {112, 4, 192, 192});
        // The parchment starts clear at 160, is nearly solid a quarter of the way down at 205, and
        // so fades out the feet of the units and leaves a calm ground for the text.
        c.fill(box({0, 160, 415, 180}),
               Paint::linear(
                   {0, 160}, {0, 340},
                   {{0, colors::parchment.faded(0)}, {0.25, colors::parchment.faded(0.92)}, {1, colors::parchment}}));
        const Rect r = inset(whole(c), 5);
        rod(c, box(r, 12), colors::brass, 6);
        fittings(c, inset(r, -3), 40);
    };
}

} // namespace

// Looks the unit up by its id, one after another, and paints its picture into place. An id that is
// not in the list throws and names the number, so the end of the list is never dereferenced.
void unit(Canvas& c, int id, const Rect& place) {
    const auto& all = figures::units();
    const auto found = std::find_if(all.begin(), all.end(), [id](const figures::Unit& one) { return one.id == id; });
    if (found == all.end()) throw std::runtime_error(fmt::format("there is no unit {}", id));
    c.picture(figures::picture(*found), place);
}

// Each name is paired with the function that paints it. The slides are different: unionSlide is
// called here and returns the drawing, already holding its three ids and its hour. A wrong id
// there goes unnoticed until the slide is painted and unit throws.
Drawings screens() {
    return {
        {"splashLogo", splash},
        {"windowIcon", windowIcon},
        {"white_quad", [](Canvas& c) { c.fill(box(whole(c)), 0xFFFFFF); }},
        {"tutorialBG", towerByNight},
        {"gacha_rareBG", rareDraw},
        {"gacha_normalBG", plainDraw},
        {"synthUnitBG", forge},
        {"evolveUnitBG", ascent},
        {"contractUnitBG", bond},
        {"inviteDescription0001", invitation},
        {"union_top_banner_01", unionSlide({1, 2, 5}, Place::Hour::Day)},
        {"union_top_banner_02", unionSlide({24, 21, 27}, Place::Hour::Dusk)},
        {"union_top_banner_03", unionSlide({44, 81, 30}, Place::Hour::Night)},
    };
}

} // namespace sample
