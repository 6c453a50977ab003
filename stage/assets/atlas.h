// The regions of a texture atlas.
#pragma once

#include "stage/render/Texture.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace stage {

// By name, from the JSON that pack::packAtlas writes. Throws DataError when that is damaged or of another picture.
[[nodiscard]] std::unordered_map<std::string, TexturePtr> readAtlas(std::string_view description,
                                                                    const TexturePtr& picture);

} // namespace stage
