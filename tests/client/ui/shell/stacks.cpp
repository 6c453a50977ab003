/*
 * Drives the stacks of pages and dialogs through opening, closing, replacing and resetting, and
 * checks which view is on top, how often it has been built and what is left behind. Probe wraps
 * either base class, counts its living instances and throws at the step named in a global. Its
 * parameter is kept with the stack entry and outlives the view, so a number in the name tells a
 * view that came back from a new one. Tests act, let the change settle and then read the top; the
 * last suite makes each step fail and expects the way to the title to work.
 */
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/display/Button.h"
#include "tests/support/GameTest.h"

namespace {

std::string fails;     // the step that throws next
bool withFile = false; // to load before the contents are built
// Shared by page and dialog probes, since it lies outside the template. The fixture does not reset
// it, so a view leaked by one test would show up in the next one that expects zero.
int alive = 0;

// What a page or dialog does in each of its steps, and where it may fail.
template <class Base> class Probe : public Base {
public:
    // Held by shared pointer, so that the count of one view is still there when the next view is
    // built from the same entry.
    struct Parameter {
        std::string name;
        int shown = 0;
    };
    explicit Probe(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) { ++alive; }
    ~Probe() override { --alive; }

    // "A2" is the entry named A, built for the second time.
    [[nodiscard]] std::string name() const { return _parameter->name + std::to_string(_parameter->shown); }
    void dispose() override {
        // Only the first disposal may fail. When it throws, the base has not run yet, and a later
        // call gets through because the step has been cleared by then.
        if (!this->isDisposed()) failAt("dispose");
        Base::dispose();
    }
    void startHideAnimation(UIContainerBase::Callback callback) override {
        // Throws before the base takes the callback, so whoever waits for the end of the animation
        // is not told.
        failAt("hide");
        Base::startHideAnimation(std::move(callback));
    }

protected:
    void initialize() override {
        failAt("initialize");
        Base::initialize();
    }
    void loadAssets() override {
        // Gives the view a loading phase, so that changes can also be tried while it does not
        // exist yet.
        if (withFile) this->_assetManager->enqueue("ui/common/white_quad.png");
        Base::loadAssets();
    }
    void createContents() override {
        failAt("createContents");
        // Counted after the possible failure, so an attempt that throws does not count as shown.
        ++_parameter->shown;
        const auto button = stage::make<stage::Button>(stage::Texture::fromPixels(stage::Pixels(200, 100)));
        button->setName("button");
        button->template on<stage::Triggered>([] { failAt("tap"); });
        this->addAnimated(button, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT, 0.1);
        Base::createContents();
    }
    void creationCompleteHandler() override {
        Base::creationCompleteHandler();
        // Only compared here, not cleared: the exception has to come out of the animation's
        // callback, where failAt() sees the step again.
        if (fails == "shown") this->startDisplayAnimation([] { failAt("shown"); });
    }

private:
    static void failAt(const std::string& step) {
        if (fails != step) return;
        // Cleared before throwing, so each failure happens once and the recovery runs undisturbed.
        // An empty string afterwards proves that the step was reached.
        fails.clear();
        throw std::runtime_error("it fails at " + step);
    }

    std::shared_ptr<Parameter> _parameter;
};

struct Page final : Probe<PageBase> {
    static constexpr std::string_view NAME = "UnitListPage";
    using Probe::Probe;
};
struct Home final : PageBase {
    static constexpr std::string_view NAME = "MyPage";
};
using Dialog = Probe<DialogBase>;

struct Base : PageBase {
    static constexpr std::string_view NAME = "ShopPage";
    struct Parameter {
        int dropped = 0;
    };
};
struct Derived final : Base {};
// A name counts only for the class that declares it: Derived inherits "ShopPage" but must not be
// taken for it. Base declares a Parameter that no constructor accepts and is refused, while Home
// declares none and passes.
static_assert(HasOwnName<Page> && HasOwnName<Base> && !HasOwnName<Derived>);
static_assert(TakesItsParameter<Page> && TakesItsParameter<Home> && !TakesItsParameter<Base>);

struct Menu final : MenuPageBase {
    static constexpr std::string_view NAME = "UnitMenuPage";
    static inline int taps = 0;

protected:
    void initialize() override {
        addMenuButton("home", Home::NAME);
        MenuPageBase::initialize();
    }
    void triggeredMenuButtonHandler(std::size_t index) override {
        // Counted before the base decides what to do, so a tap that the base would ignore is
        // counted too.
        ++taps;
        MenuPageBase::triggeredMenuButtonHandler(index);
    }
};

class Stacks : public GameTest {
protected:
    Stacks() {
        // Globals outlive a test, and one that stopped halfway may have left them set.
        fails.clear();
        withFile = false;
    }
    void begin() {
        start();
        // Puts a bare page in place of the real one. Being no Probe, it is left out of the count
        // of living views, and page() calls it "home".
        Pages::replace("MyPage", [] { return PageController::entry<Home>(); });
    }
    void settle() {
        hand.frames(30);
        hand.untilIdle();
        hand.frames(30);
    }
    void pages(const std::string& names) {
        for (std::size_t i = 0; i < names.size(); ++i) {
            const Page::Parameter page{.name = names.substr(i, 1)};
            // The first name replaces the whole stack and the others go on top, so "ABC" ends
            // three deep with C showing, whatever was open before. An empty string changes
            // nothing.
            i > 0 ? PageController::addPage<Page>(page) : PageController::openAlone<Page>(page);
            settle();
        }
    }
    void dialogs(const std::string& names) {
        for (const char name : names) {
            DialogController::addDialog<Dialog>({.name = {name}});
            settle();
        }
    }
    // The page on screen with the depth of its stack, "B1/2", and how often it has been shown.
    [[nodiscard]] static std::string page() {
        // The cast fails for anything that is not a Page, so "home" stands for every other page as
        // well.
        const auto* const probe = dynamic_cast<const Page*>(PageController::currentPage().get());
        return (probe ? probe->name() : "home") + "/" + std::to_string(PageController::getStack().size());
    }
    [[nodiscard]] static std::string dialog() {
        const auto* const probe = dynamic_cast<const Dialog*>(DialogController::currentDialog().get());
        return probe ? probe->name() : DialogController::currentDialog() ? "another" : "none";
    }
    static SpriteWrapper& layer(int priority) { return MainGpuSprite::instance()->getLayerByPriority(priority); }
};

TEST_F(Stacks, PagesComeBackAsTheyWereOpened) {
    begin();
    for (const bool loads : {false, true}) {
        withFile = loads;
        // Closing 2 of "ABC" drops C and B and builds A a second time: "A2/1". Closing all three,
        // 0 or -1 empties the stack, and the default page takes over as its only entry.
        const struct {
            const char* pages;
            int closed;
            const char* then;
        } CASES[] = {{"A", 1, "home/1"},   {"AB", 1, "A2/1"},    {"ABC", 1, "B2/2"},   {"ABC", 2, "A2/1"},
                     {"ABC", 3, "home/1"}, {"ABC", 0, "home/1"}, {"ABC", -1, "home/1"}};
        for (const auto& it : CASES) {
            SCOPED_TRACE(std::string(it.pages) + " closes " + std::to_string(it.closed));
            pages(it.pages);
            PageController::closePage(it.closed);
            settle();
            EXPECT_EQ(page(), it.then);
            // Just the current page is left in its layer, neither the one that went nor one from a
            // step between.
            EXPECT_EQ(layer(DisplayPriorityKey::MEDIUM).numChildren(), 1u);
            EXPECT_FALSE(LoadingView::instance().isShowing());
        }
    }
}

TEST_F(Stacks, OneChangeAtATime) {
    begin();
    pages("A");
    PageController::addPage<Page>({.name = "B"});
    EXPECT_TRUE(PageController::isExecuting());
    EXPECT_EQ(page(), "A1/2"); // until the other one has been made
    // Both calls come while B is being made and are ignored; otherwise C would be on top, or A
    // would be back.
    PageController::addPage<Page>({.name = "C"});
    PageController::closePage();
    settle();
    EXPECT_EQ(page(), "B1/2");

    // What a caller arranges below the top is what comes back.
    auto& stack = PageController::getStack();
    // Turns A, B into A, E, B. Closing B then builds E for the first time, hence "E1/2".
    stack.insert(stack.end() - 1, PageController::entry<Page>({.name = "E"}));
    PageController::closePage();
    settle();
    EXPECT_EQ(page(), "E1/2");

    // Opened by name, a page begins anew; what it has kept is for when it comes back.
    Pages::replace(Page::NAME, [] { return PageController::entry<Page>(); });
    // The second round matters: a parameter kept from the first would give "2/1". The name is
    // empty because the entry is made without one.
    for (int round = 0; round < 2; ++round) {
        PageController::openAlone(Page::NAME);
        settle();
        EXPECT_EQ(page(), "1/1");
    }

    // A page may lead on as soon as it has been shown.
    PageController::currentPage()->startDisplayAnimation([] { PageController::openAlone<Page>({.name = "F"}); });
    settle();
    EXPECT_EQ(page(), "F1/1");
}

TEST_F(Stacks, TheTopIsReplacedWholeOrNotAtAll) {
    begin();
    pages("ABC");
    EXPECT_TRUE(PageController::replaceTop<Page>(2, {.name = "D"}));
    // Refused because the change to D is still running. D replaces B and C, which leaves A and D:
    // "D1/2".
    EXPECT_FALSE(PageController::replaceTop<Page>(2, {.name = "E"}));
    std::string then;
    PageController::afterChange([&] { then = page(); });
    settle();
    EXPECT_EQ(then, "D1/2");
    // Asking for more than the two entries there are replaces them all. F lies under Home and is
    // not built until Home closes, so it comes up as "F1".
    PageController::replaceTop(9, {PageController::entry<Page>({.name = "F"}), PageController::entry<Home>()});
    settle();
    PageController::closePage();
    settle();
    EXPECT_EQ(page(), "F1/1");
}

TEST_F(Stacks, NothingCallsALeavingViewBack) {
    begin();
    // Each of these is called on a view that is already being replaced. None may disturb the
    // change, and the contents callback may not run.
    const std::function<void(UIContainerBase&)> lateCalls[] = {
        [](auto& view) { view.startDisplayAnimation(); },
        [](auto& view) { view.startHideAnimation(); },
        [](auto& view) { view.swapContents([] { ADD_FAILURE(); }); },
        [](auto& view) {
            view.setTouchable(true);
            // The leaving view must still catch the touch, so that nothing behind it gets it, but
            // may not be told about it.
            ASSERT_TRUE(view.hit({100, 50})) << "nothing behind it is touched";
            EXPECT_FALSE(stage::Stage::instance().wouldTell(*view.hit({100, 50})));
        },
    };
    for (const auto& call : lateCalls) {
        pages("A");
        PageController::addPage<Page>({.name = "B"});
        // The current page is still A here, as B has only been asked for.
        call(*PageController::currentPage());
        settle();
        EXPECT_EQ(page(), "B1/2");
        dialogs("CD");
        DialogController::closeDialog();
        // D is on its way out at this point; C returns as "C2".
        call(*DialogController::currentDialog());
        settle();
        EXPECT_EQ(dialog(), "C2");
        EXPECT_FALSE(LoadingView::instance().isShowing());
    }
}

TEST_F(Stacks, AMenuTakesOneTap) {
    begin();
    Menu::taps = 0;
    PageController::addPage<Menu>();
    settle();
    hand.tap("home");
    LoadingView::instance().hide(); // anybody may
    // The first tap has locked the menu by itself. Hiding the loading view must not open it again,
    // so the hand finds nothing to tap and throws.
    EXPECT_THROW(hand.tap("home"), std::exception);
    EXPECT_EQ(Menu::taps, 1);
}

TEST_F(Stacks, NoDialogStaysOverANewPage) {
    begin();
    // Three dialog changes that may be under way when the page changes: closing the top, closing
    // all and opening another.
    const std::function<void()> changes[] = {
        [] { DialogController::closeDialog(); },
        [] { DialogController::closeDialog(0); },
        [] { DialogController::addDialog<Dialog>({.name = "C"}); },
    };
    for (const auto& change : changes) {
        for (const bool resets : {false, true}) {
            dialogs("AB");
            change();
            resets ? PageController::reset(Home::NAME) : PageController::displayDefaultPage();
            settle();
            EXPECT_EQ(dialog(), "none");
            // Home is not counted, so zero means that A, B and a half-made C are all gone.
            EXPECT_EQ(alive, 0);
            EXPECT_FALSE(LoadingView::instance().isShowing() || DialogController::isExecuting());
        }
    }
}

TEST_F(Stacks, DialogsComeBackAsTheyWereOpened) {
    begin();
    for (const bool loads : {false, true}) {
        withFile = loads;
        // The callback runs only when the last dialog goes. "AB" closing 1 brings A back and tells
        // nobody, and closing with nothing open tells nobody either.
        const struct {
            const char* dialogs;
            int closed;
            const char *then, *told;
        } CASES[] = {{"A", 1, "none", "closed"},   {"AB", 1, "A2", ""},          {"ABC", 2, "A2", ""},
                     {"ABC", 3, "none", "closed"}, {"ABC", 0, "none", "closed"}, {"", 1, "none", ""}};
        for (const auto& it : CASES) {
            SCOPED_TRACE(std::string(it.dialogs) + " closes " + std::to_string(it.closed));
            dialogs(it.dialogs);
            std::string told;
            DialogController::closeDialog(it.closed, [&] { told = "closed"; });
            settle();
            EXPECT_EQ(dialog(), it.then);
            EXPECT_EQ(told, it.told);
            EXPECT_FALSE(LoadingView::instance().isShowing());
            // Empties the stack for the next case, as dialogs() adds to whatever is open.
            DialogController::closeDialog(0);
            settle();
        }
    }
}

TEST_F(Stacks, TheDimFollowsTheTopDialog) {
    begin();
    dialogs("A");
    // Lies lowest in the layer, behind the dialog. It is held here because the same object is
    // followed from layer to layer.
    const std::shared_ptr<stage::DisplayObject> dim = layer(DisplayPriorityKey::MEDIUM_HIGH).childAt(0);
    EXPECT_EQ(DialogController::currentDialog()->childAt(0)->alpha(), 1) << "it shows itself";
    EXPECT_EQ(MainGpuSprite::instance()->hit({20, 600}), dim.get()); // nothing below it can be touched
    DialogController::addDialog<Dialog>(
        {.name = "B"}, {.displayPriority = DisplayPriorityKey::VERY_HIGH, .bgAlpha = DialogController::BG_ALPHA_DEEP});
    settle();
    EXPECT_EQ(dim->parent(), &layer(DisplayPriorityKey::VERY_HIGH));
    EXPECT_EQ(dim->alpha(), 0.8);
    // A has left the stage while B covers it, and the dim has moved along with B, so nothing
    // remains in this layer.
    EXPECT_EQ(layer(DisplayPriorityKey::MEDIUM_HIGH).numChildren(), 0u);
    DialogController::closeDialog();
    settle();
    EXPECT_EQ(dim->parent(), &layer(DisplayPriorityKey::MEDIUM_HIGH));
    EXPECT_EQ(dim->alpha(), 0.55);
    DialogController::closeDialog();
    settle();
    EXPECT_FALSE(dim->visible());
    // There is no layer of that priority. The refusal must leave the controller usable, which
    // opening C shows.
    EXPECT_THROW(DialogController::addDialog<Dialog>({}, {.displayPriority = 45}), std::invalid_argument);
    dialogs("C");
    EXPECT_EQ(dialog(), "C1");
}

TEST_F(Stacks, NobodyWaitsForADialogThatHasBeenClosed) {
    begin();
    withFile = true;
    DialogController::addDialog<Dialog>({.name = "A"});
    EXPECT_TRUE(LoadingView::instance().isShowing());
    // Closed while its file is still loading. The loading view has to go at once, so no frame is
    // run before the check.
    DialogController::closeDialog();
    EXPECT_FALSE(LoadingView::instance().isShowing());
}

TEST_F(Stacks, WhatIsTakenAwayWhileItHidesIsFreed) {
    begin();
    for (const bool inDialog : {false, true}) {
        pages("A");
        if (inDialog) {
            dialogs("B");
            DialogController::closeDialog();
        } else {
            PageController::displayDefaultPage();
        }
        // Far enough to be in the middle of hiding. Taking the children away then leaves the
        // animation without its view on stage, and a reset must still free everything.
        hand.frames(2);
        layer(inDialog ? DisplayPriorityKey::MEDIUM_HIGH : DisplayPriorityKey::MEDIUM).removeChildren();
        PageController::reset();
        settle();
        EXPECT_EQ(alive, 0);
    }
}

TEST_F(Stacks, ErrorsWaitForTheDialogThatChanges) {
    begin();
    dialogs("A");
    // E and F have the higher priority and are shown in turn. F ends on top, and "E2" tells that E
    // was built once before F covered it and again after F closed. Neither "lost" nor "late" turns
    // up on top.
    DialogController::closeDialog(0, [] {
        DialogController::addDialog<Dialog>({.name = "lost"});
        DialogController::addDialog<Dialog>({.name = "E"}, {.displayPriority = DisplayPriorityKey::VERY_HIGH});
        DialogController::addDialog<Dialog>({.name = "F"}, {.displayPriority = DisplayPriorityKey::VERY_HIGH});
        DelayFrameUtil::call(1, [] { DialogController::addDialog<Dialog>({.name = "late"}); });
    });
    settle();
    EXPECT_EQ(dialog(), "F1");
    DialogController::closeDialog();
    settle();
    EXPECT_EQ(dialog(), "E2");

    // A page change closes them all.
    pages("B");
    EXPECT_EQ(dialog(), "none");
}

// Whatever fails, one button leads home.
class Failures : public Stacks, public testing::WithParamInterface<std::tuple<std::string, bool>> {};

TEST_P(Failures, LeadHome) {
    begin();
    withFile = std::get<bool>(GetParam());
    const std::string& step = std::get<std::string>(GetParam());
    for (const bool inDialog : {false, true}) {
        SCOPED_TRACE(inDialog ? "dialog" : "page");
        const auto open = [&](const std::string& name) { inDialog ? dialogs(name) : pages(name); };
        open("A");
        // Set only after A stands, so the failure falls into the change to B. For "hide" and
        // "dispose" it is A, the one leaving, that throws.
        fails = step;
        stage::deliver(stage::Delivery::Touch, [&] { open("B"); });
        // This step needs a tap of its own, as opening B does not reach it.
        if (step == "tap") hand.tap("button");
        settle();
        // Without this, a step that was never reached would pass unnoticed.
        EXPECT_EQ(fails, "");
        hand.tap("タイトルへ");
        hand.until([] { return PageController::isCurrent("TitlePage") && !PageController::isExecuting(); }, "home");
        settle();
        EXPECT_FALSE(LoadingView::instance().isShowing());
        EXPECT_EQ(dialog(), "none");
        EXPECT_EQ(alive, 0);
        // These errors were provoked, so they are dropped before the next round.
        forgetErrors();
    }
    // After both failures, pages must open as if nothing had happened.
    pages("AB");
    EXPECT_EQ(page(), "B1/2");
}
// Six steps, each without and with a file to load, make twelve runs; each run tries a page and
// then a dialog.
INSTANTIATE_TEST_SUITE_P(AtEachStep, Failures,
                         testing::Combine(testing::Values("initialize", "createContents", "shown", "tap", "hide",
                                                          "dispose"),
                                          testing::Bool()));

} // namespace
