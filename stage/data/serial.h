// Typed objects as bytes. What a record is made of comes from its FIELDS; they are stored by name, so that old bytes
// survive new builds: unknown fields are skipped, missing ones keep their defaults, and numbers convert.
//
//     struct Bullet { int id = 0; std::vector<double> path; std::shared_ptr<Bullet> next; };
//     FIELDS(Bullet, id, path, next)
//     ALIAS(Bullet, "battle.Bullet")        // for records that must not be taken for others
//
//     const Bytes stored = serial::write(bullet);
//     const auto again = serial::read<Bullet>(stored);
//
// Fields are flags, integers, reals, texts, Bytes, Value, records, and vectors, optionals and shared pointers of these.
// Shared and cyclic pointers come back shared and cyclic. Read into a Value, any record is a plain map.
#pragma once

#include "stage/base/fields.h"
#include "stage/data/Value.h"

#include <optional>
#include <unordered_map>

namespace stage::serial {

template <class T> [[nodiscard]] Bytes write(const T& value);

// Throws DataError when the bytes are damaged or hold something else.
template <class T> [[nodiscard]] T read(const Bytes& bytes, std::size_t& position); // moves behind what it has read
template <class T> [[nodiscard]] T read(const Bytes& bytes);

// --- How it works ----------------------------------------------------------------------------------------------------
//
// A value is a tag and its content; lengths and integers are as short as they can be. A record begins with its kind:
// its alias and the names of its fields, or the place where the same kind was described before. An object met again is
// the place where it was written first. Places count from the start of the value.

enum class Tag : std::uint8_t { None, False, True, Integer, Real, Text, Binary, List, Map, Record, Again };

// Limits what an object may hold inside itself; a chain of pointers is as deep as it is long.
inline constexpr int DEEPEST = 256;

template <class T>
concept Record = requires(T& record) {
    eachField(record, [](std::string_view, auto&) {});
};

template <Record T> [[nodiscard]] constexpr std::string_view aliasFor() {
    if constexpr (requires(const T* record) { aliasOf(record); }) {
        return aliasOf(static_cast<const T*>(nullptr));
    } else {
        return {};
    }
}

using TypeMark = const void*;
template <class T> inline constexpr char typeMark = 0;

class Depth final {
public:
    explicit Depth(int& depth) : _depth(depth) {
        if (_depth == DEEPEST) throw DataError("a stored object is nested too deeply");
        ++_depth;
    }
    ~Depth() { --_depth; }
    Depth(const Depth&) = delete;
    Depth& operator=(const Depth&) = delete;

private:
    int& _depth;
};

class Writer final {
public:
    Bytes bytes;

    void put(bool flag) { tag(flag ? Tag::True : Tag::False); }
    template <std::integral T> void put(T integer) { putInteger(static_cast<std::int64_t>(integer)); }
    void put(double real);
    void put(const std::string& text);
    void put(const char* text) = delete; // would pass for a flag
    void put(const Bytes& binary);
    void put(const Value& value);

    template <class T> void put(const std::vector<T>& list) {
        const Depth deeper(_depth);
        tag(Tag::List);
        number(list.size());
        for (const auto& item : list) put(item);
    }
    template <class T> void put(const std::optional<T>& value) { value ? put(*value) : tag(Tag::None); }
    template <class T> void put(const std::shared_ptr<T>& object) {
        if (!object) return tag(Tag::None);
        if (!writtenBefore(object.get(), &typeMark<std::remove_const_t<T>>)) put(*object);
    }
    template <Record T> void put(const T& record) {
        const Depth deeper(_depth);
        tag(Tag::Record);
        if (!describedBefore(&typeMark<T>)) {
            std::vector<std::string_view> names;
            eachField(record, [&](std::string_view name, const auto&) { names.push_back(name); });
            describe(aliasFor<T>(), names);
        }
        eachField(record, [&](std::string_view, const auto& field) { put(field); });
    }

private:
    struct Object {
        const void* address;
        TypeMark type; // an object and its first field have the same address
        bool operator==(const Object&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Object& object) const {
            return std::hash<const void*>()(object.address) ^ std::hash<const void*>()(object.type) << 1;
        }
    };

    void tag(Tag tag) { bytes.push_back(static_cast<std::uint8_t>(tag)); }
    void number(std::uint64_t value);
    void characters(std::string_view text);
    void putInteger(std::int64_t integer);
    [[nodiscard]] bool writtenBefore(const void* object, TypeMark type);
    [[nodiscard]] bool describedBefore(TypeMark type);
    void describe(std::string_view alias, const std::vector<std::string_view>& names);

    std::unordered_map<Object, std::size_t, Hash> _objects;
    std::unordered_map<TypeMark, std::size_t> _kinds;
    int _depth = 0;
};

class Reader final {
public:
    Reader(const Bytes& bytes, std::size_t position);
    ~Reader();
    Reader(const Reader&) = delete;
    Reader& operator=(const Reader&) = delete;

