/*
 * Turns a text, plain or with markup, into cleaned UTF-8 and a list of style spans that point into
 * it by byte. Both entry points clean the text first, so that the parser meets one kind of line
 * break. The parser then eats a view of its source from the front, adds letters to the result and
 * keeps a stack of styles for nested elements. What it cannot read as a tag or an entity becomes
 * text, and an attribute value it cannot read leaves the style as it was.
 */
#include "stage/text/markup.h"

#include "stage/base/text16.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace stage {
namespace {

char lower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

bool isLetter(char c) {
    return lower(c) >= 'a' && lower(c) <= 'z';
}

bool isBlank(char c) {
    return c == ' ' || c == '\t' || c == '\n' || c == '\r';
}

// Folds the case of the first argument alone, so the second must already be in small letters.
bool same(std::string_view text, std::string_view lowerCase) {
    return std::ranges::equal(text, lowerCase, {}, lower);
}

// Takes nothing and returns an empty name if no letter stands in front; the caller must then move
// on by itself.
std::string_view takeName(std::string_view& rest) {
    const std::size_t length = static_cast<std::size_t>(std::ranges::find_if_not(rest, isLetter) - rest.begin());
    const std::string_view name = rest.substr(0, length);
    rest.remove_prefix(length);
    return name;
}

void skipBlanks(std::string_view& rest) {
    while (!rest.empty() && isBlank(rest.front())) rest.remove_prefix(1);
}

// The whole text must be the number: "12px", " 12", an empty text and a value too large for the
// type give nothing.
template <class Number> std::optional<Number> number(std::string_view text, int base) {
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

void setAttribute(std::string_view name, std::string_view value, TextStyle& style) {
    if (same(name, "color") && value.size() == 7 && value[0] == '#') {
        style.color = number<std::uint32_t>(value.substr(1), 16).value_or(style.color);
    } else if (same(name, "size")) {
        // "0" and "-5" become 1 and "9999" becomes 512, but a number beyond the range of int
        // leaves the size as it was.
        if (const auto size = number<int>(value, 10)) style.size = std::clamp<double>(*size, 1, LARGEST_TEXT_SIZE);
    }
}

// What stands between "<font" and ">". Two attributes may follow each other without a blank.
void readAttributes(std::string_view rest, TextStyle& style) {
    // Each pass takes a name or one other character, so the loop ends on any input. In "color=red
    // size='20'" the value without quotes is passed over as a name, and the size still counts.
    while (!rest.empty()) {
        const std::string_view name = takeName(rest);
        if (name.empty()) {
            rest.remove_prefix(1);
            continue;
        }
        skipBlanks(rest);
        if (rest.empty() || rest.front() != '=') continue;
        rest.remove_prefix(1);
        skipBlanks(rest);
        if (rest.empty() || (rest.front() != '\'' && rest.front() != '"')) continue;
        // A value whose quote never closes reaches to the end of the tag; both minima keep the
        // view within its bounds.
        const std::size_t end = std::min(rest.find(rest.front(), 1), rest.size());
        setAttribute(name, rest.substr(1, end - 1), style);
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
}

// Valid UTF-8 with "\n" as the only line break and the only control character.
std::string cleaned(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        char32_t point = nextCodePoint(text, at);
        if (point == '\r') {
            // Of "\r\n" the "\n" alone is kept, on the next pass; a lone "\r" becomes a line break
            // itself.
            if (at < text.size() && text[at] == '\n') continue;
            point = '\n';
        }
        if (point == U'\u2028' || point == U'\u2029') point = '\n';
        if (point == '\t') point = ' ';
        if (point >= ' ' || point == '\n') appendUtf8(result, point);
    }
    return result;
}

class Parser final {
public:
    // _rest looks into _source, which therefore must stay declared before it. The span at 0 gives
    // styleChanged one to compare with.
    Parser(std::string source, const TextStyle& style) : _source(std::move(source)), _rest(_source), _open{style} {
        _result.spans.push_back({0, style});
    }

    StyledText run() {
        while (!_rest.empty()) {
            const std::size_t plain = std::min(_rest.find_first_of("<&"), _rest.size());
            _result.text += _rest.substr(0, plain);
            _rest.remove_prefix(plain);
            if (_rest.empty() || takeTag() || takeEntity()) continue;
            // Neither a tag nor an entity, so the "<" or "&" is a letter like others; stepping
            // over it keeps the loop moving.
            _result.text += _rest.front();
            _rest.remove_prefix(1);
        }
        return std::move(_result);
    }

private:
    bool takeTag() {
        if (_rest.front() != '<') return false;
        // Looking no further than the next "<" keeps the whole linear, and saves the tag that follows a lone "<".
        const std::size_t end = _rest.find_first_of("<>", 1);
        if (end == std::string_view::npos || _rest[end] != '>') return false;
        std::string_view inside = _rest.substr(1, end - 1);
        const bool closes = inside.starts_with('/');
        if (closes) inside.remove_prefix(1);
        const std::string_view name = takeName(inside);
        if (name.empty()) return false;
        // Nothing is taken before this point, so that after a refusal takeEntity and run still
        // find the "<" in front.
        _rest.remove_prefix(end + 1);
        if (same(name, "br") && !closes) {
            _result.text += '\n';
        } else if (same(name, "font") && !closes) {
            // Starting from a copy of the surrounding style lets an element that sets only its
            // size keep the color.
            _open.push_back(_open.back());
            readAttributes(inside, _open.back());
            // The field's own style stays at the bottom; a surplus "</font>" changes nothing and
            // vanishes.
            styleChanged();
        } else if (same(name, "font") && _open.size() > 1) {
            _open.pop_back();
            styleChanged();
        }
        return true;
    }

    bool takeEntity() {
        constexpr std::pair<std::string_view, char> entities[] = {
            {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&apos;", '\''}};
        // What an entity yields is not read again: "&amp;lt;" gives the text "&lt;".
        for (const auto& [name, character] : entities) {
            if (!_rest.starts_with(name)) continue;
            _result.text += character;
            _rest.remove_prefix(name.size());
            return true;
        }
        return false;
    }

    void styleChanged() {
        std::vector<StyledText::Span>& spans = _result.spans;
        // A span that got no letters gives way to the new one, so places strictly rise and
        // neighbours differ. After "ab", an empty red element adds a span at 2, then its end
        // removes it and finds the old style still in force.
        if (spans.back().begin == _result.text.size()) spans.pop_back();
        if (spans.empty() || spans.back().style != _open.back()) spans.push_back({_result.text.size(), _open.back()});
    }

    std::string _source;
    std::string_view _rest;
    std::vector<TextStyle> _open; // the field's own, then one for each open element
    StyledText _result;
};

} // namespace

StyledText plainText(std::string_view text, const TextStyle& style) {
    return {cleaned(text), {{0, style}}};
}

StyledText parseMarkup(std::string_view text, const TextStyle& style) {
    return Parser(cleaned(text), style).run();
}

} // namespace stage
