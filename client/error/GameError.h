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

    [[nodiscard]] std::uint32_t code() const { return code_; }
    [[nodiscard]] std::int64_t date() const { return date_; } // milliseconds since the epoch; the first cause's
    [[nodiscard]] const std::exception_ptr& underLyingError() const { return underLyingError_; }
    [[nodiscard]] const std::vector<std::string>& notes() const { return notes_; }

    [[nodiscard]] std::string toString() const; // code, message and notes
    [[nodiscard]] std::string chain() const;    // the causes as well, down to where the first one was made

private:
    std::uint32_t code_;
    std::exception_ptr underLyingError_;
    std::vector<std::string> notes_;
    std::int64_t date_;
    std::string stack_;
};
