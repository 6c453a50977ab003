#include "stage/display/Quad.h"
#include "tests/support/StageTest.h"

using namespace stage;

namespace {

struct Ping : Event {
    static constexpr bool bubbles = true;
};

// A branch of three, with a log of who heard what.
class Events : public StageTest {
protected:
    std::shared_ptr<Container> page_ = root_->addChild(make<Container>());
    std::shared_ptr<Container> dialog_ = page_->addChild(make<Container>());
    std::shared_ptr<Quad> button_ = dialog_->addChild(make<Quad>(10, 10, 0xFFFFFF));
    std::string log_;

    ~Events() override { root_->removeChildren(0, -1, true); } // they would write to the log when the stage ends

    void hear(DisplayObject& object, const char* name) {
        object.on<Ping>([this, name] { log_ += name; });
    }
};

TEST_F(Events, BubbleInOrderAndPastRemovals) {
    hear(*button_, "a");
    button_->on<Ping>([&] { dialog_->removeFromParent(); });
    hear(*button_, "b");
    hear(*dialog_, "c");
    hear(*page_, "d");
    hear(*root_, "e");
    button_->dispatch(Ping{});
    EXPECT_EQ(log_, "abcde"); // the way up stood before the dialog went
    log_.clear();
    button_->dispatch(Ping{});
    EXPECT_EQ(log_, "abc");
}

TEST_F(Events, AddedHearsTheNextAndRemovedNothingMore) {
    Listener gone;
    button_->on<Ping>([&] {
        log_ += "1";
        hear(*page_, "new");
        button_->off(gone);
        root_->off<Ping>();
    });
    gone = button_->on<Ping>([&] { log_ += "gone"; });
    hear(*page_, "p");
    hear(*root_, "r");
    button_->dispatch(Ping{});
    EXPECT_EQ(log_, "1p");
}

TEST_F(Events, StopAndErrorsLeaveTheListsWhole) {
    hear(*button_, "a");
    const Listener stop = button_->on<Ping>([](Ping& event) { event.stop(); });
    hear(*button_, "b");
    hear(*page_, "p");
    button_->dispatch(Ping{});
    EXPECT_EQ(log_, "ab");
    button_->off(stop);
    const Listener thrower = button_->on<Ping>([&] {
        button_->dispatch(RemovedFromStage{});
        throw std::runtime_error("no");
    });
    log_.clear();
    EXPECT_THROW(button_->dispatch(Ping{}), std::runtime_error);
    button_->off(thrower);
    button_->dispatch(Ping{});
    EXPECT_EQ(log_, "ababp");
}

struct Twice : Dispatcher {
    int heard = 0;
    void ping(Ping&) { ++heard; }
};

TEST_F(Events, AMethodCountsOnce) {
    Twice object;
    button_->on(&object, &Twice::ping);
    button_->on(&object, &Twice::ping);
    button_->dispatch(Ping{});
    EXPECT_EQ(object.heard, 1);
    button_->off(&object, &Twice::ping);
    button_->dispatch(Ping{});
    EXPECT_EQ(object.heard, 1);
}

TEST_F(Events, StageEventsTellTheWholeBranch) {
    for (auto& [object, name] :
         {std::pair<DisplayObject&, const char*>{*page_, "page"}, {*dialog_, "dialog"}, {*button_, "button"}}) {
        object.on<AddedToStage>([this, name] { log_ += std::string("+") + name; });
        object.on<RemovedFromStage>([this, name, &object] {
            log_ += std::string("-") + name;
            object.removeFromParent(); // harmless: it is out already, or inside a branch that is
        });
    }
    const auto other = root_->addChild(make<Container>());
    other->addChild(page_);
    EXPECT_EQ(log_, "-page-dialog-button+page");
    log_.clear();
    root_->setChildIndex(*other, 0);
    EXPECT_EQ(log_, "");
}

TEST_F(Events, AFaultyHandlerKeepsNothingFromItsEnd) {
    for (DisplayObject* object :
         {static_cast<DisplayObject*>(page_.get()), static_cast<DisplayObject*>(button_.get())}) {
        object->on<RemovedFromStage>([this] {
            log_ += "-";
            throw std::runtime_error("no");
        });
    }
    EXPECT_THROW(root_->removeChild(*page_, true), std::runtime_error);
    EXPECT_EQ(log_, "--");
    EXPECT_TRUE(page_->isDisposed() && dialog_->isDisposed() && button_->isDisposed());
}

TEST_F(Events, DisposedInItsOwnHandler) {
    std::weak_ptr<Quad> button = button_;
    button_->on<Ping>([&] {
        dialog_->dispose();
        button_->on<Ping>([kept = button_] {}); // would hold itself for ever
        button_.reset();
        EXPECT_FALSE(button.expired()) << "memory goes only when the delivery has ended";
    });
    hear(*page_, "p");
    deliver(Delivery::Touch, [&] { button.lock()->dispatch(Ping{}); });
    EXPECT_TRUE(button.expired());
    EXPECT_EQ(log_, "p");
    EXPECT_EQ(dialog_->parent(), page_.get()) << "it stays in its parent's list, inert";
}

} // namespace
