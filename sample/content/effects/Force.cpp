/*
 * Plays the stages of a skill into an Act: light gathering in the caster, a breath, a shot on its
 * way, its arrival and the outburst at a target. Each function takes its tone from the Force and
 * its length from it.seconds(), and adds its parts to the act in turn. They keep no state and do
 * not call one another; three of them share glowAndFade. Heights are negative upwards, and angles
 * are in degrees.
 */
#include "sample/content/effects/Force.h"

namespace sample::effects {

namespace {

constexpr double body = -84; // the middle of somebody, from their feet

void glowAndFade(Act& it, const Piece& light, double at, double lasts, double y, double size) {
    it.show(light, {.at = at,
                    .lasts = lasts,
                    .y = y,
                    .size = {{0, size * 0.3}, {lasts * 0.25, size}, {lasts, size * 0.8}},
                    .alpha = {{0, 1}, {lasts * 0.4, 0.9}, {lasts, 0}}});
}

} // namespace

void explode(Act& it, const Force& force) {
    const double over = it.seconds();
    const double heart = -56; // low, since a shot sets it off in the middle of the body, not at the feet
    const Color pale = force.tone.lit(0.5);
    glowAndFade(it, pieces::glow(130, force.tone.faded(force.harms ? 1 : 0.2)), 0, over, heart, 1);
    if (force.harms) {
        it.rings(pieces::jaggedRing(110, 4, pale), {.lasts = over * 0.8, .y = heart, .from = 0.2});
        it.burst(pieces::streak(46, 6, pale),
                 {.lasts = over * 0.7, .count = 9, .y = heart, .reach = 130, .start = 20, .along = true});
        glowAndFade(it, pieces::glow(60, colors::white), 0, 0.2, heart, 1);
    } else { // faint: the light of a whole party adds up, and must leave it its colours
        it.show(pieces::beam(130, 240, force.tone),
                {.wide = {{0, 0.3}, {0.2, 1}, {over, 0.7}}, .alpha = {{0, 0}, {0.15, 0.25}, {over, 0}}});
        it.rings(pieces::ring(80, 3, pale),
                 {.lasts = over * 0.75, .count = 3, .apart = over * 0.1, .from = 0.5, .flat = 0.34, .rise = 170});
        // Starts 0.1 s late and lasts that much less, so that it ends with the act; the things
        // below do the same with 0.03. The act must therefore be longer than 0.1 s.
        it.burst(
            pieces::twinkle(13, pale),
            {.at = 0.1, .lasts = over - 0.1, .count = 8, .y = -30, .reach = 74, .fall = -130, .flat = 0.4, .spin = 90});
    }
    it.burst(force.thing, {.at = 0.03,
                           .lasts = over - 0.03,
                           .count = force.harms ? 11 : 7,
                           .y = force.harms ? heart : -30.0,
                           .reach = force.harms ? 140.0 : 100.0,
                           .start = force.harms ? 0.0 : 56.0,
                           .fall = force.fall,
                           .flat = force.harms ? 0.8 : 0.4,
                           .spin = force.spin,
                           .size = {{0, 0.6}, {0.2, 1}, {1, 0.5}}});
}

// A stream made of loops: the pieces start one after another and repeat, and the alpha round the
// whole group opens it in 0.08 s and closes it in the last 0.35 s. The act must last more than
// 0.43 s, or those keys are no longer in rising order.
void emit(Act& it, const Force& force) {
    const double over = it.seconds(), blows = over - 0.35;
    const Color pale = force.tone.lit(0.45);
    it.within({.alpha = {{0, 0}, {0.08, 1}, {blows, 1}, {over, 0}}}, [&] {
        const Piece puff = pieces::glow(100, force.tone), core = pieces::glow(70, pale),
                    line = pieces::streak(190, 14, pale);
        constexpr double way = 0.5, far = 820;
        const auto cone = [&](const Piece& piece, int count, double seconds, double wide, double from, double to,
                              std::optional<double> turn, double strength = 1) {
            for (int i = 0; i < count; ++i) {
                // Stepping by 7 scatters neighbours in time across the cone, yet uses each place
                // once, as long as count is more than 1 and no multiple of 7. With count 10 and
                // wide 70, the first piece ends at -70, the second at about 39, and the eighth at
                // 70.
                const double side = ((i * 7 % count) / (count - 1.0) - 0.5) * 2 * wide;
                // The starts are spread evenly over one flight and each piece repeats after it, so
                // the stream has no gaps. The lean of 0.06 degrees per unit roughly follows the
                // path: a side of 190 gives 11.4 degrees, where the way to 820 climbs by about 13.
                it.show(piece, {.at = seconds * i / count,
                                .every = seconds,
                                .x = {{0, 0}, {seconds, far}},
                                .y = {{0, 0}, {seconds, side}},
                                .turn = turn ? Curve{{0, side * 0.06}, {seconds, side * 0.06 + *turn}} : Curve(0),
                                .size = {{0, from}, {seconds, to}},
                                .alpha = {{0, strength}, {seconds * 0.7, strength * 0.8}, {seconds, 0}}});
            }
        };
        // What is round stays upright: it looks the same, and is drawn several times faster.
        cone(puff, 20, way, 170, 0.35, 2.6, std::nullopt, 0.6);
        cone(core, 10, way * 0.8, 70, 0.4, 1.7, std::nullopt, 0.4);
        // A turn of 0 differs from none: the streaks do not spin, but still lean along their way.
        cone(line, 9, way * 0.7, 190, 0.7, 1.3, 0);
        cone(force.thing, 18, way * 1.2, 230, 0.4, 1.8, force.spin * 2);
        for (int i = 0; i < 4; ++i) // the tone that carries it all
            it.show(pieces::ring(120, 5, pale), {.at = way * i / 4,
                                                 .every = way,
                                                 .x = {{0, 20}, {way, far}},
                                                 .size = {{0, 0.2}, {way, 2.1}},
                                                 .wide = 0.36,
                                                 .alpha = {{0, 1}, {way * 0.8, 0.8}, {way, 0}}});
        // Two waves of 0.1 s fit into each round of 0.2 s, so the size does not jump when it
        // repeats.
        it.show(pieces::glow(80, colors::white), {.every = 0.2, .size = Curve(1) + wave(0.2, 0.1)});
    });
}

// All motion here has the length of the act as its period, so that the end of one round meets the
// start of the next. The twinkles start a third of a period apart and fall back to the left,
// behind a shot that flies to the right.
void fly(Act& it, const Force& force, double size) {
    const double period = it.seconds();
    it.show(pieces::glow(46 * size, force.tone), {.size = Curve(1) + wave(0.12, period)});
    it.show(pieces::streak(170 * size, 18 * size, force.tone.lit(0.3)), {.x = 10});
    for (int i = 0; i < 3; ++i)
        it.show(pieces::twinkle(12 * size, force.tone.lit(0.6)), {.at = period * i / 3,
                                                                  .every = period,
                                                                  .x = {{0, -20}, {period, -150 * size}},
                                                                  .y = (i - 1) * 11 * size,
                                                                  .alpha = {{0, 1}, {period, 0}}});
    it.show(force.thing, {.size = size});
}

void strike(Act& it, const Force& force, double size) {
    const double over = it.seconds();
    const Color pale = force.tone.lit(0.5);
    // Everything here lies round the act's own origin, with no height added, unlike explode() and
    // charge(), which measure up from the feet.
    glowAndFade(it, pieces::glow(80 * size, force.tone), 0, over, 0, 1);
    it.rings(pieces::jaggedRing(70 * size, 3, pale), {.lasts = over, .from = 0.2});
    it.burst(force.thing, {.lasts = over,
                           .count = 5,
                           .reach = 90 * size,
                           .fall = force.fall,
                           .spin = force.spin,
                           .size = {{0, 0.8 * size}, {1, 0.3}}});
    it.burst(pieces::twinkle(11, pale), {.lasts = over, .count = 6, .reach = 80 * size, .seed = 3});
}

// Called for two separate acts: without ends the light gathers, with ends it flares up once and is
// gone.
void charge(Act& it, const Force& force, bool ends) {
    const double over = it.seconds();
    const Color pale = force.tone.lit(0.5);
    if (ends) {
        glowAndFade(it, pieces::glow(110, pale), 0, over, body, 1.2);
        it.rings(pieces::ring(120, 4, pale), {.lasts = over, .y = body, .from = 0.4});
        return;
    }
    it.show(pieces::glow(110, force.tone), {.y = body, .size = {{0, 0.3}, {over, 1}}, .alpha = {{0, 0}, {over, 0.75}}});
    for (int i = 0; i < 14; ++i) {
        // Steps of 137.5 degrees, the golden angle, let successive streaks come from far apart,
        // and none of the 14 shares a direction. The last starts at 13/14 of the time left, so all
        // arrive before the act is over: in 1.8 s they start 0.1 s apart, the last at 1.3. The act
        // must not be shorter than 0.4 s.
        const double way = 0.4, turn = i * 137.5, late = (over - way) * i / 14;
        // The group carries the direction, so each streak only has to run inwards along x.
        it.within({.y = body, .turn = turn}, [&] {
            // A streak has its head at the right and its tail to the left; it moves to the left
            // here, and the half turn puts the head in front.
            it.show(pieces::streak(44, 5, pale), {.at = late,
                                                  .lasts = way,
                                                  .x = {{0, 170}, {way, 10}},
                                                  .turn = 180,
                                                  .size = {{0, 1.2}, {way, 0.4}},
                                                  .alpha = {{0, 0}, {way * 0.4, 1}, {way, 0.4}}});
        });
    }
}

} // namespace sample::effects
