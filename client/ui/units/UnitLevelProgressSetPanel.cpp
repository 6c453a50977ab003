/*
 * Shows a unit's progress within its level as a two-layer bar, with the missing experience written
 * above. The set panel turns experience totals into percentages through levelRatio, and the bar
 * clamps them and converts them into widths. When experience is added, the lower layer pulses each
 * frame and an event carries its alpha to whatever should follow.
 */
#include "client/ui/units/UnitLevelProgressSetPanel.h"

#include "client/database/model/units.h"
#include "client/language/getString.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr int FULL = 100; // percent
// With these the frame is 368 + 11 = 379 wide and a full layer 379 - 50 + 1 = 330.
constexpr int BAR_WIDTH = 368, FRAME_SURPLUS = 11, BAR_FRAME_FIRST_IMAGE_WIDTH = 25;
constexpr double ALPHA_ANIMATION_VALUE = 0.05;

// The last level has no next one, so its own requirement is returned; the span in levelRatio then
// becomes 0.
int expOfNextLevel(const MUnitModelData& master, int level) {
    return UnitCalculationUtil::getRequiredExp(master, level >= master.max_level ? level : level + 1);
}

} // namespace

// Turns round at the limits: from 1 it sinks by 0.05 a frame until it is below 0.3, then rises
// until it is above 0.99.
void BarPulse::step(stage::DisplayObject& layer) {
    if (layer.alpha() < 0.3) _direction = 1;
    if (layer.alpha() > 0.99) _direction = -1;
    layer.setAlpha(layer.alpha() + ALPHA_ANIMATION_VALUE * _direction);
}

UnitLevelProgressBar::UnitLevelProgressBar(int barWidth, int normalRatio, int differentRatio)
    : frontImageMaxWidth(barWidth + FRAME_SURPLUS - 2 * BAR_FRAME_FIRST_IMAGE_WIDTH + 1) {
    using Frame = CommonPanel<Scale3Image, "unitLevelProgressBar_frame_3pts", BAR_FRAME_FIRST_IMAGE_WIDTH, 88>;
    addChild(stage::make<Frame>(barWidth + FRAME_SURPLUS));
    // Added first so that it lies beneath; only what reaches past the normal layer is seen.
    differentRatioFrontImage = addLayer("unitLevelProgresBarDiff", differentRatio);
    normalRatioFrontImage = addLayer("unitLevelProgressBar", normalRatio);
}

// Ratios outside the range are welcome: 120 is drawn as 100, and 0 or less hides the layer. The
// division drops fractions, so 45 percent of 330 is 148.
std::shared_ptr<Scale3Image> UnitLevelProgressBar::addLayer(std::string_view texture, int ratio) {
    const int length = frontImageMaxWidth * std::clamp(ratio, 0, FULL) / FULL;
    auto layer = addChild(stage::make<Scale3Image>(Scale3Texture(commonTexture(texture), 1, 6), length));
    layer->setPosition(BAR_FRAME_FIRST_IMAGE_WIDTH, 8);
    layer->setVisible(ratio > 0);
    return layer;
}

void UnitLevelProgressBar::startDifferentRatioImageAlphaAnimation() {
    on(this, &UnitLevelProgressBar::pulse);
}

void UnitLevelProgressBar::pulse(stage::FrameEvent&) {
    _pulse.step(*differentRatioFrontImage);
    // Sent after the step, so listeners get the alpha that this frame shows.
    dispatch(LevelBarPulsed{{}, differentRatioFrontImage->alpha()});
}

// If a level starts at 100 and the next at 300, a total of 150 gives 25 and one of 400 gives 150.
// The span is tested because it is the divisor.
int UnitLevelProgressSetPanel::levelRatio(const MUnitModelData& masterUnitData, int level, double exp) {
    const double from = UnitCalculationUtil::getRequiredExp(masterUnitData, level);
    const double span = expOfNextLevel(masterUnitData, level) - from;
    return span == 0 ? 0 : stage::toInt32((exp - from) / span * FULL);
}

// The row must exist: value() throws when the lookup finds none.
UnitLevelProgressSetPanel::UnitLevelProgressSetPanel(const TUserUnitModelData& userUnitData, int addExp)
    : UnitLevelProgressSetPanel(userUnitData, addExp,
                                MUnitModel::findone({{"mst_unit_id", userUnitData.mst_unit_id}}).value()) {}

UnitLevelProgressSetPanel::UnitLevelProgressSetPanel(const TUserUnitModelData& userUnitData, int addExp,
                                                     const MUnitModelData& masterUnitData) {
    const int level = userUnitData.level;
    const double exp = userUnitData.exp;
    const bool isLast = level >= masterUnitData.max_level;
    // At the last level levelRatio is 0, so the normal layer is set to full by hand and the other
    // one is hidden.
    levelProgressBar =
        addChild(stage::make<UnitLevelProgressBar>(BAR_WIDTH, isLast ? FULL : levelRatio(masterUnitData, level, exp),
                                                   levelRatio(masterUnitData, level, exp + addExp)));
    levelProgressBar->setY(32);
    if (addExp > 0) levelProgressBar->startDifferentRatioImageAlphaAnimation();

    TextFormat format{.place = stage::Rect{16, 2, 200, 30},
                      .size = TextFieldUtil::TEXT_SIZE_MS,
                      .color = Color::BROWN,
                      .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN};
    addChild(TextFieldUtil::create(getString("Lv.UPまであと"), format));
    format.place = stage::Rect{216, 2, 144, 30};
    format.hAlign = stage::HAlign::Right;
    // Counts from the present experience without addExp, and never falls below 0.
    const double needed = isLast ? 0 : std::max(0.0, expOfNextLevel(masterUnitData, level) - exp);
    addChild(TextFieldUtil::create(stage::numberText(needed), format));
}
