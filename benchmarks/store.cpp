// The store against the engine alone: an import of 50,000 rows, a list of 1,000 units, and the start.
#include "benchmarks/limits.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "stage/data/files.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#define SQLITE_HAS_CODEC
#include <sqlcipher/sqlite3.h>

namespace {

constexpr int QUESTS = 50'000, UNITS = 1'000;

// One filled store for all, with a second connection that knows nothing of ours.
struct Store {
    // Fills the store through LocalDB first and opens the plain connection last, when the file and
    // its key exist.
    Store() {
        LocalDB::connect({.folder = folder});
        // Numbers start at 1 and each quest names the one before it: quest 7 gets quest_no 2, then
        // 7, 1, 6 and 16.
        for (int i = 1; i <= QUESTS; ++i)
            quests.push_back({{.quest_no = i % 5,
                               .type = 1,
                               .name = "灯台の宿題",
                               .stamina_cost = 12,
                               .boss_unit_id = 101,
                               .bgm_id = 124,
                               .boss_bgm_id = 130,
                               .narration_ids = "12,0",
                               .skill_rate = 60},
                              i,
                              i / 5,
                              i - 1,
                              16});
        // One transaction for all units, so SQLite commits once and not a thousand times.
        LocalDB::transaction([] {
            for (int i = 1; i <= UNITS; ++i)
                TUserUnitModel::replace({.user_unit_id = i,
                                         .user_id = 12345,
                                         .mst_unit_id = i % 75,
                                         .level = 40,
                                         .exp = 12000,
                                         .hp = 1500,
                                         .created = "2015-06-10 10:00:00"});
        });
        const stage::Bytes key = stage::files::read(folder + "/vantor.key");
        sqlite3_open_v2((folder + "/vantor.db").c_str(), &plain, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
        // SQLCipher wants the key before anything else touches the database, and the page size
        // after the key but before the first read. With another order or size, the pages can't be
        // decrypted.
        sqlite3_key(plain, key.data(), static_cast<int>(key.size()));
        sqlite3_exec(plain, "PRAGMA cipher_page_size = 4096", nullptr, nullptr, nullptr);
    }
    ~Store() {
        sqlite3_close(plain);
        LocalDB::disconnect();
    }

    // Members are built in this order and destroyed in reverse: folder needs place, and place
    // outlives both connections, which the destructor's body closes first.
    const TemporaryFolder place;
    const std::string folder = place.path;
    std::vector<MQuestModelData> quests;
    sqlite3* plain = nullptr;
};

// Built at the first call. A benchmark calls it before its loop, so that filling the store isn't
// timed.
Store& store() {
    static Store store;
    return store;
}

// Compiles against the plain connection. The caller owns the statement and must finalize it. An
// error ends the program, as a benchmark without its statement would measure nothing.
sqlite3_stmt* prepared(const char* sql) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(store().plain, sql, -1, &statement, nullptr) != SQLITE_OK) std::abort();
    return statement;
}

void importOurs(benchmark::State& state) {
    atMostTimesPlain(state, 1.3);
    const auto& quests = store().quests;
    for (auto _ : state)
        LocalDB::transaction([&] {
            // All rows go into one transaction per round, just as in importPlain, so both sides
            // pay for one commit.
            for (const MQuestModelData& quest : quests) MQuestModel::replace(quest);
        });
}

