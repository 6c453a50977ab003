/*
 * Lays pages side by side on a strip and slides it behind a clip. Touches only set a goal and a
 * motion; the frame handler moves the strip towards that goal, following the finger or gliding to
 * a page, and reports when a glide has come to rest. Taps on page contents are judged separately
 * from drags. The bar at the end draws a row of dots with a cursor and is set by its caller.
 */
#include "client/ui/common/HorizontalSlideView.h"

#include "client/ui/common/panels.h"
#include "stage/Stage.h"

#include <stdexcept>

namespace {

constexpr double SURPLUS = 30;                     // points beyond the first and the last page, with the finger down
constexpr double FOLLOW = 4, GLIDE = 3;            // the part of the way left that a frame covers
constexpr double SWIPE_TIME = 240, SWIPE_WAY = 5;  // at most so many milliseconds, at least so many points
constexpr double DOT_PITCH = 40, RAIL_HEIGHT = 32; // and the rail reaches as far beyond the outer dots

std::shared_ptr<ImageWrapper> centred(std::string_view name) {
    auto image = commonImage(name);
    image->setPivot(image->width() / 2, image->height() / 2);
    return image;
}

} // namespace

HorizontalSlideView::HorizontalSlideView(int clipWidth, int clipHeight, Pages pageContainerArray)
    : width_(clipWidth), pages_(std::move(pageContainerArray)) {
    setTouchable(true);
    setClip(stage::Rect{0, 0, static_cast<double>(clipWidth), static_cast<double>(clipHeight)});
    // An invisible sheet takes touches where the pages leave gaps.
    const auto touchArea = addChild(stage::make<QuadWrapper>(clipWidth, clipHeight, 0));
    touchArea->setAlpha(0);
    touchArea->setTouchable(true);
    strip_ = addChild(stage::make<SpriteWrapper>());
    strip_->setTouchable(true);
    for (std::size_t i = 0; i < pages_.size(); ++i)
        strip_->addChild(pages_[i])->setPosition(static_cast<double>(i) * clipWidth, 0);
    move(0);
    if (!pages_.empty()) on(this, &HorizontalSlideView::touchHandler);
}

// Every change of place goes through here, so that pages wholly outside the clip are hidden. With
// a width of 960 and x at -480, pages 0 and 1 show; at -960 only page 1 does.
void HorizontalSlideView::move(double x) {
    strip_->setX(x);
    for (const auto& page : pages_) page->setVisible(std::abs(page->x() + x) < width_);
}

void HorizontalSlideView::touchHandler(stage::TouchEvent& event) {
    const stage::Touch& touch = event.touch;
    switch (touch.phase) {
    case stage::Phase::Began:
        motion_ = Motion::Follow;
        // A press during a glide takes the page being glided to as its starting point.
        target_ = placeOf(page_);
        pressTime_ = touch.time;
        pressPlace_ = strip_->x();
        taps_.begin(touch);
        on(this, &HorizontalSlideView::enterFrameHandler);
        break;
    case stage::Phase::Moved:
        // The goal moves with the finger but stays within the surplus: three pages of 960 allow
        // -1950 to 30.
        target_ = std::clamp(target_ + touch.in(root()).x - touch.previousIn(root()).x, placeOf(maxPage()) - SURPLUS,
                             SURPLUS);
        break;
    case stage::Phase::Ended:
        // The page is worked out before the tap functions run, as they may move or dispose this
        // view. A tap keeps the current page, whatever the strip's small shift.
        const int next = pageAfterDrag(touch.time - pressTime_);
        const bool isTap = taps_.end(touch);
        if (!isDisposed()) glideTo(isTap ? page_ : next);
    }
}

// A swipe goes by direction, a slow drag by the nearer page. With a width of 960 and a start at
// -960, a quick move to -1000 has passed 1 page and goes on to 2, while one to -900 has passed 0
// and goes back to 0. A slow drag to -1500 is 540 into page 1, more than half, and gives 2.
int HorizontalSlideView::pageAfterDrag(double duration) const {
    const double x = strip_->x(), way = x - pressPlace_;
    const bool isSwipe = duration <= SWIPE_TIME && std::abs(way) >= SWIPE_WAY;
    const int passed = static_cast<int>(-x / width_); // whole pages
    const bool isPastHalf = -x - passed * width_ > width_ / 2.0;
    const bool goesOn = isSwipe ? way < 0 : isPastHalf;
    return std::clamp(passed + (goesOn ? 1 : 0), 0, maxPage());
}

