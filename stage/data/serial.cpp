/*
 * Writes values as tagged bytes and reads them back, for the templates in the header, which walk
 * the fields of records. A kind or a shared object that comes again is stored as the place where
 * it stood first. The Writer finds such places in its maps; the Reader goes back to them, reads,
 * and returns. Reading spends a budget of memory, because repeated references let few bytes become
 * many objects. Unless `finish` was called, the Reader's destructor clears the objects it made.
 */
#include "stage/data/serial.h"

#include <bit>
#include <cstring>

namespace stage::serial {

static_assert(std::endian::native == std::endian::little, "reals are stored as they lie in memory");

namespace {

// Bytes that an object may take beside those it is stored in, where the shortest fields take one and become dozens.
constexpr std::size_t LARGEST_EXTRA = 8 << 20;

} // namespace

// Seven bits a byte, the lowest first; the high bit says that more follow. 300 becomes AC 02: its
// low seven bits are 2C, plus 80, and 300 >> 7 is 2.
void Writer::number(std::uint64_t value) {
    for (; value >= 0x80; value >>= 7) bytes.push_back(static_cast<std::uint8_t>(value | 0x80));
    bytes.push_back(static_cast<std::uint8_t>(value));
}

void Writer::characters(std::string_view text) {
    number(text.size());
    bytes.insert(bytes.end(), text.begin(), text.end());
}

// The sign goes into the lowest bit, so that small negative numbers stay short.
void Writer::putInteger(std::int64_t integer) {
    tag(Tag::Integer);
    // The right shift gives all ones for a negative number and 0 otherwise: 1 becomes 2, -1
    // becomes 1, -2 becomes 3.
    number(static_cast<std::uint64_t>(integer) << 1 ^ static_cast<std::uint64_t>(integer >> 63));
}

void Writer::put(double real) {
    std::uint8_t raw[sizeof real];
    std::memcpy(raw, &real, sizeof real);
    tag(Tag::Real);
    bytes.insert(bytes.end(), std::begin(raw), std::end(raw));
}

void Writer::put(const std::string& text) {
    tag(Tag::Text);
    characters(text);
}

void Writer::put(const Bytes& binary) {
    tag(Tag::Binary);
    number(binary.size());
    bytes.insert(bytes.end(), binary.begin(), binary.end());
}

void Writer::put(const Value& value) {
    const Depth deeper(_depth);
    switch (value.kind()) {
    case Value::Kind::None:
        return tag(Tag::None);
    case Value::Kind::Flag:
        return put(value.toFlag());
    case Value::Kind::Integer:
        return putInteger(value.toInt64());
    case Value::Kind::Real:
        return put(value.toReal());
    case Value::Kind::Text:
        return put(value.text());
    case Value::Kind::Binary:
        return put(value.bytes());
    case Value::Kind::List:
        tag(Tag::List);
        number(value.size());
        for (const Value& item : value.items()) put(item);
        return;
    case Value::Kind::Map:
        tag(Tag::Map);
        number(value.size());
        for (const auto& [name, member] : value.members()) {
            characters(name);
            put(member);
        }
    }
}

bool Writer::writtenBefore(const void* object, TypeMark type) {
    // The place is noted before the caller writes the object there, so that a pointer leading back
    // from inside it becomes a reference and not endless writing.
    const auto [found, added] = _objects.try_emplace({object, type}, bytes.size());
    if (added) return false;
    tag(Tag::Again);
    number(found->second);
    return true;
}

bool Writer::describedBefore(TypeMark type) {
    // The place is behind the 0 that announces a description. In a first record the tag is at 0,
    // this 0 at 1 and the description at 2, so a known place cannot be mistaken for a new kind.
    const auto [found, added] = _kinds.try_emplace(type, bytes.size() + 1);
    number(added ? 0 : found->second);
    return !added;
}

void Writer::describe(std::string_view alias, const std::vector<std::string_view>& names) {
    characters(alias);
    number(names.size());
    for (const std::string_view name : names) characters(name);
}

// Names are read as views into `bytes`, which must outlive the Reader. `_memory` is computed from
// `_end` and `_start` and so must be declared after them.
Reader::Reader(const Bytes& bytes, std::size_t position)
    : _whole(bytes.data()), _start(_whole + std::min(position, bytes.size())), _end(_whole + bytes.size()), _at(_start),
      _memory(LARGEST_EXTRA + static_cast<std::size_t>(_end - _start)) {}

// After an error, objects that hold each other would never be freed.
Reader::~Reader() {
    // A default object is assigned to each, which drops the pointers it held and so opens the
    // rings. After `finish` the map is empty.
    for (const auto& [place, objects] : _objects)
        for (const Object& object : objects)
            if (object.pointer) object.clear(object.pointer.get());
}

Tag Reader::tag() {
    if (_at == _end) throw DataError("a stored object is cut short");
    if (*_at > static_cast<std::uint8_t>(Tag::Again)) throw DataError("a stored object is damaged");
    return static_cast<Tag>(*_at++);
}

std::uint64_t Reader::number() {
    std::uint64_t value = 0;
    for (int shift = 0; shift < 64 && _at != _end; shift += 7) {
        const std::uint8_t byte = *_at++;
        value |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) return value;
    }
    throw DataError("a stored object holds a damaged number");
}

