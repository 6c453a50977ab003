/*
 * Leads the player from picking a base unit to the strengthening page, and asks again before
 * materials are used up. The base dialog lays out the unit on a board; its decide button goes on
 * at once, or through the warning for a unit at its highest level, to makeUnitStrengthenPage,
 * which closes the dialog and opens the page. The controller stands apart from that path: it works
 * out gains and warnings from the base and the materials, then either calls back at once or opens
 * the execute dialog. Both warning dialogs just fill in a CommonConfirmDialog and pass the
 * caller's callbacks through.
 */
#include "client/ui/page/growth/strengthenDialogs.h"

#include "client/language/getString.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/skillChance.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/UnitSkillSetPanel.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DelayFrameUtil.h"

namespace {

constexpr stage::Point CENTER{480, 320};
constexpr double BOARD_WIDTH = 848, SHORT_BOARD = 232, TALL_BOARD = 312, BUTTONS_APART = 24;
// On the board.
constexpr stage::Point ICON{36, 56}, PARAMETERS{168, 48}, SKILLS{472, 43}, CHANCE{444, 204};
constexpr double DIVIDER_Y = 168;

// The base class takes its parameter by shared pointer, so this lets the constructors below write
// theirs with named fields in the initializer list.
std::shared_ptr<CommonConfirmDialog::Parameter> question(CommonConfirmDialog::Parameter parameter) {
    return std::make_shared<CommonConfirmDialog::Parameter>(std::move(parameter));
}

// Each warning that is set adds a paragraph ending in a line break, and the question closes the
// text. With rarity alone, the body is the rarity line followed by the question.
std::string bodyOf(const StrengthenWarnings& warnings) {
    std::string body;
    if (warnings.rarity) body += getString("★3以上のユニットが選択されています。") + "\n";
    if (warnings.statusAlreadyReachedLimit) body += getString("ステータスはこれ以上UPしません。") + "\n";
    if (warnings.bonusExceedLimit)
        body += getString("ステータスのボーナス限界値を超えます。\n超えた分の値は切り捨てになります。") + "\n";
    return body + getString("合成してよろしいですか？");
}

// The dialogs have gone by then, so this takes records. A page that the player has left meanwhile leads nowhere.
void makeUnitStrengthenPage(UnitStrengthenPage::Parameter parameter) {
    // The base cannot be its own material. The match is by user_unit_id, so another unit of the
    // same kind stays in its slot.
    std::erase_if(parameter.materials,
                  [&](const TUserUnitModelData& it) { return it.user_unit_id == parameter.base.user_unit_id; });
    // Taken before the dialog closes, so that the delayed call hangs on the page that was current
    // when the player decided, not on one opened since.
    const stage::Life page = PageController::currentPage()->life();
    // The new page is added from the callback of the close, and two frames later still. The
    // lambdas copy the parameter because this function has returned by then.
    DialogController::closeDialog(0, [parameter, page] {
        DelayFrameUtil::call(
            2, [parameter] { PageController::addPage<UnitStrengthenPage>(parameter); }, page);
    });
}

} // namespace

