/*
 * Lays out two overlapping boards, the present unit above and its successor below, with an arrow
 * between them and two buttons. The records are fixed at construction; createContents fills each
 * board through addUnit and puts the differences on the lower one. One button closes the page, the
 * other locks it and hands over to the subclass's decide.
 */
#include "client/ui/units/UnitComparisonPageBase.h"

#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/UnitSkillSetPanel.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

#include <numbers>

namespace {

constexpr double CENTER = 480;
constexpr double BOARD_WIDTH = 884, BOARD_HEIGHT = 232, OVERLAP = 55, LEFT = CENTER - BOARD_WIDTH / 2;
// The lower board begins at 62 + 232 - 55 = 239 and the upper one ends at 294, so the arrow at 239
// + 27.5 = 266.5 sits in the middle of the shared strip.
constexpr double UPPER = 62, LOWER = UPPER + BOARD_HEIGHT - OVERLAP;
constexpr stage::Point ICON{LEFT + 36, 56}, PARAMETERS{LEFT + 176, 48}, SKILLS{LEFT + 508, 44}; // y: on the board
constexpr double BUTTONS_Y = 452, BUTTONS_APART = 50;                                           // each from the centre

} // namespace

// Uses the same constants as the button in createContents, so the two stay together when the
// layout changes.
stage::Point UnitComparisonPageBase::decideButtonPlace() {
    return {ViewPort::instance().horizontalPadding() + CENTER + BUTTONS_APART, BUTTONS_Y};
}

UnitComparisonPageBase::UnitComparisonPageBase(TUserUnitModelData before, TUserUnitModelData after)
    : _beforeUserUnitData(std::move(before)), _afterUserUnitData(std::move(after)) {}

void UnitComparisonPageBase::createContents() {
    for (const double top : {UPPER, LOWER}) put(stage::make<CommonBasePanelA>(BOARD_WIDTH, BOARD_HEIGHT), {LEFT, top});
    const auto arrow = commonImage("arrowCommonA");
    centerPivot(*arrow);
    arrow->setRotation(std::numbers::pi);
    put(arrow, {CENTER, LOWER + OVERLAP / 2});
    addUnit(_beforeUserUnitData, UPPER);
    addUnit(_afterUserUnitData, LOWER);
    put(stage::make<UnitStatusDiffPanel>(_beforeUserUnitData, _afterUserUnitData),
        {PARAMETERS.x + UnitParameterPanel::BESIDE, LOWER + PARAMETERS.y});

    const auto back = stage::make<CommonButtonM>(getString("戻る"), CommonButtonM::NEGATIVE);
    put(back, {CENTER - BUTTONS_APART - back->width(), BUTTONS_Y})->on<stage::Triggered>([] {
        PageController::closePage();
    });
    put(stage::make<CommonButtonM>(getString("これにする")), {CENTER + BUTTONS_APART, BUTTONS_Y})
        ->on<stage::Triggered>([this] {
            // Locked before decide runs, so that a second touch cannot decide twice.
            setTouchable(false);
            decide();
        });
    PageBase::createContents();
}

// The icon has already fetched the master row, so both panels borrow it instead of looking it up
// again.
void UnitComparisonPageBase::addUnit(const TUserUnitModelData& unit, double top) {
    const auto icon = put(stage::make<UnitIcon>(unit), {ICON.x, top + ICON.y});
    icon->setBottomLabelType("level");
    UnitDetailDialog::showOnLongTouch(*icon);
    put(stage::make<UnitParameterPanel>(unit, *icon->masterUnitData, UnitParameterPanel::WITH_BONUS),
        {PARAMETERS.x, top + PARAMETERS.y});
    put(create<UnitSkillSetPanel>(unit, *icon->masterUnitData), {SKILLS.x, top + SKILLS.y});
}
