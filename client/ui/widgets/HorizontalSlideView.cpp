/*
 * Lays the pages out on one strip and moves that strip behind the clip. A press starts the
 * following, and from then on a handler that runs once a frame does the moving: a drag changes
 * just the target, and lifting the finger picks a page and switches to gliding. The strip's x is
 * what the steps share, for the page is chosen from where the strip stands, not from the finger.
 * The dot bar keeps an index of its own.
 */
#include "client/ui/widgets/HorizontalSlideView.h"

#include "client/ui/widgets/panels.h"
#include "stage/Stage.h"

#include <stdexcept>

namespace {

constexpr double SURPLUS = 30;                     // points beyond the first and the last page, with the finger down
constexpr double FOLLOW = 4, GLIDE = 3;            // each frame covers the remaining way divided by this
constexpr double SWIPE_TIME = 240, SWIPE_WAY = 5;  // at most so many milliseconds, at least so many points
constexpr double DOT_PITCH = 40, RAIL_HEIGHT = 32; // and the rail reaches as far beyond the outer dots

} // namespace

HorizontalSlideView::HorizontalSlideView(int clipWidth, int clipHeight, Pages pageContainerArray)
    : _width(clipWidth), _pages(std::move(pageContainerArray)) {
    setTouchable(true);
    setClip(stage::Rect{0, 0, static_cast<double>(clipWidth), static_cast<double>(clipHeight)});
    // Invisible but touchable, so that a drag can also begin where a page has nothing to touch.
    const auto touchArea = addChild(stage::make<QuadWrapper>(clipWidth, clipHeight, 0));
    touchArea->setAlpha(0);
    touchArea->setTouchable(true);
    _strip = addChild(stage::make<SpriteWrapper>());
    _strip->setTouchable(true);
    for (std::size_t i = 0; i < _pages.size(); ++i)
        _strip->addChild(_pages[i])->setPosition(static_cast<double>(i) * clipWidth, 0);
    move(0);
    if (!_pages.empty()) on(this, &HorizontalSlideView::touchHandler);
}

// Pages wholly outside the window are hidden. With a width of 640 and x at -700, page 1 stands at
// -60 and page 2 at 580, so both show, while page 0 at -700 does not.
void HorizontalSlideView::move(double x) {
    _strip->setX(x);
    for (const auto& page : _pages) page->setVisible(std::abs(page->x() + x) < _width);
}

void HorizontalSlideView::touchHandler(stage::TouchEvent& event) {
    const stage::Touch& touch = event.touch;
    switch (touch.phase) {
    case stage::Phase::Began:
        _motion = Motion::Follow;
        // Starts from the page's place, not from the strip's, so a press during a glide still
        // brings the strip to its page.
        _target = placeOf(_page);
        _pressTime = touch.time;
        _pressPlace = _strip->x();
        _taps.begin(touch);
        on(this, &HorizontalSlideView::enterFrameHandler);
        break;
    case stage::Phase::Moved:
        _target = std::clamp(_target + touch.in(root()).x - touch.previousIn(root()).x, placeOf(maxPage()) - SURPLUS,
                             SURPLUS);
        break;
    case stage::Phase::Ended:
        // Chosen before the taps are answered: a callback may dispose the view, which empties the
        // pages and leaves no valid range to clamp to.
        const int next = pageAfterDrag(touch.time - _pressTime);
        const bool isTap = _taps.end(touch);
        // The page is read after the callbacks, so a slide that one of them has started keeps its
        // goal.
        if (!isDisposed()) glideTo(isTap ? _page : next);
    }
}

// Needs at least one page. With a width of 640 and the strip at -400, no whole page has passed and
// 400 is more than 320, so a slow drag goes to page 1. A quick swipe goes by its direction alone:
// to the left adds one, to the right stays at the whole pages passed.
int HorizontalSlideView::pageAfterDrag(double duration) const {
    const double x = _strip->x(), way = x - _pressPlace;
    const bool isSwipe = duration <= SWIPE_TIME && std::abs(way) >= SWIPE_WAY;
    const int passed = static_cast<int>(-x / _width); // whole pages
    const bool isPastHalf = -x - passed * _width > _width / 2.0;
    const bool goesOn = isSwipe ? way < 0 : isPastHalf;
    return std::clamp(passed + (goesOn ? 1 : 0), 0, maxPage());
}

