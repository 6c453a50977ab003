/*
 * Gives tests the generated content, which is made by the first call that needs a file of it and
 * then read from build/content. The catalogue comes straight from the source folder and makes
 * nothing. Pictures are decoded once and kept for the whole run, and a region is cut from its
 * atlas picture with the help of the description lying beside it.
 */
#include "tests/sample/content/Content.h"

#include "sample/content/Recipe.h"

#include <cairo.h>

#include <cstring>
#include <fstream>
#include <map>
#include <memory>
#include <stdexcept>

namespace content {

namespace {

// The static holds the path once the content is made. If making it throws, the static stays unset
// and the next call tries again.
const std::string& folder() {
    static const std::string made = [] {
        std::string path = SOURCE_FOLDER "/build/content";
        if (sample::makeContent(path) != 0) throw std::runtime_error("some content could not be made");
        return path;
    }();
    return made;
}

} // namespace

const nlohmann::json& catalogue() {
    static const nlohmann::json all = [] {
        std::ifstream in(SOURCE_FOLDER "/sample/content/catalogue.json");
        return nlohmann::json::parse(in);
    }();
    return all;
}

stage::Bytes bytes(const std::string& path) {
    std::ifstream in(folder() + "/" + path, std::ios::binary);
    if (!in) throw std::runtime_error("there is no " + path);
    return {std::istreambuf_iterator<char>(in), {}};
}

// The returned reference stays good while more pictures are loaded, since a std::map does not move
// its entries.
const stage::Pixels& picture(const std::string& path) {
    static std::map<std::string, stage::Pixels> known;
    const auto [entry, isNew] = known.try_emplace(path);
    if (!isNew) return entry->second;
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_from_png((folder() + "/" + path).c_str()), cairo_surface_destroy);
    if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS) {
        // Takes the empty placeholder out again, or the next call for this path would return a
        // picture of no size instead of throwing.
        known.erase(entry);
        throw std::runtime_error(path + " is no picture");
    }
    stage::Pixels pixels(cairo_image_surface_get_width(surface.get()), cairo_image_surface_get_height(surface.get()));
    // Without an alpha channel cairo leaves the fourth byte undefined, so such pictures are made
    // opaque.
    const bool clear = cairo_image_surface_get_format(surface.get()) == CAIRO_FORMAT_ARGB32;
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            const auto* const from =
                cairo_image_surface_get_data(surface.get()) + y * cairo_image_surface_get_stride(surface.get()) + x * 4;
            auto* const to = pixels.at(x, y);
            // On a little-endian machine cairo's pixels lie as blue, green, red, alpha, so 10 20
            // 30 255 becomes 30 20 10 255. The colors stay multiplied by alpha.
            to[0] = from[2], to[1] = from[1], to[2] = from[0], to[3] = clear ? from[3] : 255;
        }
    return entry->second = std::move(pixels);
}

Region region(const std::string& atlas, const std::string& name) {
    const stage::Pixels& sheet = picture(atlas);
    const stage::Bytes text = bytes(atlas.substr(0, atlas.rfind('.')) + ".xml");
    const auto description = nlohmann::json::parse(text);
    for (const auto& entry : description.at("regions")) {
        if (entry.at("name") != name) continue;
        const int x = entry.at("x"), y = entry.at("y"), width = entry.at("width"), height = entry.at("height");
        // The offsets of a frame are zero or negative. With {-3, -2, 20, 10} the result is 20 by
        // 10 and the piece starts at column 3, row 2. Without a frame the piece is the whole
        // result.
        const auto frame = entry.value("frame", std::vector<int>{0, 0, width, height});
        Region result{stage::Pixels(frame[2], frame[3]), entry.contains("frame")};
        for (int row = 0; row < height; ++row)
            std::memcpy(result.pixels.at(-frame[0], row - frame[1]), sheet.at(x, y + row),
                        static_cast<std::size_t>(width) * 4);
        return result;
    }
    throw std::runtime_error(atlas + " has no region " + name);
}

} // namespace content
