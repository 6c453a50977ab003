// What only a process of its own shows: the game is really killed, and its memory is its own.
//
//     PLAY_KILLS=200 PLAY_MINUTES=60 build/release/tests/test.journeys --gtest_filter='*RealProgram*'
#include "client/base/Run.h"
#include "sample/server/rules.h"
#include "tests/support/Journey.h"
#include "tests/support/Roamer.h"
#include "tests/support/differences.h"
#include "tests/support/outages.h"

#include <fmt/format.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace {

// vantor_roaming on a journey's storage, until this ends.
class Process final {
public:
    Process(sample::SampleWorld& world, const std::string& storage, int seed) : _world(world) {
        const std::string built = BUILD_FOLDER;
        // The addresses travel as arguments of env, so only the child gets them and this process
        // keeps its own environment. env then replaces itself with the game, so the spawned id is
        // the game's own.
        std::vector<std::string> words{"env",
                                       "VANTOR_API_PRODUCTION=" + world.url() + "api/",
                                       "VANTOR_CONTENTS_PRODUCTION=" + world.url() + "contents/",
                                       "VANTOR_PURCHASE_STORE=" + world.url() + "store/",
                                       "VANTOR_PACKAGED_FOLDER=" + built + "/app",
                                       built + "/tests/vantor_roaming",
                                       "--storage",
                                       storage,
                                       "--visit",
                                       std::to_string(seed)};
        // These pointers lead into the strings of words, which must neither change nor go away
        // before the spawn. The null at the end is what posix_spawnp requires.
        std::vector<char*> command;
        for (std::string& word : words) command.push_back(word.data());
        command.push_back(nullptr);
        int ends[2];
        // Both ends close when the child starts its program. The copy made on its standard output
        // does not inherit that flag and stays open.
        if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
            throw std::runtime_error("no line to the game");
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        const int error = posix_spawnp(&_id, command[0], &actions, nullptr, command.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        // Without this the line would never end: reading stops at a dead game only if no one else
        // holds the writing end. The error is looked at afterwards, so that this clean-up happens
        // in either case.
        close(ends[1]);
        _lines = fdopen(ends[0], "r");
        if (error != 0) throw std::runtime_error("the game does not start");
    }
    // After killNow() the game is already dead, but its id stays taken until waitpid() collects
    // it, so the second signal cannot hit another process.
    ~Process() {
        kill(_id, SIGKILL);
        waitpid(_id, nullptr, 0);
        std::fclose(_lines);
    }
    Process(const Process&) = delete;
    Process& operator=(const Process&) = delete;

    // What follows the word in the next line that begins with it.
    std::string await(std::string_view word) {
        if (const auto rest = listenFor(word)) return *rest;
        throw std::runtime_error("the game has ended by itself");
    }
    // Tells where it was.
    std::string killNow() {
        kill(_id, SIGKILL);
        // A word that was read is never empty, so this matches nothing and reads to the end. Lines
        // written just before the kill still move the clock and the page.
        listenFor("");
        return _page;
    }

private:
    // Reads pairs of words and acts on "seconds" and "at" whichever word is awaited, so the
    // world's clock keeps up with the game during every wait. Nothing is returned once the line
    // has ended.
    std::optional<std::string> listenFor(std::string_view word) {
        for (char first[16], rest[64]; std::fscanf(_lines, "%15s %63s", first, rest) == 2;) {
            if (first == std::string_view("seconds")) _world.moveClock(std::atoi(rest));
            if (first == std::string_view("at")) _page = rest;
            if (first == word) return rest;
        }
        return std::nullopt;
    }

    std::string _page = "none";
    sample::SampleWorld& _world;
    pid_t _id = 0;
    std::FILE* _lines = nullptr;
};

class RealProgram : public Journey, public testing::WithParamInterface<const char*> {
protected:
    RealProgram() : Journey(0, true) {
        start();
        if (*GetParam()) become(GetParam());
        // One request in twenty is lost. The generator lives in the handler and is seeded from the
        // test's own, so PLAY_SEED decides its sequence too.
        world.intercept([chance = std::mt19937(random())](const std::string&, const sample::Fields&) mutable {
            return sample::Trouble{.line =
                                       chance() % 20 == 0 ? sample::Trouble::Line::Lost : sample::Trouble::Line::Whole};
        });
    }
    // Both ends are included: upTo(3) gives 0 to 3, so upTo(3) > 0 holds three times in four.
    int upTo(int most) { return static_cast<int>(random() % static_cast<unsigned>(most + 1)); }
    // The list must not be empty, as its size is the divisor.
    template <class List> const auto& anyOf(const List& list) { return list[random() % list.size()]; }

