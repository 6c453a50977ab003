/*
 * Lists what is to be made of the units and speakers: a skeleton for both, and pictures for the
 * units. Nothing is drawn here, as a recipe holds a function that cooks its bytes when it is
 * called.
 */
#include "sample/content/Recipe.h"
#include "sample/content/figures/Portrait.h"
#include "sample/content/figures/Skeleton.h"
#include "sample/content/figures/Story.h"
#include "stage/pack/writer.h"

#include <fmt/format.h>

namespace sample {

std::vector<Recipe> figureRecipes() {
    using namespace figures;
    std::vector<Recipe> recipes;
    const auto add = [&](const std::string& path, const std::function<stage::Bytes()>& cook) {
        recipes.push_back({{path}, [cook] { return std::vector<stage::Bytes>{cook()}; }});
    };
    for (const Unit& unit : units()) {
        const std::string name = fileId(unit), file = "unit/" + name;
        // The recipe outlives this loop but keeps the unit by reference, so units() must hand out
        // objects that live on; name is copied.
        add(file + ".skel", [&unit, name] { return skeleton(name, unit.build(), unit.motions); });
        add(file + "_thumb.atf", [&unit] { return stage::pack::writePng(thumbnail(unit).pixels()); });
        if (unit.hasPicture)
            add(file + "_picture.atf", [&unit] { return stage::pack::writePng(picture(unit).pixels()); });
    }
    for (const Speaker& speaker : speakers()) {
        const std::string name = fmt::format("character_{:05}", speaker.id);
        add("scenario/" + name + ".skel",
            [&speaker, name] { return skeleton(name, speaker.build(), speaker.motions, 1); });
    }
    return recipes;
}

} // namespace sample
