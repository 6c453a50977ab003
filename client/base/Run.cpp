/*
 * Keeps the ending functions on a stack and runs them until it is empty, including those that are
 * added meanwhile.
 */
#include "client/base/Run.h"

#include <vector>

namespace {

std::vector<std::function<void()>>& endings() {
    static auto* const list = new std::vector<std::function<void()>>;
    return *list;
}

} // namespace

void Run::atEnd(std::function<void()> function) {
    endings().push_back(std::move(function));
}

void Run::end() {
    while (!endings().empty()) {
        // Taken off before the call, since the function may itself change the list.
        const std::function<void()> last = std::move(endings().back());
        endings().pop_back();
        last();
    }
}
