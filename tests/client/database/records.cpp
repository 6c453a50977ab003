// What is written comes back, typed, and nothing else happens.
#include "client/database/ARAssociation.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/units.h"
#include "client/framework/modelstore/ARError.h"
#include "tests/support/StoreTest.h"

#include <gmock/gmock.h>

using stage::Value;
using testing::ElementsAre;

namespace {

class Records : public StoreTest {
protected:
    // Keeps only the key of each record found, in the order found, so one comparison checks both
    // selection and order. A limit of 0 means none.
    static std::vector<int> unitIds(const ARCondition& condition = {}, SqlText order = "", int limit = 0) {
        std::vector<int> ids;
        for (const auto& unit : MUnitModel::find(condition, order, limit)) ids.push_back(unit.mst_unit_id);
        return ids;
    }
};

} // namespace

TEST_F(Records, RowsOfTheServerBecomeRecords) {
    // Numbers come as texts and the other way round; what is no column is passed over.
    EXPECT_TRUE(MActiveSkillModel::replace(Value{{"mst_active_skill_id", "7"},
                                                 {"name", "don't\\nstop"},
                                                 {"description", nullptr},
                                                 {"skill_power", "120.5"},
                                                 {"cool_time", 3.9},
                                                 {"target", "12abc"},
                                                 {"additional_effect_power", "1.5x"},
                                                 {"unknown", "'; DROP TABLE mst_active_skill; --"}}));
    EXPECT_FALSE(MActiveSkillModel::replace(Value{{"unknown", 1}}));
    const auto skill = MActiveSkillModel::findone({{"mst_active_skill_id", 7}}).value();
    // The row held an apostrophe, and a backslash followed by an n; replace turns them into a
    // double quote and a line break. The typed insert below leaves the apostrophe in Ann's alone.
    EXPECT_EQ(skill.name, "don\"t\nstop");
    EXPECT_EQ(skill.description, "");
    EXPECT_EQ(skill.skill_power, 120.5);
    EXPECT_EQ(skill.cool_time, 3);
    // A text that is not wholly a number gives 0 in a whole-number column and NaN in a fractional
    // one; 12abc does not become 12.
    EXPECT_EQ(skill.target, 0);
    EXPECT_TRUE(std::isnan(skill.additional_effect_power));
    EXPECT_EQ(skill.additional_effect_rate, 0);

    // Numbers in texts stand there as people write them.
    TUserBasicModel::insert({.device_info = "Ann's"});
    TUserBasicModel::update({}, {{"app_version", 1002.001}, {"os_version", 100000.0}});
    const auto account = TUserBasicModel::findone().value();
    EXPECT_EQ(account.device_info, "Ann's");
    EXPECT_EQ(account.app_version, "1002.001");
    EXPECT_EQ(account.os_version, "100000");

    TUserQuestClearStatusModel::insert({.mst_quest_id = 105});
    EXPECT_EQ(TUserQuestClearStatusModel::findone({{"mst_quest_id", "105"}}).value().mst_quest_id, "105");
}

TEST_F(Records, AreFoundByConditionOrderAndGroup) {
    // Units 3 and 5 get root 1, units 7 and 9 root 0. They go in out of order, yet come back by
    // key when no order is given.
    for (const int id : {9, 3, 5, 7})
        MUnitModel::replace({.mst_unit_id = id, .root_unit_id = id < 6, .def_hp = id * 10});
    EXPECT_THAT(unitIds(), ElementsAre(3, 5, 7, 9));
    EXPECT_THAT(unitIds({{"root_unit_id", 1}}, "def_hp DESC"), ElementsAre(5, 3));
    EXPECT_THAT(unitIds({}, "root_unit_id"), ElementsAre(7, 9, 3, 5));
    EXPECT_THAT(unitIds({{"root_unit_id", 1}, {"def_hp", "30"}}), ElementsAre(3));
    EXPECT_THAT(unitIds({{"mst_unit_id", std::vector{9, 5, 1}}}, "", 1), ElementsAre(5));
    EXPECT_THAT(unitIds({{"mst_unit_id", Value::list({"7", 3})}}), ElementsAre(3, 7));
    // An empty list matches no row; it neither throws nor drops the condition.
    EXPECT_THAT(unitIds({{"mst_unit_id", std::vector<int>()}}), ElementsAre());
    // The list fills one question mark and the number the other. Unit 3 is out because its 30 is
    // not greater than 30.
    EXPECT_THAT(unitIds({"mst_unit_id NOT IN (?) AND def_hp > ?", std::vector{9}, 30}), ElementsAre(5, 7));
    EXPECT_THAT(unitIds({{"name", nullptr}}), ElementsAre());
    // A text in this list must be a number, as "7" was above. A question mark without a value and
    // a column that does not exist are errors too, the latter for update as well as find.
    EXPECT_THROW(unitIds({{"mst_unit_id", Value::list({"1) OR (1=1"})}}), ARError);
    EXPECT_THROW(unitIds({"def_hp > ?"}), ARError);
    EXPECT_THROW(unitIds({{"hitpoints", 1}}), ARError);
    EXPECT_THROW(MUnitModel::update({}, {{"name = '' --", 1}}), ARError);

    for (const char* head : {"A", "B", "A"}) MHelpModel::insert({.head = head});
    const auto heads = MHelpModel::find({}, "", 0, "head");
    ASSERT_EQ(heads.size(), 2);
    EXPECT_EQ(heads[0].mst_help_id, 1);
    EXPECT_EQ(heads[1].head, "B");
}

