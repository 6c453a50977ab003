// Draws, exchanges and the two services: spent once, shown once, and nothing stays hidden or locked.
#include "client/database/model/player.h"
#include "client/database/model/shop.h"
#include "client/database/model/units.h"
#include "client/filesystem/GameSound.h"
#include "client/ui/page/gacha/GachaResultBase.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/notice.h"
#include "client/ui/units/UnitThumbnailAssetManager.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"
#include "stage/skeletal/SkeletalClock.h"
#include "tests/journeys/shop/Shopper.h"
#include "tests/support/RandomPlayer.h"

#include <malloc.h>

namespace {

constexpr const char* PROMPT = "オーブに触れよ！";
constexpr stage::Point BESIDE{480, 540};
constexpr int OWNED = 44, NEW = 25; // to kayoi
constexpr int PLAIN = 140;          // too common to be greeted unless it is new

// back() is the child on top and is read anew at each use, because shows and dialogs come and go.
// On an empty list it is undefined.
const auto& shows() {
    return MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::MEDIUM_HIGH).children();
}
// Searches the whole layer and not just its last child, because a dialog can lie above the show.
bool isShowOpen() {
    return std::ranges::any_of(shows(), [](const auto& it) { return dynamic_cast<LayerViewBase*>(it.get()); });
}

// Steps that the tests chain: draw() stops at the prompt, watch() goes on to the result,
// tapThrough() ends the show from wherever it stands, and expectPageBack() checks what is left.
// The inherited constructors let ShopPictures pass a width.
class Spending : public Shopper {
protected:
    using Shopper::Shopper;

    // Stops with the show open and untouched; the caller then watches it, taps it away or cuts it
    // off with another page.
    void draw(const std::string& button) {
        tap(button);
        tap("はい");
        waitFor(PROMPT);
    }
    void watch() {
        rest();
        hand.tap(BESIDE);
        hand.until([] { return dynamic_cast<GachaResultBase*>(shows().back().get()); }, "the result");
    }
    // Answers how many details were shown.
    int tapThrough(int framesBetween = 20) {
        int details = 0;
        const void* last = nullptr;
        // Bounded, so that a show which does not close ends in the failed check below and not in
        // an endless loop.
        for (int taps = 0; taps < 2000 && isShowOpen(); ++taps) {
            const auto* const detail = dynamic_cast<UnitDetailDialog*>(DialogController::currentDialog().get());
            // exchange() stores the dialog of this turn, null included, and hands back that of the
            // turn before. A detail that stays for several turns counts once: null, A, A, null, B
            // gives 2.
            if (std::exchange(last, detail) != detail && detail) ++details;
            detail ? goBack() : hand.tap(BESIDE);
            if (Footer::instance().visible()) { // the bars go and come together, also after details
                EXPECT_NEAR(Header::instance().alpha(), Footer::instance().alpha(), 0.2);
            }
            hand.untilIdle();
            hand.frames(framesBetween);
        }
        EXPECT_FALSE(isShowOpen());
        return details;
    }
    void expectPageBack() {
        expectNothingInTheWay();
        EXPECT_TRUE(GameSound::isBGMPlaying() && GameSound::currentBGMName() == "bgm_26");
        expectSameAsServer({"stamina", "user_mission_note"});
    }
    // Tries the tap first and drags the list up by 180 only when the tap throws, at most 20 times.
    // It moves one way only, so what lies above the visible part is not found. FAIL() leaves just
    // this method; the test itself runs on.
    void reveal(const std::string& name) {
        for (int drags = 0; drags < 20; ++drags) {
            rest();
            try {
                return hand.tap(name);
            } catch (const std::runtime_error&) { // it lies further down
                hand.drag({480, 480}, {480, 300}, 6);
            }
        }
        FAIL() << name;
    }
    // Built from the server's number, so looking for it on the screen compares the client with the
    // server.
    std::string points() { return std::to_string(playerOnServer().status.friend_point) + "ポイント"; }
    static int units() { return static_cast<int>(TUserUnitModel::find().size()); }
    // Edits the player on the server alone. Before arrive() the client starts out with the new
    // values; afterwards it goes on with its old ones, which TheServerKeepsItsLimits relies on.
    void change(const std::string& account, const std::function<void(TUserStatusModelData&)>& how) {
        world.changePlayer(account, [&](sample::Player& player, auto&) { how(player.status); });
    }
};

