// Shows made content as the game lays it out, so that somebody can look at it.
#pragma once

#include "sample/content/Catalogue.h"
#include "sample/content/draw/Canvas.h"

#include <map>
#include <string>

namespace sample {

class Gallery final {
public:
    explicit Gallery(std::string folder); // of the made content

    [[nodiscard]] const Canvas& file(const std::string& path); // a picture of its own
    void show(Canvas& canvas, const std::string& name, Point at, double scale = 1);
    void stretch(Canvas& canvas, const std::string& name, const Rect& place); // by its slices, where it has any

private:
    struct Region {
        const Canvas* sheet;
        Rect stored;
        Point offset; // of what was trimmed away
    };
    void readAtlas(const std::string& path);
    void copy(Canvas& canvas, const Region& region, const Rect& from, const Rect& to);

    std::string _folder;
    std::map<std::string, Canvas> _files;
    std::map<std::string, Region> _regions;
    std::map<std::string, TextureEntry> _entries;
};

} // namespace sample