void importPlain(benchmark::State& state) {
    // Names no columns, so the thirteen values bound below must come in the order of the table's
    // columns.
    sqlite3_stmt* statement = prepared("REPLACE INTO mst_quest VALUES(?,?,?,?,?,?,?,?,?,?,?,?,?)");
    for (auto _ : state) {
        sqlite3_exec(store().plain, "BEGIN", nullptr, nullptr, nullptr);
        for (const MQuestModelData& quest : store().quests) {
            // SQLite counts parameters from 1, hence the increment before use. It starts again at
            // 0 for each quest.
            int place = 0;
            const auto number = [&](int value) { sqlite3_bind_int(statement, ++place, value); };
            const auto text = [&](const std::string& value) {
                // SQLITE_STATIC makes SQLite keep the pointer without copying the text. That holds
                // here because the strings lie in the store's quests, which outlive the statement;
                // a temporary string must not be passed.
                sqlite3_bind_text(statement, ++place, value.data(), static_cast<int>(value.size()), SQLITE_STATIC);
            };
            number(quest.mst_quest_id);
            number(quest.mst_quest_list_id);
            number(quest.quest_no);
            number(quest.required_quest_id);
            number(quest.mst_quest_bg_id);
            number(quest.type);
            text(quest.name);
            number(quest.stamina_cost);
            number(quest.boss_unit_id);
            number(quest.bgm_id);
            number(quest.boss_bgm_id);
            text(quest.narration_ids);
            number(quest.skill_rate);
            if (sqlite3_step(statement) != SQLITE_DONE) std::abort();
            // A statement that has been stepped must be reset before new values can be bound to
            // it.
            sqlite3_reset(statement);
        }
        sqlite3_exec(store().plain, "COMMIT", nullptr, nullptr, nullptr);
    }
    sqlite3_finalize(statement);
}

void readOurs(benchmark::State& state) {
    atMostTimesPlain(state, 1.5);
    // Called for its effect: without it, the first round would include filling the store.
    store();
    for (auto _ : state) benchmark::DoNotOptimize(TUserUnitModel::find());
}

// Builds the same vector of units that find() returns, so both sides pay for the objects as well
// as for the query.
void readPlain(benchmark::State& state) {
    sqlite3_stmt* statement = prepared("SELECT * FROM user_unit");
    for (auto _ : state) {
        std::vector<TUserUnitModelData> units;
        while (sqlite3_step(statement) == SQLITE_ROW) {
            TUserUnitModelData& unit = units.emplace_back();
            int column = 0;
            // Columns are read by position, so this list must keep the table's order. The eighteen
            // numbers take columns 0 to 17, which leaves column at 18 for created.
            for (int* field : {&unit.user_unit_id, &unit.user_id, &unit.mst_unit_id, &unit.level, &unit.exp,
                               &unit.charisma, &unit.hp, &unit.attack, &unit.defense, &unit.speed, &unit.bonus_hp,
                               &unit.bonus_attack, &unit.bonus_defense, &unit.bonus_speed, &unit.active_skill_1_level,
                               &unit.active_skill_2_level, &unit.skill_level_up_bonus_rate, &unit.locked})
                *field = sqlite3_column_int(statement, column++);
            unit.created = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
        }
        // Rewinds the query, so that the next round reads from the first row again.
        sqlite3_reset(statement);
        benchmark::DoNotOptimize(units);
    }
    sqlite3_finalize(statement);
}

// With all 52 tables looked through for missing columns.
void open(benchmark::State& state) {
    atMostMilliseconds(state, 50);
    // A copy of the path; the store is filled here, before the loop.
    const std::string folder = store().folder;
    for (auto _ : state) {
        // Closing isn't part of the measured time. Each round ends connected again, which the
        // other benchmarks and the store's destructor count on.
        state.PauseTiming();
        LocalDB::disconnect();
        state.ResumeTiming();
        LocalDB::connect({.folder = folder});
    }
}

// The two sides of a pair share the name before the slash and must do the same work, or their
// ratio says nothing.
BENCHMARK(importOurs)->Name("Import/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(importPlain)->Name("Import/plain")->Unit(benchmark::kMillisecond);
BENCHMARK(readOurs)->Name("Read/ours")->Unit(benchmark::kMicrosecond);
BENCHMARK(readPlain)->Name("Read/plain")->Unit(benchmark::kMicrosecond);
BENCHMARK(open)->Name("Open")->Unit(benchmark::kMillisecond);

} // namespace
