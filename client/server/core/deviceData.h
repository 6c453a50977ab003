// How this device describes itself to the server. Empty when it does not know.
#pragma once

#include <string>

[[nodiscard]] std::string deviceInfo();
[[nodiscard]] std::string osVersion();
