// Picture files and pixels.
#pragma once

#include "stage/base/Bytes.h"

namespace stage {

// PNG or JPEG data, told by content. Throws a std::runtime_error when it is neither, damaged, or too large.
[[nodiscard]] Pixels decodePicture(const Bytes& file);

} // namespace stage
