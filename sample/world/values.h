// Records as loosely typed values and back, with the lists and records in them.
#pragma once

#include "client/framework/modelstore/convert.h"

#include <type_traits>
#include <vector>

namespace sample {

// Declared ahead so that the function below finds it for fields that are lists, also lists of
// plain types such as int. For a vector it is the more specialised overload and is chosen.
template <class T> [[nodiscard]] stage::Value toValue(const std::vector<T>& list);
template <class T> [[nodiscard]] stage::Value toValue(const T& it) {
    // A type counts as a record when eachField accepts it; other types must convert to a Value by
    // construction.
    if constexpr (requires { eachField(it, [](std::string_view, const auto&) {}); }) {
        std::vector<stage::Value::Member> members;
        // Members keep the order of the fields. Code that takes the first member as a table's key
        // relies on this.
        eachField(it, [&](std::string_view name, const auto& field) { members.emplace_back(name, toValue(field)); });
        return stage::Value::map(std::move(members));
    } else {
        return stage::Value(it);
    }
}
template <class T> stage::Value toValue(const std::vector<T>& list) {
    stage::Value::List items;
    for (const T& item : list) items.push_back(toValue(item));
    return stage::Value::list(std::move(items));
}

// What the value lacks stays as it is.
template <class T> void fromValue(const stage::Value& value, T& it);
template <class T> void fromValue(const stage::Value& value, std::vector<T>& list) {
    // A list is replaced, not merged: each new element starts from its defaults, and fields that
    // its item lacks keep those.
    list.clear();
    for (const stage::Value& item : value.items()) fromValue(item, list.emplace_back());
}
template <class T> void fromValue(const stage::Value& value, T& it) {
    // Records go field by field through this function again, so missing names are skipped at every
    // depth. Values are copied as they are, bools go through toFlag, and the remaining types
    // through convert.
    if constexpr (requires { eachField(it, [](std::string_view, auto&) {}); }) {
        eachField(it, [&](std::string_view name, auto& field) {
            if (value.has(name)) fromValue(value[name], field);
        });
    } else if constexpr (std::is_same_v<T, stage::Value>) {
        it = value;
    } else if constexpr (std::is_same_v<T, bool>) {
        it = value.toFlag();
    } else {
        convert(value, it);
    }
}

} // namespace sample
