// The union's home page with its board: the hours, the others' deeds, yells and prayers, and a bad line.
#include "client/base/ApplicationConfig.h"
#include "client/server/data/TacticalSituationUtil.h"
#include "client/ui/page/union/battle/UnionSupportDialog.h"
#include "client/ui/page/union/battle/boardAnimations.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/utils/TextUtil.h"
#include "stage/loop/Timers.h"
#include "stage/skeletal/SkeletalClock.h"
#include "tests/journeys/unionBattle/Front.h"
#include "tests/support/RandomPlayer.h"

using testing::ElementsAre;
using Rules = TacticalSituationUtil;

namespace {

// The request the board repeats while it is open. Its count from asked() tells the tests whether
// polling runs, pauses or has ended.
constexpr const char* STATUS = "get_union_battle_status";

TEST_F(Front, TheHoursOfTheDay) {
    start(); // with the built-in windows
    // Status 1 is the time before a window, 2 an open window and 3 the time after the last.
    // Minutes are rounded down: at 07:58:30 there are 90 seconds left, which gives 1, and from 60
    // seconds on the text says that it starts soon.
    const struct {
        const char* time;
        double fraction;
        int status;
        const char *title, *next, *end;
    } cases[] = {
        {"00:00:00", 0, 1, "ユニオンバトル開始まであと480分", "08:00", ""},
        {"07:58:30", 0, 1, "ユニオンバトル開始まであと1分", "08:00", ""},
        {"07:59:00", 0, 1, "まもなくユニオンバトルが始まります！", "08:00", ""},
        {"08:00:00", 0, 2, "ユニオンバトル開催中", "12:00", "2015-06-10 08:30:00"},
        {"12:30:00", 0, 2, "ユニオンバトル開催中", "19:00", "2015-06-10 12:30:00"},
        {"12:30:00", 0.5, 1, "ユニオンバトル開始まであと389分", "19:00", ""},
        {"23:00:01", 0, 3, "ユニオンバトル最終結果", "", ""},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.time);
        const auto time = DateUtil::getUnixTimeFromDateString(std::string("2015-06-10 ") + it.time);
        // The fraction is added by hand because the date string holds whole seconds. It shows that
        // the last second belongs to the window: 12:30:00 is still open, while half a second later
        // 389 full minutes remain until 19:00.
        DateUtil::setCurrentTime(static_cast<double>(time) + it.fraction);
        EXPECT_EQ(Rules::getUnionBattleStatus(), it.status);
        EXPECT_EQ(Rules::getUnionBattleMessage(it.status), it.title);
        EXPECT_EQ(Rules::getNextUnionBattleStartTime(), it.next);
        EXPECT_EQ(Rules::getUnionBattleEndTime(), it.end);
    }
    // A share becomes a percentage with one digit, halves rounded up: 0.0625 is 6.25 and gives
    // 6.3. The value 15 would be 1500 percent and stops at 999.5; negative numbers and NaN give
    // 0.0.
    for (const auto& [correction, text] : std::vector<std::pair<double, std::string>>{
             {0, "0.0"}, {0.0625, "6.3"}, {0.0005, "0.1"}, {1.25, "125.0"}, {15, "999.5"}, {-1, "0.0"}, {NAN, "0.0"}})
        EXPECT_EQ(Rules::percentText(correction), text);
}

TEST_F(Front, OutsideTheWindowsCardsOnlyTellWhy) {
    setTime(17, 55);
    // 30 CP is exactly the price of an attack, so the cards complain about the hour alone. With 29
    // further down the attack is one short, and that message takes precedence.
    world.changePlayer("otori", [](sample::Player& player, auto&) { player.status.union_cp = 30; });
    arriveAtBoard();
    EXPECT_TRUE(hand.shows("closed-dim") && showsPart("開始まであと4分"));
    for (const char* const card : {"union-card-1", "union-card-3"}) {
        taps({card});
        EXPECT_TRUE(showsPart("18:00に始まります"));
        taps({"OK"});
    }
    setTime(23, 50, 2);
    // The board polls about every 30 seconds, so 31 are enough to let one more answer in.
    seconds(31);
    EXPECT_TRUE(hand.shows("ユニオンバトル最終結果"));
    taps({"union-card-2"});
    EXPECT_TRUE(showsPart("本日のユニオンバトルは終了しました"));
    taps({"OK"});
    EXPECT_EQ(std::ranges::count(messages(3), BBSBalloonData::DATA_TYPE_RANKING, &BBSBalloonData::type), 1);

    // Changed in the client alone, which shows that the card decides without asking the server.
    UserStatusData::instance().setUnionCP(29);
    taps({"union-card-2"});
    EXPECT_TRUE(hand.shows("CP制限")) << "comes before the hour";
    taps({"OK"});

    // Hour 24 is the midnight at the end of the day, so the clock moves on into the next one and
    // the points start afresh.
    setTime(24, 0, 40);
    seconds(31);
    EXPECT_TRUE(hand.shows("ユニオンバトル開催中") && hand.shows("closed-dim"));
    EXPECT_LT(pointsOnServer(), 100) << "a new day";
}

