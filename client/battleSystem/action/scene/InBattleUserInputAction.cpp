/*
 * Lets the player pick a command and a target for one unit. advanceTime sets the scene over two
 * frames, first the circle, then the panel, marks and description. After that touches drive it:
 * one on a button changes the command, one on a mark ends the choice. The result waits in _chosen,
 * which the completion callback hands on, so it has to be filled before complete(). If the
 * automatic battle is on, the action completes from advanceTime with no choice made.
 */
#include "client/battleSystem/action/scene/InBattleUserInputAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/components/TargetMarkAnimation.h"
#include "client/battleSystem/menu/ActiveSkillPanel.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/menu/DescriptionPanel.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"

#include <algorithm>

namespace {

constexpr double STAGE_HEIGHT = 640;
// Taken off the stage's width and height, so the panel keeps its distance from the corner whatever
// the width: its y is 640 - 102 = 538.
constexpr stage::Point PANEL_FROM_CORNER{310, 102}; // the bottom right one
constexpr double DESCRIPTION_MARGIN = 14;           // below it
constexpr double FALLEN_ALPHA = 0.5;

// The status panel stays hidden either way. Hiding also puts the alpha back to 1, so that the
// figure is not left half transparent for its next appearance.
void showFallen(BattleUnit& unit, bool value) {
    unit.setVisible(value);
    unit.setStatusPanelVisible(false);
    if (unit.armature()) unit.armature()->setAlpha(value ? FALLEN_ALPHA : 1);
}

} // namespace

InBattleUserInputAction::InBattleUserInputAction(BattleContext& context, UnitState& unit, Chosen chosen)
    : ActionBase(context, [this, tell = std::move(chosen)] { tell(_chosen); }), _currentUnit(unit) {}

void InBattleUserInputAction::advanceTime(double) {
    // Asked before the step, so the automatic battle can take over in any frame, even before the
    // panel exists.
    if (_context.menu->autoBattleState()) {
        hideFallen();
        deleteTargettingMark();
        complete();
    } else if (_step == Step::ChangeActiveUnit) {
        _step = Step::CreateSkillPanel;
        setActiveCircle();
    } else if (_step == Step::CreateSkillPanel) {
        _step = Step::Waiting;
        createActiveSkillPanel();
    }
}

void InBattleUserInputAction::setActiveCircle() {
    const BattleUnit& unit = _context.pictureOf(_currentUnit);
    _activeCircle = getUnitsLayer().addChild(_context.buildAnimation("activeCircle", "activeCircle"));
    _activeCircle->setPosition(unit.bodyCenterX(), unit.y());
    BattleContext::play(*_activeCircle, "start");
}

// It fades under the unit's action, and goes with its layer if the battle ends first.
void InBattleUserInputAction::removeActiveCircle() {
    // Emptied first, so a second call finds nothing to do.
    const auto circle = std::exchange(_activeCircle, nullptr);
    if (!circle) return;
    // If the closing motion cannot play, no MotionComplete is to be waited for, and the circle
    // goes at once.
    if (!BattleContext::play(*circle, "end")) return circle->removeFromParent(true);
    // The listener sits on the circle's own armature; a shared pointer in it could keep the circle
    // alive through itself.
    circle->armature()->on<stage::MotionComplete>([ended = circle.get()] { ended->removeFromParent(true); });
}

void InBattleUserInputAction::createActiveSkillPanel() {
    BattlePageUIMenu& menu = *_context.menu;
    _activeSkillPanel = own(menu.addChild(stage::make<ActiveSkillPanel>(_context, _currentUnit)));
    _activeSkillPanel->setPosition(_context.width - PANEL_FROM_CORNER.x, STAGE_HEIGHT - PANEL_FROM_CORNER.y);
    // Listens on the menu's root; touchPanel converts the point to the panel's coordinates and
    // finds out whether a button was hit.
    listen<stage::TouchEvent>(menu.root(), [this](const stage::TouchEvent& event) { touchPanel(event.touch); });

    _context.targettingMark.clear(); // those of the last turn see to their own end
    showTargettingMark();

    _descriptionPanel = own(menu.addChild(stage::make<DescriptionPanel>()));
    _descriptionPanel->setPosition(_context.center.x - _descriptionPanel->width() / 2,
                                   STAGE_HEIGHT - _descriptionPanel->height() - DESCRIPTION_MARGIN);
    menu.setUIPartsVisible(true);
    // The script may name a command to present first; if the unit lacks that skill, the normal
    // attack, 0, is described. Only text and frame follow it: _selectedCommand stays 0 until a
    // button is touched.
    const int first = _context.script->inputOpens(_currentUnit);
    showDescriptionPanel(first != 0 && _currentUnit.activeSkill(first) ? first : 0);
}

