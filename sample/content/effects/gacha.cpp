// The draw: an orb holds a sound that waits for its listener. Touch it, and somebody answers.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <cmath>
#include <numbers>

namespace sample::effects {

namespace {

// The night veil ends at dusk in promises() and begins at dusk in opens(), so the dark does not
// jump from one scene to the next.
constexpr double radius = 92, dusk = 0.68;

// The name goes to the orb's effect, the caption to that of its plate.
struct Orb {
    const char *name, *caption;
    Color tone, deep, metal;
    int bells; // that go round it
};
constexpr Orb plain{"normal", "telop_normal", 0x7AE0C0, 0x1E6A8A, 0xB8C8D0, 4},
    rare{"rare", "telop_rare", 0xFFD86A, 0xA8501E, 0xF0BC4A, 8};

Piece glass(const Orb& orb) {
    // The name of the orb is part of the piece's name, since the two differ in color. The sheet is
    // 202.4 wide for a ball of 184, which leaves room for the ink line.
    return pieces::solid(std::string("orb_") + orb.name, radius * 2.2, radius * 2.2, [=](Canvas& c) {
        const Shape ball = circle({0, 0}, radius);
        // The light sits up and to the left, about 38 from the middle. The farthest point of the
        // rim is then about 130 away, still within the gradient's 138.
        c.fill(ball, Paint::radial({-24, -30}, radius * 1.5,
                                   {{0, colors::white}, {0.3, orb.tone.lit(0.3)}, {0.62, orb.tone}, {1, orb.deep}}));
        c.within(ball, [&] { // the slow wave inside
            // The waves start at y 12, 38 and 64 and all reach down to 120. They overlap, so the
            // faint color grows deeper towards the bottom. They are wider than the ball and need
            // its clip.
            for (int i = 0; i < 3; ++i) {
                const double y = 12 + i * 26;
                c.fill(blob({{-110, y, true},
                             {-50, y - 15},
                             {0, y},
                             {50, y + 15},
                             {110, y, true},
                             {110, 120, true},
                             {-110, 120, true}}),
                       orb.deep.faded(0.26));
                // Follows the same five points as the upper edge of the blob; change both
                // together.
                c.line(thread({{-110, y}, {-50, y - 15}, {0, y}, {50, y + 15}, {110, y}}), Color(0xFFFFFF, 0.6), 2.4);
            }
        });
        c.shade(ball, Color(0xFFFFFF, 0.6), {8, 10}, 14);
        // The turn is about the oval's own middle: -62 + 28 is -34, and -70 + 17 is -53. If the
        // oval moves, this point has to move too.
        c.fill(oval({-62, -70, 56, 34}).turned(-0.5, {-34, -53}), Color(0xFFFFFF, 0.9));
        c.fill(circle({44, 48}, 9), Color(0xFFFFFF, 0.6));
        // Drawn last, so that the line covers the rim where waves and shade are cut off.
        c.line(ball, colors::ink, 4.5);
    });
}

// Bells circle the orb, half of them behind it.
void circling(Act& it, const Orb& orb, bool behind, double period, const Curve& wide = 1) {
    const Piece bell = pieces::bell(34, orb.metal);
    for (int i = 0; i < orb.bells; ++i) {
        // The share of the round by which this bell is ahead: four bells start at 0, 0.25, 0.5 and
        // 0.75.
        const double start = static_cast<double>(i) / orb.bells;
        // The angle in radians. With a period of 2.4, the second of four bells is at half a round
        // after 0.6 seconds, at the far left. A whole period adds one full round, so the repeat
        // has no seam. The values are copied, as start ends with each pass.
        const auto at = [=](double t) { return (t / period + start) * 2 * std::numbers::pi; };
        // The round is an ellipse, 150 to the sides and 44 up and down. A negative sine means the
        // upper, far half, where a bell shrinks to 0.68; in front it grows to 1.12. Each call lays
        // out all bells and hides those on the other half, so it takes two calls, one before the
        // ball is drawn and one after, to show the whole round.
        it.show(bell, {.every = period,
                       .x = Curve([=](double t) { return std::cos(at(t)) * 150 * wide(t); }),
                       .y = Curve([=](double t) { return std::sin(at(t)) * 44 * wide(t) + 6; }),
                       .turn = Curve([=](double t) { return std::cos(at(t)) * 14; }),
                       .size = Curve([=](double t) { return 0.9 + 0.22 * std::sin(at(t)); }),
                       .alpha = Curve([=](double t) { return (std::sin(at(t)) < 0) == behind ? 1.0 : 0.0; })});
    }
}

// Also the length of the waiting scene and the period of what repeats in it, so its end meets its
// beginning.
constexpr double turn = 2.4; // seconds for a way round, and of one call for a touch

void floating(Act& it, const Orb& orb, const Curve& lift, const Curve& size = 1) {
    // The glow breathes between 0.94 and 1.06 of its size.
    it.show(pieces::glow(230, orb.tone), {.every = turn, .size = Curve(1) + wave(0.06, turn), .alpha = 0.8});
    circling(it, orb, true, turn);
    // Has to stay between the two calls of circling(), or the far bells would pass in front of the
    // ball. Lift and size move only the glass; glow and bells keep their place.
    it.within({.y = lift, .size = size}, [&] { it.show(glass(orb), {}); });
    circling(it, orb, false, turn);
}

// One curve for waiting and for calling, so the orb floats alike in both.
const Curve hover = wave(-7, turn);

void waits(Act& it, const Orb& orb) {
    it.within({.every = turn}, [&] { floating(it, orb, hover); });
    // The same numbers and seed as in calls(), so the sparkles keep their pattern when the orb is
    // touched.
    it.drift(pieces::twinkle(15, orb.tone.lit(0.6)),
             {.every = turn, .count = 8, .area = {-130, -50, 260, 140}, .y = -110, .seed = 3});
}

// It rings, and asks to be touched.
void calls(Act& it, const Orb& orb) {
    it.rings(pieces::ring(270, 4, orb.tone.lit(0.5)), {.lasts = 1, .count = 3, .apart = 0.2, .from = 0.34});
    // The ball gives way to 0.92 at the touch, swells to 1.08 and is itself again at 0.4.
    floating(it, orb, hover, {{0, 1}, {0.1, 0.92}, {0.22, 1.08}, {0.4, 1}});
    it.drift(pieces::twinkle(15, orb.tone.lit(0.6)),
             {.every = turn, .count = 8, .area = {-130, -50, 260, 140}, .y = -110, .seed = 3});
}

// The color of this light promises how rare the rarest one will be.
void promises(Act& it, const Orb& orb, int grade) {
    constexpr Color tones[] = {0x8AD0FF, 0xFFD24A, 0xFF8AC8};
    // The grade has to be 1, 2 or 3, as the loop in orbOf() gives it; another would read outside
    // the array.
    const Color tone = tones[grade - 1];
    // The curves below end with the scene by this value, so its length can change in orbOf()
    // alone.
    const double over = it.seconds();
    it.show(pieces::veil(colors::night), {.alpha = {{0, 0}, {0.12, dusk}}}); // so that the light tells
    it.show(pieces::glow(400, tone),
            {.size = {{0, 0.4}, {0.12, 1.1}, {over, 0.9}}, .alpha = {{0, 0}, {0.08, 1}, {over, 0.7}}});
    // The lowest grade has no rays, the second has 16 and the third 24.
    if (grade > 1)
        it.show(pieces::rays(560, grade == 3 ? 24 : 16, tone),
                {.turn = {{0, 0}, {over, 50}}, .size = {{0, 0.2}, {0.2, 1}}, .alpha = 0.9});
    if (grade == 3) // all colors at once
        for (int i = 0; i < 6; ++i) {
            constexpr std::uint32_t rainbow[] = {0xFF6A6A, 0xFFB04A, 0xFFF06A, 0x7AF08A, 0x6AC0FF, 0xC88AFF};
            // Each ring starts 0.04 later and lasts that much less, so all six end with the scene:
            // the last starts at 0.2 and has 0.3 left of the half second.
            it.rings(pieces::ring(420, 12, colors::white),
                     {.at = i * 0.04, .lasts = over - i * 0.04, .from = 0.2, .to = 1.4, .tint = rainbow[i]});
        }
    it.rings(pieces::ring(420, 7, tone.lit(0.4)), {.lasts = over, .count = grade, .apart = 0.1});
    // The size ends at 1.06, and opens() takes up the ball at just that size.
    floating(it, orb, Curve(0) + shake(9, over * 2), {{0, 1}, {0.07, 0.86}, {0.2, 1.14}, {over, 1.06}});
    // Eleven, sixteen or twenty-one streaks, by grade.
    it.burst(pieces::streak(90, 8, tone.lit(0.4)),
             {.lasts = over, .count = 6 + grade * 5, .reach = 380, .start = 90, .along = true});
}

// It gathers every sound around, holds its breath, and opens: souls come out of the light.
void opens(Act& it, const Orb& orb) {
    // The moment the orb breaks. What gathers has to be done by then, and what flies out starts at
    // it. Keys of a piece with its own start count from that start, not from the beginning of the
    // scene.
    constexpr double bursts = 1.5;
    const double over = it.seconds();
    const Color pale = orb.tone.lit(0.5);
    // A third of a second after the burst, while the white flash is still fading.
    it.label(1.83, "drop");
    // Dark from the first moment, without a fade, because promises() has already brought the dark.
    it.show(pieces::veil(colors::night), {.alpha = dusk});
    it.show(pieces::glow(300, orb.tone),
            {.size = {{0, 0.8}, {bursts, 0.5}, {bursts + 0.1, 1.7}, {bursts + 0.6, 1.1}, {over, 1}},
             .alpha = {{0, 0.8}, {bursts, 1}, {bursts + 1, 0.5}, {over, 0.5}}});
    // From 1.1 down to 0.16, so these rings run inwards. The seventh starts at 0.84 and is gone at
    // 1.34, before the burst.
    it.rings(pieces::ring(480, 5, pale), {.lasts = 0.5, .count = 7, .apart = 0.14, .from = 1.1, .to = 0.16});
    for (int i = 0; i < 20; ++i) {
        const double way = 0.4;
        // Each streak comes from 137.5 degrees further round, the golden angle, so the twenty
        // spread evenly without a visible order.
        it.within({.turn = i * 137.5}, [&] {
            // It moves inwards along the turned axis, from 460 to 80, and is itself turned by 180
            // to face that way. The last one sets out at 0.95 and arrives at 1.35.
            it.show(pieces::streak(80, 7, pale), {.at = i * 0.05,
                                                  .lasts = way,
                                                  .x = {{0, 460}, {way, 80}},
                                                  .turn = 180,
                                                  .alpha = {{0, 0}, {0.1, 1}, {way, 0.6}}});
        });
    }
    // Ball and bells stay 0.03 beyond the burst, until the white flash is already rising over
    // them.
    it.within({.lasts = bursts + 0.03}, [&] {
        // A round takes 0.6 seconds here, four times as fast as while waiting.
        circling(it, orb, true, 0.6, {{0, 1}, {bursts, 0.6}});
        // The first curve scales the tremble: none at the start, 4 to each side at 1.2 and 8 at
        // the burst. The size shrinks to 0.82, then leaps to 1.2 in the last tenth of a second.
        it.within({.x = Curve{{0, 0}, {1.2, 1}, {bursts, 2}} * wave(4, 0.09),
                   .y = {{0, 0}, {1.2, -24}, {bursts, -30}},
                   .size = {{0, 1.06}, {1.1, 0.9}, {1.4, 0.82}, {bursts, 1.2}}},
                  [&] {
                      it.show(glass(orb), {});
                      // Wider than the ball and fully bright at the burst, so the glass goes out
                      // in white.
                      it.show(pieces::glow(radius * 1.3, colors::white), {.alpha = {{0, 0}, {1, 0.3}, {bursts, 1}}});
                  });
        circling(it, orb, false, 0.6, {{0, 1}, {bursts, 0.6}});
    });
    it.show(pieces::veil(colors::white), {.at = bursts, .lasts = 0.45, .alpha = {{0, 0}, {0.05, 1}, {0.45, 0}}});
    // These keys count from the burst, hence over - bursts: 5.5 of the 7 seconds.
    it.show(pieces::rays(640, 20, orb.tone), {.at = bursts,
                                              .turn = {{0, 0}, {over - bursts, 80}},
                                              .size = {{0, 0.3}, {0.25, 1.1}, {1, 1}},
                                              .alpha = {{0, 1}, {1, 0.5}}});
    it.show(pieces::beam(250, 560, pale),
            {.at = bursts, .y = 40, .wide = {{0, 0.2}, {0.2, 1.3}, {0.5, 1}}, .alpha = {{0, 0.9}, {0.6, 0.45}}});
    // Starts at the rim of the ball, not in its middle, as if the glass itself broke.
    it.burst(
        pieces::shard(46, orb.tone.lit(0.3)),
        {.at = bursts, .lasts = 1, .count = 22, .reach = 520, .start = radius, .fall = 240, .spin = 600, .size = 1});
    // As many as circled the orb, whose round ends at this moment.
    it.burst(pieces::bell(40, orb.metal), {.at = bursts,
                                           .lasts = 1.2,
                                           .count = orb.bells,
                                           .reach = 520,
                                           .start = radius,
                                           .fall = 360,
                                           .spin = 500,
                                           .size = 1});
    it.rings(pieces::ring(520, 8, pale), {.at = bursts, .lasts = 0.9, .count = 4, .apart = 0.13});
    // In 7 seconds the rings start at 2.1, 2.7 and so on up to 5.7. The bound leaves each its full
    // 1.2 seconds, so the last is done at 6.9.
    for (double at = 2.1; at < over - 1.2; at += 0.6) // the last tone stays for as long as somebody may come
        it.rings(pieces::ring(300, 4, pale), {.at = at, .lasts = 1.2, .from = 0.2});
    it.burst(pieces::twinkle(18, 0xFFFFFF),
             {.at = bursts, .lasts = 2, .count = 24, .reach = 460, .fall = 60, .spin = 200});
}

Effect orbOf(const Orb& orb) {
    // The lambdas copy the orb, so the effect does not depend on the reference given here.
    Effect effect{orb.name, {{"start", turn, [=](Act& it) { waits(it, orb); }}, {"tap", turn / 2, [=](Act& it) {
                                                                                     calls(it, orb);
                                                                                 }}}};
    // The number at the end of the scene's name is the grade that promises() gets.
    for (int grade = 1; grade <= 3; ++grade)
        effect.scenes.push_back({"flash_" + std::to_string(grade), 0.5, [=](Act& it) { promises(it, orb, grade); }});
    effect.scenes.push_back({"drop", 7, [=](Act& it) { opens(it, orb); }});
    return effect;
}

// The game writes on it.
Effect plate(const Orb& orb) {
    // Made once, outside the scene, and copied into it.
    const Piece board = pieces::solid(std::string("plate_") + orb.name, 620, 110, [=](Canvas& c) {
        ribbon(c, {-290, -36, 580, 58}, orb.deep, 46);
        // The bells are 30 wide, so taking off 15 puts their middles at -214 and 214.
        for (const double side : {-1.0, 1.0}) handBell(c, {side * 214 - 15, -25, 30, 36}, orb.metal, 2);
    });
    return {orb.caption, {{"tap", 1, [=](Act& it) {
                               it.show(pieces::glow(320, orb.tone.faded(0.8)),
                                       {.y = -12, .high = 0.3, .alpha = {{0, 0.4}, {0.2, 1}, {1, 0.4}}});
                               // Begins and ends at 1, so a tap leaves the board as it was.
                               it.show(board, {.y = -10, .size = {{0, 1}, {0.12, 1.05}, {0.4, 1}}});
                           }}}};
}

// A soul leaps out of the light.
Effect spout(const char* name, const Color& tone, int grade) {
    // The grade sets the splendor: 12, 16 or 20 rays of size 220, 290 or 360, and 11, 16 or 21
    // sparkles. The last keys of the curves are the scene's 0.7 seconds written out, so they have
    // to change with it.
    return {name,
            {{"spout", 0.7, [=](Act& it) {
                  it.show(pieces::glow(190, tone),
                          {.size = {{0, 0.3}, {0.1, 1.1}, {0.7, 0.8}}, .alpha = {{0, 1}, {0.3, 0.8}, {0.7, 0}}});
                  it.show(pieces::rays(150.0 + grade * 70, 8 + grade * 4, tone),
                          {.turn = {{0, 0}, {0.7, 50}},
                           .size = {{0, 0.2}, {0.14, 1}, {0.7, 1.15}},
                           .alpha = {{0, 1}, {0.35, 0.8}, {0.7, 0}}});
                  it.rings(pieces::ring(170, 4, tone.lit(0.5)), {.lasts = 0.6, .count = grade, .apart = 0.08});
                  it.burst(pieces::twinkle(15, tone.lit(0.6)),
                           {.lasts = 0.7, .count = 6 + grade * 5, .reach = 150.0 + grade * 40, .fall = 20, .spin = 90});
              }}}};
}

std::vector<Effect> draws() {
    return {orbOf(plain),
            orbOf(rare),
            plate(plain),
            plate(rare),
            spout("atSpout_blue", 0x6AC0FF, 1),
            spout("atSpout_silver", 0xD8E8FF, 2),
            spout("atSpout_gold", 0xFFD04A, 3)};
}

} // namespace

// Hands over the function itself; the effects are not built until somebody calls it.
Packs gachaPacks() {
    return {{"animation/gacha/gachaAnimation.skel", draws}};
}

} // namespace sample::effects