TEST_F(Front, OthersMarchAndTheirPointsGrow) {
    arriveAtBoard();
    EXPECT_EQ(battleBoard()->unionInfoPanelList().size(), 4U);
    EXPECT_FALSE(hand.shows("closed-dim"));
    hand.until([&] { return hand.shows("replay"); }, "somebody who marches", 3);
    const std::string before = battleBoard()->unionInfoPanelList()[0]->pointText();
    // Moves the server ten minutes ahead, so that the next poll brings visibly more points.
    world.moveClock(600);
    seconds(31);
    EXPECT_NE(battleBoard()->unionInfoPanelList()[0]->pointText(), before);
    // One request on arrival and one after the 31 seconds.
    EXPECT_EQ(asked(STATUS), 2);

    stage.put({stage::Notice::Kind::Hidden});
    // Five minutes in steps of one second while the game is hidden. No poll may go out in that
    // time, and the interval begins anew when the game is shown: nothing after 29 seconds, the
    // third request after 31.
    hand.frames(300, 1);
    stage.put({stage::Notice::Kind::Shown});
    seconds(29);
    EXPECT_EQ(asked(STATUS), 2);
    seconds(2);
    EXPECT_EQ(asked(STATUS), 3);
}

TEST_F(Front, AnOddAnswerMakesABoardThatWorks) {
    arriveAtBoard();
    Value::List commands{attackOf(7, 7), attackOf(7, 99), attackOf(99, 7),           attackOf(7, 19, 98765),
                         Value(),        "text",          attackOf(12, 7, 22, 1, 3), supportOf(1, 99)};
    // Fills the list up to 500 commands: the 8 odd ones above and 164 times 3. Of the many attacks
    // by union 30 eight are kept, and none of the odd ones at the front of the list is among them.
    for (int i = 0; i < 164; ++i)
        commands.insert(commands.end(), {attackOf(30, 12), supportOf(1, 12), supportOf(2, 7)});
    Value status = statusWith(commands, "<font size='512'>鐘\n");
    const TacticalSituation situation = TacticalSituation::of(status, 3);
    std::vector<std::pair<int, int>> idsAndRanks;
    for (const auto& it : situation.unions) idsAndRanks.emplace_back(it.unionId, it.rank);
    // Unions 12 and 7 share the first rank, and the next one is second, not third.
    EXPECT_THAT(idsAndRanks, ElementsAre(std::pair(12, 1), std::pair(7, 1), std::pair(19, 2), std::pair(30, 3)));
    EXPECT_EQ(std::ranges::count(situation.attacks, 30, &TacticalSituation::Attack::fromUnionId), 8);
    EXPECT_EQ(situation.attacks.size(), 8U);

    // The newest of those that come while it loads.
    TacticalSituationPanel& board = showBoard(Value());
    board.update(TacticalSituation::of(statusWith({}), 3));
    board.update(situation);
    hand.until([&] { return hand.shows("yellEffect_3") && hand.shows("prayerEffect_3"); }, "the effects");
    // The markup in the union's name must appear as plain text instead of changing the font.
    EXPECT_TRUE(showsPart("<font size='512'>鐘"));
    for (const int count : {6, 3, 0}) {
        Value ranking = Value::map(); // a list may come as an object, whose items are gathered only for the asking
        for (int id = 1; id <= count; ++id) ranking.set(std::to_string(id - 1), Value{{"union_id", id * 6}});
        const Value odd{{"data", Value{{"my_union_id", 12}, {"ranking", ranking}}}};
        // The ranking is cut at four unions: 6 give 4, 3 give 3 and 0 give 0. The board keeps its
        // four panels even after the empty one.
        EXPECT_EQ(TacticalSituation::of(odd, 3).unions.size(), std::min<std::size_t>(count, 4));
        board.update(TacticalSituation::of(odd, 3));
    }
    EXPECT_EQ(board.unionInfoPanelList().size(), 4U);
    seconds(25);
    EXPECT_EQ(named("replay").size(), 8U);
}

