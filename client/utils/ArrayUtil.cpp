#include "client/utils/ArrayUtil.h"

#include <algorithm>

void ArrayUtil::convertUniqueIntVector(std::vector<int>& targetVector) {
    std::ranges::sort(targetVector);
    const auto repeated = std::ranges::unique(targetVector);
    targetVector.erase(repeated.begin(), repeated.end());
}

std::size_t ArrayUtil::countAssociativeArrayLength(const stage::Value& list) {
    const auto items = list.items();
    return static_cast<std::size_t>(std::ranges::find_if(items, &stage::Value::isNone) - items.begin());
}
