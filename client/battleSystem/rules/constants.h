// The codes of the battle, as master rows and stored quests hold them.
#pragma once

#include "stage/base/geometry.h"

struct Attribute {
    static constexpr int NONE = 0, FIRE = 1, PLANT = 2, WATER = 3, LIGHT = 4, DARK = 5;
    static constexpr int ALL = 6; // only of targets
    Attribute() = delete;
};

struct ActiveSkillType {
    static constexpr int DAMAGE = 1, HEAL = 2, REVIVE = 3, ATTACK_UP = 4, DEFENSE_UP = 5, SPEED_UP = 6, CRITICAL_UP = 7,
                         INVICIBLE = 8;
    [[nodiscard]] static constexpr int getAutoSelectPriority(int type) {
        return type == REVIVE ? 2 : type == HEAL ? 1 : 0;
    }
    ActiveSkillType() = delete;
};

// How a blow is dealt: the `normal_attack_type` of units, the `skill_motion_type` of skills.
struct MotionType {
    static constexpr int MELEE = 1, RANGED = 2, MAGICAL = 3, BREATH = 4;
    MotionType() = delete;
};

struct TargetType {
    static constexpr int ME = 1, PLAYER = 2, PLAYER_ALL = 3, ENEMY = 4, ENEMY_ALL = 5, ALL = 6;
    TargetType() = delete;
};

// A unit has one of them at most; the higher code is the stronger.
struct AbnormalStatusType {
    static constexpr int POISON = 1, SILENCE = 2, STUN = 3, PETRIFIED = 4, INVINCIBLE = 5;
    AbnormalStatusType() = delete;
};

struct StatusChangeType {
    static constexpr int ATTACK_UP = 1, ATTACK_DOWN = 2, DEFENSE_UP = 3, DEFENSE_DOWN = 4, SPEED_UP = 5, SPEED_DOWN = 6,
                         CRITICAL_UP = 7;
    StatusChangeType() = delete;
};

struct AdditionalEffectType {
    static constexpr int NONE = 0, POISON = 1, SILENCE = 2, STUN = 3, PETRIFIED = 4, ATTACK_DOWN = 5, DEFENSE_DOWN = 6,
                         SPEED_DOWN = 7, CURE = 8, INVINCIBLE = 9;
    AdditionalEffectType() = delete;
};

struct LeaderSkillType {
    static constexpr int ATTACK_UP = 1, DEFENSE_UP = 2, SPEED_UP = 3;
    static constexpr int FIRE_GUARD = 4, DARK_GUARD = 8, GUARD = 9; // against one attribute each, and against all
    static constexpr int CRITICAL_UP = 10, HEAL_UP = 11, SKILL_UP = 12, INVINCIBLE = 13;
    static constexpr int NO_STUN = 14, NO_PETRIFACTION = 15, NO_SILENCE = 16, NO_POISON = 17;
    static constexpr int GOLD_UP = 18, ITEMDROP_UP = 19; // the server's business
    LeaderSkillType() = delete;
};

struct PassiveSkillType {
    static constexpr int TYPE_KILLER = 1;
    PassiveSkillType() = delete;
};

// Where units stand: x from the middle of the screen, the player's to the left and the enemies to the right.
struct UnitPosition {
    static constexpr stage::Point UNIT_POSITION_1{128, 400}, UNIT_POSITION_2{320, 400}, UNIT_POSITION_3{224, 512},
        UNIT_POSITION_4{416, 512}, UNIT_POSITION_CENTER{224, 456};
    UnitPosition() = delete;
};

struct BattleCommonConstant {
    static constexpr int DEFAULT_CRITICAL_RATIO = 10; // percent
    BattleCommonConstant() = delete;
};
