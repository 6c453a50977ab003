// What stands on the screen from the first second on: the spinner, the title, the home page.
#include "sample/content/effects/Effects.h"
#include "sample/content/effects/Pieces.h"

namespace sample::effects {

namespace {

// A bell that swings and rings while something gets ready.
std::vector<Effect> spinner() {
    const double period = 1.6;
    const Piece ring = pieces::ring(84, 2.5, 0xFFE9B8), note = pieces::note(26, 0xFFE08A);
    return {{"loadingIndicator",
             {{"animation", period,
               [=](Act& it) {
                   it.show(pieces::glow(110, Colour(0xFFC85A, 0.5)), {.alpha = Curve(0.75) + wave(0.25, period / 2)});
                   for (const double at : {0.25, 0.25 + period / 2})
                       it.rings(ring, {.at = at, .lasts = 0.9, .every = period, .y = 6, .from = 0.35});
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

} // namespace

Packs startPacks() {
    return {{"ui/common/loadingIndicator.skel", spinner}};
}

} // namespace sample::effects
