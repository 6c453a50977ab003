/*
 * Holds the shelves of players, unions and features, and carries them to and from the state file
 * by name. A feature's stored records wait in _unread until shelf() is asked for them, as their
 * type is unknown before.
 */
#include "sample/server/Realm.h"

#include "stage/data/codecs.h"

#include <stdexcept>

using stage::Value;

namespace sample {

namespace {

struct Seeded {
    static constexpr const char* SHELF = "seeded";
    Value checksums; // by name
};
FIELDS(Seeded, checksums)

} // namespace

Realm::Realm() = default;
Realm& Realm::operator=(Realm&& other) noexcept = default;
Realm::~Realm() = default;

Realm::Realm(const Realm& other) : players(other.players), unions(other.unions), _unread(other._unread) {
    // Each realm owns its shelves, so they are copied one by one; the unread documents go along,
    // since the copy may be the first to ask.
    for (const auto& [name, records] : other._shelves) _shelves[name] = records->copy();
}

template <class Self, class Visit> void Realm::eachShelf(Self& realm, Visit visit) {
    visit(Player::SHELF, realm.players);
    visit(Union::SHELF, realm.unions);
    for (const auto& [name, records] : realm._shelves) visit(name, *records);
}

bool Realm::isNew(const std::string& name, const Value& content) {
    const std::string text = writeJson(content);
    const std::uint32_t checksum = stage::crc32(stage::Bytes(text.begin(), text.end()));
    Value& checksums = of<Seeded>().checksums;
    // No checksum is negative, so -1 makes an unknown name count as new.
    if (checksums[name].toInt64(-1) == checksum) return false;
    checksums.set(name, checksum);
    return true;
}

void Realm::restore(Documents documents) {
    _unread = std::move(documents);
    eachShelf(*this, [this](const std::string& name, AnyShelf& records) {
        if (const auto stored = _unread.extract(name)) records.restore(stored.mapped());
    });
}

Realm::Documents Realm::unsaved() const {
    Documents documents;
    eachShelf(*this, [&](const std::string& name, const AnyShelf& records) {
        // A name used twice would lose one shelf's records.
        if (!documents.emplace(name, records.unsaved()).second)
            throw std::logic_error("Two shelves are called " + name);
    });
    return documents;
}

void Realm::markSaved() {
    eachShelf(*this, [](const std::string&, AnyShelf& records) { records.markSaved(); });
}

} // namespace sample
