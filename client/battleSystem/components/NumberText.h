// The hit points that a unit has lost or won: grows over its body, fades and is gone, in the time of the figures.
#pragma once

#include "client/battleSystem/action/ActionBase.h"
#include "client/ui/widgets/wrappers.h"
#include "stage/skeletal/SkeletalClock.h"

class BattleUnit;

class NumberText final : public SpriteWrapper, public stage::Advancing {
public:
    static void show(BattleContext& context, const BattleUnit& target, int number, NumberKind kind);

    NumberText(int number, NumberKind kind); // its place is the middle of the body
    void advance(double seconds) override;

private:
    const double _expandScale; // by how much it grows
    std::shared_ptr<TextFieldWrapper> _damageTextField;
    bool _isFading = false;
    double _processPassedTime = 0;
};
