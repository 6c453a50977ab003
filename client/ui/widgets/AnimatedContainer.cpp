/*
 * Plays the animations registered for a container's children, forwards to show them and through
 * their out animations to hide them. Building runs from begin through initialize and
 * createContents to creationCompleteHandler, and a subclass can override a step to complete later.
 * Showing, hiding and swapping share one clock, one direction and one callback, so a start with
 * animations replaces whatever was running, callback included. The frame handler advances the
 * clock and calls back once everything it plays has finished.
 */
#include "client/ui/widgets/AnimatedContainer.h"

#include "client/utils/SimpleTimer.h"
#include "stage/loop/TouchOffer.h"

#include <algorithm>
#include <limits>

void AnimatedContainer::begin(Callback creationCompleteCallback) {
    _creationCompleteCallback = std::move(creationCompleteCallback);
    initialize();
    // Off the stage an animation stands still; it goes on when another is started.
    on<stage::RemovedFromStage>([this] { off(this, &AnimatedContainer::enterFrameOnAnimationHandler); });
}

void AnimatedContainer::initialize() {
    setTouchable(true);
    createContents();
}

void AnimatedContainer::createContents() {
    creationCompleteHandler();
}

void AnimatedContainer::creationCompleteHandler() {
    // Emptied before the call, so a second pass through this handler calls nothing.
    if (const Callback callback = std::exchange(_creationCompleteCallback, nullptr)) callback();
}

std::shared_ptr<stage::DisplayObject>
AnimatedContainer::addChildAndSetDisplayAnimation(std::shared_ptr<UIAnimationData> animation) {
    const std::shared_ptr<stage::DisplayObject> child = addChild(animation->target());
    setDisplayAnimation(std::move(animation));
    return child;
}

void AnimatedContainer::setDisplayAnimation(std::shared_ptr<UIAnimationData> animation) {
    removeDisplayAnimation(*animation->target());
    _animationDataList.push_back(std::move(animation));
}

void AnimatedContainer::removeDisplayAnimation(const stage::DisplayObject& target) {
    std::erase_if(_animationDataList, [&](const auto& it) { return it->target().get() == &target; });
}

void AnimatedContainer::removeDisplayAnimations() {
    _animationDataList.clear();
}

void AnimatedContainer::startDisplayAnimation(Callback callback) {
    // Ends the refusal of touches that an earlier hide has set up.
    off<stage::TouchOffer>();
    startAnimation(false, std::move(callback));
}

void AnimatedContainer::startHideAnimation(Callback callback) {
    stage::refuseTouches(*this); // rather than letting them through to what lies behind
    reverseDelays();
    startAnimation(true, std::move(callback));
}

// Each swap takes a number, and its show runs only while that number is the latest. If a second
// swap raises _swaps from 1 to 2, the show of the first still holds 1 and does nothing; dropSwap
// uses the same effect.
void AnimatedContainer::swap(Callback change, Staying staying, Callback shown) {
    const auto show = [this, swap = ++_swaps, shown = std::move(shown)] {
        if (swap == _swaps) startAnimation(false, shown);
    };
    const double hiddenFor = _staying.empty() ? 0 : _animationPassedTime; // a hide that has begun goes on
    for (const auto& animation : _animationDataList) {
        if (std::ranges::count(staying, animation->target().get()))
            animation->step(std::numeric_limits<double>::max()); // it may still be on its way in
    }
    // Read before the start: with an empty list startAnimation calls the change at once, and that
    // may register new animations.
    const bool hasAnimations = !_animationDataList.empty();
    reverseDelays();
    startAnimation(true, [this, change = std::move(change), show] {
        change();
        // The change may have disposed of the container, in which case nothing is left to show.
        if (!isDisposed()) (void)SimpleTimer(show, 1, life());
    });
    if (!hasAnimations) return;
    // These two come after startAnimation, which clears the one and sets the other to 0. Set
    // earlier, they would be lost, and a hide already under way would begin again.
    _staying = std::move(staying);
    _animationPassedTime = hiddenFor;
}

// What was shown last leaves first.
void AnimatedContainer::reverseDelays() {
    // Delays are mirrored by pairing the sorted list with itself from both ends. Delays of 0, 100
    // and 300 are sorted to 300, 100, 0; the child that came at 0 then leaves at 300 and the one
    // that came at 300 leaves at 0, each times its own duration scale. The delays for showing stay
    // as they are, so this can be repeated.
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

void AnimatedContainer::startAnimation(bool hides, Callback callback) {
    _staying.clear();
    if (_animationDataList.empty()) {
        if (callback) callback();
        return;
    }
    _hides = hides;
    _animationCompleteCallback = std::move(callback);
    _animationPassedTime = 0;
    on(this, &AnimatedContainer::enterFrameOnAnimationHandler);
}

void AnimatedContainer::enterFrameOnAnimationHandler(stage::FrameEvent& event) {
    _animationPassedTime += event.passedTime;
    bool finished = true;
    for (const auto& animation : _animationDataList) {
        if (std::ranges::count(_staying, animation->target().get())) continue;
        // Without an out animation a child counts as finished in a hide and does not hold up the
        // callback.
        UIAnimationData* const playing = _hides ? animation->outAnimationData() : animation.get();
        if (playing && !playing->step(_animationPassedTime)) finished = false;
    }
    if (!finished) return;
    // All this is cleared before the callback, which may start the next animation. Taking the
    // handler off afterwards would stop that one.
    _staying.clear();
    off(this, &AnimatedContainer::enterFrameOnAnimationHandler);
    completeAnimationHandler();
}

void AnimatedContainer::completeAnimationHandler() {
    // The callback may hide the container, as every page change does.
    if (const Callback callback = std::exchange(_animationCompleteCallback, nullptr)) callback();
}

void AnimatedContainer::dispose() {
    // Animations and callbacks go first, and with them the references they hold to children and to
    // whatever the callers captured.
    removeDisplayAnimations();
    _creationCompleteCallback = _animationCompleteCallback = nullptr;
    SpriteWrapper::dispose();
}
