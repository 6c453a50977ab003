// What the beaten leave behind, and the souls of results and draws.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"
#include "sample/content/ui/Drawings.h"

#include <fmt/format.h>

namespace sample::effects {

namespace {

constexpr double height = 46; // of a thing on the ground

// Made while the program's statics are set up, so its making must not come to depend on a static
// of another source file, whose turn may be later.
const Piece shadow = pieces::solid(
    "shadow", 60, 24,
    [](Canvas& c) {
        c.cast(oval({-18, -4, 36, 8}), Color(0x0A0614, 0.55), {0, 0}, 6);
    },
    0.5);

// Jumps out, falls, bounces twice and waits; then flies off with a trail of light.
Effect dropped(const std::string& name, const Piece& thing, const Color& tone) {
    const Piece light = pieces::glow(44, tone.faded(0.55)), star = pieces::twinkle(11, tone.lit(0.7));
    // Captured by value, like all the actions here: they are run after dropped() has returned,
    // when its pieces would be gone.
    const auto rest = [=](Act& it) {
        it.show(shadow, {});
        it.show(light, {.every = 2, .y = -height / 2, .alpha = Curve(0.6) + wave(0.3, 2)});
    };
    return {
        name,
        {{"drop", 0.8,
          [=](Act& it) {
              // The shadow is small and faint while the thing is in the air and reaches full size
              // at 0.42, when it lands.
              it.show(shadow, {.size = {{0, 0.4}, {0.2, 0.5}, {0.42, 1}}, .alpha = {{0, 0}, {0.3, 0.6}, {0.42, 1}}});
              // Fades in to 0.6, the level round which the light then pulses in "stay".
              it.show(light, {.y = -height / 2, .alpha = {{0.5, 0}, {0.8, 0.6}}});
              // The times of all these curves belong together. The thing is held by its middle, so
              // it rests at -23, half its height. At 0.42 it is squeezed to 0.78 and reaches only
              // 17.9 down, which is why its middle sinks to -19 there: the foot stays near the
              // ground. Change one curve and the landing no longer fits.
              it.show(thing, {.x = {{0, 0}, {0.1, -2}, {0.42, 6}, {0.62, 2}, {0.8, 0}},
                              .y = {{0, -70},
                                    {0.08, -104},
                                    {0.17, -118},
                                    {0.27, -100},
                                    {0.42, -height / 2 + 4},
                                    {0.52, -44},
                                    {0.62, -height / 2 + 1},
                                    {0.68, -30},
                                    {0.75, -height / 2}},
                              .turn = {{0, -160}, {0.42, 8}, {0.52, -7}, {0.62, 3}, {0.75, 0}},
                              .size = {{0, 0.3}, {0.12, 1}},
                              .wide = {{0.38, 1}, {0.42, 1.18}, {0.5, 0.96}, {0.62, 1.06}, {0.72, 1}},
                              .high = {{0.38, 1}, {0.42, 0.78}, {0.5, 1.05}, {0.62, 0.93}, {0.72, 1}}});
              it.burst(star, {.at = 0.42, .lasts = 0.35, .count = 4, .y = -8, .reach = 40, .from = 190, .to = 350});
          },
          "stay"},
         {"stay", 2,
          [=](Act& it) {
              // Comes first so that shadow and light lie behind the thing.
              rest(it);
              it.show(thing, {.every = 2, .y = Curve(-height / 2 - 2) + wave(-2, 2, 0.25)});
              it.show(star, {.at = 0.9,
                             .lasts = 0.5,
                             .x = 11,
                             .y = -height + 8,
                             .turn = {{0, 0}, {0.5, 50}},
                             .size = {{0, 0}, {0.2, 1.1}, {0.5, 0}}});
          },
          "stay"},
         {"move", 0.4,
          [=](Act& it) {
              it.show(light, {.y = -6, .size = Curve(1.2) + wave(0.2, 0.2)});
              // A whole turn in the 0.4 seconds of the action, so the end joins the beginning
              // while "move" repeats.
              it.show(thing, {.y = -6, .turn = {{0, 0}, {0.4, 360}}, .size = 0.86});
              it.drift(star, {.every = 0.4, .count = 5, .area = {-16, -22, 32, 32}, .y = 10, .size = 1});
          },
          "move"}}};
}

// One row makes two effects: `drop` names the one that falls and `icon` the one that floats.
struct Soul {
    const char *drop, *icon;
    Color tone;
    int grade;  // 0 to 2: plain, with a gleam, crowned
    char badge; // + for a bonus, ^ for what strengthens
};
constexpr Soul souls[] = {
    {"itemSoul_01", "iconItm_soul_regularBlue", 0x5AB4F0, 0, 0},
    {"itemSoul_02", "iconItm_soul_regularSilver", 0xC4D0E0, 1, 0},
    {"itemSoul_03", "iconItm_soul_regularGold", 0xFFC83A, 2, 0},
    {"itemSoul_04", "iconItm_soul_plusRed", 0xF2705A, 0, '+'},
    {"itemSoul_05", "iconItm_soul_plusGold", 0xFFC83A, 2, '+'},
    {"itemSoul_06", "iconItm_soul_reinforceBlue", 0x5AB4F0, 0, '^'},
    {"itemSoul_07", "iconItm_soul_reinforceGold", 0xFFC83A, 2, '^'},
};

// An echo that has calmed down: a drop of light with a face.
Piece soulPiece(const Soul& soul, double size) {
    // The size is part of the name because each soul is made twice, at 50 and at 78. The piece is
    // a fifth larger than the soul, as crown, badge and their outlines reach the edge of the grid
    // or past it.
    return pieces::solid(fmt::format("{}_{:g}", soul.drop, size), size * 1.2, size * 1.2, [=](Canvas& c) {
        // All is drawn on a grid of 100 with its middle at {50, 50}. At size 50 the scale is 0.5
        // and the shift -25, which brings that middle to {0, 0}.
        c.placed({size / 100, 0, 0, size / 100, -size / 2, -size / 2}, [&] {
            // Keeps lines from getting too thin on small souls. At 78 the factor stays 1 and the
            // outline is 4.2 * 0.78, about 3.3; at 50 it is 1.2, so the outline is 2.5 instead of
            // 2.1.
            const double px = std::max(1.0, 60 / size);
            const Finish look{.outline = 4.2 * px, .soft = 16, .shadow = 0.35, .light = 0.6};
            c.solid(
                drop({17, 8, 66, 88}),
                Paint::radial(
                    {40, 50}, 62,
                    {{0, soul.tone.mixed(colors::white, 0.75)}, {0.45, soul.tone.lit(0.25)}, {1, soul.tone.dim(0.12)}}),
                look);
            c.fill(oval({29, 46, 12, 20}).turned(0.35, {35, 56}), Color(0xFFFFFF, 0.85));
            for (const double x : {43.0, 63.0}) c.fill(oval({x - 4, 58, 8, 12}), colors::ink);
            c.line(thread({{47, 76}, {53, 81}, {59, 76}}), colors::ink, 3 * px);
            if (soul.grade == 2)
                c.solid(polygon({{32, 32}, {27, 6}, {41, 17}, {50, 1}, {59, 17}, {73, 6}, {68, 32}}), 0xFFE27A, look);
            if (soul.grade == 1) c.solid(circle({50, 16}, 9), 0xF4FAFF, look);
            // What follows belongs to the badge alone; anything meant for all souls must be drawn
            // above.
            if (soul.badge == 0) return;
            c.solid(circle({80, 78}, 19), soul.badge == '+' ? Color(0xE2483A) : Color(0x3F9C6A), look);
            // The plus is two strokes joined into one shape. Any badge other than '+' gets the
            // arrow.
            const Shape sign = soul.badge == '+' ? polygon({{80, 67}, {80, 89}}) + polygon({{69, 78}, {91, 78}})
                                                 : thread({{70, 82, true}, {80, 70, true}, {90, 82, true}});
            c.line(sign, colors::white, 6.5);
        });
    });
}

// It floats in its own light, and rings now and then.
Effect floating(const Soul& soul) {
    // Pulse, bobbing and sparks all take this long, and the ring is over at 1.8, so the loop
    // closes without a jump.
    const double period = 2.4;
    const Piece body = soulPiece(soul, 78), light = pieces::glow(62, soul.tone.faded(0.7)),
                ring = pieces::ring(52, 2, soul.tone.lit(0.6)), star = pieces::twinkle(12, soul.tone.lit(0.75));
    return {soul.icon,
            {{"start", period,
              [=](Act& it) {
                  it.show(light, {.size = Curve(1) + wave(0.08, period), .alpha = Curve(0.75) + wave(0.2, period)});
                  it.rings(ring, {.at = 0.6, .lasts = 1.2, .from = 0.4, .alpha = 0.8});
                  // Opposite signs at the same shift: the soul gets narrower as it gets taller, as
                  // if it were soft.
                  it.show(body, {.y = wave(-4, period),
                                 .wide = Curve(1) + wave(0.03, period, 0.3),
                                 .high = Curve(1) + wave(-0.03, period, 0.3)});
                  it.drift(star, {.every = period,
                                  .count = 3 + soul.grade * 2,
                                  .area = {-36, -16, 72, 44},
                                  .y = -40,
                                  .size = 0.9,
                                  .seed = 3});
              },
              "start"}}};
}

// The soul opens, and somebody stands there.
Effect revealing() {
    const Color gold = 0xFFE08A;
    // Names no action to follow. The glows and rays fade to 0 by their end, and rings and sparks
    // are over by 0.58 and 0.59, so nothing is left standing at 0.6.
    return {"revealing", {{"start", 0.6, [=](Act& it) {
                               it.show(pieces::glow(70, gold), {.size = {{0, 0.2}, {0.16, 1.25}, {0.6, 1.5}},
                                                                .alpha = {{0, 1}, {0.2, 1}, {0.6, 0}}});
                               it.show(pieces::rays(90, 12, gold), {.turn = {{0, 0}, {0.6, 40}},
                                                                    .size = {{0, 0.2}, {0.2, 1}, {0.6, 1.15}},
                                                                    .alpha = {{0, 0.9}, {0.25, 0.7}, {0.6, 0}}});
                               it.rings(pieces::ring(74, 3, 0xFFF3C8), {.lasts = 0.5, .count = 2, .apart = 0.08});
                               it.burst(pieces::twinkle(12, 0xFFF6D8),
                                        {.at = 0.04, .lasts = 0.55, .count = 10, .reach = 84, .fall = 12, .spin = 90});
                               it.show(pieces::glow(40, colors::white), {.lasts = 0.3,
                                                                         .size = {{0, 0.4}, {0.1, 1.5}, {0.3, 0.6}},
                                                                         .alpha = {{0, 1}, {0.14, 1}, {0.3, 0}}});
                           }}}};
}

std::vector<Effect> gold() {
    return {dropped("itemGold", pieces::picture("coin", icons::coin, height), 0xFFD060)};
}

std::vector<Effect> soulsOfAll() {
    std::vector<Effect> all;
    // The falling soul is 50 high, a little more than other things on the ground; the floating one
    // below is 78.
    for (const Soul& soul : souls) all.push_back(dropped(soul.drop, soulPiece(soul, height + 4), soul.tone));
    for (const Soul& soul : souls) all.push_back(floating(soul));
    all.push_back(revealing());
    return all;
}

std::vector<Effect> evolutionItems() {
    std::vector<Effect> all;
    const Drawings pictures = marks();
    for (int id = 1; id <= 14; ++id) {
        const std::string number = fmt::format("{:02}", id);
        const Drawing draw = pictures.at("iconEvItem_" + number);
        // The drawing is made for a field of 80 by 80, so it goes onto a canvas of its own first
        // and is then set down at 46, round the middle. The lambda keeps its own copy of the
        // drawing, as `pictures` ends with this function.
        const Piece thing = pieces::solid("evolution_" + number, height, height, [draw](Canvas& c) {
            Canvas own(80, 80);
            draw(own);
            c.picture(own, {-height / 2, -height / 2, height, height});
        });
        // Ids 4 to 13 run twice through the five elements: 4 and 9 give 1, 8 and 13 give 5. The
        // first three and the last get gold.
        all.push_back(dropped("itemEv_" + number, thing,
                              id >= 4 && id <= 13 ? colors::element((id - 4) % 5 + 1).lit(0.2) : Color(0xFFD880)));
    }
    return all;
}

} // namespace

Packs itemPacks() {
    return {{"item/iconItm_gold.skel", gold},
            {"item/iconItm_souls.skel", soulsOfAll},
            {"item/iconItm_evolution.skel", evolutionItems}};
}

} // namespace sample::effects
