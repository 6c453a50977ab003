// Bytes that grow at the end and are read from the front. Numbers are little-endian.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/data/DataError.h"

#include <algorithm>
#include <concepts>
#include <cstring>
#include <span>
#include <string>
#include <string_view>

namespace stage {

template <class T>
concept Number = std::integral<T> || std::floating_point<T>;

class ByteBuffer final {
public:
    ByteBuffer() = default;
    explicit ByteBuffer(Bytes bytes) : _bytes(std::move(bytes)) {}

    [[nodiscard]] std::size_t available() const { return _bytes.size() - _position; } // still to be read
    [[nodiscard]] std::size_t position() const { return _position; }
    void setPosition(std::size_t position) { _position = std::min(position, _bytes.size()); }
    [[nodiscard]] const Bytes& bytes() const { return _bytes; }

    // Each throws DataError when less is available.
    template <Number T> [[nodiscard]] T read() {
        T value;
        std::memcpy(&value, take(sizeof value).data(), sizeof value);
        return value;
    }
    [[nodiscard]] Bytes readBytes(std::size_t length) {
        const auto bytes = take(length);
        return {bytes.begin(), bytes.end()};
    }
    [[nodiscard]] std::string readText(std::size_t length) {
        const auto bytes = take(length);
        return {bytes.begin(), bytes.end()};
    }
    void skip(std::size_t length) { (void)take(length); }
    // As they lie, valid until something is written.
    [[nodiscard]] std::span<const std::uint8_t> take(std::size_t length) {
        if (length > available()) throw DataError("data is cut short");
        _position += length;
        return std::span(_bytes).subspan(_position - length, length);
    }

    template <Number T> void write(T value) {
        std::uint8_t raw[sizeof value];
        std::memcpy(raw, &value, sizeof value);
        write(std::span<const std::uint8_t>(raw));
    }
    void write(std::span<const std::uint8_t> bytes) { _bytes.insert(_bytes.end(), bytes.begin(), bytes.end()); }
    void write(std::string_view text) { _bytes.insert(_bytes.end(), text.begin(), text.end()); }

    void clear() { _bytes.clear(), _position = 0; }
    // Gives back the memory of what has been read. Positions start anew.
    void dropRead() {
        _bytes.erase(_bytes.begin(), _bytes.begin() + static_cast<std::ptrdiff_t>(_position));
        _position = 0;
    }

private:
    Bytes _bytes;
    std::size_t _position = 0;
};

} // namespace stage
