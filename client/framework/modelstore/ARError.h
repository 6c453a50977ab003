// What the record layer throws: the engine's own text and number, or a mistake in its use.
#pragma once

#include <stdexcept>
#include <string>

class ARError final : public std::runtime_error {
public:
    static constexpr int DISK_IS_FULL = 13;

    explicit ARError(const std::string& message, int number = 0) : std::runtime_error(message), id(number) {}

    const int id; // the engine's result code; 0 when the engine was not asked
};
