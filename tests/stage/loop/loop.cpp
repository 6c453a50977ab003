/*
 * Drives a stage by hand through timers, frames, tweens, background work and system notices, and
 * checks what is called and in which order. Callbacks append to one shared log, so a single string
 * shows both what ran and its order. Timers move with advance(), which counts milliseconds, while
 * frames and tweens move with frame(), which counts seconds. A test whose callbacks throw names
 * the messages in _expectedErrors.
 */
#include "stage/display/Quad.h"
#include "stage/loop/Timer.h"
#include "stage/loop/Tween.h"
#include "tests/support/StageTest.h"

using namespace stage;

namespace {

class Loop : public StageTest {
protected:
    std::string _log;
    // Keeps the pointer, not a copy of the text, so the text must outlive the callback, as string
    // literals do.
    std::function<void()> say(const char* text) {
        return [this, text] { _log += text; };
    }
};

TEST_F(Loop, TimersFireInOrderAtTheirTime) {
    Timer::after(20, say("c"));
    Timer::after(10, say("a"));
    Timer::after(10, say("b"));
    const double start = _stage.clock().run();
    const auto repeated = Timer::every(
        15, [&] { _log += std::to_string(static_cast<int>(_stage.clock().run() - start)) + ","; }, {}, 3);
    // One long advance still stops at each due time: a and b come at 10, then 15, c at 20, then 30
    // and 45, and the callback reads those times from the clock, not 100. Timers due together fire
    // in the order they were made.
    _stage.advance(100);
    EXPECT_EQ(_log, "ab15,c30,45,");
    EXPECT_FALSE(repeated->isRunning());
    // The three ticks are spent, so start() alone changes nothing; after reset() it works again.
    repeated->start();
    EXPECT_FALSE(repeated->isRunning()) << "its ticks are used up";
    repeated->reset();
    repeated->start();
    EXPECT_TRUE(repeated->isRunning());
}

TEST_F(Loop, TimersEndWithTheirOwner) {
    const auto owner = make<Quad>(1, 1, 0);
    Timer::after(0, say("never inside the call"));
    EXPECT_EQ(_log, "");
    // Even a delay of 0 waits for the clock to move. The text lands in the log here and is cleared
    // before the next part.
    _stage.advance(1);
    _log.clear();
    Timer::after(5, say("x"), owner->life());
    const auto stopped = Timer::after(5, say("later"));
    stopped->stop();
    owner->dispose();
    _stage.advance(5);
    EXPECT_EQ(_log, "");
    stopped->start();
    // The 5 ms that went by while the timer was stopped do not count: it is still silent after 4
    // ms and fires with the fifth.
    _stage.advance(4);
    EXPECT_EQ(_log, "");
    _stage.advance(1);
    EXPECT_EQ(_log, "later");
}

TEST_F(Loop, FramesReachWhoeverStandsOnTheStage) {
    const auto a = make<Quad>(1, 1, 0), b = make<Quad>(1, 1, 0), c = make<Quad>(1, 1, 0);
    const auto late = make<Quad>(1, 1, 0);
    a->on<FrameEvent>([&] {
        _log += "a";
        late->on<FrameEvent>(say("late"));
        _root->removeChild(*c);
        throw std::runtime_error("one faulty page");
    });
    b->on<FrameEvent>([&](FrameEvent& event) { _log += event.passedTime == 1 ? "b" : "?"; });
    // The root is heard before b, so "next" joins b ahead of b's own turn, yet it is first heard
    // in the following frame. The same goes for the listener that a gives to late.
    _root->on<FrameEvent>([&, first = true]() mutable {
        if (std::exchange(first, false)) b->on<FrameEvent>(say("next"));
    });
    c->on<FrameEvent>(say("c"));
    _root->on<FrameEvent>(say("root"));
    for (const auto& object : {c, b, a, late}) _root->addChild(object);
    b->setVisible(false);
    // The 60 seconds are passed on as 1, which b checks. b hears the frame although it is
    // invisible and a has thrown before it; c does not, because a took it off the stage first.
    _stage.frame(60);
    EXPECT_EQ(_log, "rootab");
    _expectedErrors = {"one faulty page"};
    a->dispose();
    _log.clear();
    _stage.frame(60);
    EXPECT_EQ(_log, "rootbnextlate");
    _stage.setFrameRate(0);
    _stage.frame();
    EXPECT_EQ(_log, "rootbnextlate");
}

TEST_F(Loop, TweensMoveAndReportOnce) {
    const auto quad = make<Quad>(1, 1, 0); // off the stage, where they run as well
    Tween::start(*quad, 0.2).x(100).alpha(0).then([&] {
        _log += "end";
        Tween::start(*quad, 0).y(7).then(say("next"));
        EXPECT_EQ(quad->x(), 100);
        EXPECT_EQ(quad->alpha(), 0);
    });
    quad->setX(50); // taken at the first step
    // Half of the 0.2 seconds from 50 to 100 gives 75. The next step runs past the end, and x and
    // alpha stand exactly at their goals when the handler runs.
    _stage.frame(0.1);
    EXPECT_EQ(quad->x(), 75);
    _stage.frame(0.15);
    EXPECT_EQ(_log, "end");
    EXPECT_EQ(quad->y(), 0) << "begins with the next frame";
    _stage.frame();
    EXPECT_EQ(_log, "endnext");

    Tween cancelled = Tween::start(*quad, 1).x(0).then(say("!"));
    Tween::start(*quad, 1, "easeOut").y(0).then(say("!"));
    _stage.frame(0.5);
    cancelled.cancel();
    // At half time easeOut has covered 1 - 0.5³ = 0.875 of the way, so 0.125 of the 7 is left.
    EXPECT_EQ(quad->y(), 0.875 < 1 ? 7 * 0.125 : 0);
    // Cancelling left x at 50, and disposing ends the tween of y; neither handler runs.
    quad->dispose();
    _stage.frame(1);
    EXPECT_EQ(_log, "endnext");
    EXPECT_EQ(quad->x(), 50);
}

TEST_F(Loop, WhatHasEndedHoldsNothing) {
    struct Panel final : Quad {
        Panel() : Quad(1, 1) {}
        Tween move;
    };
    const auto panel = [&](double seconds) {
        const auto made = make<Panel>();
        // The handler holds the panel and the panel holds the tween, a ring that reference counts
        // alone would not undo. It must open when the tween ends, is cancelled or loses its
        // object.
        made->move = Tween::start(*made, seconds).x(5).then([made] {});
        return std::weak_ptr(made);
    };
    const auto ended = panel(0), cancelled = panel(9), disposed = panel(9);
    _stage.frame();
    EXPECT_TRUE(ended.expired());
    cancelled.lock()->move.cancel();
    disposed.lock()->dispose();
    _stage.frame();
    EXPECT_TRUE(cancelled.expired() && disposed.expired());
}

TEST_F(Loop, WorkComesBackAsADelivery) {
    const auto owner = make<Quad>(1, 1, 0);
    _stage.work([] { return 6 * 7; }, [&](int answer) { _log += std::to_string(answer); });
    _stage.work([] { return 1; }, [&](int) { _log += "gone"; }, owner->life());
    // Held by nothing but the callback of a job that fails: that callback is never called, but
    // must still be destroyed on the thread that made it.
    struct Page {
        std::thread::id home = std::this_thread::get_id();
        ~Page() { EXPECT_TRUE(std::this_thread::get_id() == home) << "it may hold half the stage"; }
    };
    _stage.work([]() -> int { throw std::runtime_error("bad answer"); }, [page = std::make_shared<Page>()](int) {});
    owner->dispose();
    // A job may be done by now, but its answer waits until the stage is given a turn.
    EXPECT_EQ(_log, "");
    _hand.untilIdle();
    EXPECT_EQ(_log, "42");
    _expectedErrors = {"bad answer"};
}

TEST_F(Loop, TheSameErrorReadsTheSame) {
    std::vector<UncaughtError> errors;
    // Stores the error before throwing, so the test also shows that a throwing handler stops
    // neither the second tick nor later deliveries.
    setErrorHandler([&](const UncaughtError& error) {
        errors.push_back(error);
        throw std::runtime_error("goes no further");
    });
    Timer::every(
        1, [] { throw std::string("text"); }, {}, 2);
    _stage.advance(2);
    deliver(Delivery::Frame, [] { throw 5; });
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_EQ(errors[0].message, "text");
    EXPECT_EQ(errors[0].stack, errors[1].stack);
    EXPECT_NE(errors[0].stack, "");
    EXPECT_EQ(errors[2].message, "int");
    EXPECT_EQ(errors[2].during, Delivery::Frame);
}

TEST(StageEnd, IsHarmlessForWhatIsLeft) {
    std::shared_ptr<Timer> timer;
    const auto header = make<Quad>(1, 1);
    for (int run = 0; run < 2; ++run) {
        Stage stage({.display = Settings::Display::None, .byHand = true});
        if (timer) timer->stop(); // of the last run
        timer = Timer::every(5, [] {});
        stage.overlay()->addChild(header);
        struct Page {
            std::shared_ptr<Timer> clock = Timer::every(9, [] {});
            ~Page() {
                clock->stop(), Timer::after(1, [] {});
            }
        };
        // Declared after the stage, so this reference goes first. The queued callbacks hold the
        // others, so ~Page stops one timer and makes another while the stage is ending.
        const auto page = std::make_shared<Page>();
        stage.later([page] {});
        Timer::after(7, [page] {});
        stage.work([] { return 0; }, [page](int) {});
    }
    EXPECT_FALSE(timer->isRunning());
    header->dispose();
}

TEST_F(Loop, SystemNoticesArriveInOrder) {
    _stage.on<Deactivated>(say("hidden "));
    _stage.on<Activated>(say("shown "));
    // The width read in the handler is already the new one, 960.
    _stage.on<Resized>([&] { _log += std::to_string(_stage.width()) + " "; });
    _stage.on<KeyDown>([&](KeyDown& event) { _log += event.code == BACK_KEY ? "back " : "? "; });
    _stage.on<Leaving>(say("leaving"));
    _stage.put({Notice::Kind::Hidden});
    _stage.put({Notice::Kind::Shown});
    _stage.put({Notice::Kind::Resized, 960, 640});
    _hand.key(BACK_KEY);
    _stage.put({Notice::Kind::Closed});
    _stage.turn();
    EXPECT_EQ(_log, "hidden shown 960 back leaving");
}

} // namespace
