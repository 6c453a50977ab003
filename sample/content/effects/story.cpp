// What the first day needs: a finger that points, a tower that burns, a giant that comes and goes; and the cheers of
// unions.
#include "sample/content/draw/Scenery.h"
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <fmt/format.h>

#include <cmath>

namespace sample::effects {

namespace {

// --- A hand in a bell sleeve; its finger reaches beyond the origin, which stands a little off the control

Piece pointingHand() {
    // The canvas is centred on the origin, so 170 by 290 reaches 85 to each side and 145 up and
    // down; the sleeve's top corners at -142 just fit. Shapes are painted in the order written,
    // each over the ones before.
    return pieces::solid("hand", 170, 290, [](Canvas& c) { // points down, its tip in the middle
        const Color skin = 0xFFE3C4;
        const Finish look{.outline = 4, .soft = 7, .shadow = 0.25, .light = 0.4};
        c.solid(blob({{-26, -142, true}, {62, -142, true}, {66, -112}, {74, -98, true}, {-38, -98, true}, {-30, -112}}),
                0x2E4A8A, look);
        c.solid(box({-37, -106, 110, 14}, 6), 0xF0BC4A, {.outline = 3.4, .soft = 4, .shadow = 0.3, .light = 0.5});
        c.solid(box({-15, -94, 68, 46}, 14), skin, look);
        // The folded fingers get shorter the further they lie from the pointing one: x = 11 gives
        // a length of 34, x = 26 gives 31.6 and x = 41 gives 29.2.
        for (const double x : {41.0, 26.0, 11.0})
            c.solid(box({x - 2, -70, 18, 34 - (x - 11) * 0.16}, 8), skin, look); // folded
        // It runs from -88 to 2, so its tip sits on the origin and cursor() can place the
        // fingertip simply by placing the piece.
        c.solid(box({-11, -88, 22, 90}, 11), skin, look);                        // the one that points
        // A plain fill without outline, laid over the upper ends of the fingers: it hides the
        // lines there, so that they seem to grow out of one hand.
        c.fill(box({-9, -92, 58, 22}, 8), skin.lit(0.12));
        c.solid(box({-11, -34, 50, 19}, 9).turned(-0.25).moved(2, -46), skin, look); // the thumb lies over the others
        c.fill(oval({-5, -10, 10, 9}), Color(0xFFFFFF, 0.6));
    });
}

// A side of 1 taps below the origin with the hand above it, and -1 mirrors this: the hand is
// turned by 180 degrees and every height changes its sign.
Effect cursor(const char* name, double side) {
    const double period = 1, reach = 24;
    return {name,
            {{"start", period,
              [=](Act& it) {
                  // The distance of the fingertip from its farthest point, which it touches from
                  // 0.32 to 0.42. The curve ends on 26, where it began, so the hand does not jump
                  // when the action starts over.
                  const Curve push = {{0, 26}, {0.32, 0}, {0.42, 0}, {0.8, 24}, {1, 26}};
                  it.rings(pieces::ring(54, 3.5, 0xFFE9A0),
                           {.at = 0.32, .lasts = 0.6, .count = 2, .apart = 0.1, .y = side * (reach + 6)});
                  // The flash sits at side * reach, exactly where the finger stops, and begins
                  // just before the touch at 0.32. A change to the push has to be carried over to
                  // these times.
                  it.show(pieces::glow(46, colors::lamp), {.at = 0.3,
                                                           .lasts = 0.4,
                                                           .y = side * reach,
                                                           .size = {{0, 0.4}, {0.1, 1.2}, {0.4, 0.8}},
                                                           .alpha = {{0, 0.9}, {0.4, 0}}});
                  // Turns the push into a height. For side 1 the tip goes from (26 - 24) * -1 = -2
                  // to (0 - 24) * -1 = 24, and for side -1 from 2 to -24.
                  it.show(pointingHand(), {.y = (push + Curve(-reach)) * Curve(-side), .turn = side > 0 ? 0 : 180});
              },
              "start"}}};
}

std::vector<Effect> cursors() {
    return {cursor("cursorTap_below", 1), cursor("cursorTap_above", -1)};
}

// --- Flames climb the sides of the screen, and smoke gathers under its upper edge

void burningEdge(Act& it, const Curve& tall) {
    // The waves below last 2, 1 or 0.5 seconds, all of which fit a whole number of times into this
    // period. Another length would make the flames or the smoke jump at the seam of the loop.
    const double period = 2;
    const Piece cloud = pieces::smoke(130, 0x2A1626);
    // Seven clouds, 190 apart, cover -570 to 570. Every second one hangs 24 higher, and the shift
    // by i keeps neighbours from swaying in step.
    for (int i = 0; i < 7; ++i)
        it.show(cloud, {.every = period,
                        .x = Curve(-570 + 190.0 * i) + wave(12, period, i * 0.6),
                        .y = Curve(i % 2 ? -346 : -322) + wave(6, period, i * 0.9),
                        .wide = 1.3,
                        .high = 0.8,
                        .alpha = 0.85});
    constexpr Color tones[] = {0xD84A2A, 0xFF9A3A};
    // The larger tongues of 190 come first and the smaller ones of 130 are painted over them, so
    // each flame has an inner and an outer tone.
    for (int layer = 0; layer < 2; ++layer) {
        const double size = 190 - layer * 60.0;
        const Piece tongue = pieces::flame(size, tones[layer]);
        constexpr int count = 12;
        for (int i = 0; i < count; ++i) {
            // Runs from -1 at the left to 1 at the right. The second layer is moved by half a
            // step, so its tongues stand between those of the first: it begins at -0.91 and ends
            // at 1.09, a little beyond the edge.
            const double across = 2 * (i + 0.5 * layer) / (count - 1.0) - 1, start = i * 0.37 + layer * 0.2;
            // The fourth power keeps the middle low and lets only the sides rise: halfway out it
            // is 0.06, at the edge 1. The sine takes off up to 0.3 of that, so that neighbours
            // differ in height.
            const double climb = std::pow(across, 4) * (0.85 + 0.15 * std::sin(i * 2.1));
            // The frame stands on the lower edge at y = 336, and scaling it makes the flames grow
            // upwards from there. The bodies handed to within() capture by reference, so they may
            // be used only while that call runs.
            it.within({.x = 580 * across, .y = 336, .wide = 1 + 0.7 * climb, .high = 1 + 2.6 * climb}, [&] {
                // A frame of its own, so that tall multiplies the height from climb instead of
                // replacing it. With tall at 0 all the tongues lie flat on the edge together.
                it.within({.high = tall}, [&] {
                    it.show(tongue, {.every = period,
                                     .x = wave(7, 1, start),
                                     .y = -size * 0.36,
                                     .high = Curve(1) + wave(0.16, 0.5, start)});
                });
            });
        }
    }
    // Sparks set out from a field in the lower half, between 60 and 340, and travel 420 upwards.
    it.drift(pieces::glow(7, 0xFFD070),
             {.every = period, .count = 20, .area = {-580, 60, 1160, 280}, .x = 30, .y = -420, .sway = 22, .seed = 3});
}

std::vector<Effect> burning() {
    return {
        {"bgBurnAnimation",
         {{"start", 2, [](Act& it) { burningEdge(it, 1); }, "start"},
          {"end", 0.9, [](Act& it) {
               // The fire begins at the height 1 it has in the loop, flares to 1.15 and then sinks
               // to nothing at 0.9. The fading waits until 0.5, so the collapse is seen before the
               // picture thins out.
               it.within({.alpha = {{0.5, 1}, {0.9, 0}}}, [&] { burningEdge(it, {{0, 1}, {0.15, 1.15}, {0.9, 0}}); });
           }}}}};
}

// --- The giant's fist comes down on everybody

std::vector<Effect> blow() {
    return {
        {"storyHitEffect",
         {{"start", 0.9,
           [](Act& it) {
               // The forearm is painted first and reaches down to -50, while the fist begins at
               // -180: the fist covers the joint.
               const Piece fist = pieces::solid("fist", 560, 560, [](Canvas& c) {
                   const Color bronze = 0x5A4A4A;
                   const Finish look{.outline = 8, .soft = 30, .shadow = 0.4, .light = 0.4};
                   c.solid(box({-150, -270, 300, 220}, 60), bronze.dim(0.2), look);
                   c.solid(blob({{-220, -90},
                                 {-150, -160},
                                 {0, -180},
                                 {150, -160},
                                 {222, -90},
                                 {226, 60},
                                 {170, 170},
                                 {0, 200},
                                 {-170, 170},
                                 {-226, 60}}),
                           Paint::radial({-70, -90}, 420, {{0, bronze.lit(0.3)}, {1, bronze.dim(0.4)}}), look);
                   // Three dark lines at -108, 0 and 108 part the lower half of the fist into four
                   // fingers.
                   for (const double x : {-108.0, 0.0, 108.0})
                       c.line(thread({{x, 20}, {x + 5, 110}, {x - 2, 180}}), colors::ink, 9);
                   // Each crack is drawn twice, broad and then narrow in a lighter tone, which
                   // gives it a glowing core. The first list has to name its type; from bare
                   // braces alone the compiler could not deduce what the loop runs over.
                   for (const std::vector<Knot>& crack :
                        {std::vector<Knot>{{-180, -40, true}, {-120, 0, true}, {-130, 50, true}, {-80, 90, true}},
                         {{190, -60, true}, {120, -30, true}, {134, 20, true}}})
                       c.line(thread(crack), 0xFF4A2A, 12), c.line(thread(crack), 0xFFC08A, 4);
               });
               // It comes from the upper right, strikes at 0.34 and swells on a little until 0.42,
               // when it is gone under the white.
               it.show(fist, {.lasts = 0.42,
                              .x = {{0, 240}, {0.34, 0}},
                              .y = {{0, -420}, {0.34, 20}},
                              .turn = {{0, 24}, {0.34, 0}},
                              .size = {{0, 0.3}, {0.34, 1.9}, {0.42, 2.1}}});
               // These times count from .at: full white at 0.37, a dip to 0.7 at 0.47, full again
               // at 0.63. It is shown after the fist and before the shards, so it hides the one
               // and leaves the others visible.
               it.show(pieces::veil(colors::white), {.at = 0.33, .alpha = {{0, 0}, {0.04, 1}, {0.14, 0.7}, {0.3, 1}}});
               // Shards that begin at 0.33 and last 0.57 end at 0.9, together with the action. The
               // shaking belongs to the frame, so it moves shards and rings as one.
               it.within({.at = 0.33, .x = shake(40, 0.6), .y = shake(26, 0.5)}, [&] {
                   it.burst(
                       pieces::shard(120, 0x4A3A44),
                       {.lasts = 0.57, .count = 20, .reach = 700, .start = 60, .flat = 0.7, .spin = 300, .size = 1});
                   it.rings(pieces::jaggedRing(560, 12, 0xFF8A6A), {.lasts = 0.55, .count = 3, .apart = 0.08});
               });
           }},
          {"end", 0.6, [](Act& it) {
               // Takes over at full white, just as "start" left it, so whatever changes underneath
               // between the two is not seen.
               it.show(pieces::veil(colors::white), {.alpha = {{0, 1}, {0.6, 0}}});
           }}}}};
}

// --- ガランドウ: a hollow that swallows every sound. The origin lies at its feet; it is 400 high.

void darkSmoke(Act& it, double at, double lasts, int count, bool stands = false) {
    // With stands the puffs begin 130 away from the middle and hardly grow, as if the cloud had
    // long been there; without it they break out from the middle and more than double in size.
    it.burst(pieces::smoke(80, 0x4A3A58), {.at = at,
                                           .lasts = lasts,
                                           .count = count,
                                           .y = -60,
                                           .reach = stands ? 170.0 : 330.0,
                                           .start = stands ? 130.0 : 0.0,
                                           .fall = -60,
                                           .flat = 0.5,
                                           .size = {{0, stands ? 1.4 : 0.6}, {0.4, stands ? 1.5 : 1.3}, {1, 1.7}},
                                           .alpha = {{0, 0.95}, {0.5, 0.8}, {1, 0}}});
}

void giantComes(Act& it) {
    // The moment of landing, to which shadow, fall, glow and smoke are all tied. It has to stay a
    // little under the 1.7 seconds that giant() allows for this action.
    constexpr double lands = 1.62;
    const Piece shadow = pieces::solid(
        "giantShadow", 520, 160,
        [](Canvas& c) {
            c.cast(oval({-220, -54, 440, 108}), Color(0x08040E, 0.85), {0, 0}, 26);
        },
        0.3);
    // Grows from a tenth to full size just as the giant lands, which announces the fall long
    // before the figure itself appears at 1.32.
    it.show(shadow, {.size = {{0, 0.1}, {lands, 1}}, .alpha = {{0, 0}, {0.5, 0.8}}});
    // From 1.1 to 0.05: these rings close in instead of spreading. The last one starts at 0.85 and
    // is over at 1.45, before the landing.
    it.rings(pieces::ring(330, 4, 0xC8A8F0),
             {.lasts = 0.6, .count = 6, .apart = 0.17, .y = -30, .from = 1.1, .to = 0.05, .flat = 0.4});
    const Piece hulk = pieces::solid(
        "hulk", 420, 460,
        [](Canvas& c) {
            // The body, two arms and two legs are added into one shape and filled once, so no
            // seams show where they overlap.
            c.fill(bell({-150, -200, 300, 330}) + box({-190, -120, 70, 300}, 34) + box({120, -120, 70, 300}, 34) +
                       box({-90, 110, 60, 100}, 20) + box({30, 110, 60, 100}, 20),
                   0x140A1C);
            for (const double x : {-36.0, 36.0}) c.glow({x, -60}, 34, 0xFF5A3A);
        },
        0.6);
    // The legs end at 210 in the drawing, so a middle at -204 puts them on the ground. The fall
    // starts at 1.32 and is over at 1.60, the moment at which the glow and the smoke begin.
    it.show(hulk, {.at = lands - 0.3, .y = {{0, -900}, {0.28, -204}}});
    it.show(pieces::glow(420, 0xC05A8A), {.at = lands - 0.02, .y = -160, .size = {{0, 0.5}, {0.08, 1.1}}});
    darkSmoke(it, lands - 0.02, 0.9, 6);
}

void giantStands(Act& it) {
    darkSmoke(it, 0, 0.9, 16, true);
    // Begins with the size of 1.1 that the glow in giantComes ended on, in the same tone and
    // place, so the change from one action to the next does not show.
    it.show(pieces::glow(420, 0xC05A8A), {.y = -160, .size = {{0, 1.1}, {0.9, 1.4}}, .alpha = {{0, 1}, {0.5, 0}}});
    it.rings(pieces::jaggedRing(420, 8, 0xE8A0C0), {.lasts = 0.8, .count = 3, .y = -20, .flat = 0.36});
    // Angles from 190 to 350 lie in the upper half, since y grows downwards: the splinters are
    // thrown up and then drop.
    it.burst(pieces::shard(44, 0x6A5460),
             {.lasts = 0.9, .count = 16, .reach = 380, .from = 190, .to = 350, .fall = 260, .spin = 500, .size = 1});
}

void giantRoars(Act& it) {
    // The length comes from the table in giant(). Turning, shaking and fading are derived from it:
    // with 3 seconds the fading runs from 2.6 to 3.
    const double over = it.seconds();
    const Curve away = {{over - 0.4, 1}, {over, 0}};
    it.within({.x = shake(10, over), .y = shake(7, over), .alpha = away}, [&] {
        it.show(pieces::glow(260, Color(0xFF5A3A, 0.8)), {.size = Curve(1) + wave(0.12, 0.18)});
        it.show(pieces::rays(640, 20, Color(0xD0304A, 0.5)),
                {.turn = {{0, 0}, {over, 60}}, .size = {{0, 0}, {0.3, 1}}});
        // Four sets 0.2 apart, each repeated every 0.8: together they send out a new ring every
        // 0.2 seconds without a gap.
        for (int i = 0; i < 4; ++i)
            it.rings(pieces::jaggedRing(620, 9, 0xFFA08A),
                     {.at = i * 0.2, .lasts = 0.8, .every = 0.8, .from = 0.06, .to = 1.3});
        // A burst lasts as long as the interval between two of them, and four fit exactly into 3
        // seconds, so none is cut off at the end.
        it.burst(pieces::smoke(60, 0x5A4458), {.lasts = 0.75,
                                               .every = 0.75,
                                               .count = 10,
                                               .reach = 560,
                                               .size = {{0, 0.3}, {1, 1.6}},
                                               .alpha = {{0, 0.7}, {1, 0}}});
    });
}

// Smoke from its feet to its head: the figure is taken away behind it.
void shroud(Act& it, double at, double lasts, const Curve& alpha) {
    // darkSmoke() lies 60 above its frame, so the three layers stand at -60, -170 and -280 and
    // cover the 400 of the figure. The alpha of the frame comes on top of the fading that the
    // smoke has itself.
    for (const double y : {0.0, -110.0, -220.0})
        it.within({.y = y, .alpha = alpha}, [&] { darkSmoke(it, at, lasts, 9, true); });
}

void giantGoes(Act& it) {
    it.show(pieces::beam(460, 620, 0xFFE9B0),
            {.wide = {{0, 0.1}, {0.5, 0.8}, {1.1, 1.2}}, .alpha = {{0, 0}, {0.4, 0.9}}});
    it.rings(pieces::ring(330, 6, 0xFFF3C8), {.lasts = 0.8, .count = 5, .apart = 0.14, .y = -170});
    // The smoke thickens from 0.6 to 0.9 and would live until 2.0, well past the end of the action
    // at 1.1. It is therefore still dense when giantIsGone starts with its own.
    shroud(it, 0.6, 1.4, {{0.6, 0}, {0.9, 1}});
    // Reaches size 1.2 and full strength at 1.05. giantIsGone opens with the same values at the
    // same height, so the two have to be changed together.
    it.show(pieces::glow(420, colors::white),
            {.at = 0.6, .y = -190, .size = {{0, 0.2}, {0.45, 1.2}}, .alpha = {{0, 0}, {0.45, 1}}});
}

void giantIsGone(Act& it) {
    shroud(it, 0, 0.9, 1);
    it.show(pieces::glow(420, colors::white), {.y = -190, .size = 1.2, .alpha = {{0, 1}, {0.4, 0}}});
    it.burst(pieces::twinkle(20, 0xFFF0C0),
             {.lasts = 1.1, .count = 20, .y = -160, .reach = 260, .fall = -220, .spin = 90});
}

std::vector<Effect> giant() {
    // The returned lambda keeps the function pointer by value, because it is called long after
    // giant() has returned.
    const auto atGiant = [](void (*show)(Act&)) { // the game lays its going 100 points before its feet
        return [show](Act& it) { it.within({.x = 100}, [&] { show(it); }); };
    };
    return {{"bossIn", {{"start", 1.7, giantComes}, {"end", 0.95, giantStands}}},
            {"bossRoar", {{"start", 3, giantRoars}}},
            {"bossOut", {{"start", 1.1, atGiant(giantGoes)}, {"end", 1.1, atGiant(giantIsGone)}}}};
}

// --- Unions: a horn that cheers, a bell that prays

Piece cheer(double size) {
    return pieces::picture("cheer", icons::horn, size);
}

// Beside a union on the board, by how many have joined in.
Effect support(bool yell, int band) {
    const Color tone = yell ? 0xFF9A4A : 0x8AD8FF;
    return {fmt::format("{}Effect_{}", yell ? "yell" : "prayer", band),
            {{"start", 1.3, [=](Act& it) {
                  // Bands 1, 2 and 3 give sizes of 0.8, 1 and 1.2; the glow, the widest ring and
                  // the sign itself all follow it.
                  const double size = 0.6 + band * 0.2;
                  it.show(pieces::glow(76, tone), {.size = {{0, 0.2}, {0.25, size * 1.2}, {1.3, size}},
                                                   .alpha = {{0, 0}, {0.15, 1}, {0.9, 0.8}, {1.3, 0}}});
                  // A cheer spreads as full circles in place, a prayer as flat ones that rise by
                  // 60. Band 3 has four rings, the last from 0.52 to 1.12, so they still end
                  // within 1.3 seconds.
                  it.rings(pieces::ring(80, 3, tone.lit(0.5)), {.at = 0.1,
                                                                .lasts = 0.6,
                                                                .count = band + 1,
                                                                .apart = 0.14,
                                                                .to = size,
                                                                .flat = yell ? 1.0 : 0.4,
                                                                .rise = yell ? 0.0 : 60.0});
                  it.within({.alpha = {{0, 0}, {0.1, 1}, {1, 1}, {1.3, 0}}}, [&] {
                      it.show(yell ? cheer(58) : pieces::bell(56),
                              {.y = {{0, 10}, {0.25, -14}}, .turn = wave(yell ? 7 : 14, 0.4), .size = pop(size)});
                  });
                  // Notes fly to all sides, petals only into the upper half. The number goes from
                  // 7 to 15 and the reach from 72 to 116 as the band grows.
                  it.burst(yell ? pieces::note(24, 0xFFE9A0) : pieces::petal(20, 0xF0FAFF), {.at = 0.15,
                                                                                             .lasts = 1,
                                                                                             .count = 3 + band * 4,
                                                                                             .reach = 50.0 + band * 22,
                                                                                             .from = yell ? 0.0 : 180.0,
                                                                                             .to = 360,
                                                                                             .start = 26,
                                                                                             .fall = yell ? 0.0 : -50.0,
                                                                                             .size = 1});
              }}}};
}

std::vector<Effect> supports() {
    std::vector<Effect> all;
    for (const bool yell : {true, false})
        for (int band = 1; band <= 3; ++band) all.push_back(support(yell, band));
    return all;
}

// The player's own voice, over the whole screen; the game writes a line below it.
void gives(Act& it, bool yell) {
    const double over = it.seconds();
    const Color tone = yell ? 0xFFA04A : 0x7AC8FF;
    // The label falls on the very moment at which the fading below begins, 2.05 with a length of
    // 2.4. Both use over - 0.35 and have to stay equal.
    it.label(over - 0.35, "del");
    it.within({.alpha = {{over - 0.35, 1}, {over, 0}}}, [&] {
        it.show(pieces::veil(Color(yell ? 0x3A1420 : 0x10204A, 0.94)), {.alpha = {{0, 0}, {0.2, 1}}});
        it.show(pieces::rays(640, 16, tone),
                {.y = -50, .turn = {{0, 0}, {over, yell ? 60.0 : 24.0}}, .size = {{0, 0.2}, {0.3, 1}}, .alpha = 0.7});
        it.show(pieces::glow(330, tone), {.y = -50, .size = Curve(1) + wave(0.06, 0.6)});
        it.rings(pieces::ring(520, 6, tone.lit(0.5)), {.at = 0.35,
                                                       .lasts = 1,
                                                       .count = 6,
                                                       .apart = 0.25,
                                                       .y = -50,
                                                       .flat = yell ? 1.0 : 0.4,
                                                       .rise = yell ? 0.0 : 190.0});
        // The horn shoots in from the left, passes its place by 20 and settles at -40. The bell
        // drops from above and hangs 134 below the point its frame turns about, so it swings like
        // a real one instead of spinning round its middle.
        if (yell)
            it.show(cheer(290), {.x = {{0, -700}, {0.25, -20}, {0.35, -40}},
                                 .y = Curve(-40) + shake(14, 1.8),
                                 .turn = wave(4, 0.3),
                                 .size = {{0.3, 1}, {0.4, 1.12}, {0.6, 1}}});
        else
            it.within({.y = {{0, -640}, {0.4, -230}, {0.5, -250}}, .turn = wave(15, 1.1)},
                      [&] { it.show(pieces::bell(270), {.y = 134}); });
        // Starts once the horn or bell has come to rest or nearly so, and is over at 1.9, before
        // everything fades.
        it.burst(yell ? pieces::note(60, 0xFFF0B0) : pieces::petal(44, 0xF4FBFF), {.at = 0.4,
                                                                                   .lasts = 1.5,
                                                                                   .count = 18,
                                                                                   .y = -50,
                                                                                   .reach = 560,
                                                                                   .fall = yell ? 30.0 : 190.0,
                                                                                   .flat = 0.6,
                                                                                   .spin = yell ? 0.0 : 500.0,
                                                                                   .size = 1});
        pieces::spell(it, yell ? "エール！" : "祈り",
                      {.size = 84,
                       .bottom = tone.lit(0.45),
                       .line = yell ? 0x6A1E14 : 0x1A3A6A,
                       .outer = yell ? 0x8A2A1E : 0x1E3A7A},
                      {.at = 0.4, .apart = 0.08, .y = 142});
    });
}

std::vector<Effect> ownSupport() {
    // Both last 2.4 seconds; gives() reads that length from the act, so its fading and its label
    // move along if it is changed here.
    return {{"yellAnimation", {{"start", 2.4, [](Act& it) { gives(it, true); }}}},
            {"prayerAnimation", {{"start", 2.4, [](Act& it) { gives(it, false); }}}}};
}

} // namespace

Packs storyPacks() {
    // The functions are handed over, not called: no effect is built while this table is made.
    const std::string tutorial = "animation/tutorial/", unions = "animation/union/";
    return {{tutorial + "cursorTap.skel", cursors},        {tutorial + "bgBurnAnimation.skel", burning},
            {tutorial + "storyHitEffect.skel", blow},      {tutorial + "bossEffect.skel", giant},
            {unions + "guildSuportEffect.skel", supports}, {unions + "guildSuportAnimation.skel", ownSupport}};
}

} // namespace sample::effects
