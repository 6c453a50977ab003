// A unit's numbers, for a light board. They are built once; other numbers take another panel. The two narrow ones stand
// at the same y as the wide one, BESIDE points to its right, and their lines are level with its own then.
#pragma once

#include "client/ui/widgets/wrappers.h"

struct MUnitModelData;
struct TUserUnitModelData;

// Rarity and charisma, and below them HP, attack, defense and speed.
class UnitParameterPanel final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 160, HEIGHT = 132, BESIDE = 168;
    static constexpr int MOST_RARITY = 6, MOST_CHARISMA = 100, MOST_STATUS = 9999; // that are shown
    static constexpr bool WITH_BONUS = true;                                       // added to the four numbers

    UnitParameterPanel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData,
                       bool isIncludeBonusParams = false);
};

// The four bonuses, brighter where they have reached their limit. Nothing else of the unit's record is read.
class UnitParameterBonusPanel final : public SpriteWrapper {
public:
    // Its four lines, as a rich text.
    [[nodiscard]] static std::string bonusLines(const TUserUnitModelData& userUnitData,
                                                const MUnitModelData& masterUnitData);

    UnitParameterBonusPanel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData,
                            double plateHeight = 109);
};

// By how much the four stats, with their bonuses, rise or fall from the first unit to the second.
class UnitStatusDiffPanel final : public SpriteWrapper {
public:
    UnitStatusDiffPanel(const TUserUnitModelData& userUnitDataA, const TUserUnitModelData& userUnitDataB);
};
