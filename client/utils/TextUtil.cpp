/*
 * Builds new texts and leaves the given ones alone. replaceNGWords runs xReplace once for each
 * banned word.
 */
#include "client/utils/TextUtil.h"

#include "client/utils/NGWords.h"
#include "stage/base/numbers.h"
#include "stage/base/text16.h"

#include <algorithm>

std::string TextUtil::fixDigit(std::string_view text, int digit, std::string_view fill) {
    std::string fixed;
    for (auto length = static_cast<int>(stage::length16(text)); length < digit; ++length) fixed += fill;
    return fixed.append(text);
}

std::string TextUtil::fixDigit(double number, int digit, std::string_view fill) {
    return fixDigit(std::string_view(stage::numberText(number)), digit, fill);
}

std::string TextUtil::formatToCurrencyString(int number) {
    std::string text = std::to_string(number);
    // Steps over the minus sign, so that -123456 becomes -123,456 and -123 gets no comma behind
    // its sign.
    const int first = number < 0 ? 1 : 0;
    for (int at = static_cast<int>(text.size()) - 3; at > first; at -= 3)
        text.insert(static_cast<std::size_t>(at), 1, ',');
    return text;
}

std::string TextUtil::xReplace(std::string_view source, std::string_view find, std::string_view replace) {
    std::string result;
    // An empty find leaves the text as it is, since it would match forever. The search goes on
    // behind each match, so a replacement that contains the find is not replaced again.
    for (std::size_t at = find.empty() ? source.npos : source.find(find); at != source.npos; at = source.find(find)) {
        result.append(source.substr(0, at)).append(replace);
        source.remove_prefix(at + find.size());
    }
    return result.append(source);
}

std::string TextUtil::getLimitedLengthText(std::string_view text, int limitedLength) {
    if (static_cast<int>(stage::length16(text)) <= limitedLength) return std::string(text);
    // With a limit of 5, four units stay in front of the stops.
    return std::string(stage::cut16(text, static_cast<std::size_t>(std::max(limitedLength - 1, 0)))) + "...";
}

std::string TextUtil::replaceNGWords(std::string text, std::string_view replace) {
    // Later words are sought in the text as already masked, so the order of the list matters.
    for (const std::string& word : NGWords::instance().ngWords) text = xReplace(text, word, replace);
    return text;
}
