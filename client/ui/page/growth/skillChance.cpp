/*
 * Draws the chance of a skill level as a bar of two layers with a line of text, or as one plate
 * with words when no skill can rise. The base panel settles which skill the title names and leaves
 * it to the derived class to add one kind of contents or the other. Ratios are fractions of 1 when
 * the bar is built, whereas later updates come in percent. The bar exists only once the chance has
 * been added, so code that reaches for it must first know that a skill can rise.
 */
#include "client/ui/page/growth/skillChance.h"

#include "client/language/getString.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double FRAME_WIDTH = 148, LAYER_LENGTH = 99;

// A ratio outside 0 to 1 is cut to that range, and an empty layer is hidden.
std::shared_ptr<Scale3Image> layer(std::string_view texture, double ratio) {
    auto image = stage::make<Scale3Image>(Scale3Texture(commonTexture(texture), 2, 3),
                                          LAYER_LENGTH * std::clamp(ratio, 0.0, 1.0));
    image->setPosition(25, 8);
    image->setVisible(ratio > 0);
    return image;
}

// A plate that reaches from there to the panel's right edge.
void addPlate(SpriteWrapper& holder, const std::string& text, double left) {
    // From 138 the plate is 228 wide and its text 216, with the margin on either side.
    constexpr double RIGHT = 366, TOP = 28, HEIGHT = 32, MARGIN = 6;
    using ValueBase = CommonPanel<Scale9Image, "valueBase_9pts", 14, 14, 4, 4>;
    holder.addChild(stage::make<ValueBase>(RIGHT - left, HEIGHT))->setPosition(left, TOP);
    holder.addChild(brownLine(text, {left + MARGIN, TOP, RIGHT - left - 2 * MARGIN, HEIGHT}, TextFieldUtil::TEXT_SIZE_S,
                              stage::HAlign::Center));
}

} // namespace

SkillLevelProgressBar::SkillLevelProgressBar(double ratio, double addRatio) {
    addChild(stage::make<CommonPanel<Scale3Image, "unitLevelProgressBar_frame_3pts", 64, 8>>(FRAME_WIDTH));
    // Added first to lie beneath, and as long as both shares together, so that only the added part
    // shows: 0.3 with 0.2 added gives 49.5 points under 29.7. A sum above 1 stops at the full 99.
    addBar = addChild(layer("skillUpBonusBar_material", ratio + addRatio));
    bar = addChild(layer("skillUpBonusBar_carryOver", ratio));
}

void SkillLevelProgressBar::showPercent(double percent) {
    // 50 percent gives 49 points, since 49.5 is cut and not rounded.
    bar->setStretchedWidth(std::trunc(LAYER_LENGTH * std::clamp(percent, 0.0, 100.0) / 100));
    bar->setVisible(percent > 0);
}

void SkillLevelProgressBar::startDifferentRatioImageAlphaAnimation() {
    if (addBar->visible()) on(this, &SkillLevelProgressBar::pulse);
}

void SkillLevelProgressBar::pulse(stage::FrameEvent&) {
    _pulse.step(*addBar);
}

SkillChancePanelBase::SkillChancePanelBase(const TUserUnitModelData& unit, const MUnitModelData& master,
                                           stage::HAlign titleHAlign, const stage::TextShadow& titleDecoration)
    : _skillTitleTextField(addChild(
          coloredLine("", {6, -1, 356, 30}, TextFieldUtil::TEXT_SIZE_MS, titleHAlign, Color::BROWN, titleDecoration))) {
    const int next = UnitCalculationUtil::getNextLevelUpSkillNumber(unit, master);
    // Even if no skill can rise the title names one: the second if the unit has it, else the
    // first.
    const int last = master.def_active_skill_2 > 0 ? 2 : 1;
    showTitle(next != 0 ? next : last);
}

void SkillChancePanelBase::showTitle(int skillNumber) {
    _skillTitleTextField->setText(getString("フォーススキル{0}Lv.UP確率", skillNumber == 1 ? "１" : "２"));
}

std::shared_ptr<SpriteWrapper> SkillChancePanelBase::addChance(const std::string& text, double ratio, double addRatio) {
    // Put at the bottom, so that contents made later also lie beneath the title and whatever else
    // the panel already holds.
    auto contents = addChildAt(stage::make<SpriteWrapper>(), 0);
    progressBar = contents->addChild(stage::make<SkillLevelProgressBar>(ratio, addRatio));
    progressBar->setY(32);
    addPlate(*contents, text, 138);
    return contents;
}

std::shared_ptr<SpriteWrapper> SkillChancePanelBase::makeMaxLevelContents() {
    auto contents = addChildAt(stage::make<SpriteWrapper>(), 0);
    addPlate(*contents, getString("フォーススキルLv.は最大です"), 2);
    return contents;
}

SkillLevelProbabilitySetPanel::SkillLevelProbabilitySetPanel(const TUserUnitModelData& userUnitData,
                                                             const MUnitModelData& masterUnitData, int addValue,
                                                             stage::HAlign titleHAlign)
    : SkillChancePanelBase(userUnitData, masterUnitData, titleHAlign, TextFieldUtil::DECORATION_TYPE_GLOW_BROWN) {
    if (UnitCalculationUtil::getNextLevelUpSkillNumber(userUnitData, masterUnitData) == 0) {
        makeMaxLevelContents();
        return;
    }
    const int bonus = userUnitData.skill_level_up_bonus_rate;
    // A negative `addValue` leaves the materials out of the text. As -1 it makes the lower layer a
    // little shorter than the bar above, which covers it; 0 is still written but does not pulse.
    addChance(getString("ボーナス{0}%", bonus) + (addValue >= 0 ? getString("＋素材{0}%", addValue) : ""),
              bonus / 100.0, addValue / 100.0);
    if (addValue > 0) progressBar->startDifferentRatioImageAlphaAnimation();
}
