/*
 * Checks the three ways in which client code is called back later: after a time, after a number of
 * frames, and at a phase of a touch. The tests move time, frames or the hand forward themselves
 * and compare a counter or a log after each step, so they also fix the order of calls and show
 * that stopped or disposed owners stay silent.
 */
#include "client/ui/shell/MainGpuSprite.h"
#include "client/utils/DelayFrameUtil.h"
#include "client/utils/GpuSimpleTouchEventController.h"
#include "client/utils/SimpleTimer.h"
#include "tests/support/GameTest.h"

namespace {

TEST_F(GameTest, TimersCallOnce) {
    int calls = 0;
    const auto count = [&] { ++calls; };
    const SimpleTimer atOnce(count, 0);
    EXPECT_EQ(calls, 1);
    SimpleTimer stopped(count, 1000), disposed(count, 1000);
    stage.advance(600);
    stopped.stop();
    disposed.dispose();
    disposed.start();
    stage.advance(1000);
    // stop forgets the 600 already waited. A timer that kept them would call after another 400;
    // this one needs the full 1000.
    stopped.start();
    stage.advance(999);
    EXPECT_EQ(calls, 1);
    stage.advance(1);
    EXPECT_EQ(calls, 2);
    // Once it has called, a timer can't be started again.
    stopped.start();
    stage.advance(5000);
    EXPECT_EQ(calls, 2);
}

TEST_F(GameTest, CallsCanWaitForFrames) {
    start();
    std::string log;
    // 0 and 1 both fall in the first frame, in the order they were asked for, hence "01"; 3
    // follows in the third.
    for (const int frames : {3, 0, 1}) DelayFrameUtil::call(frames, [&, frames] { log += std::to_string(frames); });
    const auto owner = stage::make<SpriteWrapper>();
    DelayFrameUtil::call(
        2, [&] { log += "never"; }, owner->life());
    // The call is bound to the owner's life and must be dropped with it.
    owner->dispose();
    DelayFrameUtil::call(1, nullptr); // no error is logged
    for (const char* const expected : {"01", "01", "013", "013"}) {
        hand.frames(1);
        EXPECT_EQ(log, expected);
    }
}

TEST_F(GameTest, TouchesCallTheFunctionOfTheirPhase) {
    start();
    const auto parent = stage::make<SpriteWrapper>(), target = stage::make<SpriteWrapper>();
    parent->setTouchable(true);
    parent->setPosition(0.3, 0);
    target->setTouchable(true);
    target->setPosition(100, 0);
    target->addChild(stage::make<QuadWrapper>(50, 50))->setTouchable(true);
    parent->addChild(target);
    MainGpuSprite::instance()->addChildAtByPriority(parent, DisplayPriorityKey::HIGH);

    std::string log;
    const auto tell = [&](const char* word) {
        return [&log, word](const GpuSimpleTouchEventController::Place& place) {
            log += word + std::to_string(place.x) + "," + std::to_string(place.y) + " ";
        };
    };
    parent->on<stage::TouchEvent>([&](const stage::TouchEvent& event) {
        // The callback writes to the log before the returned name is appended, so the place stands
        // in front of it. Without a function for the move, nothing is added.
        log += GpuSimpleTouchEventController::setTouchEvent(event, *target, tell("began "), nullptr, tell("ended "));
        EXPECT_EQ(GpuSimpleTouchEventController::setTouchEvent(event, *stage::make<SpriteWrapper>(), tell("other")),
                  "");
        log += "; ";
    });
    hand.press({113, 20.9});
    hand.move({120, 21});
    hand.lift();
    // Places are told in the parent's coordinates and cut to whole numbers: 113 - 0.3 = 112.7
    // becomes 112, and 20.9 becomes 20. The target's own offset of 100 is not taken off.
    EXPECT_EQ(log, "began 112,20 beganMethodExecuted; ; ended 119,21 endedMethodExecuted; ");
}

} // namespace