void HorizontalSlideView::glideTo(int page) {
    _page = page;
    _motion = Motion::Glide;
    on(this, &HorizontalSlideView::enterFrameHandler);
}

// During a glide the page is already the goal, so two quick steps go two pages.
void HorizontalSlideView::slide(int step) {
    if (_page + step >= 0 && _page + step <= maxPage()) glideTo(_page + step);
}

void HorizontalSlideView::setPage(int pageNumber) {
    if (slideMovingFlag() || _pages.empty()) return;
    _page = std::clamp(pageNumber, 0, maxPage());
    move(placeOf(_page));
}

void HorizontalSlideView::enterFrameHandler(stage::FrameEvent&) {
    // No end of the touch came, so a duration just over the swipe limit leaves the choice to the
    // half-page rule.
    if (_motion == Motion::Follow && !stage::Stage::instance().isTouched()) // what lay under the finger has gone
        glideTo(pageAfterDrag(SWIPE_TIME + 1));
    const double x = _strip->x(), goal = _motion == Motion::Glide ? placeOf(_page) : _target;
    // Following does not end here, even with the target reached; a glide ends within one point of
    // its goal.
    if (_motion == Motion::Follow || std::abs(goal - x) >= 1) {
        move(x + (goal - x) / (_motion == Motion::Glide ? GLIDE : FOLLOW));
        return;
    }
    move(goal);
    // At rest and unsubscribed before the event goes out, so that a listener can set a page or
    // start another glide without losing its frame handler.
    _motion = Motion::Rest;
    off(this, &HorizontalSlideView::enterFrameHandler);
    dispatch(SlideComplete{});
}

void HorizontalSlideView::addTouch(const std::shared_ptr<stage::DisplayObject>& targetChild,
                                   std::function<void()> touchCallback, int fixedWidth, int fixedHeight) {
    constexpr const char* NO_CHILD =
        "このクラスのコンストラクタで指定されたコンテナーに追加されていないインスタンスが指定"
        "されていない可能性があります。";
    // Has to come first, since the next check looks at the parent's parent.
    if (!targetChild->parent()) throw std::invalid_argument(std::string("親のインスタンスがnullです。") + NO_CHILD);
    if (targetChild->parent()->parent() != _strip.get()) throw std::invalid_argument(NO_CHILD);
    _taps.add(targetChild, std::move(touchCallback), fixedWidth, fixedHeight);
}

void HorizontalSlideView::dispose() {
    _taps.clear();
    _pages.clear();
    SpriteWrapper::dispose();
}

PageControllBar::PageControllBar(int maxPageIndex) : _cursor(centeredImage("pageIndex_cursor")) {
    setMaxPageIndex(maxPageIndex);
}

// Centers the row on the origin: a highest index of 2 gives -40, 0 and 40, one of 3 gives -60,
// -20, 20 and 60.
double PageControllBar::placeOf(int page) const {
    return DOT_PITCH * (page - _maxPageIndex / 2.0);
}

void PageControllBar::setCurrentPageIndex(int value) {
    _currentPageIndex = value;
    _cursor->setX(placeOf(value));
}

void PageControllBar::setMaxPageIndex(int value) {
    _maxPageIndex = value;
    removeChildren();
    addChild(stage::make<CommonPanel<Scale3Image, "pageIndex_rail_3pts", 32, 16>>(DOT_PITCH * value + 2 * RAIL_HEIGHT))
        ->setPosition(placeOf(0) - RAIL_HEIGHT, -RAIL_HEIGHT / 2);
    for (int i = 0; i <= value; ++i) addChild(centeredImage("pageIndex_dots"))->setX(placeOf(i));
    // Added last to lie above the rail and the dots, then placed anew because the dots have moved.
    addChild(_cursor);
    setCurrentPageIndex(_currentPageIndex);
}
