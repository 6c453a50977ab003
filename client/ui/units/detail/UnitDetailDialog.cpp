/*
 * Shows one unit over the whole screen and handles what the player does there. The master row, the
 * skills and the picture flag are read first, because the file names and the layout depend on
 * them. The contents are then stacked from the back effect up to the alert. A tap on the lock
 * sends a request, and its answer updates the button from the stored record and opens the alert.
 * From the request until the alert is gone, the lock and the closing touch are switched off.
 */
#include "client/ui/units/detail/UnitDetailDialog.h"

#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/units/units.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/units/UnitFigure.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/detailParts.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/MathUtil.h"
#include "stage/skeletal/Armature.h"

namespace {

constexpr const char* EFFECTS_PACK = "myPageAnimation";
constexpr int VOICES = 9;
constexpr stage::Point FEET{262, 464}, PANELS{464, 33};
constexpr stage::Point ELEMENT{408, 73}; // below the header's countdown
constexpr double TITLE_BOTTOM = 94;
constexpr double PICTURE_SIZE = 640, SWITCH_SECONDS = 1;

// Fades with the dialog, and leaves the alpha of what it holds to the switch between figure and picture.
std::shared_ptr<SpriteWrapper> holderOf(std::shared_ptr<stage::DisplayObject> child) {
    auto holder = stage::make<SpriteWrapper>();
    holder->setTouchable(true);
    holder->addChild(std::move(child));
    return holder;
}

} // namespace

void UnitDetailDialog::show(const TUserUnitModelData& unit) {
    // initialize() takes the master row without testing for it, so a unit that the table lacks has
    // to be stopped here. A caller that adds the dialog directly must make sure of the row itself.
    if (MUnitModel::findone({{"mst_unit_id", unit.mst_unit_id}}))
        DialogController::addDialog<UnitDetailDialog>({.userUnitData = unit, .isShowLockButton = false});
}

void UnitDetailDialog::showOnLongTouch(UnitIcon& icon) {
    // The record is read when the touch comes, so an icon that has been given another unit since
    // then shows that one.
    icon.on<LongTouched>([&icon] { show(icon.userUnitData()); });
}

