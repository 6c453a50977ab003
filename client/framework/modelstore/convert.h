// What a loosely typed value becomes in a typed field: nothing turns into 0 or an empty text, a text that is no number
// into 0 or NaN, a number in a text into its digits.
#pragma once

#include "stage/data/Value.h"

#include <cmath>

inline void convert(const stage::Value& value, int& field) {
    field = value.toInt32();
}
inline void convert(const stage::Value& value, std::int64_t& field) {
    field = value.toInt64();
}
inline void convert(const stage::Value& value, double& field) {
    field = value.toReal(value.isNone() ? 0 : NAN);
}
inline void convert(const stage::Value& value, std::string& field) {
    field = value.toText();
}
inline void convert(const stage::Value& value, stage::Bytes& field) {
    field = value.bytes();
}

// A whole record from a row. What that lacks stays as it is.
template <class Record>
requires requires(Record& record) {
    eachField(record, [](std::string_view, auto&) {});
}
void convert(const stage::Value& row, Record& record) {
    eachField(record, [&](std::string_view name, auto& field) {
        if (row.has(name)) convert(row[name], field);
    });
}