std::size_t Reader::length() {
    const std::uint64_t length = number();
    // Serves for bytes and for counts, as each item, name or member takes at least one byte: with
    // 3 bytes left, a count of 5 cannot be true.
    if (length > static_cast<std::size_t>(_end - _at)) throw DataError("a stored object is cut short");
    return length;
}

std::string_view Reader::characters() {
    const std::size_t size = length();
    // Charged although this is a view: callers may copy it, and references can have the same text
    // read many times.
    spend(size);
    const auto* const text = reinterpret_cast<const char*>(_at);
    _at += size;
    return {text, size};
}

Bytes Reader::binary() {
    const std::size_t size = length();
    spend(size);
    _at += size;
    return {_at - size, _at};
}

double Reader::real() {
    double real = 0;
    if (static_cast<std::size_t>(_end - _at) < sizeof real) throw DataError("a stored object is cut short");
    std::memcpy(&real, _at, sizeof real);
    _at += sizeof real;
    return real;
}

const std::uint8_t* Reader::place() {
    const std::uint8_t* const here = _at;
    const std::uint64_t place = number();
    // The place must lie before the number itself, so references lead backwards.
    if (place >= static_cast<std::size_t>(here - _start)) throw DataError("a stored object refers to nothing");
    return _start + place;
}

void Reader::spend(std::size_t memory) {
    if (memory > _memory) throw DataError("a stored object is larger than its bytes allow");
    _memory -= memory;
}

Reader::Jump::Jump(Reader& reader) : _reader(reader) {
    if (!reader.accept(Tag::Again)) return;
    const std::uint8_t* const place = reader.place();
    // A reference to a reference could lead back to itself and never end.
    if (*place == static_cast<std::uint8_t>(Tag::Again)) throw DataError("a stored object refers to nothing");
    _back = std::exchange(reader._at, place);
}

bool Reader::accept(Tag tag) {
    if (_at == _end || *_at != static_cast<std::uint8_t>(tag)) return false;
    ++_at;
    return true;
}

void Reader::skip() {
    Value ignored;
    get(ignored);
}

Value Reader::getScalar() {
    Value value;
    get(value);
    if (value.isList() || value.isMap())
        throw DataError("a stored object holds a list or a record in place of a value");
    return value;
}

std::int64_t Reader::getInteger() {
    if (!accept(Tag::Integer)) return getScalar().toInt64();
    const std::uint64_t value = number();
    // Undoes the folding of the sign: 3 gives 1 with all bits turned, which is -2.
    return static_cast<std::int64_t>(value >> 1 ^ (0 - (value & 1)));
}

void Reader::get(bool& flag) {
    flag = getScalar().toFlag();
}

void Reader::get(double& number) {
    number = accept(Tag::Real) ? real() : getScalar().toReal();
}

void Reader::get(std::string& text) {
    if (accept(Tag::Text)) {
        text = characters();
    } else {
        text = getScalar().toText();
    }
}

void Reader::get(Bytes& bytes) {
    bytes = accept(Tag::Binary) ? binary() : getScalar().bytes();
}

