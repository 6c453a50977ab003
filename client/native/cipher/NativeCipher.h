// The cipher in which answers travel: AES of 128 bits with chained blocks, the last one padded.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/data/DataError.h"

#include <span>
#include <string_view>

class NativeCipher final {
public:
    // The vector and the key have 16 bytes each. Another key than that of `encrypt` mostly ends in a DataError, and
    // otherwise in nonsense.
    [[nodiscard]] static stage::Bytes decrypt(std::span<const std::uint8_t> data, std::string_view iv,
                                              std::string_view key);
    [[nodiscard]] static stage::Bytes encrypt(std::span<const std::uint8_t> data, std::string_view iv,
                                              std::string_view key);
    NativeCipher() = delete;
};
