// The base of every page, dialog and animated view. It loads its own files, builds its contents, reports that once,
// shows and hides itself with animations, and releases everything in its dispose.
//
//     class FriendListPage final : public PageBase {
//         void initialize() override;              // what the next two need; the base's last
//         void loadAssets() override;              // enqueue on _assetManager and packs(); the base's last
//         void createContents() override;          // children, bars, animations; the base's last
//         void creationCompleteHandler() override; // the base's first, which calls back and, for pages, shows them
//     };
//     void FriendListPage::createContents() {
//         setTitleBar(getString("フレンド"));
//         put(stage::make<CommonBasePanelA>(976, 492), {-8, 66});
//         put(list, {72, 120}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
//         PageBase::createContents();
//     }
//
// Constructors only store. `create<View>(…)` makes a view and begins it; one with nothing to load is complete, and has
// called back, when that returns.
#pragma once

#include "client/base/ViewPort.h"
#include "client/ui/widgets/UIAnimationData.h"
#include "client/ui/widgets/wrappers.h"

#include <functional>
#include <vector>

class InformationBar;
class SkeletalAssetManager;
class TitleBar;
class VantorAssetManager;

class UIContainerBase : public SpriteWrapper {
public:
    using Callback = std::function<void()>;

    UIContainerBase();
    ~UIContainerBase() override;

    // Loads and builds. Called once, on the complete object.
    void begin(Callback creationCompleteCallback = nullptr);

    // What the device's back key does while this is the current page or dialog; may be none.
    [[nodiscard]] virtual const Callback& onTriggeredDeviceBackKey() const;
    [[nodiscard]] stage::DisplayObject* hit(stage::Point point) override;
    void dispose() override;

    // Adds the animation's target on top, then registers the animation.
    std::shared_ptr<stage::DisplayObject> addChildAndSetDisplayAnimation(std::shared_ptr<UIAnimationData> animation);
    template <class Child>
    std::shared_ptr<Child> addAnimated(std::shared_ptr<Child> child,
                                       UIAnimationData::Type type = UIAnimationData::ANIMATION_TYPE_NONE,
                                       double delay = 0) {
        addChildAndSetDisplayAnimation(std::make_shared<UIAnimationData>(child, type, delay));
        return child;
    }
    // The same at a place on the central 960 points, which every screen shows.
    template <class Child>
    std::shared_ptr<Child> put(std::shared_ptr<Child> child, stage::Point place,
                               UIAnimationData::Type type = UIAnimationData::ANIMATION_TYPE_NONE, double delay = 0) {
        // First the place: the animation ends where it finds the child.
        child->setPosition(ViewPort::instance().horizontalPadding() + place.x, place.y);
        return addAnimated(std::move(child), type, delay);
    }
    void setDisplayAnimation(std::shared_ptr<UIAnimationData> animation); // at most one for each target
    void removeDisplayAnimation(const stage::DisplayObject& target);
    void removeDisplayAnimations();
    // All registered animations, forwards or in reverse. Without any, it calls back at once.
    virtual void startDisplayAnimation(Callback callback = nullptr);
    virtual void startHideAnimation(Callback callback = nullptr);
    // Hides the contents, calls `change`, and shows what is registered then. The two bars stay where they are, and so
    // does `staying`. Of several swaps during one hide only the last is made; none is once the view is leaving.
    void swapContents(Callback change, std::vector<const stage::DisplayObject*> staying = {}, Callback shown = nullptr);
    // The last hide, which the two controllers begin. From then on the view takes no touches and no back key, and
    // starts no other show or hide: that would take the place of the callback that the controller waits for.
    void leave(Callback gone);
    [[nodiscard]] bool isLeaving() const { return _leaving != Leaving::No; }

protected:
    virtual void initialize();
    virtual void loadAssets();
    virtual void progressAssetsLoadHandler(double progress);
    virtual void completeAssetsLoadHandler();
    virtual void createContents();
    virtual void creationCompleteHandler();
    virtual void completeAnimationHandler();

    // The view's skeletal packs. Those that are queued when the base's `loadAssets` runs are loaded before the files.
    [[nodiscard]] SkeletalAssetManager& packs();

    void setTitleBar(const std::string& title, bool backButtonEnabled = true);
    void setInformationBar(const std::string& body);
    // The title bar's back button, or the back key. Pages close themselves, dialogs too; menu pages go home.
    virtual void touchTitleBarHandler();

    std::shared_ptr<VantorAssetManager> _assetManager;
    std::shared_ptr<TitleBar> _titleBar;
    std::shared_ptr<InformationBar> _informationBar;
    Callback _onTriggeredDeviceBackKey;

private:
    enum class Leaving { No, Asked, Hiding }; // Asked: an override of the hide has not reached the base's yet

    void reverseDelays();
    void loadFiles();
    void startAnimation(bool hides, Callback callback);
    void enterFrameOnAnimationHandler(stage::FrameEvent& event);

    std::shared_ptr<SkeletalAssetManager> _skeletalAssetManager; // none until it is asked for
    Callback _creationCompleteCallback, _animationCompleteCallback;
    std::vector<std::shared_ptr<UIAnimationData>> _animationDataList;
    bool _hides = false;
    std::vector<const stage::DisplayObject*> _staying; // not empty exactly while a swap hides
    int _swaps = 0;
    Leaving _leaving = Leaving::No;
    double _animationPassedTime = 0;
};

template <class View, class... Args> [[nodiscard]] std::shared_ptr<View> create(Args&&... args) {
    auto view = stage::make<View>(std::forward<Args>(args)...);
    view->begin();
    return view;
}

// With a call for the moment at which the view is complete. That may come before this returns, so it is given the view.
template <class View, class... Args>
[[nodiscard]] std::shared_ptr<View> createThen(std::function<void(View&)> complete, Args&&... args) {
    auto view = stage::make<View>(std::forward<Args>(args)...);
    view->begin([call = std::move(complete), it = view.get()] { call(*it); });
    return view;
}
