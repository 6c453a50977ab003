/*
 * Packs and unpacks deflate data, computes checksums, and converts Shift-JIS and Base64. Inflater
 * keeps zlib's state between calls, so packed data may arrive in pieces while one limit counts the
 * output of them all; inflate is the form for data that is complete. Damaged packed data throws
 * DataError. The text converters are lenient: fromShiftJis puts U+FFFD for what it cannot read,
 * and fromBase64 stops there.
 */
#include "stage/data/codecs.h"

#include "stage/base/text16.h"

#include <iconv.h>
#include <zlib.h>

#include <array>
#include <cerrno>
#include <limits>
#include <system_error>

namespace stage {

namespace {

// The output buffer grows by about this much at a time, so memory follows what the data yields and
// not the limit.
constexpr std::size_t PIECE = 65536;

int windowBits(Deflate format) {
    // A negative number tells zlib that there is no header and no checksum round the data.
    return format == Deflate::Raw ? -MAX_WBITS : MAX_WBITS;
}

constexpr char ALPHABET[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// What a character stands for; 64 for those outside the alphabet.
constexpr auto MEANING = [] {
    std::array<std::uint8_t, 256> meaning{};
    meaning.fill(64);
    for (std::uint8_t i = 0; i < 64; ++i) meaning[static_cast<std::uint8_t>(ALPHABET[i])] = i;
    return meaning;
}();

} // namespace

struct Inflater::State {
    z_stream stream{};
    // How many bytes may still come out, over all calls of add.
    std::size_t left;
    bool ended = false;
};

Inflater::Inflater(std::size_t limit, Deflate format) : _state(std::make_unique<State>()) {
    _state->left = limit;
    if (inflateInit2(&_state->stream, windowBits(format)) != Z_OK) throw std::bad_alloc();
}

Inflater::~Inflater() {
    inflateEnd(&_state->stream);
}

bool Inflater::ended() const {
    return _state->ended;
}

// Appends to `out` and returns how many packed bytes were used. That is fewer than given when the
// stream ends inside them, and 0 once it has ended; what follows the stream is left to the caller.
std::size_t Inflater::add(std::span<const std::uint8_t> packed, Bytes& out) {
    z_stream& stream = _state->stream;
    std::size_t taken = 0;
    while (!_state->ended) {
        // One byte more than allowed, so that data of exactly the limit's size still comes to its end.
        const std::size_t room = std::min(PIECE, _state->left) + 1;
        const std::size_t before = out.size();
        // zlib counts its input in 32 bits, so larger input is handed over in parts of 1 GiB.
        const std::size_t piece = std::min(packed.size() - taken, std::size_t{1} << 30);
        out.resize(before + room);
        stream.next_in = const_cast<Bytef*>(packed.data() + taken);
        stream.avail_in = static_cast<uInt>(piece);
        stream.next_out = out.data() + before;
        stream.avail_out = static_cast<uInt>(room);
        const int result = ::inflate(&stream, Z_NO_FLUSH);
        taken += piece - stream.avail_in;
        const std::size_t made = room - stream.avail_out;
        // Cut back before the checks below, so that `out` holds no unfilled bytes whichever way
        // the loop is left.
        out.resize(before + made);
        // With 10 bytes left the room is 11. Ten bytes leave one free and the stream can report
        // its end; an eleventh throws.
        if (made > _state->left) throw DataError("packed data is larger than allowed");
        _state->left -= made;
        _state->ended = result == Z_STREAM_END;
        // Z_BUF_ERROR only means that zlib can't go on without more input. When the output was
        // filled to the brim, zlib may hold more, so the loop runs again even with all input
        // taken.
        if (result == Z_BUF_ERROR || (result == Z_OK && taken == packed.size() && stream.avail_out > 0)) break;
        if (result != Z_OK && result != Z_STREAM_END)
            throw DataError(std::string("packed data is damaged: ") + (stream.msg ? stream.msg : zError(result)));
    }
    return taken;
}

Bytes inflate(std::span<const std::uint8_t> packed, std::size_t limit, Deflate format) {
    Bytes data;
    Inflater inflater(limit, format);
    inflater.add(packed, data);
    // The stream has to reach its own end; bytes behind that end are ignored.
    if (!inflater.ended()) throw DataError("packed data is cut short");
    return data;
}

Bytes deflate(std::span<const std::uint8_t> data, Deflate format) {
    // zlib's input counter would cut off a larger size.
    if (data.size() > std::numeric_limits<uInt>::max()) throw std::length_error("too much to pack at once");
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, windowBits(format), 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // The bound depends on the settings of the stream, so it is asked for after deflateInit2.
    Bytes packed(deflateBound(&stream, data.size()));
    stream.next_in = const_cast<Bytef*>(data.data());
    stream.avail_in = static_cast<uInt>(data.size());
    stream.next_out = packed.data();
    stream.avail_out = static_cast<uInt>(packed.size());
    ::deflate(&stream, Z_FINISH); // ends in one go: there is room for the worst case
    packed.resize(packed.size() - stream.avail_out);
    deflateEnd(&stream);
    return packed;
}

// Passing the checksum of the data so far as `before` gives the checksum of both parts together.
std::uint32_t crc32(std::span<const std::uint8_t> data, std::uint32_t before) {
    return static_cast<std::uint32_t>(crc32_z(before, data.data(), data.size()));
}

std::string fromShiftJis(std::string_view text) {
    const iconv_t converter = iconv_open("UTF-8", "CP932");
    if (converter == reinterpret_cast<iconv_t>(-1)) // NOLINT(performance-no-int-to-ptr): iconv's value for failure
        throw std::system_error(errno, std::generic_category(), "CP932");
    std::string result;
    char* in = const_cast<char*>(text.data());
    std::size_t left = text.size();
    while (left > 0) {
        char piece[4096];
        char* out = piece;
        std::size_t room = sizeof piece;
        const bool done = iconv(converter, &in, &left, &out, &room) != static_cast<std::size_t>(-1);
        // Read at once, before another call can change errno.
        const int error = done ? 0 : errno;
        result.append(piece, out);
        // E2BIG means that the piece is full; iconv has moved `in` and `left` on, so the next
        // round continues from there.
        if (done || error == E2BIG) continue;
        // An invalid pair is dropped whole, since its second byte may look like a path separator.
        const auto second = static_cast<std::uint8_t>(left > 1 ? in[1] : 0);
        // Only a byte that can be the second of a pair is dropped with the first; a line feed
        // after a broken byte stays.
        const std::size_t bad = second >= 0x40 && second != 0x7F && second <= 0xFC ? 2 : 1;
        appendUtf8(result, U'\uFFFD');
        in += bad;
        left -= bad;
    }
    iconv_close(converter);
    return result;
}

std::string toBase64(std::span<const std::uint8_t> data) {
    // Filled with '=' beforehand, so the padding is whatever is not overwritten: 4 bytes give 8
    // characters, the last two of them '='.
    std::string text((data.size() + 2) / 3 * 4, '=');
    char* out = text.data();
    std::size_t i = 0;
    for (; i + 3 <= data.size(); i += 3) {
        const std::uint32_t group = static_cast<std::uint32_t>(data[i] << 16 | data[i + 1] << 8 | data[i + 2]);
        *out++ = ALPHABET[group >> 18];
        *out++ = ALPHABET[group >> 12 & 63];
        *out++ = ALPHABET[group >> 6 & 63];
        *out++ = ALPHABET[group & 63];
    }
    if (const std::size_t rest = data.size() - i) {
        const std::uint32_t group = static_cast<std::uint32_t>(data[i] << 16 | (rest == 2 ? data[i + 1] << 8 : 0));
        *out++ = ALPHABET[group >> 18];
        *out++ = ALPHABET[group >> 12 & 63];
        // One byte left over fills two characters, two bytes fill three.
        if (rest == 2) *out = ALPHABET[group >> 6 & 63];
    }
    return text;
}

// Reads up to the first character outside the alphabet, which may be '=' or a line break, and
// drops the rest without an error.
Bytes fromBase64(std::string_view text) {
    Bytes data(text.size() / 4 * 3 + 3);
    std::uint8_t* out = data.data();
    const auto meaning = [&](std::size_t at) -> std::uint32_t {
        return at < text.size() ? MEANING[static_cast<std::uint8_t>(text[at])] : 64;
    };
    std::size_t i = 0;
    for (; i + 4 <= text.size(); i += 4) {
        const std::uint32_t a = meaning(i), b = meaning(i + 1), c = meaning(i + 2), d = meaning(i + 3);
        // Valid meanings are below 64, so this bit shows up only if one of the four is outside the
        // alphabet.
        if ((a | b | c | d) & 64) break;
        const std::uint32_t group = a << 18 | b << 12 | c << 6 | d;
        *out++ = static_cast<std::uint8_t>(group >> 16);
        *out++ = static_cast<std::uint8_t>(group >> 8);
        *out++ = static_cast<std::uint8_t>(group);
    }
    // The last group gives a byte less for each character that is missing.
    const std::uint32_t a = meaning(i), b = meaning(i + 1), c = meaning(i + 2);
    // "QUI=" gives 16, 20 and 8, hence the bytes 65 and 66. A single character left over holds too
    // few bits for a byte and gives nothing.
    if (a < 64 && b < 64) {
        *out++ = static_cast<std::uint8_t>(a << 2 | b >> 4);
        if (c < 64) *out++ = static_cast<std::uint8_t>(b << 4 | c >> 2);
    }
    data.resize(static_cast<std::size_t>(out - data.data()));
    return data;
}

} // namespace stage
