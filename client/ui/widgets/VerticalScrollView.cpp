/*
 * Moves a container of rows behind a fixed clip and keeps a scroll bar in step with it. Touches
 * and scrollTo() change only _scrollTargetY; the frame handler then brings the container nearer to
 * it each frame, updates the bar and takes itself off on arrival. Whatever changes the target or
 * the rows therefore has to register that handler again through startMoving(). Positions in points
 * run from 0 at the top down to minScrollY(), which is negative or 0.
 */
#include "client/ui/widgets/VerticalScrollView.h"

#include "client/ui/widgets/panels.h"
#include "stage/Stage.h"
#include "stage/base/numbers.h"

namespace {

constexpr double BAR_WIDTH = 8, BAR_DELAY = 0.04;

std::shared_ptr<Scale3Image> barImage(std::string_view name, double height) {
    return stage::make<Scale3Image>(Scale3Texture(commonTexture(name), 4, 8, Scale3Texture::DIRECTION_VERTICAL),
                                    BAR_WIDTH, height);
}

} // namespace

VerticalScrollBar::VerticalScrollBar(double clipHeight) : _clipHeight(clipHeight) {
    addChild(barImage("partsCommon_scrollBar_rail", clipHeight));
    _slider = addChild(barImage("partsCommon_scrollBar_slider", clipHeight));
}

// The slider takes the share of the rail that the window takes of the content: a clip of 384 over
// 768 of content gives 192, and position 0.5 puts it at y 96. Content shorter than the clip counts
// as just as tall, so the slider fills the rail and stays at 0.
void VerticalScrollBar::show(double contentHeight, double position) {
    const double height = _clipHeight * _clipHeight / std::max(contentHeight, _clipHeight);
    if (_slider->stretchedHeight() != height) _slider->setStretchedHeight(height);
    _slider->setY((_clipHeight - height) * position);
}

VerticalScrollView::VerticalScrollView(double clipWidth, double clipHeight)
    : VerticalScrollView(clipWidth, clipHeight, 1) {}

VerticalScrollView::VerticalScrollView(double clipWidth, double clipHeight, double touchMoveScale)
    : _clipHeight(clipHeight), _touchMoveScale(touchMoveScale) {
    setClip(stage::Rect{0, 0, clipWidth, clipHeight});
    // Added before the container, so it lies beneath the rows and they get their touches first.
    const auto hitArea = addChild(stage::make<QuadWrapper>(clipWidth, clipHeight, 0)); // takes touches between rows
    hitArea->setAlpha(0);
    hitArea->setTouchable(true);
    _container = addChild(stage::make<SpriteWrapper>());
    _container->setTouchable(true);
    _container->setCulling(true);
    _verticalScrollBar = stage::make<VerticalScrollBar>(clipHeight);
    _verticalScrollBar->setX(clipWidth - BAR_WIDTH);
    addAnimated(_verticalScrollBar, UIAnimationData::ANIMATION_TYPE_NONE, BAR_DELAY);
    on(this, &VerticalScrollView::touchHandler);
    // The first frame event starts the display animation, unless a caller has started or hidden
    // the list before.
    on(this, &VerticalScrollView::showAtFirst);
}

void VerticalScrollView::showAtFirst(stage::FrameEvent&) {
    startDisplayAnimation();
}

void VerticalScrollView::startDisplayAnimation(Callback callback) {
    // Without this the first frame would start the animation a second time and drop the caller's
    // callback.
    off(this, &VerticalScrollView::showAtFirst);
    AnimatedContainer::startDisplayAnimation(std::move(callback));
}

void VerticalScrollView::startHideAnimation(Callback callback) {
    // A list hidden before its first frame must not animate itself in again afterwards.
    off(this, &VerticalScrollView::showAtFirst);
    AnimatedContainer::startHideAnimation(std::move(callback));
}

// Answers 0 after dispose(), which lets go of the container.
int VerticalScrollView::numContents() const {
    return _container ? static_cast<int>(_container->numChildren()) : 0;
}

std::shared_ptr<stage::DisplayObject>
VerticalScrollView::addContentAndSetDisplayAnimation(std::shared_ptr<UIAnimationData> animationData) {
    const std::shared_ptr<stage::DisplayObject> content = addContent(animationData->target());
    setDisplayAnimation(std::move(animationData));
    return content;
}

// The list is measured again but not moved, even if it now stands beyond its new end;
// adjustScroll() brings it back.
std::shared_ptr<stage::DisplayObject> VerticalScrollView::removeContent(stage::DisplayObject& content, bool dispose) {
    const std::shared_ptr<stage::DisplayObject> removed = _container->removeChild(content, dispose);
    updateContentsBounds();
    return removed;
}

