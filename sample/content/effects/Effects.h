// All effects of the game, by the files that hold them.
#pragma once

#include "sample/content/effects/Show.h"

#include <functional>
#include <string>
#include <vector>

namespace sample::effects {

struct Pack {
    std::string path; // below the content root
    std::function<std::vector<Effect>()> effects;
};
using Packs = std::vector<Pack>;

[[nodiscard]] Packs startPacks(); // the spinner and the title
[[nodiscard]] Packs homePacks();
[[nodiscard]] Packs itemPacks();
[[nodiscard]] Packs battlePacks(); // captions and wipes
[[nodiscard]] Packs markPacks();
[[nodiscard]] Packs hitPacks();
[[nodiscard]] Packs cutinPacks();
[[nodiscard]] Packs skillPacks();
[[nodiscard]] Packs statePacks();
[[nodiscard]] Packs castingPacks();
[[nodiscard]] Packs gachaPacks();
[[nodiscard]] Packs unitPacks();
[[nodiscard]] Packs storyPacks(); // of the tutorial and of unions

[[nodiscard]] Packs allPacks();

} // namespace sample::effects
