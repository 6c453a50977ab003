// The ways in which a turn reaches its targets.
#pragma once

#include "client/battleSystem/action/UnitActionBase.h"

// Runs up to the target, strikes, and runs back. The labels of the strike land the plan.
class RunUpAction : public UnitActionBase {
public:
    using UnitActionBase::UnitActionBase;

protected:
    struct Motions {
        std::string stepF, attack, stepB;
    };
    [[nodiscard]] virtual Motions motions() const = 0;
    virtual void ran(stage::Point /*way*/, double /*part*/) {} // another part of the way out
    virtual void arrived() {}
    virtual void struck() {}
    virtual void returned() {}

private:
    enum class Step { StepF, Attack, StepB };

    void deliver() final;
    void advanceDelivery() final;
    [[nodiscard]] double stepTime(double speedScale) const;
    void standAt(double ratio); // of the way out

    Step _step = Step::StepF;
    stage::Point _startPoint, _targetPoint;
    double _previousRatio = 0;
    std::optional<std::size_t> _memoryPriority; // its own place in the drawing order, while it has the target's
};

// Stays where it is. At "fire" a bullet leaves its muzzle, and lands the plan in the middle of the target.
class ShootAction : public UnitActionBase {
public:
    using UnitActionBase::UnitActionBase;

protected:
    struct Shot {
        std::string attack; // the shooter's motion
        std::shared_ptr<SkeletalAnimation> bullet;
        std::string flying, bursting; // the bullet's motions
        bool awaitsBurst = false;     // else the turn may end before the bullet has burst to its end
    };
    [[nodiscard]] virtual Shot shot() = 0;
    virtual void fired() = 0;
    virtual void flew(stage::Point /*way*/, double /*part*/) {}
    virtual void bulletEnded() {}

    stage::Point _targetPoint;

private:
    enum class Step { Attack, BulletMoving, BulletHit, Bursting };

    void deliver() final;
    void advanceDelivery() final;
    void fire();

    Step _step = Step::Attack;
    Shot _shot;
    stage::Point _startPoint;
    double _previousRatio = 0;
};

// Casts, and the skill's shower falls on a place. The labels of the shower land the plan.
class ShowerAction : public UnitActionBase {
public:
    using UnitActionBase::UnitActionBase;

protected:
    [[nodiscard]] virtual stage::Point showerPlace() const; // the feet of the one target
    [[nodiscard]] stage::Point centerOfSide(bool playerSide) const;

private:
    void deliver() final;
    void advanceDelivery() final;
    void landed() final { rest(); }

    std::shared_ptr<SkeletalAnimation> _showerEffect;
};

// At "fire" the skill's breath leaves its muzzle, under a special animation. The labels of the breath land the plan.
class BreatheAction : public UnitActionBase {
public:
    using UnitActionBase::UnitActionBase;

private:
    enum class Step { Attack, Emit, Script };

    void deliver() final;
    void advanceDelivery() final;
    void landed() final;
    void emit();

    Step _step = Step::Attack;
    std::shared_ptr<SkeletalAnimation> _emitEffect;
    bool _scriptGoesOn = false;
};