UnitDetailDialog::UnitDetailDialog(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

// Used both to queue a file and to find it again, so the two names cannot drift apart. A file id
// of "a" with the suffix "3" gives "a_3".
std::string UnitDetailDialog::fileName(std::string_view suffix) const {
    return _master.mst_unit_file_id + "_" + std::string(suffix);
}

void UnitDetailDialog::initialize() {
    const TUserUnitModelData& unit = _parameter->userUnitData;
    _master = MUnitModel::findone({{"mst_unit_id", unit.mst_unit_id}}).value();
    _skills = unitSkills(unit, _master);
    const auto look = MUnitClientDataModel::findone({{"mst_unit_id", unit.mst_unit_id}});
    // A unit without a client row counts as one without a picture. The flag decides whether the
    // file is queued, the image built and the switching button shown, so these three agree.
    _hasPicture = look && look->has_picture != 0;
    DialogBase::initialize();
}

void UnitDetailDialog::loadAssets() {
    for (int n = 1; n <= VOICES; ++n) _assetManager->enqueue("sound/voice/" + fileName(std::to_string(n)) + ".mp3");
    for (const UnitSkill& skill : _skills) skill.enqueueIcon(*_assetManager);
    if (_hasPicture) _assetManager->enqueue("unit/" + fileName("picture") + ".atf");
    UnitFigure::enqueue(packs(), _master);
    packs().enqueue(ResourceType::MY_PAGE_BG_ANIMATION, EFFECTS_PACK);
    DialogBase::loadAssets();
}

void UnitDetailDialog::createContents() {
    // What is added later is drawn over what came before. The dimming lies behind the figure and
    // the controls, so it gets the touches that miss them, and closes the dialog.
    addEffect("myPageNormal_B");
    _dimming = addAnimated(pageDimming());
    _dimming->setTouchable(true);
    onPress(*_dimming, [this] { close(); });
    addFigure();
    addEffect("myPageNormal_F");
    if (_hasPicture) addPicture();
    if (_parameter->isShowNewUnitTitle)
        put(commonImage("new_unit_fontgroup"), {-48, 571}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT, 0.04);
    addPanels();

    setTitleBar(_master.name, false);
    const auto element =
        stage::make<ImageWrapper>(VantorCommonAssetManager::instance().getAttributeIconTexture(_master.def_attribute));
    element->setScale(0.55);
    element->setPosition(ViewPort::instance().horizontalPadding() + ELEMENT.x, ELEMENT.y);
    auto slide = std::make_shared<UIAnimationData>(element, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_TOP);
    slide->setDurationScale(1.2);
    addChildAndSetDisplayAnimation(std::move(slide));

    // Added after the other contents, so that the backdrop and the window cover them.
    addAlert();
    DialogBase::createContents();
}

void UnitDetailDialog::addEffect(std::string_view armature) {
    const auto effect = addChild(stage::make<SkeletalAnimation>(packs().buildArmature(EFFECTS_PACK, armature)));
    effect->setPosition(ViewPort::instance().centerPoint().x, ViewPort::instance().centerPoint().y);
    effect->playAll("start");
}

void UnitDetailDialog::addFigure() {
    const auto figure = stage::make<UnitFigure>(packs(), _master, UnitFigure::LARGE);
    _figure = figure;
    figure->setName("figure");
    figure->setTouchable(true);
    put(holderOf(figure), {FEET.x + figure->baseOffsetX(), FEET.y});
    // The room from the feet up to the lower edge of the title: 464 - 94 = 370 points.
    figure->keepWithin(FEET.y - TITLE_BOTTOM);
    // Without an armature there is no motion to play, so the figure gets no listeners.
    if (!figure->armature()) return;
    // A plain pointer, because the listeners are held by the figure and its armature. A shared one
    // would make the figure keep itself alive.
    const auto play = [it = figure.get()](std::string_view motion) { it->playAll(motion); };
    figure->on<stage::TouchEvent>([play](const stage::TouchEvent& event) {
        if (event.touch.phase == stage::Phase::Ended) play("atk_normal_0_1");
    });
    // Whichever motion ends, "wait" follows, so the figure comes back to rest after the attack
    // that a tap plays.
    figure->armature()->on<stage::MotionComplete>(whileAlive([play](stage::Event&) { play("wait"); }));
}

void UnitDetailDialog::addPicture() {
    _picture = stage::make<ImageWrapper>(_assetManager->getTexture(fileName("picture")));
    _picture->setName("picture");
    _picture->setWidth(PICTURE_SIZE);
    _picture->setHeight(PICTURE_SIZE);
    // switchLook() tells from this alpha which of the two is shown, so the picture has to start at
    // exactly 0, with the figure visible.
    _picture->setAlpha(0);
    addAnimated(holderOf(_picture));
}

void UnitDetailDialog::addPanels() {
    const auto panels = put(stage::make<UnitDetailPanelContainer>(_skills, *_assetManager), PANELS);
    panels->voiceButton->on<stage::Triggered>([this] { playVoice(); });
    // Without a picture _picture stays null, and switchLook() would use it. Hiding the button
    // keeps that from being reached.
    panels->switchingButton->setVisible(_hasPicture);
    panels->switchingButton->on<stage::Triggered>([this] { switchLook(); });
    _lockButton = panels->lockButton;
    _lockButton->setVisible(_parameter->isShowLockButton);
    _lockButton->on<stage::Triggered>([this] { toggleLock(); });
    // Needs _lockButton, which has been set just above. The first state of the button thus comes
    // from the table too.
    showStoredLock();
    put(stage::make<UnitDetailTextFieldContainer>(_parameter->userUnitData, _master, _skills), PANELS);
}

void UnitDetailDialog::addAlert() {
    _alertBackdrop = addChild(VantorCommonAssetManager::instance().createQuadImage());
    _alertBackdrop->setVisible(false);
    _alertWindow = addChild(create<UnitDetailAlertWindow>());
    // The window is placed by its middle and grows from there when it scales in.
    centerPivot(*_alertWindow);
    _alertWindow->setPosition(ViewPort::instance().centerPoint().x, ViewPort::instance().centerPoint().y);
    _alertWindow->setVisible(false);
    _alertWindow->on<stage::Triggered>([this] { hideAlert(); });
}

void UnitDetailDialog::creationCompleteHandler() {
    _onTriggeredDeviceBackKey = [this] { close(); };
    DialogBase::creationCompleteHandler();
}

void UnitDetailDialog::playVoice() {
    // Repeated taps would otherwise let several voices sound over each other.
    _assetManager->stopAllSEAndVoice();
    _assetManager->playVoice(fileName(std::to_string(MathUtil::getRandomNumber(1, VOICES))));
}

void UnitDetailDialog::switchLook() {
    // Taps during a fade are dropped, so that the alpha read below is a settled 0 or 1 and not a
    // value on the way.
    if (_fade.isRunning()) return;
    // The look that goes vanishes at once, and the other fades in from 0. On the first tap the
    // picture has alpha 0, so the figure is set to 0 and the picture rises to 1. On the second the
    // picture is at 1, so it is set to 0 and the figure rises.
    const bool showsPicture = _picture->alpha() <= 0;
    (showsPicture ? _figure : _picture)->setAlpha(0);
    _figure->setTouchable(!showsPicture); // a touch on the picture closes, as beside it
    _fade = stage::Tween::start(showsPicture ? *_picture : *_figure, SWITCH_SECONDS, "easeOut").alpha(1);
}

// From the table: the record that the dialog was given may be older than the last answer.
void UnitDetailDialog::showStoredLock() {
    if (!_lockButton) return; // still loading
    const auto stored = TUserUnitModel::findone({{"user_unit_id", _parameter->userUnitData.user_unit_id}});
    // A unit that has no stored row is shown as not locked.
    _lockButton->setLocked(stored && stored->locked != 0);
}

void UnitDetailDialog::toggleLock() {
    // After a retry the answer finds this dialog gone, and another built in its place.
    const auto answered = [alert = whileAlive([this] { showAlert(); })](const stage::Value&) mutable {
        if (auto* const open = dynamic_cast<UnitDetailDialog*>(DialogController::currentDialog().get()))
            open->showStoredLock();
        // Comes after the button has been updated, since showAlert() chooses its words by the
        // state of the button.
        alert();
    };
    // Asks for the opposite of what is shown: 0 for a locked unit, 1 for an unlocked one. The
    // button itself is not changed yet. If the request is not sent, the controls stay as they are
    // and the player can tap again.
    if (!send<LockUnitAPI>(_parameter->userUnitData.user_unit_id, _lockButton->locked() ? 0 : 1, answered)) return;
    // Keeps a second request from being started, and a touch from closing the dialog, until
    // hideAlert() switches both on again.
    _lockButton->setTouchable(false);
    _dimming->setTouchable(false);
}

void UnitDetailDialog::showAlert() {
    // The back key does nothing while the window grows. After that it hides the alert instead of
    // closing the dialog.
    _onTriggeredDeviceBackKey = nullptr;
    _alertWindow->setAlertContent(
        getString(_lockButton->locked() ? "ユニットを保護しました" : "ユニット保護を解除しました"));
    // The same window is used each time, so it is set back to its full look, whatever the last
    // hide animation has left.
    _alertWindow->setAlpha(1);
    _alertWindow->setScale(1);
    _alertWindow->setDisplayAnimation(
        std::make_shared<UIAnimationData>(_alertWindow, UIAnimationData::ANIMATION_TYPE_SCALE_IN));
    _alertBackdrop->setVisible(true);
    _alertWindow->setVisible(true);
    _alertWindow->setTouchable(true);
    _alertWindow->startDisplayAnimation([this] { _onTriggeredDeviceBackKey = [this] { hideAlert(); }; });
}

void UnitDetailDialog::hideAlert() {
    // Switched off at once, so that a second tap on the button cannot start the hide animation
    // again.
    _alertWindow->setTouchable(false);
    _alertWindow->startHideAnimation([this] {
        _alertBackdrop->setVisible(false);
        _alertWindow->setVisible(false);
        // The dialog gets its controls and its own back key action back only when the window is
        // gone.
        _lockButton->setTouchable(true);
        _dimming->setTouchable(true);
        _onTriggeredDeviceBackKey = [this] { close(); };
    });
    _onTriggeredDeviceBackKey = nullptr;
}

void UnitDetailDialog::close() {
    // The fade is stopped first, so that it does not go on changing a figure or picture that is
    // being disposed.
    _fade.cancel();
    // The callback keeps the parameter and not the dialog, which has been disposed by then. The
    // function is taken out before it is called, so it runs at most once, even if the same
    // parameter comes by here again.
    DialogController::closeDialog(1, [parameter = _parameter] {
        if (const Callback closed = std::exchange(parameter->completeCallback, nullptr)) closed();
    });
}
