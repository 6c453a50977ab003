// The line to the server against plain code: reading an answer of 5 MB, storing 50,000 rows while the game goes on, and
// unpacking contents.
#include "benchmarks/limits.h"
#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/database/LocalDB.h"
#include "client/database/model/quests.h"
#include "client/filesystem/ZipExtractor.h"
#include "client/server/core/Envelope.h"
#include "client/server/core/TableImport.h"
#include "sample/server/Contents.h"
#include "stage/Stage.h"
#include "stage/data/ByteBuffer.h"
#include "stage/data/files.h"
#include "tests/support/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>
#include <openssl/evp.h>

#include <chrono>
#include <random>

namespace {

using Clock = std::chrono::steady_clock;
using stage::Bytes;
using stage::Value;

// --- An answer -------------------------------------------------------------------------------------------------------

Value quests(int count) {
    Value rows = Value::list();
    // Ids start at 1, so the first row requires quest 0 and each later row the one before it. Row
    // 7 gets list 7 / 5 = 1 and number 7 % 5 = 2.
    for (int i = 1; i <= count; ++i)
        rows.add({{"mst_quest_id", i},
                  {"mst_quest_list_id", i / 5},
                  {"quest_no", i % 5},
                  {"required_quest_id", i - 1},
                  {"mst_quest_bg_id", 16},
                  {"type", 1},
                  {"name", "灯台の宿題"},
                  {"stamina_cost", 12},
                  {"boss_unit_id", 101},
                  {"bgm_id", 124},
                  {"boss_bgm_id", 130},
                  {"narration_ids", "12,0"},
                  {"skill_rate", 60}});
    // The nesting is table name, then "up", then the rows; importPlain walks the same path to
    // reach them.
    return {{"mst_quest", Value{{"up", rows}}}};
}

// OpenSSL is told no length for these two in readPlain and reads 16 bytes from each, so neither
// may be shorter.
const std::string VECTOR = Settings().answerVector, KEY = "0123456789abcdef";
const std::string& answer() {
    // Encoded on the first call and kept, so both readers work on the same text.
    static const std::string text = Envelope::encode({{"status", 200}, {"data", quests(17'000)}}, VECTOR, KEY);
    return text;
}

void readOurs(benchmark::State& state) {
    atMostTimesPlain(state, 1.5);
    for (auto _ : state) benchmark::DoNotOptimize(Envelope::decode(answer(), VECTOR, KEY));
    // Counts the encoded text, not the JSON inside it, and the integer division drops the
    // fraction: 5,900,000 bytes would show as 5 MB.
    state.SetLabel(std::to_string(answer().size() / 1'000'000) + " MB");
}

void readPlain(benchmark::State& state) {
    const auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    for (auto _ : state) {
        // Base64 turns four characters into three bytes and decrypting adds none that stay, so the
        // length of the encoded text is ample for both buffers.
        Bytes packed(answer().size()), text(answer().size());
        const int size = EVP_DecodeBlock(packed.data(), bytes(answer()), static_cast<int>(answer().size()));
        EVP_CIPHER_CTX* const context = EVP_CIPHER_CTX_new();
        int length = 0, rest = 0;
        EVP_DecryptInit_ex(context, EVP_aes_128_cbc(), nullptr, bytes(KEY), bytes(VECTOR));
        // EVP_DecodeBlock counts the bytes that "=" stands for as well, so its size is rounded
        // down to whole AES blocks. 32 encrypted bytes make 44 characters, which decode to 33, and
        // 33 / 16 * 16 is 32 again.
        EVP_DecryptUpdate(context, text.data(), &length, packed.data(), size / 16 * 16);
        // Takes the padding off the last block and writes what remains behind the first part. The
        // text therefore ends at length + rest, and the parser must not see the unused zeros after
        // it.
        EVP_DecryptFinal_ex(context, text.data() + length, &rest);
        EVP_CIPHER_CTX_free(context);
        benchmark::DoNotOptimize(nlohmann::json::parse(text.data(), text.data() + length + rest));
    }
}

// --- An import -------------------------------------------------------------------------------------------------------

constexpr int ROWS = 50'000;

// The order of the members matters: the folder exists before the stage is given its path and goes
// after the stage. The destructor's body runs before any member is destroyed, so the database is
// disconnected while its folder is still there.
struct Game {
    TemporaryFolder folder;
    stage::Stage stage{{.display = stage::Settings::Display::None, .storageFolder = folder.path}};
    Value data = quests(ROWS);

    Game() { LocalDB::connect({.folder = folder.path}); }
    ~Game() {
        LocalDB::disconnect();
        Run::end();
    }
    static Game& instance() {
        // Built on first use and shared by the three import benchmarks, which fetch it before
        // their loops so that making the 50,000 rows is not timed.
        static Game game;
        return game;
    }
};

void importOurs(benchmark::State& state) {
    atMostTimesPlain(state, 2.5);
    Game& game = Game::instance();
    for (auto _ : state) {
        bool isDone = false;
        // The callback writes to a local of this pass, so the pass may not end before it has run;
        // turning the stage until then also keeps frames going during the import.
        TableImport::run(game.data, TableImport::masterTables(), [&] { isDone = true; });
        while (!isDone) game.stage.turn(1);
    }
}

void importPlain(benchmark::State& state) {
    Game& game = Game::instance();
    for (auto _ : state)
        LocalDB::transaction([&] {
            // All rows go through one transaction with no frame in between. Each pass brings the
            // same ids again, so the call has to cope with rows that are already stored.
            for (const Value& row : game.data["mst_quest"]["up"].items()) MQuestModel::replace(row);
        });
}

// The longest time between two frames while it runs.
void importFrame(benchmark::State& state) {
    atMostMilliseconds(state, 50);
    Game& game = Game::instance();
    for (auto _ : state) {
        Clock::time_point last = Clock::now();
        Clock::duration longest{};
        const auto watcher = game.stage.overlay()->addChild(stage::make<stage::Container>());
        watcher->on<stage::FrameEvent>([&] {
            const auto now = Clock::now();
            // The exchange returns the previous frame's time and stores this one in a single step.
            // Frames at 0, 16 and 70 ms give gaps of 16 and 54, so 54 is kept.
            longest = std::max(longest, now - std::exchange(last, now));
        });
        bool isDone = false;
        TableImport::run(game.data, TableImport::masterTables(), [&] { isDone = true; });
        while (!isDone) game.stage.turn(1);
        // The handler holds references to last and longest, which end with this pass, so it must
        // be off the stage before the next one.
        watcher->removeFromParent();
        // Reports the longest gap in place of the duration of the pass; this needs UseManualTime
        // at the registration.
        state.SetIterationTime(std::chrono::duration<double>(longest).count());
    }
}

// --- A pack ----------------------------------------------------------------------------------------------------------

// 400 files of 2 to 200 kB, half of them noise as pictures are.
const Bytes& pack() {
    static const Bytes bytes = [] {
        // A fixed seed gives the same files in every run, which keeps results comparable.
        std::mt19937 random(1);
        std::vector<std::pair<std::string, Bytes>> files;
        for (int i = 0; i < 400; ++i) {
            Bytes file(2000 + random() % 200'000);
            // Odd files use all 256 byte values and hardly shrink; even ones use 20 values, about
            // 4.3 bits a byte, and do.
            const auto range = i % 2 ? 256U : 20U;
            for (std::uint8_t& byte : file) byte = static_cast<std::uint8_t>(random() % range);
            files.emplace_back("unit/" + std::to_string(i % 20) + "/" + std::to_string(i) + ".skel", std::move(file));
        }
        return sample::zip(files);
    }();
    return bytes;
}

void unpackOurs(benchmark::State& state) {
    atMostTimesPlain(state, 1);
    for (auto _ : state) {
        state.PauseTiming();
        const TemporaryFolder folder;
        // Has the pack built while the clock is stopped, or the first pass would include making
        // it.
        static_cast<void>(pack());
        state.ResumeTiming();
        stage::ByteBuffer in;
        ZipExtractor extractor(in, folder.path);
        for (std::size_t at = 0; at < pack().size(); at += 1 << 20) { // as it arrives
            // The last piece is cut to what is left: a pack of 2.5 MiB arrives as 1, 1 and 0.5.
            in.write(std::span(pack()).subspan(at, std::min<std::size_t>(1 << 20, pack().size() - at)));
            while (extractor.proceed()) {
            }
            in.dropRead();
        }
        state.PauseTiming();
        // An extractor that gave up early would look fast, so a pass counts only if the end was
        // reached.
        if (!extractor.reachedEnd()) state.SkipWithError("it was not read to its end");
        state.ResumeTiming();
    }
}

void unpackPlain(benchmark::State& state) {
    const TemporaryFolder source;
    stage::files::write(source.path + "/pack.zip", pack());
    for (auto _ : state) {
        state.PauseTiming();
        const TemporaryFolder folder;
        state.ResumeTiming();
        // The time includes starting a shell and the program. A missing unzip gives a nonzero
        // status too.
        if (std::system(("unzip -q " + source.path + "/pack.zip -d " + folder.path).c_str()) != 0)
            state.SkipWithError("there is no unzip");
    }
}

BENCHMARK(readOurs)->Name("Answer/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(readPlain)->Name("Answer/plain")->Unit(benchmark::kMillisecond);
BENCHMARK(importOurs)->Name("Master data/ours")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(importPlain)->Name("Master data/plain")->Unit(benchmark::kMillisecond)->UseRealTime();
// The time comes from SetIterationTime, and the number of passes is fixed at five.
BENCHMARK(importFrame)
    ->Name("Master data, longest frame")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);
BENCHMARK(unpackOurs)->Name("Pack/ours")->Unit(benchmark::kMillisecond)->UseRealTime();
// Wall time is needed here, since unzip works in a process of its own whose CPU time is not
// counted as this one's.
BENCHMARK(unpackPlain)->Name("Pack/plain")->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
