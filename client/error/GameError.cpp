#include "client/error/GameError.h"

#include "stage/base/delivery.h"
#include "stage/loop/Clock.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace {

// Calls with the cause when it is one of the game's own, else with its words.
template <class Own, class Other> auto visit(const std::exception_ptr& cause, Own own, Other other) {
    try {
        std::rethrow_exception(cause);
    } catch (const GameError& error) {
        return own(error);
    } catch (const std::exception& error) {
        return other(error.what());
    } catch (...) {
        return other("unknown error");
    }
}

} // namespace

GameError::GameError(const std::string& message, std::uint32_t code, std::exception_ptr cause,
                     std::vector<std::string> notes)
    : std::runtime_error(message), code_(code), underLyingError_(std::move(cause)), notes_(std::move(notes)),
      date_(stage::RealClock().wall()) {
    if (underLyingError_) {
        date_ = visit(
            underLyingError_, [](const GameError& error) { return error.date(); },
            [this](const char*) { return date_; });
    } else {
        stack_ = stage::stackText(1);
    }
}

std::string GameError::toString() const {
    std::string text = fmt::format("GameError 0x{:x} : {}", code_, what());
    for (const std::string& note : notes_) text += "\n" + note;
    return text;
}

std::string GameError::chain() const {
    if (!underLyingError_) return toString() + "\n" + stack_;
    return toString() + "\n-- CAUSED BY \n" +
           visit(
               underLyingError_, [](const GameError& error) { return error.chain(); },
               [](const char* words) { return std::string(words); });
}
