// A container that builds itself on the complete object and shows and hides its children with animations. It knows no
// screen: lists are such containers, and so is the base of all pages and dialogs.
//
// Constructors only store. `create<View>(…)` makes one and begins it; one with nothing to load is complete, and has
// called back, when that returns.
#pragma once

#include "client/base/ViewPort.h"
#include "client/ui/widgets/UIAnimationData.h"
#include "client/ui/widgets/wrappers.h"

#include <functional>
#include <vector>

class AnimatedContainer : public SpriteWrapper {
public:
    using Callback = std::function<void()>;

    // Builds it. Called once, on the complete object.
    void begin(Callback creationCompleteCallback = nullptr);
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

protected:
    using Staying = std::vector<const stage::DisplayObject*>;

    virtual void initialize();
    virtual void createContents();
    virtual void creationCompleteHandler();
    virtual void completeAnimationHandler();

    // Hides all but `staying`, calls `change`, and shows what is registered then. Of several swaps during one hide only
    // the last is made.
    void swap(Callback change, Staying staying, Callback shown);
    void dropSwap() { ++_swaps; } // nothing is shown at its end any more

private:
    void reverseDelays();
    void startAnimation(bool hides, Callback callback);
    void enterFrameOnAnimationHandler(stage::FrameEvent& event);

    Callback _creationCompleteCallback, _animationCompleteCallback;
    std::vector<std::shared_ptr<UIAnimationData>> _animationDataList;
    bool _hides = false;
    Staying _staying; // not empty exactly while a swap hides
    int _swaps = 0;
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
