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

// Both separated by commas.
[[nodiscard]] inline std::vector<std::string> columnTexts(const std::string& text) {
    std::vector<std::string> texts;
    std::istringstream list(text);
    for (std::string one; std::getline(list, one, ',');) texts.push_back(one);
    return texts;
}

[[nodiscard]] inline std::vector<int> columnIds(const std::string& text) {
    std::vector<int> ids;
    for (const std::string& id : columnTexts(text)) ids.push_back(stage::Value(id).toInt32());
    return ids;
}
