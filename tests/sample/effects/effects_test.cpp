/*
 * Builds the sample's effect packs and holds them against the catalogue. wantedPacks() turns the
 * catalogue into a map from path to wanted armatures, and the main test strikes out an entry when
 * its pack is met. A pack without an entry fails at once, and entries left at the end are reported
 * as missing. The second test looks only at the cut-in packs and their first two slots.
 */
#include "client/database/data/information.h"
#include "sample/content/effects/Effects.h"
#include "sample/world/Tables.h"
#include "tests/support/packs.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

namespace sample::effects {
namespace {

struct Wanted {
    // Borrowed from the catalogue's JSON, so it is good only as long as what cataloguePacks()
    // returned.
    const nlohmann::json* armatures = nullptr;
    std::string file; // its name, without folder and extension
};

// Every pack that shows no figure, by its path; families have a file for each row that names one.
std::map<std::string, Wanted> wantedPacks() {
    std::map<std::string, Wanted> packs;
    const std::string hole = "{file_name}";
    for (const auto& pack : cataloguePacks()) {
        const std::string path = pack.at("file");
        if (path.starts_with("unit/") || path.starts_with("scenario/")) continue;
        // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path counts as
        // the name.
        const std::size_t at = path.find(hole), folder = path.rfind('/') + 1;
        if (at == std::string::npos) {
            packs[path] = {&pack.at("armatures"), path.substr(folder, path.rfind('.') - folder)};
            continue;
        }
        // A row belongs to the family when its category is a whole folder of the path. What
        // follows the hole gives way to .skel: a/{file_name}.skel and a row naming b make
        // a/b.skel.
        for (const auto& row : masterRows<MFileClientDataModelData>())
            if (path.find("/" + row.category + "/") != std::string::npos)
                packs.try_emplace(path.substr(0, at) + row.file_name + ".skel",
                                  Wanted{&pack.at("armatures"), row.file_name});
    }
    return packs;
}

TEST(Effects, EachDoesWhatTheCatalogueAsksFor) {
    std::map<std::string, Wanted> wanted = wantedPacks();
    for (const Pack& pack : allPacks()) {
        SCOPED_TRACE(pack.path);
        const auto found = wanted.find(pack.path);
        ASSERT_NE(found, wanted.end()) << "nobody asks for it, or it stands twice";
        const stage::skeletal::Pack built = build(pack.effects()).pack;
        std::vector<stage::pack::Expected> expected;
        // Extra armatures may follow, but the wanted ones must come first and in the catalogue's
        // order.
        ASSERT_GE(built.armatures.size(), found->second.armatures->size());
        for (std::size_t i = 0; i < found->second.armatures->size(); ++i) {
            const auto& armature = found->second.armatures->at(i);
            std::string name = armature.at("name");
            if (name == "{file_name}") name = found->second.file;
            EXPECT_EQ(built.armatures[i].name, name) << "the game takes the first one where it names none";
            for (const auto& one : expectations(armature, name)) expected.push_back(one);
            for (const auto& motion : armature.at("motions")) {
                if (!motion.contains("frames")) continue;
                const auto& made = built.armatures[i].motions;
                const auto it = std::find_if(made.begin(), made.end(),
                                             [&](auto& m) { return m.name == motion.at("name").get<std::string>(); });
                ASSERT_NE(it, made.end());
                // Lengths count thirty frames to the second, so 45 frames ask for 1.5 seconds.
                EXPECT_NEAR(it->seconds * 30, motion.at("frames"), 0.1) << name << ", " << it->name;
            }
        }
        EXPECT_EQ(stage::pack::checkSkeleton(built, expected), std::vector<std::string>());
        // Struck out, so a second pack with the same path fails the lookup above.
        wanted.erase(found);
    }
    for (const auto& [path, pack] : wanted) ADD_FAILURE() << path << " is missing";
}

// The game hangs the picture of whoever strikes into them.
TEST(Effects, TheCutInBeginsWithThePlacesOfThePicture) {
    for (const Pack& it : cutinPacks()) {
        const auto slots = build(it.effects()).pack.armatures.back().slots;
        ASSERT_GE(slots.size(), 2U);
        EXPECT_EQ(slots[0].name, "picture_1");
        EXPECT_EQ(slots[1].name, "picture_2");
    }
}

} // namespace
} // namespace sample::effects
