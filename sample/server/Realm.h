// What changes as people play. A copy is cheap and shares what neither side changes, so each request works on one that
// only stays when the request succeeds.
#pragma once

#include "sample/server/Player.h"
#include "sample/server/Shelf.h"

namespace sample {

struct Union {
    static constexpr const char* SHELF = "union";
    int union_id = 0, unionClass = 1, policy = 1, joining_limit = 1, rate = 0, master_id = 0;
    std::string name, memo, comment;
};
// By hand, since one column bears a name that no field can have.
template <class Row, class Visit>
requires std::same_as<std::remove_const_t<Row>, Union>
void eachField(Row& row, Visit&& visit) {
    visit("union_id", row.union_id);
    visit("name", row.name);
    visit("class", row.unionClass);
    visit("policy", row.policy);
    visit("joining_limit", row.joining_limit);
    visit("rate", row.rate);
    visit("master_id", row.master_id);
    visit("memo", row.memo);
    visit("comment", row.comment);
}

// A shelf is saved because it was asked for: there is no list in which a feature could forget its own.
class Realm final {
public:
    Realm();
    Realm(const Realm& other);
    Realm& operator=(Realm&& other) noexcept;
    ~Realm();

    Shelf<Player> players;
    Shelf<Union> unions;

    // A feature's own records; it declares them in its own file.
    template <class Record> [[nodiscard]] Shelf<Record>& shelf() {
        static_assert(!std::is_same_v<Record, Player> && !std::is_same_v<Record, Union>, "These two are members");
        std::unique_ptr<AnyShelf>& held = _shelves[Record::SHELF];
        if (!held) {
            held = std::make_unique<Shelf<Record>>();
            if (const auto stored = _unread.extract(Record::SHELF)) held->restore(stored.mapped());
        }
        return dynamic_cast<Shelf<Record>&>(*held); // throws when two kinds of record bear one name
    }
    // The record that a feature keeps for a player or a union, or without an id for the whole realm. It begins blank.
    template <class Record> [[nodiscard]] Record& of(int id = 0) {
        Shelf<Record>& records = shelf<Record>();
        return records.has(id) ? records.change(id) : records.put(id);
    }

    // For seeding: true when this world meets the name for the first time, or with another content than last time.
    [[nodiscard]] bool isNew(const std::string& name, const stage::Value& content = {});

    // For the state file.
    using Documents = std::map<std::string, AnyShelf::Documents>; // by the shelf's name
    void restore(Documents documents);
    [[nodiscard]] Documents unsaved() const;
    void markSaved();

private:
    template <class Self, class Visit> static void eachShelf(Self& realm, Visit visit);

    std::map<std::string, std::unique_ptr<AnyShelf>> _shelves;
    Documents _unread; // only who asks for a shelf knows the type of its records
};

} // namespace sample
