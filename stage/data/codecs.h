// Packing, checking and rewriting of bytes.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/data/DataError.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace stage {

enum class Deflate { Zlib, Raw }; // Raw: without header and checksum, as in ZIP files

// Throws DataError when the data is damaged, cut short, or larger than the limit once unpacked.
[[nodiscard]] Bytes inflate(std::span<const std::uint8_t> packed, std::size_t limit, Deflate format = Deflate::Zlib);
[[nodiscard]] Bytes deflate(std::span<const std::uint8_t> data, Deflate format = Deflate::Zlib);

// Unpacks data as it arrives.
class Inflater final {
public:
    explicit Inflater(std::size_t limit, Deflate format = Deflate::Zlib);
    ~Inflater();

    // Appends what the next piece unpacks to, and gives how much of the piece belonged to the data.
    std::size_t add(std::span<const std::uint8_t> packed, Bytes& out);
    [[nodiscard]] bool ended() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

[[nodiscard]] std::uint32_t crc32(std::span<const std::uint8_t> data, std::uint32_t before = 0);

// Shift-JIS, as code page 932, to UTF-8. What it cannot be becomes U+FFFD.
[[nodiscard]] std::string fromShiftJis(std::string_view text);

[[nodiscard]] std::string toBase64(std::span<const std::uint8_t> data);
// Ends without an error at the first character that is no Base64.
[[nodiscard]] Bytes fromBase64(std::string_view text);

} // namespace stage
