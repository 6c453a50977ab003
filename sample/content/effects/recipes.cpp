/*
 * Turns each effect pack into a recipe that yields one file at its path. The recipe keeps a copy
 * of the function, which runs only when the recipe does. A new source of packs must join the list
 * in allPacks.
 */
#include "sample/content/Recipe.h"
#include "sample/content/effects/Effects.h"

namespace sample {

std::vector<Recipe> effectRecipes() {
    std::vector<Recipe> recipes;
    for (const effects::Pack& it : effects::allPacks())
        recipes.push_back(
            {{it.path}, [effects = it.effects] { return std::vector<stage::Bytes>{effects::pack(effects())}; }});
    return recipes;
}

namespace effects {

Packs allPacks() {
    Packs all;
    for (const auto& part : {startPacks, homePacks, itemPacks, battlePacks, markPacks, hitPacks, cutinPacks, skillPacks,
                             statePacks, castingPacks, gachaPacks, unitPacks, storyPacks}) {
        const Packs packs = part();
        all.insert(all.end(), packs.begin(), packs.end());
    }
    return all;
}

} // namespace effects

} // namespace sample