TEST_F(Spending, OneIsWatchedAndNineAreSkipped) {
    arrive("kayoi");
    const int before = units();
    visit("gacha");
    draw("draw-1-1");
    watch();
    tapThrough();
    expectPageBack();
    // kayoi has 17 orbs, 5 of them in this field. The draw costs 5 and takes those first, which
    // leaves 0 here and 12 in all.
    EXPECT_EQ(UserStatusData::instance().orb(), 0);
    EXPECT_TRUE(hand.shows("12個"));

    world.fixNext("draw", {OWNED, NEW, OWNED, OWNED, NEW, OWNED, OWNED, OWNED, OWNED});
    tap("gacha_icon_nomal");
    draw("9連でガチャる");
    rest();
    const auto thumbnail = [](int unit) { return UnitThumbnailAssetManager::instance().createThumbnail(unit); };
    EXPECT_NE(thumbnail(NEW)->texture(), thumbnail(0)->texture()) << "its icon would come out blank";
    for (int touch = 0; touch < 2; ++touch) hand.tap(BESIDE), hand.frames(1);
    hand.untilIdle();
    hand.frames(3);
    EXPECT_TRUE(dynamic_cast<GachaResultBase*>(shows().back().get())) << "the second touch skips at once";
    // NEW comes twice among the nine but is greeted once, and the units already owned are not
    // greeted.
    EXPECT_EQ(tapThrough(), 1);
    expectPageBack();
    EXPECT_TRUE(hand.shows(points()) && !hand.shows("連でガチャる"));
    EXPECT_EQ(units(), before + 10);
    expectSameAlsoAfterAFetch();
}

TEST_F(Spending, AnOverfullBoxAndTooFewOrbsLeadToTheShop) {
    arrive("tamekomi");
    visit("gacha");
    tap("draw-1-1");
    tap("購入");
    tap("ユニットBOX拡張");
    tap("はい");
    waitFor("オーブが足りません");
    tap("OK");
    tap("オーブ購入");
    buyThirteen();
    tap("OK");
    for (int back = 0; back < 2; ++back) rest(), goBack();
    draw("draw-1-1");
    tapThrough();
    tap("拡張する");
    visit("gacha");
    // The draw has brought the box to 31 units, so the page stays locked behind the same question
    // until the limit is raised to 35.
    EXPECT_FALSE(PageController::currentPage()->touchable());
    tap("拡張する");
    tap("ユニットBOX拡張");
    tap("はい");
    waitFor("31/35");
    tap("OK");
    visit("gacha");
    expectPageBack();
    // Bought 13, paid 5 for the draw and 1 for the box: 13 - 5 - 1 = 7.
    EXPECT_EQ(orbs(), 7);
}

TEST_F(Spending, AnOfferOfEachKindIsExchanged) {
    change("otori", [](auto& status) { status.friend_point = 0, status.max_unit = 200; });
    arrive("otori");
    visit("gacha");
    tap("union_exchanger_icon");
    for (const char* const picture : {"figure-10", "unit-0"}) {
        hold(picture);
        settle();
        EXPECT_TRUE(dynamic_cast<UnitDetailDialog*>(DialogController::currentDialog().get())) << picture;
        goBack();
        settle();
        EXPECT_FALSE(DialogController::currentDialog());
    }
    // Offer 10 has to come first, since it lies on the tab that opens; the others are looked for
    // after the switch to the second one.
    for (const int offer : {10, 4, 3, 2, 1}) {
        reveal("offer-" + std::to_string(offer));
        tap("はい");
        waitFor("を手に入れました");
        tap("OK");
        if (offer == 10) tap("medal-tab-2");
    }
    EXPECT_TRUE(hand.shows("215"));
    tap("gacha_icon_nomal");
    EXPECT_TRUE(hand.shows(points()));
    expectPageBack();
    expectSameAlsoAfterAFetch();
}

