// The fonts that texts name. No font of the machine is ever used, so that every machine measures the same.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace stage {

class BitmapFont;

// "mincho" and "display" are there from the start. Glyphs that a font lacks come from the others, in order of adding.
// Throws when the file is no font.
void addFont(const std::string& name, const std::string& file);

// Replaces an earlier font of this name; none removes it.
void registerBitmapFont(const std::string& name, std::shared_ptr<const BitmapFont> font);
[[nodiscard]] std::shared_ptr<const BitmapFont> bitmapFont(std::string_view name); // none when the name is no such font

} // namespace stage
