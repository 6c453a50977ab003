/*
 * Checks how events climb from a button through dialog and page to the root, and what holds when
 * handlers change listeners, move or dispose objects, or throw. hear() adds listeners that each
 * write a name to _log, so the text in _log is the order of the calls. The expected texts
 * therefore show who was called, who was skipped and in which turn.
 */
#include "stage/display/Quad.h"
#include "tests/support/StageTest.h"

using namespace stage;

namespace {

// bubbles sends a dispatched Ping on to the parents.
struct Ping : Event {
    static constexpr bool bubbles = true;
};

// A branch of three, with a log of who heard what.
class Events : public StageTest {
protected:
    // Each of these is built from the one before, so their order must stay.
    std::shared_ptr<Container> _page = _root->addChild(make<Container>());
    std::shared_ptr<Container> _dialog = _page->addChild(make<Container>());
    std::shared_ptr<Quad> _button = _dialog->addChild(make<Quad>(10, 10, 0xFFFFFF));
    std::string _log;

    ~Events() override { _root->removeChildren(0, -1, true); } // they would write to the log when the stage ends

    void hear(DisplayObject& object, const char* name) {
        object.on<Ping>([this, name = name] { _log += name; });
    }
};

TEST_F(Events, BubbleInOrderAndPastRemovals) {
    hear(*_button, "a");
    _button->on<Ping>([&] { _dialog->removeFromParent(); });
    hear(*_button, "b");
    hear(*_dialog, "c");
    hear(*_page, "d");
    hear(*_root, "e");
    _button->dispatch(Ping{});
    EXPECT_EQ(_log, "abcde"); // the way up stood before the dialog went
    _log.clear();
    // The dialog is off the page now, so the way up ends there. The handler removes it once more,
    // which does nothing.
    _button->dispatch(Ping{});
    EXPECT_EQ(_log, "abc");
}

TEST_F(Events, AddedHearsTheNextAndRemovedNothingMore) {
    // Declared before the handler that refers to it, and filled only after that handler is
    // registered, so that the handler runs first and can take the later one off.
    Listener gone;
    _button->on<Ping>([&] {
        _log += "1";
        hear(*_page, "new");
        _button->off(gone);
        _root->off<Ping>();
    });
    gone = _button->on<Ping>([&] { _log += "gone"; });
    hear(*_page, "p");
    hear(*_root, "r");
    _button->dispatch(Ping{});
    // What is added during a delivery waits for the next one, even on an object not yet reached,
    // so "new" is missing. What is taken off is not called any more, on the same object or further
    // up.
    EXPECT_EQ(_log, "1p");
}

TEST_F(Events, StopAndErrorsLeaveTheListsWhole) {
    hear(*_button, "a");
    const Listener stop = _button->on<Ping>([](Ping& event) { event.stop(); });
    hear(*_button, "b");
    hear(*_page, "p");
    _button->dispatch(Ping{});
    // stop() ends the climb but not the round on the same object: b is still called, the page is
    // not.
    EXPECT_EQ(_log, "ab");
    _button->off(stop);
    const Listener thrower = _button->on<Ping>([&] {
        // A delivery within a delivery, then an error out of both. The listener lists must come
        // out usable: "ab" before the throw, then a full "abp".
        _button->dispatch(RemovedFromStage{});
        throw std::runtime_error("no");
    });
    _log.clear();
    EXPECT_THROW(_button->dispatch(Ping{}), std::runtime_error);
    _button->off(thrower);
    _button->dispatch(Ping{});
    EXPECT_EQ(_log, "ababp");
}

// Registered by object and method instead of by Listener; the same pair counts once and is also
// what off() needs.
struct Twice : Dispatcher {
    int heard = 0;
    void ping(Ping&) { ++heard; }
};

TEST_F(Events, AMethodCountsOnce) {
    Twice object;
    _button->on(&object, &Twice::ping);
    _button->on(&object, &Twice::ping);
    _button->dispatch(Ping{});
    EXPECT_EQ(object.heard, 1);
    _button->off(&object, &Twice::ping);
    _button->dispatch(Ping{});
    EXPECT_EQ(object.heard, 1);
}

TEST_F(Events, StageEventsTellTheWholeBranch) {
    for (auto& [object, name] :
         {std::pair<DisplayObject&, const char*>{*_page, "page"}, {*_dialog, "dialog"}, {*_button, "button"}}) {
        object.on<AddedToStage>([this, name = name] { _log += std::string("+") + name; });
        // object is a reference to the display object itself, not to the pair in the list, so it
        // stays valid after the loop.
        object.on<RemovedFromStage>([this, name = name, &object = object] {
            _log += std::string("-") + name;
            object.removeFromParent(); // harmless: it is out already, or inside a branch that is
        });
    }
    const auto other = _root->addChild(make<Container>());
    other->addChild(_page);
    // All three hear of the removal although their handlers take the branch apart meanwhile. By
    // the time the page arrives in other it has no children left, so only "+page" follows.
    EXPECT_EQ(_log, "-page-dialog-button+page");
    _log.clear();
    // A new place among the same parent's children is no departure: nobody is told.
    _root->setChildIndex(*other, 0);
    EXPECT_EQ(_log, "");
}

TEST_F(Events, AFaultyHandlerKeepsNothingFromItsEnd) {
    for (DisplayObject* object :
         {static_cast<DisplayObject*>(_page.get()), static_cast<DisplayObject*>(_button.get())}) {
        object->on<RemovedFromStage>([this] {
            _log += "-";
            throw std::runtime_error("no");
        });
    }
    // The error reaches the caller, but only after the button's handler was called too and the
    // whole branch was disposed.
    EXPECT_THROW(_root->removeChild(*_page, true), std::runtime_error);
    EXPECT_EQ(_log, "--");
    EXPECT_TRUE(_page->isDisposed() && _dialog->isDisposed() && _button->isDisposed());
}

TEST_F(Events, DisposedInItsOwnHandler) {
    // Watches the button without keeping it alive.
    std::weak_ptr<Quad> button = _button;
    _button->on<Ping>([&] {
        _dialog->dispose();
        _button->on<Ping>([kept = _button] {}); // would hold itself for ever
        _button.reset();
        EXPECT_FALSE(button.expired()) << "memory goes only when the delivery has ended";
    });
    // The page is still reached although the button and dialog below it are disposed on the way.
    hear(*_page, "p");
    deliver(Delivery::Touch, [&] { button.lock()->dispatch(Ping{}); });
    EXPECT_TRUE(button.expired());
    EXPECT_EQ(_log, "p");
    EXPECT_EQ(_dialog->parent(), _page.get()) << "it stays in its parent's list, inert";
}

} // namespace
