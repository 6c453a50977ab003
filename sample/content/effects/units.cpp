// Somebody new arrives, grows, changes or binds themselves.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace sample::effects {

namespace {

constexpr double pi = std::numbers::pi;
constexpr double feet = 176; // below the centre, of the one who is shown

// --- Somebody new; each grade adds to the one below

struct Grade {
    // deep paints the night and edges the letters, tone is the main light, and second serves the
    // rings, sparks and stars.
    Color deep, tone, second;
    const char* words;
};
// Ordered by rarity and read as grades[rarity - 1], without a check: a rarity has to lie between 1
// and 6, as in the loop of unitPacks().
constexpr Grade grades[] = {
    {0x1A2A3E, 0x9AC0D8, 0xDCEBF2, "新しい仲間！"}, {0x143A36, 0x8AE0A0, 0xE0FFD8, "新しい仲間！"},
    {0x1A2A6A, 0x9AC8FF, 0xFFFFFF, "頼れる仲間！"}, {0x5A3010, 0xFFCF5A, 0xFFF6C8, "すごい仲間！"},
    {0x5A1228, 0xFF8A5A, 0xFFE08A, "伝説の仲間！"}, {0x24105A, 0xC88AFF, 0x8AF0FF, "奇跡の仲間！"},
};
// The colours of the highest grade, and of the rings in a great success. The loop there counts to
// 6, so the list must not get shorter.
constexpr std::uint32_t rainbow[] = {0xFF7A7A, 0xFFB85A, 0xFFF07A, 0x8AF09A, 0x7AC8FF, 0xD09AFF};

void arrives(Act& it, int rarity) {
    const Grade& grade = grades[rarity - 1];
    const double period = it.seconds();
    // The name carries the rarity because the colours in the drawing depend on it: two different
    // pictures should not share one name.
    it.show(pieces::solid(
                fmt::format("night_{}", rarity), 1180, 660,
                [=](Canvas& c) {
                    c.fill(box({-590, -330, 1180, 660}), Paint::radial({0, 20}, 640,
                                                                       {{0, grade.deep.mixed(grade.tone, 0.45)},
                                                                        {0.5, grade.deep},
                                                                        {1, grade.deep.dim(0.75)}}));
                },
                0.12),
            {});
    // Sixteen rays stand 22.5 degrees apart, so a turn of 90 moves them on by four whole places
    // and the loop closes without a jump. Their strength grows from 0.48 to 0.88 with the rarity.
    it.show(pieces::rays(640, 16, grade.tone.faded(0.4 + rarity * 0.08)), {.y = 20, .turn = {{0, 0}, {period, 90}}});
    // A second wheel turns against the first. Its twelve rays are 30 degrees apart, and 120 is
    // again a whole number of places.
    if (rarity >= 4)
        it.show(pieces::rays(400, 12, grade.second.faded(0.5)), {.y = 20, .turn = {{0, 0}, {period, -120}}});
    it.show(pieces::glow(330, grade.tone), {.y = 20, .size = Curve(1) + wave(0.05, period / 2), .alpha = 0.75});
    // The frame is the point of suspension and the bell hangs 96 below it, so it swings rather
    // than spins. Multiplying the wave by side makes the two swing as mirror images.
    if (rarity >= 5) // great bells swing on both sides
        for (const double side : {-1.0, 1.0})
            it.within({.x = side * 410, .y = -260, .turn = wave(side * 13, period / 2)},
                      [&] { it.show(pieces::bell(190, rarity == 6 ? Color(0xE0C8FF) : Color(0xF0BC4A)), {.y = 96}); });
    const int rings = rarity < 4 ? 2 : 3;
    // The starts are spread evenly over the period: 0 and 3 seconds for two rings, 0, 2 and 4 for
    // three. Each lives 4.2 seconds, longer than the gap, so there is no moment without one. At
    // grade 6 the ring is white and takes its colour from the tint.
    for (int i = 0; i < rings; ++i)
        it.rings(pieces::ring(330, 5, rarity == 6 ? colors::white : grade.second),
                 {.at = period * i / rings,
                  .lasts = period * 0.7,
                  .every = period,
                  .y = 20,
                  .from = 0.15,
                  .tint = rarity == 6 ? rainbow[i % 6] : 0xFFFFFF});
    // The ground they stand on
    it.show(pieces::glow(260, grade.tone), {.y = feet, .high = 0.26});
    // Each ring lives a whole period and they start a third of it apart, so three are under way at
    // different heights. They climb by 64 at grade 1 and by 184 at grade 6.
    for (int i = 0; i < 3; ++i)
        it.rings(pieces::ring(230, 4, grade.second), {.at = period * i / 3,
                                                      .lasts = period,
                                                      .every = period,
                                                      .y = feet,
                                                      .from = 1,
                                                      .to = 0.8,
                                                      .flat = 0.24,
                                                      .rise = 40.0 + rarity * 24});
    it.drift(pieces::twinkle(13 + rarity, grade.second),
             {.every = period, .count = 8 + rarity * 4, .area = {-480, 0, 960, 290}, .y = -260, .sway = 16, .seed = 6});
    // The petals start in a field from -420 to -160, mostly above the screen, and fall 560. Grades
    // below the highest get a list with white alone, which leaves them the colour they were made
    // with.
    if (rarity >= 3)
        it.drift(pieces::petal(22, grade.second),
                 {.every = period,
                  .count = rarity * 4,
                  .area = {-560, -420, 1120, 260},
                  .x = 60,
                  .y = 560,
                  .sway = 30,
                  .spin = 500,
                  .seed = 8,
                  .tints = rarity == 6 ? std::vector<std::uint32_t>(std::begin(rainbow), std::end(rainbow))
                                       : std::vector<std::uint32_t>{0xFFFFFF}});
}

void welcomes(Act& it, int rarity) {
    const Grade& grade = grades[rarity - 1];
    // The flash hides the change to the new picture; it is only half as strong for the two lowest
    // grades.
    it.show(pieces::veil(colors::white), {.lasts = 0.4, .alpha = {{0, rarity >= 3 ? 1.0 : 0.5}, {0.4, 0}}});
    // Grade 4 mixes much more of the orange into the lower part of its letters than the others do,
    // 0.6 instead of 0.1. The size goes from 58 to 68.
    pieces::Words style{.size = 56.0 + rarity * 2,
                        .bottom = grade.tone.mixed(0xFFA21E, rarity == 4 ? 0.6 : 0.1),
                        .line = grade.deep,
                        .rim = grade.second,
                        .outer = grade.deep.mixed(grade.tone, 0.2)};
    // Below the feet: whoever arrives stands before these letters, and some are as tall as the screen.
    pieces::spell(it, grade.words, style, {.at = 0.2, .apart = 0.07, .y = 274});
    // A star for each grade, with a tone of its own
    const Piece star = pieces::picture("gradeStar", icons::star, 50);
    // The row is centred whatever its length: four stars stand at -90, -30, 30 and 90. They come
    // 0.16 apart, the sixth at 1.5, and their height of 207 lies between the feet at 176 and the
    // words at 274.
    for (int i = 0; i < rarity; ++i) {
        const double at = 0.7 + i * 0.16, x = (i - (rarity - 1) / 2.0) * 60, y = 207;
        it.show(pieces::glow(60, grade.second),
                {.at = at, .x = x, .y = y, .size = {{0, 0.2}, {0.12, 1.4}, {0.5, 0.9}}, .alpha = {{0, 1}, {0.5, 0.6}}});
        it.rings(pieces::ring(80, 3, grade.second), {.at = at, .lasts = 0.5, .x = x, .y = y});
        // Each star is stamped on: it comes in at 2.4 times its size, is pressed to 0.85 and
        // springs back to 1, all counted from its own start.
        it.show(star, {.at = at,
                       .x = x,
                       .y = y,
                       .turn = {{0, -150}, {0.3, 0}},
                       .size = {{0, 2.4}, {0.14, 0.85}, {0.26, 1}},
                       .alpha = {{0, 0}, {0.08, 1}}});
    }
    it.burst(pieces::twinkle(20, grade.second), {.at = 0.2,
                                                 .lasts = 1.2,
                                                 .count = 8 + rarity * 5,
                                                 .y = 240,
                                                 .reach = 520,
                                                 .fall = 80,
                                                 .flat = 0.5,
                                                 .spin = 120});
}

// --- Circles on the ground in which units are changed

struct Rite {
    // corners sets both the figure drawn in the circle and the number of lights that wander round
    // it.
    Color tone, second;
    int corners;
    double kindles = 0.35; // seconds until the light of a material is full
};
// The first two keep the default for kindles; binding alone takes 0.85.
const Rite forging{0xFFA03A, 0xFFE9A0, 5}, evolving{0x7AF0D8, 0xF0FFF0, 4}, binding{0xC08AFF, 0xFFE0FF, 5, 0.85};

void circles(Act& it, const char* name, const Rite& rite) {
    // Everything on the ground is laid out as seen from above and then pressed to this share of
    // its height, so all parts must use the same value to lie in one plane.
    constexpr double flat = 0.34, ground = 128;
    const double period = it.seconds();
    // The plate is drawn round, in true proportions; only showing it with .high = flat lays it
    // down. Its name holds that of the rite, since tone and corners differ.
    const Piece plate = {
        fmt::format("rite_{}", name),
        660,
        660,
        [=](Canvas& c) {
            // Each line is drawn twice, first faint and 2.6 times as wide, then bright and narrow,
            // which makes it glow. The outermost reaches about 318 and stays inside the 330 of the
            // plate.
            for (const auto& [r, w] : {std::pair{310.0, 6.0}, {286.0, 2.5}, {180.0, 4.0}, {120.0, 2.5}})
                c.line(circle({0, 0}, r), rite.tone.faded(0.4), w * 2.6),
                    c.line(circle({0, 0}, r), rite.tone.lit(0.3), w);
            std::vector<Point> corners;
            for (int i = 0; i < rite.corners; ++i) {
                // With five corners each step skips one, 144 degrees at a time, so a single closed
                // line makes a five-pointed star. Four corners are taken in order, 90 degrees
                // apart, and make a square standing on its tip.
                const double a = 2 * pi * i * (rite.corners == 5 ? 2 : 1) / rite.corners + pi / 2;
                corners.push_back({std::cos(a) * 286, std::sin(a) * 286});
            }
            c.line(polygon(corners), rite.tone.faded(0.5), 8), c.line(polygon(corners), rite.tone.lit(0.3), 3);
            // turned() counts in radians, and 24 steps of pi / 12 close the circle; .turn in a
            // show is in degrees. The marks lie between the rings of 286 and 310.
            for (int i = 0; i < 24; ++i) c.fill(bell({-7, -309, 14, 20}).turned(i * pi / 12), rite.second);
        },
        true,
        0.6};
    it.show(pieces::glow(380, rite.tone), {.y = ground, .high = flat, .alpha = Curve(0.4) + wave(0.12, period / 2)});
    // Dim and in its own tone, so that the white lights of the materials stand out.
    it.show(plate, {.y = ground, .high = flat, .alpha = 0.62});
    // Three rings a third of the period apart, each alive for all of it, so the rising never
    // pauses.
    for (int i = 0; i < 3; ++i)
        it.rings(pieces::ring(300, 3, rite.tone), {.at = period * i / 3,
                                                   .lasts = period,
                                                   .every = period,
                                                   .y = ground,
                                                   .from = 0.94,
                                                   .to = 1.04,
                                                   .flat = flat,
                                                   .rise = 150,
                                                   .alpha = 0.6});
    for (int i = 0; i < rite.corners; ++i) { // lights that move on by one place each time round
        // After one period light i stands where light i + 1 began, so the loop has no seam
        // although no light goes all the way round: with five, each covers 72 degrees. Everything
        // is captured by value, because the curves outlive this turn of the loop.
        const auto at = [=, count = rite.corners](double t) { return (i + t / period) / count * 2 * pi; };
        // The path is a circle of 236, pressed flat. The size follows the same sine as the height:
        // 1.15 at the near, lower side and 0.65 at the far one, which gives depth.
        it.show(pieces::glow(22, rite.tone.lit(0.4)),
                {.every = period,
                 .x = Curve([=](double t) { return std::cos(at(t)) * 236; }),
                 .y = Curve([=](double t) { return ground + std::sin(at(t)) * 236 * flat - 10; }),
                 .size = Curve([=](double t) { return 0.9 + 0.25 * std::sin(at(t)); })});
    }
    it.drift(pieces::twinkle(14, rite.second),
             {.every = period, .count = 16, .area = {-300, 70, 600, 120}, .y = -230, .sway = 10, .seed = 4});
}

// What a material turns into; the game moves it from its 30th frame to the 34th.
void sourceLight(Act& it, const Rite& rite, bool ends) {
    // The lengths differ, 4/3 seconds for "start" and 0.3 for "end", and the last keys follow
    // them.
    const double over = it.seconds();
    if (ends) {
        // Opens at size 1 and full strength, which is where the glow of the first part stops, then
        // swells and vanishes.
        it.show(pieces::glow(80, rite.tone), {.size = {{0, 1}, {over, 2.4}}, .alpha = {{0, 1}, {over, 0}}});
        it.rings(pieces::ring(110, 4, rite.second), {.lasts = over, .from = 0.3});
        return;
    }
    // The rings shrink from 1.2 to 0.2: light is gathered in before it kindles.
    it.rings(pieces::ring(90, 3, rite.second), {.lasts = 0.45, .count = 3, .apart = 0.15, .from = 1.2, .to = 0.2});
    // The keys must stay in rising order, so kindles has to be less than 0.9. For 0.35 they are
    // 0.245, 0.35 and 0.9, for 0.85 they are 0.595, 0.85 and 0.9. The dip to 0.7 comes at one
    // second, and it is back at 1 when the part ends.
    it.show(pieces::glow(80, rite.tone),
            {.size = {{0, 0.3}, {rite.kindles * 0.7, 0.5}, {rite.kindles, 1}, {0.9, 1.1}, {1.0, 0.7}, {1.33, 1}}});
    it.show(pieces::twinkle(46, rite.second),
            {.turn = {{0, 0}, {over, 240}},
             .size = {{0, 0}, {rite.kindles * 0.7, 0.35}, {rite.kindles, 1}, {0.9, 1.2}, {over, 1}}});
    // The white core stays at 0.2 to 0.3 for most of the kindling and brightens only in its last
    // third, so a slow rite does not cover the face too early.
    it.show(pieces::glow(30, colors::white),
            {.size = Curve(1) + wave(0.15, 0.2), .alpha = {{0, 0.2}, {rite.kindles * 0.7, 0.3}, {rite.kindles, 1}}});
    it.drift(pieces::twinkle(11, rite.second),
             {.every = over / 2, .count = 7, .area = {-30, -20, 60, 40}, .y = -50, .seed = 2});
}

void successLight(Act& it, const Rite& rite, bool great) {
    const double over = it.seconds();
    // The same height as the ground in circles(), so the beams rise out of the middle of the
    // plate.
    constexpr double ground = 128;
    it.show(pieces::beam(great ? 520 : 360, 640, rite.tone),
            {.y = ground, .wide = {{0, 0.1}, {0.2, 1}, {over, 1.5}}, .alpha = {{0, 0.5}, {0.15, 1}}});
    // Painted over the coloured beam and narrower than it, so a coloured rim remains on both
    // sides. It opens a little later, at 0.3 instead of 0.2.
    it.show(pieces::beam(160, 640, colors::white),
            {.y = ground, .wide = {{0, 0.1}, {0.3, 1}, {over, 2}}, .alpha = {{0, 0.4}, {0.25, 1}}});
    it.rings(pieces::ring(420, 6, rite.second),
             {.lasts = 0.6, .count = great ? 5 : 3, .apart = 0.09, .y = 48, .flat = 0.8});
    // along lays the streaks in the direction they fly. They begin 40 from the middle, so they do
    // not pile up in one spot.
    it.burst(pieces::streak(90, 8, rite.second),
             {.lasts = 0.7, .count = great ? 28 : 16, .y = 48, .reach = 460, .start = 40, .along = true});
    it.burst(pieces::twinkle(20, rite.second),
             {.at = 0.05, .lasts = 0.8, .count = 16, .y = 48, .reach = 380, .spin = 120, .seed = 5});
    // What follows is added only for a great success; everything above is common to both.
    if (!great) return;
    it.show(pieces::rays(620, 24, rite.second),
            {.y = 48, .turn = {{0, 0}, {over, 60}}, .size = {{0, 0.2}, {0.2, 1}}, .alpha = 0.9});
    // One white ring for each colour of the rainbow, 0.05 apart, so they spread as a band of
    // colours. The last is over at 0.85.
    for (int i = 0; i < 6; ++i)
        it.rings(pieces::ring(460, 12, colors::white),
                 {.at = i * 0.05, .lasts = 0.6, .y = 48, .to = 1.3, .tint = rainbow[i]});
}

// Up to four of these lie over one another. They keep to the ground and the air round the unit: a beast rises behind
// it.
void sealed(Act& it) {
    constexpr double ground = 72;
    // Takes over from sourceLight, which ends at size 1 and full strength for the same rite.
    it.show(pieces::glow(80, binding.tone), {.lasts = 0.3, .size = {{0, 1}, {0.3, 2.4}}, .alpha = {{0, 1}, {0.3, 0}}});
    it.rings(pieces::ring(420, 6, binding.tone),
             {.lasts = 0.6, .count = 3, .apart = 0.18, .y = ground + 24, .flat = 0.2, .alpha = 0.6});
    // Three beams on each side at 150, 234 and 318 leave the middle free for the unit. The outer
    // ones start later and stand higher. They stop at an alpha of 0.42, since several of these
    // effects may lie over one another.
    for (const double side : {-1.0, 1.0})
        for (int i = 0; i < 3; ++i)
            it.show(pieces::beam(70, 420, binding.tone), {.at = 0.1 * i,
                                                          .x = side * (150 + i * 84),
                                                          .y = ground + 30 - i * 14,
                                                          .high = {{0, 0.1}, {0.3, 1}},
                                                          .alpha = {{0, 0}, {0.2, 0.42}}});
    // The angles from 170 to 370 cover the upper half and ten degrees more on each side, and a
    // start of 90 keeps the sparks off the unit.
    it.burst(pieces::glow(22, binding.tone),
             {.lasts = 0.9, .count = 18, .reach = 420, .from = 170, .to = 370, .start = 90, .seed = 5});
}

// --- Over the bars of the result; each of them begins up here at the left

void gained(Act& it, const Color& tone) {
    // The middle of the band, measured from the origin at the left end of the bar: being 400 wide,
    // it covers 39 to 439.
    constexpr double x = 239, y = 34;
    // Dark, and not a light: the board is pale, and white words rise from it.
    const Piece band = pieces::solid("band_" + pieces::code(tone), 400, 60, [=](Canvas& c) {
        // Full colour between 0.22 and 0.78 of the width, which is -112 to 112, and fading to
        // nothing at both ends, so the band has no hard edge on the board.
        const auto across = [](const Color& color) {
            return Paint::linear({-200, 0}, {200, 0},
                                 {{0, color.faded(0)}, {0.22, color}, {0.78, color}, {1, color.faded(0)}});
        };
        c.fill(box({-200, -26, 400, 52}), across(tone.dim(0.55).faded(0.94)));
        // Each edge is 3 thick and lies inside the band, whose halves are 26 high: the lower one
        // goes from 23 to 26.
        for (const double edge : {-26.0, 23.0}) c.fill(box({-200, edge, 400, 3}), across(tone));
    });
    it.show(
        band,
        {.x = x, .y = {{0, y}, {0.7, y - 18}}, .high = {{0, 0.2}, {0.1, 1}}, .alpha = {{0, 1}, {0.4, 1}, {0.7, 0}}});
    // A streak runs along the lower part of the band, at 34 + 18 = 52, and is gone at 0.4, when
    // the band itself starts to fade.
    it.show(pieces::streak(200, 8, tone.lit(0.5)),
            {.lasts = 0.4, .x = {{0, 120}, {0.4, 440}}, .y = y + 18, .alpha = {{0, 1}, {0.3, 1}, {0.4, 0}}});
    it.burst(pieces::twinkle(15, tone.lit(0.6)), {.at = 0.05,
                                                  .lasts = 0.8,
                                                  .count = 12,
                                                  .x = x,
                                                  .y = y,
                                                  .reach = 230,
                                                  .start = 110,
                                                  .fall = 10,
                                                  .flat = 0.35,
                                                  .spin = 90});
}

void greatSuccess(Act& it) {
    // The rays are pressed to 0.4 of their height, so they spread sideways behind the words, which
    // are shown after them and lie on top.
    it.show(pieces::rays(250, 16, 0xFFD04A), {.size = {{0, 0}, {0.3, 1}, {2, 1.1}}, .high = 0.4, .alpha = 0.9});
    it.rings(pieces::ring(300, 4, 0xFFF3C8), {.at = 0.3, .lasts = 0.8, .count = 3, .flat = 0.4});
    pieces::spell(it, "大成功！",
                  {.size = 66, .bottom = 0xFFD23E, .line = 0x6A1A14, .rim = 0xE8502A, .outer = 0x4A1410},
                  {.at = 0.05, .apart = 0.08});
    it.burst(pieces::twinkle(18, 0xFFF6C8),
             {.at = 0.4, .lasts = 1, .count = 20, .reach = 380, .fall = 20, .flat = 0.35, .spin = 90});
}

std::vector<Effect> strengthen() {
    // The 3.0 in 4 / 3.0 matters: with whole numbers the division would give 1 second, and the
    // last keys of sourceLight would never be reached.
    return {{"synth_magicCircles", {{"start", 3, [](Act& it) { circles(it, "forging", forging); }, "start"}}},
            {"synth_successLight_normal", {{"start", 1.2, [](Act& it) { successLight(it, forging, false); }}}},
            {"synth_successLight_great", {{"start", 1.2, [](Act& it) { successLight(it, forging, true); }}}},
            {"synth_sourceLight",
             {{"start", 4 / 3.0, [](Act& it) { sourceLight(it, forging, false); }},
              {"end", 0.3, [](Act& it) { sourceLight(it, forging, true); }}}}};
}

std::vector<Effect> results() {
    // The three bars differ only in tone. Their 0.9 seconds leave room for the sparks in gained(),
    // which end at 0.85.
    return {{"upLevel", {{"start", 0.9, [](Act& it) { gained(it, 0xFFC84A); }}}},
            {"upSkill", {{"start", 0.9, [](Act& it) { gained(it, 0x6AE0F0); }}}},
            {"upBonus", {{"start", 0.9, [](Act& it) { gained(it, 0x9AF07A); }}}},
            {"greatSuccess", {{"start", 2, greatSuccess}}}};
}

std::vector<Effect> evolution() {
    // Built from the same parts as strengthen(), but there is a single success light, and it is
    // the great one.
    return {{"evolve_magicCircles", {{"start", 3, [](Act& it) { circles(it, "evolving", evolving); }, "start"}}},
            {"evolve_successLight", {{"start", 1.2, [](Act& it) { successLight(it, evolving, true); }}}},
            {"evolve_sourceLight",
             {{"start", 4 / 3.0, [](Act& it) { sourceLight(it, evolving, false); }},
              {"end", 0.3, [](Act& it) { sourceLight(it, evolving, true); }}}}};
}

// Here one light serves the materials and the success alike, so it kindles slowly, and leaves the face clear
// until the screen turns white. The climax lies in the end of the materials' lights.
std::vector<Effect> contract() {
    // The "end" is sealed() and not the short ending of sourceLight(), so it gets a whole second
    // instead of 0.3.
    return {{"contract_magicCircles", {{"start", 3, [](Act& it) { circles(it, "binding", binding); }, "start"}}},
            {"contract_successLight",
             {{"start", 4 / 3.0, [](Act& it) { sourceLight(it, binding, false); }}, {"end", 1, sealed}}}};
}

} // namespace

