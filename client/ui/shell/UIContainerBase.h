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
// As with every AnimatedContainer, `create<View>(…)` makes and begins one.
#pragma once

#include "client/ui/widgets/AnimatedContainer.h"

class InformationBar;
class SkeletalAssetManager;
class TitleBar;
class VantorAssetManager;

class UIContainerBase : public AnimatedContainer {
public:
    UIContainerBase();
    ~UIContainerBase() override;

    // What the device's back key does while this is the current page or dialog; may be none.
    [[nodiscard]] virtual const Callback& onTriggeredDeviceBackKey() const;
    [[nodiscard]] stage::DisplayObject* hit(stage::Point point) override;
    void dispose() override;

    void startDisplayAnimation(Callback callback = nullptr) override;
    void startHideAnimation(Callback callback = nullptr) override;
    // Hides the contents, calls `change`, and shows what is registered then. The two bars stay where they are, and so
    // does `staying`. Of several swaps during one hide only the last is made; none is once the view is leaving.
    void swapContents(Callback change, Staying staying = {}, Callback shown = nullptr);
    // The last hide, which the two controllers begin. From then on the view takes no touches and no back key, and
    // starts no other show or hide: that would take the place of the callback that the controller waits for.
    void leave(Callback gone);
    [[nodiscard]] bool isLeaving() const { return _leaving != Leaving::No; }

protected:
    void initialize() override;
    virtual void loadAssets();
    virtual void progressAssetsLoadHandler(double progress);
    virtual void completeAssetsLoadHandler();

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

    void loadFiles();

    std::shared_ptr<SkeletalAssetManager> _skeletalAssetManager; // none until it is asked for
    Leaving _leaving = Leaving::No;
};
