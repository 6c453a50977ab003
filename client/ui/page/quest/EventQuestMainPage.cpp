/*
 * Takes one list of events at the start and builds both halves of the page from it. Open events
 * become banners in a slide view and also menu rows, while the others get just a row that answers
 * with a notice. A tap on a banner and a touch on an open row both end in the event's dialog.
 * Arrows, fingers and a timer can all move the banners, and afterwards the arrows are refreshed
 * and the timer starts from zero.
 */
#include "client/ui/page/quest/EventQuestMainPage.h"

#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/ui/page/quest/questControls.h"
#include "client/ui/page/quest/questListDialogs.h"
#include "client/ui/page/quest/questRows.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HorizontalSlideView.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

#include <cmath>

namespace {

const OpensByName<EventQuestMainPage> byName;

constexpr stage::Rect BOARD{7, 130, 946, 420};
constexpr stage::Point BANNER{BOARD.x + 18, BOARD.y + 18};
constexpr int BANNER_SIZE = 384;
constexpr double ARROW_SCALE = 0.7, ARROW_MARGIN = 24;

} // namespace

void EventQuestMainPage::initialize() {
    // The banner pages and the row handlers keep pointers and references into this vector, so it
    // must not be refilled or resized once the contents exist.
    _events = listEvents();
    QuestPageBase::initialize();
}

void EventQuestMainPage::loadAssets() {
    _assetManager->enqueue("ui/page/questPage/bgQuest_001.png");
    for (const ListedEvent& listed : _events) _assetManager->enqueue(bannerFileOf(listed.event));
    QuestPageBase::loadAssets();
}

stage::TexturePtr EventQuestMainPage::bannerOf(const ListedEvent& listed) const {
    // The name is derived from the same path that loadAssets enqueued, so both have to go through
    // bannerFileOf or the lookup would miss.
    return _assetManager->getTexture(stage::AssetManager::nameOf(bannerFileOf(listed.event)).value());
}

void EventQuestMainPage::createContents() {
    addChild(stage::make<ImageWrapper>(_assetManager->getTexture("bgQuest_001")))
        ->setX(ViewPort::instance().stageViewPort().x);
    addAnimated(pageDimming());
    put(stage::make<CommonBasePanelB>(BOARD.width, BOARD.height), {BOARD.x, BOARD.y});
    addCarousel();
    addMenu();
    put(stage::make<NormalQuestButton>(), {720, BOARD.y - 70})->on<stage::Triggered>([] {
        PageController::openAlone("QuestMapPage");
    });
    setTitleBar(getString("イベント"));
    QuestPageBase::createContents();
}

// Pages and _bannerEvents grow in step, so a page number is also the index of its event. If the
// first and third of three events are open, page 1 belongs to the third.
void EventQuestMainPage::addCarousel() {
    HorizontalSlideView::Pages pages;
    for (const ListedEvent& listed : _events) {
        if (!listed.isOpen) continue;
        _bannerEvents.push_back(&listed);
        pages.push_back(stage::make<SpriteWrapper>());
        pages.back()->addChild(stage::make<ImageWrapper>(bannerOf(listed)));
    }
    _slideView = put(stage::make<HorizontalSlideView>(BANNER_SIZE, BANNER_SIZE, std::move(pages)), BANNER);
    _slideView->setName("banners");
    _leftArrowButton = addArrow(true);
    _rightArrowButton = addArrow(false);
    // Called once by hand to give the arrows their first state. Both must exist by now, as it
    // dereferences them.
    carouselMoved();
    _slideView->on<SlideComplete>([this] { carouselMoved(); });
    // touchCarousel looks up the event of the page without a bounds check, so it is not connected
    // when there is no banner. A single banner can be tapped but has nowhere to advance to, hence
    // the stricter test for the timer.
    if (!_bannerEvents.empty()) _slideView->on(this, &EventQuestMainPage::touchCarousel);
    if (_bannerEvents.size() > 1) on(this, &EventQuestMainPage::advanceCarousel);
}