Packs unitPacks() {
    const std::string folder = "animation/unit/";
    Packs packs = {{folder + "unitStrengthenAnimation.skel", strengthen},
                   {folder + "unitStrengthenResult.skel", results},
                   {folder + "unitEvolutionAnimation.skel", evolution},
                   {folder + "unitContractAnimation.skel", contract}};
    // Adds two packs for each grade, twelve in all, to the four above. The bounds have to match
    // the six entries of grades.
    for (int rarity = 1; rarity <= 6; ++rarity) {
        // rarity is captured by value, here and again in the inner lambda, because both are called
        // after this loop variable is gone.
        packs.push_back({fmt::format("{}unitGetEffect{}.skel", folder, rarity), [rarity] {
                             return std::vector<Effect>{
                                 {fmt::format("getNewUnit_base_{}", rarity),
                                  {{"start", 6, [=](Act& it) { arrives(it, rarity); }, "start"}}}};
                         }});
        // The logo is a pack of its own and plays once over 2.6 seconds, while the base of 6
        // seconds names "start" again as what follows it.
        packs.push_back({fmt::format("{}unitGetLogo{}.skel", folder, rarity), [rarity] {
                             return std::vector<Effect>{{fmt::format("getNewUnit_logo_{}", rarity),
                                                         {{"start", 2.6, [=](Act& it) { welcomes(it, rarity); }}}}};
                         }});
    }
    return packs;
}

} // namespace sample::effects
