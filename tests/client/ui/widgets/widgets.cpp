/*
 * Plays the shell and widget classes on a test stage and checks what a player would notice:
 * positions during a shake, the guide's state from page to page, the answer to a tap, the height
 * of a text, the number on a badge. A typical test puts an object on the stage through the
 * fixture, lets frames pass or taps a label, then reads the state back. The root sprite and the
 * guide are shared instances, so their tests also check that one use leaves no trace in the next.
 */
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/ScenarioUnitHeadsHighData.h"
#include "client/ui/shell/Shaker.h"
#include "client/ui/shell/UIContainerBase.h"
#include "client/ui/widgets/CommonWindow.h"
#include "client/ui/widgets/LongText.h"
#include "client/ui/widgets/TabImage.h"
#include "client/ui/widgets/commonButtons.h"
#include "stage/data/Value.h"
#include "tests/support/KitTest.h"
#include "tests/support/sights.h"

namespace {

class Widgets : public KitTest {
protected:
    // Written in the constructor, so that the file is in place before a test body asks the guide
    // for its figure.
    Widgets() { write("scenario/character_00001.skel", figures({"guide"})); }
};

TEST_F(Widgets, ShakesMayOverlapAndLeaveEverythingInItsPlace) {
    MainGpuSprite& root = *MainGpuSprite::instance();
    // With the least power equal to the greatest, the strength has no room to vary and exact
    // positions can be expected.
    Shaker::shake({.duration = 14, .powerX = 30, .powerY = 20, .minPowerX = 30, .minPowerY = 20});
    const auto step = [&] {
        hand.frames(1);
        return stage::Point{root.x(), root.y()};
    };
    EXPECT_EQ(step(), (stage::Point{-30, 20}));
    EXPECT_EQ(step(), (stage::Point{0, 0}));
    EXPECT_EQ(step(), (stage::Point{30, 20}));
    // The second shake starts while the first, of duration 14, has had 3 frames. After 12 more the
    // root must still refuse touches. Another 6 must free it and bring it back to 0, 0, not to the
    // shifted place where the second shake found it.
    Shaker::shake();
    hand.frames(12);
    EXPECT_FALSE(root.touchable());
    hand.frames(6);
    EXPECT_TRUE(root.touchable());
    EXPECT_EQ(step(), (stage::Point{0, 0}));
}

TEST_F(Widgets, ShakesAreAsStrongInALargeWindow) {
    stage.put({stage::Notice::Kind::Resized, 2272, 1280});
    hand.untilIdle();
    const auto thing = put(stage::make<SpriteWrapper>());
    // Without a target the shake carries the thing along from above; with one it moves the thing
    // itself. Either way the global offset is twice the given power, 30 and 20 becoming 60 and 40,
    // at this window size.
    for (const auto& target : {std::shared_ptr<SpriteWrapper>(), thing}) {
        Shaker::shake({.duration = 2, .powerX = 30, .powerY = 20, .minPowerX = 30, .minPowerY = 20}, target);
        hand.frames(1);
        EXPECT_EQ(thing->toGlobal({}), (stage::Point{-60, 40}));
        hand.frames(2);
        EXPECT_EQ(thing->toGlobal({}), (stage::Point{0, 0}));
    }
}

TEST_F(Widgets, TheGuideIsKeptFromPageToPage) {
    const std::shared_ptr<NavigatorUnit> guide = NavigatorUnit::shared();
    const auto page = put(stage::make<SpriteWrapper>());
    page->addChild(guide);
    hand.untilIdle();
    const auto figure = guide->animation();
    ASSERT_TRUE(figure && figure->armature());
    EXPECT_FALSE(figure->armature()->isComplete());
    guide->setAlpha(0.5);
    guide->setMotionName(std::nullopt);
    // Taking the page away must not dispose of the shared guide or its figure. It does undo what
    // this page changed: alpha 0.5 goes back to 1 and the missing motion to "wait".
    page->removeFromParent(true);
    EXPECT_EQ(guide->alpha(), 1);
    EXPECT_EQ(guide->motionName(), "wait");
    EXPECT_FALSE(guide->isDisposed() || figure->isDisposed());
    put(guide);
    EXPECT_EQ(guide->animation(), figure);
}

TEST_F(Widgets, TheGuideComesToEachPageAsNew) {
    NavigatorUnit& guide = NavigatorUnit::instance();
    std::string told;
    for (const char* const name : {"a", "b"}) {
        const auto page = put(create<UIContainerBase>());
        NavigatorUnit::enter(*page, "", [&told, name](const stage::TouchEvent&) { told += name; });
        EXPECT_TRUE(guide.visible() && guide.touchable());
        guide.dispatch(stage::TouchEvent{});
        // This listener is added after the page's own dispatch, so it could speak only once the
        // page is gone. Round one adds "a", round two "b"; a listener that outlived its page would
        // put more into the text. The hidden guide must also be visible again at the next enter.
        guide.on<stage::TouchEvent>([&] { told += "stale"; });
        guide.setVisible(false);
        page->removeFromParent(true);
        guide.dispatch(stage::TouchEvent{});
    }
    EXPECT_EQ(told, "ab");
}

TEST_F(Widgets, SpeakersKeepTheirHeads) {
    const auto bones = [](int character) {
        return stage::parseJson(ScenarioUnitHeadsHighData::headsHighData(character));
    };
    EXPECT_EQ(bones(4)["body_hip"], (stage::Value{{"scX", 1.15}, {"scY", 1.05}}));
    EXPECT_EQ(bones(5)["neck"]["scX"].toReal(), 1);
    EXPECT_EQ(bones(3).size(), 22u);
    EXPECT_TRUE(bones(3)["head"].isNone());
    for (const int character : {2, 6, 9}) EXPECT_EQ(ScenarioUnitHeadsHighData::headsHighData(character), "");
}

TEST_F(Widgets, AWindowTakesOneTapUntilItIsUnlocked) {
    std::string told;
    const auto window = put(stage::make<CommonWindow>("題", "文", std::vector<std::string>{"a", "b"},
                                                      [&](int index) { told += std::to_string(index); }));
    // The first tap reports index 1 and locks the window, so the tap on "a" finds nothing to press
    // and throws. Once the caller unlocks it, "a" reports index 0, which makes "10".
    hand.tap("b");
    EXPECT_THROW(hand.tap("a"), std::exception);
    window->setTouchable(true);
    hand.tap("a");
    EXPECT_EQ(told, "10");
    EXPECT_EQ(window->body(), "文");
}

// They are cut into fields of twenty lines.
TEST_F(Widgets, LongTextsGoOnWithoutAGap) {
    const auto heightOf = [this](int lines) {
        std::string text = "1";
        for (int i = 2; i <= lines; ++i) text += "\n" + std::to_string(i);
        const auto shown = put(stage::make<LongText>(text));
        double bottom = 0;
        for (const auto* const field : allIn<stage::TextField>(*shown)) {
            // Measured in the coordinates of the whole text, since each field's own box says
            // nothing about where the field stands.
            const stage::Rect box = field->bounds(shown.get());
            bottom = std::max(bottom, box.y + box.height);
        }
        return bottom;
    };
    const double line = heightOf(20) - heightOf(19);
    EXPECT_GT(line, 0);
    EXPECT_NEAR(heightOf(21) - heightOf(20), line, line / 4);
}

TEST_F(Widgets, BadgesHideWhenThereIsNothingToSay) {
    // Only the first tab is made with a badge count. The second ignores setBadgeCount and stays at
    // 0, while the first shows 150 as 99.
    const auto tab = put(stage::make<TabImage>("題", 22, 0)), plain = put(stage::make<TabImage>("題"));
    EXPECT_FALSE(hand.shows("99"));
    tab->setBadgeCount(150);
    plain->setBadgeCount(150);
    EXPECT_TRUE(hand.shows("99"));
    EXPECT_EQ(plain->badgeCount(), 0);
    // A negative count is kept as 0. A label makes the badge visible even so.
    const auto badge = put(stage::make<IconBadge>(-3));
    badge->setBadgeLabel("！");
    EXPECT_TRUE(badge->visible());
    EXPECT_EQ(badge->badgeCount(), 0);
    badge->setBadgeLabel("");
    EXPECT_FALSE(badge->visible());
}

TEST_F(Widgets, ATapOnAPlateButtonReachesThePlate) {
    int taps = 0;
    const auto plate = put(stage::make<CommonBasedButtonS>("並び", 200));
    // The listener sits on the plate while the tap aims at the label, so the event has to arrive
    // there, and just once.
    plate->on<stage::Triggered>([&] { ++taps; });
    hand.tap("並び");
    EXPECT_EQ(taps, 1);
}

} // namespace
