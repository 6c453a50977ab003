// The effects of skills: one force each, with the way in which it comes over its targets.
#include "sample/content/draw/Scenery.h"
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Force.h"

#include <fmt/format.h>

#include <cmath>

namespace sample::effects {

namespace {

constexpr double reach = 210; // half as wide as the places of one side

// When the targets flinch, and when they are struck.
void strokes(Act& it, std::initializer_list<double> hits, double blow) {
    // Each time in hits gets a label of its own, then the blow gets one. The times are seconds
    // from the start of the act, and each caller puts the blow after its last hit, as rain does
    // with 0.45 and 0.7, then 0.95.
    for (const double at : hits) it.label(at, "hit");
    it.label(blow, "dmg");
}

using Shower = std::function<void(Act&, const Force&)>;

// Things fall from above, each with a splash of light where it lands.
Shower rain(int count, double size, double slant = 60) {
    // The returned function outlives this call, so it holds count, size and slant by value;
    // captured by reference they would be gone when the act is drawn.
    return [=](Act& it, const Force& force) {
        strokes(it, {0.45, 0.7}, 0.95);
        // The dice start from the count and not from a clock, so nothing here makes one showing of
        // a rain differ from the next. Changing the count therefore changes the seed as well as
        // the number of drops.
        Dice dice(static_cast<std::uint64_t>(count));
        const Piece light = pieces::glow(46, force.tone), trail = pieces::streak(150, 12, force.tone.lit(0.3));
        // The last key is the length of the act, so the glow is gone just as the act ends. Keys
        // have to rise in time, which means that a rain needs an act longer than 1 second.
        it.show(pieces::glow(360, force.tone),
                {.y = -60, .high = 0.45, .alpha = {{0, 0}, {0.4, 0.7}, {1, 0.6}, {it.seconds(), 0}}});
        for (int i = 0; i < count; ++i) {
            // The starts are spread over 0.85 seconds whatever the count: with 16 drops they are
            // about 0.053 apart, from 0.05 to 0.847. The last drop then lands at 1.107 and its
            // splash is over at 1.407, inside an act of 1.5. x is rolled before y, and swapping
            // the two would move the drops.
            const double at = 0.05 + i * 0.85 / count, x = dice.roll(-reach, reach), y = dice.roll(-56, 56), way = 0.26;
            // Both curves count from the start of the drop, not of the act, and reach the landing
            // place together at way. A slant of 60 makes the drop travel 120 sideways while it
            // falls 560; a slant of 0 lets it fall straight.
            const Curve fall = {{0, y - 560}, {way, y}}, drift = {{0, x - slant * 2}, {way, x}};
            // The trail has to lie along the path. The factor 57 turns radians into degrees,
            // nearly 180 / pi: a slant of 60 gives atan2(120, 560), about 0.211, so 12 degrees,
            // and the trail is turned by 78. Without slant it is turned by 90.
            it.show(trail, {.at = at,
                            .lasts = way,
                            .x = drift,
                            .y = fall,
                            .turn = 90 - std::atan2(slant * 2, 560) * 57,
                            .size = size});
            // The thing shares the curves of its trail, so the two stay together. It turns during
            // the fall if its spin is above 250; at 250 or less it keeps its angle.
            it.show(force.thing, {.at = at,
                                  .lasts = way,
                                  .x = drift,
                                  .y = fall,
                                  .turn = force.spin > 250 ? Curve{{0, 0}, {way, force.spin}} : Curve(0),
                                  .size = size});
            // The splash begins at at + way, the moment when the drop ends at x and y. Its peak
            // grows with the size of the drop, 1.95 for a size of 1.5, but it shrinks to the same
            // 0.8 for each.
            it.show(light, {.at = at + way,
                            .lasts = 0.3,
                            .x = x,
                            .y = y,
                            .size = {{0, 0.5}, {0.08, 1.3 * size}, {0.3, 0.8}},
                            .high = 0.6,
                            .alpha = {{0, 1}, {0.3, 0}}});
            // Every third drop, beginning with the first, also sends out a ring: 16 drops give six
            // of them.
            if (i % 3 == 0)
                it.rings(pieces::jaggedRing(70, 3, force.tone.lit(0.5)),
                         {.at = at + way, .lasts = 0.35, .x = x, .y = y, .flat = 0.4});
        }
    };
}

// Pillars break out of the ground.
void eruption(Act& it, const Force& force) {
    strokes(it, {0.35, 0.6}, 0.9);
    const Piece pillar = pieces::beam(110, 330, force.tone);
    it.rings(pieces::ring(240, 4, force.tone.lit(0.5)), {.lasts = 0.8, .count = 3, .apart = 0.22, .flat = 0.36});
    for (int i = 0; i < 7; ++i) {
        // Multiplying by 3 or 5 and taking the rest by 7 visits each of the seven places once,
        // because neither number shares a factor with 7. So x runs -186, 0, 186, -62, 124, -124,
        // 62, and pillars that follow each other stand apart. Another number of pillars needs the
        // 7 and the 3 changed with it.
        const double at = 0.12 + i * 0.1, x = (i * 3 % 7 - 3) * 62, y = (i * 5 % 7 - 3) * 17;
        it.show(pillar, {.at = at,
                         .lasts = 0.55,
                         .x = x,
                         .y = y,
                         .wide = {{0, 0.2}, {0.12, 1.1}, {0.55, 0.2}},
                         .high = {{0, 0.2}, {0.12, 1}},
                         .alpha = {{0, 1}, {0.3, 0.9}, {0.55, 0}}});
        // The burst starts with its pillar and from nearly the same spot. Its fan reaches 25 to
        // either side of 270, much narrower than the 70 of tide. The seed differs for each pillar,
        // from 1 to 7, so that the seven bursts do not all start from the same one.
        it.burst(force.thing, {.at = at,
                               .lasts = 0.7,
                               .count = 5,
                               .x = x,
                               .y = y - 10,
                               .reach = 190,
                               .from = 245,
                               .to = 295,
                               .fall = 120,
                               .spin = force.spin,
                               .size = {{0, 0.6}, {0.3, 1}, {1, 0.6}},
                               .seed = static_cast<std::uint64_t>(i + 1)});
    }
}

// A wave of the sea runs over all of them.
void tide(Act& it, const Force& force) {
    strokes(it, {0.55, 0.8}, 1.0);
    const Piece crest = pieces::solid(
        "crest", 520, 330,
        [](Canvas& c) {
            // The outline climbs the long back on the left, goes over the top to the lip at 226,
            // -4 and returns beneath it to 112, 0, which leaves the hollow. The wave leans to the
            // right because that is the way it runs below.
            const Shape body = blob({{-250, 160, true},
                                     {-150, 70},
                                     {-40, -60},
                                     {70, -140},
                                     {180, -130},
                                     {240, -60},
                                     {226, -4, true},
                                     {190, -62},
                                     {130, -70},
                                     {112, 0},
                                     {150, 90},
                                     {250, 160, true}});
            c.solid(body, Paint::down({0, -150, 0, 310}, 0xBFF0FF, 0x2A78C8),
                    {.outline = 3, .ink = 0x1A3E78, .soft = 20, .shadow = 0.25, .light = 0.6});
            // The lines of foam follow the back of the wave. The factor on the offset shrinks from
            // 1.6 at the foot to 0.2 at the top, so the third line starts 86.4 to the right of the
            // first but ends just 10.8 from it.
            for (const double at : {0.0, 26.0, 54.0})
                c.line(thread({{-170 + at * 1.6, 130},
                               {-50 + at, -10},
                               {70 + at * 0.7, -92 + at},
                               {150 + at * 0.2, -92 + at * 0.8}}),
                       Color(0xFFFFFF, 0.6), 5);
            // The foam lies along the top in an arc that is highest near the sixth circle. The
            // rests by 3 and by 4 make it uneven without dice: the radii go 11, 14, 17, 20 and
            // then start again.
            for (int i = 0; i < 12; ++i)
                c.fill(circle({70 + i * 15.0, -136 + std::abs(i - 5.0) * 7 + (i % 3) * 5}, 11 + i % 4 * 3), 0xFFFFFF);
        },
        0.8);
    // Three crests follow at 0.12, 0.28 and 0.44, each 42 lower than the one before and bobbing at
    // a different phase. The last is gone at 1.29, within the 1.6 seconds that the table gives
    // this skill. The 40.0 keeps the sum a double; a running int inside these braces would be a
    // narrowing that does not compile.
    for (int i = 0; i < 3; ++i)
        it.show(crest, {.at = 0.12 + i * 0.16,
                        .lasts = 0.85,
                        .x = {{0, -560}, {0.5, 40.0 + i * 30}, {0.85, 560}},
                        .y = Curve(-76.0 + i * 42) + wave(12, 0.5, i * 0.3),
                        .size = {{0, 0.7}, {0.4, 1.1}, {0.85, 0.9}},
                        .alpha = {{0, 0}, {0.12, 1}, {0.7, 1}, {0.85, 0}}});
    it.burst(
        force.thing,
        {.at = 0.6, .lasts = 0.8, .count = 26, .y = -60, .reach = 300, .from = 200, .to = 340, .fall = 220, .size = 1});
    it.rings(pieces::ring(260, 4, 0xE0F8FF), {.at = 0.6, .lasts = 0.7, .count = 2, .flat = 0.36});
}

// Something grows out of the ground, stands there and falls to pieces.
Shower growth(const Piece& stem, const std::vector<double>& sizes) {
    // Both parameters are references, and capturing by value copies what they refer to. That
    // matters for sizes: the table passes a braced list whose vector is gone as soon as the call
    // ends.
    return [=](Act& it, const Force& force) {
        strokes(it, {0.3, 0.55}, 0.95);
        it.show(pieces::glow(300, force.tone), {.high = 0.4, .alpha = {{0, 0}, {0.3, 0.8}, {it.seconds(), 0}}});
        const int count = 11;
        for (int i = 0; i < count; ++i) {
            // The sizes repeat in turn, so the list must not be empty, or the rest would be taken
            // by zero. The factors 4 and 7 share nothing with 11, so each column from -200 to 200
            // and each start from 0.05 to 0.5 is used once. y grows by 9 with each stem, which
            // puts later ones lower.
            const double size = sizes[static_cast<std::size_t>(i) % sizes.size()],
                         x = (i * 4 % count - (count - 1) / 2.0) * 40, y = -44 + i * 9.0,
                         at = 0.05 + (i * 7 % count) * 0.045;
            // The frame's curves count from the stem's own start, so subtracting at makes all
            // stems fade together, between 0.95 and 1.15 of the act. The stem that starts at 0.365
            // does so between 0.585 and 0.785 of its own time. Inside, the stem is raised by half
            // its scaled height, less 6, so that it grows from its foot and not from its middle.
            // An icicle of size 1.1 is moved by -104.
            it.within({.at = at,
                       .x = x,
                       .y = y,
                       .turn = (i * 5 % 7 - 3) * 7,
                       .high = {{0, 0}, {0.1, 1.2}, {0.18, 1}},
                       .alpha = {{0.95 - at, 1}, {1.15 - at, 0}}},
                      [&] { it.show(stem, {.y = -stem.height / 2 * size + 6, .size = size}); });
        }
        // The pieces fly at 0.92, a moment before the stems begin to fade at 0.95, so that the one
        // seems to turn into the other. These two times belong together.
        it.burst(force.thing, {.at = 0.92,
                               .lasts = 0.6,
                               .count = 24,
                               .y = -70,
                               .reach = 260,
                               .fall = 150,
                               .flat = 0.6,
                               .spin = 400,
                               .size = 1});
        it.rings(pieces::jaggedRing(230, 5, force.tone.lit(0.5)), {.at = 0.92, .lasts = 0.5, .y = -40, .flat = 0.5});
    };
}

// Rings shrink until there is nothing left to hear.
void hush(Act& it, const Force& force) {
    strokes(it, {0.5}, 1.0);
    it.show(pieces::glow(330, force.tone), {.y = -60, .high = 0.6, .alpha = {{0, 0}, {0.5, 0.8}, {1, 0.9}, {1.25, 0}}});
    // Going from 1.1 to 0.05 makes these rings close instead of open.
    it.rings(pieces::ring(280, 4, force.tone.lit(0.6)),
             {.lasts = 0.65, .count = 4, .apart = 0.14, .y = -70, .from = 1.1, .to = 0.05, .flat = 0.7});
    // The sign goes away by its size, not by its alpha: it has shrunk to nothing 0.82 after its
    // start, at 1.07 of the act, just after the burst at 1.
    it.show(pieces::picture("hushSign", icons::hush, 150),
            {.at = 0.25,
             .y = -150,
             .size = {{0, 0.2}, {0.14, 1.15}, {0.24, 1}, {0.7, 1}, {0.82, 0}},
             .alpha = {{0, 0}, {0.1, 1}}});
    it.burst(force.thing, {.at = 1, .lasts = 0.5, .count = 16, .y = -70, .reach = 240, .flat = 0.6, .spin = 200});
}

// Clouds swell and drift sideways across the targets while rings open among them.
void mist(Act& it, const Force& force) {
    strokes(it, {0.4, 0.7}, 1.0);
    const Piece cloud = pieces::smoke(120, 0xDCE8F0);
    for (int i = 0; i < 14; ++i) {
        // The factors 5 and 3 share nothing with 14, so each column from -234 to 234 and each
        // start from 0 to 0.39 is taken once, while y goes down evenly from -100 to 56. Neighbours
        // in height thus differ in place and time.
        const double x = (i * 5 % 14 - 6.5) * 36, y = -100 + i * 12.0, at = (i * 3 % 14) * 0.03;
        it.show(cloud, {.at = at,
                        .lasts = 1.35,
                        .x = {{0, x - 90}, {1.35, x + 90}},
                        .y = y,
                        .size = {{0, 0.3}, {0.4, 1}, {1.35, 1.3}},
                        .alpha = {{0, 0}, {0.3, 0.62}, {0.9, 0.6}, {1.35, 0}}});
    }
    it.rings(pieces::ring(260, 5, force.tone.lit(0.4)),
             {.at = 0.3, .lasts = 0.8, .count = 4, .apart = 0.18, .y = -60, .flat = 0.6});
}

// The Emperor's bell comes down on them.
void greatBell(Act& it, const Force& force) {
    strokes(it, {0.62}, 1.0);
    const Piece bell = pieces::bell(330, 0x8A6E5A);
    // The shadow is there before the bell and reaches its full size at 0.55, as the bell comes
    // near the ground.
    it.show(pieces::solid(
                "bellShadow", 420, 130,
                [](Canvas& c) {
                    c.cast(oval({-180, -44, 360, 88}), Color(0x0A0414, 0.7), {0, 0}, 20);
                },
                0.4),
            {.size = {{0, 0.2}, {0.55, 1}}, .alpha = {{0, 0}, {0.5, 1}, {1.2, 0}}});
    // The first curve is a gate for the shaking: it is 0 up to 0.56, jumps to 1 within a
    // thousandth of a second and fades until 1.2, so the bell falls without trembling. It falls
    // slowly at first, then 630 in 0.36 seconds, springs back by 38 and settles at 0.74. The
    // squeeze to 0.86 follows the landing at once.
    it.within({.x = Curve{{0.56, 0}, {0.561, 1}, {1.2, 0}} * shake(20, 1.2),
               .y = {{0, -900}, {0.2, -760}, {0.56, -130}, {0.64, -168}, {0.74, -130}},
               .turn = {{0, -14}, {0.56, 0}},
               .high = {{0.54, 1}, {0.58, 0.86}, {0.68, 1.04}, {0.78, 1}},
               .alpha = {{1.05, 1}, {1.35, 0}}},
              [&] { it.show(bell, {}); });
    // 0.56 is the moment of landing. It stands in the bell's curves, in these rings and in both
    // bursts below, and the hit at 0.62 and the shadow follow from it, so move them all together.
    it.rings(pieces::jaggedRing(330, 7, force.tone.lit(0.5)),
             {.at = 0.56, .lasts = 0.7, .count = 4, .apart = 0.14, .y = -20, .flat = 0.45});
    it.burst(pieces::smoke(44, 0xC8B8C8), {.at = 0.56,
                                           .lasts = 0.8,
                                           .count = 16,
                                           .reach = 340,
                                           .flat = 0.3,
                                           .size = {{0, 0.5}, {1, 1.5}},
                                           .alpha = {{0, 0.9}, {1, 0}}});
    it.burst(force.thing, {.at = 0.56,
                           .lasts = 0.9,
                           .count = 16,
                           .y = -20,
                           .reach = 320,
                           .from = 190,
                           .to = 350,
                           .fall = 240,
                           .spin = 500,
                           .size = 1});
}

// A sign comes down to each, and rings rise.
Shower blessing(const char* name, Icon icon, bool rises) {
    // The name is captured as a bare pointer, not as a copy of the text. The table passes
    // literals, which live as long as the program; a name from a temporary string would not do.
    return [=](Act& it, const Force& force) {
        strokes(it, {0.5}, 0.9);
        const Color pale = force.tone.lit(0.5);
        // The light dies with the act, whose length must therefore be more than 0.7, the key
        // before.
        it.show(pieces::beam(420, 420, force.tone),
                {.wide = {{0, 0.4}, {0.4, 1}}, .alpha = {{0, 0}, {0.3, 0.3}, {0.7, 0.3}, {it.seconds(), 0}}});
        it.rings(pieces::ring(230, 4, pale),
                 {.lasts = 1, .count = 4, .apart = 0.17, .from = 0.8, .flat = 0.34, .rise = 250});
        it.show(pieces::glow(130, pale), {.at = 0.1,
                                          .y = -190,
                                          .size = {{0, 0.2}, {0.3, 1}, {0.9, 1.3}},
                                          .alpha = {{0, 0}, {0.2, 0.7}, {0.7, 0.5}, {0.95, 0}}});
        // The sign sinks to -190, where the glow waits, and rests there. From 0.85 of the act it
        // drops on, grows and fades, and it is gone at 1.0, so it goes out around the blow at 0.9.
        it.show(pieces::picture(name, icon, 130), {.at = 0.1,
                                                   .y = {{0, -330}, {0.3, -190}, {0.75, -196}, {0.9, -120}},
                                                   .size = {{0, 0.4}, {0.3, 1.1}, {0.4, 1}, {0.75, 1}, {0.9, 1.5}},
                                                   .alpha = {{0, 0}, {0.15, 1}, {0.75, 1}, {0.9, 0}}});
        // The tone is part of the name because it is part of the drawing: arrows of different
        // tones then have different names.
        const Piece arrow = pieces::solid("rises_" + pieces::code(force.tone), 34, 40, [=](Canvas& c) {
            c.solid(polygon({{0, -17}, {15, 0}, {6, 0}, {6, 17}, {-6, 17}, {-6, 0}, {-15, 0}}),
                    Paint::down({0, -17, 0, 34}, colors::white, force.tone),
                    {.outline = 2, .soft = 3, .shadow = 0.1, .light = 0.4});
        });
        // The nine columns from -184 to 184 are each used once, in the order -184, 0, 184, -46 and
        // so on.
        if (rises)
            for (int i = 0; i < 9; ++i)
                it.show(arrow, {.at = 0.3 + i * 0.08,
                                .lasts = 0.6,
                                .x = (i * 4 % 9 - 4) * 46,
                                .y = {{0, -10}, {0.6, -210}},
                                .alpha = {{0, 0}, {0.1, 1}, {0.4, 1}, {0.6, 0}}});
        // The negative fall makes these things float up, where the other showers let them drop.
        it.burst(force.thing, {.at = 0.2,
                               .lasts = 1.1,
                               .count = 16,
                               .y = -30,
                               .reach = 220,
                               .fall = -170,
                               .flat = 0.3,
                               .spin = force.spin,
                               .size = {{0, 0.6}, {1, 1}}});
    };
}

// The force serves all five effects that skill makes; the shower and its seconds belong to just
// one of them. Four rows of the table ask for more than the usual 1.5 seconds.
struct Skill {
    Force force;
    Shower shower;
    double seconds = 1.5;
};

// The three stems are drawn for growth, which lifts them by half their height. Their feet
// therefore have to lie close to the lower edge: here at 94, where the half height is 95.
const Piece thornStem = pieces::solid("thorn", 70, 190, [](Canvas& c) {
    const Shape vine =
        blob({{-14, 94, true}, {-22, 30}, {-2, -30}, {-16, -92, true}, {14, -34}, {-2, 30}, {14, 94, true}});
    c.solid(vine, Paint::linear({-20, 0}, {20, 0}, {{0, 0x9ACB5A}, {1, 0x3E7A3E}}),
            {.outline = 3, .ink = 0x1E3E22, .soft = 6, .shadow = 0.3, .light = 0.4});
    // Each thorn points away from the vine on the side where its root lies: the one at -18, 40 has
    // its tip at -35, 26. Naming the type of the first point is enough for the list to take it for
    // the rest.
    for (const Point p : {Point{-18, 40}, {10, 10}, {4, -28}, {-12, -58}})
        c.solid(polygon({{p.x, p.y - 6}, {p.x + (p.x < 0 ? -17 : 17), p.y - 14}, {p.x, p.y + 7}}), 0xD8A0E0,
                {.outline = 2, .soft = 2, .shadow = 0.2, .light = 0.3});
});
const Piece icicle = pieces::solid("icicle", 80, 200, [](Canvas& c) {
    const Finish ice{.outline = 2.6, .ink = 0x2A5A8A, .soft = 8, .shadow = 0.15, .light = 0.6};
    c.solid(polygon({{-30, 96}, {-12, -20}, {0, -96}, {16, -14}, {30, 96}}),
            Paint::linear({-30, 0}, {30, 0}, {{0, 0xFFFFFF}, {0.4, 0xC8F0FF}, {1, 0x5AB0E0}}), ice);
    c.fill(polygon({{-16, 92}, {-4, -20}, {0, -80}, {-1, 92}}), Color(0xFFFFFF, 0.7));
});
// Three rocks form one spike, each higher, smaller and paler than the one before.
const Piece rockSpike = pieces::solid("rockSpike", 110, 160, [](Canvas& c) {
    rock(c, {0, 76}, 100, 0x9A8E98);
    rock(c, {6, 30}, 66, 0xB0A4AC);
    rock(c, {-6, -8}, 44, 0xC0B4BA);
});

std::vector<Skill> allSkills() {
    using namespace pieces;
    const auto element = [](int id) { return colors::element(id).lit(0.1); };
    const Piece rest = solid("rest", 40, 50, [](Canvas& c) { // of music: it tells to be silent
        // The same line is drawn twice, dark at 9 and pale at 4.5, which leaves a dark rim of 2.25
        // on either side. Both must keep the same knots.
        c.line(thread({{-7, -18, true}, {5, -5, true}, {-5, 3}, {8, 15, true}, {-4, 11}, {2, 21}}), colors::ink, 9),
            c.line(thread({{-7, -18, true}, {5, -5, true}, {-5, 3}, {8, 15, true}, {-4, 11}, {2, 21}}), 0xD8C0F8, 4.5);
    });
    // Each row gives a force, its shower and, where 1.5 does not suit, the seconds. The name of
    // the force also becomes the end of the path in skillPacks, so it has to be unique, and
    // renaming it moves the pack.
    return {
        {{"fire", 0xFF7A2E, flame(46, 0xFF8A2E), true, 20, 40}, rain(16, 1.5)},
        {{"tree", element(2), leaf(34, 0x8AD05A), true, 80, 500}, eruption},
        {{"water", 0x4AB0F0, droplet(30, 0x6AC0F0), true, 130, 0}, eruption},
        {{"light", 0xFFE07A, twinkle(22, 0xFFF6D0), true, 10, 120}, rain(18, 1.3, 0)},
        {{"dark", 0xA060F0, shard(36, 0xB088E8), true, 60, 400}, eruption},
        {{"molten", 0xFF8A1E,
          solid("molten", 50, 56,
                [](Canvas& c) {
                    c.solid(drop({-16, -25, 32, 50}), Paint::down({0, -25, 0, 50}, 0xC83A1E, 0xFFC83A),
                            {.outline = 2.4, .ink = 0x5A1A14, .soft = 8, .shadow = 0.2, .light = 0.5});
                    c.fill(circle({-2, 8}, 7), 0xFFF6B8);
                }),
          true, 90, 0},
         rain(26, 1.5, 40)},
        {{"tide", 0x4AB0F0, droplet(34, 0x8AD4F8), true, 170, 0}, tide, 1.6},
        {{"thorn", 0x8AD04A, leaf(30, 0xA878C8), true, 70, 500}, growth(thornStem, {1, 0.8, 1.15})},
        {{"ice", 0x8AE0FF, shard(34, 0xC8F0FF), true, 130, 500}, growth(icicle, {1.1, 0.7, 0.9})},
        {{"stone", 0xC0A8C8, shard(38, 0xA89CA4), true, 170, 600}, growth(rockSpike, {0.9, 1.2, 0.7})},
        {{"hush", 0x9A7AE8, rest, true, -20, 60}, hush},
        {{"mist", 0xA8D0E8, smoke(26, 0xE8F2F8), true, -30, 20}, mist, 1.6},
        {{"bell", 0xB070F0, shard(40, 0xB89468), true, 190, 600}, greatBell, 1.7},
        {{"attackUp", 0xFF8A4A, flame(34, 0xFF9A4A), false, -80, 30}, blessing("signAttack", icons::sword, true)},
        {{"defenseUp", 0x6AA8F0, leaf(28, 0x9AC86A), false, -60, 200}, blessing("signDefense", icons::shield, true)},
        {{"speedUp", 0x8AF0B0,
          solid("feather", 40, 18,
                [](Canvas& c) {
                    // The full name is needed: plain leaf would find the one from pieces, which
                    // makes a finished piece and not an outline. The turn here is in radians, a
                    // quarter circle, so the upright leaf of 14 by 36 lies down and fits into 40
                    // by 18.
                    c.solid(sample::leaf({-7, -18, 14, 36}).turned(1.57), 0xFFFFFF,
                            {.outline = 1.8, .ink = 0x6A9A8A, .soft = 3, .shadow = 0.2, .light = 0});
                }),
          false, -110, 180},
         blessing("signSpeed", icons::boot, true)},
        {{"criticalUp", 0xFFD84A, twinkle(20, 0xFFF0B0), false, -60, 90}, blessing("signCritical", icons::eye, true)},
        {{"guard", 0xFFF0B0, twinkle(18, 0xFFFFFF), false, -40, 90}, blessing("signGuard", icons::speaker, false)},
        {{"revive", 0xFFE9A0, petal(26, 0xFFF0F4), false, -70, 300},
         blessing("signRevive", icons::callBell, false),
         1.7},
        // Pale notes: between waves they lie over the green number.
        {{"64", 0x8AF0A0, note(24, 0xF4FFE8), false, -170, 0}, blessing("signHeal", icons::heart, false)},
    };
}

// The functions are kept and called after this one has returned. They capture by value, which
// copies the whole skill or force behind the references, so they do not depend on the argument
// staying alive.
std::vector<Effect> skill(const Skill& it) {
    const Force& force = it.force;
    // A part consists of its name, its seconds, what it draws and, for the start of the bullet,
    // the part that comes next. That start names itself, so the flight repeats for as long as it
    // is needed.
    return {{"explode", {{"start", 0.6, [=](Act& act) { explode(act, force); }}}},
            {"shower", {{"start", it.seconds, [=](Act& act) { it.shower(act, force); }}}},
            {"emit",
             {{"start", 1.5,
               [=](Act& act) {
                   strokes(act, {0.35, 0.6}, 0.9);
                   emit(act, force);
               }}}},
            {"bullet",
             {{"start", 0.3, [=](Act& act) { fly(act, force, 1.3); }, "start"},
              {"end", 0.35, [=](Act& act) { strike(act, force, 1.3); }}}},
            {"charge", {{"start", 0.9, [=](Act& act) { charge(act, force, false); }}, {"end", 0.25, [=](Act& act) {
                                                                                           charge(act, force, true);
                                                                                       }}}}};
}

} // namespace

Packs skillPacks() {
    Packs packs;
    // The list is a temporary that lives until the loop ends, so each pack takes its own copy of
    // the skill. The effects themselves are not built here but when the pack's function is called.
    for (const Skill& it : allSkills())
        packs.push_back({"material/skillEffect/skillEffect_" + it.force.name + ".skel", [it] { return skill(it); }});
    return packs;
}

} // namespace sample::effects
