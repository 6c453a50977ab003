// Includes run downwards through the rooms of docs/architecture.md.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace {

// A larger index lies lower. Rooms in one inner list share a floor and may include each other;
// otherwise only lower floors may be included. A new folder under client needs an entry here,
// unless it lies in a listed room.
const std::vector<std::vector<std::string>> FLOORS = {
    {"core"},
    {"tutorial"},
    {"ui/page"},
    {"battleSystem"}, // its picture
    {"ui/scenario"},
    {"ui/units"},
    {"ui/shell"},
    {"ui/widgets"},
    {"payment"},
    {"server/api"},
    {"server/core", "server/data"},
    {"battleSystem/rules", "battleSystem/data"},
    {"filesystem", "language", "error"},
    {"database", "framework"},
    {"native"},
    {"utils", "base"},
};
// The small headers through which a page reaches up.
const std::vector<std::string> STAIRS = {"client/tutorial/TutorialData.h"};

// Counted from the roof; -1 for what lies in no room.
int floorOf(const std::string& path) {
    if (path.starts_with("stage/")) return static_cast<int>(FLOORS.size());
    // client/battleSystem/rules/ matches index 3 as well as index 11, and the search from the end
    // meets 11 first. The test comes before the decrement, so the unsigned index stops after 0.
    for (std::size_t i = FLOORS.size(); i-- > 0;) // from below: the battle's rules lie inside its folder
        for (const std::string& room : FLOORS[i])
            if (path.starts_with("client/" + room + "/")) return static_cast<int>(i);
    return -1;
}

TEST(Rooms, IncludeNothingFromAbove) {
    constexpr std::string_view INCLUDE = "#include \"";
    for (const char* const top : {SOURCE_FOLDER "/client", SOURCE_FOLDER "/stage"}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
            if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
            const std::string file = entry.path().lexically_relative(SOURCE_FOLDER);
            EXPECT_GE(floorOf(file), 0) << file << " lies in no room";
            std::ifstream in(entry.path());
            for (std::string line; std::getline(in, line);) {
                if (!line.starts_with(INCLUDE)) continue;
                // For client/base/ViewPort.h the closing quote stands at 32 and the prefix takes
                // 10, which leaves 22 characters.
                const std::string header = line.substr(INCLUDE.size(), line.find('"', INCLUDE.size()) - INCLUDE.size());
                if (file.starts_with("client/ui/page/") && std::ranges::count(STAIRS, header) > 0) continue;
                // A quoted header that lies in no room gives -1, so it fails here for a file that
                // has a room.
                EXPECT_GE(floorOf(header), floorOf(file)) << file << " includes " << header;
            }
        }
    }
}

} // namespace
