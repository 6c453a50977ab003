/*
 * Taps, presses and drags on a small tree of named quads, checking which object each touch
 * reaches. The root listens for touches that come up from their targets and writes phase and
 * target name to a log, so "+left-left" is a complete tap on the left board. An empty log means
 * that the main tree heard nothing. Later tests cover targets that change during a touch,
 * questions that refuse hasty taps, the overlay and buttons.
 */
#include "stage/display/Button.h"
#include "stage/display/Quad.h"
#include "stage/loop/TouchOffer.h"
#include "tests/support/StageTest.h"

using namespace stage;

namespace {

// Two boards beside each other, the right one holding a group; a veil can be laid above.
class Touches : public StageTest {
protected:
    // Stays first: the initializers below add to it as they run, in the order of declaration. That
    // order is also the stacking, with _below under _left and _group.
    std::shared_ptr<Container> _board = _root->addChild(make<Container>());
    std::shared_ptr<Quad> _below = board(make<Quad>(200, 100, 0xFFFFFF), "below");
    std::shared_ptr<Quad> _left = board(make<Quad>(100, 100, 0xFFFFFF), "left");
    std::shared_ptr<Container> _group = board(make<Container>(), "group");
    std::shared_ptr<Quad> _label = _group->addChild(make<Quad>(100, 100, 0xFFFFFF));
    std::string _log;