TEST_F(Spending, ALostAnswerIsSpentOnceAndARefusalNever) {
    const struct {
        // An empty view stays with what the tab opens on. orbs is the price that must be gone
        // exactly once, and success the text that ends the wait after the retry.
        const char *tab, *view, *button, *endpoint;
        int refusal, orbs;
        const char* success;
    } ways[] = {{"shop", "", "AP回復", "exec_item_stamina_recover", 2810, 1, "APを全回復しました"},
                {"shop", "", "ユニットBOX拡張", "exec_item_box_extend", 2801, 1, "拡張しました"},
                {"gacha", "", "draw-1-2", "exec_gacha", 4000, 50, PROMPT},
                {"gacha", "union_exchanger_icon", "offer-10", "exec_medal_item", 1, 0, "を手に入れました"}};
    // With full stamina the client turns the recovery down by itself, so it is emptied first.
    change("otori", [](auto& status) { status.stamina = 0, status.max_unit = 200; });
    arrive("otori");
    for (const auto& way : ways) {
        SCOPED_TRACE(way.endpoint);
        const int before = orbs();
        visit(way.tab);
        if (*way.view) tap(way.view);
        refuseNext(way.endpoint, way.refusal);
        tap(way.button);
        tap("はい");
        waitFor("お断りします。");
        tap("OK");
        EXPECT_EQ(orbs(), before);

        // The purchase has gone through on the server and only its answer is lost, so the retry
        // must lead to the same purchase and not pay again.
        loseNextAnswer(way.endpoint);
        tap(way.button);
        tap("はい");
        tap("リトライ");
        // A touch falls on each frame until the success text appears, so an impatient player is
        // shown not to start a second purchase.
        for (int frame = 0; frame < 300 && !hand.shows(way.success); ++frame) {
            hand.tap({468, 460}); // where the question's yes comes back
            hand.untilIdle();
            hand.frames(1);
        }
        // A draw leaves a show to tap away, the other ways a dialog. The cast is needed because
        // tap() answers nothing, and ?: then wants void on both sides.
        isShowOpen() ? (void)tapThrough(1) : tap("OK");
        expectNothingInTheWay();
        EXPECT_EQ(orbs(), before - way.orbs);
        expectSameAsServer({"stamina", "user_mission_note"});
    }
    EXPECT_EQ(UserStatusData::instance().medal(), 300);
    EXPECT_EQ(UserStatusData::instance().stamina(), UserStatusData::instance().maxStamina());
    expectSameAlsoAfterAFetch();
}

TEST_F(Spending, TheServerKeepsItsLimits) {
    change("kayoi", [](auto& status) { status.stamina = 0, status.max_unit = 300; });
    arrive("kayoi");
    // The client has read a stamina of 0 and still believes it, so it sends a request that the
    // server, now at the maximum, turns down.
    change("kayoi", [](auto& status) { status.stamina = status.max_stamina; });
    const auto expectRefused = [this](const char* button, const char* words) {
        reveal(button);
        tap("はい");
        waitFor(words);
        tap("OK");
    };
    visit("shop");
    expectRefused("AP回復", "もう満タン");
    EXPECT_EQ(UserStatusData::instance().stamina(), UserStatusData::instance().maxStamina()) << "the header tells it";
    expectRefused("ユニットBOX拡張", "これ以上拡張できません");
    change("kayoi", [](auto& status) { status.medal = 0; });
    visit("gacha");
    tap("union_exchanger_icon");
    expectRefused("offer-7", "メダルが足りません。");
    EXPECT_EQ(orbs(), 17);
    EXPECT_EQ(UserStatusData::instance().medal(), 0);
}

TEST_F(Spending, TheShopkeeperAnswersEachTouchWithOneVoice) {
    arrive("kayoi");
    visit("shop");
    EXPECT_EQ(GameSound::playingCount(GameSound::VOICE), 0U);
    // The second touch may come while the first voice still runs; the count must stay at 1 and not
    // rise to 2.
    for (int touch = 0; touch < 2; ++touch) {
        hand.tap({stage.width() / 2.0 - 240, 400});
        EXPECT_EQ(GameSound::playingCount(GameSound::VOICE), 1U);
    }
}

TEST_F(Spending, WhatCannotBePaidOrUsedIsNotAskedFor) {
    change("kayoi", [](auto& status) { status.friend_point = 0, status.medal = 599; });
    arrive("kayoi");
    // The words are the client's own: the lack of medals ends in "！" here, but in "。" where the
    // server refuses.
    const auto expectTold = [this](const char* words) {
        waitFor(words);
        tap("OK");
        expectNothingInTheWay();
    };
    visit("shop");
    tap("AP回復");
    tap("はい");
    expectTold("既に限界まで回復しています。");
    visit("gacha");
    tap("gacha_icon_nomal");
    tap("draw-3-1");
    expectTold("絆ポイントが足りません！");
    tap("union_exchanger_icon");
    tap("offer-10");
    expectTold("メダルが足りません！");
    EXPECT_EQ(orbs(), 17);
    expectSameAsServer({"stamina", "user_mission_note"});
}

TEST_F(Spending, OnlyOpenOffersAreListedAndBackLeadsHome) {
    arrive("kayoi");
    MMedalShopItemModel::update({"item_type <> ?", ItemType::UNIT}, {{"end_time", ""}});
    MGachaModel::update({{"mst_gacha_category_id", 1}}, {{"start_time", "2037-01-01 00:00:00"}});
    visit("shop");
    PageController::addPage("GachaPage");
    waitFor("draw-2-1");
    // Draws of category 1 now start in 2037, so draw-1-1 is gone while draw-2-1 stays.
    EXPECT_FALSE(hand.shows("draw-1-1") || hand.shows("draw-2-2"));
    tap("union_exchanger_icon");
    EXPECT_FALSE(hand.shows("がありません。"));
    tap("medal-tab-2");
    EXPECT_TRUE(hand.shows("交換できるアイテムがありません。"));
    // The shop was opened before this page, yet back leads past it to MyPage.
    goBack();
    rest();
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
}

