// Every fixed text that players see, by its key in the language table.
//
//     getString("はい")
//     getString("{0}個", count)
#pragma once

#include "stage/base/numbers.h"

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// "" for a key that the table lacks, and an entry in the error log. Each "{0}", "{1}", … becomes the parameter of that
// number.
[[nodiscard]] std::string getString(std::string_view key, const std::vector<std::string>& parameters = {});

template <class... Parameters>
requires(sizeof...(Parameters) > 0 &&
         (... && (std::convertible_to<Parameters, std::string_view> || std::is_arithmetic_v<Parameters>)))
    [[nodiscard]] std::string getString(std::string_view key, const Parameters&... parameters) {
    const auto text = []<class T>(const T& parameter) {
        if constexpr (std::is_arithmetic_v<T>) {
            return stage::numberText(static_cast<double>(parameter));
        } else {
            return std::string(std::string_view(parameter));
        }
    };
    return getString(key, std::vector<std::string>{text(parameters)...});
}
