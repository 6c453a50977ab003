// From the home page to a quest and back, when all goes well.
#include "tests/journeys/quests/Road.h"

#include "client/database/model/quests.h"
#include "client/filesystem/GameSound.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/ui/page/quest/DeckListItem.h"
#include "client/ui/page/quest/accompanyDialogs.h"
#include "client/ui/page/quest/questListDialogs.h"
#include "client/ui/shell/Footer.h"
#include "stage/render/Sheet.h"
#include "stage/skeletal/SkeletalClock.h"
#include "stage/sound/Sound.h"
#include "tests/support/RandomPlayer.h"

#include <cstdlib>
#include <cstring>

namespace {

using sample::Player;

TEST_F(Road, ABeginnerWinsTheFirstQuestWithAStranger) {
    // Set before the arrival, so that the drops and the bonus are already certain when the quest
    // starts.
    world.fix("drop", 0); // all that can drop does
    world.fix("charisma bonus", true);
    world.changePlayer("hajime", [](Player& player, auto&) { player.status.exp = 400; });
    arrive("hajime");
    // Takes the place of the platform's tracking and writes down what it is told. Entries are
    // joined without a separator, so a log of exactly Lv=4 also proves that nothing else was
    // reported.
    struct Tracker final : TrackingKit {
        std::string log;
        void addParameter(const std::string& name, const std::string& value) override { log += name + "=" + value; }
    };
    const auto tracker = std::make_shared<Tracker>();
    platform<TrackingKit>() = tracker;
    tap("myPage_icon_quest");
    tap("area-1");
    waitFor("quest-11");
    // Quest 12 is locked until 11 has been won. The end of the test waits for it in the same list.
    EXPECT_FALSE(hand.shows("quest-12"));
    tap("quest-11");
    chooseHelper(false);
    tap("next-deck");
    tap("進軍する");
    untilPage("BattlePage");
    // The player comes with 31 and the quest costs 3.
    EXPECT_EQ(stamina(), 31 - 3);
    // The battle is alone on the stack, so no quest page lies beneath it to go back to.
    EXPECT_EQ(PageController::getStack().size(), 1U);
    EXPECT_FALSE(battles::onScreen()->battle.quest->position2UnitData) << "the second party is its leader alone";
    EXPECT_FALSE(battles::onScreen()->battle.quest->friendUnitData->isFriendUnit);

    win();
    hand.tap("result-board"); // too early
    rest();
    tap("result-board");
    waitFor("120"); // experience counts double here
    int introductions = 0;
    // Each step rests before it looks, so a dialog still opening is not mistaken for the board.
    // Dialogs are counted and closed, and otherwise the board is tapped on. The bound of twenty
    // lets a stuck screen fail the expectations below instead of hanging the test.
    for (int steps = 0; steps < 20 && (rest(), !hand.shows("次のランクまで：")); ++steps) {
        if (DialogController::currentDialog()) {
            ++introductions;
            goBack();
        } else {
            hand.tap({568, 140});
        }
    }
    EXPECT_TRUE(hand.shows("ランクが4になりました\nAP上限1up\nフレンド上限1up\nAPが全回復しました"));
    EXPECT_EQ(tracker->log, "Lv=4");
    EXPECT_EQ(introductions, 2) << "ハラリ has dropped eight times, and サワン once";
    tap("result-board");
    tap("申請する");
    tap("OK");
    goOnUntil([] { return PageController::isCurrent("QuestMapPage"); }, "the map");
    tap("area-1");
    waitFor("quest-12");
    EXPECT_EQ(playerOnServer().applies.size(), 1U);
    // The stored quest is what a restarted game would offer to resume, so it must be gone once the
    // win has been taken in.
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    expectSameAsServer();
}

TEST_F(Road, TheThirdBellOpensUnionsAndAFriendIsAskedNothing) {
    // With quest 34 and its mission note removed, the win is a first clear and the mission can be
    // fulfilled again. Otherwise neither the union button nor the reward would change.
    world.changePlayer("kayoi", [](Player& player, auto&) {
        std::erase(player.quests, 34);
        std::erase_if(player.missions, [](const auto& note) { return note.mst_mission_note_id == 4; });
    });
    arrive("kayoi");
    // A copy from before the quest, against which the orb and the friend points are measured.
    const Player before = playerOnServer();
    EXPECT_TRUE(Footer::instance().unionButton().isLocked());
    openQuest(3, 34);
    march();
    win();
    EXPECT_FALSE(Footer::instance().unionButton().isLocked());
    // The helper is a friend already, so there is nobody to apply to and the results skip that
    // question.
    EXPECT_FALSE(battles::onScreen()->battle.quest->friendApplyData);
    leaveResults();
    EXPECT_EQ(UserStatusData::instance().giftOrb(), before.status.gift_orb + 1);
    EXPECT_EQ(UserStatusData::instance().friendPoint(), before.status.friend_point + 20);
    rest();
    goBack();
    untilPage("MyPage");
    // The note comes with the home page's own fetch, which may end after the page is standing, so
    // it is waited for and not read at once.
    hand.until(
        [] {
            return TUserMissionNoteModel::findone({{"mst_mission_note_id", 4}, {"received", 0}}).has_value();
        },
        "the mission's reward", 5);
    expectSameAsServer();
}

TEST_F(Road, AReturnDuringTheJingleBringsTheLoopOfTheResults) {
    arrive("kayoi");
    openQuest(1, 11);
    march();
    win();
    // The jingle still holds the loop back here. Without this check the later one could pass with
    // no return at all.
    EXPECT_FALSE(GameSound::isBGMPlaying());
    // Hidden and then shown is what the platform reports when the player leaves the game and comes
    // back.
    stage.put({stage::Notice::Kind::Hidden});
    stage.put({stage::Notice::Kind::Shown});
    hand.frames(2);
    hand.untilIdle();
    EXPECT_TRUE(GameSound::isBGMPlaying());
    EXPECT_EQ(GameSound::currentBGMName(), "bgm_21_2");
    leaveResults();
}

TEST_F(Road, FridaysEventCostsHalfFromTheMenuAndFromItsBanner) {
    arrive("kayoi", FRIDAY_NOON);
    // The second round begins on the map where the first one's results ended, so it goes through
    // that page's own button to the events and not through the home page's icon.
    for (const bool byBanner : {false, true}) {
        tap(byBanner ? "to-events" : "myPage_icon_event");
        waitFor("AP半分");
        if (byBanner) {
            // The arrow back appears only when the first banner has passed, and the frames after
            // it let the slide come to rest before the drag.
            hand.until([&] { return hand.shows("previous-banner"); }, "the second banner");
            hand.frames(20);
            hand.drag({300, 350}, {300, 380}, 2); // no tap any more
            hand.frames(20);
            EXPECT_FALSE(DialogController::currentDialog());
            hand.tap("banners");
        } else {
            tap("event-4");
        }
        tap("quest-41");
        waitFor("助っ人選択");
        rest();
        goBack(); // the list is built anew, and its cost is not halved again
        const int before = stamina();
        tap("quest-41");
        march();
        untilPage("BattlePage");
        // Half of 5 is 2.5, and the fraction is dropped in the player's favour.
        EXPECT_EQ(stamina(), before - 2);                      // of 5
        expectSameAsServer({"user_box", "user_mission_note"}); // those come with the next home page
        win();
        leaveResults();
    }
    // The quest was won twice but is listed once.
    EXPECT_EQ(playerOnServer().event_quests, std::vector{41});
}

TEST_F(Road, ACampaignThatEndsBeforeTheMarchSendsThePlayerBackToTheList) {
    // Two minutes before one o'clock. The 150 seconds added below lead to 13:00:30, when the half
    // price is over.
    arrive("kayoi", "2027-01-08 12:58:00");
    tap("myPage_icon_event");
    tap("event-4");
    tap("quest-41");
    chooseHelper();
    waitFor("進軍する");
    rest();
    // The clocks of the server and the client are separate and have to be moved together, or the
    // two would disagree about the time.
    world.moveClock(150);
    DateUtil::advanceTime(150);
    const int before = stamina();
    const std::size_t starts = startsOnServer();
    tap("進軍する");
    // The march brings the player back to the events instead of a battle, so the event can be
    // tapped again, and the server has counted no start.
    tap("event-4");
    EXPECT_EQ(startsOnServer(), starts);
    tap("quest-41");
    march();
    untilPage("BattlePage");
    EXPECT_EQ(stamina(), before - 5); // it was two at half price
    expectSameAsServer({"user_mission_note"});
}

TEST_F(Road, ARefusalForWantOfAPBringsTheTrueNumber) {
    arrive("kayoi");
    const auto drain = [](sample::Player& player, auto&) {
        player.status.stamina = player.status.stamina_timestamp = 0;
    };
    // Emptied on the server after the arrival, so the client still believes it has enough and
    // sends the start. The refusal must then correct its number to 0.
    world.changePlayer("kayoi", drain);
    openQuest(1, 11);
    march();
    waitFor("APが足りません。");
    EXPECT_EQ(stamina(), 0);
    tap("OK");
}

TEST_F(Road, SaturdayAnnouncesSundaysEventAndTheBossComesInTheEvening) {
    arrive("kayoi", SATURDAY_EVENING);
    tap("myPage_icon_event");
    waitFor("開催まであと5時間");
    tap("event-5");
    waitFor("光のしずく集めは現在開催しておりません。\nあと5時間後に開始します。");
    tap("OK");
    rest();
    // Banners pass by themselves, so the test waits until the first one is back before it taps.
    hand.until([&] { return !hand.shows("previous-banner"); }, "the first banner");
    hand.tap("banners"); // of the second row
    waitFor("quest-81");
    rest();
    // The first step back closes the list of quests and the second leaves the events for the home
    // page, where the boss icon is.
    goBack();
    rest();
    goBack();

    tap("myPage_icon_boss");
    tap("quest-71");
    march();
    goOnUntil([&] { return battles::onScreen() && battles::awaitsCommand(hand); }, "the first command");
    goBack();
    tap("リタイア");
    // Has to be set before the confirmation, because the request leaves with that tap. The retry
    // must then end the quest just as an answered request would.
    loseNextAnswer("giveup_quest");
    tap("はい");
    tap("リトライ");
    untilPage("EventQuestMainPage");
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    expectSameAsServer();
}

TEST_F(Road, BannersPassByThemselvesAndBeginAgain) {
    arrive("kayoi", "2027-01-08 18:00:00"); // three events
    tap("myPage_icon_event");
    waitFor("next-banner");
    // Tells the banner by its arrows: 0 for the first, which has none back, 1 for the middle with
    // both, and 2 for the last, which has none forward.
    const auto place = [&] { return hand.shows("previous-banner") + !hand.shows("next-banner"); };
    // After the last banner comes the first again, hence 0 after 2. The fourth change leaves the
    // middle one, from which both arrows can be tried below.
    for (const int next : {1, 2, 0, 1}) {
        const int from = place();
        // Counts single frames up to 200, twice the expected hundred, so banners that stand still
        // fail the test and do not hang it.
        int frames = 0;
        while (place() == from && ++frames < 200) hand.frames(1);
        EXPECT_EQ(place(), next);
        EXPECT_NEAR(frames, 100, 20) << "three seconds from the end of the slide";
    }
    for (const auto& [arrow, next] : {std::pair{"next-banner", 2}, {"previous-banner", 1}}) {
        hand.tap(arrow);
        hand.frames(30);
        EXPECT_EQ(place(), next) << arrow;
    }
}

TEST_F(Road, MissionsLeadToTheMapAndToTheEventsAndBackHome) {
    arrive("hajime");
    // Each mission is paired with a button found only where it should lead: the map has the one to
    // the events, and the events have the one to the map.
    for (const auto& mission : {std::pair("最初の鐘", "to-events"), {"しずくの味見", "to-map"}}) {
        tap("myPage_icon_mission");
        waitFor("ミッションノート");
        rest();
        // The entry may lie below the visible part. Each failed try scrolls the list by 120, and
        // after six drags the next tap fails if nothing was found.
        for (int drags = 0; drags < 6 && !tryToTap(mission.first); ++drags)
            hand.drag({800, 400}, {800, 280}, 8), rest();
        tap("挑戦する");
        waitFor(mission.second);
        rest();
        goBack();
        untilPage("MyPage");
    }
}

TEST_F(Road, AnOverfullBoxBarsTheMapUntilUnitsAreSold) {
    // The enemy that drops itself is the unit that overfills the box, bringing it to 31.
    world.fixNext("drop", {0, 0}); // the first enemy's gold, and the enemy itself
    arrive("tamekomi");
    tap("myPage_icon_quest");
    tap("previous-map");
    openQuest(1, 11);
    march();
    win();
    leaveResults();
    // With 31 units the page takes no touches, and only the way to the sale is open.
    EXPECT_FALSE(PageController::currentPage()->touchable());
    tap("売却する");
    untilPage("UnitSellPage");
    const Player player = playerOnServer();
    // An assertion that ends the test, because the fifth unit is read from this list next.
    ASSERT_EQ(player.units.size(), 31U);
    tap("unit-" + std::to_string(player.units[4].user_unit_id));
    tap("sell");
    tap("はい");
    // The sale is over when the client's own store is down to 30, the number at which the map
    // opens again.
    hand.until([] { return TUserUnitModel::find().size() == 30; }, "the sale");
    rest();
    PageController::openAlone("QuestMapPage");
    tap("area-5");
    waitFor("quest-51");
    expectSameAsServer();
}

TEST_F(Road, TheHardMapOpensWhereItIsUnlockedAndIsRemembered) {
    arrive("itadaki");
    tap("myPage_icon_quest");
    waitFor("area-13");
    EXPECT_FALSE(hand.shows("next-map"));
    tap("選択");
    hand.frames(2);
    // This tap must be ignored. If it counted, the map would switch back from the hard one.
    hand.tap("選択"); // while the map slides
    rest();
    EXPECT_TRUE(hand.shows("ハード") && hand.shows("area-14"));
    EXPECT_FALSE(hand.shows("previous-map") || hand.shows("next-map") || hand.shows("area-15"));
    // Leaving for the events and returning must still show the hard map, which proves that the
    // choice outlives the page.
    tap("to-events");
    tap("to-map");
    waitFor("area-14");
    tap("選択");
    tap("next-map");
    hand.frames(1);
    // The second tap falls into the slide and must not carry the player a map further. What counts
    // is that area 13 stands there with no area of the other maps left.
    hand.tap("next-map");
    waitFor("area-13");
    EXPECT_FALSE(hand.shows("area-1") || hand.shows("area-5"));
}

TEST_F(Road, ALongTouchShowsTheHelpersUnitAndATapOnItChoosesOnce) {
    arrive("kayoi");
    openQuest(1, 11);
    // A helper's entry and its unit icon share the same ending, so accompany-7 would give
    // leader-7.
    const std::string icon = "leader-" + findHelper(true).substr(std::strlen("accompany-"));
    hold(icon);
    waitFor("特殊能力");
    rest();
    goBack();
    // The list is searched again after the detail view, so that the helper's icon is in reach for
    // the tap.
    findHelper(true);
    tap(icon);
    waitFor("フレンドリーダースキル");
    rest();
    EXPECT_EQ(seen<DeckListItem>().at(0)->deckCaptionLabel(), "PARTY 1");
    // One step back has to reach the choice of helper. Had the tap also counted for the entry
    // around the icon, a second dialog would lie in between.
    goBack();
    waitFor("助っ人選択");
}

TEST_F(Road, ThePartyThatWasSentIsTheOneThatFights) {
    arrive("kayoi");
    openQuest(1, 11);
    chooseHelper();
    tap("next-deck");
    // One frame after the switch the decks are still moving, yet the march must already send the
    // second one.
    hand.frames(1);
    hand.tap("進軍する");
    hand.untilIdle(); // answered before the pages have settled
    untilPage("BattlePage");
    // The second party is its leader alone, so an empty second position shows that this party
    // fights. The stored primary deck must agree.
    EXPECT_FALSE(battles::onScreen()->battle.quest->position2UnitData);
    EXPECT_EQ(TUserDeckModel::findone({{"primary_flg", 1}})->user_deck_no, 2);
}

// For longer: PLAY_QUESTS=20
TEST_F(Road, QuestsInARowLeaveNothingBehind) {
    // Unset, it means three rounds. Fewer than three leave nothing to compare with the state after
    // the second.
    const char* const wanted = std::getenv("PLAY_QUESTS");
    arrive("otori");
    // The sheets, sounds and skeletal animations alive at this moment, as one value that can be
    // compared.
    const auto living = [this] {
        return std::tuple(stage::Sheet::living(), stage::Sound::living(), stage.skeletalClock().size());
    };
    const TUserStatusModelData status = playerOnServer().status;
    auto afterTwo = living();
    for (int played = 1; played <= (wanted ? std::atoi(wanted) : 3); ++played) {
        openQuest(13, 131);
        march(false);
        win();
        leaveResults();
        rest();
        // The first two rounds may fill what is kept for the run. From here on the numbers must
        // not change.
        if (played == 2) afterTwo = living();
        // At another rank other strangers would be offered, and thumbnails stay for the run.
        world.changePlayer("otori", [&](Player& player, auto&) { player.status = status; });
        // The line before restores only the server's player, so the client's stamina is set by
        // hand to match it.
        UserStatusData::instance().setStamina(status.stamina);
    }
    EXPECT_EQ(living(), afterTwo);
}

TEST_F(RandomPlayer, OnTheMap) {
    world.setClock(DateUtil::getUnixTimeFromDateString(WEDNESDAY));
    // The page is opened directly and not by way of the icons, so the random play begins on the
    // map itself.
    play({.account = "otori",
          .visit = [] { PageController::addPage("QuestMapPage"); },
          .words = {"リタイア", "はい", "申請しない", ScenarioPlayer::SKIP_BUTTON_NAME, "result-board"}});
}

TEST_F(RandomPlayer, AmongTheEvents) {
    world.setClock(DateUtil::getUnixTimeFromDateString(SATURDAY_EVENING));
    play({.account = "kayoi",
          .visit = [] { PageController::addPage("EventQuestMainPage"); },
          .words = {"リタイア", "はい", "申請しない", ScenarioPlayer::SKIP_BUTTON_NAME, "result-board"}});
}

TEST_F(RandomPlayer, BeforeTheStart) {
    world.setClock(DateUtil::getUnixTimeFromDateString(WEDNESDAY));
    // Opens the choice of helper for quest 11 without passing the map. The rows are read when the
    // callback runs, not when the test is set up.
    const auto visit = [] {
        DialogController::addDialog<QuestSelectAccompanyDialog>(
            {{MQuestModel::findone({{"mst_quest_id", 11}}).value()}, TUserFriendListModel::find()});
    };
    play({.account = "otori",
          .visit = visit,
          .words = {"進軍する", "リタイア", "はい", ScenarioPlayer::SKIP_BUTTON_NAME, "result-board"}});
}

} // namespace
