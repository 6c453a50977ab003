// Ailments, falls of values and the other things that skills do besides.
#pragma once

#include "client/battleSystem/data/QuestData.h"

struct Battle;
class UnitState;

struct AdditionalEffectUtil {
    [[nodiscard]] static bool judgeCanAction(const UnitState& unit); // neither fallen, stunned nor petrified
    // With the skill's chance, and unless something keeps it off.
    static void executeAdditionalEffect(Battle& battle, UnitState& unit, UnitState& target,
                                        const MActiveSkillModelData& skill);
    // Of two changes of one kind the stronger stays; between equals the later sets the duration.
    [[nodiscard]] static AdditionalEffectData getPileStatusChangeData(const AdditionalEffectData& before,
                                                                      const AdditionalEffectData& now);
    // A new one, or piled on the last of its kind.
    static void addStatusChange(UnitState& target, const AdditionalEffectData& change);
    AdditionalEffectUtil() = delete;
};
