// Lists: disposal of what they hold, orders, and the lists of the server.
#pragma once

#include "client/utils/MathUtil.h"
#include "stage/data/Value.h"
#include "stage/data/serial.h"

#include <functional>
#include <ranges>
#include <stdexcept>
#include <vector>

struct ArrayUtil {
    // Disposes of everything in the list, the map, or the lists in it, however deep. The list itself stays as it is.
    template <class T> static void disposeArrayData(const T& item) {
        if constexpr (std::ranges::range<T>) {
            for (const auto& inner : item) disposeArrayData(inner);
        } else if constexpr (requires { item.first, item.second; }) {
            disposeArrayData(item.second);
        } else if constexpr (requires { item->dispose(); }) {
            if (item) item->dispose();
        }
    }

    // For std::sort and its like: whether the first item comes before the second, by one of their fields or themselves.
    // The game's own lists sort by std::ranges; only tests use this.
    template <class Property = std::identity>
    [[nodiscard]] static auto createSortFunction(bool isAscendingOrder = true, Property property = {}) {
        return [=](const auto& a, const auto& b) {
            const auto &first = std::invoke(property, a), &second = std::invoke(property, b);
            return isAscendingOrder ? first < second : second < first;
        };
    }

    static void convertUniqueIntVector(std::vector<int>& targetVector); // ascending, each value once

    // Takes out any one item. Throws for an empty list.
    template <class T> static T randomPop(std::vector<T>& array) {
        if (array.empty()) throw std::out_of_range("there is nothing to take from an empty list");
        const auto place = array.begin() + MathUtil::getRandomNumber(0, static_cast<int>(array.size()) - 1);
        T item = std::move(*place);
        array.erase(place);
        return item;
    }

    // A copy that shares nothing with the source, also not what its pointers hold.
    template <class T> [[nodiscard]] static T copyObjectData(const T& source) {
        return stage::serial::read<T>(stage::serial::write(source));
    }

    // How many items a list of the server has, which may be an object with the names "0", "1", …; a null ends it.
    [[nodiscard]] static std::size_t countAssociativeArrayLength(const stage::Value& list);
    ArrayUtil() = delete;
};
