/*
 * Holds one set of settings for each run and lays a JSON file and then the environment variables
 * over it. The file is parsed before the first field is touched, so a damaged one leaves the
 * values as they were.
 */
#include "client/base/Settings.h"

#include "client/base/Run.h"
#include "stage/data/Value.h"
#include "stage/data/files.h"

#include <cctype>
#include <cstdlib>

namespace {

std::string variableFor(std::string_view field) {
    std::string name = "VANTOR_";
    for (const char letter : field) {
        // "storeIos" becomes VANTOR_STORE_IOS.
        if (std::isupper(static_cast<unsigned char>(letter))) name += '_';
        name += static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    }
    return name;
}

} // namespace

Settings& Settings::instance() {
    return runState<Settings>();
}

void Settings::load(const std::string& file) {
    stage::Value changes;
    if (stage::files::exists(file)) {
        const stage::Bytes bytes = stage::files::read(file);
        try {
            changes = stage::parseJson({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
        } catch (const stage::DataError& error) {
            // The parser sees only bytes, so the file's name is added here.
            throw stage::DataError(file + ": " + error.what());
        }
    }
    eachField(*this, [&](std::string_view name, std::string& value) {
        value = changes[name].toText(value);
        // Only an unset variable gives null; one set to empty text still replaces the value.
        if (const char* const variable = std::getenv(variableFor(name).c_str())) value = variable;
    });
}
