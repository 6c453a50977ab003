// Lengths, limits and cuts of texts. Texts are UTF-8; players and the server count 16-bit units.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace stage {

// How many 16-bit units the text takes. Broken UTF-8 counts one unit for each byte that starts nothing.
[[nodiscard]] std::size_t length16(std::string_view text);

// The byte at which the given 16-bit position stands; inside a pair it is the pair's start. Past the end: the length.
[[nodiscard]] std::size_t byteAt16(std::string_view text, std::size_t position);

// The longest start of the text with at most this many units; a pair is never split.
[[nodiscard]] std::string_view cut16(std::string_view text, std::size_t length);

// The text with U+FFFD in place of every byte that is no UTF-8.
[[nodiscard]] std::string validUtf8(std::string_view text);

// Whether there is nothing to see: no letter, or only spaces, wide ones too.
[[nodiscard]] bool isBlank(std::string_view text);

// Reads one code point at `at` and moves behind it; a broken byte gives U+FFFD and moves on by one.
[[nodiscard]] char32_t nextCodePoint(std::string_view text, std::size_t& at);
[[nodiscard]] std::vector<std::string> letters(std::string_view text); // one for each code point
void appendUtf8(std::string& text, char32_t codePoint);

} // namespace stage
