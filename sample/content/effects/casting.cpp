// A skill on its way: the circle at the caster's feet, the shot, the place it opens behind everybody, and the breath's
// great instruments.
#include "sample/content/draw/Scenery.h"
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Force.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace sample::effects {

namespace {

// Two measures of angle meet here: shapes, cos and sin take radians, while the turn, spin, from
// and to of moves and bursts are in degrees.
constexpr double pi = std::numbers::pi;

// --- Shots of plain attacks

Effect shot(const std::string& name, const Force& force) {
    // While the shot is under way, stand names itself as the part that follows and so repeats
    // every 0.3 seconds; hit names none. Both lambdas keep their own copy of the force, so the
    // effect does not depend on the caller's.
    return {name, {{"stand", 0.3, [=](Act& it) { fly(it, force, 1); }, "stand"}, {"hit", 0.35, [=](Act& it) {
                                                                                      strike(it, force, 1);
                                                                                  }}}};
}

Piece soundWave(const char* name, const Color& tone, bool broken) {
    return pieces::solid(name, 60, 110, [=](Canvas& c) {
        for (int i = 0; i < 3; ++i) {
            // The radii are 18, 33 and 48. Ink goes down first and the tone over it in a thinner
            // line, which leaves a dark edge: 8.5 under 5 shows 1.75 on either side. Outer lines
            // are thinner and less lit, so the sound seems to lose strength.
            const double r = 18 + i * 15.0;
            const Shape line = broken ? thread({{-r * 0.1 - 12, -r, true},
                                                {r * 0.5 - 12, -r * 0.4, true},
                                                {r * 0.2 - 12, 0, true},
                                                {r * 0.55 - 12, r * 0.4, true},
                                                {-r * 0.1 - 12, r, true}})
                                      : arc({-24, 0}, r, -1.1, 1.1);
            c.line(line, colors::ink, 8.5 - i), c.line(line, tone.lit(0.5 - i * 0.15), 5 - i * 0.6);
        }
    });
}

// The list is built on the first call and then stays for the rest of the program. castingPacks()
// keeps references to its entries, so it must stay static and must not grow or be reordered.
const std::vector<std::pair<std::string, Force>>& shots() {
    static const std::vector<std::pair<std::string, Force>> all = {
        {"arrow",
         {"", 0x9AE06A,
          pieces::solid("arrow", 130, 30,
                        [](Canvas& c) {
                            c.line(polygon({{-54, 0}, {40, 0}}), colors::ink, 6),
                                c.line(polygon({{-54, 0}, {40, 0}}), 0xC8945A, 3);
                            c.solid(polygon({{60, 0}, {36, -9}, {42, 0}, {36, 9}}), 0xE8F0F4,
                                    {.outline = 2.2, .soft = 3, .shadow = 0.2, .light = 0.4});
                            for (const double side : {-1.0, 1.0})
                                c.solid(polygon({{-58, side * 11}, {-38, 0}, {-52, 0}, {-62, side * 4}}), 0x7AC85A,
                                        {.outline = 2, .soft = 2, .shadow = 0.1, .light = 0.3});
                            handBell(c, {20, 0, 11, 13}, 0xF0BC4A, 1.2);
                        }),
          true, 40, 0}},
        {"sound", {"", 0xFFD86A, soundWave("soundWave", 0xFFE08A, false), true, 0, 0}},
        {"ice",
         {"", 0x8AE0FF,
          pieces::solid("iceNote", 56, 64,
                        [](Canvas& c) {
                            // A finished piece can be drawn into another by calling its draw
                            // directly. The note comes first, so that the shine added next lies on
                            // top of it.
                            const Piece note = pieces::note(56, 0xD8F6FF);
                            note.draw(c);
                            c.fill(polygon({{-20, 12}, {-12, 4}, {-4, 14}}), Color(0xFFFFFF, 0.9));
                        }),
          true, 60, 200}},
        {"roar", {"", 0xFF5A3A, soundWave("roarWave", 0xFF7A5A, true), true, 0, 0}},
        {"page",
         {"", 0xB090E8,
          pieces::solid("page", 60, 50,
                        [](Canvas& c) {
                            c.solid(blob({{-26, -14, true},
                                          {0, -20},
                                          {26, -12, true},
                                          {22, 16, true},
                                          {12, 11, true},
                                          {4, 18, true},
                                          {-6, 12, true},
                                          {-24, 19, true}}),
                                    0xF4E8CC, {.outline = 2.4, .soft = 5, .shadow = 0.25, .light = 0.3});
                            for (const double y : {-8.0, -1.0, 6.0})
                                c.line(thread({{-18, y}, {0, y - 3}, {17, y + 1}}), 0x6A5A7A, 2);
                        }),
          true, 50, 500}}};
    return all;
}

// --- The circle in which a skill gathers

struct Call {
    const char* name;
    Color tone;
    Icon sign;
    Piece thing;
};

// Draws both parts of the lower layer. The end part starts at size 1 and full alpha, just where
// the opening has settled at 0.3, so nothing jumps when one follows the other. The end move is
// stretched over the whole part, whatever its length.
void callBehind(Act& it, const Call& call, bool ends) {
    // Squeezes round things so that they seem to lie on the ground: the outer ring of radius 150
    // becomes 51 high from its middle. The circle, its glow and its rings share the value, or they
    // would lie in different planes.
    constexpr double flat = 0.34;
    const double over = it.seconds();
    const Color pale = call.tone.lit(0.45);
    const Piece circle = {fmt::format("circle_{}", call.name),
                          330,
                          330,
                          [=](Canvas& c) {
                              for (const auto& [r, w] : {std::pair{150.0, 5.0}, {126.0, 2.0}, {84.0, 3.0}})
                                  c.line(sample::circle({0, 0}, r), pale.faded(0.35), w * 2.6),
                                      c.line(sample::circle({0, 0}, r), pale, w);
                              for (int i = 0; i < 8; ++i) {
                                  const double a = i * pi / 4;
                                  c.fill(bell({-9, -150, 18, 22}).turned(a), pale);
                                  // Joins a point on the inner ring with the third one after it,
                                  // as 0.75 pi is three steps of pi / 4. Eight such lines close to
                                  // a star with eight points, whose tips touch the ring of radius
                                  // 84.
                                  c.line(polygon({{std::cos(a) * 84, std::sin(a) * 84},
                                                  {std::cos(a + pi * 0.75) * 84, std::sin(a + pi * 0.75) * 84}}),
                                         pale.faded(0.8), 2);
                              }
                          },
                          true,
                          0.7};
    const Piece glow = pieces::glow(190, call.tone);
    it.within(ends ? Move{.size = {{0, 1}, {over, 1.5}}, .alpha = {{0, 1}, {over, 0}}}
                   : Move{.size = {{0, 0.2}, {0.2, 1.1}, {0.3, 1}}, .alpha = {{0, 0}, {0.15, 1}}},
              [&] {
                  it.show(glow, {.high = flat});
                  it.show(circle, {.high = flat});
                  it.show(pieces::beam(240, 300, call.tone),
                          {.high = ends ? Curve(1) : Curve{{0, 0.2}, {0.4, 1}}, .alpha = 0.6});
              });
    // The rings and the sign belong to the opening alone; the end part just widens and fades what
    // stands on the ground.
    if (ends) return;
    it.rings(pieces::ring(150, 3, pale),
             {.at = 0.1, .lasts = 0.7, .count = 3, .apart = 0.2, .from = 0.9, .to = 1.15, .flat = flat, .rise = 60});
    // Behind the caster: before a tall one it would stand in the face.
    it.within({.y = {{0, -200}, {0.3, -236}}, .alpha = {{0.1, 0}, {0.3, 1}}}, [&] {
        it.show(pieces::glow(60, call.tone.lit(0.3)), {});
        it.show(pieces::picture(fmt::format("sign_{}", call.name), call.sign, 58), {.size = pop()});
    });
}

void callBefore(Act& it, const Call& call, bool ends) {
    const double over = it.seconds();
    if (ends) {
        it.burst(call.thing, {.lasts = over, .count = 10, .y = -70, .reach = 150, .spin = 200});
        return;
    }
    it.rings(pieces::ring(120, 3, call.tone.lit(0.5)),
             {.at = 0.05, .lasts = 0.7, .count = 4, .apart = 0.14, .from = 0.9, .to = 0.6, .flat = 0.34, .rise = 230});
    // The negative fall makes the pieces rise from the circle instead of dropping. They start at
    // 0.1 and last 0.8, which fills the 0.9 seconds of the start part exactly.
    it.burst(call.thing, {.at = 0.1,
                          .lasts = 0.8,
                          .count = 14,
                          .reach = 130,
                          .fall = -190,
                          .flat = 0.3,
                          .spin = 200,
                          .size = {{0, 0.4}, {0.4, 1}, {1, 0.6}}});
}

std::vector<Call> calls() {
    return {{"fire", 0xFF7A3A, icons::fire, pieces::flame(34, 0xFF8A2E)},
            {"tree", 0x8AD05A, icons::tree, pieces::leaf(28, 0x9AD86A)},
            {"water", 0x4AB0F0, icons::water, pieces::droplet(26, 0x7AC8F8)},
            {"light", 0xFFE07A, icons::light, pieces::twinkle(18, 0xFFF6D0)},
            {"dark", 0xA060F0, icons::dark, pieces::shard(28, 0xB890F0)},
            {"support", 0x8AF0B8, icons::heart, pieces::note(30, 0xE0FFE8)}};
}

// --- The place that a skill opens behind everybody; it covers the whole screen

struct Realm {
    const char* name;
    Color top, low, light;
    // A plain function pointer, so the lambdas in realms() can capture nothing: whatever a picture
    // needs has to be written inside it or come from the colours.
    void (*draw)(Canvas&);
    Piece thing;
    // How far the drifting things travel, with the sign as direction: negative goes up, positive
    // comes down. realm() also picks their starting area by it.
    double rise;
};

void realm(Act& it, const Realm& realm, bool ends) {
    // Neighbouring copies are set 1176 and 676 apart instead of 1180 and 680, so they overlap by 4
    // and no bright line shows between them when the group is scaled.
    constexpr double WIDTH = 1180, HEIGHT = 680, SEAM = 4;
    const Piece ground = pieces::solid(
        fmt::format("realm_{}", realm.name), WIDTH, HEIGHT,
        [=](Canvas& c) {
            c.fill(box({-590, -340, 1180, 680}),
                   Paint::linear({0, -340}, {0, 340}, {{0, realm.top}, {0.6, realm.low}, {1, realm.low.lit(0.2)}}));
            c.glow({0, 20}, 560, realm.light.faded(0.7));
            realm.draw(c);
        },
        0.7);
    const double over = it.seconds();
    // The opening ends at a size of 1.06 and the end part holds just that, so the ground does not
    // jump when it begins to fade. Whoever changes one of the two numbers has to change the other.
    it.within(ends ? Move{.alpha = {{0, 1}, {over, 0}}} : Move{.alpha = {{0, 0}, {0.25, 1}}}, [&] {
        // The camera follows a run or a shot beyond the screen at rest, so mirror images go on to the sides and above.
        it.within({.size = ends ? Curve(1.06) : Curve{{0, 1.3}, {0.35, 1.04}, {over, 1.06}}}, [&] {
            // Six copies of one picture: left, right and middle, first in the upper row, then in
            // the lower. Those at the sides are mirrored across and those above upside down, so
            // the same edges meet at every seam. The upright one in the middle comes last and lies
            // over its neighbours.
            for (const double up : {1.0, 0.0})
                for (const double side : {-1.0, 1.0, 0.0})
                    it.show(ground, {.x = side * (WIDTH - SEAM),
                                     .y = -up * (HEIGHT - SEAM),
                                     .wide = side == 0 ? 1.0 : -1.0,
                                     .high = up == 0 ? 1.0 : -1.0});
        });
        // Things that rise start in the lower strip, from 60 to 360, and things that fall in the
        // upper one, from -420 to -120. The drift is outside the scaled group, so it does not grow
        // with the ground. Its round of 2 seconds fits twice into the 4 of the start part.
        it.drift(realm.thing, {.every = 2,
                               .count = 18,
                               .area = realm.rise < 0 ? Rect{-580, 60, 1160, 300} : Rect{-580, -420, 1160, 300},
                               .x = 40,
                               .y = realm.rise,
                               .sway = 20,
                               .spin = 200});
    });
    if (!ends)
        it.rings(pieces::ring(600, 6, realm.light.lit(0.5)), {.lasts = 0.9, .count = 2, .apart = 0.2, .flat = 0.7});
}

const std::vector<Realm>& realms() {
    static const std::vector<Realm> all = {
        {"fire", 0x3A0E1E, 0xC8402A, 0xFFB04A,
         [](Canvas& c) {
             for (int layer = 0; layer < 3; ++layer)
                 for (int i = 0; i < 11; ++i) {
                     // The remainder gives uneven heights that are the same at every drawing: 0,
                     // 37, 14, 51 and so on are added to 300, 230 or 160. The layers go from the
                     // tall dark one at the back to the low bright one in front, each moved 40 to
                     // the right so that the tongues do not line up.
                     const double h = 300 - layer * 70 + (i * 37 % 60), x = -580 + i * 116.0 + layer * 40;
                     const Piece tongue = pieces::flame(h, layer == 0   ? Color(0x9A2A28)
                                                           : layer == 1 ? Color(0xE0582E)
                                                                        : Color(0xFF9A3A));
                     c.placed({1, 0, 0, 1, x, 330 - h * 0.4}, [&] { tongue.draw(c); });
                 }
         },
         pieces::flame(24, 0xFFB04A), -420},
        {"tree", 0x103A30, 0x3E8A4A, 0xD8F08A,
         [](Canvas& c) {
             for (int i = 0; i < 7; ++i) lightShaft(c, {-560 + i * 170.0, -340}, 640, 50, Color(0xF4FFB0, 0.4));
             for (int i = 0; i < 9; ++i) {
                 // The remainder is taken of the product alone, so the widths are 44, 73, 72, 71
                 // and on downwards. The trunk starts at -360, above the upper edge of the picture
                 // at -340, so its cut end stays out of sight.
                 const double x = -590 + i * 148.0, w = 44 + i * 29 % 30;
                 c.solid(blob({{x - w / 2, -360, true},
                               {x - w * 0.4, 0},
                               {x - w * 0.8, 300, true},
                               {x + w * 0.8, 300, true},
                               {x + w * 0.4, 0},
                               {x + w / 2, -360, true}}),
                         0x2A4A38, scenic(0x2A4A38, 0.6));
             }
             for (int i = 0; i < 22; ++i)
                 grass(c, {-580 + i * 56.0, 342}, 90, 0x2E6A42, static_cast<std::uint64_t>(i + 1));
         },
         pieces::leaf(30, 0xB0E07A), 560},
        {"water", 0x0E2A5A, 0x2A7AC0, 0xB8F0FF,
         [](Canvas& c) {
             for (int i = 0; i < 8; ++i) lightShaft(c, {-620 + i * 160.0, -340}, 600, 40, Color(0xD8FFFF, 0.3));
             for (int i = 0; i < 5; ++i) {
                 // Seventeen knots 75 apart span the picture from -600 to 600, by turns 14 above
                 // and 14 below the line's height. None is marked as a corner, so the thread bends
                 // softly through them.
                 std::vector<Knot> line;
                 for (int k = 0; k <= 16; ++k)
                     line.push_back({-600 + k * 75.0, -250 + i * 110.0 + (k % 2 == 0 ? -14.0 : 14.0)});
                 c.line(thread(line), Color(0xD8FAFF, 0.32), 5);
             }
             rock(c, {-480, 344}, 300, 0x1E4A7A, 0.5), rock(c, {470, 344}, 340, 0x1E4A7A, 0.5);
         },
         pieces::solid("airBubble", 34, 34,
                       [](Canvas& c) {
                           c.line(circle({0, 0}, 13), Color(0xE8FFFF, 0.9), 2.4),
                               c.fill(circle({0, 0}, 13), Color(0xC8F4FF, 0.25)),
                               c.fill(circle({-4, -5}, 3), Color(0xFFFFFF, 0.9));
                       }),
         -560},
        {"light", 0x2A1E5A, 0xB06A4A, 0xF0C070,
         [](Canvas& c) {
             for (int i = 0; i < 20; ++i) {
                 // Twenty rays stand pi / 10 apart, about 0.314, and each is 0.14 wide, so a
                 // little less than half of the sky is lit. They reach out to 900, but the paint
                 // has faded to nothing at 760, which hides their straight ends.
                 const double a = i * pi / 10, half = 0.07;
                 c.fill(polygon({{0, 40},
                                 {std::cos(a - half) * 900, 40 + std::sin(a - half) * 900},
                                 {std::cos(a + half) * 900, 40 + std::sin(a + half) * 900}}),
                        Paint::radial({0, 40}, 760, {{0, Color(0xFFE0A0, 0.3)}, {1, Color(0xFFF6D0, 0)}}));
             }
             for (int i = 0; i < 7; ++i)
                 cloud(c, {-640 + i * 180.0, 210.0 + i * 41 % 50, 300, 130}, 0xE8C0A8,
                       static_cast<std::uint64_t>(i + 2));
             for (const double x : {-470.0, 470.0}) handBell(c, {x - 60, -260, 120, 150}, 0xF0BC5A, 3);
         },
         pieces::twinkle(20, 0xFFFFFF), -300},
        {"dark", 0x0C0620, 0x3A1E6A, 0xA86AF0,
         [](Canvas& c) {
             stars(c, {-590, -340, 1180, 620}, 170, 4);
             for (int i = 0; i < 5; ++i) {
                 const double r = 130 + i * 95;
                 c.line(star({0, 20}, r, 18, 0.88), Color(0xC89AFF, 0.5 - i * 0.07), 5);
             }
             // Each stone is turned about its own middle. Without the second argument the turn
             // would go round the origin, as it does on purpose for the bells of the circle, and
             // would carry the stone to another place.
             for (const auto& [x, y, s, turn] : {std::tuple{-430.0, -150.0, 130.0, 0.4},
                                                 {400.0, -190.0, 100.0, -0.6},
                                                 {-330.0, 190.0, 90.0, 1.4},
                                                 {440.0, 160.0, 140.0, 2.2}})
                 c.solid(polygon({{x - s * 0.4, y - s * 0.3},
                                  {x + s * 0.1, y - s * 0.5},
                                  {x + s * 0.45, y + s * 0.1},
                                  {x, y + s * 0.5},
                                  {x - s * 0.3, y + s * 0.2}})
                             .turned(turn, {x, y}),
                         0x6A4E6A, scenic(0x4A3050, 0.8));
         },
         pieces::shard(26, 0xB090E0), -260}};
    return all;
}

// --- Over the whole screen when a breath begins

void organ(Act& it) { // its pipes rise and open
    const double over = it.seconds();
    const Piece pipe = pieces::solid(
        "pipe", 92, 560,
        [](Canvas& c) {
            const Shape tube = polygon({{-30, -270}, {30, -270}, {30, 180}, {0, 270}, {-30, 180}});
            c.solid(tube,
                    Paint::linear({-30, 0}, {30, 0}, {{0, 0xA8701E}, {0.3, 0xFFF0B8}, {0.6, 0xE0A83A}, {1, 0x8A5418}}),
                    {.outline = 4, .soft = 8, .shadow = 0.2, .light = 0.3});
            c.solid(blob({{-22, 120, true}, {0, 92}, {22, 120, true}, {0, 150}}), 0x3A2230,
                    {.outline = 3, .soft = 4, .shadow = 0.2, .light = 0});
            c.solid(box({-34, -276, 68, 18}, 6), 0xF0C45A, {.outline = 3.4, .soft = 4, .shadow = 0.2, .light = 0.4});
        },
        0.7);
    it.within({.alpha = {{over - 0.3, 1}, {over, 0}}}, [&] {
        it.show(pieces::veil(Color(0x2A1A4A, 0.5)), {.alpha = {{0, 0}, {0.15, 1}}});
        it.show(pieces::glow(620, Color(0xFFE08A, 0.8)), {.y = 120, .alpha = {{0, 0}, {0.4, 1}}});
        for (int i = 0; i < 11; ++i) {
            // The distance from the middle pipe sets both delay and height: the middle one comes
            // at once and rests at 110, the outermost ones come 0.15 later and rest at 110 + 25 *
            // 7 = 285, lower on the screen. The square makes the row fall away ever more steeply
            // towards the sides.
            const double middle = std::abs(i - 5.0), top = 110 + middle * middle * 7;
            it.show(pipe, {.at = middle * 0.03, .x = (i - 5) * 106, .y = {{0, 720}, {0.2, top - 20}, {0.3, top}}});
        }
        it.rings(pieces::ring(520, 7, 0xFFF3C8), {.at = 0.35, .lasts = 0.7, .count = 4, .apart = 0.12, .y = -80});
        it.burst(pieces::note(56, 0xFFF3B0), {.at = 0.35,
                                              .lasts = 0.8,
                                              .count = 16,
                                              .y = 0,
                                              .reach = 620,
                                              .from = 200,
                                              .to = 340,
                                              .flat = 0.7,
                                              .size = 1});
    });
}

void horn(Act& it) { // a great horn sounds through the fog
    const double over = it.seconds();
    const Piece brass = pieces::solid(
        "greatHorn", 560, 400,
        [](Canvas& c) {
            // Stretches the icon five times across and four times down and then moves it, so its
            // point 50, 50 lands on the middle of the piece and 100, 100 on 250, 200. The piece of
            // 560 by 400 is cut to that.
            c.placed({5, 0, 0, 4, -250, -200}, [&] { icons::horn(c, 0.4); });
        },
        0.7);
    const Piece fog = pieces::smoke(240, 0xD0DEE8);
    it.within({.alpha = {{over - 0.35, 1}, {over, 0}}}, [&] {
        it.show(pieces::veil(Color(0x1E3A5A, 0.5)), {.alpha = {{0, 0}, {0.15, 1}}});
        // The nine clouds start 200 apart and drift by 200, so at the end each is where its right
        // neighbour began and the fog stays closed. The remainder spreads them over three heights:
        // 190, 130 and 70.
        for (int i = 0; i < 9; ++i)
            it.show(fog, {.x = {{0, -900 + i * 200.0}, {over, -700 + i * 200.0}},
                          .y = 190 - i % 3 * 60,
                          .alpha = {{0, 0}, {0.3, 0.75}}});
        it.rings(pieces::ring(560, 8, 0xE8F8FF),
                 {.at = 0.3, .lasts = 0.7, .count = 4, .apart = 0.14, .x = 120, .y = -30});
        // The horn shoots in from the left, goes 20 too far and settles at 0.3. Its swelling from
        // 0.28 to 0.34 belongs to the first ring at 0.3; move the two together, or the sound no
        // longer seems to come from it.
        it.show(brass, {.x = {{0, -900}, {0.22, -110}, {0.3, -130}},
                        .y = Curve(-20) + shake(12, 1.1),
                        .turn = -8,
                        .size = {{0.28, 1}, {0.34, 1.12}, {0.5, 1.04}}});
    });
}

void furnace(Act& it) { // a rusty door bursts open
    const double over = it.seconds();
    const Piece door = pieces::solid(
        "furnaceDoor", 600, 700,
        [](Canvas& c) {
            const Rect r{-295, -345, 590, 690};
            c.solid(box(r),
                    Paint::linear({r.x, r.y}, {r.right(), r.bottom()}, {{0, 0xA8603A}, {0.5, 0x7A3E2A}, {1, 0x4A2620}}),
                    {.outline = 6, .soft = 24, .shadow = 0.4, .light = 0.3});
            for (int i = 0; i < 5; ++i) {
                c.solid(box({r.x, -330 + i * 150.0, 590, 26}), 0x6A4238,
                        {.outline = 3, .soft = 4, .shadow = 0.3, .light = 0.4});
                for (int k = 0; k < 7; ++k) rivet(c, {-262 + k * 88.0, -317 + i * 150.0}, 9, 0xB08A6A);
            }
            // The fixed seed puts the rust spots in the same places at every drawing.
            Dice dice(3);
            for (int i = 0; i < 60; ++i)
                c.fill(circle({dice.roll(-290, 290), dice.roll(-340, 340)}, dice.roll(4, 20)), Color(0xD8743A, 0.22));
        },
        0.5);
    it.within({.alpha = {{over - 0.3, 1}, {over, 0}}}, [&] {
        // Glow and flames are shown before the doors and so lie behind them. The glow starts at
        // 0.25, while the doors are still shut, so light is already there when they part at 0.3.
        it.show(pieces::glow(640, 0xFF9A3A), {.at = 0.25, .size = {{0, 0.4}, {0.15, 1.2}, {0.8, 1}}});
        it.burst(pieces::flame(110, 0xFF9A2E), {.at = 0.3,
                                                .lasts = 0.8,
                                                .count = 22,
                                                .reach = 640,
                                                .flat = 0.6,
                                                .spin = 60,
                                                .size = {{0, 0.5}, {0.5, 1.3}, {1, 0.8}}});
        // One drawing serves as both halves. They slam shut at 0.14, stay until 0.3 and are torn
        // apart by 0.5. A half is 590 wide, so at 297 its inner edge lies 2 from the middle; a
        // smaller number than 295 would make the halves overlap.
        for (const double side : {-1.0, 1.0})
            it.show(door, {.x = {{0, side * 900}, {0.14, side * 297}, {0.3, side * 297}, {0.5, side * 960}},
                           .y = shake(10, 0.6)});
        it.rings(pieces::jaggedRing(480, 7, 0xFFC87A), {.at = 0.32, .lasts = 0.6, .count = 2});
    });
}

// The name goes into the path of the pack and need not match the function: furnace is found under
// rust. The array lasts as long as the program, so the references taken in castingPacks() stay
// valid.
constexpr struct {
    const char* name;
    void (*show)(Act&);
} instruments[] = {{"organ", organ}, {"horn", horn}, {"rust", furnace}};

} // namespace

Packs castingPacks() {
    Packs packs;
    const auto add = [&](const std::string& path, const std::function<std::vector<Effect>()>& effects) {
        packs.push_back({"material/" + path + ".skel", effects});
    };
    // The lambda keeps a mere reference, as the list behind shots() is static. It builds the
    // effect when it is called, not here.
    for (const auto& it : shots())
        add("bullet/bullet_" + it.first, [&it] { return std::vector<Effect>{shot("bullet_" + it.first, it.second)}; });
    // calls() returns a new vector that is gone after this loop, so each lambda has to hold its
    // own copy of the call. A reference, as used for the shots and realms, would be left pointing
    // at nothing.
    for (const Call& call : calls())
        add(fmt::format("invokeEffect/invoke_{}", call.name), [call] {
            // Both layers get the same parts and lengths, so what is behind and before the caster
            // keeps in step. The inner lambdas copy show and call, since they are run after layer
            // and its arguments are gone.
            const auto layer = [&](const char* name, void (*show)(Act&, const Call&, bool)) {
                return Effect{name,
                              {{"start", 0.9, [=](Act& it) { show(it, call, false); }},
                               {"end", 0.25, [=](Act& it) { show(it, call, true); }}}};
            };
            return std::vector<Effect>{layer("invoke_0", callBehind), layer("invoke_1", callBefore)};
        });
    for (const Realm& it : realms())
        add(fmt::format("skillBgAnimation/skillBg_{}", it.name), [&it] {
            return std::vector<Effect>{{"animation",
                                        {{"start", 4, [&it](Act& act) { realm(act, it, false); }},
                                         {"end", 0.3, [&it](Act& act) { realm(act, it, true); }}}}};
        });
    for (const auto& it : instruments)
        add(fmt::format("skillSpecialAnimation/special_{}", it.name), [&it] {
            return std::vector<Effect>{{"animation", {{"start", 1.4, it.show}}}};
        });
    return packs;
}

} // namespace sample::effects
