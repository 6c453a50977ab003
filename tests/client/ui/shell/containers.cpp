/*
 * Exercises the containers that show and hide their children, and the pages, dialogs and waiting
 * views built on them. The fixture starts the game, puts a container into the tree and lets time
 * pass in steps of a hundredth of a second, so positions and opacity can be checked midway. Tests
 * of downloads run a local server whose files can be made to fail; they follow a load from its
 * first failure over the question to the finished contents. The rest checks menu and popup layout
 * and how waiting views block touches.
 */
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "stage/display/Button.h"
#include "stage/loop/Touch.h"
#include "tests/support/ContentsServer.h"
#include "tests/support/GameTest.h"

namespace {

using Data = UIAnimationData;

class Containers : public GameTest {
protected:
    // The container has to be in the tree, or the frames would not move its animations. It starts
    // the game too, so a test calls it once.
    std::shared_ptr<UIContainerBase> view() {
        start();
        return MainGpuSprite::instance()->addChildAtByPriority(create<UIContainerBase>(),
                                                               DisplayPriorityKey::VERY_HIGH);
    }
    static std::shared_ptr<QuadWrapper> quad() {
        auto made = stage::make<QuadWrapper>(20, 20);
        made->setPosition(500, 300);
        // An opacity below 1 shows whether an animation restores the child's own value instead of
        // simply making it opaque.
        made->setAlpha(0.8);
        return made;
    }
    // x, y, alpha and scale.
    static std::vector<double> look(const stage::DisplayObject& it) {
        // Rounding hides the small errors that fading leaves in the opacity, so whole vectors can
        // be compared.
        return {it.x(), it.y(), std::round(it.alpha() * 100) / 100, it.scaleX()};
    }
    // Rounds to whole frames, since a product such as 0.29 * 100 falls just short of 29 and would
    // lose one.
    void pass(double seconds) { hand.frames(static_cast<int>(std::lround(seconds * 100)), 0.01); }
};

TEST_F(Containers, EachAnimationLeadsBackTheWayItCame) {
    const auto it = view();
    // x and y are where the child waits while hidden, for instance 320 to the left of 500 at 180.
    // The scale is the one after hiding; before the first showing it is 1 for every type.
    const struct {
        Data::Type type;
        double x, y, scale;
    } CASES[] = {{Data::ANIMATION_TYPE_NONE, 500, 300, 1},
                 {Data::ANIMATION_TYPE_SLIDE_IN_TOP, 500, 87, 1},
                 {Data::ANIMATION_TYPE_SLIDE_IN_BOTTOM, 500, 513, 1},
                 {Data::ANIMATION_TYPE_SLIDE_IN_LEFT, 180, 300, 1},
                 {Data::ANIMATION_TYPE_SLIDE_IN_RIGHT, 820, 300, 1},
                 {Data::ANIMATION_TYPE_SCALE_IN, 500, 300, 0}};
    for (const auto& expected : CASES) {
        SCOPED_TRACE(expected.type);
        const auto child = it->addAnimated(quad(), expected.type);
        EXPECT_EQ(look(*child), (std::vector<double>{expected.x, expected.y, 0, 1}));
        // The second round starts from what hiding left behind, so showing has to bring back
        // place, opacity and scale from there.
        for (int round = 0; round < 2; ++round) {
            std::string told;
            it->startDisplayAnimation([&] { told = "shown"; });
            pass(0.15);
            // Half of 0.8 after 0.15 seconds: the whole fade takes 0.3.
            EXPECT_EQ(child->alpha(), 0.4); // fades evenly
            pass(0.4);
            EXPECT_EQ(look(*child), (std::vector<double>{500, 300, 0.8, 1}));
            EXPECT_EQ(told, "shown");
            it->startHideAnimation([&] { told = "hidden"; });
            pass(0.35);
            EXPECT_EQ(look(*child), (std::vector<double>{expected.x, expected.y, 0, expected.scale}));
            EXPECT_EQ(told, "hidden");
        }
        // Children of earlier rows would otherwise move along with the next one.
        it->removeDisplayAnimations();
    }
}

TEST_F(Containers, WhatCameLastLeavesFirst) {
    const auto it = view();
    std::vector<std::shared_ptr<QuadWrapper>> children;
    // The children start 0, 0.1 and 0.2 seconds after the call. With a fade of 0.3 seconds, at
    // 0.35 the first is complete and the other two are on their way.
    for (int i = 0; i < 3; ++i) children.push_back(it->addAnimated(quad(), Data::ANIMATION_TYPE_NONE, i * 0.1));
    const auto visible = [&] {
        std::string text;
        // A dash is invisible, a tilde is on its way, and a hash has reached the full 0.8.
        for (const auto& child : children) text += child->alpha() == 0 ? "-" : child->alpha() < 0.8 ? "~" : "#";
        return text;
    };
    it->startDisplayAnimation();
    pass(0.05);
    EXPECT_EQ(visible(), "~--");
    pass(0.3);
    EXPECT_EQ(visible(), "#~~");
    pass(0.3);
    EXPECT_EQ(visible(), "###");
    // Hiding runs the delays backwards: after 0.2 seconds the third child has gone, the second is
    // fading and the first has not begun.
    it->startHideAnimation();
    pass(0.2);
    EXPECT_EQ(visible(), "#~-");
    pass(0.1);
    EXPECT_EQ(visible(), "~--");
}

TEST_F(Containers, AnimationsAnswerOnce) {
    const auto it = view();
    std::string told;
    // With no animated child there is nothing to wait for, so the answer comes within the call.
    it->startDisplayAnimation([&] { told += "nothing to show "; });
    EXPECT_EQ(told, "nothing to show ");
    it->addAnimated(quad());
    // The next call takes over before this animation ends, and its callback must be dropped, not
    // called late.
    it->startDisplayAnimation([&] { told += "replaced "; });
    it->startDisplayAnimation([&, it = it.get()] {
        told += "shown ";
        // Hiding begins inside the callback of showing, so the container must be ready for a new
        // animation by the time it answers.
        it->startHideAnimation([&] { told += "hidden "; });
    });
    pass(2);
    EXPECT_EQ(told, "nothing to show shown hidden ");

    it->startDisplayAnimation([&] { told += "never"; });
    pass(0.1);
    // Keeps the container alive outside the tree. Its removal has to drop the pending callback for
    // good, so even putting it back lets nothing be told.
    const std::shared_ptr<UIContainerBase> kept = it; // NOLINT(performance-unnecessary-copy-initialization)
    it->removeFromParent();
    pass(2);
    MainGpuSprite::instance()->addChildAtByPriority(kept, DisplayPriorityKey::VERY_HIGH);
    pass(2);
    EXPECT_EQ(told, "nothing to show shown hidden ");
}

TEST_F(Containers, OfTwoSwapsAtAnyMomentTheLastIsShown) {
    const auto it = view();
    const auto side = it->addAnimated(quad(), Data::ANIMATION_TYPE_SLIDE_IN_LEFT);
    auto board = it->addAnimated(quad(), Data::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    const std::vector<double> standing{500, 300, 0.8, 1};
    std::string shown;
    const auto swap = [&](const std::string& name) {
        // Runs after swap has returned, so the name is copied. The board is taken by reference,
        // because each change replaces it and a later one has to meet the newest.
        const auto change = [&, name] {
            EXPECT_EQ(board->alpha(), 0);
            // The animation belongs to the container, so it is taken out before its child is
            // destroyed.
            it->removeDisplayAnimation(*board);
            board->removeFromParent(true);
            board = it->addAnimated(quad(), Data::ANIMATION_TYPE_SLIDE_IN_RIGHT);
            board->setName(name);
        };
        // The side is handed over as a child that stays. It must stand still through the swap
        // while the board leaves and returns.
        it->swapContents(change, {side.get()}, [&, name] { shown = name; });
    };
    it->startDisplayAnimation();
    // The second swap comes 0 to 29 frames after the first, and so meets it while it leaves,
    // changes or returns. Whatever the moment, the board and the finished callback must both be
    // those of the last swap.
    for (int frames = 0; frames < 30; ++frames) {
        swap("first");
        hand.frames(frames);
        EXPECT_EQ(look(*side), standing);
        swap("last");
        hand.frames(40);
        EXPECT_EQ(board->name() + shown, "lastlast");
        EXPECT_EQ(look(*board), standing);
    }
}

struct Shop final : PageBase {
    static constexpr std::string_view NAME = "ShopPage";
    // Shared by all instances and therefore set back by the test; it shows that the page is built
    // once and not before its files are there.
    static inline int built = 0;

protected:
    void loadAssets() override {
        // Both files are queued before the base class takes over the loading.
        _assetManager->enqueue("shop/a.png");
        _assetManager->enqueue("shop/b.png");
        PageBase::loadAssets();
    }
    void createContents() override {
        ++built;
        // Textures are found by their bare names, without folder and ending.
        EXPECT_TRUE(_assetManager->getTexture("a") && _assetManager->getTexture("b"));
        // Title and information are each set twice; the second text has to replace the first and
        // not stand beside it.
        setTitleBar("店");
        setTitleBar("ショップ", false); // the way back stays
        setInformationBar("一");
        setInformationBar("二");
        PageBase::createContents();
    }
};

struct Home final : PageBase {
    static constexpr std::string_view NAME = "MyPage";
};

TEST_F(Containers, APageWaitsForAFileThatFails) {
    start();
    Pages::replace(Home::NAME, [] { return PageController::entry<Home>(); });
    Shop::built = 0;
    for (const char* const name : {"a", "b"})
        stage::files::write(folder.path + "/server/shop/" + name + ".png", stage::pack::writePng(color(8, 8)));
    ContentsServer server(folder.path + "/server");
    // One of two files fails, so the page has to wait although the other has arrived.
    server.fail("shop/b.png", 500);
    PageController::openAlone<Shop>();
    hand.until([this] { return hand.shows("リトライ"); }, "the question");
    pass(1);
    EXPECT_EQ(Shop::built, 0);
    hand.tap("リトライ"); // in vain
    pass(0.9);
    EXPECT_TRUE(LoadingView::instance().isShowing()) << "the page still waits";
    // Nobody taps again after this. The page appears because the download keeps trying by itself
    // after the answer.
    server.fail("shop/b.png", 0);
    hand.until([this] { return hand.shows("ショップ"); }, "the page");
    pass(1);
    EXPECT_EQ(Shop::built, 1);
    EXPECT_FALSE(LoadingView::instance().isShowing());
    EXPECT_FALSE(hand.shows("店") || hand.shows("一"));
    EXPECT_TRUE(hand.shows("二"));
    forgetErrors();

    const auto page = PageController::currentPage();
    page->setTouchable(false); // a button has begun something
    // While the page takes no touches the back key must do nothing either, or it would leave in
    // the middle of an action. Later it leads home, although the shop was opened alone.
    hand.key(stage::BACK_KEY);
    EXPECT_FALSE(PageController::isExecuting());
    page->setTouchable(true);
    pass(0.3);
    hand.key(stage::BACK_KEY);
    pass(1);
    EXPECT_TRUE(PageController::isCurrent(Home::NAME));
}

template <class Base> struct Picture final : Base {
    using Parameter = std::string;
    explicit Picture(const std::shared_ptr<Parameter>& file) : _file(*file) {}
    void loadAssets() override {
        // The base class depends on the template argument, so its member is found only through
        // this.
        this->_assetManager->enqueue(_file);
        Base::loadAssets();
    }
    std::string _file;
};

TEST_F(Containers, OneAnswerIsEnoughForAllDownloads) {
    start();
    ContentsServer server(folder.path + "/server");
    std::vector<std::shared_ptr<Picture<UIContainerBase>>> pictures;
    int complete = 0;
    const auto load = [&](const std::string& file) {
        stage::files::write(folder.path + "/server/" + file, stage::pack::writePng(color(8, 8)));
        server.fail(file, 500);
        pictures.push_back(stage::make<Picture<UIContainerBase>>(std::make_shared<std::string>(file)));
        pictures.back()->begin([&] { ++complete; });
        // Gives the failing download time for its further attempts before the next one begins.
        for (int second = 0; second < 3; ++second) hand.untilIdle(), pass(1);
    };
    load("a.png");
    load("b.png");
    // Two downloads had failed before this and a third fails after it. The new question has to
    // speak for all of them, so a single tap completes three.
    DialogController::reset(); // the question is gone, the downloads still wait
    load("c.png");
    for (const char* const file : {"a.png", "b.png", "c.png"}) server.fail(file, 0);
    hand.tap("リトライ");
    hand.until([&] { return complete == 3; }, "all three");
    EXPECT_EQ(DialogController::currentDialog(), nullptr);
    forgetErrors();
}

// The question takes its place, and it is built anew.
TEST_F(Containers, ADialogAsksOnceForAFileThatNeverComes) {
    start();
    ContentsServer server(folder.path + "/server");
    // This failure is never lifted. After one answer in vain the dialog has to open without its
    // picture, where a page would go on waiting.
    server.fail("banner.png", 500);
    using Banner = Picture<DialogBase>;
    DialogController::addDialog<Banner>("banner.png");
    hand.until([this] { return hand.shows("リトライ"); }, "the question");
    pass(1);
    hand.tap("リトライ");
    pass(1);
    hand.until([] { return !LoadingView::instance().isShowing(); }, "the dialog");
    EXPECT_TRUE(std::dynamic_pointer_cast<Banner>(DialogController::currentDialog()));
    forgetErrors();
}

struct Menu final : MenuPageBase {
    static inline std::string told;

protected:
    void initialize() override {
        // The labels are set first, because the base class makes the buttons out of them.
        _menuButtonLabels = {"一", "二", "三"};
        MenuPageBase::initialize();
    }
    void triggeredMenuButtonHandler(std::size_t index) override { told += std::to_string(index); }
};

struct Popup final : PopupDialogBase {
protected:
    void createContents() override {
        // The content is added before the base class finishes the popup, which then stands around
        // the centre: 568 - 328 = 240 and 320 - 188 = 132.
        addPopupContent(stage::make<QuadWrapper>(657, 376));
        PopupDialogBase::createContents();
    }
};

TEST_F(Containers, MenusAndPopupsFindTheirPlaces) {
    start();
    const auto show = [](const auto& it) {
        return MainGpuSprite::instance()->addChildAtByPriority(it, DisplayPriorityKey::MEDIUM_HIGH);
    };
    const auto menu = show(create<Menu>());
    pass(1);
    // Two columns 472 apart and rows 104 apart; the third button begins the second row.
    const stage::Point places[] = {{88 + 16, 124}, {88 + 488, 124}, {88 + 16, 228}};
    for (std::size_t i = 0; i < 3; ++i) {
        // The first child is no button, so button i is child i + 1. Children 3 and 1 therefore
        // report 2 and 0.
        const auto button = menu->childAt(i + 1);
        EXPECT_EQ((stage::Point{button->x(), button->y()}), places[i]);
    }
    for (const std::size_t at : {3, 1}) menu->childAt(at)->dispatch(stage::Triggered{});
    EXPECT_EQ(std::exchange(Menu::told, ""), "20");

    const auto popup = show(create<Popup>());
    pass(1);
    EXPECT_EQ(popup->bounds(popup.get()), (stage::Rect{568 - 328, 320 - 188, 657, 376}));
}

// Touches stop at once, the veil comes when the wait gets long.
TEST_F(Containers, WaitingIsSeenOnlyWhenItIsLong) {
    start();
    const auto seen = [](const BusyView& view) { return view.childAt(0)->alpha() > 0; };
    LoadingView& loading = LoadingView::instance();
    loading.show();
    // The veil catches touches from the first moment, while it is still invisible.
    EXPECT_EQ(MainGpuSprite::instance()->hit({5, 5}), loading.childAt(0).get());
    pass(2);
    loading.hide();
    EXPECT_NE(MainGpuSprite::instance()->hit({5, 5}), loading.childAt(0).get());
    // Hiding ends the count. Together 4.9 seconds have passed at the first check below, but only
    // 2.9 of this wait, so the veil is not seen until after 3.
    loading.show();
    pass(2.9);
    EXPECT_FALSE(seen(loading));
    pass(0.2);
    EXPECT_TRUE(seen(loading));
    EXPECT_EQ(loading.numChildren(), 2u);
    // Showing again with other settings starts over: the visible veil vanishes at once and,
    // because of the false, lets touches through.
    loading.show(0, 0.5, false);
    EXPECT_FALSE(seen(loading));
    EXPECT_NE(MainGpuSprite::instance()->hit({5, 5}), loading.childAt(0).get());
    EXPECT_FALSE(loading.isPreventTouchEvent());
    loading.setIsPreventTouchEvent(true);
    EXPECT_EQ(MainGpuSprite::instance()->hit({5, 5}), loading.childAt(0).get());
    loading.hide();

    // One request after the other counts as one wait.
    ConnectingView& connecting = ConnectingView::instance();
    connecting.show();
    pass(0.3);
    connecting.hide();
    // The gap is too short to end the wait. Counted from the first request, 0.9 seconds show
    // nothing and 1.1 show the veil; counted from the second it would be just 0.6.
    pass(0.2);
    connecting.show();
    pass(0.4);
    EXPECT_FALSE(seen(connecting));
    pass(0.2);
    EXPECT_TRUE(seen(connecting));
    connecting.hide();
    // A hide too many must do no harm to the count.
    connecting.hide();
    EXPECT_FALSE(connecting.isShowing());
}

} // namespace
