// Reads the description that packAtlas writes.
#pragma once

#include "stage/render/Texture.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace stage::pack {

// The named regions of the atlas's picture. Throws DataError when the description is damaged or of another picture.
[[nodiscard]] std::unordered_map<std::string, TexturePtr> readAtlas(std::string_view description,
                                                                    const TexturePtr& picture);

} // namespace stage::pack
