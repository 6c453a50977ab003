#include "client/native/androidextension/AndroidCapabilities.h"

#include "client/base/CommonConstant.h"
#include "client/base/Settings.h"
#include "stage/Stage.h"
#include "stage/data/files.h"

#include <algorithm>
#include <cstdio>
#include <sstream>

namespace {

std::string read(const std::string& file) {
    try {
        const stage::Bytes bytes = stage::files::read(file);
        return {bytes.begin(), bytes.end()};
    } catch (const std::exception& error) {
        std::fprintf(stderr, "[AndroidCapabilities] build.prop open error. %s\n", error.what());
        return "";
    }
}

} // namespace

void AndroidCapabilities::reload() {
    _isSuccess = false;
    if (!CommonConstant::isAndroid()) return;
    std::string file = Settings::instance().propertiesFile;
    if (file.empty()) file = stage::Stage::instance().settings().packagedFolder + "/assets/data/build.prop";
    std::string text = read(file);
    _isSuccess = !text.empty();
    std::ranges::replace(text, '\r', '\n');
    std::istringstream lines(text);
    for (std::string line, property, value; std::getline(lines, line);) {
        std::istringstream parts(line);
        value.clear(); // there may be none
        std::getline(parts, property, '=');
        std::getline(parts, value, '='); // a further "=" ends the value
        eachField(static_cast<DeviceProperties&>(*this), [&](std::string_view name, std::string& field) {
            std::string wanted = "ro." + std::string(name);
            std::ranges::replace(wanted, '_', '.');
            if (property == wanted) field = value;
        });
    }
}
