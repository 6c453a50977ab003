/*
 * Drives the header and the footer of the main screen with simulated touches and changes of the
 * player's data. The fixture registers bare pages and installs both bars; a test then opens a
 * page, presses a tab or feeds UserStatusData or UnionStatusData, and reads the outcome from the
 * bars, the page stack or the visible text. Frames have to run between an action and its check,
 * because pages and dialogs need time to come and go. The data objects are also tested for
 * themselves: limits, recovery by the clock, storage and membership.
 */
#include "client/base/ApplicationConfig.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/filesystem/GameSound.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/DateUtil.h"
#include "tests/support/KitTest.h"

namespace {

// The name is a template argument, so every page name makes a type of its own. The arrays below
// have to be named objects, since a string literal can't be such an argument.
template <const char* PAGE> struct Other final : PageBase { static constexpr std::string_view NAME = PAGE; };
constexpr char HOME[] = "MyPage", UNITS[] = "UnitMenuPage", DECK[] = "DeckEditPage", SHOP[] = "ShopPage",
               GACHA[] = "GachaPage", QUESTS[] = "QuestMapPage", UNION[] = "UnionNotJoinedTopPage",
               GUIDED[] = "TutorialDeckEditPage_1";

class Bars : public KitTest {
protected:
    // The bare pages are registered before the bars exist, so whatever a tab opens later is
    // already one of them.
    Bars() {
        replace<HOME, UNITS, DECK, SHOP, GACHA, QUESTS, UNION, GUIDED>();
        MainGpuSprite::instance()->setHeaderAndFooter();
    }
    void go(std::string_view page) {
        PageController::openAlone(page);
        hand.frames(30);
    }
    // Tab 2, for example, is pressed at x = 88 + 12 + 272 + 60 = 432. As the finger leaves before
    // it lifts, the tab has to answer to the press itself.
    void press(int tab) { // where the art begins and a little above it; lifted elsewhere
        hand.press({88.0 + 12 + 136 * tab + 60, 545});
        hand.move({500, 300});
        hand.lift();
        hand.frames(60);
    }
    [[nodiscard]] static std::string lit() {
        std::string tabs;
        // The cast skips children that are no tabs. The others give one character each, in the
        // order of the children.
        for (const auto& child : Footer::instance().children())
            if (const auto* const tab = dynamic_cast<FooterButton*>(child.get())) tabs += tab->isSelected() ? "X" : ".";
        return tabs;
    }

private:
    // The fold registers one factory per name, each making the page type that belongs to it.
    template <const char*... PAGES> static void replace() {
        (Pages::replace(PAGES, [] { return PageController::entry<Other<PAGES>>(); }), ...);
    }
};

TEST_F(Bars, TheHeaderKeepsItsNumbersInRangeAndCanComeAnew) {
    Header& header = Header::instance();
    // Each value lies outside its range and has to be pulled to the nearest end: rank 0 becomes 1,
    // the other low values 0, and the high ones stop at their largest number.
    header.setExp(-1);
    header.setRank(0);
    header.setStamina(-5);
    header.setMaxStamina(10'000);
    header.setCp(1000);
    header.setGold(100'000'000);
    header.setOrb(12'345);
    EXPECT_EQ((std::vector{header.exp(), header.rank(), header.stamina(), header.maxStamina(), header.cp(),
                           header.gold(), header.orb()}),
              (std::vector{0, 1, 0, 9999, 999, 99'999'999, 9999}));

    // Removal ends the header's existence. The gold is set while there is none, so the new header
    // has to fetch 1234 from the status by itself.
    header.removeFromParent(true);
    EXPECT_FALSE(Header::exists());
    UserStatusData::instance().setGold(1234);
    MainGpuSprite::instance()->setHeaderAndFooter();
    EXPECT_TRUE(hand.shows("1,234"));
}

TEST_F(Bars, ComeBackWithTheLastGuardOrAtTheTitle) {
    // The first argument mainly lends its type, from which Guard is deduced; the same steps then
    // serve both kinds of guard.
    const auto check = [this]<class Guard>(std::optional<Guard> first, bool (*isFree)()) {
        std::optional<Guard> second(std::in_place);
        first.emplace();
        // A released guard is destroyed afterwards and must count once. If it counted twice, the
        // bars would be free although the first guard still holds them.
        second->release();
        second.reset();
        EXPECT_FALSE(isFree());
        first.reset();
        EXPECT_TRUE(isFree());

        // The title page frees the bars over the head of a living guard. When that guard goes
        // later, it must not undo the hold of the second, which was taken after the title.
        first.emplace();
        go("TitlePage");
        EXPECT_TRUE(isFree());
        second.emplace();
        first.reset();
        EXPECT_FALSE(isFree()) << "one from before the title frees nothing";
    };
    // Because of the ||, a false answer means that both bars are held.
    check(std::optional<LockedBars>(), [] { return Header::instance().touchable() || Footer::instance().touchable(); });
    check(std::optional<HiddenBars>(), [] { return Header::instance().visible() || Footer::instance().visible(); });
}

TEST_F(Bars, StaminaRecoversWithTheServersClock) {
    // A point comes back every 180 seconds. At 1400, counted from 1000, 400 seconds make two
    // points and 40 seconds: stamina 7, the count now starting at 1360, and 140 seconds left,
    // shown as 02:20. A fraction is cut off, so 79.5 seconds show 01:19. A full bar sets the start
    // to 0 and hides the countdown, and stamina above the maximum stays as it is.
    const struct {
        const char* what;
        double clock;
        int stamina, most, since;
        int reached, sinceThen;
        const char* countdown; // none: hidden
    } CASES[] = {
        {"within a period", 1100.5, 5, 10, 1000, 5, 1000, "01:19"},
        {"two periods and a part", 1400, 5, 10, 1000, 7, 1360, "02:20"},
        {"exactly one", 1180, 5, 10, 1000, 6, 1180, "03:00"},
        {"after a long sleep", 4600, 3, 10, 1000, 10, 0, nullptr},
        {"full, still counting", 1200, 10, 10, 1000, 10, 0, nullptr},
        {"more than full", 1001, 12, 10, 1000, 12, 0, nullptr},
        {"the clock behind", 980, 5, 10, 1000, 5, 1000, "03:20"},
        {"no clock yet", NAN, 5, 10, 1000, 5, 1000, "00:00"},
        {"not recovering", 5000, 5, 10, 0, 5, 0, "00:00"},
    };
    UserStatusData& status = UserStatusData::instance();
    for (const auto& it : CASES) {
        SCOPED_TRACE(it.what);
        // Without a clock the new data is taken in as it stands. Otherwise the clock of the
        // previous row would already let it recover.
        DateUtil::setCurrentTime(NAN);
        status.parseData({{"stamina", it.stamina}, {"max_stamina", it.most}, {"stamina_timestamp", it.since}});
        DateUtil::setCurrentTime(it.clock);
        EXPECT_EQ(status.stamina(), it.reached);
        EXPECT_EQ(status.staminaTimeStamp(), it.sinceThen);
        EXPECT_TRUE(hand.shows("/" + std::to_string(it.most)));
        // Where no countdown is expected, the search is for a bare colon, so any time at all would
        // be noticed.
        EXPECT_EQ(hand.shows(it.countdown ? it.countdown : ":"), it.countdown != nullptr) << hand.tree();
    }
}

TEST_F(Bars, TheHeaderShowsTheStatusWithinItsLimits) {
    // Rank 6 asks for 250, so 130 leaves 120 to go. No row follows rank 6, and 260 is past its
    // mark, so the rest shown later is 0 and not a negative number.
    MRankModel::insert({.mst_rank_id = 1, .rank = 5, .required_exp = 100});
    MRankModel::insert({.mst_rank_id = 2, .rank = 6, .required_exp = 250});
    UserStatusData& status = UserStatusData::instance();
    // The header shows both sorts of orbs as one sum, 7 + 5 = 12. Numbers may arrive as strings,
    // as exp does here.
    status.parseData({{"rank", 5}, {"exp", "130"}, {"gold", 1234567}, {"orb", 7}, {"gift_orb", 5}, {"union_cp", -3}});
    for (const char* const text : {"あと          120", "1,234,567", "12", "/300"})
        EXPECT_TRUE(hand.shows(text)) << text;
    status.setExp(260);
    status.setRank(6);
    EXPECT_TRUE(hand.shows("あと              0"));
    status.setGold(100'000'000);
    // The sum of the orbs is limited too: 20,007 shows as 9,999.
    status.setGiftOrb(20'000);
    EXPECT_TRUE(hand.shows("99,999,999"));
    EXPECT_TRUE(hand.shows("9,999"));
}

TEST_F(Bars, TheStatusOutlivesTheRun) {
    EXPECT_TRUE(UserStatusData::instance().isInitialData);
    UserStatusData& status = UserStatusData::instance();
    status.parseData(
        {{"user_id", 7}, {"name", "ミナ"}, {"friend_point", 20'000}, {"union_tutorial_flg", 3}, {"invited", 2}});
    // In memory the points stay as they were sent; the limit is applied to the stored row, as the
    // end of this test shows.
    EXPECT_EQ(status.friendPoint(), 20'000);
    // The 2 sent for invited does not count as true.
    EXPECT_FALSE(status.invited());
    status.setGold(5); // not stored before something else is
    EXPECT_EQ(TUserStatusModel::findone()->gold, 0);
    // Setting the friend points stores the whole status, so the gold that was waiting goes along.
    // The one row is updated and no second one is added.
    status.setFriendPoint(-5);
    EXPECT_EQ(TUserStatusModel::find().size(), 1u);
    EXPECT_EQ(TUserStatusModel::findone()->gold, 5);
    status.setFriendPoint(20'000);
    const auto stored = TUserStatusModel::findone();
    EXPECT_EQ(stored->friend_point, ApplicationConfig::instance().maxFriendPoint);
    EXPECT_EQ(stored->unionTutorialFlg, 3);
    EXPECT_EQ(stored->name, "ミナ");
}

TEST_F(Bars, OrbsLeadFromHomeToTheShop) {
    const stage::Point orbs{88 + 900, 20};
    go(UNITS);
    // From the units page the orbs lead nowhere, so the current page has to stay.
    hand.tap(orbs);
    hand.frames(30);
    EXPECT_TRUE(PageController::isCurrent(UNITS));
    go(GUIDED); // made from the home page
    hand.tap(orbs);
    hand.frames(30);
    EXPECT_TRUE(PageController::isCurrent(SHOP));
    // The shop is laid over the page it was opened from, hence two on the stack.
    EXPECT_EQ(PageController::getStack().size(), 2u);
}

TEST_F(Bars, TabsFollowThePageAndItsMusic) {
    // One character stands for each of the seven tabs. The quest map lights none of them and still
    // has its music. The order of the rows lets the music change, go on over several pages and
    // change back.
    const struct {
        const char *page, *lit, *music;
    } CASES[] = {
        {HOME, "X......", "bgm_2"},   {UNION, ".....X.", "bgm_25"}, {QUESTS, ".......", "bgm_25"},
        {GACHA, "...X...", "bgm_25"}, {DECK, ".X.....", "bgm_2"},   {GUIDED, "X......", "bgm_2"},
    };
    for (const auto& it : CASES) {
        SCOPED_TRACE(it.page);
        go(it.page);
        EXPECT_EQ(lit(), it.lit);
        EXPECT_EQ(GameSound::currentBGMName(), it.music);
    }
}

TEST_F(Bars, TabsOpenTheirAreaAnew) {
    go(UNITS);
    // With a second page on top, the tab has to clear the stack down to its own page, not merely
    // add another.
    PageController::addPage(DECK);
    hand.frames(30);
    press(Footer::UNIT_BUTTON_INDEX);
    EXPECT_TRUE(PageController::isCurrent(UNITS));
    EXPECT_EQ(PageController::getStack().size(), 1u);

    // Holding the old page keeps its address in use, so a page built anew can't be mistaken for
    // it.
    const std::shared_ptr<PageBase> page = PageController::currentPage();
    press(Footer::UNIT_BUTTON_INDEX);
    EXPECT_EQ(PageController::currentPage(), page);
    // On its own page the tab did nothing a moment ago. With a dialog open, the same press closes
    // the dialog and builds the page again.
    DialogController::addDialog<CommonAlertDialog>({.body = "!"});
    hand.frames(30);
    press(Footer::UNIT_BUTTON_INDEX);
    EXPECT_NE(PageController::currentPage(), page);
    EXPECT_EQ(DialogController::currentDialog(), nullptr);
}

TEST_F(Bars, AboveATabThePageComesFirst) {
    go(UNITS);
    int presses = 0;
    // The sign reaches down to 552 and covers the press at 545, so the page gets it and the tab
    // does not. Cut to 540, it leaves the same point to the tab.
    const auto sign = PageController::currentPage()->addChild(stage::make<QuadWrapper>(1136, 552));
    sign->setTouchable(true);
    onPress(*sign, [&] { ++presses; });
    press(Footer::SHOP_BUTTON_INDEX);
    EXPECT_TRUE(PageController::isCurrent(UNITS));
    EXPECT_EQ(presses, 1);
    sign->setHeight(540);
    press(Footer::SHOP_BUTTON_INDEX);
    EXPECT_TRUE(PageController::isCurrent(SHOP));
}

TEST_F(Bars, TheUnionsTabFollowsTheMembership) {
    go(HOME);
    UnionStatusData& status = UnionStatusData::instance();
    EXPECT_TRUE(Footer::instance().unionButton().isLocked());
    // The locked tab explains itself with the name of quest 34, which is therefore put in before
    // the press.
    MQuestModel::replace(stage::Value{{"mst_quest_id", 34}, {"name", "霧の港"}});
    press(Footer::UNION_BUTTON_INDEX);
    EXPECT_TRUE(hand.shows("クエスト「霧の港」をクリアすると、"));
    EXPECT_TRUE(PageController::isCurrent(HOME));
    hand.tap("OK");
    hand.frames(30);

    // A quest that was merely tried leaves the tab locked; it has to be cleared.
    TUserQuestClearStatusModel::insert({.mst_quest_id = 34, .status = TUserQuestClearStatusModel::STATUS_CHALLENGED});
    // Null stands for no membership. Parsing it makes the status look at the quest again, which is
    // why it follows each change of the clear status.
    status.parseData(nullptr);
    EXPECT_EQ(status.status(), UnionStatusData::STATUS_LOCKED);
    TUserQuestClearStatusModel::addClearStatus(34);
    status.parseData(nullptr);
    EXPECT_FALSE(Footer::instance().unionButton().isLocked());
    press(Footer::UNION_BUTTON_INDEX);
    EXPECT_TRUE(PageController::isCurrent(UNION));

    // The own id is needed first: leader 7 is then the player, who becomes master, while leader 8
    // leaves the player a member.
    UserStatusData::instance().setUserId(7);
    for (const auto& [leader, expected] :
         {std::pair(7, UnionStatusData::STATUS_MASTER), {8, UnionStatusData::STATUS_MEMBER}}) {
        status.parseData({{"union_id", "3"}, {"name", "灯台"}, {"leader_user_id", leader}});
        EXPECT_EQ(status.status(), expected);
    }
    status.parseData(nullptr);
    EXPECT_EQ(status.status(), UnionStatusData::STATUS_NOT_JOINED);
    // Leaving changes the status, but the name of the last union stays.
    EXPECT_EQ(status.name, "灯台");
}

TEST_F(Bars, UnitsOfTheDefenseAreToldApartByTheirOwners) {
    UnionDefenseDeckData& deck = UnionDefenseDeckData::instance();
    const stage::Value leader{{"user_unit_id", 5}, {"user_id", 7}, {"level", "40"}};
    // Position 2 is null and position 4 is not sent at all; both have to end up empty.
    deck.parseDefenseDeckData({{"position_1", leader}, {"position_2", nullptr}, {"position_3", leader}});
    EXPECT_EQ(deck.deckPosition1UnitData->level, 40);
    EXPECT_FALSE(deck.deckPosition2UnitData || deck.deckPosition4UnitData);
    EXPECT_TRUE(deck.getIsLeaderUnit(deck.deckPosition3UnitData));
    // The unit has the leader's number 5 but another owner. Numbers repeat between players, so
    // both ids have to match.
    EXPECT_FALSE(deck.getIsLeaderUnit(TUserUnitModelData{.user_unit_id = 5, .user_id = 8}));
    deck.parseDefenseDeckData(nullptr);
    // With the deck emptied, position and leader are both missing, and two missing units must not
    // pass for the same one.
    EXPECT_FALSE(deck.getIsLeaderUnit(deck.deckPosition1UnitData));
}

} // namespace
