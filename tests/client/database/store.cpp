// The file: what older builds left, keys, and processes that die.
#include "client/battleSystem/data/QuestData.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/scenarios.h"
#include "client/database/model/units.h"
#include "client/framework/modelstore/ARDatabase.h"
#include "client/framework/modelstore/ARError.h"
#include "stage/data/files.h"
#include "tests/support/StoreTest.h"
#include "tests/support/damage.h"

#include <sys/stat.h>
#include <sys/wait.h>

#include <csignal>
#include <random>

namespace files = stage::files;

namespace {

class Store : public StoreTest {
protected:
    [[nodiscard]] std::string file() const { return folder + "/vantor.db"; }

    // Runs the function in a process of its own, which opens the store anew.
    template <class Function> [[nodiscard]] pid_t start(Function function) const {
        // The child must not inherit an open connection. The parent stays disconnected after this
        // and has to call connect() itself before it uses a model.
        LocalDB::disconnect();
        const pid_t child = fork();
        if (child != 0) return child;
        // An exception must not leave this block, or the child would go on as a second copy of the
        // test run. It becomes exit status 1 instead.
        try {
            connect();
            function();
            LocalDB::disconnect();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            _exit(1);
        }
        _exit(0);
    }
    // Waits for the child and returns the raw wait status, which is to be read with macros such as
    // WIFSIGNALED. Zero means that the function ran to its end.
    static int end(pid_t child) {
        int status = 0;
        waitpid(child, &status, 0);
        return status;
    }
};

} // namespace

TEST_F(Store, OfAnOlderBuildGainsWhatItLacksAndLosesNothing) {
    ARSQLite& old = *ARDatabase::connection();
    old.run("DROP TABLE mst_tips");
    old.run("DROP TABLE user_status");
    // The old table has its name column in capitals, one column that the model does not know, and
    // lacks others such as unionTutorialFlg.
    old.run("CREATE TABLE user_status(user_status_id INTEGER PRIMARY KEY, NAME TEXT, forgotten TEXT, gold INTEGER)");
    old.run("INSERT INTO user_status VALUES(3, 'むぎ', 'kept', 500)");
    // The first start meets the old table, the second one the table as the first has left it. Gold
    // is 500 and then 501, because the update at the end of the first round must have reached the
    // file.
    for (int start = 0; start < 2; ++start) {
        restart();
        auto status = TUserStatusModel::findone().value();
        EXPECT_EQ(status.name, "むぎ");
        EXPECT_EQ(status.gold, 500 + start);
        EXPECT_EQ(status.unionTutorialFlg, 0);
        // Writing unionTutorialFlg proves that the column was really added to the table and not
        // just filled in while reading.
        TUserStatusModel::update({}, {{"gold", 501}, {"unionTutorialFlg", 0}});
        ARStatement forgotten = ARDatabase::connection()->prepare("SELECT forgotten FROM user_status");
        ASSERT_TRUE(forgotten.step());
        EXPECT_EQ(forgotten.row()["forgotten"].text(), "kept");
    }
    EXPECT_EQ(LocalDB::models().size(), 52);
    for (const ModelBase* model : LocalDB::models()) {
        ARStatement rows = model->select();
        // The one row is that of user_status. The dropped mst_tips has to exist again, or its
        // select would fail.
        EXPECT_EQ(rows.step(), model == &TUserStatusModel::instance()) << model->info().tableName;
    }
}

TEST_F(Store, OpensOnlyWithItsKeyAndIsLeftAloneWithoutIt) {
    const std::string secretFile = folder + "/vantor.key";
    TUserBasicModel::insert({.unique_id = "a secret of the player"});
    LocalDB::disconnect();
    const stage::Bytes stored = files::read(file()), secret = files::read(secretFile);
    const std::string_view text(reinterpret_cast<const char*>(stored.data()), stored.size());
    // A plain SQLite file starts with its format name in clear text, so finding neither that nor
    // the player's text shows that the content is encrypted.
    EXPECT_EQ(text.find("SQLite"), text.npos);
    EXPECT_EQ(text.find("a secret"), text.npos);
    struct stat facts {};
    ASSERT_EQ(stat(secretFile.c_str(), &facts), 0);
    // Just the owner may read and write the key.
    EXPECT_EQ(facts.st_mode & 0777, 0600);

    EXPECT_THROW(LocalDB::connect({.folder = folder, .password = "0123456789abcdef"}), ARError);
    files::remove(secretFile);
    // A store without its key is refused, and no new key is made for it, as that could not open
    // the old data. The file stays the same byte for byte, so putting the key back is enough to
    // open it again.
    EXPECT_THROW(connect(), ARError);
    EXPECT_FALSE(files::exists(secretFile));
    EXPECT_EQ(files::read(file()), stored);
    files::write(secretFile, secret);
    connect();
    EXPECT_EQ(TUserBasicModel::findone()->unique_id, "a secret of the player");

    // An empty key is none: a new store gets another one.
    LocalDB::disconnect();
    files::remove(file());
    files::write(secretFile, {});
    connect();
    EXPECT_EQ(files::read(secretFile).size(), secret.size());

    // A password from the settings serves as well, and then no secret is made.
    const std::string other = folder + "/other";
    for (int start = 0; start < 2; ++start) {
        LocalDB::disconnect();
        LocalDB::connect({.folder = other, .password = "0123456789abcdef"});
        // Finds no row at first and one at the second start, which shows that the same password
        // opens what it created.
        EXPECT_EQ(TUserBasicModel::find().size(), start);
        TUserBasicModel::insert({});
    }
    EXPECT_FALSE(files::exists(other + "/vantor.key"));
}

