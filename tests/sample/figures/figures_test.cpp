/*
 * Rigs each sample unit and speaker and checks the skeleton against the catalogue. Both tests go
 * the same way: a name is derived from the figure, expectationsOf() finds what is asked of it, and
 * checkSkeleton() must come back with an empty list. The counts at the end keep a figure from
 * dropping out unnoticed.
 */
#include "sample/content/figures/Skeleton.h"
#include "sample/content/figures/Story.h"
#include "sample/content/figures/Units.h"
#include "tests/support/packs.h"

#include <gtest/gtest.h>

#include <set>

namespace sample::figures {
namespace {

using stage::pack::Expected;

// What the catalogue asks of a pack; families are listed by their pattern.
std::vector<Expected> expectationsOf(const std::string& file, const std::string& name) {
    // The path is compared literally, so a family is found only by its pattern. An empty result
    // means that no entry matched or that the entry asks for nothing.
    for (const auto& pack : cataloguePacks())
        if (pack.at("file") == file) return expectations(pack.at("armatures").at(0), name);
    return {};
}

TEST(Figures, EveryUnitDoesWhatTheCatalogueAsksFor) {
    std::set<std::string> names;
    for (const Unit& unit : units()) {
        const std::string name = fileId(unit);
        EXPECT_TRUE(names.insert(name).second) << name;
        std::vector<Expected> expected = expectationsOf("unit/" + name + ".skel", name);
        // An entry of the unit's own goes before the family's.
        if (expected.empty()) expected = expectationsOf("unit/{file_id}.skel", name);
        ASSERT_FALSE(expected.empty());
        const stage::skeletal::Pack pack{{rig(name, unit.build(), unit.motions, unitDensity)}};
        EXPECT_EQ(stage::pack::checkSkeleton(pack, expected), std::vector<std::string>()) << name;
        EXPECT_EQ(pack.armatures[0].motions[0].name, "wait");
    }
    EXPECT_EQ(names.size(), 75U);
    for (const char* fixed :
         {"unit_0021_0021_02", "unit_0024_0024_02", "unit_0027_0027_02", "unit_0070_0070_04", "unit_0120_0118_99"})
        EXPECT_TRUE(names.contains(fixed)) << fixed;
}

TEST(Figures, EverySpeakerHasAFaceForEachLine) {
    for (const Speaker& speaker : speakers()) {
        const std::string name = "character_0000" + std::to_string(speaker.id);
        const std::vector<Expected> expected = expectationsOf("scenario/" + name + ".skel", name);
        // This also stops at a speaker without an entry, whose list is empty.
        ASSERT_EQ(expected.size(), 8U) << name;
        const stage::skeletal::Pack pack{{rig(name, speaker.build(), speaker.motions, 1)}};
        EXPECT_EQ(stage::pack::checkSkeleton(pack, expected), std::vector<std::string>()) << name;
    }
    EXPECT_EQ(speakers().size(), 6U);
}

} // namespace
} // namespace sample::figures
