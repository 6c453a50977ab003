// The union battle when the server objects, answers at an awkward moment, or configures something odd.
#include "client/filesystem/LocalFileController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/units/UnitIcon.h"
#include "client/utils/ItemType.h"
#include "tests/journeys/unionBattle/Front.h"

using testing::ElementsAre;

namespace {

// What the shared tests need to know of a deed that costs CP: where it is sent, what it takes from
// the player and where its button lies.
struct Action {
    const char* endpoint;
    int cost;
    stage::Point button;
};
const Action START{"start_union_attack", 30, {930, 500}}, YELL{"exec_union_yell", 25, {467, 480}},
    PRAYER{"exec_union_pray", 15, {670, 480}};

// Runs the same mishaps for the attack, the yell and the prayer. openDialog() and expectDoneOnce()
// hide the differences: an attack succeeds by reaching the battle page, a support by showing its
// animation's text.
class Actions : public Front, public testing::WithParamInterface<Action> {
protected:
    const Action& action = GetParam();
    // The attack is recognised by its price alone, so no other action may cost the same.
    const bool isAttack = action.cost == START.cost;

    void openDialog() {
        isAttack ? chooseAttack() : taps({"union-card-1"});
        rest();
    }
    void press(const sample::Trouble& trouble) {
        world.next(action.endpoint, trouble);
        hand.tap(action.button);
        hand.frames(1);
        // The second tap follows one frame later, while the first request is under way, and must
        // not send another.
        hand.tap(action.button); // as impatient players do
    }
    void expectDoneOnce() {
        hand.until([&] { return isAttack ? PageController::isCurrent("BattlePage") : showsPart("アップ"); }, "success");
        EXPECT_EQ(commandPoints(), 300 - action.cost);
        // The server's balance is compared too, since a double charge could otherwise hide until
        // the next answer.
        EXPECT_EQ(playerOnServer().status.union_cp, 300 - action.cost);
    }
    void comeBackFromTheTitle() {
        goHome();
        closeNews();
        taps({"footerCommon_icon_union"});
        untilBoard();
        openDialog();
    }
};
// The endpoint becomes part of the test's name, so it must be unique and consist of letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(Front, Actions, testing::Values(START, YELL, PRAYER),
                         [](const auto& it) { return it.param.endpoint; });

// Four requests fail in different ways, and the retry after the last one succeeds, which makes
// five. Just that one is paid for, so the balance drops once.
TEST_P(Actions, CostNothingUntilTheyAreDone) {
    arriveAtBoard();
    openDialog();
    press({.status = 500, .error_no = 7003, .message = "まだです。"});
    taps({"OK"});

    press({.status = 503});
    waitFor("通信エラー");
    // The failure has left the page of the dialog in place until the player chooses the way to the
    // title.
    EXPECT_EQ(PageController::getStack().size(), 2U);
    tap("タイトルへ");
    comeBackFromTheTitle();

    press({.status = 600});
    waitFor("アプリをアップデートしてください");
    killAndStartAgain(); // its one button would open the store in a browser
    comeBackFromTheTitle();

    press({.status = 408});
    tap("リトライ");
    expectDoneOnce();
    EXPECT_EQ(asked(action.endpoint), 5);
}

TEST_P(Actions, GoOnAfterAnUpdateOfTheData) {
    arriveAtBoard();
    openDialog();
    world.renewContents();
    // Queued before the trouble that press() adds, so the request meets 601, then 602, and
    // succeeds at the third attempt at the earliest.
    world.next(action.endpoint, {.status = 601});
    press({.status = 602});
    expectDoneOnce();
    EXPECT_GE(asked(action.endpoint), 3);
}

TEST_F(Front, AYellsAnswerMayComeWhileItsDialogIsBuiltAnew) {
    arriveAtBoard();
    taps({"union-card-1"});
    loseNextAnswer(YELL.endpoint);
    hand.tap(YELL.button);
    waitFor("リトライ");
    const std::string sound = "sound/se/commandSE_2.mp3";
    // Without the local copy the sound must be fetched again, and the delay below stretches this.
    // The yell's answer can so arrive before the dialog is ready.
    LocalFileController::deleteContent(sound);
    world.next(sound, {.delay = 300});
    tap("リトライ");
    hand.frames(20);
    hand.until([] { return showsPart("アップ"); }, "the animation");
    EXPECT_EQ(commandPoints(), 275);
}

