// The hit points that a unit has lost or won: grows over its body, fades and is gone, in the time of the figures.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

class BattleUnit;

class NumberText final {
public:
    static void show(BattleContext& context, const BattleUnit& target, int number, NumberKind kind);
};
