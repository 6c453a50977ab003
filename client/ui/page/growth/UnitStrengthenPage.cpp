/*
 * Shows a base unit with the gains its materials would bring, and carries the fusion through once
 * the player starts it. The contents are worked out from the parameter, which is only read here;
 * another base or other materials are chosen on separate pages that open this one again with a new
 * parameter. A start runs from the confirmation through the closing of the dialogs to the request,
 * then to the animation and the result page. Touch stays off along that path, so a callback that
 * breaks it off has to turn touch on again.
 */
#include "client/ui/page/growth/UnitStrengthenPage.h"

#include "client/language/getString.h"
#include "client/server/api/units/growth.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/growth/UnitStrengthenBaseUnitSelectPage.h"
#include "client/ui/page/growth/UnitStrengthenMaterialSelectPage.h"
#include "client/ui/page/growth/UnitStrengthenResultPage.h"
#include "client/ui/page/growth/growthAnimations.h"
#include "client/ui/page/growth/skillChance.h"
#include "client/ui/page/growth/strengthenDialogs.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DelayFrameUtil.h"
#include "client/utils/TextUtil.h"
#include "client/utils/amounts.h"

#include <algorithm>

namespace {

// The second board begins at 74 + 168 = 242, while the first reaches down to 74 + 224 = 298, so
// the two overlap by 56.
constexpr stage::Rect BASE_BOARD{-8, 74, 976, 224}, MATERIAL_BOARD{-8, BASE_BOARD.y + 168, 976, 320};
constexpr double CAPTIONS_X = 748, CAPTIONS_ABOVE = 8;
constexpr stage::Point BASE_ICON{84, 118}, PARAMETERS{216, 112}, LEVEL{500, 119}, CHANCE{506, 182};
constexpr stage::Point FIRST_SLOT{84, 296}, START_BUTTON{724, 455}, CHANGE_BUTTON{564, 455};
constexpr stage::Point ARROW{480, 264}, DIVIDER{480, 416}; // the centres of their pictures
constexpr double SLOT_STEP = 168, GOLD_X = 92, EXP_X = 276, NUMBERS_Y = 450, NUMBER_WIDTH = 128;
constexpr int CREATION_FRAMES = 3;

} // namespace

stage::Point UnitStrengthenPage::slotPlace(int index) {
    // The padding turns a place on the page into one on the screen; addSlots uses the same sum
    // without it. Index 2 gives 84 + 168 * 2 = 420 plus the padding.
    return {ViewPort::instance().horizontalPadding() + FIRST_SLOT.x + SLOT_STEP * index, FIRST_SLOT.y};
}

stage::Point UnitStrengthenPage::startButtonPlace() {
    return {ViewPort::instance().horizontalPadding() + START_BUTTON.x, START_BUTTON.y};
}

