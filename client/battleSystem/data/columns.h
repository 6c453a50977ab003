// Texts in the columns of master rows that hold more than one value.
#pragma once

#include "stage/data/Value.h"

#include <sstream>

// None when it is empty or cannot be read.
[[nodiscard]] inline stage::Value columnJson(const std::string& text) {
    try {
        return text.empty() ? stage::Value() : stage::parseJson(text);
    } catch (const stage::DataError&) {
        return {};
    }
}

// Separated by commas.
[[nodiscard]] inline std::vector<int> columnIds(const std::string& text) {
    std::vector<int> ids;
    std::istringstream list(text);
    for (std::string id; std::getline(list, id, ',');) ids.push_back(stage::Value(id).toInt32());
    return ids;
}