    std::mt19937 random{static_cast<unsigned>(fromEnvironment("PLAY_SEED", 1))};
};

// One start in four is killed on its way, and the next has to cope with that too. In half of them an endpoint is down.
TEST_P(RealProgram, ComesBackAfterEveryKill) {
    constexpr int KILLS_A_CHECK = 10;
    std::string killedAt;
    const auto playAndBeKilled = [&] {
        const std::string outage = upTo(1) > 0 ? anyOf(DISPENSABLE_ENDPOINTS) : "";
        if (!outage.empty()) world.fail(outage, anyOf(OUTAGES));
        Process game(world, folder.path, upTo(999999));
        const bool arrives = upTo(3) > 0;
        if (arrives) {
            const std::string page = game.await("arrived");
            fmt::print("killed at {}, back at {}{}\n", killedAt, page, outage.empty() ? "" : ", without " + outage);
            // A quest cut off in a fight has to be resumed. A game killed before it told any page
            // leaves "none", and then nothing is asked of the next start.
            EXPECT_TRUE(killedAt != "fight" || page == "BattlePage") << "the quest is lost";
        }
        // Whole seconds of play first, then a fraction of real time, up to 30 or 400 milliseconds,
        // so that the kill does not always fall right after a reported second.
        for (int seconds = upTo(arrives ? 60 : 4); seconds > 0; --seconds) game.await("seconds");
        usleep(static_cast<useconds_t>(upTo(arrives ? 30'000 : 400'000)));
        killedAt = game.killNow();
        world.fail(outage, {});
    };
    // Kills come in batches of ten with a check after each: 25 become 10, 10 and 5, and the
    // default of 2 is a single batch.
    for (int left = fromEnvironment("PLAY_KILLS", 2); left > 0; left -= KILLS_A_CHECK) {
        killedAt = "none";
        Run::end(); // the device is the other process's now
        for (int count = std::min(left, KILLS_A_CHECK); count > 0; --count) playAndBeKilled();
        killAndStartAgain();
        Roamer roamer(stage, random());
        // This roamer plays in the test's own process, where no "seconds" lines are read, so the
        // clock is moved by hand.
        roamer.secondsPassed = [this](int count) { world.moveClock(count); };
        roamer.findTheWayHome();
        expectSameAsServer(LAGGING_TABLES);
        world.moveClock(sample::DAY / 4);
    }
}

TEST_P(RealProgram, KeepsItsMemoryWithinATenth) {
    constexpr int WARM = 10, LOOKS = 8;
    const int minutes = fromEnvironment("PLAY_MINUTES", 0);
    if (minutes <= WARM) GTEST_SKIP() << "only with PLAY_MINUTES=60 and the like";
    Run::end();
    Process game(world, folder.path, upTo(999999));
    // Skips "home" lines until one reports at least the wanted time in seconds, 600 for minute 10,
    // and then averages the next eight readings.
    const auto megabytesAfter = [&](int minute) {
        while (std::stoi(game.await("home")) < 60 * minute) {
        }
        double megabytes = 0; // one look alone varies by a twentieth with the party and the page before
        for (int look = 0; look < LOOKS; ++look) megabytes += std::stod(game.await("megabytes")) / LOOKS;
        fmt::print("{:.1f} MB after {} minutes\n", megabytes, minute);
        return megabytes;
    };
    const double warm = megabytesAfter(WARM);
    // The looks in between are only printed. With 60 minutes they fall at 20, 30, 40 and 50, and
    // the one at 60 is compared: a warm 200 MB must end below 220.
    for (int minute = 2 * WARM; minute < minutes; minute += WARM) megabytesAfter(minute);
    EXPECT_LT(megabytesAfter(minutes), 1.1 * warm);
}

// A test's name may not be empty, so the player without an account is called "new".
INSTANTIATE_TEST_SUITE_P(Random, RealProgram, testing::Values("", "kayoi", "otori"),
                         [](const auto& it) { return *it.param ? it.param : "new"; });

} // namespace
