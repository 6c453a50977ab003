/*
 * Builds one command's button from the unit as it is at that moment. Status and cool time are read
 * in the constructor and not refreshed here, so a changed unit needs a new button. The children
 * are stacked as icon, shade, frame and number; later only the glow comes and goes.
 */
#include "client/battleSystem/menu/ActiveSkillButton.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/menu/ProgressQuad.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

namespace {

constexpr double ICON_INSET = 6;
constexpr stage::Point TURNS_PLACE{ProgressQuad::SIZE - 10, ProgressQuad::SIZE - 15};

// How much of its rest a skill has behind it. Silence covers it whole.
double coolTimeRatio(const UnitState& unit, int skill) {
    // Silence is asked first, so even a skill with no turns left gets the full shade. The number
    // and the sound do not depend on it.
    if (unit.hasAbnormalStatus(AbnormalStatusType::SILENCE)) return 0;
    const int turnsLeft = unit.activeSkillCoolTime(skill), coolTime = unit.activeSkill(skill)->cool_time;
    if (turnsLeft <= 0) return 1;
    // With 2 turns left of 5 the ratio is 0.6. A cool time of 0 with turns still left gives 0 and
    // avoids the division.
    return coolTime > 0 ? 1 - static_cast<double>(turnsLeft) / coolTime : 0;
}

} // namespace

ActiveSkillButton::ActiveSkillButton(BattleContext& context, const UnitState& unit, int itsCommand)
    : command(itsCommand), _context(context) {
    setName("command " + std::to_string(command));
    setTouchable(true);
    setTouchGroup(true);

    // The skill is read without a check, so a command other than 0 must be one that the unit has.
    // ActiveSkillPanel leaves out the others.
    const int skillId = command == 0 ? 0 : unit.activeSkill(command)->mst_active_skill_id;
    const std::string picture = "iconSkill_force_" + TextUtil::fixDigit(skillId, 4);
    const auto icon =
        addChild(stage::make<ImageWrapper>(skillId > 0 ? context.assets->getTexture(picture) : commonTexture(picture)));
    icon->setScale(0.7);
    icon->setPosition(ICON_INSET, ICON_INSET);

    if (command != 0)
        addChild(stage::make<ProgressQuad>(coolTimeRatio(unit, command)))->setPosition(ICON_INSET, ICON_INSET);

    const auto frame = addChild(commonImage("force_skill_frame"));
    frame->setScale(0.8);
    frame->setTouchable(true);
    if (command != 0) tellTurnsLeft(unit.activeSkillCoolTime(command)); // on the frame, whose corner would hide them
}

void ActiveSkillButton::tellTurnsLeft(int turnsLeft) {
    // No turns left means ready: the sound is played and no number is added.
    if (turnsLeft == 0) {
        _context.assets->playSE("questSE_6");
        return;
    }
    addChild(TextFieldUtil::createWithMinchoOutlinedBitmapFont(std::to_string(turnsLeft),
                                                               {.size = TextFieldUtil::TEXT_SIZE_ML}))
        ->setPosition(TURNS_PLACE.x, TURNS_PLACE.y);
}

void ActiveSkillButton::showActiveFrame() {
    // A second call while the glow is there must not lay another over it.
    if (_activeSkillFrame) return;
    _activeSkillFrame = addChild(_context.buildAnimation("activeFrame", "activeFrameSkill"));
    _activeSkillFrame->setScale(0.82);
    _activeSkillFrame->setPosition(-1.2, -1.2);
    BattleContext::play(*_activeSkillFrame, "start");
}

void ActiveSkillButton::removeActiveFrame() {
    // The member is emptied along with the removal, so that showActiveFrame can build a new glow
    // afterwards.
    if (_activeSkillFrame) std::exchange(_activeSkillFrame, nullptr)->removeFromParent(true);
}
