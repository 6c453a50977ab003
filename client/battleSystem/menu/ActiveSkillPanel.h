// The three slots of a unit's turn: its normal attack and its two skills.
#pragma once

#include "client/battleSystem/menu/ActiveSkillButton.h"

class ActiveSkillPanel final : public SpriteWrapper {
public:
    ActiveSkillPanel(BattleContext& context, const UnitState& unit);

    using Buttons = std::vector<std::shared_ptr<ActiveSkillButton>>;
    [[nodiscard]] const Buttons& activeSkillButtons() const { return _activeSkillButtons; }
    void setActiveSkillButtonsVisible(bool value); // the empty slots stay
    void setActivceSkillFrame(int command);        // on this one alone
    [[nodiscard]] ActiveSkillButton* getSelectedActiveSkillButton(stage::Point touchPoint) const; // or none

private:
    Buttons _activeSkillButtons;
};
