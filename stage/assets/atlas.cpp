#include "stage/assets/atlas.h"

#include "stage/data/Value.h"

namespace stage {

std::vector<std::pair<std::string, TexturePtr>> readAtlas(std::string_view description, const TexturePtr& sheet) {
    const Value atlas = parseJson(description);
    if (!atlas["regions"].isList()) throw DataError("this is no atlas");
    std::vector<std::pair<std::string, TexturePtr>> regions;
    for (const Value& it : atlas["regions"].items()) {
        const Rect place{it["x"].toReal(), it["y"].toReal(), it["width"].toReal(), it["height"].toReal()};
        if (place.x < 0 || place.y < 0 || place.empty() || place.right() > sheet->storedWidth() ||
            place.bottom() > sheet->storedHeight())
            throw DataError("the region " + it["name"].toText() + " lies outside its picture");
        const Value& frame = it["frame"];
        regions.emplace_back(it["name"].toText(),
                             Texture::region(sheet, place,
                                             frame.isNone()
                                                 ? std::nullopt
                                                 : std::optional(Rect{frame[0].toReal(), frame[1].toReal(),
                                                                      frame[2].toReal(), frame[3].toReal()})));
    }
    return regions;
}

} // namespace stage