void UnitStrengthenPage::createContents() {
    const MUnitModelData master = masterOf(_parameter->base);
    const int gainExp = UnitCalculationUtil::getStrengthenExp(master, _parameter->materials);
    // Kept in a member because execute sends this same number with the request, so the player is
    // charged on the terms that were shown.
    _cost = UnitCalculationUtil::getStrengthenCost(_parameter->base, _parameter->materials);
    const bool canPay = UserStatusData::instance().gold() >= _cost;

    for (const stage::Rect& board : {BASE_BOARD, MATERIAL_BOARD})
        put(stage::make<CommonBasePanelA>(board.width, board.height), {board.x, board.y});
    const auto divider = centeredImage("dividerHorizontal");
    divider->setScaleX(2);
    put(divider, DIVIDER);
    put(stage::make<PlateCaptionBoard>(getString("対象ユニット")), {CAPTIONS_X, BASE_BOARD.y - CAPTIONS_ABOVE});
    put(stage::make<PlateCaptionBoard>(getString("素材ユニット")), {CAPTIONS_X, MATERIAL_BOARD.y - CAPTIONS_ABOVE});
    addBase(master, gainExp);
    addSlots();

    onPress(*put(stage::make<CommonButtonS>(getString("ベース変更"), BUTTON_WIDTH), CHANGE_BUTTON),
            [this] { changeBase(); });
    const auto startButton = put(stage::make<CommonButtonS>(getString("合成開始"), BUTTON_WIDTH), START_BUTTON);
    onPress(*startButton, [this] { start(); });
    // Only the start depends on the gold. Base and materials can still be changed when it falls
    // short, which is how the player gets to a cheaper choice.
    startButton->setEnabled(canPay);
    put(centeredImage("arrowCommonA"), ARROW);

    addNumber(getString("必要ゴルド"), TextUtil::formatToCurrencyString(_cost), GOLD_X,
              canPay ? Color::BROWN : Color::RED);
    addNumber(getString("獲得経験値"), std::to_string(gainExp), EXP_X, Color::BROWN);
    // The frame pulses with the level bar, inside a holder that fades with the page.
    const auto highlight = put(stage::make<SpriteWrapper>(), {EXP_X - 20, NUMBERS_Y - 8})
                               ->addChild(stage::make<CommonPanel<Scale9Image, "frameHilight", 32, 20, 8, 8>>(168, 72));
    highlight->setAlpha(0);
    // The pulse comes as an event that carries its alpha, so the frame keeps step with the bar
    // without this page knowing the panel that sends it.
    on<LevelBarPulsed>([highlight](const LevelBarPulsed& pulse) { highlight->setAlpha(pulse.alpha); });

    setInformationBar(getString("素材にするユニットを選択してください。"));
    setTitleBar(getString("強化合成"));
    // The base class finishes the creation only some frames after the contents are put. The call
    // is tied to life(), as it uses the page, which may be gone by then.
    DelayFrameUtil::call(
        CREATION_FRAMES, [this] { PageBase::createContents(); }, life());
}

void UnitStrengthenPage::addBase(const MUnitModelData& master, int gainExp) {
    const TUserUnitModelData& base = _parameter->base;
    // The master rows of the materials, which both the bonus gain and the skill chance below are
    // calculated from.
    const std::vector<MUnitModelData> kinds = mastersOf(_parameter->materials);
    const auto icon = put(stage::make<UnitIcon>(base), BASE_ICON);
    icon->setBottomLabelType("level");
    onPress(*icon, [this] { changeBase(); });

    const auto gain = UnitStrengthenGainBonusData::getDataInstance(base, master, _parameter->materials, kinds);
    // A unit record that carries nothing but the gains, so that the bonus panel, which takes a
    // unit, shows what would be added and not what the base already has.
    const TUserUnitModelData gained{.bonus_hp = gain.bonusGainHp,
                                    .bonus_attack = gain.bonusGainAttack,
                                    .bonus_defense = gain.bonusGainDefense,
                                    .bonus_speed = gain.bonusGainSpeed};
    put(stage::make<UnitParameterPanel>(base, master, UnitParameterPanel::WITH_BONUS), PARAMETERS);
    put(stage::make<UnitParameterBonusPanel>(gained, master),
        {PARAMETERS.x + UnitParameterPanel::BESIDE, PARAMETERS.y});
    put(stage::make<UnitLevelProgressSetPanel>(base, gainExp, master), LEVEL);
    // A unit whose skill cannot rise gets no chance panel, so nothing that all units need may be
    // put after this line.
    if (!UnitCalculationUtil::getIsSkillLevelUpable(master)) return;
    const int chance = UnitCalculationUtil::getStrengthenSkillLevelUpProbability(base, master, kinds);
    // The chance is limited with regard to the bonus rate the base already holds, and a negative
    // rest is shown as 0.
    const int share = std::max(0, boundedRest(chance, base.skill_level_up_bonus_rate));
    put(stage::make<SkillLevelProbabilitySetPanel>(base, master, share, stage::HAlign::Left), CHANCE);
}

