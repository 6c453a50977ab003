// Union attacks from the board to the board, against the sample server.
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/database/model/player.h"
#include "client/server/api/union/unionBattle.h"
#include "client/utils/ItemType.h"
#include "tests/journeys/unionBattle/Front.h"
#include "tests/support/battleScreen.h"

using namespace battles;

namespace {

// Drives a union attack from the board through the battle and back. A test picks its target and
// presses on, then calls fight(), waits with untilShown() for what the fight brings, and leaves
// through closeResult() to the board or, after resume(), to the home page. Points and merit are
// read before the attack starts, so that the checks at the end see differences rather than fixed
// totals.
class Attack : public Front {
protected:
    void SetUp() override {
        Front::SetUp();
        world.changePlayer("otori", [](sample::Player& player, auto&) { player.status.max_unit = 500; });
    }
    void fight() {
        hand.until(isAt<InitialAction>, "the opening");
        hand.tap("autoBattleButton");
    }
    // The limit of 600 replaces the shorter default because a whole automatic fight may run before
    // the text comes up.
    void untilShown(std::string_view text) {
        hand.until([&] { return hand.shows(text); }, text, 600);
    }
    void closeResult() {
        untilShown("result-board");
        // A dialog on top is closed with goBack(), otherwise the result itself is tapped, until
        // onScreen() yields nothing because the battle is gone. The cap of 20 keeps a stuck screen
        // from looping for ever; the caller's next wait then fails instead.
        for (int taps = 0; taps < 20 && onScreen(); ++taps) {
            DialogController::currentDialog() ? goBack() : hand.tap({568, 330});
            rest();
        }
    }
    void resume() {
        killAndStartAgain();
        tap("画面をタッチしてください");
        tap("はい");
    }
    void untilHome() {
        hand.until([] { return PageController::isCurrent("MyPage"); }, "the home page", 600);
        rest();
    }
    [[nodiscard]] std::ptrdiff_t reports(int type) {
        return world.with([&](auto& game) {
            // Counted in the server's own board of union 7, so a report sent twice shows up even
            // if the client displays it once. The word template is needed because game has a
            // deduced type.
            return std::ranges::count_if(game.realm.template of<sample::Board>(7).chats,
                                         [&](const sample::Chat& it) { return it.user_id == 3 && it.type == type; });
        });
    }
    // Adds both balances, so a test need not know from which of them a continue is paid or into
    // which a reward goes.
    [[nodiscard]] static int orbs() { return UserStatusData::instance().orb() + UserStatusData::instance().giftOrb(); }
};

// The server carries out the start and the win, but both answers get lost and the client must ask
// again. The repeated requests may neither charge nor pay twice: 300 CP less 30 leaves 270, merit
// grows by 300 once, and there is one report.
TEST_F(Attack, IsWonThoughAnswersAreLost) {
    const auto offer = [](int type, int id) { return Value{{"item_type", type}, {"item_id", id}, {"rate", 50}}; };
    world.configure("union_charisma_item",
                    {{"no_3", Value::list({offer(ItemType::ORB, 3), offer(ItemType::EVOLUTION_ITEM, 3)})}});
    // Fixes the draw among the two offers of equal rate; otherwise the single orb expected at the
    // end would depend on chance.
    world.fixNext("union box", {0, 1});
    arriveAtBoard();
    const int meritBefore = merit(), pointsBefore = pointsOnServer(), orbsBefore = orbs();
    chooseAttack(4);
    for (int taps = 0; taps < 3; ++taps) tap("選択");
    EXPECT_TRUE(hand.shows("消費CP：30"));
    loseNextAnswer("start_union_attack");
    tap("進軍する");
    tap("リトライ");
    loseNextAnswer("clear_union_attack");
    fight();
    // The reference points into the running battle, so everything that uses it comes before
    // closeResult() takes the battle away.
    const QuestData& quest = *onScreen()->battle.quest;
    EXPECT_EQ(quest.unionBattleBGMasterData->mst_union_battle_bg_id, 3);
    EXPECT_EQ(quest.battleDifficulty, QuestData::BATTLE_DIFFICULTY_NORMAL);
    EXPECT_TRUE(quest.friendUnitData && !quest.friendUnitData->isFriendUnit && quest.friendApplyData);
    EXPECT_GT(quest.yellCorrection, 0);
    EXPECT_EQ(commandPoints(), 270);
    untilShown("リトライ");
    tap("リトライ");
    closeResult();
    untilBoard();

    EXPECT_EQ(merit(), meritBefore + 300);
    // At least, not exactly, since the points of a union also grow while others march.
    EXPECT_GE(pointsOnServer(), pointsBefore + 300);
    EXPECT_EQ(orbs(), orbsBefore + 1);
    EXPECT_EQ(reports(sample::Chat::ATTACK_WON), 1);
    EXPECT_EQ(PageController::getStack().size(), 1U);
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    expectSameAsServer();
}

TEST_F(Attack, IsLostContinuedAndGivenUp) {
    arriveAtBoard();
    const int meritBefore = merit(), orbsBefore = orbs();
    chooseAttack();
    taps({"選択", "選択"});
    // While the pages still slide to the deck in which the leader stands alone.
    hand.tap("next-deck");
    // Two frames are too few for the slide to end, so the next tap lands in the middle of it.
    hand.frames(2);
    hand.tap("進軍する");
    hand.tap({860, 500});
    fight();
    // An empty second place proves that the deck being slid to went into battle, not the one shown
    // before.
    EXPECT_FALSE(onScreen()->battle.quest->position2UnitData);
    EXPECT_EQ(asked("start_union_attack"), 1);
    untilShown("コンティニュー？");
    loseNextAnswer("retry_union_attack");
    tap("はい");
    tap("リトライ");
    hand.until(isAt<InBattleAction>, "the fight");
    // Without this wait the question that is just closing could pass for the second one below.
    hand.until([] { return !DialogController::isExecuting(); }, "the dialog's end");
    untilShown("コンティニュー？");
    tap("いいえ");
    tap("はい");
    untilBoard();
    // The continue was asked for twice because its first answer was lost, yet it costs one orb.
    EXPECT_EQ(orbs(), orbsBefore - 1);
    EXPECT_EQ(merit(), meritBefore);
    EXPECT_EQ(reports(sample::Chat::ATTACK_LOST), 1);
    expectSameAsServer();
}

TEST_F(Attack, IsResumedAfterAKillAndPaysOnce) {
    arriveAtBoard();
    const int meritBefore = merit();
    chooseAttack();
    tap("進軍する");
    hand.until(isAt<InBattleAction>, "the fight");
    resume();
    loseNextAnswer("clear_union_attack");
    fight();
    untilShown("リトライ");
    // A copy of what the server holds once the win is booked, though the client never heard of it.
    // The second win after the restart is measured against this copy: same items, same number of
    // units.
    const sample::Player paid = playerOnServer();

    resume();
    fight();
    closeResult();
    // A resumed battle was entered from the title, so it ends on the home page instead of the
    // board.
    untilHome();
    EXPECT_EQ(merit(), meritBefore + 300);
    EXPECT_EQ(sample::toValue(playerOnServer().items), sample::toValue(paid.items));
    EXPECT_EQ(playerOnServer().units.size(), paid.units.size());
    EXPECT_EQ(commandPoints(), 270);
    expectSameAsServer();
}

// The client hasn't heard that its surrender arrived, so it keeps the saved battle and offers it
// again. The server must still accept the win that follows and pay its 300 merit.
TEST_F(Attack, WhoseGiveUpWasLostIsResumedAndItsWinCounts) {
    arriveAtBoard();
    const int meritBefore = merit();
    chooseAttack();
    tap("進軍する");
    hand.until(isAt<InBattleAction>, "the fight");
    loseNextAnswer("giveup_union_attack");
    onScreen()->manager->giveUpQuest();
    untilShown("リトライ");

    resume();
    fight();
    closeResult();
    untilHome();
    EXPECT_EQ(merit(), meritBefore + 300);
    expectSameAsServer();
}

// Their question waits for the start's answer, or for the change of pages.
TEST_F(Attack, GoesOnAfterPollsThatFailAsItBegins) {
    arriveAtBoard();
    chooseAttack();
    rest();
    // The delay holds the start's answer back long enough for the chat poll to fail in the
    // meantime.
    world.next("start_union_attack", {.delay = 500});
    loseNextAnswer("get_union_chat");
    hand.tap("進軍する");
    poller().activate();
    while (!PageController::isExecuting() && !hand.shows("リトライ")) hand.frames(1, 0); // the page stays
    loseNextAnswer("get_union_battle_status");
    ASSERT_TRUE(send<GetUnionBattleStatusAPI>());
    hand.untilIdle();
    waitFor("リトライ");
    tap("リトライ");
    hand.until([&] { return isAt<InBattleAction>() && !hand.shows("リトライ"); }, "the fight");
}

TEST_F(Attack, IsNotOfferedAfterItsLimit) {
    arriveAtBoard();
    chooseAttack();
    tap("進軍する");
    hand.until(isAt<InitialAction>, "the opening");
    setTime(18, 0, 5);
    killAndStartAgain();
    goHome();
    // The start reached the home page with no question in between, and the saved battle was
    // dropped as well.
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
}

TEST_F(Attack, NeedsALeaderButNobodyToAccompany) {
    onServer([](sample::Realm& realm, std::int64_t) {
        // With no unit dispatched by the members of the union there is nobody to accompany the
        // attacker, which is why friendUnitData stays empty below.
        for (const int id : membersOf(realm, 7))
            realm.players.change(id).defense_1 = realm.players.change(id).defense_2 = 0;
    });
    arriveAtBoard();
    TUserDeckModelData deck = TUserDeckModel::findone({{"primary_flg", 1}}).value();
    // exchange empties the leader's place and keeps the old id for putting it back. Only the
    // client's record changes, so the refusal comes from the client's own check.
    const int leader = std::exchange(deck.position_1, 0);
    TUserDeckModel::replace(deck);
    taps({"union-card-2", "進軍する"});
    EXPECT_TRUE(showsPart("リーダーがいない"));
    deck.position_1 = leader;
    TUserDeckModel::replace(deck);
    taps({"OK"});
    tap("進軍する");
    hand.until(isAt<InitialAction>, "the opening");
    EXPECT_FALSE(onScreen()->battle.quest->friendUnitData);
    // The attempt without a leader sent no request; the one counted here is the second try.
    EXPECT_EQ(asked("start_union_attack"), 1);
}

TEST_F(Attack, OtherFailuresLeadOut) {
    arriveAtBoard();
    chooseAttack();
    refuseNext("start_union_attack");
    taps({"進軍する", "タイトルへ"});
    goHome();
    EXPECT_EQ(commandPoints(), 300);
}

} // namespace
