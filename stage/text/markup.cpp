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

bool same(std::string_view text, std::string_view lowerCase) {
    return std::ranges::equal(text, lowerCase, {}, lower);
}

std::string_view takeName(std::string_view& rest) {
    const std::size_t length = static_cast<std::size_t>(std::ranges::find_if_not(rest, isLetter) - rest.begin());
    const std::string_view name = rest.substr(0, length);
    rest.remove_prefix(length);
    return name;
}

void skipBlanks(std::string_view& rest) {
    while (!rest.empty() && isBlank(rest.front())) rest.remove_prefix(1);
}

template <class Number> std::optional<Number> number(std::string_view text, int base) {
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

void setAttribute(std::string_view name, std::string_view value, TextStyle& style) {
    if (same(name, "color") && value.size() == 7 && value[0] == '#') {
        style.colour = number<std::uint32_t>(value.substr(1), 16).value_or(style.colour);
    } else if (same(name, "size")) {
        if (const auto size = number<int>(value, 10)) style.size = std::clamp<double>(*size, 1, LARGEST_TEXT_SIZE);
    }
}

// What stands between "<font" and ">". Two attributes may follow each other without a blank.
void readAttributes(std::string_view rest, TextStyle& style) {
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
    Parser(std::string source, const TextStyle& style) : source_(std::move(source)), rest_(source_), open_{style} {
        result_.spans.push_back({0, style});
    }

    StyledText run() {
        while (!rest_.empty()) {
            const std::size_t plain = std::min(rest_.find_first_of("<&"), rest_.size());
            result_.text += rest_.substr(0, plain);
            rest_.remove_prefix(plain);
            if (rest_.empty() || takeTag() || takeEntity()) continue;
            result_.text += rest_.front();
            rest_.remove_prefix(1);
        }
        return std::move(result_);
    }

private:
    bool takeTag() {
        if (rest_.front() != '<') return false;
        // Looking no further than the next "<" keeps the whole linear, and saves the tag that follows a lone "<".
        const std::size_t end = rest_.find_first_of("<>", 1);
        if (end == std::string_view::npos || rest_[end] != '>') return false;
        std::string_view inside = rest_.substr(1, end - 1);
        const bool closes = inside.starts_with('/');
        if (closes) inside.remove_prefix(1);
        const std::string_view name = takeName(inside);
        if (name.empty()) return false;
        rest_.remove_prefix(end + 1);
        if (same(name, "br") && !closes) {
            result_.text += '\n';
        } else if (same(name, "font") && !closes) {
            open_.push_back(open_.back());
            readAttributes(inside, open_.back());
            styleChanged();
        } else if (same(name, "font") && open_.size() > 1) {
            open_.pop_back();
            styleChanged();
        }
        return true;
    }

    bool takeEntity() {
        constexpr std::pair<std::string_view, char> entities[] = {
            {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&apos;", '\''}};
        for (const auto& [name, character] : entities) {
            if (!rest_.starts_with(name)) continue;
            result_.text += character;
            rest_.remove_prefix(name.size());
            return true;
        }
        return false;
    }

    void styleChanged() {
        std::vector<StyledText::Span>& spans = result_.spans;
        if (spans.back().begin == result_.text.size()) spans.pop_back();
        if (spans.empty() || spans.back().style != open_.back()) spans.push_back({result_.text.size(), open_.back()});
    }

    std::string source_;
    std::string_view rest_;
    std::vector<TextStyle> open_; // the field's own, then one for each open element
    StyledText result_;
};

} // namespace

StyledText plainText(std::string_view text, const TextStyle& style) {
    return {cleaned(text), {{0, style}}};
}

StyledText parseMarkup(std::string_view text, const TextStyle& style) {
    return Parser(cleaned(text), style).run();
}

} // namespace stage
