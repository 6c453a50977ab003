/*
 * Lists the recipes for the UI's files: two atlases, a bitmap font and one icon for each skill.
 * uiRecipes() only gathers names and functions; the drawing, packing and PNG writing of an atlas
 * wait until its recipe's function is called.
 */
#include "sample/content/Catalogue.h"
#include "sample/content/Recipe.h"
#include "sample/content/ui/BitmapFont.h"
#include "sample/content/ui/Drawings.h"
#include "sample/content/ui/SkillIcons.h"
#include "stage/pack/writer.h"

#include <fmt/format.h>

#include <stdexcept>

namespace sample {

namespace {

Drawings allDrawings() {
    Drawings all;
    // Inserting skips a name that is there already, so of two drawings with one name the earlier
    // table's wins.
    for (const auto& some : {headerAndFooter(), panels(), buttons(), marks(), commonSkills(), unitParts(),
                             battleParts(), shopParts(), unionParts(), homeParts()})
        all.insert(some.begin(), some.end());
    return all;
}

// A picture and the places of its regions, beside each other.
Recipe atlas(const std::string& path) {
    std::vector<TextureEntry> entries;
    std::string told;
    for (const TextureEntry& entry : catalogueTextures())
        if (entry.file == path + ".png") {
            entries.push_back(entry);
            // An entry "bar" of 40 by 20 whose kind is 0 adds "bar 40 20 0;", so the text changes
            // with a name, a size, a kind or the order.
            told +=
                fmt::format("{} {} {} {};", entry.name, entry.width, entry.height, static_cast<int>(entry.slices.kind));
        }
    return {{path + ".png", path + ".xml"},
            [entries] {
                // Runs after atlas() has returned, hence the copy of the entries.
                const Drawings drawings = allDrawings();
                std::vector<stage::pack::Picture> pictures;
                for (const TextureEntry& entry : entries) {
                    const auto drawing = drawings.find(entry.name);
                    if (drawing == drawings.end()) throw std::runtime_error("nobody draws " + entry.name);
                    Canvas canvas(entry.width, entry.height);
                    drawing->second(canvas);
                    pictures.push_back({.name = entry.name,
                                        .pixels = canvas.pixels(),
                                        .whole = entry.slices.kind != Slices::Kind::None});
                }
                const stage::pack::Atlas made = stage::pack::packAtlas(std::move(pictures));
                // The sheet comes before the description, in the order of the two paths above.
                return std::vector<stage::Bytes>{stage::pack::writePng(made.sheet),
                                                 {made.description.begin(), made.description.end()}};
            },
            told};
}

} // namespace

std::vector<Recipe> uiRecipes() {
    std::vector<Recipe> recipes{atlas("ui/common/commonUI"), atlas("ui/page/myPage/myPageUI"), bitmapFont()};
    // Skills count from 1, and skill 7 becomes iconSkill_force_0007.png. The number is captured by
    // value because the loop is over when the icon is drawn.
    for (int skill = 1; skill <= skillCount; ++skill)
        recipes.push_back(picture(fmt::format("skillIcon/iconSkill_force_{:04}.png", skill), 120, 120,
                                  [skill](Canvas& c) { skillPicture(c, skill); }));
    return recipes;
}

} // namespace sample
