// A view that shows itself on a layer of the root and is held by nobody: whoever opens it forgets it. It lives until it
// is disposed or leaves the stage; the way to the title ends it too, also while it is still loading.
//
//     LayerViewBase::open<NewUnitEffect>(unit, whileAlive([this] { goOn(); }));
//
//     void NewUnitEffect::initialize() { lockPage(); LayerViewBase::initialize(); }
//     void NewUnitEffect::createContents() {
//         …
//         LayerViewBase::createContents();
//         DelayFrameUtil::call(2, [this] { fadeIn(0.25, [this] { hidePage(); }); }, life());
//     }
//     void NewUnitEffect::touched() { releasePage(); fadeOut(0.3, [this] { close(_ended, 2); }); }
#pragma once

#include "client/ui/shell/UIContainerBase.h"
#include "client/ui/shell/layers.h"

class HiddenBars;
class LockedBars;

class LayerViewBase : public UIContainerBase {
public:
    template <class View, class... Args> static std::shared_ptr<View> open(Args&&... args) {
        static_assert(std::is_base_of_v<LayerViewBase, View>, "nobody would hold it");
        return create<View>(std::forward<Args>(args)...);
    }
    static void disposeAll(); // for the title; nobody is called back, not by a view that has just closed either

    ~LayerViewBase() override;
    void dispose() override; // leaves its layer, and releases the page

protected:
    explicit LayerViewBase(int displayPriority = DisplayPriorityKey::HIGH);
    void initialize() override;

    void enterLayer();                                     // on top of all that is there but an open dialog
    void fadeIn(double seconds, Callback shown = nullptr); // enters its layer, transparent at first
    void fadeOut(double seconds, Callback gone);
    // Disposes the view, and calls back so many frames later; with 0, at once.
    void close(Callback closed = nullptr, int delayFrames = 0);

    // "The page" is the one that is current at the first of these calls, whichever is current later.
    void endWithPage();    // the view is disposed when the page leaves the stage
    void lockPage();       // page, header and footer take no touches
    void hidePage();       // page, header and footer are not seen
    void showPage();       // undoes the hiding
    void releasePage();    // undoes both, as far as no other such view still asks for them
    void keepPageHidden(); // the page is about to be replaced: only header and footer come back

private:
    [[nodiscard]] std::shared_ptr<UIContainerBase> page();
    template <class Asks> [[nodiscard]] bool anyViewOverPage(Asks asks) const;

    const int _displayPriority;
    std::weak_ptr<UIContainerBase> _page;
    bool _knowsPage = false, _keepsPageHidden = false;
    stage::Listener _removal, _pageRemoval;
    std::unique_ptr<LockedBars> _lockedBars;
    std::unique_ptr<HiddenBars> _hiddenBars;
};
