// What changes as people play. A copy is cheap and shares what neither side changes, so each request works on one that
// only stays when the request succeeds.
#pragma once

#include "sample/server/Player.h"

#include <memory>

namespace sample {

template <class Record> class Shelf final {
public:
    [[nodiscard]] const Record* find(int id) const {
        const auto found = _records.find(id);
        return found == _records.end() ? nullptr : found->second.get();
    }
    // Made when it is missing. Valid until the shelf is copied.
    [[nodiscard]] Record& change(int id) {
        std::shared_ptr<Record>& record = _records[id];
        if (!record) record = std::make_shared<Record>();
        if (record.use_count() > 1) record = std::make_shared<Record>(*record);
        return *record;
    }
    [[nodiscard]] int nextId() const { return _records.empty() ? 1 : _records.rbegin()->first + 1; }

    [[nodiscard]] auto begin() const { return _records.begin(); } // pairs of id and pointer
    [[nodiscard]] auto end() const { return _records.end(); }

private:
    std::map<int, std::shared_ptr<Record>> _records;
};

struct Union {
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

struct Realm {
    Shelf<Player> players;
    Shelf<Union> unions;
};

} // namespace sample
