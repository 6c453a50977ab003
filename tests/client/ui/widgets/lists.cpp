/*
 * Drives two vertical scroll views and a horizontal slide view with a simulated finger and checks
 * what counts as a tap and where they come to rest. The fixture builds each list from numbered
 * things 100 points high, whose taps are written to one string, and places it at a fixed corner.
 * Press and move take list coordinates and offsets, and remember where the finger is. Movement is
 * eased over frames, so the tests let frames pass before they read a resting position.
 */
#include "client/ui/widgets/CustomVerticalScrollView.h"
#include "client/ui/widgets/HorizontalSlideView.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "tests/support/KitTest.h"

namespace {

constexpr double LEFT = 100, TOP = 100, WIDTH = 400, HEIGHT = 300;

class Lists : public KitTest {
protected:
    // One of 100 points height, which tells its taps.
    std::shared_ptr<stage::Container> thing(int number, bool isButton) {
        if (isButton) {
            auto button = stage::make<ButtonWrapper>(
                ButtonStates{.upState = stage::Texture::fromPixels(stage::Pixels(WIDTH, 100))});
            // A button reports its own taps; a plain thing stays silent until the caller registers
            // a callback with the list.
            button->on<stage::Triggered>(tell(number));
            return things.emplace_back(button), button;
        }
        auto plain = stage::make<SpriteWrapper>();
        plain->addChild(stage::make<QuadWrapper>(WIDTH, 100));
        return things.emplace_back(plain), plain;
    }
    std::function<void()> tell(int number) {
        return [this, number] { told += "tap" + std::to_string(number) + " "; };
    }
    template <class List> std::shared_ptr<List> place(std::shared_ptr<List> list) {
        list->setPosition(LEFT, TOP);
        return put(list);
    }

    std::shared_ptr<VerticalScrollView> scrollView(int rows = 10) {
        const auto list = place(create<VerticalScrollView>(WIDTH, HEIGHT));
        // Ten rows make 1000 points in a view of 300, so positions run from 0 at the top to -700
        // at the end.
        for (int i = 0; i < rows; ++i) list->addContent(thing(i, true))->setY(100 * i);
        return list;
    }
    std::shared_ptr<CustomVerticalScrollView> customView() {
        const auto list = place(create<CustomVerticalScrollView>(WIDTH, HEIGHT));
        for (int i = 0; i < 10; ++i) list->addContent(thing(i, false), tell(i))->setY(100 * i);
        return list;
    }
    std::shared_ptr<HorizontalSlideView> slideView() {
        HorizontalSlideView::Pages pages;
        for (int i = 0; i < 3; ++i) {
            pages.push_back(stage::make<SpriteWrapper>());
            pages.back()->addChild(thing(i, false));
        }
        const auto list = place(stage::make<HorizontalSlideView>(WIDTH, HEIGHT, pages));
        // A thing's number is also its index in things, so things has to be empty before this is
        // called.
        for (int i = 0; i < 3; ++i) list->addTouch(things[static_cast<std::size_t>(i)], tell(i));
        return list;
    }

    void press(double x, double y) { hand.press(at = {LEFT + x, TOP + y}); }
    // Moves add up from the last position, so two moves of -60 end at -120.
    void move(double x, double y) { hand.move(at = {at.x + x, at.y + y}); }

