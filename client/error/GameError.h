// The game's own error: a message for the player, a code, and for the log its cause and some notes.
//
//     throw GameError("データの保存を開始できませんでした。", GameErrorCode::DL_CANT_WRITE_FILE,
//     std::current_exception());
#pragma once

#include "client/error/GameErrorCode.h"

#include <exception>
#include <stdexcept>
#include <string>
#include <vector>

class GameError final : public std::runtime_error {
public:
    GameError(const std::string& message, std::uint32_t code, std::exception_ptr cause = nullptr,
              std::vector<std::string> notes = {});

    [[nodiscard]] std::uint32_t code() const { return _code; }
    [[nodiscard]] std::int64_t date() const { return _date; } // milliseconds since the epoch; the first cause's
    [[nodiscard]] const std::exception_ptr& underLyingError() const { return _underLyingError; }
    [[nodiscard]] const std::vector<std::string>& notes() const { return _notes; }

    [[nodiscard]] std::string toString() const; // code, message and notes
    [[nodiscard]] std::string chain() const;    // the causes as well, down to where the first one was made

private:
    std::uint32_t _code;
    std::exception_ptr _underLyingError;
    std::vector<std::string> _notes;
    std::int64_t _date;
    std::string _stack;
};
