// What lies on a unit for some turns, and what befalls it once. The origin lies at its feet.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <cmath>
#include <numbers>

namespace sample::effects {

namespace {

// Heights are negative because y grows downwards from the feet.
constexpr double head = -196, body = -88;
// This is the length of the loop, and the drawings that repeat in the states below use it too, so
// that each loop closes.
constexpr double period = 2.4;

// A state that lasts: it comes, stays, stirs at the unit's turns and goes.
using Stay = std::function<void(Act&)>; // the same at every moment that is a whole period away
using Stir = std::function<void(Act&)>;

// Builds the four parts of a state from two functions. What stays is drawn in all of them, what
// stirs just in the start and the action; the start, the loop and the action all lead into the
// loop, while the end leads nowhere.
Effect lasting(const char* name, const Stay& stay, const Stir& stir, double seconds = 0.9) {
    return {
        name,
        {{"start", 0.8,
          [=](Act& it) {
              // The frame lets the state pop up to 1.1 and settle by 0.45. The stirring is drawn
              // outside it and so keeps its own size and strength.
              it.within({.size = {{0, 0.6}, {0.25, 1.1}, {0.45, 1}}, .alpha = {{0, 0}, {0.3, 1}}}, [&] { stay(it); });
              stir(it);
          },
          "loop"},
         {"loop", period, stay, "loop"},
         {"action", seconds, [=](Act& it) { stay(it), stir(it); }, "loop"},
         {"end", 0.35, [=](Act& it) {
              // The last keys equal the length of the part, 0.35, so the state has faded out
              // completely when it is over.
              it.within({.size = {{0, 1}, {0.35, 1.3}}, .alpha = {{0, 1}, {0.35, 0}}}, [&] { stay(it); });
          }}}};
}

std::vector<Effect> poison() {
    const Color tone = 0xA85AD0;
    // The circle has a radius of 16 in a field of 40, which leaves 4 on each side for the outline.
    const Piece bubble = pieces::solid("bubble", 40, 40, [](Canvas& c) {
        c.solid(circle({0, 0}, 16),
                Paint::radial({-5, -6}, 24,
                              {{0, Color(0xF0C8FF, 0.95)}, {0.6, Color(0xB060D8, 0.85)}, {1, Color(0x7A3AA8, 0.9)}}),
                {.outline = 2, .ink = 0x4A1E6A, .soft = 4, .shadow = 0.1, .light = 0.3});
        c.fill(oval({-9, -10, 8, 6}), Color(0xFFFFFF, 0.9));
    });
    return {lasting(
        "poison",
        [=](Act& it) {
            // The glow breathes between 0.4 and 0.8, once in a period.
            it.show(pieces::glow(80, tone.faded(0.6)),
                    {.every = period, .y = -40, .high = 1.2, .alpha = Curve(0.6) + wave(0.2, period)});
            it.drift(bubble,
                     {.every = period, .count = 9, .area = {-48, -30, 96, 30}, .y = -140, .sway = 9, .size = 0.85});
        },
        [=](Act& it) {
            // A negative fall carries the bubbles upwards, the same way as those that drift in the
            // state itself.
            it.burst(bubble, {.lasts = 0.8,
                              .count = 12,
                              .y = -50,
                              .reach = 86,
                              .fall = -60,
                              .size = {{0, 0.4}, {0.3, 1}, {1, 0.7}}});
            it.rings(pieces::jaggedRing(86, 3.5, 0xD8A0F0), {.lasts = 0.6, .count = 2, .y = body});
        })};
}

std::vector<Effect> silence() {
    // A bell whose clapper is wrapped in cloth.
    const Piece muffled = pieces::solid("muffled", 70, 76, [](Canvas& c) {
        handBell(c, {-24, -34, 48, 56}, 0x8E98B0, 2.2);
        const Finish cloth{.outline = 2.2, .soft = 4, .shadow = 0.25, .light = 0.4};
        // The cloth is drawn after the bell and covers its lower part; the two lines then lay
        // folds on it.
        c.solid(blob({{-30, 8}, {-14, 2}, {14, 2}, {30, 8}, {26, 24}, {0, 30}, {-26, 24}}), 0xD8CCE8, cloth);
        c.line(thread({{-25, 13}, {0, 18}, {25, 12}}), 0x8A78A8, 2.4),
            c.line(thread({{-18, 24}, {4, 10}, {22, 6}}), 0x8A78A8, 2.4);
    });
    return {lasting(
        "silence",
        [=](Act& it) {
            // Two rings start at 0 and 1.2 and last 1.2 each, so one begins to close just as the
            // other is done. They shrink from 1.1 to 0.2, towards the bell.
            for (int i = 0; i < 2; ++i)
                it.rings(pieces::ring(62, 2.5, 0xC8B8F0), {.at = i * period / 2,
                                                           .lasts = period / 2,
                                                           .every = period,
                                                           .y = head - 26,
                                                           .from = 1.1,
                                                           .to = 0.2,
                                                           .alpha = 0.9});
            it.show(muffled, {.every = period, .y = head - 26, .turn = wave(4, period)});
        },
        [=](Act& it) {
            // When it stirs, the rings close around the body instead of the bell over the head,
            // from a much larger size.
            it.rings(pieces::ring(150, 4, 0xC8B8F0),
                     {.lasts = 0.7, .count = 3, .apart = 0.1, .y = body, .from = 1, .to = 0.05});
        })};
}

std::vector<Effect> stun() {
    const Piece star = pieces::picture("dizzyStar", icons::star, 34);
    const auto circling = [=](Act& it, double wide) {
        for (int i = 0; i < 4; ++i) {
            // The angle goes round once in half a period, so twice in a loop, and ends where it
            // began. The 4.0 matters: with whole numbers i / 4 would be 0 for each star, and all
            // four would lie on one spot.
            const auto at = [=](double t) { return (t / (period / 2) + i / 4.0) * 2 * std::numbers::pi; };
            // The same angle gives place and size, so the ring seems to lie flat around the head.
            // At the start the second star has the angle pi / 2 and stands in front at x 0, y
            // about -193 and size 1.05; the fourth is behind at y about -223 and size 0.65. The
            // curves copy the angle and the width, since they are used after circling has its
            // locals.
            it.show(star, {.every = period,
                           .x = Curve([=](double t) { return std::cos(at(t)) * wide; }),
                           .y = Curve([=](double t) { return head - 12 + std::sin(at(t)) * wide * 0.28; }),
                           .size = Curve([=](double t) { return 0.85 + 0.2 * std::sin(at(t)); })});
        }
    };
    return {lasting(
        "stun", [=](Act& it) { circling(it, 54); },
        [=](Act& it) {
            it.burst(pieces::twinkle(16, 0xFFF0A8),
                     {.lasts = 0.7, .count = 10, .y = head, .reach = 96, .flat = 0.6, .spin = 90});
        })};
}

std::vector<Effect> petrified() {
    // A crust of stone through which one still sees who is inside.
    const Piece crust = pieces::solid("crust", 190, 230, [](Canvas& c) {
        const Shape all = blob({{-84, 104},
                                {-92, 20},
                                {-66, -60},
                                {-20, -104},
                                {36, -98},
                                {78, -46},
                                {90, 24},
                                {80, 104, true},
                                {0, 112}});
        // Stone and cracks lie under the same veil of 0.72, which lets the unit show through.
        c.veiled(0.72, [&] {
            c.solid(all, Paint::linear({-80, -100}, {80, 110}, {{0, 0xD8D0D4}, {0.5, 0xA29AA4}, {1, 0x6E6678}}),
                    {.outline = 3.5, .ink = 0x3A3442, .soft = 18, .shadow = 0.35, .light = 0.5});
            // Each crack is drawn twice, dark and then thinner and pale, moved by 1.6 to the right
            // and down. The pale edge makes it look cut into the stone.
            for (const std::vector<Knot>& crack :
                 {std::vector<Knot>{{-20, -100, true}, {-6, -60, true}, {-26, -26, true}, {-4, 14, true}},
                  {{80, -30, true}, {46, -6, true}, {54, 30, true}, {24, 56, true}},
                  {{-90, 40, true}, {-52, 52, true}, {-44, 90, true}}})
                c.line(thread(crack), 0x4A4252, 3.2), c.line(thread(crack).moved(1.6, 1.6), Color(0xF0ECF0, 0.5), 1.4);
        });
    });
    const Piece chip = pieces::shard(26, 0xB0A8B2);
    return {lasting(
        "petrified",
        [=](Act& it) {
            // The crust does not move at all, so it needs no period; just the dust that trickles
            // from it repeats.
            it.show(crust, {.y = -100});
            it.drift(pieces::dot(3, 0xD0C8CC),
                     {.every = period, .count = 5, .area = {-70, -170, 140, 80}, .y = 80, .seed = 2});
        },
        [=](Act& it) {
            it.burst(chip, {.lasts = 0.75, .count = 10, .y = body, .reach = 110, .fall = 110, .spin = 400, .size = 1});
        })};
}

std::vector<Effect> invincible() {
    const Color tone = 0xFFE9A0;
    const Piece dome{
        "dome", 230, 260,
        [=](Canvas& c) {
            const Shape shape = bell({-96, -116, 192, 226});
            // The filling is clear in the middle, 0.12 at about two thirds of the way and 0.55 at
            // the edge, so the unit inside stays visible.
            c.fill(shape,
                   Paint::radial({0, 10}, 130, {{0, tone.faded(0)}, {0.65, tone.faded(0.12)}, {1, tone.faded(0.55)}}));
            // One outline in three widths, from broad and faint to thin and white, makes a glowing
            // edge.
            c.line(shape, tone.faded(0.3), 12), c.line(shape, tone, 4), c.line(shape, colors::white, 1.6);
            c.line(thread({{-62, 40}, {-50, -40}, {-26, -84}}), Color(0xFFFFFF, 0.7), 6);
        },
        true};
    return {lasting(
        "invincible",
        [=](Act& it) {
            it.show(dome, {.every = period,
                           .y = -104,
                           .size = Curve(1) + wave(0.015, period),
                           .alpha = Curve(0.8) + wave(0.2, period)});
            // The ring lasts exactly one period, so the next begins as it ends. It climbs 180 from
            // the feet and narrows from 0.96 to 0.7, as the dome does towards its top.
            it.rings(pieces::ring(92, 2.5, tone), {.lasts = period,
                                                   .every = period,
                                                   .y = -6,
                                                   .from = 0.96,
                                                   .to = 0.7,
                                                   .flat = 0.3,
                                                   .rise = 180,
                                                   .alpha = 0.8});
        },
        [=](Act& it) {
            // This is a second dome over the one that stays: it grows to 1.35 and fades within
            // 0.5, while the other remains in place.
            it.show(dome, {.lasts = 0.5, .y = -104, .size = {{0, 1}, {0.5, 1.35}}, .alpha = {{0, 1}, {0.5, 0}}});
            it.burst(pieces::twinkle(15, 0xFFFFFF), {.lasts = 0.7, .count = 10, .y = -104, .reach = 120, .start = 70});
        })};
}

// A sign breaks, and arrows fall from it.
std::vector<Effect> lowered(const char* name, Icon icon, const Color& tone) {
    // The capture copies the tone, which is needed because the callers pass a color that is gone
    // when the call ends. The name is kept as a pointer and has to be a literal or live as long.
    // There is one part and nothing follows it.
    return {{name, {{"start", 1.1, [=](Act& it) {
                         // The tone goes into the name as it goes into the drawing, so the three
                         // lowered states get three names for their arrows.
                         const Piece arrow = pieces::solid("falls_" + pieces::code(tone), 38, 46, [=](Canvas& c) {
                             c.solid(polygon({{0, 20}, {-17, 1}, {-7, 1}, {-7, -20}, {7, -20}, {7, 1}, {17, 1}}),
                                     Paint::down({0, -20, 0, 40}, tone.lit(0.5), tone.dim(0.2)),
                                     {.outline = 2.4, .soft = 4, .shadow = 0.2, .light = 0.4});
                         });
                         it.show(pieces::glow(110, tone), {.y = body, .alpha = {{0, 0}, {0.25, 0.8}, {1.1, 0}}});
                         it.rings(pieces::jaggedRing(104, 3.5, tone.lit(0.4)),
                                  {.lasts = 0.7, .count = 2, .apart = 0.16, .y = body, .from = 1.2, .to = 0.3});
                         // The arrows start 0.08 apart, at -70, then 70, 42, 14, -14 and -42. The
                         // last starts at 0.55 and is gone at 1.05, just before the part ends at
                         // 1.1.
                         for (int i = 0; i < 6; ++i)
                             it.show(arrow, {.at = 0.15 + i * 0.08,
                                             .lasts = 0.5,
                                             .x = (i * 5 % 6 - 2.5) * 28,
                                             .y = {{0, -190}, {0.5, -24}},
                                             .alpha = {{0, 0}, {0.1, 1}, {0.35, 1}, {0.5, 0}}});
                         // The sign hangs almost still until 0.7, while it begins to tilt to 16
                         // degrees. Then it tips on to 40, drops by 58 and fades, all done at 1.1
                         // with the part.
                         it.show(pieces::picture(name, icon, 84),
                                 {.y = {{0, -210}, {0.2, -170}, {0.7, -168}, {1.1, -110}},
                                  .turn = {{0.5, 0}, {0.7, 16}, {1.1, 40}},
                                  .size = {{0, 0.4}, {0.2, 1}},
                                  .alpha = {{0, 0}, {0.12, 1}, {0.75, 1}, {1.1, 0}}});
                     }}}}};
}

std::vector<Effect> cured() {
    return {
        {"esuna",
         {{"start", 1.1, [](Act& it) {
               // All of it rises: the rings climb by 190 and the petals have a negative fall. It
               // happens once, so there is one part and no loop.
               const Color tone = 0xB8FFE0;
               it.show(pieces::beam(150, 280, tone),
                       {.wide = {{0, 0.2}, {0.3, 1}, {1.1, 0.5}}, .alpha = {{0, 0}, {0.2, 0.9}, {1.1, 0}}});
               it.rings(pieces::ring(80, 3, tone),
                        {.lasts = 0.8, .count = 3, .apart = 0.12, .from = 0.6, .flat = 0.34, .rise = 190});
               it.burst(
                   pieces::petal(20, 0xF0FFF6),
                   {.lasts = 1, .count = 12, .y = -30, .reach = 90, .fall = -130, .flat = 0.5, .spin = 300, .size = 1});
               it.burst(pieces::twinkle(14, 0xFFFFFF),
                        {.at = 0.2, .lasts = 0.8, .count = 10, .y = body, .reach = 96, .spin = 90});
           }}}}};
}

} // namespace

Packs statePacks() {
    // Each path ends in the name of the effect that its function makes, and the two should be
    // changed together. Functions without parameters are given as they are; lowered needs a name,
    // a sign and a tone, so it is wrapped in one that supplies them.
    const std::string start = "material/additionalEffect/additional_effect_";
    return {{start + "poison.skel", poison},
            {start + "silence.skel", silence},
            {start + "stun.skel", stun},
            {start + "petrified.skel", petrified},
            {start + "invincible.skel", invincible},
            {start + "attack_down.skel", [] { return lowered("attack_down", icons::sword, 0xE8604A); }},
            {start + "defense_down.skel", [] { return lowered("defense_down", icons::shield, 0x5A90E0); }},
            {start + "speed_down.skel", [] { return lowered("speed_down", icons::boot, 0x6AB86A); }},
            {start + "esuna.skel", cured}};
}

} // namespace sample::effects