void VerticalScrollView::removeContents(int beginIndex, int endIndex, bool dispose) {
    _container->removeChildren(beginIndex, endIndex, dispose);
    updateContentsBounds();
}

// There is as much room below the last row as above the first.
double VerticalScrollView::contentHeight() const {
    const stage::Rect all = _container->bounds();
    return all.height + 2 * all.y;
}

// The container's y when the last row is in view: 600 of content in a clip of 384 gives -216.
// Content that fits gives 0, so there is no way to scroll.
double VerticalScrollView::minScrollY() const {
    return std::min(0.0, _clipHeight - contentHeight());
}

void VerticalScrollView::updateContentsBounds() {
    updateBar();
    startMoving();
}

void VerticalScrollView::updateBar() {
    if (_verticalScrollBar) _verticalScrollBar->show(contentHeight(), currentPosition());
}

void VerticalScrollView::startMoving() {
    on(this, &VerticalScrollView::enterFrameHandler);
}

double VerticalScrollView::currentPosition() const {
    // A container at -54 of -216 stands at 0.25. When everything fits, 0 / 0 is NaN, which clamp
    // would let through, hence orZero() before it. Positions beyond the ends count as the ends.
    return std::clamp(stage::orZero(_container->y() / minScrollY()), 0.0, 1.0);
}

void VerticalScrollView::setCurrentPosition(double value) {
    setCurrentScrollContainerPosition(minScrollY() * std::clamp(value, 0.0, 1.0));
}

// Sets target and container together; with the old target left in place, the next frames would
// ease the list back to it. The value is not clamped.
void VerticalScrollView::setCurrentScrollContainerPosition(double value) {
    _scrollTargetY = value;
    _container->setY(value);
    updateContentsBounds();
}

void VerticalScrollView::scrollTo(double targetY) {
    _scrollTargetY = targetY;
    startMoving();
}

void VerticalScrollView::adjustScroll() {
    // Judges where the container stands, not where it is heading, so a movement inside the range
    // goes on undisturbed.
    const double inside = std::clamp(_container->y(), minScrollY(), 0.0);
    if (inside != _container->y()) scrollTo(inside);
}

// Both values move by the same amount, so the distance left to cover stays as it was.
void VerticalScrollView::shift(double way) {
    _scrollTargetY += way;
    _container->setY(_container->y() + way);
}

void VerticalScrollView::touchHandler(stage::TouchEvent& event) {
    const stage::Touch& touch = event.touch;
    if (touch.phase == stage::Phase::Began) {
        _isTouching = true;
        // The target stays the same; the call is there to start the frame handler, which then runs
        // as long as the touch lasts.
        scrollTo(_scrollTargetY);
        return;
    }
    const double way = (touch.in(root()).y - touch.previousIn(root()).y) * _touchMoveScale;
    // Moves the target, not the container. With minScrollY() at -216 it may go from -266 to 50
    // while the finger is down; the last movement still counts before letGo() ends the touch.
    _scrollTargetY = std::clamp(_scrollTargetY + way, minScrollY() - EXCESSIVE_SCROLL_HEIGHT, EXCESSIVE_SCROLL_HEIGHT);
    if (touch.phase == stage::Phase::Ended) letGo();
}

// Draws a target beyond the ends back to the nearest one; the frame handler then eases the list
// there.
void VerticalScrollView::letGo() {
    _isTouching = false;
    _scrollTargetY = std::clamp(_scrollTargetY, minScrollY(), 0.0);
}

void VerticalScrollView::enterFrameHandler(stage::FrameEvent&) {
    if (_isTouching && !stage::Stage::instance().isTouched()) letGo(); // the row under the finger has gone
    const double left = _scrollTargetY - _container->y();
    // Arrived when less than one point would be left after this frame's step: 1.3 leaves 0.975 and
    // snaps to the target, 100 moves by 25 and goes on. During a touch it never counts as arrived,
    // so the handler stays on for the next movement.
    const bool hasArrived = !_isTouching && std::abs(left) * (1 - 1 / SCROLL_EASING_FACTOR) < 1;
    _container->setY(hasArrived ? _scrollTargetY : _container->y() + left / SCROLL_EASING_FACTOR);
    // After setY(), because the bar reads its position from the container.
    updateBar();
    if (hasArrived) off(this, &VerticalScrollView::enterFrameHandler);
}

void VerticalScrollView::completeAnimationHandler() {
    // Rows that slid or grew in have changed the bounds on their way, so they are measured once
    // more at rest.
    updateContentsBounds();
    AnimatedContainer::completeAnimationHandler();
}

// numContents() and updateBar() check for the pointers let go here; the other scroll methods use
// the container unchecked and must not be called afterwards.
void VerticalScrollView::dispose() {
    _container.reset();
    _verticalScrollBar.reset();
    AnimatedContainer::dispose();
}