TEST_F(Front, ARefusedPollIsToldOnce) {
    arriveAtBoard();
    // Unlike next(), fail() holds for all requests to this endpoint until it is called with an
    // empty trouble, as happens further down.
    world.fail("get_union_battle_status", sample::Trouble{.status = 500, .message = "だめです。"});
    // A weak pointer recognises the dialog counted last without keeping it alive, so a new dialog
    // can't be mistaken for it.
    std::weak_ptr<DialogBase> last;
    int dialogs = 0;
    for (int second = 0; second < 200; ++second) {
        hand.frames(1, 1), hand.untilIdle();
        const auto& dialog = DialogController::currentDialog();
        if (!dialog || dialog == last.lock()) continue;
        last = dialog;
        ++dialogs;
    }
    EXPECT_EQ(dialogs, 1);
    world.fail("get_union_battle_status", {});
    tap("タイトルへ");
    goHome();
    closeNews();
    taps({"footerCommon_icon_union"});
    untilBoard();
}

// The badge needs both an open window and a membership. The last step leaves the union at 18:00,
// when a member would see it lit.
TEST_F(Front, TheFootersBadgeTellsOfAnOpenWindow) {
    const auto isLitAtHome = [&] {
        taps({"footerCommon_icon_home"});
        return Footer::instance().unionButton().badgeVisible();
    };
    arriveAtBoard();
    EXPECT_TRUE(isLitAtHome());
    setTime(17, 55);
    taps({"footerCommon_icon_union"});
    EXPECT_FALSE(isLitAtHome());
    setTime(18, 0);
    onServer([](sample::Realm& realm, std::int64_t now) { leave(realm, 3, now); });
    taps({"footerCommon_icon_union"});
    EXPECT_FALSE(isLitAtHome()) << "only for members";
}

TEST_F(Front, TheScheduleGreysWhatIsOverAndShowsTheRewardsItCan) {
    const auto offer = [](int type, int id) { return Value{{"item_type", type}, {"item_id", id}, {"rate", 50}}; };
    const Value gold = offer(ItemType::GOLD, 0), unit = offer(ItemType::UNIT, 129);
    // Mixes repeated units with ids such as 9999 and 98765; the dialog must open all the same and
    // show two unit icons.
    world.configure("union_charisma_item",
                    {{"no_1", Value::list({unit, gold})},
                     {"no_2", Value::list({unit, unit, unit})},
                     {"no_3", Value::list({offer(ItemType::EVOLUTION_ITEM, 9999), offer(ItemType::MEDAL, 1)})},
                     {"no_4", Value::list({offer(ItemType::UNIT, 98765), unit})}});
    arriveAtBoard();
    // Waits for the next poll after the change of time, then gathers the lines drawn in dark grey,
    // which are the windows already over.
    const auto greyAt = [&](int hours, int minutes) {
        setTime(hours, minutes);
        seconds(31);
        taps({"開催時間"});
        std::vector<std::string> grey;
        for (const auto* const text : seen<stage::TextField>(*DialogController::currentDialog()))
            if (text->color() == Color::DARK_GRAY) grey.push_back(text->text());
        std::vector<double> unitPlaces;
        for (const UnitIcon* const icon : seen<UnitIcon>(*DialogController::currentDialog()))
            unitPlaces.push_back(icon->x());
        EXPECT_THAT(unitPlaces, ElementsAre(472, 420)) << "the lower id stands left";
        back();
        return grey;
    };
    // The third window runs until 17:50, so at 17:49 two are over. At 23:51 all four are, and one
    // minute past midnight the new day has none.
    EXPECT_THAT(greyAt(17, 49), ElementsAre("00:00～05:50", "06:00～11:50"));
    EXPECT_EQ(greyAt(23, 51).size(), 4U);
    EXPECT_THAT(greyAt(24, 1), ElementsAre());
}

TEST_F(Front, ANewcomerHearsBothScenesAndThenFights) {
    start();
    become("kayoi");
    // Resets the client's mark for the first scene, so that this account is treated as one that
    // has not seen it.
    TUserTutorialModel::update({}, {{"unionTutorialFirstCompleted", 0}});
    goHome();
    closeNews();
    listen();
    tap("unionTutorialButton");
    listen();
    search("鈴");
    taps({"加入する", "はい"});
    tap("OK");
    // The board comes alive under the dim, and takes no touch before the scene is over.
    EXPECT_EQ(listen([&](int row) { EXPECT_TRUE(row < 2 || battleBoard()); }), 11);
    untilBoard();
    EXPECT_TRUE(isOn("UnionJoinedTopPage"));
    // A member who has just joined may not attack during the first minute.
    world.moveClock(60);
    chooseAttack();
    tap("進軍する");
    hand.until([&] { return hand.shows("command 0"); }, "the first command");
    hand.tap("autoBattleButton");
    hand.until([&] { return hand.shows("result-board"); }, "the result", 600);
    // Closes dialogs and taps through the result until the board is back, at most 20 times, so
    // that a stuck screen fails in untilBoard() below.
    for (int taps = 0; taps < 20 && !battleBoard(); ++taps) {
        DialogController::currentDialog() ? goBack() : hand.tap({568, 330});
        rest();
    }
    untilBoard();
    EXPECT_TRUE(seen<ScenarioPlayer>().empty());
    expectSameAsServer();
}

} // namespace