void HorizontalSlideView::glideTo(int page) {
    page_ = page;
    motion_ = Motion::Glide;
    on(this, &HorizontalSlideView::enterFrameHandler);
}

void HorizontalSlideView::slide(int step) {
    if (page_ + step >= 0 && page_ + step <= maxPage()) glideTo(page_ + step);
}

// Jumps without a glide or a SlideComplete, and does nothing while the strip is moving.
void HorizontalSlideView::setPage(int pageNumber) {
    if (slideMovingFlag() || pages_.empty()) return;
    page_ = std::clamp(pageNumber, 0, maxPage());
    move(placeOf(page_));
}

void HorizontalSlideView::enterFrameHandler(stage::FrameEvent&) {
    // Here no end of touch will settle the page. A duration just over the swipe limit makes the
    // half-page rule decide.
    if (motion_ == Motion::Follow && !stage::Stage::instance().isTouched()) // what lay under the finger has gone
        glideTo(pageAfterDrag(SWIPE_TIME + 1));
    const double x = strip_->x(), goal = motion_ == Motion::Glide ? placeOf(page_) : target_;
    // Following goes on even at the goal, since the finger may move again. A glide covers a third
    // of the rest in each frame, so it would never quite arrive; below one point it snaps.
    if (motion_ == Motion::Follow || std::abs(goal - x) >= 1) {
        move(x + (goal - x) / (motion_ == Motion::Glide ? GLIDE : FOLLOW));
        return;
    }
    move(goal);
    motion_ = Motion::Rest;
    // The handler is removed before listeners are told. In the other order, a glide begun by a
    // listener would lose its frames.
    off(this, &HorizontalSlideView::enterFrameHandler);
    dispatch(SlideComplete{});
}

void HorizontalSlideView::addTouch(const std::shared_ptr<stage::DisplayObject>& targetChild,
                                   std::function<void()> touchCallback, int fixedWidth, int fixedHeight) {
    constexpr const char* NO_CHILD =
        "このクラスのコンストラクタで指定されたコンテナーに追加されていないインスタンスが指定"
        "されていない可能性があります。";
    if (!targetChild->parent()) throw std::invalid_argument(std::string("親のインスタンスがnullです。") + NO_CHILD);
    // The target must be a direct child of a page; deeper descendants are refused.
    if (targetChild->parent()->parent() != strip_.get()) throw std::invalid_argument(NO_CHILD);
    taps_.add(targetChild, std::move(touchCallback), fixedWidth, fixedHeight);
}

void HorizontalSlideView::dispose() {
    taps_.clear();
    pages_.clear();
    SpriteWrapper::dispose();
}

PageControllBar::PageControllBar(int maxPageIndex) : cursor_(centred("pageIndex_cursor")) {
    setMaxPageIndex(maxPageIndex);
}

// Dots are centred on 0: a highest index of 3 gives -60, -20, 20 and 60.
double PageControllBar::placeOf(int page) const {
    return DOT_PITCH * (page - maxPageIndex_ / 2.0);
}

void PageControllBar::setCurrentPageIndex(int value) {
    currentPageIndex_ = value;
    cursor_->setX(placeOf(value));
}

void PageControllBar::setMaxPageIndex(int value) {
    maxPageIndex_ = value;
    // All is rebuilt for the new count, with the cursor added last so that it lies above the dots.
    // For an index of 3 the rail is 184 wide, from -92 to 92.
    removeChildren();
    addChild(stage::make<CommonPanel<Scale3Image, "pageIndex_rail_3pts", 32, 16>>(DOT_PITCH * value + 2 * RAIL_HEIGHT))
        ->setPosition(placeOf(0) - RAIL_HEIGHT, -RAIL_HEIGHT / 2);
    for (int i = 0; i <= value; ++i) addChild(centred("pageIndex_dots"))->setX(placeOf(i));
    addChild(cursor_);
    setCurrentPageIndex(currentPageIndex_);
}
