/*
 * Paints fifteen landscapes as strips 2048 wide and 640 high whose ends join, and cuts views from
 * them. A row of the lands table holds the painters of its layers, numbered from 1 at the back to
 * layerCount in front. drawLayer runs one painter in the colors of day, then recolors the result
 * for the hour, so the painters know nothing of the time. view stacks the layers into one picture.
 * Scattered things take their places and sizes from seeded dice, so a changed seed, count or order
 * of rolls moves things about in finished pictures.
 */
#include "sample/content/scenery/Lands.h"

#include "sample/content/scenery/Props.h"

#include <fmt/format.h>

namespace sample {

namespace {

// Width of a strip. Things set at regular steps have to divide it without a rest, or the pattern
// breaks where the ends meet: 8 posts stand 256 apart, 40 sleepers 51.2, 64 tassels 32.
constexpr double wide = 2048;

// Spreads things over the strip, evenly but not in rank and file. Each gets dice of its own, so that what crosses the
// seam looks the same on both sides.
template <class Draw> void spread(int count, std::uint64_t seed, double reach, Draw draw) {
    // The strip is cut into count slots, and thing i falls between 0.15 and 0.85 of slot i. With
    // count 8 a slot is 256 wide: thing 0 lands between 38 and 218, thing 1 not before 294. So
    // neighbours keep at least 0.3 of a slot between their centers, here about 77.
    Dice dice(seed);
    for (int i = 0; i < count; ++i) {
        const double x = (i + dice.roll(0.15, 0.85)) * wide / count;
        // Made from slot and seed alone, so it does not depend on what other things rolled: seed 3
        // and slot 2 give 309. Spreads with different seeds share no number as long as count is at
        // most 100.
        const auto own = static_cast<std::uint64_t>(i) + seed * 100 + 7;
        // A thing near an end is drawn again on the other side, and a fresh Dice(own) for each
        // call makes the copies roll alike. A painter must therefore take its chance from the dice
        // it is handed. reach is how far the thing extends from x; if it is too small, the thing
        // is cut off at the seam.
        round(x, reach, [&](double at) { draw(at, Dice(own)); });
    }
}

// The shape runs down to 660, past the lower edge at 640, so that the outline along its bottom
// stays out of sight. The color changes over the 300 below its highest point. Only a depth above
// 0.3 gets the dark outline: hills at 0.1 to 0.3 stay soft, while the ground at 0.9 is sharp.
void land(Canvas& c, const Ridge& ridge, const Color& top, const Color& low, double depth) {
    const Shape shape = ridge.above(660);
    const Rect box = shape.box();
    c.fill(shape, Paint::linear({0, box.y}, {0, box.y + 300}, {{0, top}, {1, low}}));
    c.shade(shape, top.lit(0.7).faded(0.8), {0, 5}, 6);
    if (depth > 0.3) c.line(shape, top.dim(0.55).faded(depth), 2);
}

// Flat ground on which the units stand, with soft patches and small stones, so that it looks neither empty nor busy.
void ground(Canvas& c, const Ridge& ridge, const Color& top, const Color& low, std::uint64_t seed) {
    land(c, ridge, top, low, 0.9);
    // The patches go on after the land, which would cover them, and before whatever a layer sets
    // on the ground. They lie flat, a width of 100 giving a height of 13, and the widest takes 95
    // to either side, well within the reach of 200.
    spread(26, seed, 200, [&](double x, Dice dice) {
        const double y = dice.roll(380, 600), w = dice.roll(80, 190);
        c.fill(oval({x - w / 2, y, w, w * 0.13}), (dice.roll() > 0.5 ? top.lit(0.35) : low.dim(0.2)).faded(0.28));
    });
}

// size scales width and reach together, so that big clouds cross the seam whole: at 1.5 they are
// 225 to 450 wide with a reach of 480. top and low bound the upper edge of a cloud, which hangs
// down from there by 0.32 of its width.
void clouds(Canvas& c, int count, double top, double low, const Color& tone, std::uint64_t seed, double size = 1) {
    spread(count, seed, 320 * size, [&](double x, Dice dice) {
        const double w = dice.roll(150, 300) * size;
        cloud(c, {x - w / 2, dice.roll(top, low), w, w * 0.32}, tone, seed);
    });
}

// Leaves along the upper edge.
void canopy(Canvas& c, double y, const Color& tone, std::uint64_t seed, double depth) {
    // The clumps start at -40, above the strip, so that their upper ends are not seen, and hang
    // down to about y, give or take 24. A slot is about 137 wide and a clump at least 228 at the
    // top, so neighbours usually overlap into one roof.
    spread(15, seed, 220, [&](double x, Dice dice) {
        const double w = dice.roll(190, 290), low = y + dice.roll(-24, 24);
        const Shape leaves = blob({{x - w * 0.6, -40, true},
                                   {x - w * 0.5, low - 40},
                                   {x - w * 0.26, low - 8},
                                   {x, low + 6},
                                   {x + w * 0.27, low - 12},
                                   {x + w * 0.5, low - 46},
                                   {x + w * 0.6, -40, true}});
        c.solid(leaves, Paint::linear({0, -20}, {0, low}, {{0, tone.dim(0.2)}, {1, tone.lit(0.08)}}),
                scenic(tone, depth));
    });
}

// --- The lands
// ---------------------------------------------------------------------------------------------------------

using Layer = void (*)(Canvas&);
// The painters are plain function pointers, so they can capture nothing and have only the canvas
// and constants to work with. A row must name as many of them as layerCount says: a shorter row
// still compiles, but leaves a null pointer that drawLayer would call.
struct Land {
    Layer layers[layerCount];
    bool open = true;     // stars can be seen by night
    Point sun{1500, 130}; // there the moon stands by night
    double sunRadius = 28;
};

// The place in the table is the number of the land, counted from 1. The first 13 rows answer to
// the quest lists through placeOfLand, and finest in Banners.cpp follows the same order; bellYard
// and firstForest have to name the two rows after them. Moving a row gives existing backgrounds
// another landscape. Within a row the third painter lays the ground, the second sets up what rises
// behind it, and the fourth fills the lower edge in front.
const Land lands[] = {
    {{[](Canvas& c) { // valley of lilies: first morning, dew
          // The sky can stop at 460, because the ground of the third layer covers the strip from
          // far above that. The place and size of the sun stand again at the end of the row, for
          // the moon. Change both together, or by night the darkened sun shows beside the moon.
          sky(c, {0, 0, wide, 460}, 0xE88FA8, 0xFFC8BE, 0xFFF0D8);
          sun(c, {1480, 230}, 46, 0xFFF0C0);
          clouds(c, 7, 40, 170, 0xFFE0E0, 21);
          land(c, {370, 70, 3, wide, 3}, 0xF6EEF0, 0xD8E6DC, 0.1);
      },
      [](Canvas& c) {
          const Ridge white(352, 80, 11, wide, 3);
          land(c, white, 0xFAFBF4, 0xB8DCC0, 0.3);
          // white.at(x) gives the height of the hill under the tree. y grows downwards, so the
          // added 12 sinks the foot into the slope instead of leaving a gap beneath it. x can be
          // that of a copy beyond the ends, which is why the ridge has to repeat with the width of
          // the strip.
          spread(15, 5, 60, [&](double x, Dice dice) {
              roundTree(c, {x, white.at(x) + 12}, dice.roll(44, 84), Color(0xA8D8A8).mixed(0xF6C8D0, dice.roll(0, 0.7)),
                        0.35);
          });
          // These stand far enough from both ends to do without round. The wheel at 1716 belongs
          // to the house at 1650 and has to move with it.
          for (const double x : {420.0, 1650.0}) {
              house(c, {x, white.at(x) + 22}, 76, 0xFFF6E6, 0xE88A7A, 0.5);
              house(c, {x + 90, white.at(x + 90) + 24}, 56, 0xFFF6E6, 0x7AB0B8, 0.5);
          }
          wheel(c, {1716, white.at(1716) + 6}, 34, 0xB08A6A, 0.6); // of the singing mill
      },
      [](Canvas& c) {
          const Ridge meadow(356, 22, 8, wide, 3);
          ground(c, meadow, 0xA8DC98, 0x5EA274, 3);
          spread(22, 9, 90, [&](double x, Dice dice) {
              lily(c, {x, meadow.at(x) + dice.roll(4, 22)}, dice.roll(56, 104));
          });
          round(980, 140, [&](double x) { stoneBell(c, {x, 386}, 150, 0xD8D8CC); });
          spread(34, 4, 20, [&](double x, Dice dice) {
              c.fill(circle({x, dice.roll(392, 530)}, 3), Color(0xFFFFFF, 0.9));
          });
      },
      [](Canvas& c) {
          // Feet stand at 644 and 648, below the edge at 640, so that no stem ends in the air. The
          // last roll, cut to a whole number, seeds the tuft itself, so that tufts of one size can
          // still differ.
          spread(44, 2, 60, [&](double x, Dice dice) {
              grass(c, {x, 644}, dice.roll(50, 96), 0x5EAA66, static_cast<std::uint64_t>(dice.roll(1, 99)));
          });
          spread(9, 13, 80, [&](double x, Dice dice) { lily(c, {x, 648}, dice.roll(96, 128)); });
      }},
     true,
     {1480, 230},
     46},
    {{[](Canvas& c) { // forest of echoes: everything answers
          sky(c, {0, 0, wide, 460}, 0x2E6A52, 0x8CBF6A, 0xF6F0A8);
          // The order makes the distance: far trunks, a haze that pales them, leaves, then light
          // falling across both. The land comes last, and its edge near 404 hides the feet of the
          // trunks at 420.
          spread(26, 3, 60, [&](double x, Dice dice) { trunk(c, x, dice.roll(14, 30), 420, 0x9CC488, 0.1); });
          haze(c, {0, 250, wide, 220}, Color(0xFFF8C0, 0.7));
          canopy(c, 84, 0x5C9A58, 4, 0.2);
          spread(8, 8, 420, [&](double x, Dice dice) {
              lightShaft(c, {x, -10}, 460, dice.roll(40, 90), Color(0xFFFBC8, 0.5));
          });
          land(c, {404, 14, 6}, 0x9CC46A, 0x5A9050, 0.2);
      },
      [](Canvas& c) {
          spread(11, 6, 130, [&](double x, Dice dice) {
              trunk(c, x, dice.roll(44, 78), 408, Color(0x8A6A48).mixed(0x5C8A54, dice.roll(0.1, 0.4)), 0.6);
          });
          // These leaves end near 60, those of the layer behind near 84, so a paler rim shows
          // beneath them. The bushes that follow stand at 412 and cover the feet of the trunks at
          // 408.
          canopy(c, 60, 0x3E7E4A, 7, 0.5);
          spread(12, 12, 120, [&](double x, Dice dice) { bush(c, {x, 412}, dice.roll(90, 190), 0x5C9E4E, 0.6); });
      },
      [](Canvas& c) {
          const Ridge floor(372, 16, 5, wide, 4);
          ground(c, floor, 0x8CBE5C, 0x3E7A4C, 6);
          spread(15, 14, 60, [&](double x, Dice dice) {
              toadstool(c, {x, floor.at(x) + dice.roll(6, 20)}, dice.roll(28, 66),
                        dice.roll() > 0.5 ? Color(0xD8604A) : Color(0xE0A048));
          });
          round(1350, 140, [&](double x) { stoneBell(c, {x, 396}, 150, 0x9AA088); });
          spread(12, 3, 60, [&](double x, Dice dice) { grass(c, {x, dice.roll(392, 420)}, 26, 0x4A8A44, 3); });
      },
      [](Canvas& c) {
          spread(17, 5, 150, [&](double x, Dice dice) {
              fern(c, {x, 650}, dice.roll(80, 128), Color(0x4E9A4E).dim(dice.roll(0, 0.25)));
          });
      }}},
    {{[](Canvas& c) { // foundry town: cold furnaces, warm people
          sky(c, {0, 0, wide, 460}, 0x9A6258, 0xE8A266, 0xFFE2A4);
          sun(c, {560, 250}, 50, 0xFFDC9A);
          clouds(c, 9, 20, 200, 0xD8A488, 31, 1.2);
          spread(15, 3, 100,
                 [&](double x, Dice dice) { chimney(c, x, dice.roll(24, 40), dice.roll(200, 300), 0xC89078, 0.1); });
          land(c, {392, 20, 4}, 0xD8A078, 0xA87058, 0.2);
      },
      [](Canvas& c) {
          spread(7, 9, 240,
                 [&](double x, Dice dice) { chimney(c, x, dice.roll(46, 66), dice.roll(120, 210), 0xA0604A, 0.6); });
          for (const double x : {330.0, 1130.0, 1790.0})
              round(x, 260, [&](double at) { // cranes
                  // The parts of a crane fit by their numbers. The mast stands at its middle and
                  // the arm reaches from 60 on the left to 190 on the right. The rope drops at
                  // +170 to 216, where the bell, 40 wide from +150, hangs centered and overlaps
                  // its end by 4. The reach of 260 has to cover the arm.
                  c.solid(polygon({{at - 10, 150}, {at + 10, 150}, {at + 18, 420}, {at - 18, 420}}), 0x7A5448,
                          scenic(0x6A4438, 0.6));
                  c.solid(polygon({{at - 60, 158}, {at + 190, 122}, {at + 190, 132}, {at - 60, 176}}), 0x8A6050,
                          scenic(0x6A4438, 0.6));
                  c.line(polygon({{at + 170, 130}, {at + 170, 216}}), 0x4A3430, 3);
                  handBell(c, {at + 150, 212, 40, 50}, 0xB08A5A, 2);
              });
          spread(12, 15, 110, [&](double x, Dice dice) {
              house(c, {x, 412}, dice.roll(90, 150), Color(0xE8C09A).dim(dice.roll(0, 0.2)),
                    Color(0xA85038).mixed(0x6A6A78, dice.roll(0, 0.6)), 0.65);
          });
          for (const double x : {690.0, 1500.0}) wheel(c, {x, 330}, 52, 0xB87A4A, 0.7);
      },
      [](Canvas& c) {
          const Ridge street(374, 4, 2, wide, 2);
          land(c, street, 0xC89A78, 0x7A5450, 0.9);
          for (int row = 0; row < 13; ++row) {
              // Rows move apart and stones grow towards the eye. Row 0 lies at 384 with size 26
              // and 61 stones, row 12 at 636 with size 80 and 20 stones. count is rounded to a
              // whole number, and the width is then taken from it, not from size, so that the
              // stones fill the strip exactly.
              const double y = 384 + row * row * 1.25 + row * 6, size = 26 + row * 4.5;
              const int count = static_cast<int>(std::round(wide / size / 1.3));
              // Odd rows shift by half a stone, like masonry. The opacity runs through 0.1, 0.18
              // and 0.26 along a row, since i * 7 leaves the rests of 3 in turn, so no two
              // neighbours are alike.
              for (int i = 0; i < count; ++i)
                  c.fill(box({(i + (row % 2) * 0.5) * wide / count, y, wide / count - 5, 5.0 + row * 1.7}, 6),
                         Color(0xFFE0B8, 0.1 + 0.08 * ((i * 7 + row) % 3)));
          }
          spread(7, 5, 60, [&](double x, Dice dice) { barrel(c, {x, dice.roll(384, 396)}, dice.roll(44, 60)); });
          spread(6, 8, 60, [&](double x, Dice) { lamp(c, {x, 392}, 150); });
          round(1020, 140, [&](double x) { stoneBell(c, {x, 394}, 150, 0xA88A78); });
      },
      [](Canvas& c) {
          spread(8, 6, 90, [&](double x, Dice dice) { barrel(c, {x, 660}, dice.roll(80, 110)); });
          spread(7, 7, 90, [&](double x, Dice dice) { wheel(c, {x, 640}, dice.roll(44, 74), 0xA0705A, 1); });
      }},
     true,
     {560, 250},
     50},
    {{[](Canvas& c) { // cove of shells: ebb
          sky(c, {0, 0, wide, 340}, 0x3AA0C8, 0x9ADCE0, 0xFFF0D0);
          sun(c, {1250, 150}, 44);
          clouds(c, 8, 40, 180, 0xFFFFFF, 41);
          // The sea begins at 322, while the sky goes on to 340, so that no gap can open at the
          // horizon.
          c.fill(box({0, 322, wide, 330}), Paint::linear({0, 322}, {0, 520}, {{0, 0x6AC8D0}, {1, 0x2E8EAE}}));
          spread(60, 5, 70, [&](double x, Dice dice) {
              const double y = dice.roll(328, 460), w = dice.roll(20, 80);
              c.line(thread({{x - w / 2, y}, {x, y - 2.5}, {x + w / 2, y}}), Color(0xF2FFFA, 0.65), 2.2);
          });
      },
      [](Canvas& c) {
          spread(7, 11, 170, [&](double x, Dice dice) {
              const double w = dice.roll(90, 170), h = dice.roll(110, 220);
              const Shape stack = blob({{x - w * 0.5, 400, true},
                                        {x - w * 0.4, 400 - h * 0.5},
                                        {x - w * 0.46, 400 - h * 0.9},
                                        {x, 400 - h},
                                        {x + w * 0.46, 400 - h * 0.86},
                                        {x + w * 0.36, 400 - h * 0.45},
                                        {x + w * 0.54, 400, true}});
              c.solid(stack,
                      Paint::linear({x - w / 2, 0}, {x + w / 2, 0}, {{0, 0xE8C8A8}, {0.5, 0xC89A84}, {1, 0x8E6E74}}),
                      scenic(0x8E6E74, 0.5));
              // The bands are drawn from x - w to x + w, wider than the rock, and the clip trims
              // them to its uneven sides. For h = 200 they lie 24 apart from 260 to 380, six in
              // all.
              c.within(stack, [&] {
                  for (double y = 400 - h * 0.7; y < 396; y += 24)
                      c.line(thread({{x - w, y}, {x, y + 6}, {x + w, y - 2}}), Color(0x7A5A60, 0.35), 4);
              });
              // The top of the rock is at 400 - h, so the bush is rooted 12 below it and hides the
              // edge. The foam follows at 402, over the foot of the rock at 400.
              bush(c, {x, 412 - h}, w * 0.96, 0x7CBE7A, 0.5);
              c.line(thread({{x - w * 0.7, 402}, {x, 398}, {x + w * 0.7, 402}}), Color(0xFFFFFF, 0.85), 5);
          });
      },
      [](Canvas& c) {
          const Ridge beach(384, 12, 4, wide, 3);
          ground(c, beach, 0xFFEBC0, 0xD8B080, 5);
          // The same ridge once more, but closed far down at 2000: the broad white line is foam
          // and should show along the upper edge, not at the bottom of the strip.
          c.line(beach.above(2000), Color(0xFFFFFF, 0.95), 7);
          for (const double x : {520.0, 1560.0})
              round(x, 200, [&](double at) { // a jetty
                  // Five posts 60 apart, from 130 left of the middle to 110 right of it. The deck
                  // comes after them and crosses them at 350, so that their heads stand out by 4.
                  for (int i = 0; i < 5; ++i)
                      c.solid(box({at - 130 + i * 60.0, 346, 12, 66}, 3), 0x9A704E, scenic(0x6E4C38, 0.9));
                  c.solid(box({at - 150, 350, 290, 16}, 3), 0xC09468, scenic(0x7A543C, 0.9));
              });
          round(1060, 140, [&](double x) { stoneBell(c, {x, 402}, 150, 0xE0C8B0); });
          spread(16, 9, 40, [&](double x, Dice dice) {
              shell(c, {x, dice.roll(400, 424)}, dice.roll(18, 32),
                    dice.roll() > 0.5 ? Color(0xF0907A) : Color(0xF6C8A8));
          });
          spread(6, 19, 40, [&](double x, Dice dice) {
              c.solid(star({x, dice.roll(530, 550)}, 13), 0xF08A5A, scenic(0xC05A3A, 0.8));
          });
      },
      [](Canvas& c) {
          spread(12, 6, 80, [&](double x, Dice dice) {
              shell(c, {x, 652}, dice.roll(56, 92), dice.roll() > 0.5 ? Color(0xF08A78) : Color(0xF0C09A));
          });
          spread(10, 16, 80, [&](double x, Dice dice) { rock(c, {x, 656}, dice.roll(80, 130), 0xB89A8E); });
      }},
     true,
     {1250, 150},
     44},
    {{[](Canvas& c) { // pass of wind chimes: thin air
          sky(c, {0, 0, wide, 460}, 0x4A9AE0, 0xA8DCF6, 0xF6FCFF);
          sun(c, {400, 120}, 40);
          clouds(c, 6, 40, 160, 0xFFFFFF, 51);
          // The peaks end at 420 with a hard foot, which the clouds after them cover. The next
          // layer repeats the pair with larger and darker peaks, so that one range seems to stand
          // before the other.
          spread(8, 4, 320, [&](double x, Dice dice) {
              peak(c, {x, 420}, dice.roll(320, 460), dice.roll(170, 280), 0xA8C4E2, 0.2);
          });
          clouds(c, 12, 310, 370, 0xFFFFFF, 53, 1.5);
      },
      [](Canvas& c) {
          spread(5, 7, 420, [&](double x, Dice dice) {
              peak(c, {x, 440}, dice.roll(420, 560), dice.roll(230, 330), 0x7E9CC4, 0.5);
          });
          clouds(c, 14, 330, 390, 0xF6FCFF, 54, 1.3);
      },
      [](Canvas& c) {
          const Ridge path(374, 18, 15, wide, 3);
          ground(c, path, 0xC8E0A8, 0x7AA888, 8);
          // One step draws a post and the rope to the next one, so it needs a reach of more than
          // 256. Eight steps of 256 make up the strip, and the rope of the last ends where the
          // first post stands.
          for (int i = 0; i < 8; ++i)
              round(i * 256.0, 290, [&](double x) { // posts, and chimes on the rope between them
                  c.solid(box({x - 7, 232, 14, 156}, 4), 0xC8A07A, scenic(0x7A5A44, 0.9));
                  c.solid(circle({x, 230}, 10), 0xE0604A, scenic(0xA03A30, 0.9));
                  rope(c, {x, 246}, {x + 256, 246}, 4, 44);
                  for (int k = 1; k < 7; ++k) {
                      // The chimes follow the sag of the rope: 4 * t * (1 - t) is 0 at the posts
                      // and 1 halfway. At k = 3 the string starts at about 288, at k = 1 near 267.
                      // The factor 0.97 keeps the knots a little above the full sag of 44, so that
                      // they do not hang loose beneath the rope. Change the 44 in both places.
                      const double t = k / 7.0, y = 246 + 44 * 4 * t * (1 - t) * 0.97;
                      c.line(polygon({{x + t * 256, y}, {x + t * 256, y + 12}}), 0x6A5A58, 1.6);
                      handBell(c, {x + t * 256 - 9, y + 8, 18, 22}, k % 2 == 0 ? Color(0x8CD0E0) : Color(0xF0C060),
                               1.6);
                      c.fill(polygon({{x + t * 256 - 4, y + 31},
                                      {x + t * 256 + 4, y + 31},
                                      {x + t * 256 + 3, y + 46},
                                      {x + t * 256 - 5, y + 45}}),
                             0xFFFFFF);
                  }
              });
          spread(10, 3, 80, [&](double x, Dice dice) {
              rock(c, {x, dice.roll(386, 400)}, dice.roll(30, 70), 0xB8C0CC);
          });
      },
      [](Canvas& c) {
          spread(30, 8, 60, [&](double x, Dice dice) {
              grass(c, {x, 646}, dice.roll(40, 70), 0x8CBE8A, static_cast<std::uint64_t>(dice.roll(1, 99)));
          });
          spread(6, 9, 170, [&](double x, Dice) {
              flags(c, {x - 130, 560}, {x + 130, 560}, 18, {0xE0604A, 0xF6D060, 0x5AA8D8, 0xFFFFFF});
          });
      }},
     true,
     {400, 120},
     40},
    {{[](Canvas& c) { // lake of fog horns: boats that have lost their shore
          sky(c, {0, 0, wide, 400}, 0x6E8EA4, 0xA8C0CA, 0xDCE8E4);
          clouds(c, 10, 60, 240, 0xC8D6DC, 61, 1.3);
          c.fill(box({0, 338, wide, 320}), Paint::linear({0, 338}, {0, 560}, {{0, 0xB8CCD0}, {1, 0x5E8298}}));
          haze(c, {0, 250, wide, 190}, Color(0xF2F6F0, 0.85));
      },
      [](Canvas& c) {
          // The beam goes 280 to the right of the tower, hence a reach of 300. It is a plain
          // triangle whose color fades to nothing at its far end, so that the end is not seen as
          // an edge.
          for (const double x : {460.0, 1480.0})
              round(x, 300, [&](double at) {
                  rock(c, {at, 404}, 210, 0x8A9AA4, 0.5);
                  tower(c, {at, 340}, 62, 230, 0xF2ECE0, 0xC05A48, 0.6);
                  c.glow({at, 196}, 110, Color(0xFFE08A, 0.85));
                  c.fill(polygon({{at, 192}, {at + 280, 140}, {at + 280, 230}}),
                         Paint::linear({at, 0}, {at + 280, 0}, {{0, Color(0xFFF0B0, 0.65)}, {1, Color(0xFFF0B0, 0)}}));
              });
          for (const double x : {860.0, 1100.0, 1900.0})
              round(x, 90, [&](double at) { // boats
                  // Mast, sail, hull: the mast goes down to 388 and the hull, from 380, is painted
                  // over its foot.
                  c.line(polygon({{at, 300}, {at, 388}}), 0x5A4A48, 4);
                  c.solid(polygon({{at + 4, 304}, {at + 46, 374}, {at + 4, 374}}), 0xF6EEDC, scenic(0x9A8A84, 0.6));
                  c.solid(blob({{at - 60, 380, true}, {at + 60, 380, true}, {at + 40, 404}, {at - 40, 404}}), 0x9A6A4E,
                          scenic(0x5E4438, 0.6));
                  c.glow({at - 40, 372}, 30, Color(0xFFC85A, 0.9));
              });
          haze(c, {0, 330, wide, 110}, Color(0xF2F6F0, 0.8));
      },
      [](Canvas& c) {
          c.fill(box({0, 384, wide, 280}), Paint::linear({0, 384}, {0, 620}, {{0, 0xD8BC9C}, {1, 0x8A6C60}}));
          for (int row = 0; row < 9; ++row) { // planks, wider towards the eye
              // next is the formula of y for the following row, so that the planks meet without
              // gaps: the first goes from 386 to about 402, the last from about 639 past the lower
              // edge. A change to one formula has to be made in both.
              const double y = 386 + row * 14 + row * row * 2.2,
                           next = 386 + (row + 1) * 14 + (row + 1) * (row + 1) * 2.2;
              c.fill(box({0, y, wide, next - y}), (row % 2 == 0 ? Color(0xFFE8C8) : Color(0x4A3430)).faded(0.1));
              c.fill(box({0, next - 2.5, wide, 2.5}), Color(0x4A3430, 0.55));
              // The seed changes with the row, so that the joints of neighbouring planks do not
              // line up. The nails sit to both sides of a joint, halfway up the plank.
              spread(7, static_cast<std::uint64_t>(row + 40), 10, [&](double x, Dice) {
                  c.fill(box({x, y, 2.5, next - y}), Color(0x4A3430, 0.5));
                  for (const double side : {-8.0, 10.0})
                      c.fill(circle({x + side, (y + next) / 2}, 2), Color(0x4A3430, 0.7));
              });
          }
          c.fill(box({0, 380, wide, 9}), 0xE0C8A8), c.fill(box({0, 389, wide, 3}), 0x5A4238);
          spread(8, 4, 160, [&](double x, Dice) {
              c.solid(box({x - 12, 322, 24, 72}, 7), 0x9A7A64, scenic(0x5A4238, 0.9));
              rope(c, {x + 10, 344}, {x + 236, 344}, 5, 24);
          });
          spread(5, 14, 60, [&](double x, Dice) { lamp(c, {x, 390}, 140); });
          round(1020, 140, [&](double x) { stoneBell(c, {x, 392}, 150, 0xA8B0B4); });
      },
      [](Canvas& c) {
          spread(30, 3, 80, [&](double x, Dice dice) {
              reed(c, {x, 650}, dice.roll(80, 124), static_cast<std::uint64_t>(dice.roll(1, 99)));
          });
      }}},
    {{[](Canvas& c) { // mine of ashes
          sky(c, {0, 0, wide, 460}, 0x4E4850, 0x8E7C7C, 0xF0A878);
          clouds(c, 11, 10, 200, 0x7E7278, 71, 1.4);
          spread(6, 4, 360, [&](double x, Dice dice) {
              const double h = dice.roll(120, 200);
              c.fill(blob({{x - 260, 440, true},
                           {x - 90, 440 - h * 0.7},
                           {x, 440 - h},
                           {x + 100, 440 - h * 0.64},
                           {x + 260, 440, true}}),
                     Paint::down({0, 440 - h, 0, h}, 0x7A6C70, 0xB08474));
          });
          haze(c, {0, 330, wide, 130}, Color(0xF6B484, 0.6));
      },
      [](Canvas& c) {
          spread(5, 6, 220, [&](double x, Dice dice) { // pit towers
              const double top = dice.roll(110, 170);
              // Both legs are drawn dark at 14 and then light at 9, which leaves a rim of 2.5 on
              // each side. The dark strokes of both come first, so that the rim of one does not
              // cross the other.
              for (const double side : {-1.0, 1.0})
                  c.line(polygon({{x + side * 20, top}, {x + side * 76, 410}}), 0x4A3E42, 14);
              for (const double side : {-1.0, 1.0})
                  c.line(polygon({{x + side * 20, top}, {x + side * 76, 410}}), 0x7E6A68, 9);
              // The struts widen with the legs. With top at 140 the first lies at 190 and reaches
              // 35 to either side, where the legs are about 30 from the middle; at 388 both are
              // close to 71. The second line is the slant down to the next strut.
              for (double y = top + 50; y < 400; y += 66)
                  c.line(polygon({{x - 26 - (y - top) * 0.18, y}, {x + 26 + (y - top) * 0.18, y}}) +
                             polygon({{x - 24 - (y - top) * 0.18, y}, {x + 36 + (y - top) * 0.18, y + 60}}),
                         0x5E4E50, 6);
              wheel(c, {x, top}, 40, 0x8A706A, 0.7);
              house(c, {x + 120, 412}, 96, 0x9A8480, 0x5E4E54, 0.6);
          });
          spread(10, 17, 180, [&](double x, Dice dice) { rock(c, {x, 416}, dice.roll(110, 210), 0x6E6268, 0.6); });
      },
      [](Canvas& c) {
          const Ridge floor(378, 12, 6, wide, 3);
          ground(c, floor, 0xA0908E, 0x54484E, 4);
          for (const double y : {402.0, 424.0})
              c.line(polygon({{-10, y}, {wide + 10, y}}), 0x3A3036, 7),
                  c.line(polygon({{-10, y - 1.5}, {wide + 10, y - 1.5}}), 0xB8A8A8, 2.5);
          // The sleepers, from 398 to 430, cover both rails, so the bright tops of the rails are
          // drawn once more after them. The dark undersides from the first pass stay visible
          // between the sleepers.
          for (int i = 0; i < 40; ++i) c.fill(box({i * 51.2, 398, 16, 32}, 2), Color(0x5E4438, 0.85));
          for (const double y : {402.0, 424.0}) c.line(polygon({{-10, y - 1.5}, {wide + 10, y - 1.5}}), 0xC8B8B4, 3);
          spread(5, 8, 120, [&](double x, Dice) { cart(c, {x, 412}, 100); });
          round(1200, 140, [&](double x) { stoneBell(c, {x, 398}, 150, 0x8E8084); });
          spread(70, 9, 6, [&](double x, Dice dice) {
              c.fill(circle({x, dice.roll(60, 540)}, dice.roll(1.5, 4)), Color(0xF2ECE8, dice.roll(0.4, 0.9)));
          }); // falling ash
      },
      [](Canvas& c) {
          spread(18, 7, 100, [&](double x, Dice dice) {
              // The glow comes before the rock, so that the light seems to rise from behind it.
              // Its roll is made first and in any case, so the size of the rock does not hang on
              // whether it glows.
              if (dice.roll() > 0.5) c.glow({x, 620}, 70, Color(0xFF7A2E, 0.8));
              rock(c, {x, 658}, dice.roll(80, 140), 0x5A4E54);
          });
      }}},
    {{[](Canvas& c) { // archive of sleep: books that snore
          // A room, so there is a wall in place of the sky, and the row ends with open set to
          // false: by night it is darkened but gets neither moon nor stars.
          c.fill(box({0, 0, wide, 640}), Paint::linear({0, 0}, {0, 460}, {{0, 0x1E2444}, {1, 0x3E4470}}));
          // Each case is 232 wide and starts 12 into its 256, which leaves 24 between two. The
          // last ends at 2036, inside the strip, so round is not needed.
          for (int i = 0; i < 8; ++i)
              shelves(c, i * 256.0 + 12, 232, -20, 390, static_cast<std::uint64_t>(i + 1), 0.25);
          haze(c, {0, 200, wide, 300}, Color(0x6A6AA0, 0.4));
      },
      [](Canvas& c) {
          spread(4, 5, 260, [&](double x, Dice dice) {
              shelves(c, x - 120, 240, 90, 406, static_cast<std::uint64_t>(dice.roll(1, 99)), 0.8);
          });
          spread(5, 9, 90, [&](double x, Dice) { // ladders
              for (const double side : {-1.0, 1.0})
                  c.line(polygon({{x + side * 18 + 50, 30}, {x + side * 24, 410}}), 0x4A3028, 11),
                      c.line(polygon({{x + side * 18 + 50, 30}, {x + side * 24, 410}}), 0xC08A58, 6);
              // The ladder leans: its top is 50 to the right of its foot. A rung goes down by 38
              // and left by 5, so rung 5 lies at 220, centered on x + 25, halfway along the rails.
              // A tenth would lie at the foot, at 410.
              for (int i = 1; i < 10; ++i)
                  c.line(polygon({{x - 22 + 50 - i * 5.0, 30 + i * 38.0}, {x + 22 + 50 - i * 5.0, 30 + i * 38.0}}),
                         0xD8A870, 5);
          });
          spread(7, 3, 130, [&](double x, Dice dice) { // hanging lamps
              const double y = dice.roll(90, 170);
              c.line(polygon({{x, -10}, {x, y}}), 0x2A2438, 3);
              // The glow lies under the shade of the lamp, and the bulb is drawn last, because it
              // sits on the lower rim at y + 22 and should show in full.
              c.glow({x, y + 14}, 120, Color(0xFFC85A, 0.7));
              c.solid(bell({x - 24, y - 12, 48, 34}), 0xD8A048, scenic(0x7A5428, 0.9));
              c.fill(circle({x, y + 22}, 8), 0xFFF8C8);
          });
      },
      [](Canvas& c) {
          c.fill(box({0, 384, wide, 280}), Paint::linear({0, 384}, {0, 620}, {{0, 0x9A6A50}, {1, 0x4E343A}}));
          for (int i = 0; i < 7; ++i)
              c.line(polygon({{-10, 392 + i * i * 5.0 + i * 4}, {wide + 10, 392 + i * i * 5.0 + i * 4}}),
                     Color(0x3A2430, 0.5), 2.5);
          c.fill(box({0, 432, wide, 84}), Paint::linear({0, 432}, {0, 516}, {{0, 0xA84A50}, {1, 0x7A3446}}));
          for (const double y : {438.0, 506.0}) c.fill(box({0, y, wide, 4}), 0xE8B85A);
          // Diamonds 36 wide, one in each 64, which 32 times fills the strip. The carpet has to
          // follow the boards, as it covers their lines from 432 to 516.
          for (int i = 0; i < 32; ++i)
              c.fill(polygon({{i * 64.0 + 32, 456}, {i * 64.0 + 50, 474}, {i * 64.0 + 32, 492}, {i * 64.0 + 14, 474}}),
                     Color(0xE8B85A, 0.35));
          c.fill(box({0, 380, wide, 6}), 0xC89468);
          // The count of books is cut to a whole number, so a roll from 3 to 8 gives 3 to 7 books,
          // and 8 hardly ever.
          spread(13, 6, 60, [&](double x, Dice dice) {
              books(c, {x, dice.roll(398, 412)}, dice.roll(40, 62), static_cast<int>(dice.roll(3, 8)),
                    static_cast<std::uint64_t>(dice.roll(1, 99)));
          });
          round(700, 140, [&](double x) { stoneBell(c, {x, 404}, 150, 0x8A7A8A); });
      },
      [](Canvas& c) {
          spread(13, 8, 90, [&](double x, Dice dice) {
              books(c, {x, 654}, dice.roll(86, 120), static_cast<int>(dice.roll(3, 6)),
                    static_cast<std::uint64_t>(dice.roll(1, 99)));
          });
      }},
     false},
    {{[](Canvas& c) { // marsh that waits for the moon
          sky(c, {0, 0, wide, 460}, 0x2A2358, 0x5E4E94, 0xC8A8CC);
          stars(c, {0, 0, wide, 340}, 260, 9);
          clouds(c, 6, 120, 250, 0x8E7EB8, 91, 1.2);
          land(c, {388, 26, 4}, 0x7A6EA8, 0x5A5290, 0.1);
          haze(c, {0, 320, wide, 130}, Color(0xD8D0F0, 0.6));
      },
      [](Canvas& c) {
          spread(8, 6, 160, [&](double x, Dice dice) { // bare willows
              const double h = dice.roll(160, 260), y = 408;
              // The whole tree is drawn twice, first dark and broader, then in its own tone: trunk
              // 25 and 20, boughs 11 and 7, twigs 4.5 and 2.5. Branch by branch, dark rims would
              // cut across the forks. h is rolled before the loop and nothing is rolled inside it,
              // or the two passes would not match.
              for (const double pen : {1.0, 0.0}) {
                  const Color tone = pen > 0 ? Color(0x2E284E) : Color(0x6E6290);
                  c.line(thread({{x, y}, {x - 8, y - h * 0.5}, {x + 10, y - h * 0.8}}), tone, 20 + pen * 5);
                  for (const double side : {-1.0, -0.5, 0.4, 1.0}) {
                      c.line(
                          thread({{x + 6, y - h * 0.72}, {x + side * 50, y - h * 0.98}, {x + side * 90, y - h * 0.8}}),
                          tone, 7 + pen * 4);
                      // Each twig starts 15 further out along the bough and a little lower, and
                      // hangs to 0.6 of the height of the tree.
                      for (int i = 0; i < 3; ++i)
                          c.line(thread({{x + side * (56 + i * 15), y - h * (0.94 - i * 0.05)},
                                         {x + side * (62 + i * 16), y - h * 0.6}}),
                                 tone, 2.5 + pen * 2);
                  }
              }
          });
          haze(c, {0, 330, wide, 110}, Color(0xD8D8F4, 0.75));
      },
      [](Canvas& c) {
          const Ridge floor(376, 12, 3, wide, 3);
          ground(c, floor, 0x8A9EA0, 0x3E4E6A, 6);
          spread(13, 8, 170, [&](double x, Dice dice) { // pools
              const double w = dice.roll(110, 250), y = dice.roll(394, 540);
              c.solid(oval({x - w / 2, y, w, w * 0.17}), Paint::down({0, y, 0, w * 0.17}, 0xD8DCFA, 0x6A78B8),
                      scenic(0x3E4E6A, 0.6));
              c.line(oval({x - w * 0.22, y + w * 0.05, w * 0.4, w * 0.06}), Color(0xFFFFFF, 0.7), 2);
          });
          spread(14, 4, 60, [&](double x, Dice dice) {
              reed(c, {x, dice.roll(388, 400)}, dice.roll(50, 90), static_cast<std::uint64_t>(dice.roll(1, 99)),
                   0x7A8A9A);
          });
          round(1500, 140, [&](double x) { stoneBell(c, {x, 398}, 150, 0x9A94B0); });
          spread(22, 11, 20, [&](double x, Dice dice) {
              c.glow({x, dice.roll(250, 500)}, 12, Color(0xFFF08A, 0.95));
          }); // fireflies
      },
      [](Canvas& c) {
          spread(32, 5, 80, [&](double x, Dice dice) {
              reed(c, {x, 650}, dice.roll(76, 124), static_cast<std::uint64_t>(dice.roll(1, 99)), 0x566A84);
          });
      }}},
    {{[](Canvas& c) { // hall of ice: a concert frozen in its last bar
          c.fill(box({0, 0, wide, 640}),
                 Paint::linear({0, 0}, {0, 460}, {{0, 0x16233E}, {0.6, 0x2E5478}, {1, 0x7AB4CC}}));
          for (int i = 0; i < 4; ++i) { // the organ
              const double x = i * 512.0 + 256;
              for (int k = -7; k <= 7; ++k) {
                  // The pipes shorten from 250 in the middle to 145 at both sides, 25 apart. They
                  // go down to 380, and the case drawn after them begins at 366 and hides their
                  // feet. It is 400 wide, enough for the 370 of the pipes.
                  const double h = 250 - std::abs(k) * 15, at = x + k * 25;
                  c.solid(box({at - 10, 350 - h, 20, h + 30}, 8),
                          Paint::linear({at - 10, 0}, {at + 10, 0}, {{0, 0xF2FCFF}, {0.5, 0x8CC8E0}, {1, 0x3E7296}}),
                          scenic(0x2E5478, 0.4));
                  c.fill(oval({at - 5, 330, 10, 6}), 0x16233E);
              }
              c.solid(box({x - 200, 366, 400, 60}, 6), 0x3A5A78, scenic(0x16233E, 0.4));
          }
          haze(c, {0, 260, wide, 220}, Color(0xC8F0FF, 0.35));
      },
      [](Canvas& c) {
          for (int i = 0; i < 4; ++i) { // balconies between red curtains
              const double x = i * 512.0;
              // The first pillar stands at 0, right on the seam, so half of it belongs to the
              // other end of the strip. The reach of 140 has to cover the curtains, which go out
              // to 120.
              round(x, 140, [&](double at) {
                  c.solid(box({at - 26, -20, 52, 430}),
                          Paint::linear({at - 26, 0}, {at + 26, 0}, {{0, 0xD8F0FA}, {0.5, 0x8AB4CC}, {1, 0x4E7896}}),
                          scenic(0x2E4A66, 0.7));
                  // side mirrors the curtain about the pillar, and its color runs outwards from
                  // there. The balcony is painted later, across both curtains.
                  for (const double side : {-1.0, 1.0}) {
                      const Shape curtain = blob({{at + side * 24, -20, true},
                                                  {at + side * 120, -20, true},
                                                  {at + side * 92, 110},
                                                  {at + side * 44, 250},
                                                  {at + side * 30, 330, true},
                                                  {at + side * 24, 330, true}});
                      c.solid(
                          curtain,
                          Paint::linear({at, 0}, {at + side * 110, 0}, {{0, 0x7A2438}, {0.5, 0xC04858}, {1, 0x8A2C40}}),
                          scenic(0x4A1428, 0.7));
                  }
                  c.solid(box({at - 110, 250, 220, 44}, 8), 0xC8E4F0, scenic(0x3E6280, 0.7));
                  // k * 7 % 4 runs through 0, 3, 2, 1, so the icicles are 30, 54, 46 and 38 long.
                  // placed turns the shape upside down: y becomes 616 + extra - y, which puts the
                  // upper end at 296, just under the balcony that ends at 294. The same extra
                  // length has to stand in both expressions.
                  for (int k = 0; k < 8; ++k)
                      c.solid(drop({at - 104 + k * 27.0, 290, 11, 30.0 + (k * 7 % 4) * 8})
                                  .placed({1, 0, 0, -1, 0, 2 * 290 + 36.0 + (k * 7 % 4) * 8}),
                              0xE8F8FF, scenic(0x7AB4CC, 0.5));
              });
          }
      },
      [](Canvas& c) {
          c.fill(box({0, 382, wide, 280}),
                 Paint::linear({0, 382}, {0, 600}, {{0, 0xD8F2FA}, {0.4, 0x8AC4DC}, {1, 0x3A6A90}}));
          spread(24, 5, 260, [&](double x, Dice dice) {
              c.fill(polygon({{x, 386}, {x + 40, 386}, {x - 120 + dice.roll(0, 60), 660}, {x - 190, 660}}),
                     Color(0xFFFFFF, dice.roll(0.08, 0.26)));
          });
          c.fill(box({0, 378, wide, 8}), 0xF6FEFF), c.fill(box({0, 386, wide, 2.5}), 0x3A6A90);
          // Every fourth place stays empty, which leaves 12 seats. The free ones are at 320, 832,
          // 1344 and 1856, and the stone bell takes the one at 1344; move it and it stands in a
          // seat.
          for (int i = 0; i < 16; ++i)
              if (i % 4 != 2)
                  round(i * 128.0 + 64, 70, [&](double x) { // seats
                      c.solid(box({x - 42, 326, 84, 66}, 18), Paint::down({0, 326, 0, 66}, 0xC04858, 0x7A2438),
                              scenic(0x4A1428, 0.9));
                      c.solid(box({x - 50, 360, 100, 34}, 9), 0xA83A4E, scenic(0x4A1428, 0.9));
                      c.fill(box({x - 38, 328, 76, 7}, 3), Color(0xF2FCFF, 0.85));
                  });
          round(1344, 140, [&](double x) { stoneBell(c, {x, 398}, 150, 0xB8D4E0); });
      },
      [](Canvas& c) {
          spread(18, 6, 90, [&](double x, Dice dice) { crystal(c, {x, 652}, dice.roll(70, 124), 0x8AD0EC); });
      }},
     false},
    {{[](Canvas& c) { // the tower that sinks into the sand
          sky(c, {0, 0, wide, 460}, 0xE8A44A, 0xFFD888, 0xFFF6D0);
          sun(c, {1000, 160}, 70, 0xFFF8D0);
          clouds(c, 4, 60, 160, 0xFFEAC0, 111);
          land(c, {382, 60, 4, wide, 2}, 0xF6D898, 0xE0B06A, 0.1);
          land(c, {408, 50, 9, wide, 3}, 0xF2C87C, 0xD09A54, 0.2);
      },
      [](Canvas& c) {
          for (const double x : {420.0, 1440.0})
              round(x, 200, [&](double at) {
                  // Tilts the tower by about a tenth. The two shifts undo what the tilt does to
                  // the foot: the point (at, 420) stays at a height of 419.8 and moves sideways by
                  // only a hundredth of at. Without them a tower further to the right would sink
                  // deeper.
                  c.placed({0.99, 0.1, -0.1, 0.99, 42, -at * 0.1 + 4}, [&] {
                      for (int i = 0; i < 4; ++i) {
                          // Storeys are 84 high and narrow from 180 to 78. The box is 90 high, so
                          // it reaches 6 into the one below and no gap shows. The ledge covers the
                          // upper joint.
                          const double w = 180 - i * 34.0, y = 420 - i * 84.0;
                          c.solid(box({at - w / 2, y - 84, w, 90}),
                                  Paint::linear({at - w / 2, 0}, {at + w / 2, 0},
                                                {{0, 0xFFE8B8}, {0.5, 0xE8BE80}, {1, 0xB0825A}}),
                                  scenic(0x8E6444, 0.6));
                          c.solid(box({at - w / 2 - 7, y - 92, w + 14, 14}, 3), 0xF2D098, scenic(0x8E6444, 0.6));
                          // One window less on each floor, from 4 down to 1, spread evenly: on the
                          // ground floor they lie 45 apart, the first 22.5 from the wall.
                          for (int k = 0; k < 4 - i; ++k)
                              window(c, {at - w / 2 + (k + 0.5) * w / (4 - i) - 9, y - 62, 18, 32});
                      }
                      c.solid(bell({at - 44, 36, 88, 56}), 0x5AA8A0, scenic(0x3E7A78, 0.6));
                  });
              });
          // Comes after the towers so that the sand covers their feet at 420 and they look sunken.
          land(c, {400, 44, 21, wide, 3}, 0xF0C47A, 0xD8A45C, 0.4);
      },
      [](Canvas& c) {
          const Ridge floor(374, 16, 7, wide, 3);
          ground(c, floor, 0xFFE2A0, 0xC8904E, 8);
          spread(20, 6, 170, [&](double x, Dice dice) {
              const double y = dice.roll(394, 580), w = dice.roll(90, 220);
              c.line(thread({{x - w / 2, y}, {x - w / 6, y - 5}, {x + w / 6, y + 3}, {x + w / 2, y - 2}}),
                     Color(0xB07A42, 0.45), 3);
          });
          spread(8, 9, 80, [&](double x, Dice dice) { // sunken pillars
              const double h = dice.roll(40, 120);
              c.solid(box({x - 17, 396 - h, 34, h}),
                      Paint::linear({x - 17, 0}, {x + 17, 0}, {{0, 0xFFEFC8}, {1, 0xC09468}}), scenic(0x8E6444, 0.9));
              c.solid(box({x - 24, 390 - h, 48, 14}, 4), 0xF6DCA8, scenic(0x8E6444, 0.9));
              // A heap of sand over the lower end of the pillar, so it has to be drawn last.
              c.fill(oval({x - 34, 388, 68, 16}), 0xF6D490);
          });
          round(900, 140, [&](double x) { stoneBell(c, {x, 396}, 150, 0xE8C898); });
      },
      [](Canvas& c) {
          spread(9, 4, 120, [&](double x, Dice dice) { rock(c, {x, 658}, dice.roll(90, 150), 0xD8A868); });
          spread(12, 14, 60, [&](double x, Dice dice) {
              grass(c, {x, 648}, dice.roll(50, 84), 0xB8A058, static_cast<std::uint64_t>(dice.roll(1, 99)));
          });
      }},
     true,
     {1000, 160},
     70},
    {{[](Canvas& c) { // the silent capital: on tiptoe
          sky(c, {0, 0, wide, 460}, 0x4A4A78, 0x8E88B0, 0xE0CCD8);
          clouds(c, 8, 30, 190, 0xA8A0C4, 121, 1.2);
          spread(22, 3, 60, [&](double x, Dice dice) {
              tower(c, {x, 420}, dice.roll(26, 46), dice.roll(130, 270), 0xA8A4C8, 0x8A84B0, 0.1);
          });
          haze(c, {0, 290, wide, 160}, Color(0xE8DCE8, 0.7));
      },
      [](Canvas& c) {
          for (const double x : {300.0, 1320.0})
              round(x, 260, [&](double at) { castle(c, {at, 400}, 330, 0x9EA4BC, 0x5E5488, 0.6); });
          spread(6, 8, 90, [&](double x, Dice dice) {
              tower(c, {x, 404}, dice.roll(54, 74), dice.roll(190, 300), 0x8E94B0, 0x6A5A94, 0.6);
          });
          for (int i = 0; i < 4; ++i) arcade(c, i * 512.0 + 8, 496, 318, 406, 0x8A8EA8, 0.65);
      },
      [](Canvas& c) {
          c.fill(box({0, 384, wide, 280}), Paint::linear({0, 384}, {0, 620}, {{0, 0xA8A8BC}, {1, 0x565A78}}));
          for (int row = 0; row < 9; ++row) {
              // The number of stones falls from 40 in the first row to 16 in the last, while their
              // width grows from 51.2 to 128. As step comes from a whole number of stones, the
              // rows fit the strip.
              const double y = 388 + row * row * 2.6 + row * 5, step = wide / std::round(40.0 - row * 3);
              // Runs one stone beyond the strip and draws to the left of x. In an odd row, half a
              // stone then sticks out at each end, and the halves meet at the seam.
              for (double x = (row % 2) * step / 2; x < wide + step; x += step)
                  c.line(box({x - step, y, step - 4, 10.0 + row * 4}, 4), Color(0x3A3E5A, 0.3), 2);
          }
          c.fill(box({0, 426, wide, 96}),
                 Paint::linear({0, 426}, {0, 522}, {{0, 0x8E6AB0}, {1, 0x5E4488}})); // carpet over the cobbles
          for (const double y : {432.0, 510.0}) c.fill(box({0, y, wide, 4.5}), 0xE0C070);
          for (int i = 0; i < 64; ++i) c.line(polygon({{i * 32.0 + 8, 522}, {i * 32.0 + 8, 532}}), 0xE0C070, 3);
          c.fill(box({0, 380, wide, 6}), 0xD0D0E0);
          spread(9, 6, 70, [&](double x, Dice) { lamp(c, {x, 396}, 156); });
          round(1100, 140, [&](double x) { stoneBell(c, {x, 400}, 150, 0xA0A4BC); });
      },
      [](Canvas& c) {
          spread(13, 5, 90, [&](double x, Dice dice) { // box trees in tubs
              // The bush comes first, and the tub, from 600 on, covers its foot at 606.
              bush(c, {x, 606}, dice.roll(90, 130), 0x5E7A78);
              c.solid(box({x - 38, 600, 76, 60}, 8), 0x8A86A4, scenic(0x4A4868, 1));
          });
      }}},
    {{[](Canvas& c) { // the seat of the great bell: stairs into the sky
          sky(c, {0, 0, wide, 640}, 0x121838, 0x2E3870, 0x9A7AA8);
          stars(c, {0, 0, wide, 520}, 420, 13);
          // The rings fade as they widen, from about 0.28 at 90 to 0.06 at 390. The widest needs
          // nearly the whole reach of 400.
          for (const double r : {90.0, 150.0, 220.0, 300.0, 390.0})
              round(1024, 400, [&](double x) { c.line(circle({x, 250}, r), Color(0xFFE9A8, 0.34 - r / 1400), 4); });
          clouds(c, 13, 380, 440, 0x8A78B4, 131, 1.7);
      },
      [](Canvas& c) {
          spread(7, 5, 170, [&](double x, Dice dice) { // ruins that float
              const double y = dice.roll(150, 330), w = dice.roll(110, 190);
              c.solid(polygon({{x - w / 2, y},
                               {x + w / 2, y},
                               {x + w * 0.24, y + w * 0.42},
                               {x - w * 0.05, y + w * 0.66},
                               {x - w * 0.28, y + w * 0.4}}),
                      Paint::down({0, y, 0, w * 0.6}, 0x9A8CB8, 0x443E72), scenic(0x2E2A58, 0.6));
              for (const double at : {-0.36, -0.1, 0.16})
                  c.solid(box({x + at * w, y - w * dice.roll(0.3, 0.8), w * 0.13, w * 0.9}).placed({1, 0, 0, 1, 0, 0}),
                          0xE8D8B8, scenic(0x6A5A7A, 0.6));
              c.solid(box({x - w * 0.54, y - 4, w * 1.08, 14}, 4), 0xF0DCA8, scenic(0x6A5A7A, 0.6));
          });
          spread(16, 9, 60, [&](double x, Dice dice) {
              splinter(c, {x, dice.roll(60, 340)}, dice.roll(16, 44), dice.roll(0, 6));
          });
          clouds(c, 12, 370, 410, 0xB8A4D0, 133, 1.2);
      },
      [](Canvas& c) {
          for (int i = 0; i < 7; ++i) { // wide steps, the lowest in front
              // The steps lie closer together at the top, 356 and about 377, than at the bottom,
              // 551 and about 618. Each is filled 300 down, and the next one covers the rest, so
              // they must be drawn from the top one down.
              const double y = 356 + i * i * 4.6 + i * 16;
              // The two stops at 0.32 and 0.34 make a sharp change from the bright tread to the
              // dark front of the step. The gradient grows with i, as the steps do.
              c.fill(box({0, y, wide, 300}),
                     Paint::linear({0, y}, {0, y + 26.0 + i * 8},
                                   {{0, 0xF6DFA8}, {0.32, 0xC8A878}, {0.34, 0x8E78A0}, {1, 0x5A4E8A}}));
              c.fill(box({0, y, wide, 3}), 0xFFF6D0);
              // Joints shift by 64 on every other step. They end just before the next step: on the
              // first at 376, where the second begins at about 377.
              for (int k = 0; k < 16; ++k)
                  c.line(polygon({{k * 128.0 + (i % 2) * 64, y + 3}, {k * 128.0 + (i % 2) * 64, y + 20.0 + i * 9}}),
                         Color(0x4A3E72, 0.4), 2);
          }
          spread(8, 7, 70, [&](double x, Dice dice) {
              const double h = dice.roll(100, 200);
              c.solid(box({x - 16, 370 - h, 32, h + 6}),
                      Paint::linear({x - 16, 0}, {x + 16, 0}, {{0, 0xFFF0C8}, {1, 0x9A84A8}}), scenic(0x5A4E7A, 0.9));
              c.solid(box({x - 23, 362 - h, 46, 13}, 4), 0xF6DFA8, scenic(0x5A4E7A, 0.9));
          });
          spread(20, 8, 30, [&](double x, Dice dice) {
              splinter(c, {x, dice.roll(120, 340)}, dice.roll(8, 18), dice.roll(0, 6));
          });
      },
      [](Canvas& c) {
          spread(14, 5, 90, [&](double x, Dice dice) {
              splinter(c, {x, dice.roll(600, 634)}, dice.roll(30, 56), dice.roll(0, 6));
          });
      }}},
    {{[](Canvas& c) { // a bell yard, where unions meet
          sky(c, {0, 0, wide, 460}, 0x4AA0E0, 0xA8DCF2, 0xFFF4D8);
          sun(c, {1300, 110}, 42);
          clouds(c, 8, 50, 190, 0xFFFFFF, 141, 1.2);
          land(c, {376, 50, 5, wide, 3}, 0xA8D4A8, 0x7AB088, 0.1);
          for (const double x : {300.0, 1400.0})
              round(x, 260, [&](double at) { castle(c, {at, 396}, 240, 0xF2E6D0, 0xC87A68, 0.3); });
      },
      [](Canvas& c) {
          spread(14, 5, 90, [&](double x, Dice dice) { roundTree(c, {x, 400}, dice.roll(90, 150), 0x6AAE5A, 0.5); });
          // Towers stand at the multiples of 512, 50 to either side, and an arcade from +60 to
          // +452 fills the space between two. The first tower lies on the seam and needs round.
          // With an even number of towers the roofs also alternate across the seam.
          for (int i = 0; i < 4; ++i) {
              arcade(c, i * 512.0 + 60, 392, 300, 402, 0xE0D0B8, 0.7);
              round(i * 512.0, 90, [&](double x) {
                  tower(c, {x, 404}, 100, 290, 0xF0E2C8, i % 2 == 0 ? Color(0xC8584A) : Color(0x4A7AB0), 0.75);
              });
          }
      },
      [](Canvas& c) {
          c.fill(box({0, 384, wide, 280}), Paint::linear({0, 384}, {0, 620}, {{0, 0xF2DCB0}, {1, 0xB08A62}}));
          for (int row = 0; row < 9; ++row) {
              const double y = 388 + row * row * 2.6 + row * 5, step = wide / std::round(36.0 - row * 2);
              for (double x = (row % 2) * step / 2; x < wide + step; x += step)
                  c.line(box({x - step, y, step - 4, 10.0 + row * 4}, 4), Color(0x8A6442, 0.28), 2);
          }
          c.fill(box({0, 380, wide, 6}), 0xFFF0D0);
          for (int i = 0; i < 8; ++i)
              round(i * 256.0 + 128, 150, [&](double x) {
                  c.solid(box({x - 6, 250, 12, 144}, 4), 0x9A704E, scenic(0x6A4A34, 0.9));
                  // i % 5 + 1 gives the elements 1 to 5, then 1 to 3 again for the last three
                  // flags.
                  const Color tone = colors::element(i % 5 + 1);
                  c.solid(polygon({{x + 6, 256}, {x + 70, 262}, {x + 52, 284}, {x + 72, 306}, {x + 6, 304}}), tone,
                          scenic(tone, 0.8));
              });
          for (const double x : {512.0, 1536.0}) stoneBell(c, {x, 404}, 190, 0xE0D0B8);
      },
      [](Canvas& c) {
          spread(10, 5, 130, [&](double x, Dice dice) { bush(c, {x, 652}, dice.roll(130, 200), 0x5AA050); });
          spread(7, 15, 60, [&](double x, Dice dice) { barrel(c, {x, 658}, dice.roll(70, 96)); });
      }},
     true,
     {1300, 110},
     42},
    {{[](Canvas& c) { // the first forest, light and friendly
          sky(c, {0, 0, wide, 460}, 0x5AB4E0, 0xB8E6D8, 0xFFF8D0);
          sun(c, {700, 120}, 40);
          clouds(c, 6, 50, 150, 0xFFFFFF, 151);
          land(c, {372, 50, 5, wide, 3}, 0xB8E0A8, 0x8CC49A, 0.1);
          spread(30, 3, 60, [&](double x, Dice dice) {
              fir(c, {x, dice.roll(370, 392)}, dice.roll(80, 130), 0x8CC8A0, 0.2);
          });
      },
      [](Canvas& c) {
          // One roll chooses the kind of tree, a second its size, so both kinds stand mixed in one
          // row without two spreads running into each other.
          spread(18, 6, 130, [&](double x, Dice dice) {
              dice.roll() > 0.45 ? roundTree(c, {x, 404}, dice.roll(170, 270), 0x62B052, 0.6)
                                 : fir(c, {x, 406}, dice.roll(190, 290), 0x3E9468, 0.6);
          });
          spread(12, 12, 120, [&](double x, Dice dice) { bush(c, {x, 410}, dice.roll(90, 160), 0x7CC45A, 0.6); });
      },
      [](Canvas& c) {
          const Ridge floor(370, 18, 5, wide, 3);
          ground(c, floor, 0xB0E07A, 0x5AA85A, 6);
          spread(18, 7, 50, [&](double x, Dice dice) {
              grass(c, {x, dice.roll(384, 410)}, dice.roll(20, 34), 0x52A244, 4);
          });
          spread(34, 9, 20, [&](double x, Dice dice) {
              const Point p{x, dice.roll(392, 540)};
              const Color tone = dice.roll() > 0.5 ? Color(0xFFFFFF) : Color(0xFFD45A);
              // Five petals, as 1.257 is a fifth of a full turn. They lie 4.5 out sideways but
              // only 3.4 up and down, so that the flower seems to lie on the ground. The middle is
              // drawn last, over the petals.
              for (int i = 0; i < 5; ++i)
                  c.fill(circle({p.x + std::cos(i * 1.257) * 4.5, p.y + std::sin(i * 1.257) * 3.4}, 3), tone);
              c.fill(circle(p, 2.4), 0xF09A3A);
          });
          spread(5, 4, 60, [&](double x, Dice dice) { toadstool(c, {x, 394}, dice.roll(34, 56), 0xE0604A); });
      },
      [](Canvas& c) {
          spread(40, 5, 60, [&](double x, Dice dice) {
              grass(c, {x, 646}, dice.roll(50, 92), 0x5AAA50, static_cast<std::uint64_t>(dice.roll(1, 99)));
          });
          spread(8, 15, 120, [&](double x, Dice dice) { fern(c, {x, 650}, dice.roll(70, 100), 0x4EA050); });
      }},
     true,
     {700, 120},
     40},
};

// Night turns everything to indigo and leaves the lamps their color.
Color byNight(const Color& day) {
    // The three weights add up to 1, so grey stays between 0 and 1 like the channels themselves.
    const double grey = day.red * 0.35 + day.green * 0.45 + day.blue * 0.2;
    // Both factors must hold. Red has to exceed blue by more than 0.42, in full from 0.62, and
    // green has to be above 0.62, in full from 0.745. The lamp yellow 0xFFC85A gives 1. A red like
    // 0xE0604A fails on green, and pale sand like 0xFFE2A0 fails on blue, so roofs and dunes do
    // not light up.
    const double lamp =
        std::clamp((day.red - day.blue - 0.42) * 5, 0.0, 1.0) * std::clamp((day.green - 0.62) * 8, 0.0, 1.0);
    // The squared part keeps the middle tones dark: a grey of 0.5 goes only 0.275 of the way to
    // the light blue. The lamps are mixed in last, or the indigo would dull them again.
    return Color(0x0C1230)
        .mixed(0x8C9CDC, grey * grey * 0.9 + grey * 0.1)
        .mixed(day, 0.13)
        .mixed(Color(0xFFC85A).dim(0.12), lamp * 0.9);
}

Color atDusk(const Color& day) {
    // Two ramps, from violet to red up to a grey of 0.6 and from red to gold above it. Both give
    // the same red at 0.6, so that no edge appears in a gradient. Change that color in both
    // branches.
    const double grey = day.red * 0.3 + day.green * 0.5 + day.blue * 0.2;
    const Color warm =
        grey < 0.6 ? Color(0x2A1A4A).mixed(0xC8605A, grey / 0.6) : Color(0xC8605A).mixed(0xFFD89A, (grey - 0.6) / 0.4);
    return day.mixed(warm, 0.55);
}

Color drained(const Color& day) {
    // Brightness alone chooses a tone between two greys, and 0.14 of the day color remains, so
    // that things can still be told apart.
    const double grey = day.red * 0.3 + day.green * 0.5 + day.blue * 0.2;
    return Color(0x282834).mixed(0xC8C8D0, grey).mixed(day, 0.14);
}

} // namespace

// The names carry the numbers under which the backgrounds are asked for: lands 1 to 13 are 011 to
// 023 by day and 031 to 043 by night, and the bell yard is 001 to 003 by day, dusk and night.
std::vector<Place> places() {
    std::vector<Place> all{{"bg_quest_001", firstForest, Place::Hour::Day},
                           {"bg_quest_004", firstForest, Place::Hour::Drained}};
    for (int i = 1; i <= 13; ++i) all.push_back({fmt::format("bg_quest_{:03}", 10 + i), i, Place::Hour::Day});
    for (int i = 1; i <= 13; ++i) all.push_back({fmt::format("bg_quest_{:03}", 30 + i), i, Place::Hour::Night});
    constexpr Place::Hour hours[] = {Place::Hour::Day, Place::Hour::Dusk, Place::Hour::Night};
    for (int i = 1; i <= 3; ++i) all.push_back({fmt::format("bg_union_{:03}", i), bellYard, hours[i - 1]});
    return all;
}

// Expects 1 to 26: list 13 is land 13 by day, list 14 land 1 by night. The range is not checked,
// and a greater number would reach the rows after the quest lands.
Place placeOfLand(int questList) {
    return questList <= 13 ? Place{"", questList, Place::Hour::Day} : Place{"", questList - 13, Place::Hour::Night};
}

// Draws one layer onto the canvas it is given. place.land and layer both count from 1 and are not
// checked, so 0 would read before the table. The order matters: paint by day, recolor for the
// hour, add the lights of the sky, then mix in the air.
void drawLayer(Canvas& canvas, const Place& place, int layer) {
    const Land& land = lands[place.land - 1];
    land.layers[layer - 1](canvas);
    switch (place.hour) {
    case Place::Hour::Day:
        break;
    case Place::Hour::Dusk:
        canvas.recolor(atDusk);
        break;
    case Place::Hour::Drained:
        canvas.recolor(drained);
        break;
    case Place::Hour::Night:
        canvas.recolor(byNight);
        // Leaves only the switch, so the air below is still mixed in. Moon and stars belong to the
        // rearmost layer, where the hills of later layers can cover them.
        if (layer > 1 || !land.open) break;
        // Drawn after the recoloring, which would darken them. The moon is 1.4 times as large as
        // the sun it replaces, 64.4 for a radius of 46, and so hides its disc.
        moon(canvas, land.sun, land.sunRadius * 1.4);
        stars(canvas, {0, 0, wide, 300}, 240, 77);
        break;
    }
    // What stands behind the units steps back a little, so that they stand out.
    const Color air = place.hour == Place::Hour::Night ? Color(0x3A4678) : Color(0xDCE6E4);
    // The front layer keeps its full colors; the others move 0.12 towards the air, the moon and
    // stars included.
    if (layer < layerCount) canvas.recolor([&](const Color& color) { return color.mixed(air, 0.12); });
}

// Shows the stretch from `from` to from + width, with the layers flattened from back to front. It
// paints the complete strips anew at each call, however narrow the view is.
Canvas view(const Place& place, double from, double width) {
    Canvas result(width, 640);
    for (int layer = 1; layer <= layerCount; ++layer) {
        Canvas strip(wide, 640);
        drawLayer(strip, place, layer);
        // The second copy continues the strip past its end. From 640 with a width of 1920 the
        // first copy ends at 1408 in the picture, and the second fills the rest. Two copies
        // suffice while from is between 0 and 2048 and from + width is at most 4096; beyond that
        // the picture stays empty.
        for (const double at : {-from, wide - from}) result.picture(strip, {at, 0, wide, 640});
    }
    return result;
}

} // namespace sample
