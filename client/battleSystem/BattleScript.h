// The moments at which a battle can take another way. As it stands it is the ordinary battle; a scripted one derives
// from it. A hook that gets a function holds the battle until it calls that, at once or later. The script is disposed
// with the battle, so what it starts hangs on its own life.
#pragma once

#include "client/battleSystem/action/ActionBase.h"
#include "client/battleSystem/rules/Battle.h"

class BattleScript : public stage::Disposable {
public:
    using GoOn = std::function<void()>;

    explicit BattleScript(BattleContext& context) : _context(context) {}

    // --- The actions; whoever asks for one starts it ---
    [[nodiscard]] virtual ActionPtr makeOpening(GoOn completed);
    [[nodiscard]] virtual ActionPtr makeWaveStart(GoOn completed);
    [[nodiscard]] virtual ActionPtr makeFriendEntry(GoOn completed); // by its end the friend is the battle's actor
    // When it completes, the page that follows a clear opens. One that leads elsewhere never does.
    [[nodiscard]] virtual ActionPtr makeQuestEnd(bool isClear, GoOn completed);

    // --- Between the steps ---
    virtual void beforeFirstTurn(GoOn goOn) { goOn(); } // of a wave; not after a continue
    virtual void afterStatusStep(UnitState& /*unit*/, GoOn goOn) { goOn(); }
    virtual void afterTurn(UnitState& /*unit*/, GoOn goOn) { goOn(); } // `turnCount` has counted it already
    virtual void afterDefeat(GoOn fightOn, GoOn giveUp);               // the banner has played; asks the player
    [[nodiscard]] virtual FriendCall friendCall();                     // asked between turns; as the HUD says

    // --- The player's input; commands are 0 for the attack, else the skill's number ---
    // The input opens, and says whose frame and description it shows first. Its first marks are always the attack's.
    virtual int inputOpens(UnitState& /*unit*/) { return 0; }
    [[nodiscard]] virtual bool acceptsButton(int /*command*/) { return true; }
    virtual void buttonTaken(int /*command*/) {} // its marks and description stand
    [[nodiscard]] virtual bool acceptsMark(const UnitState& /*target*/) { return true; }
    virtual void markTaken() {}

    // A breath's "dmg" has landed on all. The action ends only after `goOn`.
    virtual void afterBreath(const Plan& /*plan*/, GoOn goOn) { goOn(); }

protected:
    BattleContext& _context;
};
