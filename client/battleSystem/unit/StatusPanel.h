// What stands over a unit's head: its attribute, hit points and states, and which of the next turns are its own.
#pragma once

#include "client/battleSystem/data/QuestData.h"
#include "client/ui/widgets/wrappers.h"

#include <optional>

// The badge of one state, with the turns that are left.
class StatusIcon final : public SpriteWrapper {
public:
    static constexpr int ABNORMAL_STATUS = 1, STATUS_CHANGE = 2;

    StatusIcon(int type, int detailType, int duration);
};

class StatusPanel final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 128; // at the outermost place it just fits the narrowest screen

    StatusPanel();
    void setAttribute(int attribute);
    void setHitPoint(int hitPoint, int maxHitPoint);
    void setStatusIcon(const std::optional<AdditionalEffectData>& abnormalStatus,
                       const std::vector<AdditionalEffectData>& statusChanges);
    void removeStatusIcons() { _statusIcons->removeChildren(0, -1, true); }
    // Index 0 is the turn that runs now; a unit may have several. The mark says that it can use a skill then.
    void setTurnIcon(const std::shared_ptr<ImageWrapper>& icon, int index, bool canSkillAttack);
    void removeTurnIcons() { _turnIcons->removeChildren(0, -1, true); }

private:
    std::shared_ptr<ImageWrapper> _attribute, _hitPointBar;
    std::shared_ptr<SpriteWrapper> _statusIcons, _turnIcons;
};
