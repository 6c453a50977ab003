/*
 * Splits a URL-encoded form into decoded names and texts, and reads numbers from them when asked.
 * Whatever does not fit goes to complain(), and the code after it relies on its not returning.
 */
#include "sample/server/Fields.h"

#include "sample/server/Refusal.h"

#include <algorithm>
#include <charconv>

namespace sample {

namespace {

std::string decoded(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            result += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        int byte = 0;
        const char* const from = text.data() + i + 1;
        // The length is checked first, so nothing is read past the end: "%4" fails there, and
        // "%4G" because reading stops after one digit.
        if (i + 2 >= text.size() || std::from_chars(from, from + 2, byte, 16).ptr != from + 2)
            complain("This is no form");
        result += static_cast<char>(byte);
        i += 2;
    }
    return result;
}

template <class Number> Number numberIn(std::string_view name, std::string_view text) {
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be the number, so "12a", " 5" and an empty text are refused, as is one
    // too large for the type.
    if (error != std::errc() || end != text.data() + text.size()) complain("No number in " + std::string(name));
    return number;
}

} // namespace

Fields::Fields(std::string_view form) {
    while (!form.empty()) {
        // Split before decoding, so an escaped & or = stays part of its value.
        const std::string_view field = form.substr(0, form.find('&'));
        form.remove_prefix(std::min(form.size(), field.size() + 1));
        const std::size_t equals = std::min(field.find('='), field.size());
        // Without an equals sign the whole field is the name and the value is empty.
        const std::string name = decoded(field.substr(0, equals));
        if (!_fields.emplace(name, decoded(field.substr(std::min(equals + 1, field.size())))).second)
            complain(name + " comes twice");
    }
}

const std::string& Fields::operator[](std::string_view name) const {
    const auto found = _fields.find(name);
    if (found == _fields.end()) complain(std::string(name) + " is missing");
    return found->second;
}

std::int64_t Fields::number(std::string_view name) const {
    return numberIn<std::int64_t>(name, (*this)[name]);
}

int Fields::integer(std::string_view name, int least, int most) const {
    const int value = numberIn<int>(name, (*this)[name]);
    // Both bounds are allowed.
    if (value < least || value > most) complain(std::string(name) + " is out of range");
    return value;
}

std::vector<int> Fields::numbers(std::string_view name) const {
    std::vector<int> numbers;
    // An empty text gives an empty list, and "3,5," the same as "3,5"; "3,,5" is refused for its
    // empty part.
    for (std::string_view rest = (*this)[name]; !rest.empty();) {
        const std::string_view part = rest.substr(0, rest.find(','));
        numbers.push_back(numberIn<int>(name, part));
        rest.remove_prefix(std::min(rest.size(), part.size() + 1));
    }
    return numbers;
}

} // namespace sample
