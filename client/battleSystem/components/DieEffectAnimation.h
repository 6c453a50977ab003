// The burst and the sound of a unit's death. It removes itself.
#pragma once

class BattleContext;
class BattleUnit;

class DieEffectAnimation final {
public:
    static void show(BattleContext& context, const BattleUnit& target);
    DieEffectAnimation() = delete;
};
