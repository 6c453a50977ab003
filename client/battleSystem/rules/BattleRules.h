// What differs between the battles of quests, of unions and of the tutorial. All else is the same code.
#pragma once

#include <span>

class UnitState;
struct Battle;
struct MActiveSkillModelData;

// A blow on one unit. The critical hit has been drawn already.
struct Blow {
    int motion = 0; // MotionType
    const UnitState& attacker;
    const UnitState& target;
    bool critical = false;
    const MActiveSkillModelData* skill = nullptr; // none: the normal attack
};

struct BattleRules {
    int (*damage)(Battle&, const Blow&);
    bool unionAttack = false;      // both sides have leader skills and corrected records
    bool leaderSkills = true;      // of the player's side
    bool gaugesBySpeed = true;     // when a wave starts; else all are empty
    bool enemySkillsReady = false; // when a wave starts
    bool automaticSkills = true;   // whoever acts without the player may use its skills,
    bool skillsHeldBack = true;    // unless it is silenced, and an enemy only as often as the quest says
    bool weakestPreferred = true;  // by half of the automatic attacks
    bool skillsRise = true;        // by their use, where the quest allows it
    int friendCritical = 100;      // percent, of the blow with which the friend enters
    bool friendEntersBySkill = false;
    bool friendBreathes = false; // its first skill, whatever the row says
    bool breathFinishes = false; // whoever it fells leaves in a scene of its own, and does not fade
    // An effect that a unit gives itself loses no turn at the end of that same turn. Without this it does, and starts
    // with one turn more.
    bool ownTurnSpared = true;
    std::span<const int> openingUnits;     // the first of these masters has the battle's first two turns
    int firstStriker = 0, firstStruck = 0; // masters: whom one attacks first

    static const BattleRules QUEST, UNION_ATTACK, TUTORIAL_1, TUTORIAL_2;
};
