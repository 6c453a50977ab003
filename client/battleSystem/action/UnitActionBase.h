// The picture of one unit's turn, by a plan that the rules have drawn. Every turn has one frame:
//
//     (a skill only: darken, invoke, charge, flash)   deliver   wait for rest   show all again
//
// A derived class delivers: it runs up, shoots, showers or breathes. On its way it may `graze` the targets; it lands
// the plan once, as a blow or as a help; then it says that it has `delivered`. Nothing that is missing holds a turn up.
#pragma once

#include "client/battleSystem/action/ActionBase.h"
#include "client/battleSystem/rules/Battle.h"

#include <string_view>

class BattleUnit;
class SkeletalAnimation;

class UnitActionBase : public ActionBase {
public:
    UnitActionBase(BattleContext& context, Plan plan, Callback completed);
    void advanceTime(double passedTime) final;

protected:
    static constexpr const char* MOTION_WAIT = "wait";

    struct Style {
        double zoom = 1.5, lift = 100; // on a skill's caster, so far above its feet
        enum class Background { AtInvoke, AfterCharge, ByDelivery } background = Background::ByDelivery;
        bool strikesAll = false;     // a critical hit has no spark of its own then: all show how the attributes match
        bool sparkOverDeath = false; // else under the burst of a target that falls
        bool showsHurt = true;       // else the blow ends with its spark
    };

    [[nodiscard]] virtual Style style() const { return {}; }
    virtual void deliver() = 0;
    virtual void advanceDelivery() = 0;
    void delivered();

    // --- Arriving at the targets. Both do nothing once the plan has landed. ---
    void graze();
    void landPlan();
    void landByLabels(const SkeletalAnimation& animation); // grazes at each "hit", and lands at "dmg"
    void landAtTheLatest();                                // when a motion is over that should have said "dmg"
    virtual void burst(const BattleUnit& target);          // what is heard and seen on each; a skill's explosion
    virtual void landed() {}
    void explodeAt(stage::Point place) const;

    // --- Motions ---
    void await(const SkeletalAnimation& animation, std::string_view motion); // plays it, and restarts the clock
    [[nodiscard]] bool isAwaitedOver() const; // also when it could not be played, or never ends
    void onLabel(const SkeletalAnimation& animation, std::function<void(const std::string&)> heard);
    [[nodiscard]] std::string skillMotion(const char* key) const; // the caster's, by a key of the motion data
    void rest() const;                                            // the acting unit goes back to "wait"

    // --- Pieces of the show ---
    std::shared_ptr<SkeletalAnimation> facing(std::shared_ptr<SkeletalAnimation> effect); // owned; turned for enemies
    void playSkillSE(const char* key) const;
    void startSkillBgAnimation();
    void endSkillBgAnimation();
    void showAll() const; // the living and the backgrounds

    [[nodiscard]] bool isPlayerSide() const { return _plan.actor->isPlayerSide; }
    [[nodiscard]] const MUnitClientDataModelData& look() const {
        return _plan.actor->questUnitData.masterUnitClientData;
    }
    [[nodiscard]] BattleUnit& targetUnit() const; // of an action on one

    const Plan _plan;
    BattleUnit& _currentUnit;
    const MActiveSkillModelData* const _activeSkillData; // none in a normal attack
    const MActiveSkillClientDataModelData _activeSkillClientData;

private:
    enum class Step { Invoke, Flash, Delivery, WaitFinish };

    void start() final;
    void startInvokeEffect();
    void endCharge();
    void startDelivery();
    [[nodiscard]] bool judgeShowCutInAnimation() const;
    [[nodiscard]] bool isBlow() const;
    [[nodiscard]] bool hasHurtVoice() const;
    void landBlow(std::size_t index);
    void landHelp(std::size_t index);
    void showHitEffect(const UnitState& target, bool critical) const;
    [[nodiscard]] bool isAtRest() const;
    [[nodiscard]] bool isOverdue() const;
    void finish();

    Step _step = Step::Invoke;
    bool _hasLanded = false;
    const SkeletalAnimation* _awaited = nullptr;
    std::vector<std::shared_ptr<SkeletalAnimation>> _invokeEffects; // behind and before the caster, and the charge
    std::shared_ptr<SkeletalAnimation> _flashAnimation, _skillBgAnimation;
};
