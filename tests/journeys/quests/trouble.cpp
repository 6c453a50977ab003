// Whatever happens to the line or the process, a quest costs once and pays once.
#include "tests/journeys/quests/Road.h"

namespace {

using sample::Player;

// Disturbs Road's way through a quest with lost answers, kills, refusals and hasty taps, then
// compares the client with the server. The number of starts, the experience and the orbs show
// whether anything was charged or paid twice.
class Trouble : public Road {
protected:
    // The second tap only tries, because the first may already have taken the button away. With 0
    // frames between them both fall before the next frame.
    void tapTwice(std::string_view name, int framesBetween) {
        tap(name);
        hand.frames(framesBetween);
        tryToTap(name);
    }
    // Ends with a yes to the title's offer to go on with the stored quest, so it needs one that
    // was begun and not finished.
    void resume() {
        killAndStartAgain();
        tap("画面をタッチしてください");
        tap("はい");
    }
    // Bought and given orbs together, since a continue may take either kind.
    [[nodiscard]] int orbsOnServer() { return playerOnServer().status.orb + playerOnServer().status.gift_orb; }
};

TEST_F(Trouble, EveryAnswerIsLostOnce) {
    // One bought orb and twelve given ones make thirteen. The two continues below take the bought
    // one and then a given one, which leaves the eleven expected at the end.
    world.changePlayer("kayoi", [](Player& player, auto&) { player.status.orb = 1; });
    arrive("kayoi");
    const Player before = playerOnServer();
    // Has to come before the step that sends the request, and it holds for one answer only. The
    // retry that follows is answered.
    loseNextAnswer("get_accompany_list");
    openQuest(1, 11);
    tap("リトライ");
    loseNextAnswer("start_quest");
    chooseHelper(false);
    tap("next-deck");
    tap("進軍する");
    tap("リトライ");
    fight(false);
    // The start reached the server twice but is counted once, and its stamina of 3 is taken once.
    EXPECT_EQ(startsOnServer(), before.accompanied.size() + 1);
    EXPECT_EQ(playerOnServer().status.stamina, before.status.stamina - 3);
    EXPECT_FALSE(battles::onScreen()->battle.quest->position2UnitData);

    for (const int giftOrbs : {12, 11}) { // the bought orb goes first
        untilShown("コンティニュー？");
        loseNextAnswer("retry_quest");
        tap("はい");
        tap("リトライ");
        // The party's first unit has to be alive again before the orbs are compared, because the
        // dialog's retry is answered later than the tap.
        hand.until([] { return battles::onScreen()->battle.quest->position1UnitData->hitPoint > 0; }, "the revival");
        EXPECT_EQ(UserStatusData::instance().orb(), 0);
        EXPECT_EQ(UserStatusData::instance().giftOrb(), giftOrbs);
        // The old question must be gone, or the next round would take it for a new one.
        hand.until([&] { return !hand.shows("コンティニュー？"); }, "the question's end");
        // After the first continue the party is to lose again, and after the second it is to win,
        // which leads to the clear.
        arm(giftOrbs == 11);
    }
    loseNextAnswer("clear_quest");
    untilShown("リトライ");
    tap("リトライ");
    tap("result-board");
    tap("result-board");
    loseNextAnswer("create_friend_apply");
    tap("申請する");
    tap("リトライ");
    tap("OK");
    leaveResults();
    EXPECT_EQ(playerOnServer().status.exp, before.status.exp + 120);
    EXPECT_EQ(orbsOnServer(), 11);
    expectSameAsServer();
}

// The question whether to retry builds the dialog beneath it anew, and that one has never been tapped.
TEST_F(Trouble, ImpatienceAfterARetryStartsOneQuest) {
    arrive("kayoi");
    for (const bool byBackKey : {false, true}) {
        SCOPED_TRACE(byBackKey);
        const Player before = playerOnServer();
        // Presses on at every look until the game has gone on. The condition is checked first, so
        // that no press falls on the next screen.
        const auto retryAndFidget = [&](std::string_view button, const std::function<bool()>& hasGoneOn) {
            tap("リトライ");
            hand.until(
                [&] {
                    if (hasGoneOn()) return true;
                    // The cast gives both branches the same type, as a conditional cannot mix a
                    // void call with one that returns a value.
                    byBackKey ? goBack() : (void)tryToTap(button);
                    return false;
                },
                button);
        };
        loseNextAnswer("get_accompany_list");
        openQuest(1, 11);
        retryAndFidget("quest-11", [&] { return hand.shows("助っ人選択"); });
        loseNextAnswer("start_quest");
        march();
        retryAndFidget("進軍する", [] { return PageController::isCurrent("BattlePage"); });
        win();
        // The back key on sixty frames in a row, while the win is being settled, must not raise
        // the question whether to give up.
        for (int frame = 0; frame < 60; ++frame) goBack(), hand.frames(1);
        EXPECT_FALSE(DialogController::currentDialog()) << "a won quest cannot be given up";
        leaveResults();
        EXPECT_EQ(startsOnServer(), before.accompanied.size() + 1);
        expectSameAsServer();
    }
}

TEST_F(Trouble, TheGameIsKilledAfterTheStartAContinueAndTheClear) {
    arrive("kayoi");
    const Player before = playerOnServer();
    openQuest(1, 11);
    march();
    // Lets the start be answered first, so that the game is killed with a quest it knows about.
    hand.untilIdle();
    resume();

    fight(false);
    untilShown("コンティニュー？");
    // The server has taken the orb but the game dies without hearing of it. Saying yes again after
    // the return must not take another, so the total falls by only one.
    loseNextAnswer("retry_quest");
    tap("はい");
    waitFor("リトライ");
    resume();
    fight(false);
    untilShown("コンティニュー？");
    tap("はい");
    hand.until([] { return battles::onScreen()->battle.retryCount == 1; }, "the continue");
    hand.until([&] { return !hand.shows("コンティニュー？"); }, "the question's end");
    arm(true);

    loseNextAnswer("clear_quest");
    untilShown("リトライ");
    // Taken when the clear is on the server but its answer is lost. The win repeated after the
    // restart may not add gold to this.
    const Player paid = playerOnServer();
    resume();
    win();
    tap("result-board");
    waitFor("120");
    // A resumed quest ends on the home page, because the map it was started from is gone.
    leaveResults("MyPage");
    EXPECT_EQ(startsOnServer(), before.accompanied.size() + 1);
    EXPECT_EQ(orbsOnServer(), before.status.orb + before.status.gift_orb - 1);
    EXPECT_EQ(playerOnServer().status.exp, before.status.exp + 120);
    EXPECT_EQ(playerOnServer().status.gold, paid.status.gold);
    expectSameAsServer();
}

TEST_F(Trouble, UnitsAndItemsOfALostClearComeOnceAfterTheWayToTheTitle) {
    // With everything dropping, the clear brings units, so a second payment would show in their
    // number.
    world.fix("drop", 0);
    arrive("kayoi");
    openQuest(1, 11);
    march();
    fight(true);
    loseNextAnswer("clear_quest");
    untilShown("リトライ");
    const Player paid = playerOnServer();
    // Goes back to the title within the running game, unlike the kill in the test before, and
    // takes up the quest from there.
    tap("タイトルへ");
    tap("画面をタッチしてください");
    tap("はい");
    win();
    EXPECT_EQ(playerOnServer().units.size(), paid.units.size());
    expectSameAsServer(); // before the home page fetches everything anew
}

// The device keeps a cleared mark for good, so the server must not take such a win for nothing.
TEST_F(Trouble, AQuestWhoseGiveUpWasLostIsResumedAndItsWinCounts) {
    // Quest 11 is made uncleared, so that its single entry at the end can only come from this win.
    world.changePlayer("kayoi", [](Player& player, auto&) { std::erase(player.quests, 11); });
    arrive("kayoi");
    const Player before = playerOnServer();
    openQuest(1, 11);
    march();
    fight(false);
    untilShown("コンティニュー？");
    loseNextAnswer("giveup_quest");
    // Refusing to continue leads to a second question, and the yes there sends the give-up whose
    // answer is lost.
    tap("いいえ");
    tap("はい");
    tap("タイトルへ");
    tap("画面をタッチしてください");
    tap("はい");
    fight(false);
    untilShown("コンティニュー？");
    tap("はい");
    hand.until([] { return battles::onScreen()->battle.retryCount == 1; }, "the continue");
    // The continue comes after a give-up the server may already have carried out, so both sides
    // are compared at once and not only at the end.
    EXPECT_EQ(orbsOnServer(), UserStatusData::instance().orb() + UserStatusData::instance().giftOrb());
    hand.until([&] { return !hand.shows("コンティニュー？"); }, "the question's end");
    arm(true);
    untilShown("クリアボーナス");
    leaveResults("MyPage");
    EXPECT_EQ(std::ranges::count(playerOnServer().quests, 11), 1);
    EXPECT_EQ(playerOnServer().status.exp, before.status.exp + 120);
    expectSameAsServer();
}

TEST_F(Trouble, ARefusedStartTellsWhyAndCostsNothing) {
    arrive("kayoi");
    const int before = stamina();
    // After 1809 and 1014 the only way on is the title. The other errors are closed with OK and
    // leave the player where a new try can begin.
    for (const int error : {1802, 1810, 1811, 1813, 1809, 1014}) {
        SCOPED_TRACE(error);
        world.next("start_quest", {.status = 500, .error_no = error, .message = "出発できません。"});
        openQuest(1, 11);
        march();
        waitFor("出発できません。");
        if (error == 1809 || error == 1014) {
            tap("タイトルへ");
            goHome();
            rest();
            // This dialog may or may not be there on the home page, so the tap is allowed to miss.
            tryToTap("閉じる");
        } else {
            tap("OK");
            rest();
            EXPECT_FALSE(DialogController::currentDialog());
        }
        EXPECT_EQ(stamina(), before);
        EXPECT_FALSE(TUserQuestResumeDataModel::load());
    }

    openQuest(1, 11);
    chooseHelper();
    // A whole day passes on both clocks between the choice of helper and the march. This start is
    // refused too and ends on the title page, without any stamina being taken.
    world.moveClock(sample::DAY);
    DateUtil::advanceTime(sample::DAY);
    tap("進軍する");
    tap("OK");
    untilPage("TitlePage");
    EXPECT_EQ(playerOnServer().status.stamina, before);
}

TEST_F(Trouble, TooLittleStaminaIsFoundAtBothChecks) {
    // Too little for quest 12, which is stopped at its entry, and exactly enough for quest 11,
    // which costs 3.
    world.changePlayer("kayoi", [](Player& player, auto&) { player.status.stamina = 3; });
    arrive("kayoi");
    const std::size_t starts = startsOnServer();
    openQuest(1, 12);
    tap("キャンセル");
    openQuest(1, 11); // exactly enough
    chooseHelper();
    tap("next-deck");
    hand.frames(1);
    // Lowered after the first check has passed, so only the check at the march can find it. No
    // start may reach the server.
    UserStatusData::instance().setStamina(2);
    hand.tap("進軍する");
    tap("キャンセル");
    rest();
    EXPECT_FALSE(DialogController::currentDialog());
    EXPECT_EQ(startsOnServer(), starts);
    // The map must still take taps after both refusals.
    tap("area-1");
}

TEST_F(Trouble, AStartThatCannotBeFoughtIsAnErrorAndIsNotStored) {
    arrive("kayoi");
    openQuest(1, 11);
    chooseHelper();
    waitFor("進軍する");
    rest();
    TUserUnitModel::delAll(); // before the tap: the answer may come within it
    tap("進軍する");
    tap("タイトルへ");
    // If it were stored, each new start of the game would offer a quest that cannot be fought.
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    rest();
    // The errors reported on this way are expected and must not count against the test.
    forgetErrors();
}

TEST_F(Trouble, ARefusedFriendRequestLeadsHome) {
    arrive("kayoi");
    openQuest(1, 11);
    march(false);
    win();
    tap("result-board");
    tap("result-board");
    world.next("create_friend_apply", {.status = 500, .error_no = 3204, .message = "いっぱいです。"});
    tap("申請する");
    tap("OK");
    untilPage("MyPage");
    rest();
    // The results have to leave the tree as well, not merely be covered by the home page.
    EXPECT_EQ(hand.tree().find("BattleResult"), std::string::npos);
    expectSameAsServer();
}

TEST_F(Trouble, TwoQuickTapsCountAsOne) {
    arrive("kayoi");
    for (const int frames : {0, 2}) {
        const Player before = playerOnServer();
        // The second round begins on the map, where the first one's results ended, so the home
        // page's icon is not there.
        if (frames == 0) tapTwice("myPage_icon_quest", frames);
        tapTwice("area-1", frames);
        tapTwice("quest-11", frames);
        tapTwice(findHelper(false), frames);
        // Walks back down through what the double taps opened. Had one of them opened its dialog
        // twice, a single step back would not reveal the name below.
        for (const char* const below : {"助っ人選択", "quest-11", "area-1"}) { // each was stacked once
            rest();
            goBack();
            rest();
            EXPECT_TRUE(hand.shows(below)) << below;
        }
        EXPECT_FALSE(DialogController::currentDialog());
        openQuest(1, 11);
        chooseHelper(false);
        tapTwice("進軍する", frames);
        win();
        tapTwice("result-board", frames);
        waitFor("戦利品");
        tapTwice("result-board", frames);
        tapTwice("申請する", frames);
        tapTwice("OK", frames);
        leaveResults();
        EXPECT_EQ(startsOnServer(), before.accompanied.size() + 1);
        EXPECT_EQ(playerOnServer().applies.size(), before.applies.size() + 1);
    }
    expectSameAsServer();
}

} // namespace
