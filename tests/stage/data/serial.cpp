/*
 * Writes object graphs with serial::write and reads them back as the same type, as a later type
 * under the same alias and as a plain Value tree; what does not fit must throw DataError. FIELDS
 * lists the members that take part, and ALIAS gives the name by which Unit and LaterUnit meet. The
 * unit from exampleUnit is its own leader, so whoever holds such a graph has to reset leader, or
 * the shared pointers never let go.
 */
#include "stage/data/serial.h"

#include <gtest/gtest.h>

using namespace stage;

namespace {

struct Skill {
    int id = 0;
    std::string name;
    std::optional<int> target;
};
FIELDS(Skill, id, name, target)
ALIAS(Skill, "battle.Skill")

struct Unit {
    std::int64_t id = 0;
    std::uint32_t color = 0;
    double attack = 0;
    bool lent = false;
    Bytes face;
    Value extra;
    std::vector<Skill> skills;
    std::shared_ptr<Skill> first, second;
    std::shared_ptr<Unit> leader;
};
FIELDS(Unit, id, color, attack, lent, face, extra, skills, first, second, leader)
ALIAS(Unit, "battle.Unit")

// The same unit in a later build: fields gone, new, moved, and of other types.
struct LaterUnit {
    std::string attack;
    int armour = 7;
    double id = 0;
    std::optional<bool> lent;
    Skill first; // by value now
    int extra = 5;
};
FIELDS(LaterUnit, attack, armour, id, lent, first, extra)
ALIAS(LaterUnit, "battle.Unit")

std::shared_ptr<Unit> exampleUnit() {
    const auto unit = std::make_shared<Unit>();
    // This is -(2^53 + 1), which a double cannot hold, so a detour through double would show.
    // LaterUnit's double id gets the neighbour, -9007199254740992.
    unit->id = -9'007'199'254'740'993;
    unit->color = 0xFF8040C0;
    unit->attack = 0.1;
    unit->lent = true;
    unit->face = {0, 255, 1};
    unit->extra = {{"rows", Value::list({1, 2.5, "三", nullptr, true, Value{{"a", Bytes{9}}}})}};
    unit->skills = {{1, "炎", 3}, {2, "氷", std::nullopt}};
    // One object under two pointers: reading has to give one shared object again, not two equal
    // ones.
    unit->first = unit->second = std::make_shared<Skill>(Skill{4, "雷", 0});
    unit->leader = unit;
    return unit;
}

} // namespace

TEST(Serial, KeepsTheWholeGraph) {
    const auto unit = exampleUnit();
    Bytes bytes = {42}; // something stands before
    const Bytes written = serial::write(unit);
    bytes.insert(bytes.end(), written.begin(), written.end());
    bytes.push_back(43);

    // Reading starts behind the 42 and must leave position on the 43, not at the end of the
    // buffer.
    std::size_t position = 1;
    const auto again = serial::read<std::shared_ptr<Unit>>(bytes, position);
    EXPECT_EQ(position, bytes.size() - 1);
    EXPECT_EQ(again->id, unit->id);
    EXPECT_EQ(again->color, unit->color);
    EXPECT_EQ(again->attack, unit->attack);
    EXPECT_TRUE(again->lent);
    EXPECT_EQ(again->face, unit->face);
    EXPECT_EQ(again->extra, unit->extra);
    ASSERT_EQ(again->skills.size(), 2u);
    EXPECT_EQ(again->skills[0].target, 3);
    EXPECT_EQ(again->skills[1].name, "氷");
    EXPECT_EQ(again->skills[1].target, std::nullopt);
    EXPECT_EQ(again->first->name, "雷");
    EXPECT_EQ(again->first, again->second);
    EXPECT_EQ(again->leader, again);
    unit->leader.reset();
    again->leader.reset();
}

TEST(Serial, OldBytesSurviveANewBuild) {
    const auto unit = exampleUnit();
    const Bytes bytes = serial::write(unit);
    // bytes still holds the loop through leader for the tree below; the second writing has no
    // leader and a none in extra.
    unit->leader.reset();
    unit->extra = {};
    const auto later = serial::read<LaterUnit>(serial::write(unit));
    EXPECT_EQ(later.attack, "0.1");
    // armour is not in the bytes and keeps its default 7, while extra is there as none and loses
    // its default 5.
    EXPECT_EQ(later.armour, 7);
    EXPECT_EQ(later.id, -9'007'199'254'740'992.0);
    EXPECT_EQ(later.lent, true);
    EXPECT_EQ(later.first.name, "雷");
    EXPECT_EQ(later.extra, 0) << "none is 0";

    const auto tree = serial::read<Value>(bytes);
    EXPECT_EQ(tree["second"]["name"].text(), "雷");
    EXPECT_EQ(tree["skills"][1]["id"].toInt32(), 2);
    EXPECT_TRUE(tree["leader"].isNone()) << "a tree ends where it would hold itself";
    EXPECT_EQ(serial::read<Skill>(serial::write(tree["first"])).name, "雷") << "a plain map serves as a record";
}

TEST(Serial, RefusesWhatIsSomethingElse) {
    EXPECT_THROW((void)serial::read<Unit>(serial::write(Skill{})), DataError);
    EXPECT_THROW((void)serial::read<Unit>(serial::write(5)), DataError);
    EXPECT_THROW((void)serial::read<int>(serial::write(Skill{})), DataError);
    EXPECT_THROW((void)serial::read<Unit>({}), DataError);
    Value deep;
    // Each turn wraps the last list in another; writing must refuse such depth with an error
    // instead of running out of stack.
    for (int i = 0; i < 5000; ++i) deep = Value::list({deep});
    EXPECT_THROW((void)serial::write(deep), DataError);
}
