/*
 * Holds the tree behind Value: building it from JSON, writing it back, reading it loosely and
 * changing it. Lists and maps sit behind shared pointers, so copying a value copies a pointer;
 * set, add and remove pass through own, which first clones a node that someone else holds too.
 * Parsing runs on the library's events, with a stack of open containers in JsonBuilder that hands
 * each finished container to its parent. Lookups that find nothing return one shared empty value,
 * so chains of them need no checks in between.
 */
#include "stage/data/Value.h"

#include "stage/base/numbers.h"
#include "stage/base/text16.h"
#include "stage/data/codecs.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <atomic>
#include <bit>
#include <charconv>
#include <limits>
#include <ostream>

namespace stage {

// Members in order, with a hash table of their positions beside them once there are many.
struct Value::Map {
    // Up to this many members a lookup just walks them; the thirteenth brings the table.
    static constexpr std::size_t FEW = 12;

    std::vector<Member> members;
    std::vector<std::uint32_t> slots; // position + 1; 0 is free; at most half are taken

    // The table is used as soon as it exists, so it has to list every member. Each change to
    // `members` must therefore update or clear `slots`.
    [[nodiscard]] const Value* find(std::string_view name) const {
        if (slots.empty()) {
            for (const Member& member : members)
                if (member.first == name) return &member.second;
            return nullptr;
        }
        const std::uint32_t position = slots[slotOf(name)];
        return position ? &members[position - 1].second : nullptr;
    }

    // The reference holds only until the next member is added, since the vector may move its
    // contents then.
    Value& findOrAdd(std::string_view name) {
        if (const Value* const value = find(name)) return const_cast<Value&>(*value);
        Value& added = members.emplace_back(name, Value()).second;
        if (members.size() > FEW) {
            // At 13 members the table is built with bit_ceil(52) = 64 slots. It serves up to 32
            // members; the 33rd makes 66 > 64 and rebuilds it with 256.
            if (members.size() * 2 > slots.size()) {
                index();
            } else {
                // The new member is in no slot yet, so the search ends at a free one, and the new
                // size is just its position + 1.
                slots[slotOf(name)] = static_cast<std::uint32_t>(members.size());
            }
        }
        return added;
    }

    // Erasing shifts the positions of all later members, so the table is made anew, or left empty
    // when few remain.
    void remove(std::string_view name) {
        std::erase_if(members, [&](const Member& member) { return member.first == name; });
        slots.clear();
        if (members.size() > FEW) index();
    }

private:
    void index() {
        // A power of two lets slotOf mask the hash instead of dividing.
        slots.assign(std::bit_ceil(members.size() * 4), 0);
        for (std::size_t i = 0; i < members.size(); ++i)
            slots[slotOf(members[i].first)] = static_cast<std::uint32_t>(i + 1);
    }

