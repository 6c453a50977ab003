/*
 * Writes a color as # and six lowercase hex digits.
 */
#include "client/ui/widgets/Color.h"

#include <fmt/format.h>

std::string Color::toCSSStyleString(int color) {
    return fmt::format("#{:06x}", color);
}