TEST_F(Front, AReplayRunsItsCourseAndLeavesNothing) {
    arriveAtBoard();
    showBoard(statusWith({attackOf(7, 30), attackOf(30, 12, 23, 0), supportOf(2, 19), supportOf(1, 19)}));
    hand.until([&] { return hand.shows("replay"); }, "the first replay");
    // Looks the figure up anew at each call, as figures come and go while the replay runs. Index 0
    // is the winner and 1 the loser.
    const auto motionOf = [](std::size_t index) {
        return dynamic_cast<SkeletalAnimation*>(named("replay").at(index))->armature()->motion();
    };
    const stage::DisplayObject& winner = *named("replay").front();
    // The winner enters at 70, mirrored by the negative scale, and has walked to 350 by the first
    // blow.
    EXPECT_EQ(std::tuple(winner.x(), winner.y(), winner.scaleX()), std::tuple(70, 220, -0.2));
    // Both supports are for the same union, and their effects play one after the other.
    EXPECT_TRUE(hand.shows("yellEffect_1") && !hand.shows("prayerEffect_1"));
    hand.until([&] { return hand.shows("prayerEffect_1"); }, "the prayer after the yell");
    hand.until([&] { return motionOf(0) == "atk_normal_0_1"; }, "the first blow");
    EXPECT_EQ(std::tuple(winner.x(), winner.y()), std::tuple(350, 220));
    hand.until([&] { return hand.shows("hitEffect"); }, "a spark", 5);
    hand.until([&] { return motionOf(0) == "win_0_1"; }, "the cheer", 32);
    hand.until([&] { return motionOf(1) == "damage"; }, "the loser's end", 6);
    seconds(6);
    EXPECT_EQ(seen<SkeletalAnimation>(*battleBoard()).size(), 0U);
}

TEST_F(Front, LeavingEndsEverything) {
    goHome("otori");
    closeNews();
    // Lets the screen settle for a second, then counts the skeletal animations still running. The
    // count at home is the measure for all later visits.
    const auto moving = [&] { return rest(), seconds(1), stage.skeletalClock().size(); };
    const std::size_t atHome = moving();
    // With the request on its way, with the packs loading, and in the middle of replays.
    for (const int frames : {0, 1, 2, 4, 200}) {
        // Two more minutes of fighting on the server give each visit something new to load and
        // replay.
        world.moveClock(120);
        PageController::addPage("UnionJoinedTopPage");
        hand.until([] { return PageController::isCurrent("UnionJoinedTopPage") && !PageController::isExecuting(); },
                   "");
        hand.frames(frames);
        PageController::displayDefaultPage();
        rest();
        EXPECT_LE(moving(), atHome) << frames;
    }
    const int polls = asked(STATUS);
    // Longer than one polling interval, so a timer left behind by the page would be noticed.
    seconds(35);
    EXPECT_EQ(asked(STATUS), polls);
}

// Counts display objects, running animations and timers after a short stay and after a longer one.
// Equal counts mean that polls and replays leave nothing behind that grows with time.
TEST_F(Front, LongPollingLeavesNoMoreThanShort) {
    arriveAtBoard();
    const auto leftAfter = [&](int minutes) {
        // Then two minutes of a pause, in which the last replays end.
        setTime(13, 0);
        // Marks the fighting as done up to now, so that both rounds begin without a backlog.
        onServer([](sample::Realm& realm, std::int64_t now) { realm.of<sample::Front>(7).fought_to = now; });
        // For two minutes these are 240 steps: 120 in which the server's clock advances second by
        // second, then the jump to 17:52, between two windows, and 120 in which the board calms
        // down.
        for (int second = 0; second < minutes * 60 + 120; ++second) {
            if (second < minutes * 60) world.moveClock(1);
            if (second == minutes * 60) setTime(17, 52);
            hand.frames(1, 1), hand.untilIdle();
        }
        return std::tuple(seen<stage::DisplayObject>(*battleBoard()).size(), stage.skeletalClock().size(),
                          stage.timers().size());
    };
    const auto afterShort = leftAfter(2);
    // Setting SOAK in the environment stretches the second stay from 4 minutes to an hour.
    EXPECT_EQ(leftAfter(std::getenv("SOAK") ? 60 : 4), afterShort);
}

TEST_F(Front, OfflineItAsksOnce) {
    arriveAtBoard();
    setOffline(true);
    for (int second = 0; second < 300; ++second) hand.frames(1, 1), hand.untilIdle();
    // The first request is the one on arrival, the second the one that failed. While that waits
    // for the player no others follow, though 300 seconds would have room for about ten.
    EXPECT_EQ(asked(STATUS), 2);
    setOffline(false);
    // Up to two requests may be asking for a retry; the loop stops as soon as no question is
    // shown.
    for (int question = 0; question < 2 && hand.shows("リトライ"); ++question) taps({"リトライ"});
    EXPECT_TRUE(isOn("UnionJoinedTopPage"));
    seconds(31);
    // The retry makes the third request, and the fourth shows that regular polling is running
    // again.
    EXPECT_GE(asked(STATUS), 4);
}