    // Gives the slot of the name, or the free one where it would go. Taken slots are stepped over
    // one by one, round the end too; the search ends because at least half of the table is free.
    // The table must not be empty.
    [[nodiscard]] std::size_t slotOf(std::string_view name) const {
        std::size_t slot = std::hash<std::string_view>()(name) & (slots.size() - 1);
        while (slots[slot] && members[slots[slot] - 1].first != name) slot = (slot + 1) & (slots.size() - 1);
        return slot;
    }
};

namespace {

// Handed out by reference for whatever is absent, so it has to outlive every caller's use.
const Value NONE;

constexpr int DEEPEST = 512; // freeing a tree takes one call for each level

// Whoever else held the node may have read it on another thread a moment ago.
template <class Node> Node& own(std::shared_ptr<Node>& node) {
    if (node.use_count() == 1) {
        std::atomic_thread_fence(std::memory_order_acquire);
    } else {
        // Copies one level only: lists and maps inside stay shared until they are changed
        // themselves.
        node = std::make_shared<Node>(*node);
    }
    return *node;
}

// Copies unescaped runs whole: `done` marks where the pending run begins, and the run is written
// only when a character needs replacing, or at the end.
void appendText(std::string& out, std::string_view text) {
    constexpr char digits[] = "0123456789abcdef";
    out += '"';
    std::size_t done = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        const char c = text[at];
        if (c & 0x80) {
            // A genuine U+FFFD in the text also falls through here; it is cut out whole and
            // written again below, so nothing changes.
            if (nextCodePoint(text, at) != U'\uFFFD') continue;
        } else {
            ++at;
            if (c >= 0x20 && c != '"' && c != '\\') continue;
        }
        out.append(text, done, start - done);
        done = at;
        switch (c) {
        case '"':
            out += "\\\"";
            break;
        case '\\':
            out += "\\\\";
            break;
        case '\n':
            out += "\\n";
            break;
        case '\r':
            out += "\\r";
            break;
        case '\t':
            out += "\\t";
            break;
        default:
            if (c & 0x80) {
                appendUtf8(out, U'\uFFFD');
            } else {
                out.append({'\\', 'u', '0', '0', digits[c >> 4], digits[c & 15]});
            }
        }
    }
    out.append(text, done);
    out += '"';
}

// Calls itself for each level of the tree. Bytes go out as Base64 text, so they come back from
// parseJson as a text.
void append(std::string& out, const Value& value) {
    char separator = 0;
    switch (value.kind()) {
    case Value::Kind::None:
        out += "null";
        break;
    case Value::Kind::Flag:
    case Value::Kind::Integer:
        out += value.toText();
        break;
    case Value::Kind::Real:
        // JSON has no way to write NaN or infinities.
        out += std::isfinite(value.toReal()) ? value.toText() : "null";
        break;
    case Value::Kind::Text:
        appendText(out, value.text());
        break;
    case Value::Kind::Binary:
        appendText(out, toBase64(value.bytes()));
        break;
    case Value::Kind::List:
        out += '[';
        for (const Value& item : value.items()) {
            // The separator is 0 for the first item only, so the comma comes before each later
            // one.
            if (std::exchange(separator, ',')) out += ',';
            append(out, item);
        }
        out += ']';
        break;
    case Value::Kind::Map:
        out += '{';
        for (const auto& [name, member] : value.members()) {
            if (std::exchange(separator, ',')) out += ',';
            appendText(out, name);
            out += ':';
            append(out, member);
        }
        out += '}';
        break;
    }
}

// What a text says as a number, blanks round it aside; none when it says anything else.
Value numberIn(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    // In a text of blanks alone nothing is found; the minimum then removes everything, and npos +
    // 1 wraps to 0 in the next line.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    text.remove_suffix(text.size() - (text.find_last_not_of(blanks) + 1));
    // from_chars accepts a minus but no plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    const std::size_t digit = text.starts_with('-') ? 1 : 0;
    // Without this check from_chars would also read words such as "inf" and "nan" as reals.
    if (digit >= text.size() || !(text[digit] == '.' || (text[digit] >= '0' && text[digit] <= '9'))) return {};
    const char* const end = text.data() + text.size();
    std::int64_t integer = 0;
    // The whole text must be used up. "12.5" stops at the point and "99999999999999999999" is out
    // of range, so both go on to be read as reals.
    if (const auto read = std::from_chars(text.data(), end, integer); read.ptr == end && read.ec == std::errc())
        return integer;
    double real = 0;
    if (const auto read = std::from_chars(text.data(), end, real); read.ptr == end && read.ec == std::errc())
        return real;
    return {};
}

// Clamps where toInt32 wraps, as a cast from a double outside the range is undefined.
std::int64_t toward0(double value) {
    constexpr double edge = 9223372036854775808.0;
    if (std::isnan(value)) return 0;
    // The largest 64-bit integer has no exact double, so the comparison is with 2^63 itself; -2^63
    // is exact and may be cast.
    if (value >= edge) return std::numeric_limits<std::int64_t>::max();
    return value < -edge ? std::numeric_limits<std::int64_t>::min() : static_cast<std::int64_t>(value);
}

} // namespace

// Builds the tree while the library reads, without a tree of the library's own in between.
class JsonBuilder final {
public:
    // Set once the outermost value is complete.
    Value result;

    bool null() { return put({}); }
    bool boolean(bool value) { return put(value); }
    bool number_integer(std::int64_t value) { return put(value); }
    bool number_unsigned(std::uint64_t value) {
        // Integers above the signed range become reals and may lose their last digits.
        return value <= std::numeric_limits<std::int64_t>::max() ? put(value) : put(static_cast<double>(value));
    }
    bool number_float(double value, const std::string&) { return put(value); }
    bool string(std::string& value) { return put(std::move(value)); }
    static bool binary(std::vector<std::uint8_t>&) { return false; }

