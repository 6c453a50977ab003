/*
 * Fills in the four sets of rules that the battle code reads, and holds the damage functions they
 * point to. Quests and unions share the ordinary calculation; each tutorial battle has a function
 * of its own that mostly derives the damage from the target's hit points. A set names just what
 * differs from the defaults in the header, so a changed default reaches those that do not name it.
 */
#include "client/battleSystem/rules/BattleRules.h"

#include "client/battleSystem/rules/Battle.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/rules/DamageCalculationUtil.h"
#include "client/battleSystem/rules/constants.h"

#include <algorithm>
#include <array>

namespace {

int ordinaryDamage(Battle& battle, const Blow& blow) {
    return DamageCalculationUtil::calculateDamage(battle, blow.attacker, blow.target, blow.critical, blow.skill);
}

// The two battles of the tutorial take the same course for everybody, so their blows do not ask how strong anybody is.
constexpr std::array OPENERS = {21, 24, 27}; // one of them is the new player's own
constexpr std::array BEASTS = {44, 121, 123, 125};
constexpr int GIANT = 120, FOAL = 44;

int masterOf(const UnitState& unit) {
    return unit.questUnitData.masterUnitData.mst_unit_id;
}

// The last line serves the remaining skills and the normal attacks after turn 0. A fifth of what
// is left never fells anybody: 1000 loses 200, then 800 loses 160.
int firstTutorialDamage(Battle& battle, const Blow& blow) {
    const int hitPoint = blow.target.hitPoint();
    const bool isBeast = std::ranges::find(BEASTS, masterOf(blow.target)) != BEASTS.end();
    const auto some = [&] { return battle.random.whole(200, 249); };
    if (blow.skill) {
        if (blow.motion == MotionType::BREATH) return ordinaryDamage(battle, blow);
        if (blow.motion == MotionType::RANGED || (blow.motion == MotionType::MELEE && isBeast)) return hitPoint;
    } else if (battle.turnCount == 0) {
        return isBeast || blow.motion == MotionType::MELEE ? hitPoint / 3 : some();
    }
    return isBeast ? some() : hitPoint / 5;
}

// The order of the tests matters: breath takes all even from the giant, magic is calculated, and
// other blows cost the giant 1. Of 1000 hit points melee takes 500, then 250 and 250, so the third
// blow fells.
int secondTutorialDamage(Battle& battle, const Blow& blow) {
    const int hitPoint = blow.target.hitPoint(), most = blow.target.maxHitPoint();
    if (blow.motion == MotionType::BREATH) return hitPoint;
    if (blow.motion == MotionType::MAGICAL) return ordinaryDamage(battle, blow);
    if (masterOf(blow.target) == GIANT) return 1;
    if (blow.skill || blow.motion == MotionType::MELEE) return hitPoint == most ? most / 2 : most / 4;
    // Shots leave the last of the party standing.
    if (BattleUnitUtil::getPlayerSideSurviveUnits(battle).size() > 1) return hitPoint;
    // The last one standing goes from 1000 to 500, 250 and then 10. The tolerance of 1 is for odd
    // maxima: 1001 loses 500, and the 501 left still count as half.
    return hitPoint == most || std::abs(hitPoint - most / 2.0) <= 1 ? hitPoint / 2 : hitPoint - 10;
}

} // namespace

const BattleRules BattleRules::QUEST{.damage = ordinaryDamage};
const BattleRules BattleRules::UNION_ATTACK{.damage = ordinaryDamage, .unionAttack = true};
// The span in openingUnits only refers to OPENERS, which therefore must live as long as these
// rules.
const BattleRules BattleRules::TUTORIAL_1{.damage = firstTutorialDamage,
                                          .leaderSkills = false,
                                          .gaugesBySpeed = false,
                                          .enemySkillsReady = true,
                                          .skillsHeldBack = false,
                                          .skillsRise = false,
                                          .friendCritical = BattleCommonConstant::DEFAULT_CRITICAL_RATIO,
                                          .friendEntersBySkill = true,
                                          .ownTurnSpared = false,
                                          .openingUnits = OPENERS};
// With automaticSkills off, getAutoSelectActiveCommand returns before it asks skillsHeldBack, so
// that default does nothing there.
const BattleRules BattleRules::TUTORIAL_2{.damage = secondTutorialDamage,
                                          .leaderSkills = false,
                                          .gaugesBySpeed = false,
                                          .enemySkillsReady = true,
                                          .automaticSkills = false,
                                          .weakestPreferred = false,
                                          .skillsRise = false,
                                          .friendCritical = BattleCommonConstant::DEFAULT_CRITICAL_RATIO,
                                          .friendEntersBySkill = true,
                                          .friendBreathes = true,
                                          .breathFinishes = true,
                                          .ownTurnSpared = false,
                                          .firstStriker = GIANT,
                                          .firstStruck = FOAL};
