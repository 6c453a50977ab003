/*
 * Builds the HUD and turns its touches into changes of the battle. Without controls the buttons
 * and the friend are not made, so methods such as setPauseEnabled check their pointers first. Two
 * states live in the display itself: automatic battle in the toggle button, the friend's standing
 * by in the visibility of its frame. The pause waits for setPauseEnabled(true), disableButtons
 * ends the controls, and dispose takes back the listeners that were registered outside this
 * object.
 */
#include "client/battleSystem/menu/BattlePageUIMenu.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/dialog/BattlePauseDialog.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePauseButton.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitThumbnailAssetManager.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr double STAGE_WIDTH = 1136, CENTRAL_WIDTH = 960;
constexpr double SHADE_Y = 547, BAR_Y = 538;

// On the central 960 points.
constexpr stage::Point AUTO_PLACE{0, 540}, PAUSE_PLACE{98, 540}, FRIEND_PLACE{208, 543};
constexpr double BUTTON_INSET = 8; // on its frame
constexpr double FRIEND_SCALE = 0.625;
constexpr stage::Point FRIEND_IN_FRAME{10, 22};
constexpr std::uint32_t JOINED_TINT = 0x808080;

constexpr double WAVE_MARGIN = 20, WAVE_Y = 4;

double paddingOf(const BattleContext& context) {
    // A width of 1136 leaves 88 on each side. Rounding down keeps the buttons on whole points for
    // an odd width.
    return std::floor((context.width - CENTRAL_WIDTH) / 2);
}

} // namespace

BattlePageUIMenu::BattlePageUIMenu(BattleContext& context) : _context(context) {
    setTouchable(true);
    // The footer is added first, so the buttons and the friend are drawn over it.
    addFooter();
    if (context.manner.controls) addButtons();
    _dropItemPanel = addChild(stage::make<DropItemPanel>(context.kind.emptyCounter));
    addWaveCounter();
    if (context.manner.controls && context.battle.quest->friendUnitData) addFriend();
}

void BattlePageUIMenu::addFooter() {
    _footer = addChild(stage::make<SpriteWrapper>());
    // This is negative on a screen narrower than the bar: at 960 it is -88, and the bar runs out
    // evenly at both sides.
    _footer->setX((_context.width - STAGE_WIDTH) / 2);
    const auto shade = _footer->addChild(commonImage("bg_drop_shadow_bottom"));
    shade->setWidth(STAGE_WIDTH);
    shade->setY(SHADE_Y);
    const Scale3Texture bar(commonTexture("fotter_base_battle_3pts"), 200, 32);
    _footer->addChild(stage::make<Scale3Image>(bar, STAGE_WIDTH))->setY(BAR_Y);
}

void BattlePageUIMenu::addButtons() {
    const auto addFramed = [this](const std::shared_ptr<ButtonWrapper>& button, const char* itsName, stage::Point at) {
        const double left = paddingOf(_context) + at.x;
        // The frame goes in before its button, or it would cover it. At a width of 1136 the first
        // frame stands at 88 and its button at 96.
        addChild(commonImage("buttle_button_frame"))->setPosition(left, at.y);
        addChild(button)->setPosition(left + BUTTON_INSET, at.y + BUTTON_INSET);
        button->setName(itsName);
    };
    _autoBattleButton = stage::make<ToggleButton>(ButtonStates{.upState = commonTexture("auto_button"),
                                                               .downState = nullptr,
                                                               .selectedState = commonTexture("auto_button_over")});
    addFramed(_autoBattleButton, "autoBattleButton", AUTO_PLACE);
    // The press only asks for the opposite state. setAutoBattleState does the switching, so that
    // button, listener and glow change together.
    onPress(*_autoBattleButton, [this] { setAutoBattleState(!autoBattleState()); });

    _pauseButton = stage::make<BattlePauseButton>();
    addFramed(_pauseButton, "pauseButton", PAUSE_PLACE);
    _pauseButton->setEnabled(false);
    onPress(*_pauseButton, [this] { setPauseMode(); });
    // The handle is kept because dispose needs it to take the function out again.
    _pauseWhenHidden = ApplicationController::addDeactivateFunc(whileAlive([this] { setPauseMode(); }));
}

void BattlePageUIMenu::addWaveCounter() {
    const auto icon = addChild(commonImage("wave_icon"));
    icon->setPosition(_context.width - WAVE_MARGIN - icon->width(), WAVE_Y);
    const auto addNumber = [&](const std::string& text, stage::Point at) {
        return addChild(TextFieldUtil::create(text, {.place = stage::Rect{icon->x() + at.x, icon->y() + at.y, 34, 30},
                                                     .hAlign = stage::HAlign::Center,
                                                     .vAlign = stage::VAlign::Center}));
    };
    _battleCountTextField = addNumber("", {48, 12});
    // The number of waves is written once, as it stays the same; updateBattleCount changes only
    // the upper number.
    addNumber(std::to_string(_context.battle.quest->battleDataList.size()), {74, 28});
    updateBattleCount();
}

