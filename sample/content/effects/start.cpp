// What stands on the screen from the first second on: the spinner, the title, the home page.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

namespace sample::effects {

namespace {

// A bell that swings and rings while something gets ready.
std::vector<Effect> spinner() {
    // Everything that repeats does so in 1.6 seconds or in half of that, so the animation can
    // follow itself without a jump. A new movement has to fit in the same way.
    const double period = 1.6;
    const Piece ring = pieces::ring(84, 2.5, 0xFFE9B8), note = pieces::note(26, 0xFFE08A);
    return {{"loadingIndicator",
             {{"animation", period,
               [=](Act& it) {
                   it.show(pieces::glow(110, Color(0xFFC85A, 0.5)), {.alpha = Curve(0.75) + wave(0.25, period / 2)});
                   // The two rings start at 0.25 and 1.05, half a period apart, one for each half
                   // of the swing.
                   for (const double at : {0.25, 0.25 + period / 2})
                       it.rings(ring, {.at = at, .lasts = 0.9, .every = period, .y = 6, .from = 0.35});
                   // The frame is raised by 42 and the bell inside it lowered by 42. The bell
                   // stays where it was, but it now turns about a point above its middle, as if it
                   // hung there.
                   it.within({.y = -42, .turn = wave(26, period)}, [&] { it.show(pieces::bell(88), {.y = 42}); });
                   it.drift(note, {.every = period,
                                   .count = 3,
                                   .area = {-56, -10, 112, 20},
                                   .y = -74,
                                   .sway = 8,
                                   .vary = 0.3,
                                   .seed = 5});
               },
               "animation"}}}};
}

// --- The title

struct Letter {
    const char* text;
    double size, x, y, turn;
};
constexpr Letter name[] = {{"ヴ", 166, -258, 0, -5},
                           {"ェ", 112, -148, 24, -2},
                           {"ル", 142, -30, -4, 0},
                           {"モ", 142, 104, -4, 2},
                           {"ラ", 164, 238, 2, 5}};

const Piece tagline = pieces::solid("tagline", 520, 90, [](Canvas& c) {
    ribbon(c, {-225, -30, 450, 46}, 0xB8402E, 44);
    c.text("音の帰る場所へ", {-180, -30, 360, 46},
           {.size = 27, .color = 0xFFF8E0, .edge = 5, .edgeColor = 0x4A1A1A, .face = Face::Display});
});

// Everything, as it stands `t` seconds after the last letter; before that it comes in.
void emblem(Act& it, bool arriving) {
    // The loop in title lasts 16 seconds, and the repeats of 4, 8 and 16 below all divide it, so
    // its end meets its beginning. The rays turn by 90 degrees in that time, four steps of the
    // 22.5 between 16 rays, and look the same again.
    constexpr double period = 16;
    const double over = it.seconds();
    // While arriving, the curve is used; afterwards the still value stands in for it. That value
    // must equal the last one of the curve, as 0.36, 0.7 and -270 do below, or the picture jumps
    // when the loop takes over.
    const auto from = [&](const Curve& curve, double still = 1) { return arriving ? curve : Curve(still); };
    it.show(pieces::glow(420, Color(0xFFE9A8, 0.85)),
            {.y = -100, .high = 0.62, .alpha = from({{0, 0}, {0.5, 0.25}, {1.2, 0.36}}, 0.36)});
    it.within({.y = -120, .size = from({{0.1, 0}, {0.7, 1}}), .alpha = from({{0.1, 0}, {0.8, 0.7}}, 0.7)}, [&] {
        it.show(pieces::rays(430, 16, Color(0xFFDF8A, 0.7)), {.every = period, .turn = {{0, 0}, {period, 90}}});
    });
    it.rings(pieces::ring(300, 3, 0xFFF3C8), {.at = 1, .lasts = 3, .every = 4, .y = -170, .from = 0.16, .alpha = 0.7});

    // The bell over the letters rings them awake.
    it.within({.y = from({{0, -420}, {0.32, -262}, {0.42, -286}, {0.54, -270}}, -270),
               .turn = arriving ? Curve{{0.3, 0}, {0.5, 16}, {0.9, -14}, {1.3, 10}, {1.8, -6}, {over, 0}} : wave(8, 4)},
              [&] { it.show(pieces::bell(118), {.y = 54}); });
    if (arriving)
        it.rings(pieces::ring(420, 5, 0xFFF3C8), {.at = 0.34, .lasts = 1, .count = 3, .apart = 0.16, .y = -190});

    // All rims come first and all faces after them, so that the rim of one letter does not lie
    // over the face of its neighbour.
    for (const bool rims : {true, false})
        for (std::size_t i = 0; i < std::size(name); ++i) {
            const Letter& l = name[i];
            // The letters start at 0.5, 0.59, 0.68, 0.77 and 0.86. The last has settled 0.3 later,
            // at 1.16, which is when the flash at the end begins, so a further letter would shift
            // that too.
            const double at = 0.5 + 0.09 * static_cast<double>(i), phase = static_cast<double>(i) * 0.09;
            it.within(
                {.at = arriving ? at : 0,
                 .x = l.x,
                 .y = l.y - 100,
                 .turn = l.turn,
                 .size = from({{0, 0.2}, {0.1, 1.3}, {0.2, 0.94}, {0.3, 1}}),
                 .alpha = from({{0, 0}, {0.07, 1}})},
                [&] {
                    pieces::letter(it, l.text, {.size = l.size}, rims, {.every = 4, .y = wave(2.5, 4, -phase)});
                    // The gleam runs over the letters one after another through phase, twice in
                    // each loop. Leaving out the pass of the rims keeps it from being shown
                    // double.
                    if (!rims && !arriving)
                        it.show(pieces::wordsOfLight(l.text, {.size = l.size}),
                                {.at = 2 + phase, .lasts = 0.5, .every = 8, .alpha = {{0, 0}, {0.16, 0.75}, {0.5, 0}}});
                });
        }
    it.show(tagline,
            {.y = 10, .wide = from({{1.15, 0}, {1.35, 1.08}, {1.5, 1}}), .alpha = from({{1.15, 0}, {1.2, 1}})});
    it.drift(
        pieces::twinkle(17, 0xFFF8DC),
        {.every = 4, .count = 12, .area = {-330, -190, 660, 170}, .y = -12, .alpha = arriving ? 0.0 : 1.0, .seed = 12});
    if (arriving) {
        it.burst(pieces::twinkle(20, 0xFFF3C8),
                 {.at = 1.2, .lasts = 1, .count = 22, .y = -100, .reach = 420, .fall = 60, .flat = 0.5, .spin = 90});
        it.show(pieces::glow(460, colors::white),
                {.at = 1.16, .lasts = 0.5, .y = -100, .high = 0.5, .alpha = {{0, 0}, {0.08, 0.9}, {0.5, 0}}});
    }
}

std::vector<Effect> title() {
    // The start leads into the loop, which then follows itself. Its 16 seconds must stay the same
    // as the period in emblem.
    return {{"title",
             {{"start", 2.4, [](Act& it) { emblem(it, true); }, "loop"},
              {"loop", 16, [](Act& it) { emblem(it, false); }, "loop"}}}};
}

} // namespace

Packs startPacks() {
    return {{"ui/common/loadingIndicator.skel", spinner}, {"ui/page/titlePage/title.skel", title}};
}

} // namespace sample::effects
