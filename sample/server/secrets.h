// Names that nobody can guess, and what is kept of those that only their owner may know.
#pragma once

#include <string>
#include <string_view>

namespace sample {

[[nodiscard]] std::string randomId(); // 32 hexadecimal digits
[[nodiscard]] std::string digest(std::string_view secret, std::string_view salt);

} // namespace sample