    void get(bool& flag);
    template <std::integral T> void get(T& integer) { integer = static_cast<T>(getInteger()); }
    void get(double& number);
    void get(std::string& text);
    void get(Bytes& bytes);
    void get(Value& value);

    template <class T> void get(std::vector<T>& list) {
        const Depth deeper(_depth);
        list.clear();
        for (std::size_t count = beginList(); count > 0; --count) {
            spend(sizeof(T));
            T item{};
            get(item);
            list.push_back(std::move(item));
        }
    }
    template <class T> void get(std::optional<T>& value) {
        value.reset();
        if (!accept(Tag::None)) get(value.emplace());
    }
    template <class T> void get(std::shared_ptr<T>& pointer) {
        using Target = std::remove_const_t<T>;
        pointer.reset();
        if (accept(Tag::None)) return;
        const Jump jump(*this);
        std::shared_ptr<void>& known =
            object(&typeMark<Target>, [](void* it) { *static_cast<Target*>(it) = Target(); });
        if (known) {
            pointer = std::static_pointer_cast<T>(known);
            if (!jump) skip();
            return;
        }
        spend(sizeof(Target));
        const auto made = std::make_shared<Target>();
        known = pointer = made; // before its fields are read: they may lead back to it
        get(*made);
    }
    template <Record T> void get(T& record) {
        const Depth deeper(_depth);
        const Jump jump(*this);
        // Stored fields come in their own order. As a rule that is the record's, and one pass finds them all.
        Fields fields = beginRecord(aliasFor<T>());
        while (fields.left > 0) {
            const std::size_t before = fields.left;
            eachField(record, [&](std::string_view name, auto& field) {
                if (fields.left == 0 || name != fields.name) return;
                get(field);
                next(fields);
            });
            if (fields.left == before) {
                skip();
                next(fields);
            }
        }
    }

    [[nodiscard]] std::size_t position() const { return static_cast<std::size_t>(_at - _whole); }
    void finish() { _objects.clear(); } // all went well: what was read stays as it is

private:
    struct Kind {
        std::string_view alias;
        std::vector<std::string_view> names;
        const std::uint8_t* end;
    };
    struct Fields { // the one that comes next, and how many are left with it
        std::string_view name;
        std::size_t left = 0;
        const std::string_view* names = nullptr; // none: each name stands before its value
    };
    struct Object {
        TypeMark type;
        std::shared_ptr<void> pointer;
        void (*clear)(void*);
    };
    // Goes to where an object was written first, and comes back.
    class Jump final {
    public:
        explicit Jump(Reader& reader);
        ~Jump() {
            if (_back) _reader._at = _back;
        }
        Jump(const Jump&) = delete;
        Jump& operator=(const Jump&) = delete;
        explicit operator bool() const { return _back; }

    private:
        Reader& _reader;
        const std::uint8_t* _back = nullptr;
    };

    [[nodiscard]] Tag tag();
    [[nodiscard]] std::uint64_t number();
    [[nodiscard]] std::size_t length(); // never more than there are bytes
    [[nodiscard]] std::string_view characters();
    [[nodiscard]] Bytes binary();
    [[nodiscard]] double real();
    [[nodiscard]] const std::uint8_t* place(); // of something that stands further up
    [[nodiscard]] bool accept(Tag tag);        // moves on only when this one comes next
    void skip();
    [[nodiscard]] std::int64_t getInteger();
    [[nodiscard]] Value getScalar(); // for a field that was stored as something else
    [[nodiscard]] std::size_t beginList();
    [[nodiscard]] Fields beginRecord(std::string_view alias);
    void next(Fields& fields);
    [[nodiscard]] const Kind& kind();
    [[nodiscard]] std::shared_ptr<void>& object(TypeMark type, void (*clear)(void*));
    void spend(std::size_t memory);

    const std::uint8_t *_whole, *_start, *_end, *_at;
    std::size_t _memory; // that reading may still take
    int _depth = 0;
    std::unordered_map<const std::uint8_t*, Kind> _kinds;
    std::unordered_map<const std::uint8_t*, std::vector<Object>> _objects;
    std::unordered_map<const std::uint8_t*, Value> _values;
};

template <class T> Bytes write(const T& value) {
    Writer writer;
    writer.put(value);
    return std::move(writer.bytes);
}

template <class T> T read(const Bytes& bytes, std::size_t& position) {
    Reader reader(bytes, position);
    T value{};
    reader.get(value);
    reader.finish();
    position = reader.position();
    return value;
}

template <class T> T read(const Bytes& bytes) {
    std::size_t position = 0;
    return read<T>(bytes, position);
}

} // namespace stage::serial
