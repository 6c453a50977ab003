/*
 * Runs layer views, a singleton sprite, sliced buttons and title bars on a driven stage and checks
 * what can be seen, touched and heard. A Show locks the page when it starts, loads, builds its
 * contents, fades in and only then hides the page, and below() reads that effect from outside. The
 * tests hold views by weak pointers, so an expired one proves that nobody else owns the view any
 * more. Every step runs over frames, so an action is followed by rest() before its final state is
 * read.
 */
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/LayerViewBase.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/TitleBar.h"
#include "client/ui/widgets/slicedButtons.h"
#include "tests/support/GameTest.h"

namespace {

class Show final : public LayerViewBase {
public:
    explicit Show(bool endsWithPage = false) : _endsWithPage(endsWithPage) {}
    using LayerViewBase::close;

    // Set while the contents are built and read by the test later. It is true only if both assets
    // queued in loadAssets() could be used by then.
    bool hadAll = false;

protected:
    void initialize() override {
        lockPage();
        if (_endsWithPage) endWithPage();
        LayerViewBase::initialize();
    }
    void loadAssets() override {
        packs().enqueue(ResourceType::ITEM, "iconItm_gold");
        // Queued by path, but fetched in createContents() by the bare file name, "tutorialBG".
        _assetManager->enqueue("tutorial/bg/tutorialBG.png");
        LayerViewBase::loadAssets();
    }
    void createContents() override {
        hadAll = packs().buildArmature("iconItm_gold") && _assetManager->getTexture("tutorialBG");
        LayerViewBase::createContents();
        // The page must stay visible until the fade has ended, since it still shows through. This
        // is why below() goes from (3, 0) to (0, 0).
        fadeIn(0.25, [this] { hidePage(); });
    }

private:
    bool _endsWithPage;
};

class LayerViews : public GameTest {
protected:
    LayerViews() {
        start();
        rest();
    }