// Command 0 takes its text from the unit's client row. For another command the unit must have the
// skill, since its name is read directly.
void InBattleUserInputAction::showDescriptionPanel(int command) {
    _activeSkillPanel->setActivceSkillFrame(command);
    if (command == 0) {
        const auto& row = _currentUnit.questUnitData.masterUnitClientData;
        _descriptionPanel->showText(row.normal_attack_name, row.normal_attack_description);
    } else {
        const auto& skill = _currentUnit.activeSkill(command);
        _descriptionPanel->showText(skill->name, skill->description, {}, skill);
    }
}

void InBattleUserInputAction::showTargettingMark() {
    for (const Reach& reach : reachOf(_context.battle, _currentUnit, _selectedCommand)) {
        if (!reach.unit->isAlive()) showFallen(_context.pictureOf(*reach.unit), true);
        std::optional<double> killerFactor;
        // The factor is passed only where the killer applies and the manner draws its circles;
        // reach.killer has to imply that the unit has a killer.
        if (reach.killer && _context.manner.killerCircles) killerFactor = _currentUnit.killer->factor;
        const auto mark = std::make_shared<TargetMarkAnimation>(_context, reach, killerFactor);
        listen<stage::TouchEvent>(mark->touchArea(),
                                  [this](const stage::TouchEvent& event) { touchMark(event.touch); });
        _context.targettingMark.push_back(mark);
    }
}

void InBattleUserInputAction::deleteTargettingMark() {
    for (const auto& mark : std::exchange(_context.targettingMark, {})) mark->dispose();
}

void InBattleUserInputAction::hideFallen() const {
    for (const UnitState* const unit : BattleUnitUtil::getDeadUnits(_context.battle, 1))
        showFallen(_context.pictureOf(*unit), false);
}

void InBattleUserInputAction::touchPanel(const stage::Touch& touch) {
    if (touch.phase != stage::Phase::Began) return;
    const ActiveSkillButton* const button =
        _activeSkillPanel->getSelectedActiveSkillButton(touch.in(*_activeSkillPanel));
    if (!button || !_context.script->acceptsButton(button->command)) return;
    // The command goes first, as the marks are built from it. hideFallen comes before them because
    // showTargettingMark shows again the fallen that the new command reaches. The script hears of
    // the button last, with the new marks and text in place.
    _selectedCommand = button->command;
    if (_context.manner.fallenHideWithCommand) hideFallen();
    deleteTargettingMark();
    showTargettingMark();
    showDescriptionPanel(_selectedCommand);
    _context.script->buttonTaken(_selectedCommand);
}

void InBattleUserInputAction::touchMark(const stage::Touch& touch) {
    if (touch.phase != stage::Phase::Began) return;
    const stage::Point point = touch.in(*_context.menu);
    const auto surenessOf = [&](const auto& mark) {
        return _context.script->acceptsMark(mark->unit()) ? mark->sureness(point) : 0;
    };
    // Touch areas may overlap, so all marks are compared, not just the one that reported the
    // touch. With surenesses 2 and 5 and a refused mark at 9, the values are 2, 5 and 0, and the
    // second wins; among equals the first in the list does.
    const auto meant = std::ranges::max_element(_context.targettingMark, {}, surenessOf);
    if (surenessOf(*meant) == 0) return;
    UnitState& target = (*meant)->unit();
    _context.script->markTaken();
    hideFallen();
    // The marks are not disposed here: they stay in the shared list and play out, until the next
    // input clears it.
    for (const auto& mark : _context.targettingMark) &mark->unit() == &target ? mark->selected() : mark->hide();
    _chosen = Command{_selectedCommand, &target};
    complete();
}

void InBattleUserInputAction::dispose() {
    // The circle was not handed to own(), so it is sent off here.
    removeActiveCircle();
    ActionBase::dispose();
}
