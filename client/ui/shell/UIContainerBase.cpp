/*
 * Takes a view from loading to release. initialize starts the loading, skeletal packs before
 * files, and the final progress report leads to createContents. An override of loadAssets calls
 * the base's last, because that call starts the loading. leave begins the final hide, and from
 * then on `_leaving` turns away touches, the back key, new shows and swaps. dispose stops the
 * sounds and lets go of files, bars and handlers.
 */
#include "client/ui/shell/UIContainerBase.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/TitleBar.h"
#include "client/ui/widgets/InformationBar.h"
#include "stage/loop/TouchOffer.h"

namespace {

constexpr double INFORMATION_BAR_Y = 528;
constexpr double TITLE_BAR_DURATION_SCALE = 1.2;

} // namespace

UIContainerBase::UIContainerBase() = default;
UIContainerBase::~UIContainerBase() = default;

void UIContainerBase::initialize() {
    setTouchable(true);
    _assetManager = stage::make<VantorAssetManager>();
    loadAssets();
}

SkeletalAssetManager& UIContainerBase::packs() {
    if (!_skeletalAssetManager) _skeletalAssetManager = stage::make<SkeletalAssetManager>();
    return *_skeletalAssetManager;
}

void UIContainerBase::loadAssets() {
    // Tests the member and does not call packs(), which would create a manager for a view that has
    // no packs.
    if (!_skeletalAssetManager) {
        loadFiles();
        return;
    }
    _skeletalAssetManager->loadQueue(whileAlive([this](double progress) {
        // Progress of the packs is not passed on: progressAssetsLoadHandler hears of the files
        // alone.
        if (progress >= 1) loadFiles();
    }));
}

void UIContainerBase::loadFiles() {
    _assetManager->loadQueue(whileAlive([this](double progress) { progressAssetsLoadHandler(progress); }));
}

void UIContainerBase::progressAssetsLoadHandler(double progress) {
    if (progress >= 1) completeAssetsLoadHandler();
}

void UIContainerBase::completeAssetsLoadHandler() {
    createContents();
}

const UIContainerBase::Callback& UIContainerBase::onTriggeredDeviceBackKey() const {
    // Static because a reference to it is returned, which has to outlive the call.
    static const Callback none;
    return isLeaving() ? none : _onTriggeredDeviceBackKey;
}

// What leaves goes on taking touches, and does nothing with them, or they would reach what lies behind.
stage::DisplayObject* UIContainerBase::hit(stage::Point point) {
    if (!isLeaving()) return AnimatedContainer::hit(point);
    // The view itself is the answer, not a child, so that no button inside it gets the touch.
    return visible() && bounds().contains(point) ? this : nullptr;
}

void UIContainerBase::setTitleBar(const std::string& title, bool backButtonEnabled) {
    if (_titleBar) {
        removeDisplayAnimation(*_titleBar);
        _titleBar->removeFromParent(true);
    }
    _titleBar = stage::make<TitleBar>(title, backButtonEnabled);
    _titleBar->setX(ViewPort::instance().horizontalPadding());
    // Its only touchable part is the back button, which acts on the press.
    _titleBar->on<stage::TouchEvent>([this](stage::TouchEvent& event) {
        if (event.touch.phase == stage::Phase::Began) touchTitleBarHandler();
    });
    if (backButtonEnabled) {
        _onTriggeredDeviceBackKey = [this] {
            if (touchable()) touchTitleBarHandler(); // else a button has started a page change already
        };
    }
    auto animation = std::make_shared<UIAnimationData>(_titleBar, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_TOP);
    animation->setDurationScale(TITLE_BAR_DURATION_SCALE);
    addChildAndSetDisplayAnimation(std::move(animation));
}

void UIContainerBase::touchTitleBarHandler() {
    PageController::closePage();
}

void UIContainerBase::setInformationBar(const std::string& body) {
    if (_informationBar) {
        removeDisplayAnimation(*_informationBar);
        _informationBar->removeFromParent(true);
    }
    _informationBar = stage::make<InformationBar>();
    _informationBar->setText(body);
    put(_informationBar, {0, INFORMATION_BAR_Y});
}

void UIContainerBase::startDisplayAnimation(Callback callback) {
    // The callback is dropped along with the request, not called.
    if (isLeaving()) return;
    if (_informationBar && _informationBar->alpha() > 0) _informationBar->setAlpha(0);
    AnimatedContainer::startDisplayAnimation(std::move(callback));
}

void UIContainerBase::leave(Callback gone) {
    // Set before the hide starts, as startHideAnimation is virtual: an override that asks for a
    // show or a swap on its way to the base is refused.
    _leaving = Leaving::Asked;
    dropSwap();
    setTouchable(false);
    stage::refuseTouches(*this);
    startHideAnimation(std::move(gone));
}

void UIContainerBase::startHideAnimation(Callback callback) {
    // Without leave the state is No, and a view may hide again and again. leave sets Asked, which
    // lets one call through and turns into Hiding; calls after that end here and their callbacks
    // are dropped, so that the one given to leave keeps its place.
    if (_leaving == Leaving::Hiding) return;
    if (_leaving == Leaving::Asked) _leaving = Leaving::Hiding;
    if (_informationBar && _informationBar->alpha() > 0) {
        setDisplayAnimation(std::make_shared<UIAnimationData>(_informationBar));
        _informationBar->setAlpha(1); // fades from full opacity
    }
    AnimatedContainer::startHideAnimation(std::move(callback));
}

void UIContainerBase::swapContents(Callback change, Staying staying, Callback shown) {
    if (isLeaving()) return;
    // Both bars join what the caller wants to keep, so that callers need not name them.
    staying.insert(staying.end(), {_titleBar.get(), _informationBar.get()});
    swap(std::move(change), std::move(staying), std::move(shown));
}

void UIContainerBase::dispose() {
    // There is no manager yet if the view is disposed of before initialize has run.
    if (_assetManager) {
        _assetManager->stopAllSEAndVoice();
        _assetManager->purge();
    }
    if (_skeletalAssetManager) _skeletalAssetManager->dispose();
    _assetManager.reset();
    _onTriggeredDeviceBackKey = nullptr;
    _titleBar.reset();
    _informationBar.reset();
    AnimatedContainer::dispose();
}
