/*
 * Lets rich texts name colors and sizes by words instead of values. The constructor hands the
 * field a translation, repraceFontConstants, which finds the attributes in the markup and has
 * colorFor and sizeFor look their values up in the two tables. escape serves the callers: they
 * apply it to plain text before putting it into markup, not to the finished markup.
 */
#include "client/ui/widgets/HTMLTextField.h"

#include "client/ui/widgets/TextFieldUtil.h"

#include <algorithm>

namespace {

struct Named {
    std::string_view name;
    int value;
};

// Names have to match exactly, in capitals, for the lookup to find them.
constexpr Named COLORS[] = {{"WHITE", Color::WHITE},
                            {"BLACK", Color::BLACK},
                            {"RED", Color::RED},
                            {"ORANGE", Color::ORANGE},
                            {"YELLOW", Color::YELLOW},
                            {"GREEN", Color::GREEN},
                            {"AQUA", Color::AQUA},
                            {"BLUE", Color::BLUE},
                            {"PURPLE", Color::PURPLE},
                            {"BROWN", Color::BROWN},
                            {"GRAY50", Color::GRAY50},
                            {"DARK_GRAY", Color::DARK_GRAY},
                            {"BEIGE", Color::BEIGE},
                            {"LIGHT_BROWN", Color::LIGHT_BROWN},
                            {"LIGHT_YELLOW", Color::LIGHT_YELLOW},
                            {"DARK_RED", Color::DARK_RED},
                            {"DARK_ORANGE", Color::DARK_ORANGE},
                            {"DARK_GREEN", Color::DARK_GREEN},
                            {"DARK_BLUE", Color::DARK_BLUE},
                            {"UNION_TOP_PANEL_WHITE", Color::UNION_TOP_PANEL_WHITE},
                            {"UNION_TOP_PANEL_BLUE", Color::UNION_TOP_PANEL_BLUE},
                            {"UNION_TOP_PANEL_RED", Color::UNION_TOP_PANEL_RED},
                            {"UNION_TOP_PANEL_GREEN", Color::UNION_TOP_PANEL_GREEN}};

constexpr Named SIZES[] = {
    {"XXL", TextFieldUtil::TEXT_SIZE_XXL}, {"XL", TextFieldUtil::TEXT_SIZE_XL}, {"L", TextFieldUtil::TEXT_SIZE_L},
    {"ML", TextFieldUtil::TEXT_SIZE_ML},   {"M", TextFieldUtil::TEXT_SIZE_M},   {"MS", TextFieldUtil::TEXT_SIZE_MS},
    {"S", TextFieldUtil::TEXT_SIZE_S},     {"XS", TextFieldUtil::TEXT_SIZE_XS}, {"XXS", TextFieldUtil::TEXT_SIZE_XXS}};

// An empty text passes as well, as nothing in it lies outside the set. A lone # therefore counts
// as a hex color, and an empty size as a number.
bool consistsOf(std::string_view text, std::string_view characters) {
    return text.find_first_not_of(characters) == text.npos;
}

// A name that nobody knows stays as it is: the text then keeps the field's own color or size.
std::string colorFor(std::string_view value) {
    // Hex values are not carried over, whatever their length: #FF0000 is treated as WHITE and
    // comes out as #ffffff.
    if (value.starts_with('#') && consistsOf(value.substr(1), "0123456789abcdefABCDEF")) value = "WHITE";
    const auto found = std::ranges::find(COLORS, value, &Named::name);
    return found == std::end(COLORS) ? std::string(value) : Color::toCSSStyleString(found->value);
}

std::string sizeFor(std::string_view value) {
    // Sizes in digits are not carried over either: 40 gives the same as S.
    if (consistsOf(value, "0123456789")) value = "S";
    const auto found = std::ranges::find(SIZES, value, &Named::name);
    return found == std::end(SIZES) ? std::string(value) : std::to_string(found->value);
}

// Goes through the text from quote to quote and rewrites a value only if color= or size= stands
// directly before its opening quote, without a space between. Either kind of quote may open or
// close a value, and a rewritten one gets single quotes: color="RED" becomes color='#ff3050'.
// Everything else is copied unchanged.
std::string repraceFontConstants(std::string_view rest) {
    constexpr std::string_view QUOTES = "'\"";
    std::string result;
    for (;;) {
        const std::size_t open = rest.find_first_of(QUOTES);
        const std::size_t close = open == rest.npos ? rest.npos : rest.find_first_of(QUOTES, open + 1);
        // Without a further pair of quotes there can be no value left, so the remainder is copied
        // and the loop ends.
        if (close == rest.npos) return result.append(rest);
        const std::string_view before = rest.substr(0, open), value = rest.substr(open + 1, close - open - 1);
        const bool isColor = before.ends_with("color="), isSize = before.ends_with("size=");
        if (isColor || isSize) {
            result.append(before).append("'").append(isColor ? colorFor(value) : sizeFor(value)).append("'");
            rest.remove_prefix(close + 1);
        } else {
            // Only the first quote is passed over, since it may be an apostrophe and the second
            // may open a real value. In don't <font color='RED'> the apostrophe is first paired
            // with the quote before RED; the search goes on right after the apostrophe and still
            // finds the color.
            result.append(rest.substr(0, open + 1));
            rest.remove_prefix(open + 1);
        }
    }
}

} // namespace

HTMLTextField::HTMLTextField(double width, double height, std::string text, std::string font, double size,
                             std::uint32_t color, double leading)
    : TextFieldWrapper(width, height, std::move(text), std::move(font), size, color, leading) {
    setRich([](const std::string& markup) { return repraceFontConstants(markup); });
}

// Works in a single pass, so the & of a replacement is not escaped again. Text that is already
// escaped would be, however, so this must be applied just once. Quotes are replaced too, which
// keeps repraceFontConstants from taking a player's color='RED' for an attribute.
std::string HTMLTextField::escape(std::string_view text) {
    std::string result;
    for (const char c : text) {
        switch (c) {
        case '&':
            result += "&amp;";
            break;
        case '<':
            result += "&lt;";
            break;
        case '>':
            result += "&gt;";
            break;
        case '"':
            result += "&quot;";
            break;
        case '\'':
            result += "&apos;";
            break;
        default:
            result += c;
        }
    }
    return result;
}