TEST_F(Records, AreFoundByQueriesAndLinks) {
    for (const int id : {3, 5, 7})
        MUnitModel::insert({.mst_unit_id = id, .root_unit_id = id < 6 ? 3 : 7, .name = "unit" + std::to_string(id)});
    // Owner 1 has unit 7 twice, which matters for the count and for the last link below.
    for (const auto& [owner, kind] : {std::pair(1, 3), {1, 7}, {1, 7}, {2, 5}})
        TUserUnitModel::insert({.user_id = owner, .mst_unit_id = kind});

    EXPECT_EQ(
        ARModel::query("UPDATE mst_unit SET def_hp = ? WHERE mst_unit_id IN (?)", 9, std::vector{3, 7}).rowsAffected,
        2);
    const auto sum = ARModel::query("SELECT sum(def_hp) AS hp FROM mst_unit WHERE name <> ?", "' OR 1 --");
    EXPECT_THAT(sum.rows, ElementsAre(Value{{"hp", 18}}));
    // A SELECT reports 0, although the update before it changed two rows.
    EXPECT_EQ(sum.rowsAffected, 0);
    // The join gives unit 7 two rows and unit 3 one; the groups by name are sorted by their count
    // and cut to one.
    const auto most = MUnitModel::findQuery("SELECT mst_unit.* FROM mst_unit JOIN user_unit USING (mst_unit_id)",
                                            {{"user_id", 1}}, "count(*) DESC", 1, "name");
    EXPECT_THAT(most, ElementsAre(testing::Field(&MUnitModelData::name, "unit7")));
    EXPECT_THAT(MUnitModel::generateList({{"root_unit_id", 3}}, "name DESC"), ElementsAre("unit5", "unit3"));

    const MUnitModelData three = MUnitModel::findone().value();
    const auto unit = [](int id) { return testing::Field(&MUnitModelData::mst_unit_id, id); };
    const HasOne<MUnitModel> last{{.foreignKey = "root_unit_id", .order = "mst_unit_id DESC"}};
    EXPECT_THAT(last.of(three), testing::Optional(unit(5)));
    // Unit 5 has the root but def_hp 0; unit 7 has def_hp 9 but another root. The key must
    // therefore hold for both sides of the OR.
    const HasMany<MUnitModel> forms{{.foreignKey = "root_unit_id", .conditions = {"def_hp = ? OR def_hp > ?", 9, 20}}};
    EXPECT_THAT(forms.of(three), ElementsAre(unit(3)));
    const BelongsTo<MUnitModel> kind{{.foreignKey = "mst_unit_id"}};
    EXPECT_THAT(kind.of(TUserUnitModel::findone({{"user_id", 2}}).value()), testing::Optional(unit(5)));
    // An unset key of 0 finds no unit and gives an empty result, while a record that has no such
    // field throws.
    EXPECT_FALSE(kind.of(TUserUnitModelData()));
    EXPECT_THROW(static_cast<void>(kind.of(MQuestModelData())), ARError);
    const HasAndBelongsToMany<MUnitModel, TUserUnitModel> owned{{.foreignKey = "user_id"}, "mst_unit_id"};
    // The two rows for unit 7 give it once.
    EXPECT_THAT(owned.of(TUserBasicModelData{1}), ElementsAre(unit(3), unit(7)));
}

