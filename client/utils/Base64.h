// Base64, as the server writes and reads it.
#pragma once

#include "stage/data/codecs.h"

struct Base64 {
    [[nodiscard]] static std::string encode(const stage::Bytes& data) { return stage::toBase64(data); }
    [[nodiscard]] static std::string encodeUTFString(std::string_view text) {
        return stage::toBase64({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    }
    // Ends without an error at the first character that does not belong there.
    [[nodiscard]] static stage::Bytes decode(std::string_view text) { return stage::fromBase64(text); }
    Base64() = delete;
};
