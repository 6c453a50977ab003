#include "sample/content/Recipe.h"

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <thread>

namespace sample {

namespace {

namespace fs = std::filesystem;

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
    return {std::istreambuf_iterator<char>(in), {}};
}

void write(const fs::path& file, const stage::Bytes& bytes) {
    if (fs::exists(file) && read(file) == bytes) return; // players fetch again what has a new time
    fs::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

// Tells one state of a file or folder of the source tree from another.
std::uint64_t stateOf(const std::string& path) {
    const fs::path root = fs::path(SOURCE_FOLDER) / path;
    std::vector<fs::path> files;
    if (fs::is_directory(root)) {
        for (const auto& entry : fs::recursive_directory_iterator(root))
            if (entry.is_regular_file()) files.push_back(entry.path());
        std::sort(files.begin(), files.end());
    } else if (fs::exists(root)) {
        files.push_back(root);
    } else {
        throw std::runtime_error("a recipe reads " + path + ", which does not exist");
    }
    std::uint64_t state = 0xCBF29CE484222325;
    const auto add = [&state](const auto& bytes) {
        for (const auto byte : bytes) state = (state ^ static_cast<std::uint8_t>(byte)) * 0x100000001B3;
    };
    for (const fs::path& file : files) {
        add(file.string().substr(std::string_view(SOURCE_FOLDER).size()));
        add(read(file));
    }
    return state;
}

struct Order {
    Recipe recipe;
    std::uint64_t state; // of everything that the recipe follows
};

std::vector<Order> allOrders() {
    std::map<std::string, std::uint64_t> states;
    const auto state = [&states](const std::string& path) {
        const auto [known, isNew] = states.try_emplace(path);
        if (isNew) known->second = stateOf(path);
        return known->second;
    };
    std::vector<Order> orders;
    for (const auto& kitchen : kitchens) {
        for (Recipe& recipe : kitchen.recipes()) {
            recipe.reads.push_back(std::string("sample/content/") + kitchen.folder);
            if (kitchen.recipes != soundRecipes)
                recipe.reads.insert(recipe.reads.end(), {"sample/content/draw", "stage/pack", "stage/skeletal/data.h"});
            std::uint64_t sum = 0;
            for (const std::string& path : recipe.reads) sum = sum * 31 + state(path);
            orders.push_back({std::move(recipe), sum});
        }
    }
    return orders;
}

// Which state of its sources each file was made from, kept beside the files.
using Ledger = std::map<std::string, std::uint64_t>;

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
        bool picked = false, fresh = true;
        for (const std::string& path : order.recipe.paths) {
            if (!wanted.insert(path).second) throw std::runtime_error("two recipes make " + path);
            const auto made = ledger.find(path);
            fresh = fresh && made != ledger.end() && made->second == order.state && fs::exists(root / path);
            picked = picked || path.find(filter) != std::string::npos;
        }
        if (picked && !fresh) due.push_back(std::move(order));
    }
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
        for (std::size_t i = next++; i < due.size(); i = next++) {
            const auto& [recipe, state] = due[i];
            try {
                const std::vector<stage::Bytes> files = recipe.cook();
                if (files.size() != recipe.paths.size()) throw std::runtime_error("makes another number of files");
                for (std::size_t f = 0; f < files.size(); ++f) write(root / recipe.paths[f], files[f]);
                const std::scoped_lock lock(mutex);
                for (const std::string& path : recipe.paths) ledger[path] = state;
            } catch (const std::exception& error) {
                const std::scoped_lock lock(mutex);
                fmt::print(stderr, "{}: {}\n", recipe.paths.front(), error.what());
                ++failures;
            }
        }
    };
    std::vector<std::jthread> cooks;
    for (unsigned i = 0; i < std::max(1U, std::thread::hardware_concurrency()); ++i) cooks.emplace_back(cook);
    cooks.clear();
    writeLedger(ledgerFile, ledger);
    fmt::print("content: {} recipes cooked, {} files in all\n", due.size(), wanted.size());
    return failures;
}

} // namespace sample