    // Keeps what was made in order of making, so that a test can reach a row without going through
    // its list.
    std::vector<std::shared_ptr<stage::Container>> things;
    std::string told;
    stage::Point at;
};

TEST_F(Lists, TellTapsFromAllElse) {
    const std::pair<const char*, std::function<std::shared_ptr<stage::Container>()>> kinds[] = {
        {"buttons in a list", [this] { return scrollView(); }},
        {"icons in a list", [this] { return customView(); }},
        {"things on pages", [this] { return slideView(); }},
    };
    std::shared_ptr<stage::Container> list;
    using Do = std::function<void()>;
    // The point (200, 50) is inside the first thing of every kind, so a tap reads as tap0.
    const Do down = [this] { press(200, 50); }, up = [this] { hand.lift(); };
    const auto moved = [this](double x, double y) { return Do([=, this] { move(x, y); }); };
    const auto held = [this](int frames) { return Do([=, this] { hand.frames(frames); }); };
    const Do settled = held(60), gone = [this] { things.front()->removeFromParent(true); };
    // These take list by reference, because it is filled only later and anew for each case.
    const Do listGone = [&] { list->removeFromParent(true); }, locked = [&] { list->setTouchable(false); };

    // Time and distance both spoil a tap: 4 points each way over 4 frames still count, but 20
    // still frames or a move of 40 do not. After a drag the list needs the settled frames to
    // return, so that the first thing is under the finger again.
    const struct {
        const char* what;
        std::vector<Do> touches;
        std::string told;
    } CASES[] = {
        {"a tap", {down, up}, "tap0 "},
        {"two taps", {down, up, down, up}, "tap0 tap0 "},
        {"a trembling finger", {down, moved(4, 0), moved(0, 4), held(4), up}, "tap0 "},
        {"a long touch", {down, held(20), up}, ""},
        {"a drag", {down, moved(-60, -60), held(5), moved(-60, -60), up}, ""},
        {"a flick", {down, moved(-40, -40), held(1), up}, ""},
        {"a drag, then a tap", {down, moved(0, 40), held(20), up, settled, down, up}, "tap0 "},
        {"one that goes away under the finger", {down, gone, up}, ""},
        {"a list that goes away under the finger", {down, listGone, up}, ""},
        {"an untouchable list", {locked, down, up}, ""},
    };
    for (const auto& [kind, make] : kinds) {
        for (const auto& it : CASES) {
            SCOPED_TRACE(std::string(kind) + ": " + it.what);
            // Cleared before the list is made, so that the first thing of this case is number 0
            // and nothing told earlier is left.
            things.clear();
            told.clear();
            list = make();
            for (const Do& touch : it.touches) touch();
            EXPECT_EQ(told, it.told);
            list->removeFromParent(true);
        }
    }
}

// All share the way they move; grids run twice as fast.
TEST_F(Lists, FollowTheFingerAndRestWithinTheirEnds) {
    const std::pair<std::shared_ptr<VerticalScrollView>, double> lists[] = {{scrollView(), 1}, {customView(), 2}};
    for (const auto& [list, speed] : lists) {
        SCOPED_TRACE(speed);
        // Both lists lie at the same place; adding this one again puts it in front, where it gets
        // the touches.
        list->parent()->addChild(list);
        const auto drag = [&, list = list, speed = speed](double y) {
            press(200, 150);
            // The finger's way is divided by the speed, so both lists are asked for the same
            // distance.
            move(0, y / speed);
            hand.frames(60);
            // Read while the finger is still down, and rounded when returned, since the easing
            // only comes near its goal.
            const double held = list->currentScrollContainerPosition();
            hand.lift();
            hand.frames(60);
            return std::pair(std::round(held), list->currentScrollContainerPosition());
        };
        // The drags build on each other. From -120, a pull of 400 is held at 50 past the start and
        // falls back to 0; then -2000 is held at -750, 50 past the end, and returns to -700.
        EXPECT_EQ(drag(-120), std::pair(-120.0, -120.0));
        EXPECT_EQ(drag(400), std::pair(50.0, 0.0));
        EXPECT_EQ(drag(-2000), std::pair(-750.0, -700.0));
        EXPECT_EQ(list->currentPosition(), 1);

        press(200, 150);
        move(0, 100 / speed);
        hand.frames(1);
        EXPECT_EQ(list->currentScrollContainerPosition(), -675); // a quarter of the way in each frame
        hand.lift();
        hand.frames(60);
        // The rest of the way is still covered after the lift: -700 + 100 = -600.
        EXPECT_EQ(list->currentScrollContainerPosition(), -600);

        // Positions are fractions from 0 to 1, and a larger one is cut to the end.
        list->setCurrentPosition(1.5);
        EXPECT_EQ(list->currentScrollContainerPosition(), -700);
        // An end of -1 means up to the last row. Five rows of 500 points remain, so the new end is
        // 300 - 500 = -200; the extra of 900 points must leave no trace in that.
        list->removeContents(5, -1, true);
        const auto extra = stage::make<QuadWrapper>(100, 900);
        list->addContent(extra);
        EXPECT_EQ(list->removeContent(*extra), extra);
        EXPECT_EQ(list->numContents(), 5);
        list->adjustScroll();
        hand.frames(60);
        EXPECT_EQ(list->currentScrollContainerPosition(), -200);
        // With nothing left to scroll the position has to be 0.
        list->removeContents(0, -1, true);
        list->adjustScroll();
        hand.frames(60);
        EXPECT_EQ(list->currentPosition(), 0);
    }
}

TEST_F(Lists, EndBelowTheirLastRowAndShowTheirPlaceAtOnce) {
    const std::pair<std::shared_ptr<VerticalScrollView>, double> lists[] = {{scrollView(), 1040}, {customView(), 1020}};
    // The rows move after they were added, so the height has to be measured again from where they
    // are now: 20 + 1000 = 1020, and 20 more for the plain list.
    for (const auto& row : things) row->setY(row->y() + 20);
    for (const auto& [list, height] : lists) { // only the plain list repeats its top margin at the end
        SCOPED_TRACE(height);
        // The scroll bar is the last child of the list, and the slider the second child of the
        // bar.
        const auto bar = std::static_pointer_cast<stage::Container>(list->childAt(list->numChildren() - 1));
        const auto slider = std::static_pointer_cast<Scale3Image>(bar->childAt(1));
        list->setCurrentPosition(1);
        EXPECT_EQ(list->currentScrollContainerPosition(), HEIGHT - height);
        // The slider takes the visible share of the height: 300 * 300 / 1020 is about 88. No
        // frames run in this test, so it must follow within the call.
        EXPECT_NEAR(slider->stretchedHeight(), HEIGHT * HEIGHT / height, 1e-6);
        EXPECT_NEAR(slider->y() + slider->stretchedHeight(), HEIGHT, 1e-6);
        list->setCurrentScrollContainerPosition(0);
        EXPECT_EQ(slider->y(), 0);
        list->removeContents(2, -1, true);
        // Two rows end at 220, or 240 with the margin, which is less than the view, so the slider
        // fills the bar.
        EXPECT_EQ(slider->stretchedHeight(), HEIGHT);
    }
}

// Nobody tells a list of the finger's end then.
TEST_F(Lists, RestThoughTheRowUnderTheFingerHasGone) {
    const auto list = scrollView();
    press(200, 50);
    move(0, 40);
    hand.frames(30);
    things.front()->removeFromParent(true);
    hand.lift();
    hand.frames(60);
    EXPECT_EQ(list->currentScrollContainerPosition(), 0);
    list->removeFromParent(true);

    things.clear();
    const auto slides = slideView();
    // Makes the thing itself the target of the touch, so that removing it takes the target away in
    // the middle of the drag.
    things.front()->setTouchable(true);
    things.front()->childAt(0)->setTouchable(true);
    press(200, 50);
    // 210 is more than half the width of 400, so the slide still has to go on to page 1.
    move(-210, 0);
    hand.frames(30);
    things.front()->removeFromParent(true);
    hand.lift();
    hand.frames(60);
    EXPECT_FALSE(slides->slideMovingFlag());
    EXPECT_EQ(slides->currentPage(), 1);
}

TEST_F(Lists, SlidesComeToRestOnAPage) {
    // Slow drags of 40 frames turn the page only past half the width, 200 points; a swipe of 5
    // frames turns it with 100. At either end the view springs back. Even the trembling finger has
    // to finish with exactly one SlideComplete.
    const struct {
        const char* what;
        int from;
        double way;
        int frames, page;
    } CASES[] = {
        {"more than half", 0, -210, 40, 1},      {"less than half", 0, -190, 40, 0},
        {"a swipe on", 0, -100, 5, 1},           {"a swipe back", 1, 100, 5, 0},
        {"less than half, back", 1, 190, 40, 1}, {"before the first", 0, 300, 40, 0},
        {"past the last", 2, -300, 40, 2},       {"a trembling finger", 1, 3, 2, 1},
    };
    const auto list = slideView();
    int rests = 0;
    list->on<SlideComplete>([&] { ++rests; });
    for (const auto& it : CASES) {
        SCOPED_TRACE(it.what);
        list->setPage(it.from);
        press(200, 200); // on nothing
        move(it.way, 0);
        hand.frames(it.frames);
        hand.lift();
        // The target page is settled at the lift, before the slide gets there, and this call must
        // not change it.
        list->setPage(0); // not while it moves
        EXPECT_EQ(list->currentPage(), it.page);
        hand.frames(60);
        EXPECT_FALSE(list->slideMovingFlag());
        // Resets the count for the next case, and shows that setPage itself did not add to it.
        EXPECT_EQ(std::exchange(rests, 0), 1);
        EXPECT_EQ(things[static_cast<std::size_t>(it.page)]->toGlobal({}), (stage::Point{LEFT, TOP}));
    }
}

TEST_F(Lists, SlidesTurnByArrowsAndStopAtTheirEnds) {
    const auto list = slideView();
    int rests = 0;
    list->on<SlideComplete>([&] { ++rests; });
    list->slideLeft();
    EXPECT_FALSE(list->slideMovingFlag());
    list->slideRight();
    hand.frames(3);
    // Turning again during a slide moves the goal on to page 2, and the two slides finish as one.
    list->slideRight();
    EXPECT_EQ(list->currentPage(), 2);
    hand.frames(60);
    EXPECT_EQ(rests, 1);
    list->setPage(-1);
    EXPECT_EQ(list->currentPage(), 0);

    const auto stray = stage::make<SpriteWrapper>();
    // Only something inside one of the pages can be given a touch; neither a loose sprite nor the
    // view itself is.
    EXPECT_THROW(list->addTouch(stray, nullptr), std::invalid_argument);
    EXPECT_THROW(list->addTouch(list, nullptr), std::invalid_argument);
    const auto empty = place(stage::make<HorizontalSlideView>(100, 100, HorizontalSlideView::Pages()));
    EXPECT_EQ(empty->maxPage(), -1);
    // Dragging a view without pages has no result to compare; it only has to get through without
    // failing.
    press(50, 50);
    move(-50, 0);
    hand.lift();
    hand.frames(5);
}

TEST_F(Lists, LetGoOfACancelledTouch) {
    const std::function<std::shared_ptr<stage::Container>()> kinds[] = {
        [this] { return scrollView(); }, [this] { return customView(); }, [this] { return slideView(); }};
    for (const auto& make : kinds) {
        things.clear();
        const auto list = make();
        const auto where = [&] { return things[0]->bounds(list.get()); };
        const stage::Rect atRest = where();
        // With 0 the touch is cancelled as a would-be tap, with 40 as a drag that needs 60 frames
        // to return. The later lift must not count as a tap in either case.
        for (const double way : {0.0, 40.0}) {
            hand.press({LEFT + 50, TOP + 20});
            hand.move({LEFT + 50 + way, TOP + 20 + way});
            hand.frames(2);
            stage.cancelTouch();
            hand.frames(way > 0 ? 60 : 0);
            EXPECT_EQ(where().x, atRest.x);
            EXPECT_EQ(where().y, atRest.y);
            hand.lift();
        }
        list->removeFromParent(true);
    }
    EXPECT_EQ(told, "");
}

} // namespace
