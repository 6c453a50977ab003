#include "client/error/ErrorLogger.h"

#include "client/base/CommonConstant.h"
#include "client/base/Run.h"
#include "client/filesystem/LocalFileController.h"
#include "client/utils/SimpleTimer.h"
#include "stage/base/numbers.h"
#include "stage/data/files.h"
#include "stage/loop/Clock.h"

#include <fmt/format.h>

#include <set>

namespace files = stage::files;

namespace {

constexpr std::string_view BETWEEN = "\n\n"; // two entries
constexpr std::size_t LARGEST = 256 * 1024;  // bytes of the file; what comes later is not written
constexpr double PAUSE = 1000;               // milliseconds between two uploads

struct State {
    ErrorLogger::Sender sender;
    std::set<std::size_t> seen, written; // hashes of this run's errors
    bool isReportingNow = false;
};
State& state() {
    return runState<State>();
}

std::string logFile() {
    return fmt::format("{}/{}", LocalFileController::contentsDirectoryPath(), ErrorLogger::ERRLOG_FILE_PATH);
}

std::string readLogFile() {
    if (!files::exists(logFile())) return "";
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

void sendErrorLog() {
    if (state().isReportingNow || !state().sender) return;
    std::string text;
    quietly([&] { text = readLogFile(); });
    if (text.empty()) return;
    state().isReportingNow = true;
    const auto succeeded = [text] {
        state().isReportingNow = false;
        dropSent(text);
        SimpleTimer(sendErrorLog, PAUSE);
    };
    const auto failed = [] { state().isReportingNow = false; }; // the next error sends them with it
    if (!quietly([&] { state().sender(text, succeeded, failed); })) failed();
}

void log(std::int64_t date, std::string body) {
    while (body.ends_with('\n')) body.pop_back(); // an empty line ends the entry
    const std::size_t hash = std::hash<std::string>()(body);
    if (state().written.contains(hash)) return;
    const bool isNew = state().seen.insert(hash).second;
    if (isNew) std::fprintf(stderr, "%s\n", body.c_str());
    const stage::LocalTime time = stage::localTime(date);
    const bool isWritten = appendLogFile(fmt::format("{}\n{}/{:02}/{:02} {:02}:{:02}:{:02}\n{}",
                                                     stage::numberText(CommonConstant::APPLICATION_VERSION), time.year,
                                                     time.month, time.day, time.hour, time.minute, time.second, body));
    if (isWritten) state().written.insert(hash);
    // A new error has a full file sent, which makes room for its next time. Its repeats start no upload in every frame.
    if (isNew || isWritten) sendErrorLog();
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
