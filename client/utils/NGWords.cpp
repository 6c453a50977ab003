#include "client/utils/NGWords.h"

#include "stage/Stage.h"
#include "stage/data/files.h"

#include <sstream>

NGWords::NGWords() {
    const stage::Bytes file =
        stage::files::read(stage::Stage::instance().settings().packagedFolder + "/assets/data/ngWords.txt");
    std::istringstream lines(std::string(file.begin(), file.end()));
    for (std::string line; std::getline(lines, line);)
        if (!line.empty()) ngWords.push_back(line);
}