TEST_F(Records, TakeTheirKeyFromTheStoreOrReplaceTheirRow) {
    MQuestModel::insert({.mst_quest_id = 4, .mst_quest_list_id = 1});
    // No key is given, so the store takes the next one, 5, and then 6 for the row after it.
    MQuestModel::insert({.mst_quest_list_id = 2});
    MQuestModel::replace(Value{{"mst_quest_list_id", 3}});
    MQuestModel::replace(Value{{"mst_quest_id", 4}, {"quest_no", 8}}); // the list is empty now
    const auto quests = MQuestModel::find();
    ASSERT_EQ(quests.size(), 3);
    EXPECT_EQ(quests[0].quest_no, 8);
    EXPECT_EQ(quests[0].mst_quest_list_id, 0);
    EXPECT_EQ(quests[1].mst_quest_id, 5);
    EXPECT_EQ(quests[2].mst_quest_id, 6);
    EXPECT_EQ(MQuestModel::del({{"mst_quest_id", std::vector{4, 6}}}), 2);
    // An empty condition is refused here; emptying the table takes delAll.
    EXPECT_THROW(MQuestModel::del({}), ARError);
    EXPECT_EQ(MQuestModel::delAll(), 1);

    // The server's key 0 is a key like any other.
    for (int time = 0; time < 2; ++time) MQuestModel::replace(Value{{"mst_quest_id", 0}});
    // A 0 in the server's row is kept, so the second replace meets the first. The insert without a
    // key above got 5 instead.
    ASSERT_EQ(MQuestModel::find().size(), 1);
    EXPECT_EQ(MQuestModel::findone()->mst_quest_id, 0);

    // The account has the key 0, and there is one.
    TUserBasicModel::insert({.unique_id = "old"});
    TUserBasicModel::insert({.unique_id = "new"});
    ASSERT_EQ(TUserBasicModel::find().size(), 1);
    EXPECT_EQ(TUserBasicModel::findone()->unique_id, "new");
}

TEST_F(Records, HostileValuesChangeNothingButTheirOwnCell) {
    MUnitModel::insert({.mst_unit_id = 1, .name = "first", .description = "beside"});
    MUnitModel::insert({.mst_unit_id = 2, .name = "second"});
    // The length 4 keeps the zero byte, where a plain literal would end. The bytes ff fe are not
    // valid UTF-8.
    for (const std::string& text : {std::string("'; DELETE FROM mst_unit; --"), std::string("\") OR (\"\"=\""),
                                    std::string("?1 :name @x $y"), std::string("a\0b;", 4), std::string("\xff\xfe"),
                                    std::string(100'000, '\''), std::string("1); VACUUM; --")}) {
        EXPECT_EQ(MUnitModel::update({{"mst_unit_id", 1}}, {{"name", text}}), 1);
        EXPECT_EQ(MUnitModel::findone({{"name", text}})->name, text);
        EXPECT_EQ(MUnitModel::findone()->description, "beside");
        EXPECT_EQ(MUnitModel::find({{"name", "second"}}).size(), 1);
        EXPECT_EQ(MUnitModel::find().size(), 2);
        // As a key such a text is refused, even when it starts with a 1; an ordinary number column
        // takes 0 for it instead.
        EXPECT_THROW(MUnitModel::replace(Value{{"mst_unit_id", text}, {"name", "x"}}), ARError);
    }
}

TEST_F(Records, TransactionsNestAndRollBack) {
    const auto insert = [](int id) { MUnitModel::insert({.mst_unit_id = id}); };
    {
        ARTransaction import = MUnitModel::begin();
        insert(1);
        LocalDB::transaction([&] { insert(2); });
        // The inner failure takes back only row 3 and passes its exception on. The outer
        // transaction goes on, so 4 can still be written and committed.
        EXPECT_THROW(LocalDB::transaction([&] {
                         insert(3);
                         throw std::runtime_error("no");
                     }),
                     std::runtime_error);
        insert(4);
        import.commit();
    }
    EXPECT_THAT(unitIds(), ElementsAre(1, 2, 4));
    {
        ARTransaction outer = LocalDB::begin();
        ARTransaction inner = LocalDB::begin();
        insert(5);
        outer.commit(); // waits for the inner one
        insert(6);
        // 5 and 6 were both written after inner began, so its rollback takes both, though outer
        // was committed in between.
        inner.rollback();
    }
    EXPECT_THAT(unitIds(), ElementsAre(1, 2, 4));
    {
        // The optional lets outer end before inner, against the order of the scope. Ended without
        // a commit, it rolls back and takes 7 with it, and inner has nothing left to commit.
        std::optional outer = LocalDB::begin();
        insert(7);
        ARTransaction inner = LocalDB::begin();
        outer.reset();
        EXPECT_THROW(inner.commit(), ARError);
    }
    // No transaction is left open by now, so 8 is kept without a commit of its own and is still
    // there after the restart.
    insert(8);
    restart();
    EXPECT_THAT(unitIds(), ElementsAre(1, 2, 4, 8));
}