    bool start_array(std::size_t) { return open({std::make_shared<Value::List>(), nullptr, nullptr}); }
    bool start_object(std::size_t) {
        const auto map = std::make_shared<Value::Map>();
        // Taking the size also clears it, so an object nested in the row does not reserve as much
        // again.
        map->members.reserve(std::exchange(_lastSize, 0)); // a row is as long as the one before
        return open({nullptr, map, nullptr});
    }
    bool key(std::string& name) {
        // The pointer stays good because the value arrives before the next key of this map. A
        // repeated name yields the same member, and the later value replaces the earlier.
        _open.back().member = &_open.back().map->findOrAdd(name);
        return true;
    }
    bool end_array() {
        // The container leaves the stack before it is put, so that put finds its parent on top and
        // not the container itself.
        Value list(std::move(_open.back().list));
        _open.pop_back();
        return put(std::move(list));
    }
    bool end_object() {
        // Has to be read before the map is moved away.
        _lastSize = _open.back().map->members.size();
        Value map(std::move(_open.back().map));
        _open.pop_back();
        return put(std::move(map));
    }
    // The library's own words quote the text, which may hold what no log should.
    static bool parse_error(std::size_t position, const std::string&, const nlohmann::detail::exception&) {
        throw DataError("JSON is damaged at byte " + std::to_string(position));
    }

private:
    // Either `list` or `map` is set, which is how put tells the two apart; `member` is used for
    // maps only.
    struct Open {
        std::shared_ptr<Value::List> list;
        std::shared_ptr<Value::Map> map;
        Value* member; // waits for its value
    };

    bool open(Open container) {
        // 512 open containers are allowed; the next one throws.
        if (_open.size() == DEEPEST) throw DataError("JSON nested too deeply");
        _open.push_back(std::move(container));
        return true;
    }

    // Goes to one of three places: the result when nothing is open, the end of the open list, or
    // the member named by the last key.
    bool put(Value value) {
        if (_open.empty()) {
            result = std::move(value);
        } else if (Open& parent = _open.back(); parent.list) {
            parent.list->push_back(std::move(value));
        } else {
            *parent.member = std::move(value);
        }
        return true;
    }

    std::vector<Open> _open;
    std::size_t _lastSize = 0;
};

Value parseJson(std::string_view text) {
    JsonBuilder builder;
    // The returned flag can be left aside, since parse_error throws instead of returning false.
    nlohmann::json::sax_parse(text.begin(), text.end(), &builder);
    return std::move(builder.result);
}

std::string writeJson(const Value& value) {
    std::string text;
    append(text, value);
    return text;
}

Value::Value(std::initializer_list<Member> members) : Value(map(members)) {}

Value Value::list(List items) {
    return Value(std::make_shared<List>(std::move(items)));
}

Value Value::map(std::vector<Member> members) {
    const auto map = std::make_shared<Map>();
    map->members.reserve(members.size());
    // A repeated name keeps its first place but takes the last value: a=1, b=2, a=3 gives a=3,
    // b=2.
    for (Member& member : members) map->findOrAdd(member.first) = std::move(member.second);
    return Value(map);
}

std::int32_t Value::toInt32(std::int32_t fallback) const {
    switch (kind()) {
    case Kind::Flag:
        return std::get<bool>(_content);
    case Kind::Integer:
        // Keeps the low 32 bits: 4294967297 gives 1.
        return static_cast<std::int32_t>(std::get<std::int64_t>(_content));
    case Kind::Real:
        return stage::toInt32(std::get<double>(_content));
    case Kind::Text:
        // numberIn gives an integer, a real or none, so this goes one call deep, and none leads to
        // the fallback.
        return numberIn(text()).toInt32(fallback);
    default:
        return fallback;
    }
}

std::int64_t Value::toInt64(std::int64_t fallback) const {
    switch (kind()) {
    case Kind::Flag:
        return std::get<bool>(_content);
    case Kind::Integer:
        return std::get<std::int64_t>(_content);
    case Kind::Real:
        // Unlike toInt32, a real that is too large stops at the limit.
        return toward0(std::get<double>(_content));
    case Kind::Text:
        return numberIn(text()).toInt64(fallback);
    default:
        return fallback;
    }
}

double Value::toReal(double fallback) const {
    switch (kind()) {
    case Kind::Flag:
        return std::get<bool>(_content);
    case Kind::Integer:
        return static_cast<double>(std::get<std::int64_t>(_content));
    case Kind::Real:
        return std::get<double>(_content);
    case Kind::Text:
        return numberIn(text()).toReal(fallback);
    default:
        return fallback;
    }
}

bool Value::toFlag(bool fallback) const {
    if (isText() && (text() == "true" || text() == "false")) return text() == "true";
    // The fallback passes through as 0 or 1. The text "0" is false, "2" is true, and "yes" gives
    // the fallback.
    return toReal(fallback) != 0;
}