std::shared_ptr<stage::DisplayObject> EventQuestMainPage::addArrow(bool pointsLeft) {
    const auto arrow = stage::make<CommonArrowButton>();
    arrow->setName(pointsLeft ? "previous-banner" : "next-banner");
    arrow->setScale(ARROW_SCALE);
    // One picture serves both directions: a negative x scale mirrors it. The arrows stand 24
    // inside the banner's edges, at x 49 and 385 for a banner from 25 to 409.
    if (!pointsLeft) arrow->setScaleX(-ARROW_SCALE);
    onPress(*arrow, [this, pointsLeft] {
        pointsLeft ? _slideView->slideLeft() : _slideView->slideRight();
        _timeCount = 0; // or it might advance in the middle of this slide
    });
    return put(arrow,
               {BANNER.x + (pointsLeft ? ARROW_MARGIN : BANNER_SIZE - ARROW_MARGIN), BANNER.y + BANNER_SIZE / 2.0});
}

void EventQuestMainPage::addMenu() {
    std::vector<std::shared_ptr<QuestRowBase>> rows;
    for (const ListedEvent& listed : _events) {
        if (listed.isOpen) {
            rows.push_back(stage::make<EventQuestMenuItem>(listed));
            // The reference is to the element of _events, not to the loop's own variable, so it
            // outlives this method.
            rows.back()->on<stage::Triggered>([this, &listed] { open(listed, true); });
            continue;
        }
        // The text is put together while the page is built and copied into the handler, because
        // the local string ends with this round of the loop.
        const std::string notice = getString("{0}は現在開催しておりません。{1}後に開始します。", listed.event.name,
                                             remainingTimeText(listed.remainingSeconds));
        rows.push_back(stage::make<DisableEventQuestMenuItem>(listed));
        rows.back()->on<stage::Triggered>(
            [notice] { DialogController::addDialog<CommonAlertDialog>({.body = notice}, {.stackFlag = false}); });
    }
    put(questRowList(rows), {BANNER.x + BANNER_SIZE + 4, BANNER.y});
}

// Tells a tap from a drag by the length of the path, not by how far the finger ends from its
// start: moves of (3, 2) and (-3, -2) add up to 10. Once the limit is reached the tap is dropped,
// and the rest of that touch is ignored until the next Began.
void EventQuestMainPage::touchCarousel(stage::TouchEvent& event) {
    const stage::Touch& touch = event.touch;
    if (touch.phase == stage::Phase::Began) _tap = Tap{.page = _slideView->currentPage()};
    if (!_tap) return;
    if (touch.phase == stage::Phase::Moved) {
        // Measured on the root, so that the sliding of the banners under the finger does not
        // count.
        const stage::Point now = touch.in(root()), before = touch.previousIn(root());
        _tap->distance += std::abs(now.x - before.x) + std::abs(now.y - before.y);
        if (_tap->distance >= Press::MAX_MOUSE_MOVE_DISTANCE) _tap.reset();
    } else if (touch.phase == stage::Phase::Ended) {
        // The exchange empties _tap before the dialog opens, so one touch opens one event, the one
        // on show when the finger came down.
        open(*_bannerEvents[static_cast<std::size_t>(std::exchange(_tap, std::nullopt)->page)], false);
    }
}

// Adds up frame times until 3 seconds are reached: with frames of 0.5 the sixth one slides. The
// call of carouselMoved at the end is what resets the count, or the next frame would slide again.
void EventQuestMainPage::advanceCarousel(stage::FrameEvent& event) {
    _timeCount += event.passedTime;
    if (_timeCount < SLIDE_INTERVAL_TIME) return;
    if (_slideView->currentPage() < _slideView->maxPage()) {
        _slideView->slideRight();
    } else {
        // From the last banner it jumps to page 1 and slides left, so the return to page 0 is as
        // short as any other step. This needs a page 1, which holds because the timer runs with
        // two banners or more.
        _slideView->setPage(1);
        _slideView->slideLeft();
    }
    // A finger that came down before the slide would otherwise open the event whose banner is just
    // leaving.
    _tap.reset();
    carouselMoved();
}

void EventQuestMainPage::carouselMoved() {
    _leftArrowButton->setVisible(_slideView->currentPage() > 0);
    _rightArrowButton->setVisible(_slideView->currentPage() < _slideView->maxPage());
    _timeCount = 0;
}

void EventQuestMainPage::open(const ListedEvent& listed, bool stackFlag) {
    DialogController::addDialog<EventQuestDialog>({.event = listed.event, .banner = bannerOf(listed)},
                                                  {.stackFlag = stackFlag});
}
