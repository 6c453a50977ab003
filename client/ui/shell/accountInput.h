// What players type to take their account to another device.
#pragma once

#include "client/ui/shell/InputTextManager.h"

[[nodiscard]] InputTextFormat mailAddressFormat(double width);
[[nodiscard]] InputTextFormat passwordFormat(double width);

// The message for an invalid address or password; empty when both may be sent.
[[nodiscard]] std::string accountInputFault(const std::string& mailAddress, const std::string& password);