TEST_F(Front, YellsAndPrayersAreCountedOnce) {
    // 64 CP pay for one yell and one prayer: 64 less 25 leaves 39, less 15 leaves 24. That is one
    // short of another yell, so the last press gets a message instead of a request.
    world.changePlayer("otori", [](sample::Player& player, auto&) { player.status.union_cp = 64; });
    arriveAtBoard();
    const auto isPlaying = [] {
        return !seen<SkeletalAnimation>(MainGpuSprite::instance()->getLayerByPriority(60)).empty();
    };
    // Waits for the line, then for the buttons to take touches while the animation is still
    // playing, then for its end. Without the last step the next line could overlap with this one.
    const auto untilShownAndGone = [&](std::string_view line) {
        hand.until([&] { return showsPart(line); }, line);
        hand.until([&] { return hand.canTap("祈り"); }, "a touch");
        EXPECT_TRUE(isPlaying()) << "touches go through it";
        hand.until([&] { return !isPlaying(); }, "its end");
    };
    const auto pressButton = [&](int type) { hand.tap({type == UnionSupportDialog::YELL ? 467.0 : 670.0, 480}); };
    const double before = battleBoard()->yellCorrection;
    taps({"union-card-1"});
    loseNextAnswer("exec_union_yell");
    pressButton(UnionSupportDialog::YELL);
    // The second press comes while the first is under way and must not send a yell of its own. The
    // two requests counted at the end are the lost one and its retry.
    pressButton(UnionSupportDialog::YELL);
    tap("リトライ");
    untilShownAndGone("十三番鐘の攻撃時の能力が");
    EXPECT_EQ(commandPoints(), 39);
    EXPECT_NEAR(battleBoard()->yellCorrection, before + 0.025, 0.002);
    EXPECT_TRUE(hand.shows("+" + Rules::percentText(battleBoard()->yellCorrection) + "%"));

    pressButton(UnionSupportDialog::PRAYER);
    untilShownAndGone("十三番鐘の防御時の能力が");
    EXPECT_THAT(battleBoard()->supportInfomation(),
                testing::HasSubstr(Rules::percentText(battleBoard()->prayCorrection)));
    EXPECT_EQ(commandPoints(), 24);
    EXPECT_EQ(playerOnServer().status.union_cp, 24);

    pressButton(UnionSupportDialog::YELL);
    taps({"OK"});
    EXPECT_TRUE(isOn("UnionJoinedTopPage"));
    EXPECT_EQ(asked("exec_union_yell"), 2);
}

TEST_F(Front, ANewMemberWaitsAMinute) {
    // Joins at the server's present time, so the minute of waiting starts just before the arrival.
    onServer([](sample::Realm& realm, std::int64_t now) { join(realm, 2, 1, now); });
    arriveAtBoard("kayoi");
    chooseAttack();
    taps({"進軍する"});
    EXPECT_TRUE(showsPart("加入してから1分"));
    taps({"OK"});
    EXPECT_EQ(commandPoints(), 300);
    // The dialog is still open, so the same button works once the 60 seconds have passed, and only
    // this try costs 30 CP.
    world.moveClock(60);
    tap("進軍する");
    hand.until([] { return PageController::isCurrent("BattlePage"); }, "the battle");
    EXPECT_EQ(commandPoints(), 270);
}

TEST_F(Front, AFounderIsMatchedWithTheFirstMember) {
    onServer([](sample::Realm& realm, std::int64_t now) {
        realm.unions.put(1001, {.union_id = 1001, .rate = 1000, .master_id = 4, .name = "ためこみ隊"});
        join(realm, 4, 1001, now);
        realm.of<sample::Board>(1001).recruited_at = now;
    });
    arrive("tamekomi");
    waitFor("本日は対戦相手がマッチングされていません");
    // The second member makes a match possible, but the page without opponents doesn't poll: after
    // 35 seconds there is still one request. The player has to leave and come back to see the
    // board.
    onServer([](sample::Realm& realm, std::int64_t now) { join(realm, 107, 1001, now); });
    seconds(35);
    EXPECT_EQ(asked(STATUS), 1);
    taps({"footerCommon_icon_home", "footerCommon_icon_union"});
    untilBoard();
}

TEST_F(RandomPlayer, AtTheFront) {
    // One in the morning of the following day, within the window that opens at midnight, so the
    // random player finds the cards open.
    world.setClock(sample::startOfDay(world.with([](auto& game) { return game.now(); })) + sample::DAY + 3600);
    play({.account = "otori",
          .visit = [] { PageController::addPage("UnionJoinedTopPage"); },
          .ways = {"union-card-1 CommonButtonS", "union-card-2 accompany- 選択 選択 進軍する",
                   "union-card-3 accompany- 選択 選択 next-deck 進軍する"},
          .minutes = 1});
}

} // namespace
