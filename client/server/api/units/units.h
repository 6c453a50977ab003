// What the player does with units and their items: arranges a deck, protects a unit, sells some, crafts an item.
#pragma once

#include "client/server/core/APIBase.h"

#include <array>
#include <vector>

class ChangeDeckAPI final : public UpdateRequestAPIBase {
public:
    // The units of the four slots, the leader first; 0: none.
    ChangeDeckAPI(int userDeckId, const std::array<int, 4>& positions, Callback completeCallback = nullptr);

private:
    void okStatusProcess() override;
};

class LockUnitAPI final : public UpdateRequestAPIBase {
public:
    LockUnitAPI(int userUnitId, int value, Callback completeCallback = nullptr); // 1 protects, 0 releases

private:
    void okStatusProcess() override;
};

class ExecuteSellUnitAPI final : public UpdateRequestAPIBase {
public:
    // `price` is what the player was told. `errorCallback` runs when the server keeps one of them, for being protected
    // or in a deck. Nothing is sold then.
    ExecuteSellUnitAPI(const std::vector<int>& userUnitIds, std::int64_t price, Callback completeCallback = nullptr,
                       std::function<void()> errorCallback = nullptr);
    [[nodiscard]] static std::int64_t priceOf(std::int64_t sumOfRows);

private:
    [[nodiscard]] bool isPriceKept() const override;
    [[nodiscard]] bool isUsable() const override;
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    std::int64_t _price;
    std::function<void()> _errorCallback;
};

// Turns copies of an item into the next one. The answer brings all the player's items.
class ExecuteEvolutionItemAPI final : public UpdateRequestAPIBase {
public:
    ExecuteEvolutionItemAPI(int masterEvolutionItemId, int executeItemCount, Callback completeCallback = nullptr);

private:
    [[nodiscard]] bool isPriceKept() const override;
    [[nodiscard]] bool isUsable() const override;
    void okStatusProcess() override;
};
