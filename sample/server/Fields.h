// The form that came with a request. Its readers complain of a field that is missing or is not what they read.
#pragma once

#include <climits>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

class Fields final {
public:
    explicit Fields(std::string_view form);

    [[nodiscard]] const std::string& operator[](std::string_view name) const;
    [[nodiscard]] bool has(std::string_view name) const { return _fields.contains(name); }
    [[nodiscard]] int integer(std::string_view name, int least = INT_MIN, int most = INT_MAX) const;
    [[nodiscard]] std::int64_t number(std::string_view name) const;      // wide enough for a time
    [[nodiscard]] std::vector<int> numbers(std::string_view name) const; // joined by ","
    [[nodiscard]] const auto& all() const { return _fields; }

private:
    std::map<std::string, std::string, std::less<>> _fields;
};

} // namespace sample
