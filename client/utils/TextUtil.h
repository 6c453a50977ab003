// Padding, grouping, replacing and shortening of texts. Lengths count 16-bit units, as players and the server do.
#pragma once

#include <string>
#include <string_view>

struct TextUtil {
    // Puts the fill in front, whole, once for each missing character.
    [[nodiscard]] static std::string fixDigit(std::string_view text, int digit, std::string_view fill = "0");
    [[nodiscard]] static std::string fixDigit(double number, int digit, std::string_view fill = "0");
    [[nodiscard]] static std::string formatToCurrencyString(int number); // 1,234,567
    [[nodiscard]] static std::string xReplace(std::string_view source, std::string_view find, std::string_view replace);
    // A longer text loses its end to three full stops.
    [[nodiscard]] static std::string getLimitedLengthText(std::string_view text, int limitedLength);
    // Masks every banned word wherever it stands, also inside another one.
    [[nodiscard]] static std::string replaceNGWords(std::string text, std::string_view replace = "***");
    TextUtil() = delete;
};
