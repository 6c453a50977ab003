// Records of one kind, by id. A copy of a shelf is cheap: it shares the records that neither side changes.
//
// A record has a list of FIELDS (numbers, flags, texts, Values, other records, vectors of these) and a name for the
// state file: `static constexpr const char* SHELF = "order";`. A field that an older file lacks keeps its default.
#pragma once

#include "sample/server/Refusal.h"
#include "sample/world/values.h"

#include <algorithm>
#include <map>
#include <memory>
#include <set>

namespace sample {

// What the state file needs of a shelf, whatever stands on it.
class AnyShelf {
public:
    using Documents = std::map<int, stage::Value>; // none for a record that was erased

    virtual ~AnyShelf() = default;
    [[nodiscard]] virtual std::unique_ptr<AnyShelf> copy() const = 0;
    virtual void restore(const Documents& documents) = 0;
    [[nodiscard]] virtual Documents unsaved() const = 0;
    virtual void markSaved() = 0;
};

template <class Record> class Shelf final : public AnyShelf {
public:
    static constexpr int FIRST_NEW_ID = 1001; // those below are kept free for rows of sample/data

    // `get` and `change` complain of an id that is not there, so it may come straight from a request.
    [[nodiscard]] const Record& get(int id) const { return *existing(id); }
    [[nodiscard]] Record& change(int id) { // valid until the shelf is copied
        if (existing(id).use_count() > 1) return put(id, get(id));
        _unsaved.insert(id);
        return const_cast<Record&>(get(id)); // nobody shares it, and `put` did not make it constant
    }
    [[nodiscard]] bool has(int id) const { return _records.contains(id); }
    [[nodiscard]] const Record* find(int id) const { return has(id) ? &get(id) : nullptr; }

    Record& put(int id, Record record = {}) {
        const auto made = std::make_shared<Record>(std::move(record));
        _records[id] = made;
        _unsaved.insert(id);
        _highestId = std::max(_highestId, id);
        return *made;
    }
    void erase(int id) {
        if (_records.erase(id) > 0) _unsaved.insert(id);
    }
    // Never one that was used before, though its record is gone.
    [[nodiscard]] int nextId() const { return std::max(_highestId + 1, FIRST_NEW_ID); }

    [[nodiscard]] auto begin() const { return _records.begin(); } // pairs of id and pointer
    [[nodiscard]] auto end() const { return _records.end(); }

    [[nodiscard]] std::unique_ptr<AnyShelf> copy() const override { return std::make_unique<Shelf>(*this); }
    void restore(const Documents& documents) override {
        for (const auto& [id, document] : documents) {
            fromValue(document, put(id));
            if (document.isNone()) erase(id);
        }
        markSaved();
    }
    [[nodiscard]] Documents unsaved() const override {
        Documents documents;
        for (const int id : _unsaved) documents[id] = has(id) ? toValue(get(id)) : stage::Value();
        return documents;
    }
    void markSaved() override { _unsaved.clear(); }

private:
    [[nodiscard]] const std::shared_ptr<const Record>& existing(int id) const {
        const auto found = _records.find(id);
        if (found == _records.end()) complain(std::string("there is no ") + Record::SHELF + " " + std::to_string(id));
        return found->second;
    }

    std::map<int, std::shared_ptr<const Record>> _records;
    std::set<int> _unsaved;
    int _highestId = 0;
};

} // namespace sample