TEST_F(Spending, TheExchangeOpensWithTheUnions) {
    arrive("hajime");
    visit("gacha");
    EXPECT_TRUE(hand.shows("gacha_icon_nomal") && !hand.shows("union_exchanger_icon"));
}

TEST_F(Spending, AUnitWithoutAMasterRowIsDrawnWithoutAGreeting) {
    arrive("kayoi");
    // Only the client's table loses the row; the server still draws the unit.
    MUnitModel::del({{"mst_unit_id", NEW}});
    world.fixNext("draw", {NEW});
    visit("gacha");
    draw("draw-1-1");
    EXPECT_EQ(tapThrough(), 0);
    expectNothingInTheWay();
    // exchange() empties the list while handing it over, and the one unknown unit must have caused
    // exactly one report.
    EXPECT_EQ(world.with([](auto& game) { return std::exchange(game.clientErrors, {}); }).size(), 1U);
    forgetErrors();
}

TEST_F(Spending, NothingIsDrawnAfterMidnight) {
    arrive("kayoi");
    visit("gacha");
    tap("draw-1-1");
    // 86400 seconds are one day, passed between the question and the yes. The new date stops the
    // draw, and the 5 orbs stay.
    DateUtil::advanceTime(86400);
    tap("はい");
    waitFor("日付が変わりました");
    EXPECT_EQ(playerOnServer().status.orb, 5);
}

TEST_F(Spending, APageChangeEndsTheShowAtAnyPoint) {
    change("kayoi", [](auto& status) { status.orb = 500, status.max_unit = 200; });
    arrive("kayoi");
    visit("gacha");
    const std::size_t moving = stage.skeletalClock().size();
    // Nine draws at 50 orbs take 450 of the 500. With 0 and 2 frames the show is left untouched, 8
    // to 260 lie after the touch at frame 5, and 300 also after the one at 270.
    for (const int frames : {0, 2, 8, 60, 130, 200, 225, 260, 300}) {
        SCOPED_TRACE(frames);
        draw("draw-1-2");
        for (int frame = 0; frame < frames; ++frame) {
            if (frame == 5 || frame == 270) hand.tap(BESIDE);
            hand.frames(1);
            hand.untilIdle();
        }
        PageController::openAlone("GachaPage");
        rest();
        EXPECT_FALSE(isShowOpen());
        expectPageBack();
        // The count is back where it was before the first draw, so no animation of a closed show
        // is still being driven.
        EXPECT_EQ(stage.skeletalClock().size(), moving);
    }
}

// The store may confirm a purchase long after the shop was left.
TEST_F(Spending, AnAlertDuringTheShowIsNotBuriedByTheResult) {
    arrive("kayoi");
    world.fixNext("draw", {NEW});
    visit("gacha");
    draw("draw-1-1");
    rest();
    hand.tap(BESIDE);
    showNotice("購入しました");
    // The result comes up during these waits and has to stay beneath the notice.
    for (int wait = 0; wait < 3; ++wait) settle();
    EXPECT_EQ(shows().back(), DialogController::currentDialog());
    hand.tap(BESIDE); // ends the greeting
    tap("OK");
    EXPECT_EQ(tapThrough(), 1);
    expectPageBack();
}

