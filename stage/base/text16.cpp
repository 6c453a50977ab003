/*
 * Walks UTF-8 one code point at a time and builds the rest on that walk: measuring and cutting by
 * 16-bit units, splitting into letters, repairing. nextCodePoint moves at least one byte in each
 * call, so the loops end on broken input too. Lengths and cuts share this reader and therefore
 * count a broken byte alike, as one unit.
 */
#include "stage/base/text16.h"

namespace stage {

// Needs `at` below the text's length, since the first byte is read unchecked.
char32_t nextCodePoint(std::string_view text, std::size_t& at) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byte(at++);
    if (first < 0x80) return first;
    // 0xC0 and 0xC1 could only begin overlong forms, and from 0xF5 up the points would lie beyond
    // 0x10FFFF, so these count as broken.
    const int more = first >= 0xF0 && first < 0xF5   ? 3
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xC2 && first < 0xE0 ? 1
                                                     : 0;
    if (more == 0 || at + static_cast<std::size_t>(more) > text.size()) return U'\uFFFD';
    char32_t point = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        const unsigned char next = byte(at + static_cast<std::size_t>(i));
        if ((next & 0xC0) != 0x80) return U'\uFFFD';
        point = point << 6 | (next & 0x3F);
    }
    constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    // Refuses overlong forms, surrogates and points too high. `at` still stands right behind the
    // first byte, so the bytes after it are read again on their own.
    if (point < least[more] || point > 0x10FFFF || (point >= 0xD800 && point < 0xE000)) return U'\uFFFD';
    at += static_cast<std::size_t>(more);
    return point;
}

bool isBlank(std::string_view text) {
    // Control characters count as blank as well; the U+FFFD of a broken byte does not.
    for (std::size_t at = 0; at < text.size();)
        if (const char32_t letter = nextCodePoint(text, at); letter > U' ' && letter != U'\u3000') return false;
    return true;
}

std::vector<std::string> letters(std::string_view text) {
    std::vector<std::string> found;
    for (std::size_t at = 0; at < text.size();) appendUtf8(found.emplace_back(), nextCodePoint(text, at));
    return found;
}

void appendUtf8(std::string& text, char32_t point) {
    const auto add = [&](char32_t byte) { text.push_back(static_cast<char>(byte)); };
    if (point < 0x80) {
        add(point);
    } else if (point < 0x800) {
        add(0xC0 | point >> 6);
        add(0x80 | (point & 0x3F));
    } else if (point < 0x10000) {
        add(0xE0 | point >> 12);
        add(0x80 | (point >> 6 & 0x3F));
        add(0x80 | (point & 0x3F));
    } else {
        add(0xF0 | point >> 18);
        add(0x80 | (point >> 12 & 0x3F));
        add(0x80 | (point >> 6 & 0x3F));
        add(0x80 | (point & 0x3F));
    }
}

std::size_t length16(std::string_view text) {
    std::size_t units = 0;
    for (std::size_t at = 0; at < text.size();) units += nextCodePoint(text, at) > 0xFFFF ? 2 : 1;
    return units;
}

std::size_t byteAt16(std::string_view text, std::size_t position) {
    std::size_t at = 0;
    for (std::size_t units = 0; at < text.size();) {
        std::size_t next = at;
        units += nextCodePoint(text, next) > 0xFFFF ? 2 : 1;
        // With a single four-byte letter, position 1 stops at byte 0, because 2 > 1, while
        // position 2 goes on to byte 4.
        if (units > position) break;
        at = next;
    }
    return at;
}

std::string_view cut16(std::string_view text, std::size_t length) {
    return text.substr(0, byteAt16(text, length));
}

std::string validUtf8(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) appendUtf8(result, nextCodePoint(text, at));
    return result;
}

} // namespace stage
