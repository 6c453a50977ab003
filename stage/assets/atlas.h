// The regions of a texture atlas.
#pragma once

#include "stage/render/Texture.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace stage {

// The JSON that pack::packAtlas writes, and its sheet. Throws DataError when it is damaged.
[[nodiscard]] std::vector<std::pair<std::string, TexturePtr>> readAtlas(std::string_view description,
                                                                        const TexturePtr& sheet);

} // namespace stage