TEST_F(Store, OpensEachDatabaseOnceByItsName) {
    const ARDatabaseConfig config{folder, "other", "null", {"CREATE TABLE a(b)"}}; // fails where there is one already
    ARDatabase::connect(config, "other");
    // The name is already open, so this must not run the CREATE TABLE again, which would throw.
    ARDatabase::connect(config, "other");
    ARDatabase::disconnect("other");
    // After the disconnect the file still holds table a, so the script runs into it and fails. The
    // failed attempt must leave no connection behind under the name, as the next line checks.
    EXPECT_THROW(ARDatabase::connect(config, "other"), ARError);
    EXPECT_THROW((void)ARDatabase::connection("other"), ARError);
    ARDatabase::connect(config, "other", true); // begins with a new file
    ARDatabase::disconnect("other");
    const stage::Bytes stored = files::read(folder + "/other.db");
    // The counterpart to the encrypted store above: here the format name can be read at the start
    // of the file.
    EXPECT_EQ(std::string(stored.begin(), stored.begin() + 6), "SQLite");
}

TEST_F(Store, KeepsNothingOfATransactionWhenTheDiskIsFull) {
    MUnitModel::insert({.mst_unit_id = 1});
    // SQLite then reports a full database once the file would grow past 200 pages, just as it
    // would on a full disk.
    ARDatabase::connection()->run("PRAGMA max_page_count = 200");
    // The exception has to pass through transaction, which takes back the inserts that had already
    // worked. Just unit 1 is left.
    EXPECT_THROW(LocalDB::transaction([] {
                     for (int id = 2; id < 20'000; ++id) MUnitModel::insert({.mst_unit_id = id, .name = "リンデ"});
                 }),
                 ARError);
    EXPECT_EQ(MUnitModel::find().size(), 1);
    // Works only if the failed transaction was really closed. The restart then shows that the row
    // reached the file.
    MUnitModel::insert({.mst_unit_id = 2});
    restart();
    EXPECT_EQ(MUnitModel::find().size(), 2);
}

// A child writes numbered generations until it is killed at some point of its work. The parent
// then opens what is left and checks that the rows belong to one generation, or that a recovery
// has emptied the tables.
TEST_F(Store, KeepsAllOrNothingOfWhatAKilledProcessWasDoing) {
    constexpr int ROWS = 100;
    // The fixed seed gives the same series of delays in each run, though where a kill hits still
    // depends on the scheduling.
    std::mt19937 random(1);
    for (int round = 0; round < 100; ++round) {
        int ready[2];
        ASSERT_EQ(pipe(ready), 0);
        const pid_t child = start([&] {
            for (int generation = 1;; ++generation) {
                const std::string name = std::to_string(generation);
                // Units, quests and account change in one transaction and carry the same name, so
                // a half-written generation would show as rows whose name differs from the
                // account's.
                LocalDB::transaction([&] {
                    for (int id = 1; id <= ROWS; ++id) {
                        MUnitModel::replace({.mst_unit_id = id, .name = name});
                        MQuestListModel::replace({.mst_quest_list_id = id, .name = name});
                    }
                    TUserBasicModel::replace({.unique_id = name, .current_mst_timestamp = generation});
                });
                // Lies outside the transaction, so the quest may be a generation behind the
                // account. That is why it is checked just against itself: its token must equal its
                // retry count.
                TUserQuestResumeDataModel::save(writeQuest({.questToken = name}), 0, generation);
                // Sent after the first generation and its quest are complete, so the kill below
                // can't come before there is something to find.
                if (generation == 1 && write(ready[1], "!", 1) != 1) return;
                // Each second generation ends with a recovery, so that the kill can fall into one
                // as well.
                if (generation % 2 == 0) LocalDB::readyDataRestoration();
            }
        });
        char sign = 0;
        ASSERT_EQ(read(ready[0], &sign, 1), 1);
        // Waits between 0 and 7999 microseconds, so the kills are spread over the work of several
        // steps.
        usleep(random() % 8000);
        kill(child, SIGKILL);
        // A child that had stopped by itself, through an error for instance, would have an exit
        // status here and not a signal.
        EXPECT_TRUE(WIFSIGNALED(end(child)));
        close(ready[0]);
        close(ready[1]);

        connect();
        const auto account = TUserBasicModel::findone().value();
        const auto units = MUnitModel::find();
        // The generations count from 1, so a timestamp of 0 can only come from a recovery.
        const bool isEmpty = account.current_mst_timestamp == 0; // recovered
        const std::size_t count = isEmpty ? 0 : ROWS;
        ASSERT_EQ(units.size(), count);
        ASSERT_EQ(MUnitModel::find({{"name", account.unique_id}}).size(), count);
        ASSERT_EQ(MQuestListModel::find({{"name", account.unique_id}}).size(), count);
        const auto stored = TUserQuestResumeDataModel::load();
        // After a recovery no quest may be left. In generation 1 there must be one, as the sign
        // came after its save. Later it may be missing: a kill in generation 3 between the
        // transaction and the save finds that the recovery of generation 2 has removed it.
        ASSERT_TRUE(isEmpty ? !stored : stored || account.unique_id != "1");
        if (stored) {
            ASSERT_EQ(readQuest(stored->quest_data)->questToken, std::to_string(stored->retry_count));
        }
    }
}

TEST_F(Store, RecoveryEmptiesTheMasterDataAndSparesThePlayers) {
    // Puts one row with key 5 into each table, so that a table without a row afterwards must have
    // been emptied by the recovery.
    for (const ModelBase* model : LocalDB::models()) model->replace({{model->info().primaryKeyColumnName(), 5}});
    TUserBasicModel::update({}, {{"current_mst_timestamp", 8}, {"current_contents_timestamp", 8}, {"mail", "a@b"}});
    LocalDB::readyDataRestoration();
    for (const ModelBase* model : LocalDB::models()) {
        const std::string& name = model->info().tableName;
        // Gone are the unfinished quest and the mst_ tables, with mst_union_tutorial_scenario as
        // the exception. The other tables keep their row.
        const bool isEmptied =
            name == "user_quest_resume_data" || (name.starts_with("mst_") && name != "mst_union_tutorial_scenario");
        EXPECT_EQ(model->select().step(), !isEmptied) << name;
    }
    const auto account = TUserBasicModel::findone().value();
    EXPECT_EQ(account.current_mst_timestamp + account.current_contents_timestamp, 0);
    // The mail stands in the same row as the two timestamps, so recovery may reset these but must
    // not replace the whole account.
    EXPECT_EQ(account.mail, "a@b");
}

TEST_F(Store, RecoveryPutsEmptyTablesInPlaceOfDamagedOnes) {
    // Runs again while deck 1 is still there. That must neither throw nor add a second row, which
    // the deck count of 1 checks in both rounds.
    const auto fill = [] {
        MUnitModel::insert({.mst_unit_id = 1});
        TUserUnitModel::insert({.user_unit_id = 1});
        TUserDeckModel::insert({.user_deck_id = 1});
    };
    TUserBasicModel::insert({.unique_id = "a player"});
    for (int time = 0; time < 2; ++time) { // the second damage finds the tables of the first
        fill();
        for (const char* const table : {"mst_unit", "user_unit"}) damageTable(table);
        EXPECT_THROW((void)MUnitModel::find(), ARError);
        LocalDB::readyDataRestoration();
        // Sizes can't be negative, so a sum of 0 means that both tables are empty. The undamaged
        // deck and account keep their rows.
        EXPECT_EQ(MUnitModel::find().size() + TUserUnitModel::find().size(), 0U);
        EXPECT_EQ(TUserDeckModel::find().size(), 1U);
        EXPECT_EQ(TUserBasicModel::findone()->unique_id, "a player");
    }

    // Nobody could send the account again.
    fill();
    for (const char* const table : {"user_unit", "user_basic"}) damageTable(table);
    // With the account damaged, recovery refuses as a whole. It must not have begun: user_unit is
    // still unreadable and mst_unit still has its row.
    EXPECT_THROW(LocalDB::readyDataRestoration(), ARError);
    EXPECT_THROW((void)TUserBasicModel::find(), ARError);
    EXPECT_THROW((void)TUserUnitModel::find(), ARError);
    EXPECT_EQ(MUnitModel::find().size(), 1U);
}

TEST_F(Store, StartsWithoutTheStatusAndTheSettingsButWithAllElseAsItIs) {
    TUserStatusModel::insert({.name = "むぎ"});
    TUserGameSettingModel::setValue(&TUserGameSettingModelData::bgm_volume, 0.25);
    MUnitModel::insert({.mst_unit_id = 1});
    for (const char* const table : {"user_status", "user_game_setting", "mst_unit"}) damageTable(table);
    // A damaged status reads as none, and the settings fall back to their default of 0.5 instead
    // of the stored 0.25. The unit table shows the contrast: its damage is still reported.
    EXPECT_FALSE(TUserStatusModel::findone());
    EXPECT_EQ(TUserGameSettingModel::getValue(&TUserGameSettingModelData::bgm_volume), 0.5);
    EXPECT_THROW((void)MUnitModel::find(), ARError);
}
