/*
 * Turns an atlas description in JSON into textures by name that are regions of one picture. The
 * picture and the list of regions are checked first, then each region passes the bounds test
 * before a texture is made from it. One bad region throws DataError for the whole atlas, so a
 * caller gets no partial map.
 */
#include "stage/assets/atlas.h"

#include "stage/data/Value.h"

#include <cmath>

namespace stage {
namespace {

constexpr double LARGEST_FRAME = 16'384;

// A region lies on whole pixels of the picture, and its frame holds all of it.
bool isSound(const Rect& place, const std::optional<Rect>& frame, const Texture& picture) {
    // NaN fails these comparisons, so it is refused too.
    const auto within = [](double start, double length, double size) {
        return start >= 0 && length >= 1 && start + length <= size && start == std::floor(start) &&
               length == std::floor(length);
    };
    if (!within(place.x, place.width, picture.storedWidth())) return false;
    if (!within(place.y, place.height, picture.storedHeight())) return false;
    // A frame's x and y are zero or negative: negated, they give the region's place inside it.
    // With x = -2 and width 40, a region 30 wide covers 2 to 32 and fits.
    return !frame || (within(-frame->x, place.width, std::min(frame->width, LARGEST_FRAME)) &&
                      within(-frame->y, place.height, std::min(frame->height, LARGEST_FRAME)));
}

} // namespace

std::unordered_map<std::string, TexturePtr> readAtlas(std::string_view description, const TexturePtr& picture) {
    std::unordered_map<std::string, TexturePtr> regions;
    const Value atlas = parseJson(description);
    if (!picture || !atlas["regions"].isList()) throw DataError("an atlas lacks its picture or its regions");
    for (const Value& it : atlas["regions"].items()) {
        const std::string& name = it["name"].text();
        // A position of -1 fails isSound, where 0 would pass as a real one.
        const Rect place{it["x"].toReal(-1), it["y"].toReal(-1), it["width"].toReal(), it["height"].toReal()};
        std::optional<Rect> frame;
        if (const Value& box = it["frame"]; !box.isNone()) {
            frame = {box[0].toReal(), box[1].toReal(), box[2].toReal(), box[3].toReal()};
        }
        if (!isSound(place, frame, *picture)) throw DataError("the atlas region \"" + name + "\" is damaged");
        // Of two regions with one name, the later wins.
        regions[name] = Texture::region(picture, place, frame);
    }
    return regions;
}

} // namespace stage