void UnitStrengthenPage::addSlots() {
    const Materials& materials = _parameter->materials;
    // Each possible material has a slot, filled or not. With two materials, indices 0 and 1 show
    // icons and the other three show empty slots named "slot-3" to "slot-5".
    for (int i = 0; i < UnitStrengthenMaterialSelectPage::MAX_SELECTABLE_COUNT; ++i) {
        std::shared_ptr<stage::DisplayObject> slot;
        if (i < std::ssize(materials)) {
            const auto icon = stage::make<UnitIcon>(materials[static_cast<std::size_t>(i)]);
            icon->setBottomLabelType("level");
            slot = icon;
        } else {
            slot = commonImage("slotSelectUnit");
            // An empty slot is a plain image, so touch is turned on for it by hand.
            slot->setTouchable(true);
            slot->setName("slot-" + std::to_string(i + 1));
        }
        // Filled and empty slots act alike: each opens the selection with the whole list, not with
        // the one material that was touched.
        onPress(*put(slot, {FIRST_SLOT.x + SLOT_STEP * i, FIRST_SLOT.y}), [this] {
            PageController::openAlone<UnitStrengthenMaterialSelectPage>({_parameter->base, _parameter->materials});
        });
    }
}

void UnitStrengthenPage::addNumber(const std::string& label, const std::string& value, double left, int valueColor) {
    constexpr stage::Rect LINE{0, 0, NUMBER_WIDTH, 28};
    put(brownLine(label + " :", LINE, TextFieldUtil::TEXT_SIZE_MS), {left, NUMBERS_Y});
    // The value stands one line height below its label, at 450 + 28 = 478, and ends at the right
    // edge of the same 128 wide line.
    put(coloredLine(value, LINE, TextFieldUtil::TEXT_SIZE_MS, stage::HAlign::Right, valueColor,
                    TextFieldUtil::DECORATION_TYPE_GLOW_BROWN),
        {left, NUMBERS_Y + LINE.height});
}

void UnitStrengthenPage::changeBase() const {
    // Base and materials go along, so the way back from the selection can restore this page as it
    // is.
    PageController::openAlone<UnitStrengthenBaseUnitSelectPage>({_parameter->base, _parameter->materials});
}

void UnitStrengthenPage::touchTitleBarHandler() {
    // Opened without a base, the selection leads back to the unit menu and not here; the materials
    // chosen so far are dropped.
    PageController::openAlone<UnitStrengthenBaseUnitSelectPage>();
}

void UnitStrengthenPage::start() {
    setTouchable(false); // first: the confirmation may call back at once
    // Both answers wait until the dialogs are closed: consent goes on to the request, refusal
    // gives the page its touch back.
    UnitStrengthenExecuteConfirmController::confirm(
        _parameter->base, _parameter->materials, whileAlive([this] { afterDialogs([this] { execute(); }); }),
        whileAlive([this] { afterDialogs([this] { setTouchable(true); }); }));
}

// Not when the player leaves while the question closes: the next page would list units that are about to go.
void UnitStrengthenPage::afterDialogs(const Callback& call) {
    // With no dialog open there is no closing to wait for, so the call runs at once.
    if (!DialogController::currentDialog()) return call();
    DialogController::closeDialog(0, whileAlive([this, call] {
                                      if (!isLeaving()) call();
                                  }));
}

void UnitStrengthenPage::execute() {
    const auto fused = whileAlive([this](const stage::Value& answer) {
        // The result is worked out now and captured by value, so the callback that runs after the
        // animation needs nothing from this page.
        playFusion(answer, [result = UnitStrengthenResultPage::resultOf(_parameter->base, answer)] {
            PageController::openAlone<UnitStrengthenResultPage>(result);
        });
    });
    const Callback refused = whileAlive([this] { setTouchable(true); });
    // If send returns false, the refusal is called by hand; otherwise the page would stay without
    // touch.
    if (!send<ExecuteStrengthenUnitAPI>(_parameter->base, _parameter->materials, _cost, fused, refused)) refused();
}

void UnitStrengthenPage::playFusion(const stage::Value& answer, Callback ended) {
    // The great success is read from the answer by the same function that fills the result page,
    // so animation and result cannot disagree.
    const bool isGreat = UnitStrengthenResultPage::resultOf(_parameter->base, answer).greatSuccessFlag;
    LayerViewBase::open<UnitStrengthenAnimationBase>(masterOf(_parameter->base), mastersOf(_parameter->materials),
                                                     std::move(ended), isGreat);
}
