// Hears of every change in a battle just after it has happened. The picture of the battle is one; a test needs none.
#pragma once

#include <string>

class UnitState;

struct BattleWatcher {
    virtual ~BattleWatcher() = default;
    virtual void hitPointChanged(const UnitState&) {}
    virtual void fell(const UnitState&) {} // by a blow or poison
    virtual void stoodUp(const UnitState&) {}
    virtual void abnormalStateChanged(const UnitState&) {} // it began, was replaced or has ended
    virtual void abnormalStateActs(const UnitState&) {}
    virtual void statusIconsChanged(const UnitState&) {}
    virtual void targettingHistoryChanged(const UnitState&) {}
    virtual void additionalEffectStruck(const UnitState&, int /*AdditionalEffectType*/) {} // those that show only once
    virtual void oddData(const std::string& /*what*/) {}                                   // worth an entry in the log
};
