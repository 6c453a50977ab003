/*
 * Shows how a unit has changed through strengthening, from its state before and the one in the
 * server's answer. Once the page is created, the level bar and, if there is one, the skill bar run
 * side by side, and the last to end swaps the skip button for "OK". Skipping ends both bars and
 * makes the same swap at once. "OK" opens the strengthening page with the changed unit as base.
 */
#include "client/ui/page/growth/UnitStrengthenResultPage.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/units/growth.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/resultPanels.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DelayFrameUtil.h"

namespace {

constexpr const char* PACK = "unitStrengthenResult";
constexpr stage::Rect BOARD{-11, 125, 980, 230};
// The places hang on the board, so moving it moves them too: the icon stands at -11 + 95 = 84 and
// 125 + 55 = 180. The heights of the banner and the button are fixed and do not follow.
constexpr stage::Point ICON{BOARD.x + 95, BOARD.y + 55}, PARAMETERS{BOARD.x + 220, ICON.y - 4};
constexpr stage::Point CAPTION{BOARD.x + 765, BOARD.y - 2}, LEVEL{BOARD.x + 524, ICON.y}, SKILL{LEVEL.x, ICON.y + 65};
constexpr stage::Point BANNER{BOARD.x + 490, 381}, BUTTON{BOARD.x + 406, 445};

} // namespace

UnitStrengthenResultPage::Parameter UnitStrengthenResultPage::resultOf(const TUserUnitModelData& before,
                                                                       const stage::Value& answer) {
    // The answer holds only the new state, so the caller has to supply the unit as it was before
    // the request.
    return {before, UnitGrowthAPIBase::unitIn(answer), ExecuteStrengthenUnitAPI::isGreatSuccess(answer)};
}

void UnitStrengthenResultPage::loadAssets() {
    packs().enqueue(ResourceType::UNIT_EFFECT_ANIMATION, PACK);
    _assetManager->enqueue("sound/jingle/Jingle1.mp3");
    _assetManager->enqueue("sound/se/compositionSE_6.mp3");
    PageBase::loadAssets();
}

std::shared_ptr<SkeletalAnimation> UnitStrengthenResultPage::effect(std::string_view armature) {
    auto figure = stage::make<SkeletalAnimation>(packs().buildArmature(PACK, armature));
    // Hidden until its animation is played, so that no still figure shows on the page beforehand.
    figure->setVisible(false);
    return figure;
}

void UnitStrengthenResultPage::createContents() {
    const TUserUnitModelData &before = _parameter->before, &after = _parameter->after;
    const MUnitModelData master = masterOf(after);
    put(stage::make<CommonBasePanelA>(BOARD.width, BOARD.height), {BOARD.x, BOARD.y});
    // The icon starts with the old state and is also handed to the level panel, whereas the
    // parameter panels show the new values from the start.
    const auto icon = put(stage::make<UnitIcon>(before), ICON);
    icon->setBottomLabelType("level");
    put(stage::make<UnitParameterPanel>(after, master), PARAMETERS);
    put(stage::make<UnitParameterBonusPanel>(after, master), {PARAMETERS.x + UnitParameterPanel::BESIDE, PARAMETERS.y});
    put(stage::make<PlateCaptionBoard>(getString("対象ユニット")), CAPTION);
    _levelProgressSetPanel = put(stage::make<UnitStrengthenResultLevelProgressSetPanel>(
                                     before, after, master, effect("upLevel"), _assetManager, icon),
                                 LEVEL);
    // Without a skill that can rise the panel stays null, and startBars and the skip handler test
    // for that.
    if (UnitCalculationUtil::getIsSkillLevelUpable(master)) {
        _skillProgressSetPanel = put(stage::make<UnitStrengthenResultSkillProgressSetPanel>(
                                         before, after, master, effect("upSkill"), effect("upBonus")),
                                     SKILL);
    }
    if (_parameter->greatSuccessFlag) _greatSuccessSkeletalAnimation = put(effect("greatSuccess"), BANNER);
    addButtons();
    DelayFrameUtil::call(
        2, [this] { PageBase::createContents(); }, life());
}

void UnitStrengthenResultPage::addButtons() {
    _skipButton = put(stage::make<CommonButtonM>(getString("スキップ")), BUTTON);
    _skipButton->on<stage::Triggered>([this] { triggeredSkipButtonHandler(); });
    // Both buttons stand in the same place, so only one of them may be visible at a time; showOk
    // makes the swap.
    _okButton = put(stage::make<CommonButtonM>(getString("OK")), BUTTON);
    _okButton->setVisible(false);
    _okButton->on<stage::Triggered>(
        [this] { PageController::openAlone<UnitStrengthenPage>({.base = _parameter->after}); });
}

void UnitStrengthenResultPage::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    startDisplayAnimation([this] { startBars(); }); // takes the place of the base's, which calls nothing back
    _assetManager->playSE("Jingle1");
}

void UnitStrengthenResultPage::startBars() {
    // The count must be complete before the first bar starts, or a bar that ends at once would be
    // taken for the last one.
    _runningBars = _skillProgressSetPanel ? 2 : 1;
    const auto ended = whileAlive([this] {
        // With two bars the first end brings the count from 2 to 1 and changes nothing; the second
        // brings it to 0 and shows "OK".
        if (--_runningBars == 0) showOk();
    });
    _levelProgressSetPanel->startAnimation(ended);
    if (_skillProgressSetPanel) _skillProgressSetPanel->startAnimation(ended);
    // The banner is not counted among the bars, so "OK" does not wait for it.
    if (!_greatSuccessSkeletalAnimation) return;
    _greatSuccessSkeletalAnimation->playAll("start");
    _greatSuccessSkeletalAnimation->setVisible(true);
}

void UnitStrengthenResultPage::triggeredSkipButtonHandler() {
    _levelProgressSetPanel->skip();
    if (_skillProgressSetPanel) _skillProgressSetPanel->skip();
    // Called here without regard to the count. Should the skipped bars report their end as well, a
    // second call only sets the same visibility again.
    showOk();
}

void UnitStrengthenResultPage::showOk() {
    _skipButton->setVisible(false);
    _okButton->setVisible(true);
}
