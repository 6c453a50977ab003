/*
 * Builds the text of an SQL condition along with the values for its question marks. Both ways of
 * making a condition with content go through `add`, which writes lists into the text and keeps
 * single values for binding. The remaining question marks and `_values` always have the same
 * number and order, and `also` keeps it so by joining both in the same sequence.
 */
#include "client/framework/modelstore/ARCondition.h"

#include "client/framework/modelstore/ARError.h"

#include <charconv>

using stage::Value;

namespace {

// Lists come as objects, too, with the names "0", "1", …
bool isList(const Value& value) {
    return value.isList() || value.isMap();
}

// The engine takes at most 999 bound values, so ids are written into the SQL, as integers only, which is safe.
std::string idList(const Value& ids) {
    // The ids 7 and 12 become "7,12". No ids give an empty text, and SQLite accepts the resulting
    // `IN ()`, which matches no row.
    std::string list;
    for (const Value& id : ids.items()) {
        const std::string text = id.toText();
        std::int64_t number = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        // The whole text must be used up: "12abc" stops at the "a", and a number beyond 64 bits
        // sets the error.
        if (text.empty() || error != std::errc() || end != text.data() + text.size())
            throw ARError("There is something else among the ids.");
        if (!list.empty()) list += ',';
        list += std::to_string(number);
    }
    return list;
}

} // namespace

ARCondition::ARCondition(std::initializer_list<Term> terms) {
    // {"quest_no", 3} and {"type", ids 1 and 2} become "quest_no = ? AND type IN (1,2)" with the
    // single value 3.
    for (const Term& term : terms) {
        if (!_text.empty()) _text += " AND ";
        _text += term.column.text;
        add(isList(term.value.value) ? " IN (?)" : " = ?", {term.value});
    }
}

ARCondition ARCondition::also(const ARCondition& other) const {
    // Without this, an empty text would end up in brackets. The brackets below keep an OR inside
    // either part from reaching across the AND.
    if (_text.empty()) return other;
    ARCondition both = *this;
    if (!other._text.empty()) both._text = "(" + _text + ") AND (" + other._text + ")";
    both._values.insert(both._values.end(), other._values.begin(), other._values.end());
    return both;
}

void ARCondition::add(std::string_view text, std::initializer_list<ARValue> values) {
    const auto* value = values.begin();
    // Every question mark counts as a place for a value, even one inside a quoted SQL text.
    for (const char c : text) {
        if (c == '?' && value == values.end()) throw ARError("A value is missing in: " + std::string(text));
        if (c == '?' && isList(value->value)) {
            _text += idList((value++)->value);
        } else {
            if (c == '?') _values.push_back((value++)->value);
            _text += c;
        }
    }
    if (value != values.end()) throw ARError("There are too many values for: " + std::string(text));
}
