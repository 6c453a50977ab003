// Reads all rows of the sample world and looks whether the game can play them: whether they name what exists, keep the
// forms that their readers expect, and reach everything that the game can show.
#include "client/database/data/information.h"
#include "client/database/data/quests.h"
#include "client/database/data/scenarios.h"
#include "client/database/data/shop.h"
#include "client/database/data/skills.h"
#include "client/database/data/units.h"
#include "sample/content/Recipe.h"
#include "sample/content/figures/Portrait.h"
#include "sample/world/Growth.h"
#include "sample/world/Names.h"
#include "sample/world/Tables.h"
#include "sample/world/Waves.h"
#include "stage/base/text16.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

namespace sample {
namespace {

using stage::Value;
using testing::AnyOf;
using testing::Contains;
using testing::ElementsAre;
using testing::MatchesRegex;

// The tables are built on the first call and then shared by all tests of this file, so the
// reference stays valid until the program ends and no test may depend on changing them.
const std::map<std::string, std::vector<Value>>& tables() {
    static const auto all = masterTables();
    return all;
}

// The first column of a row is taken as its key, whatever it is called. A key that stands twice is
// kept once, which is why comparing the size of this set with the number of rows finds duplicates.
// An unknown table name makes at() throw.
std::set<int> keys(const std::string& table) {
    std::set<int> result;
    for (const Value& row : tables().at(table)) result.insert(row.members()[0].second.toInt32());
    return result;
}

// Records have no common name for their key, so each is turned into a Value and its first member
// is read. Of two rows with the same key the later one wins. The map is ordered by key and is
// built anew on each call, so a caller that keeps references into it must keep the map as well.
template <class Record> std::map<int, Record> byKey() {
    std::map<int, Record> result;
    for (const Record& row : masterRows<Record>()) result[toValue(row).members()[0].second.toInt32()] = row;
    return result;
}

// All values of a column, to look whether every branch of its readers is reached.
std::set<int> values(const std::string& table, const std::string& column) {
    std::set<int> result;
    for (const Value& row : tables().at(table)) result.insert(row[column].toInt32());
    return result;
}

// Holds only a reference to the sheet, which therefore has to outlive it. Columns are read when
// they are asked for.
struct Text { // a row of which only some columns matter here
    const Sheet& sheet;
    std::size_t row;
    [[nodiscard]] std::string operator[](const char* column) const {
        std::string text;
        sheet.read(row, column, text);
        return text;
    }
    // Goes through the text of the column, so a number is read the same way whichever sheet it
    // stands in.
    [[nodiscard]] int number(const char* column) const { return Value((*this)[column]).toInt32(); }
};

// Both ends are included: upTo(5) is 1 to 5 and upTo(1, 0) is 0 and 1. Compared with values(), it
// demands that a column holds every number of the range at least once and nothing outside it, so a
// new kind in the data needs a new bound in the test.
std::set<int> upTo(int last, int first = 1) {
    std::set<int> result;
    for (int i = first; i <= last; ++i) result.insert(i);
    return result;
}

TEST(World, EveryRowKeepsTheFormOfItsColumns) {
    // Tables whose rows run from start_time to end_time. A table with such columns has to be added
    // here, or its times are not looked at.
    const std::set<std::string> windows = {"mst_gacha", "mst_medal_shop_item", "mst_news", "mst_campaign",
                                           "mst_invitation"};
    EXPECT_EQ(tables().size(), 33U);
    for (const auto& [table, rows] : tables()) {
        EXPECT_EQ(keys(table).size(), rows.size()) << table << " has a key twice";
        // The set is ordered, so its first key is the smallest and one comparison covers them all.
        // Zero must stay free because other columns use it for "none".
        EXPECT_GT(*keys(table).begin(), 0) << table;
        int open = 0, closed = 0;
        for (const Value& row : rows) {
            SCOPED_TRACE(table + " " + row.members()[0].second.toText());
            for (const auto& [column, value] : row.members()) {
                // Numbers and empty texts have no form to check.
                if (!value.isText() || value.text().empty()) continue;
                const std::string& text = value.text();
                EXPECT_EQ(text.find('\''), text.npos) << column << ": an apostrophe is stored as another sign";
                if (text.starts_with('{') || text.starts_with('[')) {
                    // Goes on to the next column, so such a title is neither parsed nor looked at
                    // as a file name.
                    if (table == "mst_unit") continue; // titles stand in such brackets
                    EXPECT_EQ(text.find('\\'), text.npos) << column;
                    EXPECT_NO_THROW((void)stage::parseJson(text)) << column;
                }
                // Folder and ending are added to these names when a path is formed, so a name may
                // hold neither a slash nor a dot. A comma is allowed in file_names alone, since
                // that column lists several names. The news are left out because their column
                // holds a whole path already.
                if (column.ends_with("file_name") || column.ends_with("file_id") || column == "file_names") {
                    if (table != "mst_news") {
                        EXPECT_EQ(text.find_first_of(column == "file_names" ? "/." : "/.,"), text.npos) << column;
                    }
                }
            }
            if (windows.contains(table)) {
                // With 19 characters in both texts, from the year down to the second, comparing
                // them as text gives the order in time.
                const std::string &from = row["start_time"].text(), &to = row["end_time"].text();
                EXPECT_EQ(from.size(), 19U);
                EXPECT_EQ(to.size(), 19U);
                EXPECT_LT(from, to);
                EXPECT_LT(to, "2038") << "remaining seconds would not fit";
                // The clock is not asked: a window counts as open if its end is in 2037 and as
                // closed if it ends earlier. "2037-01-01 00:00:00" is greater than "2037" because
                // it is longer with the same beginning, while "2036-12-31 23:59:59" is smaller.
                ++(to > "2037" ? open : closed);
            }
        }
        if (windows.contains(table)) {
            EXPECT_GT(open, 0) << table;
            // Invitations need an open window but no closed one; the other tables must show both
            // cases.
            if (table != "mst_invitation") {
                EXPECT_GT(closed, 0) << table;
            }
        }
    }
}

// A schedule can be bound to dates, to hours of the day and to a day of the week, each switched on
// by its own flag. A row needs at least one of them, and the columns of dates and hours are
// checked only where their flag is set.
TEST(World, SchedulesOpen) {
    bool shifted = false;
    for (const char* table : {"mst_event_quest_list", "mst_quest_campaign", "mst_event_quest_campaign"})
        for (const Value& row : tables().at(table)) {
            SCOPED_TRACE(std::string(table) + " " + row.members()[0].second.toText());
            EXPECT_TRUE(row["date_flg"].toFlag() || row["time_flg"].toFlag() || row["day_flg"].toFlag());
            if (row["date_flg"].toFlag()) {
                EXPECT_THAT(row["start_date"].text(), MatchesRegex("20[0-9]{2}-[0-9]{2}-[0-9]{2}"));
                EXPECT_THAT(row["end_date"].text(), MatchesRegex("20[0-3][0-7]-[0-9]{2}-[0-9]{2}"));
                EXPECT_LT(row["start_date"].text(), row["end_date"].text());
            }
            if (row["time_flg"].toFlag()) {
                for (const char* end : {"start_time", "end_time"})
                    EXPECT_THAT(row[end].text(), MatchesRegex("[0-2][0-9]:[0-5][0-9]:[0-5][0-9]"));
                // The window has to lie within one day: from 22:00:00 to 02:00:00 would fail here,
                // as the end is the smaller text.
                EXPECT_LT(row["start_time"].text(), row["end_time"].text());
            }
            // Checked even where day_flg is not set, so the column must hold a number from 0 to 6
            // in every row.
            EXPECT_TRUE(row["day"].toInt32() >= 0 && row["day"].toInt32() <= 6);
            // One row in the three tables together is enough: it must repeat by an offset of at
            // least 2 and give the offset's time in eight characters. The flag is never reset, so
            // later rows without an offset do no harm.
            shifted |= row["offset_num"].toInt32() >= 2 && row["offset_time"].text().size() == 8;
        }
    EXPECT_TRUE(shifted);
}

TEST(World, RowsNameRowsThatExist) {
    // One reference between tables: each value in the column must be a key of the table in names.
    // With orNone, 0 is accepted too. A category further demands that the file row that is named
    // belongs to it; an empty one leaves that out.
    struct Name {
        const char *table, *column, *names;
        bool orNone = false;
        const char* category = ""; // of the file that is named
    };
    const Name all[] = {
        {"mst_unit", "root_unit_id", "mst_unit"},
        {"mst_unit", "def_unit_type", "mst_unit_type"},
        {"mst_unit", "def_active_skill_1", "mst_active_skill", true},
        {"mst_unit", "def_active_skill_2", "mst_active_skill", true},
        {"mst_unit", "def_leader_skill", "mst_leader_skill", true},
        {"mst_unit", "def_passive_skill", "mst_passive_skill", true},
        {"mst_unit_client_data", "mst_unit_id", "mst_unit"},
        {"mst_unit_client_data", "bullet_id", "mst_file_client_data", true, "bullet"},
        {"mst_unit_client_data", "normal_attack_sound_id", "mst_file_client_data", false, "se"},
        {"mst_active_skill", "skill_effect_id", "mst_file_client_data", false, "skillEffect"},
        {"mst_active_skill", "invoke_effect_id", "mst_file_client_data", false, "invokeEffect"},
        {"mst_active_skill_client_data", "mst_active_skill_id", "mst_active_skill"},
        {"mst_active_skill_client_data", "bg_animation_id", "mst_file_client_data", true, "skillBgAnimation"},
        {"mst_active_skill_client_data", "special_animation_id", "mst_file_client_data", true, "skillSpecialAnimation"},
        {"mst_evolution_item", "after_evolution_item_id", "mst_evolution_item", true},
        {"mst_evolution_cost", "mst_unit_id", "mst_unit"},
        {"mst_evolution_cost", "after_unit_id", "mst_unit"},
        {"mst_contract_cost", "mst_unit_id", "mst_unit"},
        {"mst_contract_cost", "after_unit_id", "mst_unit"},
        {"mst_quest", "mst_quest_list_id", "mst_quest_list"},
        {"mst_quest", "mst_quest_bg_id", "mst_quest_bg"},
        {"mst_quest", "required_quest_id", "mst_quest", true},
        {"mst_quest", "boss_unit_id", "mst_unit", true},
        {"mst_quest", "bgm_id", "mst_file_client_data", false, "bgm"},
        {"mst_quest", "boss_bgm_id", "mst_file_client_data", true, "bgm"},
        {"mst_event_quest", "mst_event_quest_list_id", "mst_event_quest_list"},
        {"mst_event_quest", "mst_event_quest_bg_id", "mst_event_quest_bg"},
        {"mst_event_quest", "boss_unit_id", "mst_unit", true},
        {"mst_event_quest", "bgm_id", "mst_file_client_data", false, "bgm"},
        {"mst_event_quest", "boss_bgm_id", "mst_file_client_data", true, "bgm"},
        {"mst_quest_campaign", "mst_quest_list_id", "mst_quest_list"},
        {"mst_event_quest_campaign", "mst_event_quest_list_id", "mst_event_quest_list"},
        {"mst_scenario", "bgm_id", "mst_file_client_data", true, "bgm"},
    };
    const auto fileRows = byKey<MFileClientDataModelData>();
    for (const Name& name : all) {
        SCOPED_TRACE(std::string(name.table) + " " + name.column);
        std::set<int> known = keys(name.names);
        if (name.orNone) known.insert(0);
        // Keys that nobody names are fine here; what fails is a value without a row behind it.
        EXPECT_THAT(known, testing::IsSupersetOf(values(name.table, name.column)));
        // An id without a row is passed over, since the comparison above has already judged it.
        // That covers the 0 of columns that may name none: no table has such a key.
        if (*name.category)
            for (const int file : values(name.table, name.column))
                if (const auto row = fileRows.find(file); row != fileRows.end()) {
                    EXPECT_EQ(row->second.category, name.category) << file;
                }
    }
    // The list above shows that no client row points to nothing. These two equalities add the
    // other direction: no unit and no active skill may lack its client row.
    EXPECT_EQ(values("mst_unit_client_data", "mst_unit_id"), keys("mst_unit"));
    EXPECT_EQ(values("mst_active_skill_client_data", "mst_active_skill_id"), keys("mst_active_skill"));

    // False for an id without a row as well as for a file of another category, so one call checks
    // both.
    const auto isOf = [&](const char* category, int file) {
        const auto row = fileRows.find(file);
        return row != fileRows.end() && row->second.category == category;
    };
    for (const auto& skill : masterRows<MActiveSkillClientDataModelData>()) {
        const Value sounds = stage::parseJson(skill.skill_sound_data);
        // An object from a moment of the skill to the id of its sound. Moments may be left out,
        // but one that is named must be among these five and must point to a sound effect.
        for (const auto& [moment, sound] : sounds.members()) {
            EXPECT_THAT((std::set<std::string>{"invoke", "emit", "bullet", "explode", "shower"}), Contains(moment));
            EXPECT_TRUE(isOf("se", sound.toInt32())) << skill.mst_active_skill_id << " " << moment;
        }
    }
    // Every passive skill must name a unit type in its extra data; there is no value for "none"
    // here.
    for (const auto& skill : masterRows<MPassiveSkillModelData>())
        EXPECT_TRUE(
            keys("mst_unit_type").contains(stage::parseJson(skill.skill_extra_data)["killer_unit_type"].toInt32()));
    // The ids stand in one text, separated by commas. "0" is let through before the text is turned
    // into a number and looked up.
    for (const char* table : {"mst_quest", "mst_event_quest"})
        for (const Value& quest : tables().at(table))
            for (const std::string& id : split(quest["narration_ids"].text(), ","))
                EXPECT_TRUE(id == "0" || isOf("narration", std::stoi(id))) << table << " " << id;
}

TEST(World, WhateverIsGivenAwayExists) {
    // All that is given away goes through here as kind, id and count. The id is looked up for two
    // kinds only: 4 is a unit and 5 an evolution item. For the other kinds just the count and the
    // kind itself are checked.
    const auto check = [](const std::string& where, int kind, int id, int count) {
        SCOPED_TRACE(where);
        EXPECT_GT(count, 0);
        EXPECT_THAT(kind, AnyOf(1, 2, 3, 4, 5, 8));
        if (kind == 4) {
            // A failed ASSERT leaves this lambda, not the test: at() below is not reached with an
            // unknown id, and the remaining rows are still checked.
            ASSERT_TRUE(units().contains(id));
            EXPECT_FALSE(isColossus(units().at(id))) << "no page has room for one";
        }
        if (kind == 5) {
            EXPECT_TRUE(keys("mst_evolution_item").contains(id));
        }
    };
    // Four sheets that share the columns item_type, item_id and item_num, which is all that has to
    // match for a further one to be added.
    for (const char* name : {"mst_medal_shop_item", "mst_mission_note", "presents", "login_bonus"}) {
        const Sheet sheet(name);
        for (std::size_t i = 0; i < sheet.size(); ++i) {
            const Text row{sheet, i};
            check(name, row.number("item_type"), row.number("item_id"), row.number("item_num"));
        }
    }
    for (const char* table : {"mst_quest_list", "mst_event_quest_list"})
        for (const Value& row : tables().at(table))
            for (const Value& item : stage::parseJson(row["first_clear_items"].text()).items())
                check(table, item["item_type"].toInt32(), item["item_id"].toInt32(), item["item_num"].toInt32());
    // Recipes and draws yield a unit without naming kind or count, so they are passed on as one
    // piece of kind 4.
    for (const int unit : values("mst_evolution_cost", "after_unit_id")) check("mst_evolution_cost", 4, unit, 1);
    for (const int unit : values("mst_contract_cost", "after_unit_id")) check("mst_contract_cost", 4, unit, 1);
    const Sheet draws("draws");
    for (std::size_t i = 0; i < draws.size(); ++i) check("draws", 4, Text{draws, i}.number("mst_unit_id"), 1);
    // The shop has to offer each of the kinds 1 to 5 and nothing else; kind 8, which the check
    // would let pass, may not be sold there.
    EXPECT_EQ(values("mst_medal_shop_item", "item_type"), upTo(5));
}

// Collects the paths of all recipes first, then forms the path for each row and looks it up. Only
// names are compared, so a change to a folder, an ending or the number of digits must be made both
// in the recipes and here.
TEST(World, EveryFileThatARowAsksForIsMade) {
    std::set<std::string> made;
    for (const auto& recipes : {uiRecipes(), sceneryRecipes(), figureRecipes(), effectRecipes(), soundRecipes()})
        for (const Recipe& recipe : recipes) made.insert(recipe.paths.begin(), recipe.paths.end());
    const auto expect = [&](const std::string& path) { EXPECT_TRUE(made.contains(path)) << path; };

    const auto display = byKey<MUnitClientDataModelData>();
    for (const auto& unit : masterRows<MUnitModelData>()) {
        // The file id of the unit is the stem of all its files. Figure, thumbnail and nine voices
        // are needed for every unit, the picture only where has_picture is 1.
        const std::string& name = unit.mst_unit_file_id;
        expect("unit/" + name + ".skel");
        expect("unit/" + name + "_thumb.atf");
        if (display.at(unit.mst_unit_id).has_picture == 1) expect("unit/" + name + "_picture.atf");
        for (int voice = 1; voice <= 9; ++voice) expect(fmt::format("sound/voice/{}_{}.mp3", name, voice));
    }
    // Ids are filled up with zeros: skill 7 needs iconSkill_force_0007.png with four digits, while
    // the banners below use three, so list 7 needs questlist_banner_007.png.
    for (const int skill : keys("mst_active_skill")) expect(fmt::format("skillIcon/iconSkill_force_{:04}.png", skill));
    for (const int list : keys("mst_quest_list")) expect(fmt::format("quest/questlist_banner_{:03}.png", list));
    for (const int list : keys("mst_event_quest_list")) expect(fmt::format("quest/eventlist_banner_{:03}.png", list));
    for (const int draw : values("mst_gacha", "mst_gacha_category_id"))
        expect(fmt::format("gacha/gacha_banner_{:03}.png", draw));
    for (const char* table : {"mst_quest_bg", "mst_event_quest_bg", "mst_union_battle_bg"})
        for (const Value& background : tables().at(table))
            for (const std::string& layer : split(background["file_names"].text(), ",")) expect("bg/" + layer + ".atf");
    // The column holds the whole path, so nothing is added; news without an image are passed over.
    for (const auto& news : masterRows<MNewsModelData>())
        if (!news.image_file_id.empty()) expect(news.image_file_id);
    for (const auto& row : masterRows<MScenarioModelData>()) {
        // A voice or figure of 0 means none. Figure 12 would need scenario/character_00012.skel,
        // with five digits.
        if (row.voice_id) expect(fmt::format("sound/voice/scenario/{}.mp3", row.voice_id));
        for (const int figure : {row.first_chara_id, row.second_chara_id, row.third_chara_id})
            if (figure) expect(fmt::format("scenario/character_{:05}.skel", figure));
    }
    const std::map<std::string, std::string> folders = {{"battleCommonParts", "animation/battle/"},
                                                        {"bullet", "material/bullet/"},
                                                        {"invokeEffect", "material/invokeEffect/"},
                                                        {"skillEffect", "material/skillEffect/"},
                                                        {"skillBgAnimation", "material/skillBgAnimation/"},
                                                        {"skillSpecialAnimation", "material/skillSpecialAnimation/"},
                                                        {"bgm", "sound/bgm/"},
                                                        {"se", "sound/se/"},
                                                        {"narration", "sound/narration/"}};
    // A category without an entry in folders makes at() throw, so a new one needs its folder
    // above. Files of type mp3 get that ending, and all others count as skeletons.
    for (const auto& file : masterRows<MFileClientDataModelData>())
        expect(folders.at(file.category) + file.file_name + (file.file_type == "mp3" ? ".mp3" : ".skel"));
}

TEST(World, UnitsAreWhatTheGameExpects) {
    const auto units = byKey<MUnitModelData>();
    const auto types = byKey<MUnitTypeModelData>();
    const auto display = byKey<MUnitClientDataModelData>();
    // Collects which kinds occur; the test is done when the set has seven entries, so each must be
    // met by at least one unit.
    std::set<std::pair<bool, int>> souls; // of the seven kinds that drops show
    for (const auto& [id, unit] : units) {
        SCOPED_TRACE(unit.name);
        // The file id repeats id, root and rarity: unit 27 with root 21 and rarity 4 would be
        // unit_0027_0021_04. Units above 118 whose name has the given ending carry 99 in place of
        // the rarity. Changing one of these columns therefore means renaming the files.
        EXPECT_EQ(unit.mst_unit_file_id,
                  fmt::format("unit_{:04}_{:04}_{:02}", id, unit.root_unit_id,
                              unit.name.ends_with("ガランドウ") && id > 118 ? 99 : unit.def_rarity));
        EXPECT_GE(unit.max_level, 2);
        EXPECT_TRUE(unit.def_hp <= unit.max_hp && unit.def_attack <= unit.max_attack &&
                    unit.def_defense <= unit.max_defense && unit.def_speed <= unit.max_speed);
        EXPECT_LE(stage::length16(types.at(unit.def_unit_type).name), 4U);
        const int bonus = unit.material_type >= 2 && unit.material_type <= 5, kind = unit.material_type;
        // Material type 1 gives three entries, as the rarity is pressed into 2 to 4: a rarity of 1
        // counts as 2 and one of 6 as 4. The other types give four: twice the bonus, plus 1 from
        // rarity 5 on. Type 3 with rarity 5 is 1 * 2 + 1 = 3, type 6 with rarity 3 is 0. The first
        // half of the pair keeps the two groups apart.
        souls.insert(kind == 1 ? std::pair{false, std::clamp(unit.def_rarity, 2, 4)}
                               : std::pair{true, bonus * 2 + (unit.def_rarity >= 5)});
    }
    EXPECT_EQ(souls.size(), 7U);
    EXPECT_EQ(values("mst_unit", "def_rarity"), upTo(6));
    EXPECT_EQ(values("mst_unit", "def_attribute"), upTo(5));
    EXPECT_EQ(keys("mst_unit_attribute"), upTo(5));
    EXPECT_EQ(values("mst_unit", "growth_type_params"), upTo(3));
    EXPECT_EQ(values("mst_unit", "material_type"), upTo(7));
    EXPECT_EQ(values("mst_unit_client_data", "has_picture"), upTo(1, 0));
    EXPECT_EQ(values("mst_unit_client_data", "normal_attack_type"), upTo(2));

    // Width and height in the rows repeat what the drawing yields. They may differ by 12 at most,
    // so whoever changes a figure by more has to enter the new size. The height is measured as
    // -body.y, not as the full height of the body.
    for (const figures::Unit& unit : figures::units()) {
        const auto body = figures::bodyOf(unit);
        const MUnitClientDataModelData& row = display.at(unit.id);
        EXPECT_NEAR(row.width, body.width, 12) << unit.id << " has been drawn anew";
        EXPECT_NEAR(row.height, -body.y, 12) << unit.id << " has been drawn anew";
    }
    for (const auto& [id, unit] : display) {
        SCOPED_TRACE(id);
        // These are factors, so a zero left in a row would make something vanish or stand still.
        for (const double size : {unit.scale_x, unit.scale_y, unit.shadow_scale_x, unit.shadow_scale_y,
                                  unit.go_speed_scale, unit.back_speed_scale, unit.bullet_speed_scale})
            EXPECT_GT(size, 0);
        EXPECT_TRUE(unit.width > 0 && unit.height > 0);
        // Holds in both directions: attack type 2 needs a bullet, and a unit of another type must
        // not name one.
        EXPECT_EQ(unit.bullet_id > 0, unit.normal_attack_type == 2);
        EXPECT_FALSE(unit.normal_attack_name.empty() || unit.normal_attack_description.empty());
    }
}

// Its answers are canned, so these rows must give the very same numbers.
TEST(World, TheTutorialAddsUp) {
    const auto units = byKey<MUnitModelData>();
    const auto skills = byKey<MActiveSkillModelData>();
    using Four = std::array<int, 4>;
    // For each unit id the hit points, attack, defense and speed at level 1 and at level 3. All
    // three gain the same on the way, 40, 12, 12 and 8: unit 21 goes from 1413 to 1453 and from
    // 391 to 403. A change to the growth formula or to the limits of these units shows here.
    const std::map<int, std::pair<Four, Four>> atFirstAndAtLevelThree = {
        {21, {{1413, 391, 401, 471}, {1453, 403, 413, 479}}},
        {27, {{1428, 469, 398, 317}, {1468, 481, 410, 325}}},
        {24, {{1484, 396, 471, 261}, {1524, 408, 483, 269}}}};
    // Two units of kind 129 are fed, worth 800 each. Half of the sum must reach exactly level 2
    // and the whole exactly level 3, so their value and the growth of the three heroes cannot be
    // changed separately.
    const int gained = 2 * units.at(129).material_value;
    EXPECT_EQ(gained, 1600);
    for (const auto& [id, expected] : atFirstAndAtLevelThree) {
        SCOPED_TRACE(id);
        const MUnitModelData& hero = units.at(id);
        const auto at = [&](int level) {
            const Stats stats = statsAt(hero, level);
            return Four{stats.hp, stats.attack, stats.defense, stats.speed};
        };
        EXPECT_EQ(std::pair(at(1), at(3)), expected);
        EXPECT_EQ(levelAt(hero, gained / 2), 2);
        EXPECT_EQ(levelAt(hero, gained), 3);
        EXPECT_NE(hero.def_attribute, units.at(129).def_attribute);
        // The 1600 gained are taken as the hero's whole experience, which is true only if it
        // starts with none.
        EXPECT_EQ(hero.def_exp, 0);
        EXPECT_EQ(hero.def_charisma, 1);
        EXPECT_EQ(hero.def_active_skill_2, 0);
        // at() needs a first active skill here: with 0 in that column it throws, as no skill has
        // that key.
        EXPECT_THAT(skills.at(hero.def_active_skill_1).target, AnyOf(4, 5));
        EXPECT_NE(skills.at(hero.def_active_skill_1).skill_motion_type, 4);
    }
    EXPECT_TRUE(units.contains(136));
    EXPECT_EQ(units.at(121).def_attribute, 1);
    EXPECT_EQ(units.at(123).def_attribute, 3);
    EXPECT_EQ(units.at(125).def_attribute, 2);
    EXPECT_GE(units.at(44).def_attribute, 4);
    EXPECT_GE(units.at(44).def_rarity, 3);
    // These four units have one active skill each, which must be of type 1 and move in way 1 or 3;
    // way 4 is asked of unit 81 below instead.
    for (const int id : {44, 121, 123, 125}) {
        const MActiveSkillModelData& skill = skills.at(units.at(id).def_active_skill_1);
        EXPECT_EQ(skill.skill_type, 1) << id;
        EXPECT_THAT(skill.skill_motion_type, AnyOf(1, 3)) << id;
        EXPECT_EQ(units.at(id).def_active_skill_2, 0) << id;
    }
    EXPECT_EQ(skills.at(units.at(81).def_active_skill_1).skill_motion_type, 4);
    // Attack type 2 is the one that comes with a bullet, as the test of the units demands.
    EXPECT_EQ(byKey<MUnitClientDataModelData>().at(120).normal_attack_type, 2);
}

TEST(World, SkillsCanBeCarriedOut) {
    for (const auto& skill : masterRows<MActiveSkillModelData>()) {
        SCOPED_TRACE(skill.name);
        // The motion is looked at first and narrows the rest: 1 and 2 need target 4, and 4 needs
        // target 5, all with skill type 1. What remains is motion 3. So every skill of another
        // type has to use motion 3, and its target must be 1, 2 or 3.
        if (skill.skill_motion_type <= 2) {
            EXPECT_EQ(skill.skill_type, 1);
            EXPECT_EQ(skill.target, 4);
        } else if (skill.skill_motion_type == 4) {
            EXPECT_EQ(skill.skill_type, 1);
            EXPECT_EQ(skill.target, 5);
        } else if (skill.skill_type == 1) {
            EXPECT_THAT(skill.target, AnyOf(4, 5));
        } else {
            EXPECT_THAT(skill.target, AnyOf(1, 2, 3));
            if (skill.target == 2) {
                EXPECT_EQ(skill.additional_effect_type, 0) << "it would land on the caster";
            }
        }
        if (skill.skill_type == 3) {
            EXPECT_EQ(skill.target, 2) << "those who fell are not among all";
        }
        if (skill.skill_type == 8) {
            EXPECT_EQ(skill.additional_effect_type, 9);
            EXPECT_EQ(skill.additional_effect_rate, 100);
            EXPECT_NE(skill.target, 2);
        }
        if (skill.additional_effect_type == 1) {
            EXPECT_LT(skill.additional_effect_power, 100);
        }
        // The first and the last place are the same if the hole occurs once, and also if it does
        // not occur, since both searches then return npos. Only a second occurrence makes them
        // differ.
        for (const char* hole : {"{skill_power}", "{additional_effect_power}", "{additional_effect_duration}"})
            EXPECT_EQ(skill.description.find(hole), skill.description.rfind(hole)) << "only the first is filled";
    }
    // The rules above are worth little for kinds that no row has, so every number of these ranges
    // must occur.
    EXPECT_EQ(values("mst_active_skill", "skill_type"), upTo(8));
    EXPECT_EQ(values("mst_active_skill", "skill_motion_type"), upTo(4));
    EXPECT_EQ(values("mst_active_skill", "additional_effect_type"), upTo(9, 0));
    EXPECT_GT(values("mst_active_skill", "target_attribute").size(), 1U) << "one for a single element";
    for (const auto& unit : masterRows<MUnitModelData>())
        for (const int id : {unit.def_active_skill_1, unit.def_active_skill_2})
            if (id) {
                // The map is a temporary, so the skill is copied out of it; a reference would
                // dangle after this line.
                const auto skill = byKey<MActiveSkillModelData>().at(id);
                if (skill.skill_type != 1) {
                    // Attributes of units run from 1 to 5, so 6 is none of them. A skill that is
                    // not of type 1 must either carry this 6 or name the attribute of the unit
                    // that has it; a skill shared by units of different attributes therefore needs
                    // the 6.
                    EXPECT_THAT(skill.target_attribute, AnyOf(6, unit.def_attribute)) << unit.name;
                }
            }
    for (const auto& skill : masterRows<MActiveSkillClientDataModelData>()) {
        EXPECT_GE(skill.charge_time, 200);
        EXPECT_THAT(skill.shower_layer, AnyOf(1, 2));
        // Each of the four moments must name one of the four motions, so none can be left out of
        // the data.
        const Value motions = stage::parseJson(skill.skill_motion_data);
        for (const char* moment : {"invoke", "attack", "step_f", "step_b"})
            EXPECT_THAT(motions[moment].toText(), AnyOf("skill_0_1", "skill_0_2", "step_f", "step_b")) << moment;
    }
    EXPECT_EQ(values("mst_leader_skill", "skill_type"), upTo(19));
    // Holds in both directions: type 13 needs a duration, and the other leader skills must have
    // none.
    for (const auto& skill : masterRows<MLeaderSkillModelData>())
        EXPECT_EQ(skill.duration > 0, skill.skill_type == 13) << skill.name;
}

TEST(World, RecipesCanBeFollowed) {
    std::map<int, std::string> ways; // of each unit: "e", "c" or both
    // Takes the rows of both recipe tables as ::Recipe, the record in the global namespace;
    // without the colons the name would mean sample::Recipe, which makes files. The key is the
    // column that names an ingredient, and the parsed list is returned so that the caller can
    // check what is special to its table.
    const auto check = [&](const ::Recipe& recipe, const char* key, std::size_t most, const char* way) {
        SCOPED_TRACE(recipe.mst_unit_id);
        // The operator creates an empty text for a unit seen for the first time. A second recipe
        // of the same way finds its letter there and fails, while one of each way is allowed.
        EXPECT_EQ(ways[recipe.mst_unit_id].find(way), std::string::npos) << "only the first recipe counts";
        ways[recipe.mst_unit_id] += way;
        EXPECT_GT(recipe.gold, 0);
        std::set<int> named;
        const Value items = stage::parseJson(recipe.require_items);
        for (const Value& item : items.items()) named.insert(item[key].toInt32());
        // The set drops repeated ids, so a smaller size means that an ingredient is listed twice
        // instead of with a higher number.
        EXPECT_EQ(named.size(), items.size());
        EXPECT_TRUE(!named.empty() && named.size() <= most);
        return items;
    };
    const std::set<int> items = keys("mst_evolution_item"), roots = values("mst_unit", "root_unit_id");
    // This loop has to run before the one for contracts: the letters are appended in turn, and a
    // unit with both kinds of recipe is expected as "ec" below, not "ce".
    for (const auto& recipe : masterRows<MEvolutionCostModelData>())
        for (const Value& item : check(recipe, "mst_evolution_item_id", 4, "e").items())
            EXPECT_TRUE(items.contains(item["mst_evolution_item_id"].toInt32()) && item["num"].toInt32() > 0);
    for (const auto& recipe : masterRows<MContractCostModelData>()) {
        const Value units = check(recipe, "mst_unit_id", 4, "c");
        // The first ingredient of a contract must be the root of some unit; the others may be any
        // unit that exists.
        EXPECT_TRUE(roots.contains(units[0]["mst_unit_id"].toInt32()));
        for (const Value& unit : units.items()) EXPECT_TRUE(keys("mst_unit").contains(unit["mst_unit_id"].toInt32()));
    }
    std::set<std::string> reached;
    // Units without a recipe get an empty text here. The set is ordered, so the comparison demands
    // that all four cases occur: none, contract only, evolution only, and both.
    for (const int unit : keys("mst_unit")) reached.insert(ways[unit]);
    EXPECT_THAT(reached, ElementsAre("", "c", "e", "ec"));
    EXPECT_EQ(values("mst_evolution_cost", "transform_flg"), upTo(1, 0));

    EXPECT_EQ(items, upTo(14));
    std::vector<int> after;
    // Packs three ids into one comparison: 1 * 100 + 2 * 10 + 3 is 123, so the names must belong
    // to the items 1, 2 and 3 in this order.
    EXPECT_EQ(evolutionItemNamed("小帝粒") * 100 + evolutionItemNamed("中帝粒") * 10 + evolutionItemNamed("大帝粒"),
              123)
        << "results name them so";
    for (const auto& item : masterRows<MEvolutionItemModelData>()) {
        after.push_back(item.after_evolution_item_id);
        EXPECT_GE(item.require_item_num, 1);
    }
    // What each item turns into, in the order of the rows: 1 becomes 2 and 2 becomes 3, which is
    // the end. Items 4 to 8 become 9 to 13, and all of those become 14, which is again an end. 0
    // means that nothing follows.
    EXPECT_THAT(after, ElementsAre(2, 3, 0, 9, 10, 11, 12, 13, 14, 14, 14, 14, 14, 0));
}

TEST(World, TheRoadLeadsOnWithoutAGap) {
    std::map<int, std::vector<MQuestModelData>> lists;
    const auto quests = byKey<MQuestModelData>();
    // The map is ordered by id, so the quests reach their lists in ascending order; counting
    // quest_no below relies on it.
    for (const auto& [id, quest] : quests) lists[quest.mst_quest_list_id].push_back(quest);
    int lands[3] = {};
    for (const auto& list : masterRows<MQuestListModelData>()) {
        SCOPED_TRACE(list.name);
        // Counts the lists of each difficulty on the way, so the first list of each one is
        // recognised and the totals can be compared at the end. It relies on the lists standing in
        // the order in which they are played.
        const bool isFirst = ++lands[list.difficulty] == 1;
        // Splits at a backslash followed by an n, two characters as they stand in the row, not at
        // a real line break.
        const std::vector<std::string> lines = split(list.description, "\\n");
        EXPECT_EQ(lines.size(), 3U) << "so many stand on a banner";
        for (const std::string& line : lines) EXPECT_LE(stage::length16(line), 16U) << line;
        // Ends the whole test, since the lists after an empty one would say little.
        ASSERT_FALSE(lists[list.mst_quest_list_id].empty());
        int number = 0;
        for (const MQuestModelData& quest : lists[list.mst_quest_list_id]) {
            SCOPED_TRACE(quest.name);
            EXPECT_EQ(quest.quest_no, ++number);
            // Holds in both directions: the very first quest of a difficulty requires none, and
            // each other quest requires one, including the first quest of every later list.
            EXPECT_EQ(quest.required_quest_id == 0, isFirst && number == 1) << "a new player finds the first alone";
            if (quest.required_quest_id) {
                // Requiring a smaller id rules out circles, in which no quest could ever be
                // opened.
                EXPECT_LT(quest.required_quest_id, quest.mst_quest_id);
                EXPECT_EQ(quests.at(quest.required_quest_id).type, 1) << "treasure is no station of the road";
            }
            EXPECT_TRUE(quest.skill_rate >= 0 && quest.skill_rate <= 100);
            if (quest.mst_quest_list_id == 1) {
                EXPECT_LE(quest.stamina_cost, 10);
            }
        }
    }
    EXPECT_THAT(lands, ElementsAre(0, 13, 13));
    EXPECT_EQ(values("mst_quest", "type"), upTo(2));
    EXPECT_NE(quests.at(34).boss_unit_id, 0) << "the unions open with a boss";

    EXPECT_EQ(values("mst_event_quest_list", "type"), upTo(3));
    // No event list may be without quests, and no quest may belong to a list that does not exist.
    EXPECT_EQ(values("mst_event_quest", "mst_event_quest_list_id"), keys("mst_event_quest_list"));
    std::set<int> days;
    for (const auto& event : masterRows<MEventQuestListModelData>()) {
        // An event of type 1 without day_flg puts -1 into the set, which is refused below; so all
        // of them must be bound to a day of the week.
        if (event.type == 1) days.insert(event.day_flg ? event.day : -1);
        EXPECT_TRUE(event.type != 2 || (event.time_flg && !event.day_flg && !event.date_flg)) << "comes every day";
    }
    EXPECT_FALSE(days.contains(-1));
    EXPECT_LT(days.size(), 7U) << "one day without, so that an event can be announced";

    // Only the first row of a list counts.
    EXPECT_EQ(values("mst_quest_campaign", "mst_quest_list_id").size(), tables().at("mst_quest_campaign").size());
    EXPECT_EQ(values("mst_quest_campaign", "type"), upTo(4));
    for (const char* table : {"mst_quest_campaign", "mst_event_quest_campaign"})
        for (const Value& campaign : tables().at(table)) {
            // The factor stands in each row twice, as text to show and as a number, and both must
            // be equal: "0.5" beside 0.5.
            EXPECT_EQ(Value(campaign["scale_str"].text()).toReal(), campaign["scale"].toReal()) << table;
            // Type 2 is the one that makes something less, so it needs a factor below 1; for the
            // other types the factor must be at least 1.
            EXPECT_EQ(campaign["type"].toInt32() == 2, campaign["scale"].toReal() < 1) << table;
        }
    for (const auto& campaign : masterRows<MEventQuestCampaignModelData>())
        if (campaign.type == 2) {
            EXPECT_NE(byKey<MEventQuestListModelData>().at(campaign.mst_event_quest_list_id).type, 2)
                << "the home page does not apply it";
        }
}

// A background is a row of layers, and its other columns list one value for each layer, in the
// same order. A layer that is added or removed must be changed in all four lists.
TEST(World, BackgroundsAgreeWithThemselves) {
    for (const char* table : {"mst_quest_bg", "mst_event_quest_bg", "mst_union_battle_bg"})
        for (const Value& row : tables().at(table)) {
            const std::size_t layers = split(row["file_names"].text(), ",").size();
            for (const char* column : {"parallaxes", "offset_ys", "auto_scroll_xs"})
                EXPECT_EQ(split(row[column].text(), ",").size(), layers) << table;
            EXPECT_LE(layers, 5U);
            // May be equal to the number of layers, so the allowed values end one past the last
            // layer's position when counted from 0.
            EXPECT_LE(row["units_at_on"].toInt32(), static_cast<int>(layers));
        }
    EXPECT_THAT(keys("mst_quest_bg"), testing::IsSupersetOf({1, 4}));
    EXPECT_EQ(keys("mst_union_battle_bg"), upTo(3));
}

TEST(World, EveryQuestHasItsWaves) {
    const auto units = byKey<MUnitModelData>();
    // Used for quests and event quests alike: the waves are kept apart from the table, so this
    // compares the two sources by id and name and then has the data of each fight made.
    const auto check = [&](const std::string& table, const std::map<int, QuestWaves>& all) {
        std::set<int> ids;
        for (const auto& [id, waves] : all) ids.insert(id);
        // Finds quests without waves as well as waves without a quest. A quest without waves would
        // also make at() throw below.
        EXPECT_EQ(ids, keys(table));
        for (const Value& quest : tables().at(table)) {
            const QuestWaves& waves = all.at(quest.members()[0].second.toInt32());
            SCOPED_TRACE(waves.name);
            // The name stands in both sources, which shows when waves have been put under the
            // wrong id.
            EXPECT_EQ(waves.name, quest["name"].text());
            for (const auto& wave : waves.waves) EXPECT_TRUE(!wave.empty() && wave.size() <= 4);
            // A quest without a boss has 0 here and skips the block. Otherwise the boss must stand
            // in the last wave, with at least one wave before it.
            if (const int boss = quest["boss_unit_id"].toInt32()) {
                EXPECT_GE(waves.waves.size(), 2U);
                EXPECT_THAT(waves.waves.back(), Contains(testing::Field(&Fighter::unit, boss)));
            }
            const Value data = enemyData(waves, [] { return 0.0; }); // all that can drop does
            EXPECT_EQ(data.size(), waves.waves.size());
            for (const Value& wave : data.items()) {
                // The first position must be filled in every wave, and it must have something to
                // drop when the dice are at their lowest.
                EXPECT_GT(wave["position_1_hp"].toInt32(), 0);
                EXPECT_FALSE(wave["position_1_drop_items"].items().empty());
            }
        }
    };
    check("mst_quest", questWaves());
    check("mst_event_quest", eventQuestWaves());
    EXPECT_EQ(parties().size(), tables().at("mst_quest_list").size());
}

TEST(World, ScenesCanBePlayed) {
    // A scene is all rows with the same type and target; within it they keep the order of the
    // table.
    std::map<std::pair<int, int>, std::vector<MScenarioModelData>> scenes;
    for (const auto& row : masterRows<MScenarioModelData>()) scenes[{row.type, row.target_id}].push_back(row);
    const auto quests = keys("mst_quest"), eventQuests = keys("mst_event_quest");
    // Each flag records that some row shows one case: a figure that stays, moves or turns, two
    // figures at once, a row without a first line, a scene that is over, and one switched off. All
    // are required at the end, so removing the last example of a case fails the test.
    bool stays = false, moves = false, turns = false, two = false, silent = false, closed = false, disabled = false;
    for (const auto& [target, rows] : scenes) {
        SCOPED_TRACE(target.second);
        // Type 1 belongs to a quest, and every other type is looked up among the event quests.
        EXPECT_TRUE((target.first == 1 ? quests : eventQuests).contains(target.second));
        // The count and the previous row start anew for each scene, so the order must begin at 1
        // without a gap and no figure is compared across two scenes.
        int order = 0;
        const MScenarioModelData* last = nullptr;
        for (const MScenarioModelData& row : rows) {
            EXPECT_EQ(row.display_order, ++order);
            for (const std::string* line : {&row.fist_line_text, &row.second_line_text, &row.third_line_text})
                EXPECT_LE(stage::length16(*line), 28U) << *line;
            for (const std::string* motion :
                 {&row.first_chara_animation, &row.second_chara_animation, &row.third_chara_animation})
                EXPECT_THAT(*motion, AnyOf("", "wait", "joy", "surprise", "worry"));
            // Either empty or exactly six hexadecimal digits in capitals, without a sign in front.
            for (const std::string* color : {&row.first_line_color, &row.second_line_color, &row.third_line_color})
                EXPECT_THAT(*color, MatchesRegex("([0-9A-F]{6})?"));
            for (const std::string* time : {&row.start_time, &row.end_time})
                EXPECT_TRUE(time->empty() || time->size() == 19) << *time;
            // The same figure in the third place in two rows running counts as staying; a
            // different offset makes it move as well. An id of 0 is no figure and must not count
            // as one that stays.
            if (last && row.third_chara_id && row.third_chara_id == last->third_chara_id) {
                stays = true;
                moves |= row.third_chara_adjust_x != last->third_chara_adjust_x;
            }
            if (last && row.second_chara_id && row.second_chara_id == last->second_chara_id)
                turns |= row.second_chara_direction != last->second_chara_direction;
            two |= row.first_chara_id && row.third_chara_id;
            silent |= row.fist_line_text.empty();
            // Compared as text: "2023-12-31 23:59:59" is before "2024", and an empty time means no
            // end at all.
            closed |= !row.end_time.empty() && row.end_time < "2024";
            disabled |= row.disabled == 1;
            // Points into the rows of this scene, which are not changed while the loop runs.
            last = &row;
        }
    }
    EXPECT_TRUE(stays && moves && turns && two && silent && closed && disabled);
}

TEST(World, TheRestOfTheRowsCanBeShown) {
    const auto files = byKey<MFileClientDataModelData>();
    EXPECT_EQ(files.at(108).file_name, "skillEffect_64");
    for (const int music : {124, 130, 140}) EXPECT_EQ(files.at(music).category, "bgm");
    EXPECT_EQ(files.at(257).category, "narration");
    EXPECT_EQ(std::count_if(files.begin(), files.end(),
                            [](const auto& file) { return file.second.category == "battleCommonParts"; }),
              11);

    // One panel for each run of a category; its first button draws one.
    int category = 0;
    // Categories whose run has begun. With rows of the categories 1, 1, 2, 1 the last one starts a
    // new run, the insertion fails because 1 is already there, and the test reports it.
    std::set<int> seen;
    for (const auto& draw : masterRows<MGachaModelData>()) {
        if (draw.mst_gacha_category_id != category) {
            category = draw.mst_gacha_category_id;
            EXPECT_TRUE(seen.insert(category).second) << "a category stands in two places";
            EXPECT_EQ(draw.num, 1);
        }
        EXPECT_LE(draw.num, 10);
        // Any draw that is not of type 1 must cost exactly 100 of its item.
        EXPECT_TRUE(draw.gacha_type == 1 || draw.require_item_num == 100);
    }
    EXPECT_EQ(values("mst_charge", "device_type"), upTo(2));

    std::set<std::size_t> digits; // of prices
    for (const auto& charge : masterRows<MChargeModelData>()) {
        // Counts the digits of the price: 120 gives 3 and 4900 gives 4. Prices of three, four and
        // five digits must all occur.
        digits.insert(std::to_string(charge.price).size());
        EXPECT_EQ(charge.product_id.find(';'), std::string::npos) << "receipts are lists";
    }
    EXPECT_EQ(digits, (std::set<std::size_t>{3, 4, 5}));

    // The experience starts at -1 so that the first rank may require 0. Ranks have to be numbered
    // from 1 without a gap, and each must require more than the one before.
    int rank = 0, exp = -1;
    for (const auto& row : masterRows<MRankModelData>()) {
        EXPECT_EQ(row.rank, ++rank);
        EXPECT_GT(row.required_exp, exp);
        exp = row.required_exp;
        // The bounds fix two amounts: with 50 a player has at least rank 2, and with 220 rank 3
        // but not yet rank 4. The steps can be changed only within these limits.
        if (rank == 2) {
            EXPECT_LE(exp, 50);
        }
        if (rank == 3) {
            EXPECT_TRUE(exp > 50 && exp <= 220);
        }
        if (rank == 4) {
            EXPECT_GT(exp, 220) << "the tutorial ends with rank 3";
        }
    }

    std::vector<std::string> heads;
    // Takes a heading only when it differs from the one before, so a run of rows gives one entry.
    // If a heading returns later it is listed twice, and the comparison with the set below fails.
    for (const auto& help : masterRows<MHelpModelData>())
        if (heads.empty() || heads.back() != help.head) heads.push_back(help.head);
    EXPECT_LE(heads.size(), 8U);
    EXPECT_EQ((std::set<std::string>(heads.begin(), heads.end())).size(), heads.size());
    EXPECT_LE(tables().at("mst_support_category").size(), 8U);
    for (const auto& mail : masterRows<MSupportCategoryModelData>())
        for (const char* secret : {"unique_id", "session_id", "migration_token"})
            EXPECT_EQ(mail.mail_body.find(secret), std::string::npos);
    EXPECT_EQ(values("mst_news", "type"), upTo(3));
    for (const auto& news : masterRows<MNewsModelData>()) EXPECT_EQ(news.updated.size(), 19U);
    EXPECT_EQ(values("mst_mission_note", "type"), upTo(3));
    // Pairs of kind and number, as missions may give the same kind in different amounts.
    std::set<std::pair<int, int>> rewards;
    for (const auto& mission : masterRows<MMissionNoteModelData>())
        rewards.insert({mission.item_type, mission.item_num});
    EXPECT_THAT(rewards, testing::IsSupersetOf({std::pair(2, 5), std::pair(1, 30000)}))
        << "the tutorial ends with them";
    EXPECT_EQ(values("mst_campaign", "disp_separate_flg"), upTo(1, 0));
}

TEST(World, OthersLiveInIt) {
    const Sheet players("players"), unions("unions"), board("union_board"), draws("draws"), presents("presents");
    // How many players name each union; 0 stands for players without one.
    std::map<int, int> members;
    // All ids that may appear as a person, from players and accounts together. They must be
    // complete before unions and board are checked below.
    std::set<int> ids, lent;
    std::set<std::string> names, comments;
    for (std::size_t i = 0; i < players.size(); ++i) {
        const Text player{players, i};
        SCOPED_TRACE(player["name"]);
        const MUnitModelData& unit = units().at(player.number("mst_unit_id"));
        EXPECT_TRUE(player.number("level") >= 1 && player.number("level") <= unit.max_level);
        // An insertion fails if the text is there already, so no two players share a name or a
        // comment.
        EXPECT_TRUE(names.insert(player["name"]).second && comments.insert(player["comment"]).second);
        EXPECT_LE(stage::length16(player["name"]), 12U);
        EXPECT_LE(stage::length16(player["comment"]), 15U) << "nobody can type more";
        EXPECT_FALSE(isColossus(unit));
        ids.insert(player.number("player_id"));
        ++members[player.number("union_id")];
        if (player["friendship"] == "lends") {
            lent.insert(unit.def_attribute);
        }
    }
    // Among the players who lend there must be one unit of every attribute.
    EXPECT_EQ(lent, upTo(5));
    const Sheet accounts("accounts");
    int highest = 0;
    for (std::size_t i = 0; i < accounts.size(); ++i) {
        ids.insert(Text{accounts, i}.number("account_id"));
        highest = std::max(highest, Text{accounts, i}.number("rank"));
    }
    // Ranks are numbered from 1 without a gap, so the number of rows is also the highest rank.
    EXPECT_EQ(highest, tables().at("mst_rank").size()) << "somebody stands at the top";
    std::size_t inUnions = 0;
    for (std::size_t i = 0; i < unions.size(); ++i) {
        const Text it{unions, i};
        SCOPED_TRACE(it["name"]);
        EXPECT_LE(stage::length16(it["name"]), 7U);
        EXPECT_TRUE(stage::length16(it["memo"]) <= 100 && stage::length16(it["comment"]) <= 100);
        // A union that no player names gets the count 0 here and fails, so none may be empty or
        // hold more than 20.
        EXPECT_TRUE(members[it.number("union_id")] >= 1 && members[it.number("union_id")] <= 20);
        inUnions += static_cast<std::size_t>(members[it.number("union_id")]);
        EXPECT_TRUE(ids.contains(it.number("master_id")));
    }
    EXPECT_GE(unions.size(), 4U) << "as many fight each other";
    // Players who name a union that is not in the sheet are in no part of this sum. Of ten players
    // with two in none and seven in known unions, one remains, and 9 is not 10.
    EXPECT_EQ(inUnions + static_cast<std::size_t>(members[0]), players.size()) << "a union does not exist";
    for (std::size_t i = 0; i < board.size(); ++i) EXPECT_TRUE(ids.contains(Text{board, i}.number("player_id")));

    std::set<int> categories, rarities, kinds;
    // Rarity 0 does not occur among units, so its place holds the sum of all weights of the
    // category.
    std::map<int, std::map<int, double>> weights; // of each category, by rarity
    for (std::size_t i = 0; i < draws.size(); ++i) {
        const Text line{draws, i};
        const int category = line.number("mst_gacha_category_id");
        const int rarity = units().at(line.number("mst_unit_id")).def_rarity;
        categories.insert(category);
        rarities.insert(rarity);
        weights[category][rarity] += line.number("weight");
        weights[category][0] += line.number("weight");
    }
    for (const auto& draw : masterRows<MGachaModelData>()) {
        std::string rates;
        // Goes through the rarities in ascending order and passes over the sum. Weights of 90 for
        // rarity 3 and 10 for rarity 4 give " ★3 90.0% ★4 10.0%", without the first space when
        // compared. The description must hold this text up to the next tag, so changing a weight
        // means writing the rates anew.
        for (const auto& [rarity, weight] : weights[draw.mst_gacha_category_id])
            if (rarity > 0)
                rates += fmt::format(" ★{} {:.1f}%", rarity, 100 * weight / weights[draw.mst_gacha_category_id][0]);
        EXPECT_THAT(draw.description, testing::HasSubstr("提供割合：" + rates.substr(1) + "<"));
    }
    EXPECT_EQ(categories, values("mst_gacha", "mst_gacha_category_id"));
    EXPECT_EQ(rarities, upTo(6));
    for (std::size_t i = 0; i < presents.size(); ++i) kinds.insert(Text{presents, i}.number("item_type"));
    // The presents must cover every kind that may be given away at all, so each way of receiving
    // something occurs.
    EXPECT_THAT(kinds, ElementsAre(1, 2, 3, 4, 5, 8));
}

// Line breaks are dropped, and a break at the very end adds no further line. A file that cannot be
// opened gives an empty list.
std::vector<std::string> lines(const std::string& file) {
    std::ifstream in(SOURCE_FOLDER "/assets/data/" + file);
    std::vector<std::string> all;
    for (std::string line; std::getline(in, line);) all.push_back(line);
    return all;
}

TEST(World, TextsOfTheFirstDayFitTheirPlaces) {
    const auto names = lines("playerNames.txt");
    EXPECT_EQ(names.size(), 506U);
    EXPECT_EQ((std::set<std::string>(names.begin(), names.end())).size(), names.size());
    for (const std::string& name : names) {
        EXPECT_LE(stage::length16(name), 12U) << name;
        // Has no step of its own: reading a letter moves the position on by as many bytes as it
        // takes in UTF-8.
        for (std::size_t at = 0; at < name.size();) {
            const char32_t letter = stage::nextCodePoint(name, at);
            EXPECT_TRUE((letter >= U'ァ' && letter <= U'ヴ') || letter == U'ー') << name;
        }
    }
    for (const char* file : {"tutorialScenario.txt", "unionTutorialScenario.txt"})
        for (const std::string& line : lines(file)) {
            // Lines that begin with this sign are notes and have no parts.
            if (line.starts_with('#')) continue;
            SCOPED_TRACE(line);
            const std::vector<std::string> parts =
                split(line, "|"); // scene, order, figure, place, mirrored, face, rows
            // Ends the test on a wrong count, because the parts are read by position below.
            ASSERT_EQ(parts.size(), 10U);
            EXPECT_THAT(parts[2], AnyOf("0", "1", "2")) << "no other figure is at hand yet";
            EXPECT_THAT(parts[5], AnyOf("", "wait", "joy", "surprise", "worry"));
            // Parts 6 to 8 are the three rows of text, with the same limit as the lines of scenes
            // in the tables.
            for (int row = 6; row < 9; ++row) EXPECT_LE(stage::length16(parts[row]), 28U);
        }
    std::vector<std::size_t> letters;
    for (const std::string& phrase : lines("prologue.txt")) letters.push_back(stage::length16(phrase));
    // The number of letters in each of the eight phrases, in order. A phrase that is added, split
    // or reworded to another length fails here, and so does an empty line, which would count as 0.
    EXPECT_THAT(letters, ElementsAre(12, 1, 12, 5, 6, 11, 3, 2));
}

} // namespace
} // namespace sample