void Reader::get(Value& value) {
    const Depth deeper(_depth);
    const std::uint8_t* const start = _at;
    switch (tag()) {
    case Tag::None:
        value = {};
        break;
    case Tag::False:
        value = false;
        break;
    case Tag::True:
        value = true;
        break;
    case Tag::Integer:
        // `getInteger` reads the tag itself. It is sure to match there, so the two functions do
        // not call each other endlessly.
        _at = start;
        value = getInteger();
        break;
    case Tag::Real:
        value = real();
        break;
    case Tag::Text:
        value = characters();
        break;
    case Tag::Binary:
        value = binary();
        break;
    case Tag::List: {
        Value::List items;
        for (std::size_t count = length(); count > 0; --count) {
            spend(sizeof(Value));
            get(items.emplace_back());
        }
        value = Value::list(std::move(items));
        break;
    }
    case Tag::Map:
    case Tag::Record: {
        _at = start;
        // Only records are referred to. One that holds itself cannot be a tree: there it ends.
        const bool isRecord = *start == static_cast<std::uint8_t>(Tag::Record);
        if (isRecord) {
            spend(sizeof(Value));
            // Until the record is whole, a reference to it finds this empty value; afterwards it
            // finds the finished map put in its place below.
            _values[start] = {};
        }
        std::vector<Value::Member> members;
        for (Fields fields = beginRecord({}); fields.left > 0; next(fields)) {
            spend(sizeof(Value::Member));
            get(members.emplace_back(fields.name, Value()).second);
        }
        value = Value::map(std::move(members));
        if (isRecord) _values[start] = value;
        break;
    }
    case Tag::Again: {
        _at = start;
        const Jump jump(*this);
        // A record read before as a Value is taken from here; other things, such as a shared text,
        // are read again at their first place.
        if (const auto known = _values.find(_at); known != _values.end()) {
            value = known->second;
        } else {
            get(value);
        }
    }
    }
}

std::size_t Reader::beginList() {
    const Tag found = tag();
    if (found != Tag::List && found != Tag::None) throw DataError("a stored object holds something else than a list");
    return found == Tag::None ? 0 : length();
}

Reader::Fields Reader::beginRecord(std::string_view alias) {
    Fields fields;
    const Tag found = tag();
    if (found == Tag::Map) {
        // One too many, because `next` counts down before it gives a name: two members start as 3
        // and stand at 2 with the first. 0 is left for None.
        fields.left = length() + 1;
    } else if (found == Tag::Record) {
        const Kind& stored = kind();
        if (!alias.empty() && !stored.alias.empty() && alias != stored.alias)
            throw DataError("a stored object is a " + std::string(stored.alias) + ", not a " + std::string(alias));
        // Points into `_kinds`, whose elements stay where they are when others are added.
        fields.names = stored.names.data();
        fields.left = stored.names.size() + 1;
    } else if (found != Tag::None) {
        throw DataError("a stored object holds something else than a record");
    }
    if (fields.left == 0) return fields;
    // Also for fields that are only skipped: they take time, and a record can be referred to again and again.
    spend(fields.left * sizeof(std::string_view));
    next(fields);
    return fields;
}

void Reader::next(Fields& fields) {
    // Call it when the value has been read: in a map the next name begins right there.
    if (--fields.left == 0) return;
    fields.name = fields.names ? *fields.names++ : characters();
}

const Reader::Kind& Reader::kind() {
    const std::uint8_t* const before = _at;
    const bool isNew = before != _end && *before == 0;
    const std::uint8_t* const described = isNew ? before + 1 : place();
    const std::uint8_t* const back = _at;
    auto known = _kinds.find(described);
    if (known == _kinds.end()) {
        _at = described;
        Kind kind;
        kind.alias = characters();
        const std::size_t count = length();
        spend(sizeof(Kind) + count * sizeof(std::string_view));
        for (std::size_t i = 0; i < count; ++i) kind.names.push_back(characters());
        kind.end = _at;
        known = _kinds.emplace(described, std::move(kind)).first;
    }
    // A record with the description inside goes on behind it, also when a jump back meets it
    // again; one that refers to it goes on behind the place.
    _at = isNew ? known->second.end : back;
    return known->second;
}

std::shared_ptr<void>& Reader::object(TypeMark type, void (*clear)(void*)) {
    std::vector<Object>& known = _objects[_at];
    // The same bytes can be asked for as several types, and each needs its own object, as the cast
    // from void checks nothing. The caller must fill a null pointer before reading on: another
    // entry here may move the vector.
    for (Object& object : known)
        if (object.type == type) return object.pointer;
    return known.emplace_back(Object{type, nullptr, clear}).pointer;
}

} // namespace stage::serial
