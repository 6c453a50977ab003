/*
 * Gathers the recipes for the scenery: the banners first, then the catalogue's textures that have
 * a drawing under their name, then the layers of the lands. A catalogue entry without a drawing is
 * passed over in silence. The land recipes hold a function that draws and packs its layer when it
 * is called.
 */
#include "sample/content/Catalogue.h"
#include "sample/content/scenery/Banners.h"
#include "sample/content/scenery/Lands.h"
#include "sample/content/scenery/Screens.h"
#include "stage/pack/writer.h"

#include <fmt/format.h>

namespace sample {

namespace {

// Rows above the highest thing drawn are not worth keeping: layers stand on their lower edge.
stage::Pixels withoutEmptyTop(stage::Pixels pixels) {
    // The search stops one row short of the bottom, so a wholly transparent picture keeps one row
    // instead of shrinking to no height.
    int top = 0;
    const auto isEmpty = [&](int y) {
        for (int x = 0; x < pixels.width; ++x)
            if (pixels.at(x, y)[3] != 0) return false;
        return true;
    };
    while (top < pixels.height - 1 && isEmpty(top)) ++top;
    pixels.rgba.erase(pixels.rgba.begin(), pixels.rgba.begin() + static_cast<std::ptrdiff_t>(top) * pixels.width * 4);
    pixels.height -= top;
    return pixels;
}

} // namespace

std::vector<Recipe> sceneryRecipes() {
    std::vector<Recipe> recipes = banners();
    Drawings pictures = screens();
    pictures.merge(maps());
    for (const TextureEntry& entry : catalogueTextures())
        if (const auto drawing = pictures.find(entry.name); drawing != pictures.end())
            recipes.push_back(picture(entry.file, entry.width, entry.height, drawing->second));
    // The recipes outlive this loop, so their functions copy the place and the layer; references
    // would dangle.
    for (const Place& place : places())
        for (int layer = 1; layer <= layerCount; ++layer)
            recipes.push_back({{fmt::format("bg/{}_{}.atf", place.name, layer)}, [=] {
                                   Canvas canvas(2048, 640);
                                   drawLayer(canvas, place, layer);
                                   return std::vector<stage::Bytes>{
                                       stage::pack::writePng(withoutEmptyTop(canvas.pixels()))};
                               }});
    return recipes;
}

} // namespace sample
