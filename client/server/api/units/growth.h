// The three ways in which a unit grows. Each answer brings the unit as it is now, and no gold: the client takes off
// `gold`, the price that it has shown.
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"
#include "client/server/core/APIBase.h"

#include <vector>

[[nodiscard]] int goldFor(const MEvolutionCostModelData& recipe);
[[nodiscard]] int goldFor(const MContractCostModelData& recipe);

class UnitGrowthAPIBase : public UpdateRequestAPIBase {
public:
    [[nodiscard]] static TUserUnitModelData unitIn(const stage::Value& answer);

protected:
    struct Deal {
        int baseUserUnitId = 0;
        std::vector<int> materialUserUnitIds;
        int gold = 0;
        std::function<std::optional<int>()> goldNow; // none when the recipe is another one now
        std::vector<int> refusals;                   // error numbers for a material that the server keeps
        std::function<void()> errorCallback;         // before their message
    };
    UnitGrowthAPIBase(Request request, Deal deal);

    virtual void takeItems() {} // in the transaction that changes the units

private:
    [[nodiscard]] bool isPriceKept() const final { return _deal.goldNow() == _deal.gold; }
    [[nodiscard]] bool isUsable() const final;
    void okStatusProcess() final;
    bool ngStatusProcess() final;

    Deal _deal;
};

class ExecuteStrengthenUnitAPI final : public UnitGrowthAPIBase {
public:
    ExecuteStrengthenUnitAPI(const TUserUnitModelData& baseUserUnitData,
                             const std::vector<TUserUnitModelData>& materialUserUnitDataList, int gold,
                             Callback completeCallback = nullptr, std::function<void()> errorCallback = nullptr);
    [[nodiscard]] static bool isGreatSuccess(const stage::Value& answer);
};

class ExecuteEvolutionUnitAPI final : public UnitGrowthAPIBase {
public:
    ExecuteEvolutionUnitAPI(int baseUserUnitId, const MEvolutionCostModelData& masterEvolutionCostData, int gold,
                            Callback completeCallback = nullptr);

private:
    void takeItems() override;

    const std::string _requireItems;
};

class ExecuteContractUnitAPI final : public UnitGrowthAPIBase {
public:
    ExecuteContractUnitAPI(int baseUserUnitId, const MContractCostModelData& masterContractCostData, int gold,
                           const std::vector<int>& materialUserUnitIds, Callback completeCallback = nullptr,
                           std::function<void()> errorCallback = nullptr);
};
