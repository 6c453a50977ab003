// The one loosely typed tree: JSON, rows from the server, plain maps in stored objects. Numbers come as text, lists as
// objects, members are missing or null; the readers here bear all of it. Copies share what they hold until one changes.
//
//     const Value answer = parseJson(text);
//     if (answer["status"].toInt32() == 200)
//         for (const Value& row : answer["data"]["units"].items()) add(row["name"].toText());
//
//     Value{{"status", 200}, {"data", Value::list({1, "two", Value{{"three", 3}}})}}
#pragma once

#include "stage/base/Bytes.h"
#include "stage/data/DataError.h"

#include <concepts>
#include <initializer_list>
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>

namespace stage {

class Value final {
public:
    enum class Kind : std::uint8_t { None, Flag, Integer, Real, Text, Binary, List, Map };
    using List = std::vector<Value>;
    using Member = std::pair<std::string, Value>;
    class Items;

    Value() = default;
    Value(std::nullptr_t) {}
    Value(std::same_as<bool> auto flag) : _content(flag) {}
    template <std::integral T>
    requires(!std::same_as<T, bool>) Value(T integer) : _content(static_cast<std::int64_t>(integer)) {}
    Value(std::floating_point auto real) : _content(static_cast<double>(real)) {}
    Value(const char* text) : _content(std::string(text)) {}
    // Templates, so that a list in braces is never taken for a pair of iterators.
    Value(std::same_as<std::string> auto text) : _content(std::move(text)) {}
    Value(std::same_as<std::string_view> auto text) : _content(std::string(text)) {}
    Value(std::same_as<Bytes> auto bytes) : _content(std::make_shared<const Bytes>(std::move(bytes))) {}
    Value(std::initializer_list<Member> members); // a map
    [[nodiscard]] static Value list(List items = {});
    [[nodiscard]] static Value map(std::vector<Member> members = {}); // the last of a name counts

    [[nodiscard]] Kind kind() const { return static_cast<Kind>(_content.index()); }
    [[nodiscard]] bool isNone() const { return kind() == Kind::None; } // absent, or null: `has` tells them apart
    [[nodiscard]] bool isText() const { return kind() == Kind::Text; }
    [[nodiscard]] bool isList() const { return kind() == Kind::List; }
    [[nodiscard]] bool isMap() const { return kind() == Kind::Map; }

    // From a flag, an integer, a real or the text of a number; anything else gives the fallback.
    [[nodiscard]] std::int32_t toInt32(std::int32_t fallback = 0) const; // toward zero, wraps
    [[nodiscard]] std::int64_t toInt64(std::int64_t fallback = 0) const;
    [[nodiscard]] double toReal(double fallback = 0) const;
    [[nodiscard]] bool toFlag(bool fallback = false) const; // also from "true" and "false"
    // From a text, or from a number or flag written out.
    [[nodiscard]] std::string toText(std::string_view fallback = {}) const;

    [[nodiscard]] const std::string& text() const; // as it stands; empty when it is no text
    [[nodiscard]] const Bytes& bytes() const;      // likewise

    // None when there is no such member or item.
    [[nodiscard]] const Value& operator[](std::string_view name) const;
    [[nodiscard]] const Value& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    [[nodiscard]] const Value& operator[](std::integral auto index) const {
        return at(static_cast<std::size_t>(index));
    }
    [[nodiscard]] bool has(std::string_view name) const; // also when it is null

    // The items of a list, or of a map with the names "0", "1", … up to the first that is missing.
    [[nodiscard]] Items items() const;
    [[nodiscard]] const std::vector<Member>& members() const; // in order; empty when it is no map
    [[nodiscard]] std::size_t size() const;                   // of a list, a map, a text or bytes

    void set(std::string_view name, Value value); // makes a map of what is none
    void remove(std::string_view name);
    void add(Value item); // makes a list of what is none

    // Integers equal reals of the same value; the order of members does not matter.
    [[nodiscard]] bool operator==(const Value& other) const;
    friend void PrintTo(const Value& value, std::ostream* out); // for tests

private:
    friend class JsonBuilder;
    struct Map;
    explicit Value(std::shared_ptr<List> list) : _content(std::move(list)) {}
    explicit Value(std::shared_ptr<Map> map) : _content(std::move(map)) {}
    [[nodiscard]] const Value& at(std::size_t index) const;
    [[nodiscard]] const Map* asMap() const;
    [[nodiscard]] Map& ownMap();

    std::variant<std::monostate, bool, std::int64_t, double, std::string, std::shared_ptr<const Bytes>,
                 std::shared_ptr<List>, std::shared_ptr<Map>>
        _content;
};

// Keeps its list alive, so it may outlast the value.
class Value::Items final {
public:
    explicit Items(std::shared_ptr<const List> list) : _list(std::move(list)) {}
    [[nodiscard]] auto begin() const { return _list->begin(); }
    [[nodiscard]] auto end() const { return _list->end(); }
    [[nodiscard]] std::size_t size() const { return _list->size(); }
    [[nodiscard]] bool empty() const { return _list->empty(); }
    [[nodiscard]] const Value& operator[](std::size_t index) const { return (*_list)[index]; }

private:
    std::shared_ptr<const List> _list;
};

[[nodiscard]] Value parseJson(std::string_view text); // throws DataError
[[nodiscard]] std::string writeJson(const Value& value);

} // namespace stage
