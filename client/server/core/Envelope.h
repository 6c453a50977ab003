// How the game server's answers travel: a JSON object, enciphered, as Base64 text. Both ends of the line stand on this.
#pragma once

#include "stage/data/Value.h"

struct Envelope final {
    [[nodiscard]] static std::string encode(const stage::Value& answer, std::string_view iv, std::string_view key);
    // Throws DataError for whatever is no such answer, also for one with another key.
    [[nodiscard]] static stage::Value decode(std::string_view text, std::string_view iv, std::string_view key);

    // The key for those who have no account yet. Both ends make it from the century of their calendar and from five
    // numbers that they share.
    [[nodiscard]] static std::string defaultKey(int year, std::string_view numbers);
    [[nodiscard]] static std::string playerKey(std::string_view uniqueId) {
        return std::string(uniqueId.substr(0, 16));
    }

    Envelope() = delete;
};
