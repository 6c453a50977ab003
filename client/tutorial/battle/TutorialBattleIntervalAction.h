// The start of each battle's only wave: an approach, the party walks in, the enemies stand ready, a short rest.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class BattleUnit;
class TutorialBattleScript;

inline constexpr const char* BOSS_EFFECTS = "bossEffect"; // the pack of the giant's coming and going

class TutorialBattleIntervalActionBase : public ActionBase {
public:
    void advanceTime(double passedTime) override;

protected:
    using ActionBase::ActionBase;

    virtual void placeEnemy(BattleUnit& enemy) = 0;
    [[nodiscard]] virtual bool approach() = 0; // every frame, until it says that the party may come
    virtual void partyStands() { showAllAndRest(); }
    void showAllAndRest();

private:
    enum class Step { Approach, PlayerUnitsEntry, EnemyEntry, Waiting };

    void start() override;
    void enter(Step step);
    void walkIn();

    Step _step = Step::Approach;
    double _walk = 0; // points, the same for all of the party
};

// The strays slide in with the landscape.
class TutorialBattleIntervalAction final : public TutorialBattleIntervalActionBase {
public:
    TutorialBattleIntervalAction(BattleContext& context, Callback completed)
        : TutorialBattleIntervalActionBase(context, std::move(completed)) {}

private:
    void placeEnemy(BattleUnit& enemy) override;
    bool approach() override;

    double _progress = 0; // at the last frame
};

// The landscape passes as long as the script talks. The giant comes last, by the clock and the events of its motions.
class TutorialBattleIntervalAction2 final : public TutorialBattleIntervalActionBase {
public:
    TutorialBattleIntervalAction2(BattleContext& context, TutorialBattleScript& script, Callback completed)
        : TutorialBattleIntervalActionBase(context, std::move(completed)), _script(script) {}

private:
    void placeEnemy(BattleUnit& enemy) override;
    bool approach() override;
    void partyStands() override;
    void after(double milliseconds, Callback call) const;
    void summon();
    void rear();
    void roar();

    TutorialBattleScript& _script;
    BattleUnit* _giant = nullptr;
    bool _hasRoared = false;
};
