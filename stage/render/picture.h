// Picture files and pixels.
#pragma once

#include "stage/base/Bytes.h"

namespace stage {

// PNG or JPEG data, told by its first bytes.
[[nodiscard]] bool isPicture(const Bytes& file);
// Throws a std::runtime_error when it is none, damaged, or too large.
[[nodiscard]] Pixels decodePicture(const Bytes& file);

} // namespace stage
