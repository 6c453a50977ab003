// What players type to take their account to another device.
#pragma once

#include "client/ui/core/InputTextManager.h"

[[nodiscard]] InputTextFormat mailAddressFormat(double width);
[[nodiscard]] InputTextFormat passwordFormat(double width);

// What the game itself can say against the two; empty when the server may be asked.
[[nodiscard]] std::string accountInputFault(const std::string& mailAddress, const std::string& password);
