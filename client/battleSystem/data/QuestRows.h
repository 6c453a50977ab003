// The master rows from which the units of a quest are made: the store's in the game, whatever is handed in elsewhere.
// Each gives none when there is no such row.
#pragma once

#include "client/database/data/skills.h"
#include "client/database/data/units.h"

#include <memory>

class QuestRows {
public:
    virtual ~QuestRows() = default;
    [[nodiscard]] static const QuestRows& stored();

    [[nodiscard]] virtual std::shared_ptr<MUnitModelData> unit(int id) const = 0;
    [[nodiscard]] virtual std::shared_ptr<MUnitClientDataModelData> unitClientData(int unitId) const = 0;
    [[nodiscard]] virtual std::shared_ptr<MLeaderSkillModelData> leaderSkill(int id) const = 0;
    [[nodiscard]] virtual std::shared_ptr<MActiveSkillModelData> activeSkill(int id) const = 0;
    [[nodiscard]] virtual std::shared_ptr<MActiveSkillClientDataModelData> activeSkillClientData(int skillId) const = 0;
    [[nodiscard]] virtual std::shared_ptr<MPassiveSkillModelData> passiveSkill(int id) const = 0;
    [[nodiscard]] virtual std::string fileName(int id) const = 0; // from the catalogue; empty when there is none

    virtual void reportMissing(const std::string& /*what*/) const {} // a quest names it, and it is in no table
};
