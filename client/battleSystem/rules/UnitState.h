// One unit of a battle, as the rules see it. What outlasts the wave stands in its record, which the interrupted quest
// stores; all the rest begins anew with every wave.
#pragma once

#include "client/battleSystem/data/QuestData.h"

#include <array>
#include <optional>

struct BattleWatcher;

class UnitState final {
public:
    UnitState(QuestUnitData& record, bool isPlayerSide, int position, BattleWatcher& watcher);

    QuestUnitData& questUnitData;
    const bool isPlayerSide;
    int position;        // place 1 to 4; 0: at none, as a fallen unit whose place another has taken
    double coolTime = 0; // the turn gauge, full at 1
    // Copies with the unit's skill levels applied, so that the master rows in the record stay as they are.
    std::array<std::optional<MActiveSkillModelData>, 2> activeSkills;
    std::vector<AdditionalEffectData> leaderSkillData, statusChangeData;
    std::optional<AdditionalEffectData> abnormalStatusData;
    bool ownEffectFlag = false; // it gave itself an effect in its own turn
    bool alreadyDroped = false; // its drops have been shown

    struct Killer {
        int unitType = 0; // its blows on this kind of unit
        double factor = 1;
    };
    std::optional<Killer> killer; // from the passive skill

    [[nodiscard]] int hitPoint() const { return questUnitData.hitPoint; }
    [[nodiscard]] int maxHitPoint() const { return questUnitData.maxHitPoint; }
    [[nodiscard]] bool isAlive() const { return hitPoint() > 0; }
    [[nodiscard]] double hitPointRatio() const { return static_cast<double>(hitPoint()) / maxHitPoint(); }
    void setHitPoint(std::int64_t value); // also of a fallen unit, which then stands up
    void setDamage(int value);
    void setHeal(int value); // does nothing for a fallen unit

    // With the leader's skill and the status changes.
    [[nodiscard]] double attack() const;
    [[nodiscard]] double defense() const;
    [[nodiscard]] double speed() const;
    [[nodiscard]] double critical() const; // percent
    [[nodiscard]] int attribute() const { return questUnitData.masterUnitData.def_attribute; }

    [[nodiscard]] int& activeSkillCoolTime(int skill) const { // own turns until skill 1 or 2 is ready
        return skill == 1 ? questUnitData.activeSkill1CoolTime : questUnitData.activeSkill2CoolTime;
    }
    [[nodiscard]] const std::optional<MActiveSkillModelData>& activeSkill(int skill) const {
        return activeSkills[static_cast<std::size_t>(skill - 1)];
    }

    [[nodiscard]] int leaderSkillPower(int leaderSkillType) const; // of all entries of that type together
    [[nodiscard]] bool hasLeaderSkill(int leaderSkillType) const;
    [[nodiscard]] bool hasAbnormalStatus(int abnormalStatusType) const {
        return abnormalStatusData && abnormalStatusData->skillType == abnormalStatusType;
    }

    // Appends the entry, or piles it on the one that stands at the index.
    void setStatusChangeData(const AdditionalEffectData& entry, bool pile, std::size_t index = 0);
    void setAbnormalState(const AdditionalEffectData& state);
    void releaseStatusChange();
    void releaseAbnormalState();
    void reduceEffectStateDuration(); // one of its turns has passed

    [[nodiscard]] bool targettingHistory() const { return _targettingHistory; } // the player has chosen this enemy
    void setTargettingHistory(bool value);

private:
    [[nodiscard]] int statusChangePower(int statusChangeType) const;
    [[nodiscard]] double raised(int value, int leaderSkillType) const;

    BattleWatcher& _watcher;
    bool _targettingHistory = false;
};
