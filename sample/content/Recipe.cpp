/*
 * Decides which content files are out of date, cooks those on several threads and deletes what no
 * recipe makes any more. Each recipe gets a number hashed from the code of its folder, the folders
 * that code includes from, and its own `told`. The ledger keeps that number for each file made,
 * and a recipe is due when the number differs or a file is gone. Orders are gathered and checked
 * on the calling thread before the cooks start, and the ledger is written after they have all
 * ended.
 */
#include "sample/content/Recipe.h"

#include "sample/world/Names.h"

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace sample {

namespace {

namespace fs = std::filesystem;

// The folder name is joined to "sample/content/" to find the code whose state counts for these
// recipes, so it has to be the folder their code lies in.
const struct {
    const char* folder;
    std::vector<Recipe> (*recipes)();
} kitchens[] = {{"ui", uiRecipes},
                {"scenery", sceneryRecipes},
                {"figures", figureRecipes},
                {"effects", effectRecipes},
                {"sounds", soundRecipes}};

stage::Bytes read(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("cannot read " + file.string());
    return {std::istreambuf_iterator<char>(in), {}};
}

void write(const fs::path& file, const stage::Bytes& bytes) {
    if (fs::exists(file) && read(file) == bytes) return; // players fetch again what has a new time
    fs::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    // Flushing here brings a failed write to light; the destructor would drop the error silently.
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

const fs::path sources = SOURCE_FOLDER;

// This is 64-bit FNV-1a. The cast keeps bytes above 127 from being sign-extended, which would
// change the upper bits too.
std::uint64_t stateOf(const std::string& text) {
    std::uint64_t state = 0xCBF29CE484222325;
    for (const char letter : text) state = (state ^ static_cast<std::uint8_t>(letter)) * 0x100000001B3;
    return state;
}

// Order counts: 1 then 2 gives 33 from a start of 0, while 2 then 1 gives 63. Callers must
// therefore go through their parts in a fixed order.
std::uint64_t sum(std::uint64_t before, std::uint64_t next) {
    return before * 31 + next;
}

// The code of a folder, and the other folders that it includes from.
struct Code {
    std::uint64_t state = 0;
    std::set<std::string> includes;
};

Code codeIn(const std::string& folder) {
    static const auto program = fs::last_write_time("/proc/self/exe");
    // A directory is listed in no particular order, and `sum` would give another state for another
    // order.
    std::set<fs::path> files; // in a fixed order
    for (const auto& entry : fs::directory_iterator(sources / folder))
        if (entry.path().extension() == ".h" || entry.path().extension() == ".cpp") files.insert(entry.path());
    Code code;
    for (const fs::path& file : files) {
        if (fs::last_write_time(file) > program)
            throw std::runtime_error(file.string() +
                                     " is newer than this program, which would pass off old work as new");
        const stage::Bytes bytes = read(file);
        const std::string text(bytes.begin(), bytes.end());
        code.state = sum(code.state, stateOf(text));
        std::istringstream in(text);
        for (std::string line; std::getline(in, line);)
            for (const std::string start : {"#include \"sample/content/", "#include \"stage/pack/"})
                if (line.starts_with(start)) {
                    // The opening `#include "` is 10 characters long, so an include of
                    // "sample/content/draw/Canvas.h" yields "sample/content/draw".
                    const std::string path = line.substr(10, line.rfind('/') - 10);
                    if (path != "sample/content") code.includes.insert(path); // nothing is drawn there
                }
    }
    return code;
}

// What figures take from their rows. They stand on banners and icons too.
std::uint64_t stateOfUnits() {
    std::string rows;
    for (const auto& [id, unit] : units())
        rows += fmt::format("{} {} {} {};", id, unit.root_unit_id, unit.def_rarity, unit.def_attribute);
    return stateOf(rows);
}

// Of all that draws or composes for the recipes of a folder.
std::uint64_t stateOfKitchen(const std::string& folder) {
    // Kept between calls, so that a folder shared by several kitchens is read and hashed once.
    static std::map<std::string, Code> known;
    std::set<std::string> seen{folder};
    std::vector<std::string> open{folder};
    while (!open.empty()) {
        const std::string next = open.back();
        open.pop_back();
        if (!known.contains(next)) known[next] = codeIn(next);
        // A folder enters `open` only when it is new to `seen`, so folders that include from each
        // other do not go round for ever.
        for (const std::string& included : known[next].includes)
            if (seen.insert(included).second) open.push_back(included);
    }
    std::uint64_t state = seen.contains("sample/content/figures") ? stateOfUnits() : 0;
    for (const std::string& one : seen) state = sum(state, known[one].state);
    return state;
}

struct Order {
    Recipe recipe;
    std::uint64_t state; // of everything that the recipe follows
};

std::vector<Order> allOrders() {
    std::vector<Order> orders;
    for (const auto& kitchen : kitchens) {
        const std::uint64_t code = stateOfKitchen(std::string("sample/content/") + kitchen.folder);
        for (Recipe& recipe : kitchen.recipes()) {
            // This has to come before the recipe is moved away, since it reads `told`.
            const std::uint64_t state = sum(code, stateOf(recipe.told));
            orders.push_back({std::move(recipe), state});
        }
    }
    return orders;
}

// Which state of its sources each file was made from, kept beside the files.
using Ledger = std::map<std::string, std::uint64_t>;

// A line is the state in hex, one space and the path, which may itself hold spaces as it runs to
// the end of the line. A missing file gives an empty ledger, and then every recipe counts as
// stale.
Ledger readLedger(const fs::path& file) {
    Ledger ledger;
    std::ifstream in(file);
    std::uint64_t state = 0;
    for (std::string path; in >> std::hex >> state && in.get() && std::getline(in, path);) ledger[path] = state;
    return ledger;
}

void writeLedger(const fs::path& file, const Ledger& ledger) {
    std::string text;
    for (const auto& [path, state] : ledger) text += fmt::format("{:x} {}\n", state, path);
    write(file, {text.begin(), text.end()});
}

} // namespace

int makeContent(const std::string& folder, const std::string& filter) {
    const fs::path root = folder, ledgerFile = root / ".made";
    Ledger ledger = readLedger(ledgerFile);
    std::vector<Order> due;
    std::set<std::string> wanted;
    for (Order& order : allOrders()) {
        // One stale file makes the whole recipe due, and one path that matches the filter is
        // enough to pick it. A recipe without paths is never picked, so `paths.front()` below has
        // something to name.
        bool picked = false, fresh = true;
        for (const std::string& path : order.recipe.paths) {
            if (!wanted.insert(path).second) throw std::runtime_error("two recipes make " + path);
            const auto made = ledger.find(path);
            fresh = fresh && made != ledger.end() && made->second == order.state && fs::exists(root / path);
            picked = picked || path.find(filter) != std::string::npos;
        }
        if (picked && !fresh) due.push_back(std::move(order));
    }
    // `wanted` holds the paths of all recipes, picked or not; otherwise a filtered run would
    // delete whatever lies outside its filter. Only files listed in the ledger are removed.
    for (auto made = ledger.begin(); made != ledger.end();) {
        if (wanted.contains(made->first)) {
            ++made;
        } else {
            fs::remove(root / made->first);
            made = ledger.erase(made);
        }
    }

    std::atomic<std::size_t> next = 0;
    std::atomic<int> failures = 0;
    std::mutex mutex;
    const auto cook = [&] {
        // Each `next++` hands an index to one cook alone. A cook leaves when it draws a number
        // past the end.
        for (std::size_t i = next++; i < due.size(); i = next++) {
            const auto& [recipe, state] = due[i];
            try {
                const std::vector<stage::Bytes> files = recipe.cook();
                if (files.size() != recipe.paths.size()) throw std::runtime_error("makes another number of files");
                for (std::size_t f = 0; f < files.size(); ++f) write(root / recipe.paths[f], files[f]);
                const std::scoped_lock lock(mutex);
                // Entered only after all files of the recipe are written. A recipe that fails
                // keeps its old entries.
                for (const std::string& path : recipe.paths) ledger[path] = state;
            } catch (const std::exception& error) {
                const std::scoped_lock lock(mutex);
                fmt::print(stderr, "{}: {}\n", recipe.paths.front(), error.what());
                ++failures;
            }
        }
    };
    // A container may lend far fewer processors than it tells of, and each recipe takes memory.
    std::vector<std::jthread> cooks;
    // hardware_concurrency may return 0 when it cannot tell, which becomes 1; 64 becomes 16.
    for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1U, 16U); ++i) cooks.emplace_back(cook);
    // Destroying a jthread joins it, so from here on the ledger can be read without the lock.
    cooks.clear();
    writeLedger(ledgerFile, ledger);
    fmt::print("content: {} recipes cooked, {} files in all\n", due.size(), wanted.size());
    return failures;
}

} // namespace sample
