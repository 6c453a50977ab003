/*
 * Sorts a list in place so that equal values become neighbours and the repeats can be cut off, and
 * counts a server list up to its first none.
 */
#include "client/utils/ArrayUtil.h"

#include <algorithm>

void ArrayUtil::convertUniqueIntVector(std::vector<int>& targetVector) {
    std::ranges::sort(targetVector);
    targetVector.erase(std::unique(targetVector.begin(), targetVector.end()), targetVector.end());
}

std::size_t ArrayUtil::countAssociativeArrayLength(const stage::Value& list) {
    const auto items = list.items();
    return static_cast<std::size_t>(std::ranges::find_if(items, &stage::Value::isNone) - items.begin());
}
