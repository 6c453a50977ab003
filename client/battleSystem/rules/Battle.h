// A battle as plain state, and its course. It needs no display, clock or store: all that it uses is handed in. The
// picture of the battle takes the same steps as a test, only later:
//
//     startWave(battle);
//     UnitState& unit = nextActor(battle);
//     statusStep(battle, unit);
//     if (AdditionalEffectUtil::judgeCanAction(unit)) {
//         const Plan action = plan(battle, unit, choose(battle, unit));
//         judgeFlash(battle, action);
//         for (std::size_t i = 0; i < action.targets.size(); ++i) land(battle, action, i);
//         afterEffects(battle, action);
//     }
//     endTurn(battle, unit);
#pragma once

#include "client/battleSystem/rules/BattleRules.h"
#include "client/battleSystem/rules/BattleWatcher.h"
#include "client/battleSystem/rules/Random.h"
#include "client/battleSystem/rules/UnitState.h"

// What a battle page is opened with. An interrupted quest goes on at its wave.
struct BattleStart {
    std::shared_ptr<QuestData> quest;
    int wave = 0, retryCount = 0, friendPosition = 0;
};

struct Battle {
    Battle(const BattleStart& start, const BattleRules& rules, Random& random, BattleWatcher& watcher);

    const std::shared_ptr<QuestData> quest;
    int wave, retryCount;
    int friendPosition;                            // where the friend joined; 0: not yet
    std::vector<std::unique_ptr<UnitState>> units; // in the order of their entry
    int enemySkillRate = 0;                        // percent; in a union attack the configuration says it
    const BattleRules& rules;
    Random& random;
    BattleWatcher& watcher;

    UnitState* actor = nullptr; // whose turn it is
    int turnCount = 0;          // turns that have ended since the wave started or was continued
    int openingTurns = 0;       // given by the rules
    bool firstStrikeDone = false;
};

struct Command {
    int skill = 0; // 0: the normal attack; 1 or 2: that skill
    UnitState* target = nullptr;
};

// The random results of an action, drawn before it is shown.
struct Plan {
    struct Target {
        UnitState* unit = nullptr;
        bool critical = false;
        int amount = 0; // of damage, or of hit points that return
    };
    UnitState* actor = nullptr;
    int motion = 0;              // MotionType
    int skill = 0;               // as in the command
    std::vector<Target> targets; // each with one blow
};

// Whom a command can be given against, or for.
struct Reach {
    enum Kind { WEAK = 1, NORMAL, STRONG, ALLY }; // the first three by the attributes
    UnitState* unit = nullptr;
    Kind kind = NORMAL;
    bool killer = false; // the actor's passive skill works on it
};

enum class FriendCall { None, StandsBy, Called }; // one that was called comes even when the party has fallen
enum class Next { Lost, Won, FriendJoins, Turn };

// A wave starts with these four; its picture takes its time between them.
void readyParty(Battle& battle);
void enterEnemies(Battle& battle);
void fillGauges(Battle& battle);
void playLeaderSkillEffects(Battle& battle, bool isPlayerSide = true);
void startWave(Battle& battle);

[[nodiscard]] Next whatComesNext(const Battle& battle, FriendCall call); // between two turns
[[nodiscard]] bool isWaveWon(const Battle& battle);
[[nodiscard]] bool isLastWave(const Battle& battle);

// The friend joins, then `playLeaderSkillEffects`; its entry attack is its own turn.
[[nodiscard]] int placeForFriend(const Battle& battle); // the lowest at which nobody stands
UnitState& joinFriend(Battle& battle);
Command entryCommand(const Battle& battle);

[[nodiscard]] UnitState& nextActor(Battle& battle);
std::optional<int> statusStep(Battle& battle, UnitState& unit); // the damage of its poison, if it is poisoned
[[nodiscard]] Command choose(Battle& battle, UnitState& unit);  // automatically
// For the player's choice, by the skill's number or 0. Nobody, while the skill rests or the unit is silenced.
[[nodiscard]] std::vector<Reach> reachOf(const Battle& battle, UnitState& unit, int skill);
[[nodiscard]] Command playerCommand(Battle& battle, int skill, UnitState& target); // an enemy is remembered
[[nodiscard]] Plan plan(Battle& battle, UnitState& unit, Command command);         // the skill's rest begins
bool judgeFlash(Battle& battle, const Plan& plan); // when the charge ends: whether the skill has risen by this use
void land(Battle& battle, const Plan& plan, std::size_t target);
void afterEffects(Battle& battle, const Plan& plan);
void endTurn(Battle& battle, UnitState& unit);

int healBetweenWaves(UnitState& unit); // what it gets when another wave follows
void endWave(Battle& battle);          // the enemies leave, the next wave is the current one
void continueWave(Battle& battle);     // after a defeat the party stands up again
