// The vector fonts, as HarfBuzz and FreeType want them. Only for those who shape and draw texts.
#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <string>
#include <string_view>
#include <vector>

namespace stage {

class Faces final {
public:
    [[nodiscard]] static Faces& instance();

    struct Face {
        std::string name;
        FT_Face glyphs;    // draws them
        hb_font_t* shaper; // chooses and places them, in units of the em
        double weight;     // added to the width of every stroke, as a share of the em
    };
    [[nodiscard]] const Face& operator[](int index) const { return _faces[static_cast<std::size_t>(index)]; }
    [[nodiscard]] int byName(std::string_view name) const; // the first one when the name is unknown
    // The wanted face if it has the letter, else another that does.
    [[nodiscard]] int forLetter(int wanted, char32_t letter) const;

private:
    Faces();
    void add(const std::string& name, const std::string& file, double weight);

    FT_Library _library = nullptr;
    std::vector<Face> _faces;
};

} // namespace stage