    template <class T> std::shared_ptr<T> board(std::shared_ptr<T> object, const char* name) {
        object->setName(name);
        return _board->addChild(object);
    }
    Touches() {
        _root->setName("root");
        _group->setX(100);
        _group->setTouchGroup(true);
        _label->setName("label");
        // The phase is used as an index, so its values must run 0, 1, 2 for begin, move and end.
        _root->on<TouchEvent>([this](TouchEvent& event) {
            constexpr const char* phases[] = {"+", "~", "-"};
            _log += phases[static_cast<int>(event.touch.phase)] + event.touch.target->name();
        });
    }
    // The long default pause keeps one tap from counting as hasty after another. The log is
    // cleared after the wait, so the result holds this tap alone.
    std::string tap(Point at, double after = 1000) { // milliseconds
        _stage.advance(after);
        _log.clear();
        _hand.tap(at);
        return _log;
    }
};

TEST_F(Touches, FindTheirTarget) {
    struct Case {
        const char* what;
        std::function<void()> change;
        Point at;
        const char* heard;
    };
    // Each change stays in force for the cases after it, so their order matters. The label, for
    // example, remains untouchable from the third case on.
    const Case cases[] = {
        {"the topmost", [] {}, {50, 50}, "+left-left"},
        {"a group speaks for what it holds", [] {}, {150, 50}, "+group-group"},
        {"but untouchable pieces are not hit", [&] { _label->setTouchable(false); }, {150, 50}, "+below-below"},
        {"alpha 0 still takes touches", [&] { _left->setAlpha(0); }, {50, 50}, "+left-left"},
        {"untouchable falls through", [&] { _left->setTouchable(false); }, {50, 50}, "+below-below"},
        {"invisible falls through",
         [&] { _left->setTouchable(true), _left->setVisible(false); },
         {50, 50},
         "+below-below"},
        {"outside a clip nothing is hit",
         [&] {
             // (50, 50) lies outside the 40 by 40 clip, so not even _below is hit and the root
             // answers. The next case takes the clip away again.
             _board->setClip(Rect{0, 0, 40, 40});
         },
         {50, 50},
         "+root-root"},
        {"scale 0 is not hit", [&] { _board->setClip(std::nullopt), _board->setScaleX(0); }, {50, 50}, "+root-root"},
        {"nothing there: the root", [&] { _board->setScaleX(1); }, {700, 500}, "+root-root"},
        {"an untouchable root lets nothing begin", [&] { _root->setTouchable(false); }, {50, 50}, ""},
    };
    for (const Case& it : cases) {
        it.change();
        EXPECT_EQ(tap(it.at), it.heard) << it.what;
    }
}

TEST_F(Touches, StayWithTheirTarget) {
    _hand.press({50, 50});
    // The target was settled by the press: neither these changes nor the veil laid on top hand the
    // touch to another object.
    _left->setTouchable(false);
    _left->setVisible(false);
    _root->addChild(make<Quad>(1136, 640, 0))->setName("veil");
    _hand.move({60, 50});
    _hand.move({60, 50}); // no way, no event
    const auto parent = _board;
    _board->removeChild(*_left);
    _hand.move({70, 50}); // off the stage: not heard
    // Back on the stage, the object hears the same touch again; just the move to 70 is lost.
    _board->addChild(_left);
    _hand.move({80, 50});
    EXPECT_EQ(_log, "+left~left~left");
    _left->dispose();
    _hand.lift();
    EXPECT_EQ(_log, "+left~left~left");
    EXPECT_EQ(tap({50, 50}), "+veil-veil") << "the next touch is free again";
}

// A tap on the left board brings up a question there.
TEST_F(Touches, AQuestionThatRefusesHasteHearsTheFirstTapThatMeansIt) {
    // BESIDE is 41 away from HERE, far enough to count as another place.
    constexpr Point HERE{50, 50}, BESIDE{91, 50}, FAR{700, 500};
    struct Tap {
        double after; // milliseconds
        Point at = HERE;
    };
    // The numbers show two rules. A tap 250 ms or less after the one before is refused, wherever
    // it lands. One at the place of the tap that brought up the question is also refused until 850
    // ms after that tap: 340 + 510 just reaches it, 849 does not. Taps 200 ms apart are still
    // refused at 1200 ms, and the one that comes 300 ms later is heard.
    const struct {
        const char* what;
        std::vector<Tap> taps; // after that one; only the last is heard
    } CASES[] = {
        {"a double tap", {{340}, {510}}},
        {"a slow one", {{849}, {1000}}},
        {"a tap after a double tap's time", {{850}}},
        {"a tap elsewhere, as people go on", {{251, BESIDE}}},
        {"one too soon to mean anything", {{250, BESIDE}, {251, BESIDE}}},
        {"taps that go on and on", {{200}, {200}, {200}, {200}, {200}, {200}, {300}}},
        {"taps every 0.3 seconds", {{300}, {300}, {300}}},
    };
    const auto question = make<Quad>(100, 100, 0xFFFFFF);
    question->setName("question");
    refuseHaste(*question);
    // The question appears with the press already, but the lift still belongs to _left, hence
    // "+left-left" below.
    _left->on<TouchEvent>([&] { _board->addChild(question); });
    for (const auto& it : CASES) {
        ASSERT_EQ(tap(HERE), "+left-left") << it.what;
        for (const Tap& next : it.taps)
            EXPECT_EQ(tap(next.at, next.after), &next == &it.taps.back() ? "+question-question" : "") << it.what;
        // Once the question has been heard, the 850 ms no longer matter and 251 ms are enough.
        EXPECT_EQ(tap(HERE, 251), "+question-question") << "again: " << it.what;
        EXPECT_EQ(tap(FAR, 0), "+root-root") << "all else hears every touch";
        question->removeFromParent();
    }
    _stage.advance(1000);
    // The press brings up the question and the finger lifts at HERE. As this was no tap, a tap
    // there after 300 ms is heard without waiting for 850.
    _hand.drag({50, 10}, HERE, 2);
    EXPECT_EQ(tap(HERE, 300), "+question-question") << "a drag is no tap";
    _hand.tap({50, 91}); // a near miss
    EXPECT_EQ(tap(HERE, 300), "+question-question");
}

TEST_F(Touches, AQuestionThatComesUnaskedWaitsForQuiet) {
    // The group needs 500 ms without a touch anywhere: 400 and 499 fall short, and each refused
    // tap starts the wait again.
    awaitQuiet(*_group);
    const auto heard = [&](double after) { return tap({150, 50}, after); };
    EXPECT_EQ(heard(400), "") << "and nothing behind it hears them either";
    EXPECT_EQ(heard(499), "");
    EXPECT_EQ(tap({700, 500}, 499), "+root-root");
    EXPECT_EQ(heard(499), "") << "a touch elsewhere counts as well";
    // These 500 ms fulfil the wait, so after this tap the group needs just the short pause, here
    // 251 ms.
    EXPECT_EQ(tap({700, 500}, 500), "+root-root");
    EXPECT_EQ(heard(251), "+group-group") << "it had been quiet, though nobody has touched the question yet";
}

TEST_F(Touches, MeasureInPoints) {
    _root->setScale(2); // as on a dense screen
    Point moved;
    _left->on<TouchEvent>([&](TouchEvent& event) {
        // Both positions are in the root's own units, so the scale of 2 drops out: from (50, 50)
        // to (80, 40) is (30, -10). On the press both are the same point.
        const Point now = event.touch.in(*_root), before = event.touch.previousIn(*_root);
        moved = {now.x - before.x, now.y - before.y};
    });
    _hand.press({50, 50});
    EXPECT_EQ(moved, (Point{0, 0}));
    _hand.move({80, 40});
    EXPECT_EQ(moved, (Point{30, -10}));
    _hand.lift();
}

TEST_F(Touches, TheOverlayComesFirst) {
    // Covers (50, 50) but not (70, 50). The overlay is a tree of its own, so what it takes never
    // comes up to _root.
    const auto field = _stage.overlay()->addChild(make<Quad>(60, 60, 0));
    EXPECT_EQ(tap({50, 50}), "") << "it never reaches the main tree";
    EXPECT_EQ(tap({70, 50}), "+left-left");
    field->setVisible(false);
    EXPECT_EQ(tap({50, 50}), "+left-left");
}

TEST_F(Touches, ButtonsTriggerWhereverTheFingerLifts) {
    const auto button = _root->addChild(make<Button>(Texture::transparent(100, 50)));
    button->setPosition(300, 300);
    int triggered = 0;
    double scaleThen = 0;
    // Notes the scale during the call, to show that the face is back at full size before listeners
    // run.
    button->on<Triggered>([&] { ++triggered, scaleThen = button->face()->scaleX(); });
    _hand.press({310, 310});
    EXPECT_EQ(button->face()->scaleX(), 0.9);
    // At 0.9 the 50 high face loses 5, half of it above: 2.5.
    EXPECT_NEAR(button->face()->bounds(button.get()).y, 2.5, 1e-9) << "it shrinks about its centre";
    _hand.move({900, 600});
    _hand.lift();
    EXPECT_EQ(triggered, 1);
    EXPECT_EQ(scaleThen, 1);

    _hand.press({310, 310});
    button->setEnabled(false);
    button->setEnabled(true);
    _hand.lift();
    _hand.press({310, 310});
    _root->removeChild(*button);
    _root->addChild(button);
    _hand.lift();
    EXPECT_EQ(triggered, 1) << "switched off and on, or gone and back: the press is dead";
}

} // namespace