    // Waiting and running frames alternate because a frame may start work that has to be waited
    // for in the next round. Whatever the last 20 frames start is not waited for.
    void rest() {
        for (int i = 0; i < 3; ++i) {
            hand.untilIdle();
            hand.frames(20);
        }
    }
    // How many of page, header and footer are seen, and how many take touches.
    static std::pair<int, int> below() {
        // Needs a current page, as the pointer is dereferenced unchecked. The flags add up as
        // integers, so each number lies between 0 and 3.
        const stage::DisplayObject& page = *PageController::currentPage();
        return {page.visible() + Header::instance().visible() + Footer::instance().visible(),
                page.touchable() + Header::instance().touchable() + Footer::instance().touchable()};
    }
    template <class Thing> static std::shared_ptr<Thing> put(std::shared_ptr<Thing> thing) {
        return MainGpuSprite::instance()->addChildAtByPriority(std::move(thing), DisplayPriorityKey::VERY_HIGH);
    }
};

TEST_F(LayerViews, OneThatNobodyHoldsLoadsShowsAndGoes) {
    const std::weak_ptr<Show> show = LayerViewBase::open<Show>();
    EXPECT_EQ(below(), std::pair(3, 0));
    rest();
    ASSERT_FALSE(show.expired());
    EXPECT_TRUE(show.lock()->hadAll && show.lock()->isOnStage());
    EXPECT_EQ(below(), std::pair(0, 0));

    // Opened before the first one closes, so that their locks overlap: the page becomes visible
    // again, but stays untouchable.
    const std::weak_ptr<Show> next = LayerViewBase::open<Show>();
    int calls = 0;
    // The view is freed at once while its callback is still due: not after one frame, but exactly
    // once after rest().
    show.lock()->close([&] { ++calls; }, 2);
    EXPECT_TRUE(show.expired());
    EXPECT_EQ(below(), std::pair(3, 0)) << "the next one still locks them";
    hand.frames(1);
    EXPECT_EQ(calls, 0);
    rest();
    EXPECT_EQ(calls, 1);
    next.lock()->removeFromParent();
    EXPECT_TRUE(next.expired());
    EXPECT_EQ(below(), std::pair(3, 3));
}

TEST_F(LayerViews, TheTitleEndsThemAtEveryStep) {
    // Covers three stages at the reset: one view shown, one closed with its callback pending, and
    // one still loading.
    const std::weak_ptr<Show> shown = LayerViewBase::open<Show>(), closed = LayerViewBase::open<Show>();
    rest();
    const std::weak_ptr<Show> loading = LayerViewBase::open<Show>();
    closed.lock()->close([] { ADD_FAILURE() << "called back on the title"; }, 2);
    PageController::reset();
    rest();
    EXPECT_TRUE(shown.expired() && loading.expired());
    EXPECT_EQ(below(), std::pair(3, 3));
    LayerViewBase::open<Show>(); // and so does the end of the run
}

TEST_F(LayerViews, EndsWithItsPageWhenItAsksTo) {
    const std::weak_ptr<Show> bound = LayerViewBase::open<Show>(true), free = LayerViewBase::open<Show>();
    rest();
    PageController::currentPage()->removeFromParent();
    EXPECT_TRUE(bound.expired());
    EXPECT_FALSE(free.expired());
}

TEST_F(LayerViews, CreationCallsBackOnceWithTheView) {
    std::vector<const UIContainerBase*> complete;
    const auto note = [&](UIContainerBase& view) { complete.push_back(&view); };
    // Started first but finished last, because it has files to load. Comparing the whole list also
    // catches a second call for either view.
    const auto slow = createThen<Show>(note);
    const auto quick = createThen<UIContainerBase>(note);
    rest();
    EXPECT_EQ(complete, (std::vector<const UIContainerBase*>{quick.get(), slow.get()}));
}

class OnlyOne final : public SpriteWrapper, public Singleton<OnlyOne> {
public:
    void dispose() override {
        // Keeps the object alive until the end of the method; the singleton may have held the last
        // reference.
        const auto self = releaseInstance();
        SpriteWrapper::dispose();
    }
};

TEST_F(LayerViews, ASingleInstanceComesAnew) {
    const auto first = OnlyOne::shared();
    first->dispose();
    EXPECT_FALSE(OnlyOne::exists());
    const std::weak_ptr second = OnlyOne::shared();
    first->dispose(); // says nothing about its successor
    ASSERT_FALSE(second.expired() || OnlyOne::instance().isDisposed());
    OnlyOne::instance().dispose();
    EXPECT_TRUE(second.expired());
}

TEST_F(LayerViews, AnIconOnASlicedButtonHearsOnlyLongTouches) {
    const stage::TexturePtr picture = stage::Texture::fromPixels(stage::Pixels(60, 60));
    const Scale9Texture texture(picture, {10, 10, 10, 10});
    const auto strip = put(stage::make<Scale9ButtonBase>(SlicedStates<Scale9Image>{texture, texture}, 400, 100));
    const auto icon = strip->addIcon(stage::make<ButtonWrapper>(ButtonStates{.upState = picture}));
    strip->setName("strip");
    icon->setName("icon");
    std::string told;
    strip->on<stage::Triggered>([&] { told += "tap "; });
    icon->on<stage::Triggered>([&] { told += "icon's own tap "; });
    icon->on<LongTouched>([&] { told += "long "; });
    // In order: the tap on the icon goes to the strip ("tap "), the hold on the icon is its own
    // ("long "), the hold on the strip adds nothing, and the last tap is the strip's again.
    hand.tap("icon");
    hand.hold("icon");
    hand.hold("strip");
    hand.tap("strip");
    EXPECT_EQ(told, "tap long tap ");
}

TEST_F(LayerViews, PicturesKnowTheirFlaws) {
    const std::string name = "とてもとても長い名前を持った大いなる竜の王";
    const auto bar = put(stage::make<TitleBar>(name));
    EXPECT_EQ(hand.flaws(), std::vector<std::string>()) << "a title is squeezed";

    const auto text = put(TextFieldUtil::create(name, {.place = stage::Rect{0, 200, 40, 24}}));
    // Makes the second flaw beside the text cut off in its 40 by 24 box. Excusing the one in the
    // TitleBar must leave just the cut text.
    bar->setX(-40);
    EXPECT_EQ(hand.flaws().size(), 2U);
    EXPECT_EQ(hand.flaws({{"in TitleBar", "it slides in"}}), hand.cutTexts());
    text->setAutoSize(stage::AutoSize::Squeeze);
    EXPECT_NEAR(text->width(), 40, 1e-6);
    // An invisible bar is not reported, though it still sits at -40.
    bar->setAlpha(0);
    EXPECT_EQ(hand.flaws(), std::vector<std::string>());
}

} // namespace
