/*
 * Draws named pieces of two texture atlases onto a canvas, at one scale or stretched by their
 * slices. The constructor fills the tables; drawing then looks a name up twice, since the entry
 * gives the full size and the slices while the region gives the pixels in a sheet. Both ways of
 * drawing end in copy(), which puts trimmed margins back. Atlas sheets and single pictures share
 * one cache of decoded files, and the regions point into it.
 */
#include "sample/sheets/Gallery.h"

#include <cairo.h>
#include <nlohmann/json.hpp>

#include <array>
#include <fstream>
#include <stdexcept>

namespace sample {

Gallery::Gallery(std::string folder) : _folder(std::move(folder)) {
    for (TextureEntry& entry : catalogueTextures()) {
        const std::string name = entry.name;
        _entries.emplace(name, std::move(entry));
    }
    readAtlas("ui/common/commonUI");
    readAtlas("ui/page/myPage/myPageUI");
}

const Canvas& Gallery::file(const std::string& path) {
    // A map leaves its elements where they are, so returned references and the sheet pointers in
    // the regions stay good as more files come in.
    if (const auto known = _files.find(path); known != _files.end()) return known->second;
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_from_png((_folder + "/" + path).c_str()), cairo_surface_destroy);
    // Cairo tells of a missing or broken file by the status of the surface, not by a null pointer.
    if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS) throw std::runtime_error("cannot read " + path);
    Canvas canvas(cairo_image_surface_get_width(surface.get()), cairo_image_surface_get_height(surface.get()));
    cairo_set_source_surface(canvas.cairo(), surface.get(), 0, 0);
    cairo_paint(canvas.cairo());
    return _files.emplace(path, std::move(canvas)).first->second;
}

void Gallery::readAtlas(const std::string& path) {
    const Canvas& sheet = file(path + ".png");
    std::ifstream in(_folder + "/" + path + ".xml");
    const auto atlas = nlohmann::json::parse(in);
    for (const auto& region : atlas.at("regions")) {
        Region result{&sheet, {region.at("x"), region.at("y"), region.at("width"), region.at("height")}, {}};
        // A frame that starts at -3, -5 gives the offset 3, 5: the stored pixels begin that far
        // inside the untrimmed picture.
        if (const auto frame = region.find("frame"); frame != region.end())
            result.offset = {-frame->at(0).get<double>(), -frame->at(1).get<double>()};
        // A name found in both atlases keeps the region read first.
        _regions.emplace(region.at("name").get<std::string>(), result);
    }
}

void Gallery::copy(Canvas& canvas, const Region& region, const Rect& from, const Rect& to) {
    // From is measured in the untrimmed picture and must have a size, as the scale divides by it.
    // With offset 3 and from.x 0, stored.x is -3, so painting starts 3 pixels in and the margin
    // stays bare.
    const Rect stored{from.x - region.offset.x, from.y - region.offset.y, from.width, from.height};
    const double sx = to.width / from.width, sy = to.height / from.height;
    cairo_t* const cairo = canvas.cairo();
    cairo_save(cairo);
    cairo_rectangle(cairo, to.x, to.y, to.width, to.height);
    cairo_clip(cairo);
    const Rect seen = stored.cut({0, 0, region.stored.width, region.stored.height});
    cairo_translate(cairo, to.x, to.y);
    cairo_scale(cairo, sx, sy);
    cairo_rectangle(cairo, seen.x - stored.x, seen.y - stored.y, seen.width, seen.height);
    cairo_set_source_surface(cairo, cairo_get_target(region.sheet->cairo()), -region.stored.x - stored.x,
                             -region.stored.y - stored.y);
    cairo_fill(cairo);
    cairo_restore(cairo);
}

// The size comes from the entry, so trimmed margins count towards the place a piece takes.
void Gallery::show(Canvas& canvas, const std::string& name, Point at, double scale) {
    if (!_regions.contains(name)) throw std::runtime_error("no atlas holds " + name);
    const TextureEntry& entry = _entries.at(name);
    copy(canvas, _regions.at(name), {0, 0, entry.width, entry.height},
         {at.x, at.y, entry.width * scale, entry.height * scale});
}

void Gallery::stretch(Canvas& canvas, const std::string& name, const Rect& place) {
    const TextureEntry& entry = _entries.at(name);
    const Slices& cut = entry.slices;
    const bool nine = cut.kind == Slices::Kind::Nine;
    // Where the pieces begin along one side, in the picture and in its place: the outer ones keep their size.
    struct Side {
        std::array<double, 4> from, to;
    };
    // Length 100 with first 20 and second 50, wanted 300 from 10, gives from 0, 20, 70, 100 and to
    // 10, 30, 280, 310: only the middle grows.
    const auto side = [](double length, double first, double second, double start, double wanted) {
        const double last = length - first - second;
        return Side{{0, first, first + second, length}, {start, start + first, start + wanted - last, start + wanted}};
    };
    // Both outer pieces get no length and are skipped below, which leaves one piece that
    // stretches.
    const auto plain = [](double length, double start, double wanted) {
        return Side{{0, 0, length, length}, {start, start, start + wanted, start + wanted}};
    };
    const Side across = nine ? side(entry.width, cut.centre.x, cut.centre.width, place.x, place.width)
                        : cut.kind == Slices::Kind::Three && !cut.upright
                            ? side(entry.width, cut.first, cut.second, place.x, place.width)
                            : plain(entry.width, place.x, place.width);
    const Side down = nine ? side(entry.height, cut.centre.y, cut.centre.height, place.y, place.height)
                      : cut.kind == Slices::Kind::Three && cut.upright
                          ? side(entry.height, cut.first, cut.second, place.y, place.height)
                          : plain(entry.height, place.y, place.height);
    const Region& region = _regions.at(name);
    for (std::size_t y = 0; y < 3; ++y)
        for (std::size_t x = 0; x < 3; ++x) {
            const Rect from{across.from[x], down.from[y], across.from[x + 1] - across.from[x],
                            down.from[y + 1] - down.from[y]};
            const Rect to{across.to[x], down.to[y], across.to[x + 1] - across.to[x], down.to[y + 1] - down.to[y]};
            if (!from.empty() && !to.empty()) copy(canvas, region, from, to);
        }
}

} // namespace sample
