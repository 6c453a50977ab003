// The spark of one blow, whose look tells how strong the blow was. It removes itself.
#pragma once

class BattleContext;
class BattleUnit;

class HitEffectAnimation final {
public:
    enum class Strength { Weak = 1, Neutral, Strong, Critical };

    static void show(BattleContext& context, const BattleUnit& target, Strength strength);
    HitEffectAnimation() = delete;
};
