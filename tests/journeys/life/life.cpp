// One life, from an empty device to the unions and on to a second device. Everything is done by touch and earned in
// play; only the world's clock and chance are arranged, and the repeated quests are left to a regular.
#include "app/Newcomer.h"
#include "client/database/model/player.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/deck/UserDeckPanel.h"
#include "client/ui/page/union/bbs/BBSTabDataPeriodicGetter.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/units/UnitAcquisitionEffectBase.h"
#include "client/utils/DateUtil.h"
#include "sample/server/unionRules.h"
#include "tests/support/Regular.h"
#include "tests/support/Steps.h"
#include "tests/support/battleScreen.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace {

constexpr const char *TITLE = "画面をタッチしてください", *NAME = "すずか", *POST = "はじめまして！";
constexpr const char *MAIL = "suzuka@kane.example", *PASSWORD = "Rinrin77";
constexpr const char *HOME = "footerCommon_icon_home", *UNITS = "footerCommon_icon_unit";
constexpr const char* UNION = "footerCommon_icon_union";
constexpr const char* STRANGER = "accompany-172"; // 渡り鳥
constexpr int DRAWN = 25, FIRST_QUEST = 11, UNION_QUEST = 34, FESTIVAL_QUEST = 81;
constexpr int YELL_COST = 25, ATTACK_COST = 30;

// All chapters share one world, one account and one device, so each builds on what the earlier
// ones have earned or spent.
class Life : public Steps {
protected:
    Life() : Steps(0, true) {}

    // The chapters, in their order.
    void signUp();
    void playTheTutorial();
    void takeMissionsAndPresents();
    void draw();
    void arrangeTheDeck();
    void questWithAStranger();
    void ringTheFirstBellWithTheNewFriend();
    void strengthen();
    void sell();
    void buyOrbs();
    void visitTheFestival();
    void evolve();
    void openTheUnions();
    void joinAUnionAndPost();
    void yellAndAttack();
    void dispatch();
    void registerTheAccount();
    void moveToASecondDevice();

    // No load is outrun here, so the same frames pass on any machine.
    void rest() {
        for (int frame = 0; frame < 75; ++frame) hand.frames(1), hand.untilIdle();
    }
    // The rest lies between the check and the touch, so that a button which has only just become
    // tappable has time to settle.
    void tap(std::string_view text) {
        hand.until([&] { return hand.canTap(text); }, text);
        rest();
        hand.tap(text);
    }
    // The closing rest lets a caller check the outcome of the last touch straight away.
    void taps(std::initializer_list<std::string_view> texts) {
        for (const std::string_view text : texts) tap(text);
        rest();
    }

    // The game is closed, a regular plays on this account, and the game is opened again.
    void meanwhile(const std::function<void(Regular&)>& play) {
        // The ids come from the device's own tables, so the regular is the same player. What it
        // earns reaches the world behind the running game's back, and only the restart below
        // brings the device up to date.
        const TUserBasicModelData basic = TUserBasicModel::findone().value();
        Regular regular(world, {basic.unique_id, basic.sha1_id});
        play(regular);
        killAndStartAgain();
        goHome();
        taps({"閉じる"}); // the news
    }
    // On "AUTO", as the party is.
    void winTheBattle() {
        goOnUntil([&] { return battles::onScreen() && hand.canTap("autoBattleButton"); }, "the battle");
        tap("autoBattleButton");
        // A won battle may show its result board or a touch area first, so either one ends the
        // wait.
        hand.until([&] { return hand.shows("result-board") || hand.shows(ScenarioPlayer::TOUCH_AREA_NAME); }, "a win",
                   900);
    }
    // As far as a question, a story or the next page.
    void tapThroughResults() {
        // Three things end the results: another page, the question about a friend request, or a
        // story. The latter two are left standing for the caller to answer.
        const auto isOver = [&] {
            return !PageController::isCurrent("BattlePage") || hand.shows("申請する") ||
                   !seen<ScenarioPlayer>().empty();
        };
        // The rest sits inside the condition, so isOver() judges a settled screen after every
        // touch. A dialog is closed, and anything else gets a touch on a free spot. Sixty touches
        // are the limit, so a stuck screen fails instead of hanging.
        for (int touches = 0; touches < 60 && (rest(), !isOver()); ++touches)
            DialogController::currentDialog() ? goBack() : hand.tap({568, 140});
        // A failed assertion leaves only this function. Callers that loop have to look at
        // HasFailure() themselves.
        ASSERT_TRUE(isOver());
    }
    void winAndLeave() {
        winTheBattle();
        // One battle can bring both a request and a story, so this goes round until the page
        // changes. Without HasFailure() a stuck result page would keep it going for ever.
        while (PageController::isCurrent("BattlePage") && !HasFailure()) {
            tapThroughResults();
            // The request is declined first, and a story is listened to only if there was no
            // request to decline. If both are there, the next round takes the story.
            if (!tryToTap("申請しない") && !seen<ScenarioPlayer>().empty()) listen();
        }
        rest();
    }
    void tapInList(const std::string& name) {
        rest();
        // Each drag moves the list by 120 points, at most ten times. If the name is still out of
        // reach, the tap below waits for it like any other.
        for (int drags = 0; drags < 10 && !hand.canTap(name); ++drags) hand.drag({568, 400}, {568, 280}, 12), rest();
        tap(name);
    }
    void tapUnit(int id) { tapInList("unit-" + std::to_string(id)); }
    void marchWith(const std::string& helper) {
        waitFor("助っ人選択");
        tapInList(helper);
        tap("進軍する");
    }

