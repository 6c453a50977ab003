// How units grow: their stats and experience by level, and what a strengthening gives and costs. The client has these
// formulas here and nowhere else. Each step is truncated by itself, as the server does it, so their order matters.
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"

#include <vector>

class UnitCalculationUtil final {
public:
    // `result` with the four stats of that level; nothing else of it changes.
    [[nodiscard]] static TUserUnitModelData getUnitParameters(const MUnitModelData& masterUnitData, int currentLevel,
                                                              TUserUnitModelData result = {});

    // The total that a unit needs to stand at the level; also beyond its last one.
    [[nodiscard]] static int getRequiredExp(const MUnitModelData& masterUnitData, int targetLevel);
    [[nodiscard]] static int getReachLevel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData,
                                           int addExp);

    // Blank records among the materials, and those without a master row, give nothing.
    [[nodiscard]] static int getStrengthenExp(const MUnitModelData& baseMasterUnitData,
                                              const std::vector<TUserUnitModelData>& materialUserUnitDataList);
    // Every entry is paid for: leave empty slots out.
    [[nodiscard]] static int getStrengthenCost(const TUserUnitModelData& baseUserUnitData,
                                               const std::vector<TUserUnitModelData>& materialUserUnitDataList);
    // 202: two skill levels for certain, and a third with a chance of 2 percent. Blank records count for nothing.
    [[nodiscard]] static int
    getStrengthenSkillLevelUpProbability(const TUserUnitModelData& baseUserUnitData,
                                         const MUnitModelData& baseMasterUnitData,
                                         const std::vector<MUnitModelData>& materialMasterUnitDataList = {});

    // 1 or 2; 0 when no skill can rise.
    [[nodiscard]] static int getNextLevelUpSkillNumber(const TUserUnitModelData& userUnitData,
                                                       const MUnitModelData& masterUnitData);
    [[nodiscard]] static int getMaxSkillLevel(const MUnitModelData& masterUnitData);
    [[nodiscard]] static bool getIsSkillLevelUpable(const MUnitModelData& masterUnitData, bool isMaterial = false);

    UnitCalculationUtil() = delete;
};
