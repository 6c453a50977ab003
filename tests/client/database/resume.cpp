// The interrupted quest.
#include "client/battleSystem/data/QuestData.h"
#include "client/database/model/device.h"
#include "client/utils/DateUtil.h"
#include "stage/data/serial.h"
#include "tests/support/StoreTest.h"

#include <sys/wait.h>

using Resume = TUserQuestResumeDataModel;

namespace {

class Interrupted : public StoreTest {};

// Gives every field of a record a value of its own.
struct Filler {
    // One counter serves the whole fill, so two number or text fields swapped in writing or
    // reading give a different record. The flags are all true and can't show a swap among
    // themselves.
    int next = 1;
    void operator()(bool& flag) { flag = true; }
    void operator()(int& number) { number = next++; }
    // The sum lies above 2'147'483'647, so a field cut to 32 bits on its way through the store
    // would come back changed.
    void operator()(std::int64_t& number) { number = 4'000'000'000 + next++; }
    void operator()(double& number) { number = next++ + 0.25; }
    void operator()(std::string& text) { text = "火" + std::to_string(next++); }
    template <class T> void operator()(std::vector<T>& list) {
        // The assignment inside the loop head gives the list two new elements and yields the list
        // itself, so the references point into the filled field and not into a temporary.
        for (T& item : list = std::vector<T>(2)) (*this)(item);
    }
    template <class T> void operator()(std::shared_ptr<T>& pointer) { (*this)(*(pointer = std::make_shared<T>())); }
    // Takes part just for types that eachField can walk through. Fields that are records
    // themselves come back here, which fills nested data to its full depth.
    template <class Record>
    requires requires(Record& record) {
        eachField(record, [](auto, auto&) {});
    }
    void operator()(Record& record) {
        eachField(record, [&](std::string_view, auto& field) { (*this)(field); });
    }
};

} // namespace

TEST_F(Interrupted, QuestComesBackInTheNextProcess) {
    QuestData quest;
    Filler()(quest);
    quest.friendApplyData = nullptr;
    quest.position3UnitData = quest.position2UnitData; // shared, and still shared afterwards
    // An open SQLite connection must not be carried over a fork, so the parent closes its own
    // first and opens the store again after the child has ended.
    LocalDB::disconnect();
    const pid_t child = fork();
    if (child == 0) {
        connect();
        Resume::save(writeQuest({}), 9);
        // Takes the place of the row saved before, so one row is left, with battle 2, retry count
        // 3 and friend position 4.
        Resume::save(writeQuest(quest), 2, 3, 4, "2015-06-10 10:00:00");
        // Leaves without a disconnect and without destructors, so the parent finds just what save
        // had already brought to the file.
        _exit(0);
    }
    // Starts as a failure: if the fork or the wait goes wrong, status is not written and the
    // assertion below still stops the test.
    int status = 1;
    waitpid(child, &status, 0);
    ASSERT_EQ(status, 0);
    connect();

    Resume::updateRetryCount(5);
    const auto stored = Resume::load().value();
    EXPECT_EQ(Resume::find().size(), 1);
    EXPECT_EQ(stored.current_battle_index, 2);
    EXPECT_EQ(stored.retry_count, 5);
    EXPECT_EQ(stored.friend_position, 4);
    const auto again = readQuest(stored.quest_data);
    ASSERT_TRUE(again);
    // Comparing the written bytes covers the serialised fields at once, without a comparison
    // operator for each record type.
    EXPECT_EQ(stage::serial::write(*again), stage::serial::write(quest));
    // Compares the pointers and not their contents: two equal copies would fail here.
    EXPECT_EQ(again->position3UnitData, again->position2UnitData);
    EXPECT_EQ(again->battleDataList[1]->position4UnitData->masterUnitData.name,
              quest.battleDataList[1]->position4UnitData->masterUnitData.name);

    Resume::clear();
    // Without a row the update has nothing to change, and it must not create one.
    Resume::updateRetryCount(1);
    EXPECT_FALSE(Resume::load());
}

TEST_F(Interrupted, QuestThatCannotBeReadIsReportedAsDamaged) {
    Resume::save(writeQuest({.questToken = "a token"}));
    auto stored = Resume::load().value();
    ASSERT_TRUE(readQuest(stored.quest_data));
    stored.quest_data.resize(stored.quest_data.size() / 2);
    EXPECT_FALSE(readQuest(stored.quest_data));
    // These bytes are whole, but they belong to another record type, so an undamaged stream alone
    // is not enough for a quest.
    stored.quest_data = stage::serial::write(TUserDeckModelData());
    EXPECT_FALSE(readQuest(stored.quest_data));
    stored.quest_data.clear();
    EXPECT_FALSE(readQuest(stored.quest_data));
}

TEST_F(Interrupted, UnionAttackEndsByTheServersClock) {
    const double limit = static_cast<double>(DateUtil::getUnixTimeFromDateString("2015-06-10 10:00:00"));
    // With 600 seconds of grace, 600.9 seconds after the limit is still in time and 601 is over: a
    // started second does not count.
    for (const auto& [limitTime, late, isOver] : std::vector<std::tuple<std::string, double, bool>>{
             {"2015-06-10 10:00:00", 600.9, false}, {"2015-06-10 10:00:00", 601, true}, {"", 1e6, false}}) {
        Resume::save(writeQuest({}), 0, 0, 0, limitTime);
        DateUtil::setCurrentTime(limit + late);
        EXPECT_EQ(Resume::isOver(Resume::load().value(), 600), isOver) << limitTime << late;
    }
}
