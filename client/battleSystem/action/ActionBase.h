// Something that takes its time in a battle: a scene, or a unit's turn. Its owner makes it, holds it, starts it and
// then advances it every frame by the battle's time. It may complete at any moment from its start on.
//
//     void InitialAction::advanceTime(double passedTime) {
//         ActionBase::advanceTime(passedTime);
//         if (_step == Step::Moving && progress(DURATION) == 1) complete();
//     }
#pragma once

#include "stage/base/Retired.h"
#include "stage/display/DisplayObject.h"

#include <functional>
#include <memory>
#include <vector>

class ActionBase;
class BattleContext;
class SpriteWrapper;
class UnitState;
using ActionPtr = std::shared_ptr<ActionBase>; // made with stage::make

enum class NumberKind { Damage, Critical, Heal };

class ActionBase : public stage::Disposable, public std::enable_shared_from_this<ActionBase> {
public:
    using Callback = std::function<void()>;

    // Puts the action in its owner's place for one, and only then starts it: it may complete at once, and be replaced.
    static void run(ActionPtr& place, ActionPtr action);

    virtual void advanceTime(double passedTime) { _processPassedTime += passedTime; }
    void dispose() override; // with all that it owns and listens to; it will not complete any more

protected:
    ActionBase(BattleContext& context, Callback completeCallback); // constructors only store

    virtual void start() {}
    void complete(); // calls back, once, and then disposes

    // How much of a duration the present step has lasted, from 0 to 1. A duration of 0 is over at once.
    [[nodiscard]] double progress(double duration) const;

    // Taken off the stage and disposed with the action.
    template <class Display> std::shared_ptr<Display> own(std::shared_ptr<Display> display) {
        _owned.push_back(display);
        return display;
    }
    // Heard as long as the action and the other one live.
    template <class Event, class Function> stage::Listener listen(stage::DisplayObject& object, Function function) {
        const stage::Listener listener = object.on<Event>(std::move(function));
        _listeners.emplace_back(object.weak_from_this(), listener);
        return listener;
    }

    void addNumberText(const UnitState& target, int number, NumberKind kind) const;
    void dropItem(UnitState& target) const;             // lays down what it carried, once
    [[nodiscard]] SpriteWrapper& getUnitsLayer() const; // the ground, behind the units

    BattleContext& _context;
    double _processPassedTime = 0; // seconds; a timed step sets it back to 0

private:
    Callback _completeCallback;
    std::vector<std::shared_ptr<stage::DisplayObject>> _owned;
    std::vector<std::pair<std::weak_ptr<stage::DisplayObject>, stage::Listener>> _listeners;
};