std::string Value::toText(std::string_view fallback) const {
    switch (kind()) {
    case Kind::Flag:
        return std::get<bool>(_content) ? "true" : "false";
    case Kind::Integer:
        return std::to_string(std::get<std::int64_t>(_content));
    case Kind::Real:
        return numberText(std::get<double>(_content));
    case Kind::Text:
        return text();
    default:
        return std::string(fallback);
    }
}

const std::string& Value::text() const {
    static const std::string none;
    const auto* const text = std::get_if<std::string>(&_content);
    return text ? *text : none;
}

const Bytes& Value::bytes() const {
    static const Bytes none;
    const auto* const bytes = std::get_if<std::shared_ptr<const Bytes>>(&_content);
    return bytes ? **bytes : none;
}

const Value::Map* Value::asMap() const {
    const auto* const map = std::get_if<std::shared_ptr<Map>>(&_content);
    return map ? map->get() : nullptr;
}

// The reference points into the shared node, so it lasts only while that node lives and the member
// is neither moved nor removed.
const Value& Value::operator[](std::string_view name) const {
    const Map* const map = asMap();
    const Value* const value = map ? map->find(name) : nullptr;
    return value ? *value : NONE;
}

const Value& Value::at(std::size_t index) const {
    // Maps with the names "0", "1" and so on can be read like lists.
    if (isMap()) return (*this)[std::to_string(index)];
    const auto* const list = std::get_if<std::shared_ptr<List>>(&_content);
    return list && index < (*list)->size() ? (**list)[index] : NONE;
}

bool Value::has(std::string_view name) const {
    const Map* const map = asMap();
    return map && map->find(name);
}

Value::Items Value::items() const {
    // Sharing the list raises its use count, so an add during a loop over the items clones the
    // list and leaves the loop's own untouched.
    if (const auto* const list = std::get_if<std::shared_ptr<List>>(&_content)) return Items(*list);
    List items;
    if (const Map* const map = asMap())
        while (const Value* const item = map->find(std::to_string(items.size()))) items.push_back(*item);
    return Items(std::make_shared<List>(std::move(items)));
}

const std::vector<Value::Member>& Value::members() const {
    static const std::vector<Member> none;
    const Map* const map = asMap();
    return map ? map->members : none;
}

std::size_t Value::size() const {
    switch (kind()) {
    case Kind::Text:
        return text().size();
    case Kind::Binary:
        return bytes().size();
    case Kind::List:
        return std::get<std::shared_ptr<List>>(_content)->size();
    // Flags, numbers and none have no members and so give 0.
    default:
        return members().size();
    }
}

// Works on none or a map; for other kinds std::get throws std::bad_variant_access.
Value::Map& Value::ownMap() {
    if (isNone()) _content = std::make_shared<Map>();
    return own(std::get<std::shared_ptr<Map>>(_content));
}

// The value comes as a copy, so putting a map into itself finds the node shared and clones it; no
// cycle of pointers can arise.
void Value::set(std::string_view name, Value value) {
    ownMap().findOrAdd(name) = std::move(value);
}

void Value::remove(std::string_view name) {
    // Asking first avoids cloning a shared map for a name it lacks, and leaves values that are no
    // map alone.
    if (has(name)) ownMap().remove(name);
}

void Value::add(Value item) {
    if (isNone()) _content = std::make_shared<List>();
    // Throws std::bad_variant_access when the value is neither none nor a list.
    own(std::get<std::shared_ptr<List>>(_content)).push_back(std::move(item));
}

bool Value::operator==(const Value& other) const {
    // Only an integer and a real may be equal across kinds, and they are compared as doubles.
    if (kind() != other.kind())
        return (kind() == Kind::Integer || kind() == Kind::Real) &&
               (other.kind() == Kind::Integer || other.kind() == Kind::Real) && toReal() == other.toReal();
    // Shared pointers compare by address, so bytes, lists and maps are compared by content here.
    switch (kind()) {
    case Kind::Binary:
        return bytes() == other.bytes();
    case Kind::List:
        return *std::get<std::shared_ptr<List>>(_content) == *std::get<std::shared_ptr<List>>(other._content);
    case Kind::Map:
        // Names are unique, so with equal sizes one direction is enough. `has` is needed because a
        // missing member and a null one both read as none.
        return size() == other.size() && std::ranges::all_of(members(), [&](const Member& member) {
                   return other.has(member.first) && other[member.first] == member.second;
               });
    default:
        return _content == other._content;
    }
}

void PrintTo(const Value& value, std::ostream* out) {
    *out << writeJson(value);
}

} // namespace stage
