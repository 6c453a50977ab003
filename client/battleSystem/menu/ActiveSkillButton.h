// One command of a unit: its icon and, while a skill rests, the shade and the turns that are left.
#pragma once

#include "client/ui/widgets/wrappers.h"

class BattleContext;
class SkeletalAnimation;
class UnitState;

class ActiveSkillButton final : public SpriteWrapper {
public:
    ActiveSkillButton(BattleContext& context, const UnitState& unit, int itsCommand); // a skill that is ready sounds

    const int command; // 0: the normal attack; else the number of a skill that the unit has

    void showActiveFrame();
    void removeActiveFrame();

private:
    void tellTurnsLeft(int turnsLeft);

    BattleContext& _context;
    std::shared_ptr<SkeletalAnimation> _activeSkillFrame;
};
