/*
 * Reads a whole file from the packaged data folder and splits it into lines.
 */
#include "client/utils/packagedLines.h"

#include "stage/Stage.h"
#include "stage/data/files.h"

#include <sstream>

std::vector<std::string> packagedLines(std::string_view file) {
    const stage::Bytes bytes =
        stage::files::read(stage::Stage::instance().settings().packagedFolder + "/assets/data/" + std::string(file));
    std::istringstream text(std::string(bytes.begin(), bytes.end()));
    std::vector<std::string> lines;
    for (std::string line; std::getline(text, line);)
        if (!line.empty()) lines.push_back(line);
    return lines;
}
