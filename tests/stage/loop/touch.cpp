#include "stage/display/Button.h"
#include "stage/display/Quad.h"
#include "tests/support/StageTest.h"

using namespace stage;

namespace {

// Two boards beside each other, the right one holding a group; a veil can be laid above.
class Touches : public StageTest {
protected:
    std::shared_ptr<Container> board_ = root_->addChild(make<Container>());
    std::shared_ptr<Quad> below_ = board(make<Quad>(200, 100, 0xFFFFFF), "below");
    std::shared_ptr<Quad> left_ = board(make<Quad>(100, 100, 0xFFFFFF), "left");
    std::shared_ptr<Container> group_ = board(make<Container>(), "group");
    std::shared_ptr<Quad> label_ = group_->addChild(make<Quad>(100, 100, 0xFFFFFF));
    std::string log_;

    template <class T> std::shared_ptr<T> board(std::shared_ptr<T> object, const char* name) {
        object->setName(name);
        return board_->addChild(object);
    }
    Touches() {
        root_->setName("root");
        group_->setX(100);
        group_->setTouchGroup(true);
        label_->setName("label");
        root_->on<TouchEvent>([this](TouchEvent& event) {
            constexpr const char* phases[] = {"+", "~", "-"};
            log_ += phases[static_cast<int>(event.touch.phase)] + event.touch.target->name();
        });
    }
    std::string tap(Point at) {
        log_.clear();
        hand_.tap(at);
        return log_;
    }
};

TEST_F(Touches, FindTheirTarget) {
    struct Case {
        const char* what;
        std::function<void()> change;
        Point at;
        const char* heard;
    };
    const Case cases[] = {
        {"the topmost", [] {}, {50, 50}, "+left-left"},
        {"a group speaks for what it holds", [] {}, {150, 50}, "+group-group"},
        {"but untouchable pieces are not hit", [&] { label_->setTouchable(false); }, {150, 50}, "+below-below"},
        {"alpha 0 still takes touches", [&] { left_->setAlpha(0); }, {50, 50}, "+left-left"},
        {"untouchable falls through", [&] { left_->setTouchable(false); }, {50, 50}, "+below-below"},
        {"invisible falls through",
         [&] { left_->setTouchable(true), left_->setVisible(false); },
         {50, 50},
         "+below-below"},
        {"outside a clip nothing is hit",
         [&] {
             board_->setClip(Rect{0, 0, 40, 40});
         },
         {50, 50},
         "+root-root"},
        {"scale 0 is not hit", [&] { board_->setClip(std::nullopt), board_->setScaleX(0); }, {50, 50}, "+root-root"},
        {"nothing there: the root", [&] { board_->setScaleX(1); }, {700, 500}, "+root-root"},
        {"an untouchable root lets nothing begin", [&] { root_->setTouchable(false); }, {50, 50}, ""},
    };
    for (const Case& it : cases) {
        it.change();
        EXPECT_EQ(tap(it.at), it.heard) << it.what;
    }
}

TEST_F(Touches, StayWithTheirTarget) {
    hand_.press({50, 50});
    left_->setTouchable(false);
    left_->setVisible(false);
    root_->addChild(make<Quad>(1136, 640, 0))->setName("veil");
    hand_.move({60, 50});
    hand_.move({60, 50}); // no way, no event
    const auto parent = board_;
    board_->removeChild(*left_);
    hand_.move({70, 50}); // off the stage: not heard
    board_->addChild(left_);
    hand_.move({80, 50});
    EXPECT_EQ(log_, "+left~left~left");
    left_->dispose();
    hand_.lift();
    EXPECT_EQ(log_, "+left~left~left");
    EXPECT_EQ(tap({50, 50}), "+veil-veil") << "the next touch is free again";
}

TEST_F(Touches, MeasureInPoints) {
    root_->setScale(2); // as on a dense screen
    Point moved;
    left_->on<TouchEvent>([&](TouchEvent& event) {
        const Point now = event.touch.in(*root_), before = event.touch.previousIn(*root_);
        moved = {now.x - before.x, now.y - before.y};
    });
    hand_.press({50, 50});
    EXPECT_EQ(moved, (Point{0, 0}));
    hand_.move({80, 40});
    EXPECT_EQ(moved, (Point{30, -10}));
    hand_.lift();
}

TEST_F(Touches, TheOverlayComesFirst) {
    const auto field = stage_.overlay()->addChild(make<Quad>(60, 60, 0));
    EXPECT_EQ(tap({50, 50}), "") << "it never reaches the main tree";
    EXPECT_EQ(tap({70, 50}), "+left-left");
    field->setVisible(false);
    EXPECT_EQ(tap({50, 50}), "+left-left");
}

TEST_F(Touches, ButtonsTriggerWhereverTheFingerLifts) {
    const auto button = root_->addChild(make<Button>(Texture::transparent(100, 50)));
    button->setPosition(300, 300);
    int triggered = 0;
    double scaleThen = 0;
    button->on<Triggered>([&] { ++triggered, scaleThen = button->face()->scaleX(); });
    hand_.press({310, 310});
    EXPECT_EQ(button->face()->scaleX(), 0.9);
    EXPECT_NEAR(button->face()->bounds(button.get()).y, 2.5, 1e-9) << "it shrinks about its centre";
    hand_.move({900, 600});
    hand_.lift();
    EXPECT_EQ(triggered, 1);
    EXPECT_EQ(scaleThen, 1);

    hand_.press({310, 310});
    button->setEnabled(false);
    button->setEnabled(true);
    hand_.lift();
    hand_.press({310, 310});
    root_->removeChild(*button);
    root_->addChild(button);
    hand_.lift();
    EXPECT_EQ(triggered, 1) << "switched off and on, or gone and back: the press is dead";
}

} // namespace