// For longer: DRAWS=50. Always the same units, since the thumbnail of every kind that was seen stays for the run.
TEST_F(Spending, DrawsAndVisitsLeaveNothingBehind) {
    constexpr std::size_t SETTLING = 128 * 1024, TEN_MORE_UNITS = 8 * 1024; // bytes, of game and server together
    change("otori", [](auto& status) { status.orb = 5000, status.max_unit = 900; });
    arrive("otori");
    visit("gacha");
    const std::size_t moving = stage.skeletalClock().size();
    const char* const asked = std::getenv("DRAWS");
    std::size_t mostHeap = 0;
    // Three rounds unless DRAWS says otherwise; a text that is no number gives 0 and thus no
    // round. Fifty rounds take 2500 of the 5000 orbs and add 500 units.
    for (int round = 0; round < (asked ? std::atoi(asked) : 3); ++round) {
        world.fixNext("draw", {OWNED, NEW, PLAIN, OWNED, NEW, PLAIN, OWNED, NEW, PLAIN, OWNED});
        draw("draw-1-2");
        // Weak, so that the test itself does not keep alive what must be gone at the end of the
        // round.
        std::weak_ptr<stage::DisplayObject> show = shows().back(), page = PageController::currentPage();
        tapThrough(1);
        tap("union_exchanger_icon");
        rest();
        PageController::openAlone("GachaPage");
        rest();
        EXPECT_TRUE(show.expired() && page.expired());
        EXPECT_EQ(stage.skeletalClock().size(), moving);
        // uordblks counts the bytes in use on the heap and hblkhd those in mapped blocks, so large
        // allocations are seen too.
        const std::size_t heap = mallinfo2().uordblks + mallinfo2().hblkhd;
        // The first round sets the limit to its own use plus 128 KiB, and each later one raises it
        // by 8 KiB whatever it used. Round 2 may therefore use 144 KiB more than round 0 did.
        mostHeap = round == 0 ? heap + SETTLING : mostHeap + TEN_MORE_UNITS;
        EXPECT_LE(heap, mostHeap) << round;
    }
}

TEST_F(RandomPlayer, InTheShop) {
    play({.account = "kayoi",
          .visit = [] { PageController::addPage("ShopPage"); },
          .words = {"購入する", "キャンセル", "いいえ"},
          .moves = 20});
}

TEST_F(RandomPlayer, AtTheDraws) {
    world.changePlayer("otori", [](sample::Player& player, auto&) { player.status.max_unit = 900; });
    play({.account = "otori",
          .visit = [] { PageController::addPage("GachaPage"); },
          .words = {"はい", "キャンセル"},
          .moves = 25});
}

class ShopPictures : public Spending, public testing::WithParamInterface<int> {
protected:
    // GetParam() is static, so it can be called here although Spending is built before the base
    // that declares it.
    ShopPictures() : Spending(GetParam()) {}
};
AT_BOTH_WIDTHS(ShopPictures);

TEST_P(ShopPictures, OfEveryScreen) {
    change("otori", [](auto& status) { status.stamina = 0, status.max_unit = 200; });
    // Written before arrive(), so that the client receives it. It adds a second draw to category
    // 2, which is tapped below as draw-2-2.
    world.putMasterRow("mst_gacha", {{"mst_gacha_id", 6},
                                     {"mst_gacha_category_id", 2},
                                     {"gacha_type", 1},
                                     {"num", 23},
                                     {"require_item_num", 1},
                                     {"end_time", "2037-12-31 23:59:59"}});
    arrive("otori");
    visit("shop");
    picture("shop-top", {{"NavigatorUnit", "she stands behind the footer"}});
    for (const auto& [button, name] : {std::pair{"AP回復", "shop-stamina"}, {"ユニットBOX拡張", "shop-box"}}) {
        tap(button);
        picture(name, {{"NavigatorUnit", "she stands behind the footer"}});
        goBack();
    }
    tap("オーブ購入");
    picture("shop-orbs", {{"NavigatorUnit", "she stands behind the footer"}});
    askForThirteen();
    picture("shop-sheet", {{"NavigatorUnit", "she stands behind the footer"}});
    tap("キャンセル");
    tap("OK");

    visit("gacha");
    picture("gacha-rare");
    draw("draw-1-2");
    picture("gacha-orb-rare");
    hand.tap(BESIDE);
    hand.frames(150);
    pictureNow("gacha-souls");
    hand.until([] { return dynamic_cast<GachaResultBase*>(shows().back().get()); }, "the result");
    settle();
    picture("gacha-ten");
    // The last row of the client's table has to be one of the ten on the result, or there is
    // nothing to tap.
    hand.tap("unit-" + std::to_string(TUserUnitModel::find().back().user_unit_id));
    settle();
    picture("gacha-detail");
    tapThrough();

    reveal("draw-2-2");
    picture("gacha-question");
    tap("はい");
    waitFor(PROMPT);
    watch();
    settle(), settle();
    picture("gacha-many");
    tapThrough();

    tap("gacha_icon_nomal");
    picture("gacha-friend");
    tap("draw-3-1");
    picture("gacha-friend-question");
    tap("いいえ");
    world.fixNext("draw", {PLAIN});
    draw("draw-3-1");
    picture("gacha-orb-normal");
    watch();
    settle();
    picture("gacha-one");
    tapThrough();
    tap("union_exchanger_icon");
    settle();
    picture("gacha-medal-units");
    reveal("offer-7");
    picture("gacha-medal-question");
    tap("いいえ");
    tap("medal-tab-2");
    picture("gacha-medal-items");
}

} // namespace
