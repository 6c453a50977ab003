// vantor [--size WIDTHxHEIGHT] [--storage FOLDER] [--settings FILE] [--visit FOLDER] [LINK...]
#include "app/visit.h"
#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/core/Vantor.h"
#include "stage/Stage.h"
#include "stage/data/files.h"

#include <cstdio>
#include <cstring>

namespace {

// Picks the platform's folder when no storage folder is given, and names the stage as well.
constexpr const char* NAME = "vantor";

constexpr const char* USAGE = R"(vantor [options] [link]
  --size WIDTHxHEIGHT  of the window; 1136x640 when not given
  --storage FOLDER     keeps everything of the player here
  --settings FILE      addresses and the like, as JSON
  --visit FOLDER       plays a short visit by itself and leaves pictures here
)";

// One text field for each option that takes a text; an empty one means that the option was not
// given, and main and stageSettings test for just that.
struct Options {
    int width = 1136, height = 640;
    std::string storage, settings, visit;
    std::vector<std::string> links;
};

// An option takes the argument after it as its value, and whatever does not begin with two dashes
// is a link. So "--size 800x600 abc" gives width 800, height 600 and one link, "abc". An option
// given twice keeps its last value.
Options parse(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        if (!name.starts_with("--")) {
            options.links.emplace_back(name);
            continue;
        }
        // An option at the very end has no value to read.
        if (i + 1 == count) throw std::invalid_argument(USAGE);
        const std::string value = arguments[++i];
        // Both numbers must be read. "--size 800" reads only one, falls through to the table
        // below, finds no field for its name there and ends in the usage text, as an unknown
        // option does.
        if (name == "--size" && std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) == 2) continue;
        std::string* const text = name == "--storage"    ? &options.storage
                                  : name == "--settings" ? &options.settings
                                  : name == "--visit"    ? &options.visit
                                                         : nullptr;
        if (!text) throw std::invalid_argument(USAGE);
        *text = value;
    }
    return options;
}

// Fills the client's own settings first and then copies from them what the stage needs, so that
// both work with the same folders.
stage::Settings stageSettings(const Options& options) {
    Settings& settings = Settings::instance();
    const std::string folder = options.storage.empty() ? stage::files::platformFolders(NAME).storage : options.storage;
    if (!options.settings.empty() && !stage::files::exists(options.settings))
        throw std::invalid_argument("There is no settings file " + options.settings);
    // Only a file named on the command line has to exist, by the check above; the one in the
    // storage folder is not checked here.
    settings.load(options.settings.empty() ? folder + "/settings.json" : options.settings);
    // Comes after the load, so that a folder from the command line wins over one in the file.
    if (!options.storage.empty()) {
        settings.storageFolder = options.storage;
        settings.cacheFolder = options.storage + "/cache";
    }
    stage::Settings it;
    it.name = NAME;
    it.title = "ヴェルモラ";
    it.icon = "assets/windowIcon.png";
    it.width = options.width;
    it.height = options.height;
    // On a visit nobody calls run(); the frames are asked for one by one.
    it.byHand = !options.visit.empty();
    it.cacheFolder = settings.cacheFolder;
    it.storageFolder = settings.storageFolder;
    it.packagedFolder = settings.packagedFolder;
    it.platform = settings.platform;
    it.arguments = options.links;
    return it;
}

} // namespace

// The stage has to be there before the game starts on it. Ends with the game's own exit code, or
// with 2 after an exception, whose message goes to stderr; the usage text takes that way too.
int main(int count, char** arguments) {
    try {
        const Options options = parse(count, arguments);
        stage::Stage stage(stageSettings(options));
        Vantor::start();
        if (options.visit.empty()) {
            stage.run();
        } else {
            visit(stage, options.visit);
        }
        // Read while the game is still up, before Run::end().
        const int code = Vantor::exitCode();
        Run::end();
        return code;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
