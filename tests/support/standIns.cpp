/*
 * Builds white pictures from the sizes in the catalogue and keeps them by file name for later
 * calls. A file with several textures becomes an atlas, a sheet together with its description; one
 * with a single texture is just a picture.
 */
#include "tests/support/standIns.h"

#include "stage/data/Value.h"
#include "stage/data/files.h"
#include "stage/pack/writer.h"

#include <algorithm>
#include <stdexcept>

using stage::Value;

namespace {

stage::Bytes whitePng(int width, int height) {
    stage::Pixels pixels(width, height);
    // All four channels at 255 make it white and fully opaque.
    std::ranges::fill(pixels.rgba, 255);
    return stage::pack::writePng(pixels);
}

// All regions of an atlas lie on one another, so its sheet is small and quickly read.
std::map<std::string, stage::Bytes> make(const std::string& file) {
    const stage::Bytes json = stage::files::read(SOURCE_FOLDER "/sample/content/catalogue.json");
    const Value catalogue = stage::parseJson(std::string(json.begin(), json.end()));
    Value regions = Value::list();
    int width = 0, height = 0;
    for (const Value& texture : catalogue["textures"].items()) {
        if (texture["file"].text() != file) continue;
        const Value& size = texture["size"];
        regions.add({{"name", texture["name"]}, {"x", 0}, {"y", 0}, {"width", size[0]}, {"height", size[1]}});
        // The sheet needs only the greatest width and the greatest height, since all regions start
        // at 0, 0: 40x10 and 20x30 fit on 40x30.
        width = std::max(width, size[0].toInt32());
        height = std::max(height, size[1].toInt32());
    }
    if (regions.size() == 0) throw std::invalid_argument("the catalogue has no picture " + file);
    std::map<std::string, stage::Bytes> files{{file, whitePng(width, height)}};
    if (regions.size() > 1) {
        const std::string description = stage::writeJson({{"regions", regions}});
        // The description takes the sheet's path with another ending, so a.png brings a.xml,
        // though its content is JSON.
        files[file.substr(0, file.rfind('.')) + ".xml"].assign(description.begin(), description.end());
    }
    return files;
}

} // namespace

const std::map<std::string, stage::Bytes>& standIns(const std::string& file) {
    static std::map<std::string, std::map<std::string, stage::Bytes>> made;
    // When make throws, nothing is stored. Entries of a map stay in place as others are added, so
    // references given out earlier remain valid.
    if (!made.contains(file)) made.emplace(file, make(file));
    return made.at(file);
}
