// Which rows are meant. Column names and SQL stand in our own source and nowhere else, which the compiler sees to;
// every value is bound.
//
//     {}                                            every row
//     {{"quest_no", 3}, {"type", type}}             all of these hold
//     {{"mst_unit_id", ids}}                        any of these ids
//     {"user_id NOT IN (?) AND rank > ?", ids, 3}   what that cannot say, with a ? for each value
#pragma once

#include "stage/data/Value.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// A piece of SQL, written down in the source.
struct SqlText {
    consteval SqlText(const char* written) : text(written) {}
    std::string_view text;
};

// One value, or a list of ids. Ids may come as the texts of whole numbers; anything else among them is an error.
struct ARValue {
    template <class T>
    // NOLINTNEXTLINE(bugprone-forwarding-reference-overload): no Value is made of an ARValue
    requires std::constructible_from<stage::Value, T> ARValue(T&& one) : value(std::forward<T>(one)) {}
    template <std::integral Id>
    ARValue(const std::vector<Id>& ids) : value(stage::Value::list({ids.begin(), ids.end()})) {}

    stage::Value value;
};

class ARCondition final {
public:
    struct Term {
        SqlText column;
        ARValue value;
    };

    ARCondition() = default;
    ARCondition(std::initializer_list<Term> terms);
    template <class... Values> ARCondition(SqlText condition, Values&&... values) {
        add(condition.text, {ARValue(std::forward<Values>(values))...});
    }

    [[nodiscard]] ARCondition also(const ARCondition& other) const; // both hold

    [[nodiscard]] const std::string& text() const { return _text; } // empty: every row
    [[nodiscard]] const std::vector<stage::Value>& values() const { return _values; }

private:
    void add(std::string_view text, std::initializer_list<ARValue> values);

    std::string _text;
    std::vector<stage::Value> _values;
};