    static UserStatusData& status() { return UserStatusData::instance(); }
    static TUserDeckModelData deck() { return TUserDeckModel::find().front(); }
    static TUserUnitModelData unit(int id) { return TUserUnitModel::findone({{"user_unit_id", id}}).value(); }
    static TUserUnitModelData hero() { return unit(deck().position_1); }
    // The ids of all owned units without the four in the party. An id that is not in the list
    // erases nothing, so a vacant position does no harm.
    static std::vector<int> spareUnits() {
        const TUserDeckModelData party = deck();
        std::vector<int> ids;
        for (const TUserUnitModelData& it : TUserUnitModel::find()) ids.push_back(it.user_unit_id);
        for (const int id : {party.position_1, party.position_2, party.position_3, party.position_4})
            std::erase(ids, id);
        return ids;
    }
};

TEST_F(Life, FromTheFirstTouchToASecondDevice) {
    const std::pair<const char*, std::function<void()>> chapters[] = {
        {"terms, name and tutorial", [&] { signUp(), playTheTutorial(); }},
        {"missions and presents", [&] { takeMissionsAndPresents(); }},
        {"draw", [&] { draw(); }},
        {"deck", [&] { arrangeTheDeck(); }},
        {"stranger", [&] { questWithAStranger(); }},
        {"friend and story", [&] { ringTheFirstBellWithTheNewFriend(); }},
        {"strengthening", [&] { strengthen(); }},
        {"sale", [&] { sell(); }},
        {"purchase", [&] { buyOrbs(); }},
        {"event", [&] { visitTheFestival(); }},
        {"evolution", [&] { evolve(); }},
        {"the unions open", [&] { openTheUnions(); }},
        {"union and post", [&] { joinAUnionAndPost(); }},
        {"yell and attack", [&] { yellAndAttack(); }},
        {"dispatch", [&] { dispatch(); }},
        {"registration", [&] { registerTheAccount(); }},
        {"second device", [&] { moveToASecondDevice(); }},
    };
    // The trace puts the chapter's name on every failure inside it. An exception ends the life
    // here, since later chapters could not go on from a half-played one.
    for (const auto& [name, play] : chapters) {
        SCOPED_TRACE(name);
        ASSERT_NO_THROW(play());
        rest();
        // The world's clock stands while the device's runs, and what a win leaves is told at the next home page.
        expectSameAsServer({"stamina", "user_box", "user_mission_note"});
        // Failed expectations, and assertions inside a chapter's helpers, do not stop the loop by
        // themselves. This does, before the next chapter starts from a wrong state.
        ASSERT_FALSE(HasFailure());
    }
}

void Life::signUp() {
    start();
    taps({TITLE, "同意する", "はじめてプレイする"});
    type(NAME);
    tap("OK");
    untilPage("TutorialTopProloguePage");
}

