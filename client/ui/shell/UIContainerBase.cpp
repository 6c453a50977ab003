#include "client/ui/shell/UIContainerBase.h"

#include "client/error/ErrorLogger.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/shell/CommonDownloadErrorDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/TitleBar.h"
#include "client/ui/widgets/InformationBar.h"
#include "client/utils/SimpleTimer.h"

#include <algorithm>
#include <limits>

namespace {

constexpr double INFORMATION_BAR_Y = 528;
constexpr double TITLE_BAR_DURATION_SCALE = 1.2;

} // namespace

UIContainerBase::UIContainerBase() = default;
UIContainerBase::~UIContainerBase() = default;

void UIContainerBase::begin(Callback creationCompleteCallback) {
    _creationCompleteCallback = std::move(creationCompleteCallback);
    initialize();
    // Off the stage an animation stands still; it goes on when another is started.
    on<stage::RemovedFromStage>([this] { off(this, &UIContainerBase::enterFrameOnAnimationHandler); });
}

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
    if (!_skeletalAssetManager) {
        loadFiles();
        return;
    }
    _skeletalAssetManager->loadQueue(whileAlive([this](double progress) {
        if (progress >= 1) loadFiles();
    }));
}

void UIContainerBase::loadFiles() {
    _assetManager->on<DownloadError>([this](DownloadError& event) {
        ErrorLogger::logError(event.error);
        CommonDownloadErrorDialog::ask(event.error, whileAlive([this] { _assetManager->retryCurrentDownload(); }));
    });
    _assetManager->loadQueue(whileAlive([this](double progress) { progressAssetsLoadHandler(progress); }));
}

void UIContainerBase::progressAssetsLoadHandler(double progress) {
    if (progress < 1) return;
    _assetManager->off<DownloadError>();
    completeAssetsLoadHandler();
}

void UIContainerBase::completeAssetsLoadHandler() {
    createContents();
}

void UIContainerBase::createContents() {
    creationCompleteHandler();
}

void UIContainerBase::creationCompleteHandler() {
    if (const Callback callback = std::exchange(_creationCompleteCallback, nullptr)) callback();
}

const UIContainerBase::Callback& UIContainerBase::onTriggeredDeviceBackKey() const {
    static const Callback none;
    return isLeaving() ? none : _onTriggeredDeviceBackKey;
}

// Whatever a late answer sets touchable again.
stage::DisplayObject* UIContainerBase::hit(stage::Point point) {
    return isLeaving() ? nullptr : SpriteWrapper::hit(point);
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

std::shared_ptr<stage::DisplayObject>
UIContainerBase::addChildAndSetDisplayAnimation(std::shared_ptr<UIAnimationData> animation) {
    const std::shared_ptr<stage::DisplayObject> child = addChild(animation->target());
    setDisplayAnimation(std::move(animation));
    return child;
}

void UIContainerBase::setDisplayAnimation(std::shared_ptr<UIAnimationData> animation) {
    removeDisplayAnimation(*animation->target());
    _animationDataList.push_back(std::move(animation));
}

void UIContainerBase::removeDisplayAnimation(const stage::DisplayObject& target) {
    std::erase_if(_animationDataList, [&](const auto& it) { return it->target().get() == &target; });
}

void UIContainerBase::removeDisplayAnimations() {
    _animationDataList.clear();
}

void UIContainerBase::startDisplayAnimation(Callback callback) {
    if (isLeaving()) return;
    if (_informationBar && _informationBar->alpha() > 0) _informationBar->setAlpha(0);
    startAnimation(false, std::move(callback));
}

void UIContainerBase::leave(Callback gone) {
    _leaving = Leaving::Asked;
    setTouchable(false);
    startHideAnimation(std::move(gone));
}

void UIContainerBase::startHideAnimation(Callback callback) {
    if (_leaving == Leaving::Hiding) return;
    if (_leaving == Leaving::Asked) _leaving = Leaving::Hiding;
    if (_informationBar && _informationBar->alpha() > 0) {
        setDisplayAnimation(std::make_shared<UIAnimationData>(_informationBar));
        _informationBar->setAlpha(1); // fades from full opacity
    }
    reverseDelays();
    startAnimation(true, std::move(callback));
}

void UIContainerBase::swapContents(Callback change, std::vector<const stage::DisplayObject*> staying, Callback shown) {
    if (isLeaving()) return;
    const auto show = [this, swap = ++_swaps, shown = std::move(shown)] {
        if (swap == _swaps && !isLeaving()) startAnimation(false, shown);
    };
    const double hiddenFor = _staying.empty() ? 0 : _animationPassedTime; // a hide that has begun goes on
    staying.insert(staying.end(), {_titleBar.get(), _informationBar.get()});
    for (const auto& animation : _animationDataList) {
        if (std::ranges::count(staying, animation->target().get()))
            animation->step(std::numeric_limits<double>::max()); // it may still be on its way in
    }
    const bool hasAnimations = !_animationDataList.empty();
    reverseDelays();
    startAnimation(true, [this, change = std::move(change), show] {
        change();
        if (!isDisposed()) (void)SimpleTimer(show, 1, life());
    });
    if (!hasAnimations) return;
    _staying = std::move(staying);
    _animationPassedTime = hiddenFor;
}

// What was shown last leaves first.
void UIContainerBase::reverseDelays() {
    std::stable_sort(_animationDataList.begin(), _animationDataList.end(),
                     [](const auto& a, const auto& b) { return a->delay() > b->delay(); });
    const std::size_t count = _animationDataList.size();
    for (std::size_t i = 0; i < count; ++i) {
        const UIAnimationData& leaving = *_animationDataList[count - 1 - i];
        if (leaving.outAnimationData()) {
            leaving.outAnimationData()->setDelay(_animationDataList[i]->delay() * leaving.durationScale());
        }
    }
}

void UIContainerBase::startAnimation(bool hides, Callback callback) {
    _staying.clear();
    if (_animationDataList.empty()) {
        if (callback) callback();
        return;
    }
    _hides = hides;
    _animationCompleteCallback = std::move(callback);
    _animationPassedTime = 0;
    on(this, &UIContainerBase::enterFrameOnAnimationHandler);
}

void UIContainerBase::enterFrameOnAnimationHandler(stage::FrameEvent& event) {
    _animationPassedTime += event.passedTime;
    bool finished = true;
    for (const auto& animation : _animationDataList) {
        if (std::ranges::count(_staying, animation->target().get())) continue;
        UIAnimationData* const playing = _hides ? animation->outAnimationData() : animation.get();
        if (playing && !playing->step(_animationPassedTime)) finished = false;
    }
    if (!finished) return;
    _staying.clear();
    off(this, &UIContainerBase::enterFrameOnAnimationHandler);
    completeAnimationHandler();
}

void UIContainerBase::completeAnimationHandler() {
    // The callback may hide the container, as every page change does.
    if (const Callback callback = std::exchange(_animationCompleteCallback, nullptr)) callback();
}

void UIContainerBase::dispose() {
    if (_assetManager) {
        _assetManager->stopAllSEAndVoice();
        _assetManager->purge();
    }
    if (_skeletalAssetManager) _skeletalAssetManager->dispose();
    removeDisplayAnimations();
    _assetManager.reset();
    _creationCompleteCallback = _animationCompleteCallback = _onTriggeredDeviceBackKey = nullptr;
    _titleBar.reset();
    _informationBar.reset();
    SpriteWrapper::dispose();
}
