/*
 * Builds the game's errors and turns them into text for the log. An error made without a cause
 * records the call stack; one that wraps another leaves the stack to it. chain() walks from the
 * outermost error down through the causes.
 */
#include "client/error/GameError.h"

#include "stage/base/delivery.h"
#include "stage/loop/Clock.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace {

// Calls with the cause when it is one of the game's own, else with its words.
template <class Own, class Other> auto visit(const std::exception_ptr& cause, Own own, Other other) {
    // The cause must not be null, which both callers check. GameError is caught first because it
    // is a std::exception too. Both functions must return the same type.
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
    : std::runtime_error(message), _code(code), _underLyingError(std::move(cause)), _notes(std::move(notes)),
      _date(stage::RealClock().wall()) {
    if (_underLyingError) {
        // Wrapping keeps the time of the first GameError in the chain; any other cause carries no
        // date, so the time set above stays.
        _date = visit(
            _underLyingError, [](const GameError& error) { return error.date(); },
            [this](const char*) { return _date; });
    } else {
        _stack = stage::stackText(1);
    }
}

std::string GameError::toString() const {
    // Leading zeros are dropped: DL_NOT_FOUND shows as 0x404f00d.
    std::string text = fmt::format("GameError 0x{:x} : {}", _code, what());
    for (const std::string& note : _notes) text += "\n" + note;
    return text;
}

std::string GameError::chain() const {
    if (!_underLyingError) return toString() + "\n" + _stack;
    // Recursion ends at an error without a cause, which adds its stack, or at a foreign exception,
    // which adds only its words.
    return toString() + "\n-- CAUSED BY \n" +
           visit(
               _underLyingError, [](const GameError& error) { return error.chain(); },
               [](const char* words) { return std::string(words); });
}
