/*
 * Lays out a unit's commands in fixed slots and finds the one under a touch. Layout and hit test
 * both take their place from slotOf, so they stay in agreement when the sizes change.
 */
#include "client/battleSystem/menu/ActiveSkillPanel.h"

#include "client/battleSystem/rules/UnitState.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr int SLOTS = 3;
constexpr double SKILL_BUTTON_MARGIN = 5, SKILL_ICON_SIZE = 96;

// Command 2 starts at 2 * (96 + 5) = 202. The 5 points between two slots belong to neither.
stage::Rect slotOf(int command) {
    return {command * (SKILL_ICON_SIZE + SKILL_BUTTON_MARGIN), 0, SKILL_ICON_SIZE, SKILL_ICON_SIZE};
}

} // namespace

ActiveSkillPanel::ActiveSkillPanel(BattleContext& context, const UnitState& unit) {
    setTouchable(true);
    // The empty plates go in by a loop of their own, so that they lie beneath all the buttons.
    for (int command = 0; command < SLOTS; ++command) {
        const auto empty = addChild(commonImage("iconSkill_force_empty"));
        empty->setScale(0.8);
        empty->setX(slotOf(command).x);
    }
    for (int command = 0; command < SLOTS; ++command) {
        // A missing skill leaves a hole in the slots but not in the list, so a button's index need
        // not be its command.
        if (command != 0 && !unit.activeSkill(command)) continue;
        _activeSkillButtons.push_back(addChild(stage::make<ActiveSkillButton>(context, unit, command)));
        _activeSkillButtons.back()->setX(slotOf(command).x);
    }
}

void ActiveSkillPanel::setActiveSkillButtonsVisible(bool value) {
    for (const auto& button : _activeSkillButtons) button->setVisible(value);
}

void ActiveSkillPanel::setActivceSkillFrame(int command) {
    // A command that no button has takes the glow from all of them.
    for (const auto& button : _activeSkillButtons)
        button->command == command ? button->showActiveFrame() : button->removeActiveFrame();
}

// By the slot, since the glow of the chosen button reaches into its neighbour.
ActiveSkillButton* ActiveSkillPanel::getSelectedActiveSkillButton(stage::Point touchPoint) const {
    for (const auto& button : _activeSkillButtons)
        if (slotOf(button->command).contains(touchPoint)) return button.get();
    return nullptr;
}
