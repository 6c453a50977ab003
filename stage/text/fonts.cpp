/*
 * Keeps the fonts that a text can name. The packaged vector fonts are opened together on the first
 * call of Faces::instance(), and an error there throws; bitmap fonts come and go in a map by name.
 * Callers use a vector face by its index, which stays valid because faces are only ever added.
 */
#include "stage/text/fonts.h"

#include "stage/text/Faces.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace stage {
namespace {

// Where the distribution's font packages put them. The mincho comes in one weight only, too thin for a screen.
constexpr struct {
    const char *name, *file;
    double weight;
} PACKAGED[] = {
    {"mincho", "/usr/share/fonts/truetype/bizud-mincho/BIZUDPMincho-Regular.ttf", 0.034},
    {"display", "/usr/share/fonts/truetype/reggae/ReggaeOne-Regular.ttf", 0},
};

std::map<std::string, std::shared_ptr<const BitmapFont>, std::less<>>& bitmapFonts() {
    // Never destroyed: their textures must not go after what keeps track of them.
    static auto* const fonts = new std::map<std::string, std::shared_ptr<const BitmapFont>, std::less<>>;
    return *fonts;
}

} // namespace

// Never destroyed: texts may outlive everything else.
Faces& Faces::instance() {
    static Faces* const faces = new Faces;
    return *faces;
}

Faces::Faces() {
    if (FT_Init_FreeType(&_library) != 0) throw std::runtime_error("FreeType does not start");
    // The order counts: the first entry stands in for unknown names, and forLetter() searches from
    // the front.
    for (const auto& [name, file, weight] : PACKAGED) add(name, file, weight);
}

void Faces::add(const std::string& name, const std::string& file, double weight) {
    FT_Face glyphs = nullptr;
    if (FT_New_Face(_library, file.c_str(), 0, &glyphs) != 0) throw std::runtime_error("no font: " + file);
    // HarfBuzz gets the file by itself, independent of the FreeType face opened above.
    hb_blob_t* const data = hb_blob_create_from_file(file.c_str());
    hb_face_t* const face = hb_face_create(data, 0);
    // The font holds its own reference to the face, and the face one to the data, so ours can be
    // given up below.
    _faces.push_back({name, glyphs, hb_font_create(face), weight});
    hb_face_destroy(face);
    hb_blob_destroy(data);
}

int Faces::byName(std::string_view name) const {
    const auto found = std::ranges::find(_faces, name, &Face::name);
    return found == _faces.end() ? 0 : static_cast<int>(found - _faces.begin());
}

int Faces::forLetter(int wanted, char32_t letter) const {
    const auto has = [&](const Face& it) { return FT_Get_Char_Index(it.glyphs, letter) != 0; };
    if (has((*this)[wanted])) return wanted;
    const auto found = std::ranges::find_if(_faces, has);
    // A letter that no face has stays with the wanted one, which then draws its sign for a missing
    // glyph.
    return found == _faces.end() ? wanted : static_cast<int>(found - _faces.begin());
}

void registerBitmapFont(const std::string& name, std::shared_ptr<const BitmapFont> font) {
    if (font) {
        // Texts already laid out share ownership of the earlier font and keep it until their next
        // layout.
        bitmapFonts()[name] = std::move(font);
    } else {
        bitmapFonts().erase(name);
    }
}

std::shared_ptr<const BitmapFont> bitmapFont(std::string_view name) {
    // The map's transparent comparison finds a string_view without making a string of it.
    const auto found = bitmapFonts().find(name);
    return found == bitmapFonts().end() ? nullptr : found->second;
}

} // namespace stage
