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
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DelayFrameUtil.h"

namespace {

constexpr const char* PACK = "unitStrengthenResult";
constexpr stage::Rect BOARD{-11, 125, 980, 230};
constexpr stage::Rect TITLE{331, 84, 297, 40};
constexpr stage::Point ICON{BOARD.x + 95, BOARD.y + 55}, PARAMETERS{BOARD.x + 220, ICON.y - 4};
constexpr stage::Point CAPTION{BOARD.x + 765, BOARD.y - 2}, LEVEL{BOARD.x + 524, ICON.y}, SKILL{LEVEL.x, ICON.y + 65};
constexpr stage::Point BANNER{BOARD.x + 490, 381}, BUTTON{BOARD.x + 406, 445};
constexpr stage::Rect SKILL_NEWS{LEVEL.x + 80, 328, 340, 30}; // the first line, under the board

// The words that rise from the bar are gone at the end, or were never seen.
std::shared_ptr<SpriteWrapper> skillNews(const TUserUnitModelData& before, const TUserUnitModelData& after) {
    auto news = stage::make<SpriteWrapper>();
    double y = 0;
    const auto tell = [&](const char* skill, int levelBefore, int level) {
        if (level <= levelBefore) return;
        news->addChild(whiteLine(getString("フォーススキル{0}がLv.{1}になりました", skill, level),
                                 {0, y, SKILL_NEWS.width, SKILL_NEWS.height}, TextFieldUtil::TEXT_SIZE_MS,
                                 stage::HAlign::Right));
        y += SKILL_NEWS.height;
    };
    tell("１", before.active_skill_1_level, after.active_skill_1_level);
    tell("２", before.active_skill_2_level, after.active_skill_2_level);
    return news;
}

} // namespace

UnitStrengthenResultPage::Parameter UnitStrengthenResultPage::resultOf(const TUserUnitModelData& before,
                                                                       const stage::Value& answer) {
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
    figure->setVisible(false);
    return figure;
}

void UnitStrengthenResultPage::createContents() {
    const TUserUnitModelData &before = _parameter->before, &after = _parameter->after;
    const MUnitModelData master = masterOf(after);
    addAnimated(pageDimming());
    put(stage::make<CommonPanel<Scale3Image, "mapTitleBar_3pts", 40, 56>>(TITLE.width, TITLE.height),
        {TITLE.x, TITLE.y});
    put(whiteLine(getString("強化合成"), {0, 0, TITLE.width, TITLE.height}, TextFieldUtil::TEXT_SIZE_L,
                  stage::HAlign::Center),
        {TITLE.x, TITLE.y});
    put(stage::make<CommonBasePanelA>(BOARD.width, BOARD.height), {BOARD.x, BOARD.y});
    const auto icon = put(stage::make<UnitIcon>(before), ICON);
    icon->setBottomLabelType("level");
    // The new figures come when the bars have ended, so that they tell nothing in advance.
    for (const TUserUnitModelData* const unit : {&before, &after}) {
        auto& numbers = unit == &before ? _numbersBefore : _numbersAfter;
        numbers = stage::make<SpriteWrapper>();
        numbers->addChild(stage::make<UnitParameterPanel>(*unit, master));
        numbers->addChild(stage::make<UnitParameterBonusPanel>(*unit, master))->setX(UnitParameterPanel::BESIDE);
        put(numbers, PARAMETERS);
    }
    _numbersAfter->addChild(skillNews(before, after))
        ->setPosition(SKILL_NEWS.x - PARAMETERS.x, SKILL_NEWS.y - PARAMETERS.y);
    _numbersAfter->setVisible(false);
    put(stage::make<PlateCaptionBoard>(getString("対象ユニット")), CAPTION);
    _levelProgressSetPanel = put(stage::make<UnitStrengthenResultLevelProgressSetPanel>(
                                     before, after, master, effect("upLevel"), _assetManager, icon),
                                 LEVEL);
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
    _runningBars = _skillProgressSetPanel ? 2 : 1;
    const auto ended = whileAlive([this] {
        if (--_runningBars == 0) showOk();
    });
    _levelProgressSetPanel->startAnimation(ended);
    if (_skillProgressSetPanel) _skillProgressSetPanel->startAnimation(ended);
    if (!_greatSuccessSkeletalAnimation) return;
    _greatSuccessSkeletalAnimation->playAll("start");
    _greatSuccessSkeletalAnimation->setVisible(true);
}

void UnitStrengthenResultPage::triggeredSkipButtonHandler() {
    _levelProgressSetPanel->skip();
    if (_skillProgressSetPanel) _skillProgressSetPanel->skip();
    showOk();
}

void UnitStrengthenResultPage::showOk() {
    _numbersBefore->setVisible(false);
    _numbersAfter->setVisible(true);
    _skipButton->setVisible(false);
    _okButton->setVisible(true);
}
