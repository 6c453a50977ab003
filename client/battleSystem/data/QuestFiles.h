// What a battle loads before it starts. Each name stands once, in the order in which it is met; what the catalogue does
// not know is left out.
#pragma once

#include "client/battleSystem/data/QuestData.h"

class QuestRows;

class QuestFiles final {
public:
    using Names = std::vector<std::string>;

    QuestFiles(const QuestData& quest, int currentBattleIndex, const QuestRows& rows);

    // The party, who comes along, and the enemies from the current wave on.
    [[nodiscard]] const std::vector<std::shared_ptr<QuestUnitData>>& getAllUnitData() const { return _units; }

    [[nodiscard]] Names getUniqueMasterUnitIdList() const;
    [[nodiscard]] std::vector<int> getUniqueSkillIdList() const;
    [[nodiscard]] Names getUniqueBulletNameList() const;
    [[nodiscard]] Names getUniqueInvokeEffectNameList() const;
    [[nodiscard]] Names getUniqueSkillEffectNameList() const;
    [[nodiscard]] Names getUniqueSkillBGAnimationNameList() const;
    [[nodiscard]] Names getUniqueSkillSpecialAnimationNameList() const;
    [[nodiscard]] Names getUniqueSoundEffectNameList() const;
    [[nodiscard]] Names getUniqueUnitVoiceNameList() const;

private:
    const QuestData& _quest;
    const QuestRows& _rows;
    std::vector<std::shared_ptr<QuestUnitData>> _units; // without the empty places
};
