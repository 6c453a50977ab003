#include "client/error/ErrorLogger.h"

#include "client/base/CommonConstant.h"
#include "client/base/Run.h"
#include "client/filesystem/LocalFileController.h"
#include "client/utils/SimpleTimer.h"
#include "stage/base/numbers.h"
#include "stage/data/files.h"
#include "stage/loop/Clock.h"

#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <set>

namespace files = stage::files;

namespace {

constexpr std::string_view BETWEEN = "\n\n"; // two entries
constexpr std::size_t LARGEST = 256 * 1024;  // bytes of the file; what comes later is not written
constexpr double PAUSE = 1000;               // milliseconds after an upload; an error may come in every frame

struct State {
    ErrorLogger::Sender sender;
    // This run's errors by the hashes of their texts: all, those in the file, and those of them that are on their way.
    std::set<std::size_t> seen, waiting, sent;
    std::map<std::size_t, std::string> again; // entries of those on their way that have come again meanwhile
    bool isReportingNow = false;              // also in the pause after it
    bool hasPendingReport = false;
};
State& state() {
    return runState<State>();
}

std::string logFile() {
    return fmt::format("{}/{}", LocalFileController::contentsDirectoryPath(), ErrorLogger::ERRLOG_FILE_PATH);
}

std::string readLogFile() {
    if (!files::exists(logFile())) return "";
    if (std::filesystem::file_size(logFile()) > 2 * LARGEST) { // not written here, and perhaps of any size
        files::remove(logFile());
        return "";
    }
    const stage::Bytes bytes = files::read(logFile());
    return {bytes.begin(), bytes.end()};
}

// A failure of the log itself (a full disk, a broken store) must not disturb the game.
template <class Function> bool quietly(Function function) {
    try {
        function();
        return true;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "error log: %s\n", error.what());
        return false;
    }
}

bool appendLogFile(const std::string& entry) {
    bool isWritten = false;
    quietly([&] {
        const std::size_t length = readLogFile().size();
        if (length + entry.size() > LARGEST) return;
        files::append(logFile(), (length > 0 ? std::string(BETWEEN) : "") + entry);
        isWritten = true;
    });
    return isWritten;
}

// Only now do the entries leave the file; others may have joined them.
void dropSent(const std::string& sent) {
    quietly([&] {
        const std::string all = readLogFile();
        if (!all.starts_with(sent)) return;
        if (all.size() == sent.size()) {
            files::remove(logFile());
        } else {
            const std::span rest(reinterpret_cast<const std::uint8_t*>(all.data()), all.size());
            files::write(logFile(), rest.subspan(sent.size() + BETWEEN.size()));
        }
    });
}

void keep(std::size_t hash, const std::string& entry) {
    if (appendLogFile(entry)) state().waiting.insert(hash);
}

void sendErrorLog();

void pause() {
    SimpleTimer(
        [] {
            state().isReportingNow = false;
            if (std::exchange(state().hasPendingReport, false)) sendErrorLog();
        },
        PAUSE);
}

void sendErrorLog() {
    if (!state().sender) return;
    if (state().isReportingNow) {
        state().hasPendingReport = true;
        return;
    }
    std::string text;
    quietly([&] { text = readLogFile(); });
    if (text.empty()) return;
    state().isReportingNow = true;
    state().sent = std::exchange(state().waiting, {});
    const auto succeeded = [text] {
        dropSent(text);
        state().sent.clear();
        for (const auto& [hash, entry] : std::exchange(state().again, {})) keep(hash, entry);
        pause();
    };
    const auto failed = [] {
        state().waiting.merge(state().sent);
        state().sent.clear();
        state().again.clear();
        state().hasPendingReport = false; // the next error sends them with it
        pause();
    };
    if (!quietly([&] { state().sender(text, succeeded, failed); })) failed();
}

void log(std::int64_t date, std::string body) {
    while (body.ends_with('\n')) body.pop_back(); // an empty line ends the entry
    const std::size_t hash = std::hash<std::string>()(body);
    if (state().seen.insert(hash).second) std::fprintf(stderr, "%s\n", body.c_str());
    if (!state().waiting.contains(hash)) {
        const stage::LocalTime time = stage::localTime(date);
        const std::string entry = fmt::format("{}\n{}/{:02}/{:02} {:02}:{:02}:{:02}\n{}",
                                              stage::numberText(CommonConstant::APPLICATION_VERSION), time.year,
                                              time.month, time.day, time.hour, time.minute, time.second, body);
        state().sent.contains(hash) ? (void)state().again.emplace(hash, entry) : keep(hash, entry);
    }
    sendErrorLog(); // even if there was no room: this makes some for the next time
}

} // namespace

void ErrorLogger::logError(const GameError& error) {
    log(error.date(), error.chain());
}

void ErrorLogger::logError(const stage::UncaughtError& error) {
    try {
        std::rethrow_exception(error.error);
    } catch (const GameError& own) {
        logError(own);
    } catch (...) {
        // The calls below the delivery are the loop's; they vary for one and the same error, so they are left out.
        log(stage::RealClock().wall(),
            error.message + "\n" + error.stack.substr(0, error.stack.find("at stage::deliver(")));
    }
}

void ErrorLogger::setSender(Sender sender) {
    state().sender = std::move(sender);
}
