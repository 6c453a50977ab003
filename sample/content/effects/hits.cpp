// What a blow does to those it meets, and what glows for a moment in a battle.
#include "sample/content/draw/Scenery.h"
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace sample::effects {

namespace {

// A spiky star as comics draw it, round the place of the blow.
Piece bang(double radius, const Color& tone, int spikes) {
    // The name is made of radius and tone. The four strengths have four tones, so their stars have
    // four names.
    return pieces::solid(
        fmt::format("bang_{:g}_{}", radius, pieces::code(tone)), radius * 2.2, radius * 2.2, [=](Canvas& c) {
            // The number of spikes starts the dice, so a star with as many spikes has the same
            // shape each time.
            Dice dice(static_cast<std::uint64_t>(spikes));
            std::vector<Point> outer, inner;
            for (int i = 0; i < spikes * 2; ++i) {
                // Two points for each spike fill the round: 7 spikes make 14 points, about 26
                // degrees apart. Even ones are tips, rolled between 0.74 and 1 of the radius; odd
                // ones are the notches at 0.46.
                const double a = std::numbers::pi * i / spikes, far = radius * (i % 2 == 0 ? dice.roll(0.74, 1) : 0.46);
                outer.push_back({std::cos(a) * far, std::sin(a) * far}),
                    inner.push_back({std::cos(a) * far * 0.62, std::sin(a) * far * 0.62});
            }
            c.solid(polygon(outer),
                    Paint::radial({0, 0}, radius, {{0, tone.lit(0.5)}, {0.5, tone}, {1, tone.dim(0.15)}}),
                    {.outline = 3, .ink = tone.dim(0.6), .soft = 6, .shadow = 0.1, .light = 0.3});
            // The same star at 0.62 of its size, laid over the first as a pale core, without an
            // outline of its own.
            c.fill(polygon(inner), 0xFFFBE6);
        });
}

struct Strength {
    // A factor, not a length: hit() multiplies its curves and distances by it, while the star is
    // always made with radius 70.
    double size;
    Color tone;
    int spikes, sparks;
};
// From weakest to strongest, because hit() finds its entry by strength - 1.
constexpr Strength strengths[] = {
    {0.62, 0x8AB4E8, 7, 5}, {0.85, 0xFFB43A, 9, 7}, {1.1, 0xFF6A2E, 11, 10}, {1.45, 0xFFD23A, 14, 14}};

// Strength runs from 1 to 4 and chooses size, color and how many layers there are; variant runs
// from 1 to 3 and changes only angles and the scatter of the sparks. A strength outside its range
// would read outside the table.
void hit(Act& it, int strength, int variant) {
    const auto [size, tone, spikes, sparks] = strengths[strength - 1];
    // Variants 1, 2 and 3 turn the star by -47, 0 and 47 degrees.
    const double over = it.seconds(), tilt = variant * 47 - 94;
    it.show(pieces::glow(90, tone.lit(0.3)),
            {.size = {{0, 0.3 * size}, {0.08, size}, {over, 0.7 * size}}, .alpha = {{0, 1}, {0.12, 0.9}, {over, 0}}});
    // The star lasts 0.24 seconds in each strength, so it is gone before the glow, which fades
    // until the end of the scene.
    it.show(bang(70, tone, spikes),
            {.lasts = 0.24,
             .turn = {{0, tilt}, {0.24, tilt + 12}},
             .size = {{0, 0.35 * size}, {0.06, 1.12 * size}, {0.14, 0.95 * size}, {0.24, 0.5 * size}},
             .alpha = {{0, 1}, {0.16, 1}, {0.24, 0}}});
    // Each variant is cut another way.
    const double cut = -35 + variant * 55;
    // The cut lies at 20, 75 or 130 degrees, and the streak runs along this turned axis. The name
    // size comes from a structured binding, which not every compiler lets a lambda capture by
    // reference; size = size makes it an ordinary copy.
    it.within({.turn = cut}, [&, size = size] {
        it.show(pieces::streak(150, 9, 0xFFF6DC), {.at = 0.02,
                                                   .lasts = 0.18,
                                                   .x = {{0, -20 * size}, {0.1, 110 * size}},
                                                   .size = size,
                                                   .alpha = {{0, 1}, {0.1, 1}, {0.18, 0}}});
    });
    // Distances grow with the blow: the strongest throws 14 sparks as far as 152, the weakest 5 as
    // far as 65. The seed differs by variant, so the sparks do not fall alike. They are gone at
    // 0.32, within the shorter scene of 0.34.
    it.burst(pieces::streak(34, 5, tone.lit(0.5)), {.at = 0.02,
                                                    .lasts = 0.3,
                                                    .count = sparks,
                                                    .reach = 105 * size,
                                                    .start = 20 * size,
                                                    .along = true,
                                                    .size = {{0, 1}, {1, 0.3}},
                                                    .seed = static_cast<std::uint64_t>(variant + 1)});
    // One ring for strength 3 and two for strength 4. Below that the count would be zero or less,
    // so the condition has to stay in step with it.
    if (strength >= 3)
        it.rings(pieces::jaggedRing(96, 4, tone.lit(0.5)),
                 {.lasts = over, .count = strength - 2, .apart = 0.07, .from = 0.2, .to = size * 0.95});
    if (strength == 4) {
        // Leans by the same angle as the star behind which it opens out, and fades with the scene.
        it.show(pieces::rays(190, 12, 0xFFE9A0),
                {.turn = tilt, .size = {{0, 0.3}, {0.1, 1}, {over, 1.15}}, .alpha = {{0, 1}, {0.15, 0.8}, {over, 0}}});
        // Starts at 0.05 and lasts 0.45, which fills the half second that only this strength has.
        it.burst(pieces::twinkle(16, 0xFFF6D8),
                 {.at = 0.05, .lasts = 0.45, .count = 9, .reach = 150, .fall = 24, .spin = 120});
    }
}

std::vector<Effect> hits() {
    Effect effect{"hitEffect", {}};
    // Twelve scenes, from hit_1_1 to hit_4_3. The lambdas copy both numbers, since the loop
    // variables are gone by the time a scene is played.
    for (int strength = 1; strength <= 4; ++strength)
        for (int variant = 1; variant <= 3; ++variant)
            effect.scenes.push_back({fmt::format("hit_{}_{}", strength, variant), strength == 4 ? 0.5 : 0.34,
                                     [=](Act& it) { hit(it, strength, variant); }});
    return {effect};
}

// Nobody dies: a good tone frees the echo, and it floats home.
void calmed(Act& it) {
    const Color tone = 0xFFF0B8;
    // Opens to its full width in 0.2 seconds, then narrows as it fades, and is out at 1, just
    // before the scene ends.
    it.show(pieces::beam(120, 260, tone),
            {.wide = {{0, 0.2}, {0.2, 1}, {0.9, 0.3}}, .alpha = {{0, 0}, {0.12, 1}, {0.5, 0.8}, {1, 0}}});
    // Pressed flat to about a third, so the rings look as if they lay on the ground.
    it.rings(pieces::ring(90, 3, tone), {.lasts = 0.8, .count = 3, .apart = 0.14, .flat = 0.34});
    // The same flat rings a little later and higher up, and these rise by 170 while they spread.
    it.rings(pieces::ring(60, 2.5, tone),
             {.at = 0.15, .lasts = 0.8, .count = 3, .apart = 0.14, .y = -40, .from = 0.5, .flat = 0.34, .rise = 170});
    it.burst(pieces::smoke(22, 0xF4F0FA), {.lasts = 0.7,
                                           .count = 9,
                                           .y = -16,
                                           .reach = 96,
                                           .fall = -20,
                                           .flat = 0.4,
                                           .size = {{0, 0.6}, {0.4, 1}, {1, 1.2}},
                                           .alpha = {{0, 0.9}, {1, 0}}});
    // A fall below zero carries the sparkles upwards; the smoke above has a little of it too.
    it.burst(pieces::twinkle(13, tone),
             {.at = 0.1, .lasts = 0.9, .count = 12, .y = -30, .reach = 80, .fall = -150, .flat = 0.5, .spin = 90});
}

// The scene is 1.05 seconds long, and the curves in calmed() are written for that length, not
// taken from it.
std::vector<Effect> falls() {
    return {{"dieEffect", {{"dead_1", 1.05, calmed}}}};
}

std::vector<Effect> criticals() {
    return {{"criticalCharacter",
             {{"show", 0.8, [](Act& it) {
                   const pieces::Words style{
                       .size = 54, .bottom = 0xFFB01E, .line = 0x8A1E14, .rim = 0xFFF0B0, .outer = 0xB4281E};
                   // Lean and fade belong to the frame, so rays and word tilt and vanish as one.
                   // Neither needs to fade by itself.
                   it.within({.y = -8, .turn = -6, .alpha = {{0.62, 1}, {0.8, 0}}}, [&] {
                       // Shown before the word, so that the rays lie behind it.
                       it.show(pieces::rays(120, 12, 0xFFC84A),
                               {.size = {{0, 0.2}, {0.14, 1}, {0.8, 1.1}}, .high = 0.6, .alpha = 0.8});
                       // Whole from its first moment: a skill's slow motion shows no more than that.
                       it.show(pieces::words("会心！", style), {.size = {{0, 0.6}, {0.04, 1.12}, {0.2, 0.9}}});
                   });
               }}}}};
}

// A skill has risen a level in the middle of a fight.
std::vector<Effect> flashes() {
    return {{"flashAnimation",
             {{"start", 1.3, [](Act& it) {
                   const Color tone = 0x9AF0E0;
                   // Its keys run to 1.3, the length of the scene, which is written out again in
                   // the frame below.
                   it.show(pieces::glow(110, tone),
                           {.size = {{0, 0.2}, {0.16, 1.2}, {1.3, 0.9}}, .alpha = {{0, 1}, {0.9, 0.7}, {1.3, 0}}});
                   it.rings(pieces::ring(120, 3.5, tone.lit(0.5)), {.lasts = 0.7, .count = 3});
                   // Over at 0.98, so the sparkles have gone before the word begins to fade at
                   // 1.05.
                   it.burst(pieces::twinkle(16, 0xFFFFFF),
                            {.at = 0.08, .lasts = 0.9, .count = 14, .reach = 150, .fall = 30, .spin = 120});
                   // The frame comes up from 24 below to 6 above, then drifts on slowly to 26
                   // above while it can be read.
                   it.within({.y = {{0, 24}, {0.2, -6}, {1.3, -26}}, .alpha = {{1.05, 1}, {1.3, 0}}}, [&] {
                       // The word pops up 0.08 after its frame has begun to rise, so it appears
                       // already in motion.
                       it.show(
                           pieces::words(
                               "スキルUP！",
                               {.size = 44, .bottom = 0x3AC8B4, .line = 0x145A5A, .rim = 0xF0FFE8, .outer = 0x1A4A6A}),
                           {.at = 0.08, .size = pop()});
                   });
               }}}}};
}

std::vector<Effect> gains() {
    Effect effect{"iconItm_atGain", {}};
    // The three variants last 0.45, 0.5 and 0.55 seconds.
    for (int variant = 1; variant <= 3; ++variant)
        effect.scenes.push_back(
            {fmt::format("gain_{}", variant), 0.4 + variant * 0.05, [=](Act& it) {
                 // The length differs by variant, so glow, ring and sparkles take their end from
                 // the scene.
                 const double over = it.seconds();
                 it.show(pieces::glow(40, colors::lamp),
                         {.size = {{0, 0.3}, {0.1, 1.2}, {over, 0.8}}, .alpha = {{0, 1}, {over, 0}}});
                 it.rings(pieces::ring(38, 2.5, 0xFFF3C8), {.lasts = over});
                 // Five, six or seven sparkles, each variant scattered by its own seed.
                 it.burst(pieces::twinkle(11, 0xFFF6D8), {.lasts = over,
                                                          .count = 4 + variant,
                                                          .reach = 46,
                                                          .fall = 10,
                                                          .spin = 90,
                                                          .seed = static_cast<std::uint64_t>(variant)});
             }});
    return {effect};
}

// A horn, a pillar of light, and there somebody stands.
std::vector<Effect> friends() {
    return {
        {"friendAttack",
         {{"start", 1.2, [](Act& it) {
               const Color tone = 0xC8FFB0;
               // The moment for somebody to appear. The beam is at its widest here, and the outer
               // rings, leaves and sparkles start at the same 0.5, so these times have to move
               // together.
               it.label(0.5, "show");
               it.show(pieces::beam(200, 640, tone), {.wide = {{0, 0}, {0.35, 0.4}, {0.5, 1.2}, {1.2, 0}},
                                                      .alpha = {{0, 0.6}, {0.5, 1}, {0.8, 0.7}, {1.2, 0}}});
               // From 1.2 to 0.1, so these rings draw together. The third starts at 0.29 and ends
               // at 0.79.
               it.rings(pieces::ring(150, 4, tone),
                        {.at = 0.05, .lasts = 0.5, .count = 3, .apart = 0.12, .from = 1.2, .to = 0.1, .flat = 0.34});
               // The answer to the rings before: these open outwards from the moment of the label.
               it.rings(pieces::ring(190, 5, 0xFFF6D0),
                        {.at = 0.5, .lasts = 0.65, .count = 2, .apart = 0.1, .flat = 0.34});
               // Starts at 0.42 to be at its largest at 0.52, so the white covers the spot just as
               // the label passes.
               it.show(pieces::glow(170, colors::white), {.at = 0.42,
                                                          .lasts = 0.5,
                                                          .y = -90,
                                                          .size = {{0, 0.2}, {0.1, 1.2}, {0.5, 0.8}},
                                                          .alpha = {{0, 1}, {0.16, 1}, {0.5, 0}}});
               // Ends at 1.2, together with the scene.
               it.burst(
                   pieces::leaf(24, 0x8AD05A),
                   {.at = 0.5, .lasts = 0.7, .count = 14, .y = -80, .reach = 190, .fall = 60, .spin = 400, .size = 1});
               it.burst(pieces::twinkle(16, 0xFFFFE0),
                        {.at = 0.5, .lasts = 0.6, .count = 12, .y = -90, .reach = 170, .spin = 90, .seed = 4});
           }}}}};
}

} // namespace

Packs hitPacks() {
    // A std::string, because two plain literals could not be joined with a plus.
    const std::string folder = "animation/battle/";
    // Each file is paired with the function that makes its effects; none of them is called here.
    return {{folder + "hitEffect.skel", hits},
            {folder + "dieEffect.skel", falls},
            {folder + "criticalCharacter.skel", criticals},
            {folder + "flashAnimation.skel", flashes},
            {folder + "iconItm_atGain.skel", gains},
            {folder + "friendAttack.skel", friends}};
}

} // namespace sample::effects