void UnitStrengthenBaseConfirmDialog::createContents() {
    const TUserUnitModelData& unit = _parameter->unit;
    const MUnitModelData master = masterOf(unit);
    // Decides both the height of the board and, further down, whether the chances are shown. The
    // two must agree, or the panel would hang below a short board.
    const bool trainsSkills = UnitCalculationUtil::getIsSkillLevelUpable(master);
    const double height = trainsSkills ? TALL_BOARD : SHORT_BOARD;
    // The board is centred: its left edge is 480 - 424 = 56, its top 320 - 156 = 164 when tall and
    // 320 - 116 = 204 when short.
    const stage::Point board{CENTER.x - BOARD_WIDTH / 2, CENTER.y - height / 2};
    const auto onBoard = [&](stage::Point place) { return stage::Point{board.x + place.x, board.y + place.y}; };

    put(stage::make<CommonBasePanelA>(BOARD_WIDTH, height), board);
    put(stage::make<UnitIcon>(unit), onBoard(ICON))->setBottomLabelType("level");
    put(stage::make<UnitParameterPanel>(unit, master), onBoard(PARAMETERS));
    put(stage::make<UnitParameterBonusPanel>(unit, master),
        onBoard({PARAMETERS.x + UnitParameterPanel::BESIDE, PARAMETERS.y}));
    put(create<UnitSkillSetPanel>(unit, master), onBoard(SKILLS));

    const double buttonsY = board.y + height - 12; // the picture of the board ends before its box does
    put(stage::make<CommonButtonM>(getString("戻る"), CommonButtonM::NEGATIVE), {CENTER.x + BUTTONS_APART, buttonsY})
        ->on<stage::Triggered>([this] { cancel(); });
    // Placed by its own width, so that it ends 24 left of the centre while the other button begins
    // 24 right of it. The gap stays 48 however wide the button is.
    const auto decideButton = stage::make<CommonButtonM>(getString("これにする"));
    put(decideButton, {CENTER.x - BUTTONS_APART - decideButton->width(), buttonsY})->on<stage::Triggered>([this] {
        decide();
    });
    // Uses the 80 by which the tall board exceeds the short one.
    if (trainsSkills) {
        const auto divider = commonImage("dividerHorizontal");
        divider->setScaleX(0.8);
        put(divider, onBoard({CHANCE.x, DIVIDER_Y}));
        put(stage::make<SkillLevelProbabilitySetPanel>(unit, master), onBoard(CHANCE));
    }
    _onTriggeredDeviceBackKey = [this] { cancel(); };
    DialogBase::createContents();
}

void UnitStrengthenBaseConfirmDialog::cancel() {
    // Locked first, so that a second tap cannot close or decide again while the dialog is going.
    setTouchable(false);
    DialogController::closeDialog(0);
}

void UnitStrengthenBaseConfirmDialog::decide() {
    setTouchable(false);
    // Copies the records out of the parameter, since this may run as the callback of another
    // dialog, when this one no longer exists.
    const auto goOn = [chosen = *_parameter] { makeUnitStrengthenPage({chosen.unit, chosen.materials}); };
    // Below the highest level there is nothing to ask. A unit at level 40 of 40 gets the warning,
    // one at 39 goes straight on.
    if (_parameter->unit.level < masterOf(_parameter->unit).max_level) return goOn();
    DialogController::addDialog<UnitStrengthenBaseLevelMaxWarningPopupDialog>(
        {.yesCallback = goOn, .noCallback = [] { DialogController::closeDialog(0); }});
}

UnitStrengthenBaseLevelMaxWarningPopupDialog::UnitStrengthenBaseLevelMaxWarningPopupDialog(
    const std::shared_ptr<Parameter>& parameter)
    : CommonConfirmDialog(question({.body = getString("Lvが最大のユニットが選択されました。\n本当によろしいですか？"),
                                    .title = getString("Lvは最大です"),
                                    .yesCallback = parameter->yesCallback,
                                    .noCallback = parameter->noCallback})) {}

// Sets no title, unlike the warning above; the text depends on the warnings it is given.
UnitStrengthenExecuteConfirmPopupDialog::UnitStrengthenExecuteConfirmPopupDialog(
    const std::shared_ptr<Parameter>& parameter)
    : CommonConfirmDialog(question({.body = bodyOf(parameter->warnings),
                                    .yesCallback = parameter->yesCallback,
                                    .noCallback = parameter->noCallback})) {}

void UnitStrengthenExecuteConfirmController::confirm(const TUserUnitModelData& base, const Materials& materials,
                                                     const std::function<void()>& executed,
                                                     const std::function<void()>& canceled) {
    // Comes first, so that an empty choice neither looks up masters nor opens a dialog.
    if (materials.empty()) return canceled();
    const MUnitModelData master = masterOf(base);
    // Holds one master per material in the same order; getDataInstance pairs the two lists by
    // index and throws when their sizes differ.
    const std::vector<MUnitModelData> kinds = mastersOf(materials);
    const auto warnings = StrengthenWarnings::of(
        base, master, kinds, UnitStrengthenGainBonusData::getDataInstance(base, master, materials, kinds));
    if (!warnings.any()) return executed();
    // The braces fill Parameter by position: yes, no, warnings. Swapping the two callbacks would
    // still compile.
    DialogController::addDialog<UnitStrengthenExecuteConfirmPopupDialog>({executed, canceled, warnings});
}