// Both pictures are returned without a parent, and the caller adds them, the frame after the icon.
// The quest must have a friend, since its data is read without a check.
BattlePageUIMenu::FriendIcon BattlePageUIMenu::makeFriendIcon(const BattleContext& context) {
    const int unitId = context.battle.quest->friendUnitData->masterUnitData.mst_unit_id;
    const auto icon = UnitThumbnailAssetManager::instance().createThumbnail(unitId);
    icon->setName("friendIcon");
    icon->setScale(FRIEND_SCALE);
    icon->setPosition(paddingOf(context) + FRIEND_PLACE.x, FRIEND_PLACE.y);
    icon->setTouchable(true);
    const auto frame = commonImage("friendStandby_usual");
    frame->setScale(FRIEND_SCALE);
    // At a width of 1136 the icon stands at 296, 543 and the frame at 286, 521.
    frame->setPosition(icon->x() - FRIEND_IN_FRAME.x, icon->y() - FRIEND_IN_FRAME.y);
    return {icon, frame};
}

void BattlePageUIMenu::addFriend() {
    _friend = makeFriendIcon(_context);
    addChild(_friend.icon);
    addChild(_friend.frame);
    // A tap does not call the friend, as one might expect: it holds it back, or has it stand by again.
    onPress(*_friend.icon, [this] { _friend.frame->setVisible(!_friend.frame->visible()); });
}

void BattlePageUIMenu::updateBattleCount() {
    // Waves count from 0 in the battle and from 1 on the screen.
    _battleCountTextField->setText(std::to_string(_context.battle.wave + 1));
}

void BattlePageUIMenu::setUIPartsVisible(bool value) {
    _footer->setVisible(value);
}

bool BattlePageUIMenu::getFriendSelectedStatus() const {
    return _friend.frame && _friend.frame->visible();
}

void BattlePageUIMenu::releaseActiveFriend() {
    if (!_friend.frame) return;
    _friend.frame->setVisible(false);
    _friend.icon->setColor(JOINED_TINT);
    // Without touches the icon can no longer bring its frame back, so getFriendSelectedStatus
    // stays false from here on.
    _friend.icon->setTouchable(false);
}

void BattlePageUIMenu::setAutoBattleState(bool value) {
    // Without a toggle button the state reads as false, so switching off ends here and
    // disableButtons may call it in any manner. Switching on needs the button.
    if (value == autoBattleState()) return;
    _autoBattleButton->setSelected(value);
    if (value) {
        // The root is remembered, so that the listener is later taken from the very object it was
        // added to, even if this menu has left the stage. The weak pointer does not keep that root
        // alive.
        _screen = root().weak_from_this();
        root().on(this, &BattlePageUIMenu::autoBattleTouchEventHandler);
        _autoBattleFrame = addChild(_context.buildAnimation("activeFrame", "activeFrameAuto"));
        _autoBattleFrame->setPosition(_autoBattleButton->x(), _autoBattleButton->y());
        BattleContext::play(*_autoBattleFrame, "start");
    } else {
        if (const auto screen = _screen.lock()) screen->off(this, &BattlePageUIMenu::autoBattleTouchEventHandler);
        std::exchange(_autoBattleFrame, nullptr)->removeFromParent(true);
    }
}

// The party goes for the enemy that the player points at.
void BattlePageUIMenu::autoBattleTouchEventHandler(stage::TouchEvent& event) {
    if (event.touch.phase != stage::Phase::Began) return;
    // The point is taken in the units' own layer, so its shifts and zooms are already accounted
    // for.
    const stage::Point point = event.touch.in(_context.container->getUnitsLayer(BattleUnit::UNITS));
    // A tap that meets no enemy leaves the target as it was.
    if (const UnitState* const enemy = _context.units->getSelectedEnemyUnitInstance(_context.battle, point))
        BattleUnitUtil::setTargettingHistory(_context.battle, *enemy);
}

void BattlePageUIMenu::setPauseEnabled(bool value) {
    // Once the battle is over, a late call with true still leaves the button disabled.
    if (_pauseButton) _pauseButton->setEnabled(value && !_isOver);
}

void BattlePageUIMenu::setPauseMode() {
    // Hiding the game comes here without the button, so its enabled state is checked again. An
    // open dialog also refuses the call, so hiding the game during a pause opens no second one.
    if (!_pauseButton || !_pauseButton->enabled() || DialogController::currentDialog()) return;
    // Time would stop without a dialog that starts it again, or the dialog would stand over the next page.
    if (DialogController::isExecuting() || PageController::isExecuting()) return;
    _context.time->setTimeScale(0);
    BattlePauseDialog::open(_context);
}

void BattlePageUIMenu::disableButtons() {
    _isOver = true;
    // This also removes the listener, so taps on enemies no longer change the target.
    setAutoBattleState(false);
    if (_autoBattleButton) _autoBattleButton->setEnabled(false);
    setPauseEnabled(false);
    // The friend is greyed out here even if it has not joined.
    releaseActiveFriend();
}

void BattlePageUIMenu::dispose() {
    // The member is emptied as the function is removed, so a second dispose finds nothing to take
    // back. The listener on the root below is handled in the same way.
    if (_pauseWhenHidden) ApplicationController::removeDeactivateFunc(std::exchange(_pauseWhenHidden, nullptr));
    if (const auto screen = std::exchange(_screen, {}).lock())
        screen->off(this, &BattlePageUIMenu::autoBattleTouchEventHandler);
    SpriteWrapper::dispose();
}
