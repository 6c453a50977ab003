// A fight between units that are made for the purpose.
#pragma once

#include "client/battleSystem/rules/constants.h"
#include "tests/support/battles.h"

// Plays back given numbers: {0.1, 0.9} yields 0.1, 0.9, 0.9 and so on. The list must not be empty,
// because front() needs an element.
struct FixedRandom final : Random {
    std::vector<double> next; // then always the last one
    explicit FixedRandom(std::vector<double> values) : next(std::move(values)) {}
    double real() override {
        const double value = next.front();
        if (next.size() > 1) next.erase(next.begin());
        return value;
    }
};

// The numbers go both into the user's record and into the fight's own fields, and the unit starts
// with full hit points.
inline std::shared_ptr<QuestUnitData> unit(int attribute, int hitPoint, int attack, int defense, int speed) {
    const auto made = std::make_shared<QuestUnitData>();
    made->masterUnitData.def_attribute = attribute;
    made->userUnitData = {.hp = hitPoint, .attack = attack, .defense = defense, .speed = speed};
    made->hitPoint = made->maxHitPoint = hitPoint;
    made->attack = attack;
    made->defense = defense;
    made->speed = speed;
    return made;
}

// One or more of each side, in a wave that has started.
struct Fight {
    std::shared_ptr<QuestData> quest = std::make_shared<QuestData>();
    FixedRandom random{{0.5}};
    BattleWatcher nobody;
    // Optional, since the quest must be filled before a battle can be made from it. Declared last,
    // so it is destroyed before the random source and the watcher that it was given.
    std::optional<Battle> battle;

    explicit Fight(const std::vector<std::shared_ptr<QuestUnitData>>& party,
                   const std::vector<std::shared_ptr<QuestUnitData>>& enemies,
                   const BattleRules& rules = BattleRules::QUEST) {
        battles::place(*quest, party);
        battles::place(*quest->battleDataList.emplace_back(std::make_shared<QuestBattleData>()), enemies);
        battle.emplace(BattleStart{quest}, rules, random, nobody);
        startWave(*battle);
    }
    // Counts the party first, then the enemies, then a friend who joins: with four against one,
    // the enemy is 4 and the friend 5.
    UnitState& at(std::size_t index) { return *battle->units[index]; }
    UnitState& player() { return at(0); }
    UnitState& enemy() { return *BattleUnitUtil::getEnemySideUnits(*battle).front(); }
};

// On one enemy of any attribute, unless the row says otherwise.
inline std::shared_ptr<MActiveSkillModelData> skill(MActiveSkillModelData row) {
    // 0 means "not given" in these three fields, so a test cannot ask for a row that really holds
    // 0 there.
    if (row.skill_motion_type == 0) row.skill_motion_type = MotionType::MAGICAL;
    if (row.target == 0) row.target = TargetType::ENEMY;
    if (row.target_attribute == 0) row.target_attribute = Attribute::ALL;
    return std::make_shared<MActiveSkillModelData>(std::move(row));
}