void Life::playTheTutorial() {
    Newcomer newcomer(stage);
    newcomer.playUntil([&] { return !newcomer.isInTutorial(); }, "the end of the tutorial");
    // One "OK" for each bonus page, however many there are, even none. The rest before every check
    // gives the next page time to come up.
    for (rest(); PageController::isCurrent("LoginBonusPage"); rest()) tap("OK");
    waitFor("チュートリアルを突破しました！");
    taps({"OK", "閉じる"});
    EXPECT_EQ(playerOnServer().status.name, NAME);
    EXPECT_EQ(status().rank(), 3);
    EXPECT_TRUE(Footer::instance().unionButton().isLocked());
}

void Life::takeMissionsAndPresents() {
    // Read before anything is claimed, as the 35,000 checked below is the sum of what the missions
    // and the presents bring.
    const int gold = status().gold();
    tap("myPage_icon_mission");
    taps({"チュートリアル突破・オーブ", "受け取る", "OK"});
    taps({"チュートリアル突破・ゴルド", "受け取る", "OK"});
    back();
    taps({"myPage_icon_present", "まとめて受け取る", "OK"});
    EXPECT_TRUE(hand.shows("プレゼントはありません。"));
    EXPECT_EQ(status().gold(), gold + 35'000);
    // The draw in the next chapter takes five of these eight and expects three to be left.
    EXPECT_EQ(status().giftOrb(), 8);
}

void Life::draw() {
    // Has to come before the touches, since it settles what the next draw brings. The unit is then
    // looked up by the same number.
    world.fixNext("draw", {DRAWN});
    taps({"footerCommon_icon_gacha", "draw-1-1", "はい"});
    waitFor("オーブに触れよ！");
    // The draw is over once the footer can be tapped again. Until then dialogs are closed and the
    // effect is touched on, thirty times at most.
    for (int touches = 0; touches < 30 && (rest(), !hand.canTap(HOME)); ++touches)
        DialogController::currentDialog() ? goBack() : hand.tap({480, 500});
    EXPECT_EQ(status().giftOrb(), 3);
    EXPECT_TRUE(TUserUnitModel::findone({{"mst_unit_id", DRAWN}}));
}

void Life::arrangeTheDeck() {
    // DRAWN names the kind of unit, while the deck holds the id of the player's own copy, so that
    // id is looked up first.
    const int drawn = TUserUnitModel::findone({{"mst_unit_id", DRAWN}})->user_unit_id, beast = spareUnits().front();
    taps({UNITS, "編成"});
    // Slots count from zero and deck positions from one: slot 2 fills position_3 and slot 3 fills
    // position_4, as the check at the end expects.
    for (const auto& [slot, id] : {std::pair{2, drawn}, std::pair{3, beast}}) {
        const stage::Point place = UserDeckPanel::slotPlace(slot);
        hand.tap({place.x + 60, place.y + 60});
        tapUnit(id);
        taps({"これにする"});
    }
    EXPECT_EQ(std::pair(deck().position_3, deck().position_4), std::pair(drawn, beast));
}

void Life::questWithAStranger() {
    taps({HOME});
    openQuest(1, FIRST_QUEST);
    marchWith(STRANGER);
    // winAndLeave() would decline the friend request, and here it has to be sent, so the results
    // are left step by step.
    winTheBattle();
    tapThroughResults();
    taps({"申請する", "OK"});
    goOnUntil([] { return PageController::isCurrent("QuestMapPage"); }, "the map");
    EXPECT_THAT(playerOnServer().quests, testing::ElementsAre(FIRST_QUEST));
    EXPECT_EQ(playerOnServer().applies.size(), 1U);
}

void Life::ringTheFirstBellWithTheNewFriend() {
    world.moveClock(sample::DAY);
    meanwhile([](Regular& regular) { // a helper rests for five quests
        // Five fights in all, so that the stranger who helped in the last chapter can be chosen
        // again below.
        for (const int quest : {11, 12, 12, 13, 13}) EXPECT_TRUE(regular.fight(quest));
    });
    // Read only after the regular has played, so that the difference below comes from the one
    // battle fought by touch.
    const int points = status().friendPoint();
    openQuest(1, 14);
    marchWith(STRANGER);
    winTheBattle();
    tapThroughResults();
    // Twenty points instead of ten show that the stranger now counts as a friend, so the request
    // sent a chapter earlier was accepted.
    EXPECT_EQ(status().friendPoint(), points + 20) << "a stranger brings ten";
    EXPECT_GT(listen(), 3) << "the story";
    untilPage("QuestMapPage");
    waitFor("area-2");
}

void Life::strengthen() {
    // A copy, so it keeps the old level while hero() reads the table anew after the fusion.
    const TUserUnitModelData before = hero();
    const std::size_t spare = spareUnits().size();
    taps({UNITS, "強化合成"});
    tapUnit(before.user_unit_id);
    taps({"これにする", "slot-1"});
    int chosen = 0;
    // Spares that cannot be tapped are passed over without being counted, and after the fifth
    // nothing more is touched. The check at the end wants exactly five units gone.
    for (const int id : spareUnits())
        if (chosen < 5 && tryToTap("unit-" + std::to_string(id))) ++chosen, rest();
    taps({"OK", "合成開始"});
    taps({"OK"});
    EXPECT_GT(hero().level, before.level);
    EXPECT_EQ(spareUnits().size(), spare - 5);
}

void Life::sell() {
    const int gold = status().gold(), sold = spareUnits().at(0);
    taps({UNITS, "売却"});
    tapUnit(sold);
    taps({"sell", "はい"});
    EXPECT_GT(status().gold(), gold);
    EXPECT_FALSE(TUserUnitModel::findone({{"user_unit_id", sold}}));
}

void Life::buyOrbs() {
    taps({"footerCommon_icon_shop", "オーブ購入", "orb_013", "購入開始", "購入する", "OK"});
    // Bought orbs are counted apart from the gift orbs, so the three left from the draw do not
    // show up here.
    EXPECT_EQ(status().orb(), 13);
}

void Life::visitTheFestival() {
    taps({HOME, "myPage_icon_event", "event-8", "quest-" + std::to_string(FESTIVAL_QUEST)});
    march(false);
    winAndLeave();
    EXPECT_THAT(playerOnServer().event_quests, testing::ElementsAre(FESTIVAL_QUEST));
}

void Life::evolve() {
    const TUserUnitModelData before = hero();
    // The quests are cleared in this order, each fought until it is won, because the result of a
    // single fight is ignored. After that quest 33 is repeated until the evolution is within
    // reach. The hero's id is captured by value.
    meanwhile([id = before.user_unit_id](Regular& regular) {
        const auto play = [&](int quest) { regular.prepare(), regular.fight(quest); };
        for (const int quest : {15, 21, 22, 23, 24, 31, 32, 33})
            while (!regular.hasCleared(quest)) play(quest);
        while (!regular.evolutionWithinReach(id)) play(33);
    });
    taps({UNITS, "進化合成/幻獣契約"});
    tapUnit(before.user_unit_id);
    taps({"start-recipe", "はい"});
    // The effect has to be there before it is touched, and the touch has to have opened the
    // details before they are closed. Each wait guards the next step.
    hand.until([] { return !seen<UnitAcquisitionEffectBase>().empty(); }, "the new unit");
    rest();
    hand.tap({480, 320});
    hand.until([] { return DialogController::currentDialog() != nullptr; }, "its details");
    back();
    waitFor("進化元選択");
    // The evolved form carries the next number after the old one. As hero() goes through
    // position_1 of the deck, this also shows that the party still leads with the evolved unit.
    EXPECT_EQ(hero().mst_unit_id, before.mst_unit_id + 1);
}

void Life::openTheUnions() {
    world.setClock(DateUtil::getUnixTimeFromDateString("2026-12-28 13:00:00")); // a union battle has begun
    // Nothing is played here. Only the restart is wanted, so that the game comes up under the new
    // date.
    meanwhile([](Regular&) {});
    openQuest(3, UNION_QUEST);
    march(true);
    winAndLeave();
    EXPECT_FALSE(Footer::instance().unionButton().isLocked());
    tap(HOME);
    listen();
    tap("unionTutorialButton");
    listen();
}

void Life::joinAUnionAndPost() {
    tap("ユニオン検索");
    type("鈴");
    for (int i = 0; i < 4; ++i) tap("select-ユニオン方針");
    taps({"select-加入制限", "select-加入制限", "検索する", "加入する", "はい", "OK"});
    listen();
    taps({"掲示板", "chatInput"});
    hand.type(POST);
    back();
    taps({"送信"});
    EXPECT_TRUE(hand.shows(POST));
    taps({"closeBoard"});
    EXPECT_EQ(playerOnServer().union_id, 1);
}

void Life::yellAndAttack() {
    // Fights until there is enough for both costs, 25 + 30 = 55 points: with 54 there is one more
    // fight, with 55 none. Spares are sold before each fight.
    meanwhile([](Regular& regular) {
        while (regular.me().status.union_cp < YELL_COST + ATTACK_COST) regular.sellSpares(), regular.fight(FIRST_QUEST);
    });
    // Read from the world's own records, not from what the device shows.
    const auto merit = [&] {
        return world.with([](auto& game) { return sample::membershipOf(game.realm, status().userId()).point; });
    };
    // The base for both checks: starting from 60, the yell leaves 35 and the attack 5.
    const int points = status().unionCP();
    taps({UNION, "union-card-1"});
    hand.tap({467, 480}); // the yell
    hand.until([] { return showsPart("攻撃時の能力が"); }, "the yell");
    // The text has to be seen first. Waiting only for its absence would succeed at once, before
    // the yell had begun.
    hand.until([] { return !showsPart("攻撃時の能力が"); }, "its end");
    EXPECT_EQ(status().unionCP(), points - YELL_COST);
    back();

    // Taken after the yell, so that the growth checked at the end belongs to the attack alone.
    const int meritOfTheYell = merit();
    taps({"union-card-2"});
    march(false);
    winAndLeave();
    EXPECT_EQ(status().unionCP(), points - YELL_COST - ATTACK_COST);
    EXPECT_GT(merit(), meritOfTheYell);
}

void Life::dispatch() {
    taps({UNION, "ユニオン防衛パーティ"});
    // The point is given in the coordinates of the "dispatch-2" part and converted to those of the
    // whole screen, so the touch follows the part wherever it is laid out.
    hand.tap(named("dispatch-2").at(0)->convert({60, 148}, *MainGpuSprite::instance()));
    tapUnit(deck().position_3);
    taps({"これにする"});
    EXPECT_EQ(playerOnServer().defense_2, deck().position_3);
}

void Life::registerTheAccount() {
    taps({"footerCommon_icon_other", "設定", "アカウント登録", "開始"});
    // The second argument tells the two input fields apart: 0 takes the mail, 1 the password.
    type(MAIL, 0);
    type(PASSWORD, 1);
    taps({"登録"});
    EXPECT_TRUE(hand.shows(MAIL));
}

void Life::moveToASecondDevice() {
    // A copy made before the device is emptied. Gold, units and friends are compared with it after
    // the login.
    const sample::Player before = playerOnServer();
    // Only the contents go and the folder itself stays, so the next start finds a device without
    // any data.
    for (const auto& file : std::filesystem::directory_iterator(folder.path)) std::filesystem::remove_all(file.path());
    killAndStartAgain();
    taps({TITLE, "同意する", "以前のデータを"});
    type(MAIL, 0);
    type(PASSWORD, 1);
    taps({"ログイン", "OK"});
    taps({"閉じる"}); // the news, at home

    // Stricter than the check after each chapter: units and mission notes must match as well,
    // since the login has just fetched them.
    expectSameAsServer({"stamina"});
    EXPECT_EQ(status().name(), NAME);
    EXPECT_EQ(status().gold(), before.status.gold);
    EXPECT_EQ(status().orb(), 13);
    EXPECT_EQ(TUserUnitModel::find().size(), before.units.size());
    EXPECT_EQ(TUserFriendListModel::find().size(), before.friends.size());
    taps({UNION, "掲示板"});
    const BBSTabData& board =
        BBSTabDataPeriodicGetter::instance().tabDataManager().getTabData(BBSTabData::TAB_TYPE_MEMBER);
    // The post was written on the first device, so finding it among the members' messages shows
    // that it came back from the server.
    EXPECT_TRUE(std::ranges::any_of(board.balloonDataList, [](const auto& it) { return it->body == POST; }));
    EXPECT_EQ(UnionDefenseDeckData::instance().position2UnitId, deck().position_3);
}

} // namespace
