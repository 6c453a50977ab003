// vantor_server [--port N] [--contents FOLDER] [--packaged FOLDER] [--state FILE] [-- COMMAND...]
#include "client/base/Settings.h"
#include "sample/server/SampleWorld.h"
#include "stage/data/files.h"

#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <system_error>

namespace {

constexpr const char* USAGE = R"(vantor_server [options] [-- command]
  --port N            any free one when not given
  --contents FOLDER   what the game can download
  --packaged FOLDER   what the game brings along
  --state FILE        keeps the players here
With a command it serves that game alone, and ends with it.
)";

// Reads options in pairs and moves the caller's pointer along. After "--port 80 -- game -x" it
// stands at "game", without a command at the null that ends the arguments; main tells the two ways
// of running apart by this.
sample::SampleWorld::Options parse(char**& argument) {
    sample::SampleWorld::Options options;
    for (; *argument && std::string_view(*argument) != "--"; argument += 2) {
        const std::string_view name = *argument;
        std::string* const text = name == "--contents"   ? &options.contents
                                  : name == "--packaged" ? &options.packaged
                                  : name == "--state"    ? &options.state
                                                         : nullptr;
        // The check for a missing value also keeps the step of two from running past the closing
        // null.
        if (!argument[1] || (!text && name != "--port")) throw std::invalid_argument(USAGE);
        if (text) {
            *text = argument[1];
        } else {
            options.port = std::atoi(argument[1]);
        }
    }
    if (*argument) ++argument;
    return options;
}

constexpr int ENDING[] = {SIGINT, SIGTERM, SIGHUP};

// Until the game ends; what would end this program is for the game first.
int serve(char** command, const sigset_t& signals) {
    // A spawned process inherits the signal mask, and main has blocked these signals. With the
    // empty mask they can end the game again.
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    sigset_t none;
    sigemptyset(&none);
    posix_spawnattr_setsigmask(&attributes, &none);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);
    pid_t game = 0;
    if (const int error = posix_spawnp(&game, command[0], nullptr, &attributes, command, environ))
        throw std::system_error(error, std::generic_category(), command[0]);
    // SIGCHLD also comes when the game is merely stopped or continued, so waitpid is asked without
    // blocking and the loop goes on until it reports the end.
    for (int signal = 0, status = 0;;) {
        sigwait(&signals, &signal);
        if (signal != SIGCHLD) {
            kill(game, signal);
        } else if (waitpid(game, &status, WNOHANG) == game) {
            // As shells do it: a game that dies of SIGTERM, number 15, gives 143.
            return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
        }
    }
}

} // namespace

int main(int, char** arguments) {
    try {
        const sample::SampleWorld::Options options = parse(++arguments);
        sigset_t signals;
        sigemptyset(&signals);
        for (const int signal : ENDING) sigaddset(&signals, signal);
        // sigwait takes signals that are blocked, so this one set serves both for blocking and for
        // the waits.
        sigaddset(&signals, SIGCHLD);
        pthread_sigmask(SIG_BLOCK, &signals, nullptr); // for all threads to come

        Settings::instance().load("");
        sample::SampleWorld world(options);
        world.seed(std::random_device()());
        world.start();
        if (*arguments) {
            std::printf("The sample world: %stest\n", world.url().c_str());
            std::fflush(stdout);
            // Set before serve, which hands this environment to the game; the 1 replaces values
            // that are already there.
            setenv("VANTOR_API_PRODUCTION", (world.url() + "api/").c_str(), 1);
            setenv("VANTOR_CONTENTS_PRODUCTION", (world.url() + "contents/").c_str(), 1);
            setenv("VANTOR_PURCHASE_STORE", (world.url() + "store/").c_str(), 1);
            const int code = serve(arguments, signals);
            // Complaints gathered during play are printed once the game has ended and leave its
            // exit code as it is.
            world.with([](const sample::GameServer& game) {
                for (const std::string& complaint : game.complaints) std::fprintf(stderr, "%s\n", complaint.c_str());
            });
            return code;
        }
        std::printf("%s\n", world.url().c_str());
        std::fflush(stdout);
        int signal = 0;
        // With no game to watch, a SIGCHLD is passed over and the other signals end the server.
        while (sigwait(&signals, &signal) == 0 && signal == SIGCHLD) {
        }
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
