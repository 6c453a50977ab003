// The fonts that texts name. No font of the machine is ever used, so that every machine measures the same.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace stage {

class BitmapFont;

// Beside "mincho" and "display", which lend each other the glyphs that one of them lacks. Replaces an earlier font of
// this name; none removes it.
void registerBitmapFont(const std::string& name, std::shared_ptr<const BitmapFont> font);
[[nodiscard]] std::shared_ptr<const BitmapFont> bitmapFont(std::string_view name); // none when the name is no such font

} // namespace stage
