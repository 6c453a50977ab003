#include "stage/base/Retired.h"

#include <vector>

namespace stage {
namespace {

struct Entry {
    void* object;
    void (*free)(void*);
};

// Never destroyed: singletons let go of their objects after everything else has ended.
std::vector<Entry>& waiting() {
    static auto* const list = new std::vector<Entry>;
    return *list;
}

} // namespace

void Retired::keep(void* object, void (*free)(void*)) {
    if (_running > 0) {
        waiting().push_back({object, free});
    } else {
        free(object);
    }
}

void Retired::freeAll() {
    // Freeing one object often retires what it owned.
    while (!waiting().empty()) {
        std::vector<Entry> now;
        now.swap(waiting());
        for (const Entry& entry : now) entry.free(entry.object);
    }
}

} // namespace stage
