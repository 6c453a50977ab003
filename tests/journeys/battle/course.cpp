// Quests from their start on the server to the page that follows, and all that can come between.
#include "client/battleSystem/action/scene/BattleIntervalAction.h"
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/battleSystem/action/scene/ResultAction.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/database/model/player.h"
#include "client/server/api/quest/questStart.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/battle/QuestLoadingIcon.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "stage/skeletal/SkeletalClock.h"
#include "tests/support/RandomPlayer.h"
#include "tests/support/battleScreen.h"

#include <fmt/format.h>
#include <malloc.h>

#include <cstdlib>
#include <mutex>

using namespace battles;

namespace {

using Texts = std::vector<std::string>;
using Arrange = std::function<void(QuestData&)>;
constexpr int HELPER = 3;    // otori
constexpr int FESTIVAL = 81; // an event quest that is always open

// Raises the attack of the player's units far enough to win quickly. It works on the records, so
// it can be used on a quest before it opens or in the middle of a battle. Empty places are passed
// over.
void strong(QuestData& quest) {
    for (const auto& unit : quest.units())
        if (unit) unit->attack = 100'000;
}

// The opposite of strong(): one hit point each, and too little speed and attack to win first.
void doomed(QuestData& quest) {
    for (const auto& unit : quest.units())
        if (unit) unit->hitPoint = unit->attack = unit->speed = 1;
}

// The server starts it, with the party in use.
void setOut(int id, const Arrange& arrange = nullptr, bool isEvent = false) {
    // One of the two rows is looked up by 0 and stays unused. Only the one that isEvent chooses is
    // dereferenced below.
    const auto row = masterRow(&MQuestModelData::mst_quest_id, isEvent ? 0 : id);
    const auto eventRow = masterRow(&MEventQuestModelData::mst_event_quest_id, isEvent ? id : 0);
    const int deck = TUserDeckModel::findone({{"primary_flg", 1}})->user_deck_id;
    // The answer comes after this function has returned, so the callback holds copies of all it
    // needs. A caller has to wait for the page or the opening before it touches the battle.
    send<StartQuestAPI>(
        isEvent ? ChosenQuest{*eventRow} : ChosenQuest{*row}, HELPER, deck, [=](const stage::Value& answer) {
            const auto quest = std::make_shared<QuestData>();
            quest->setInitialData(isEvent ? QuestData::QUEST_TYPE_EVENT : QuestData::QUEST_TYPE_NORMAL, row, eventRow);
            quest->parseJSONObject(answer["data"], QuestRows::stored());
            // Has to follow the parsing, which fills in the units. The server does not learn of
            // these changes: for it an ordinary quest has begun.
            if (arrange) arrange(*quest);
            open(quest);
        });
}

// What turns in the loading view, which is the last of the page.
const stage::DisplayObject& ringOf(const stage::Container& page) {
    // Looks through the last child of the page for the icon and returns the icon's own last child.
    // If the last child is no container the cast throws, so a changed page fails loudly.
    for (const auto& part : dynamic_cast<const stage::Container&>(*page.children().back()).children())
        if (const auto* icon = dynamic_cast<const QuestLoadingIcon*>(part.get())) return *icon->children().back();
    throw std::runtime_error("no loading icon");
}

// Plays whole quests against the server and notes each request to clear or give one up. A test
// starts with begin() or beginAutomatically(), gets to a page with tapOnUntil() or untilPage(),
// and compares what takeEnds() returns with the ends it expects.
class Course : public Journey {
protected:
    void SetUp() override {
        world.changePlayer("kayoi", [](sample::Player& player, auto&) { player.status.max_unit = 500; });
        world.fix("drop", 99); // gold only, so that the results are short
        world.intercept([this](const std::string& endpoint, const sample::Fields& fields) {
            // The server may call this from another thread than the one that runs the test, hence
            // the lock here and in takeEnds().
            const std::lock_guard lock(_mutex);
            if (endpoint == "clear_quest") _ends.emplace_back("clear");
            // Noted when the request arrives, so a request whose answer is lost is counted as
            // well. The empty Trouble returned below lets the server answer as usual.
            if (endpoint == "giveup_quest") _ends.push_back("give up in wave " + fields["battle_num"]);
            return sample::Trouble();
        });
        goHome("kayoi");
    }
    void TearDown() override {
        // The callback holds a pointer to this fixture, so it is taken away before anything is
        // torn down.
        world.intercept(nullptr);
        Journey::TearDown();
    }

    // What the server has heard of quests' ends since the last call.
    [[nodiscard]] Texts takeEnds() {
        const std::lock_guard lock(_mutex);
        // Emptied with each call, so a test that plays several quests sees the ends of the latest
        // one alone.
        return std::exchange(_ends, {});
    }

    void begin(int id, const Arrange& arrange = nullptr, bool isEvent = false) {
        setOut(id, arrange, isEvent);
        // Before the opening there is no battle to act on, and the button for automatic play
        // cannot be used.
        hand.until(isAt<InitialAction>, "the opening");
    }
    void beginAutomatically(int id, const Arrange& arrange, bool isEvent = false) {
        begin(id, arrange, isEvent);
        hand.tap("autoBattleButton");
    }
    void untilShown(std::string_view text) {
        hand.until([&] { return hand.shows(text); }, text, 600);
    }
    void untilPage(std::string_view name) {
        // The name changes before the transition is over, so both are asked for. A tap made in
        // between could be lost.
        hand.until([&] { return PageController::isCurrent(name) && !PageController::isExecuting(); }, name, 600);
    }
    // Through the result's windows and the story.
    void tapOnUntil(std::string_view page) {
        hand.until(isAt<ResultAction>, "the end of the quest", 600);
        // Story, dialog and result windows come in an order that depends on the quest, so each
        // round looks at what is there now. The skip button goes before the dialog, and a plain
        // tap is the last resort. Sixty rounds are the limit, after which the wait for the page
        // reports the failure.
        for (int taps = 0; taps < 60 && PageController::isCurrent("BattlePage"); ++taps) {
            rest();
            if (hand.shows(ScenarioPlayer::SKIP_BUTTON_NAME)) {
                hand.tap(ScenarioPlayer::SKIP_BUTTON_NAME);
            } else if (DialogController::currentDialog()) { // of a new unit
                goBack();
            } else if (onScreen()) {
                hand.tap({568, 330});
            }
        }
        untilPage(page);
        expectNothingLeft();
    }
    // The pause must be open already, as the first button is in it. The second tap answers the
    // question whether to give up.
    void retire() {
        tap("リタイア");
        tap("はい");
    }
    void expectNothingLeft() {
        rest();
        // A battle slows, moves, blocks and hides parts of the shared root, and these outlive its
        // page. Any of them left altered would spoil the pages that follow.
        MainGpuSprite& root = *MainGpuSprite::instance();
        EXPECT_EQ(root.timeScale(), 1);
        EXPECT_TRUE(root.touchable() && root.x() == 0 && root.y() == 0);
        EXPECT_TRUE(root.getLayerByPriority(0).visible() && root.getLayerByPriority(5).visible());
        EXPECT_TRUE(Header::instance().visible() && Footer::instance().visible());
        EXPECT_EQ(root.getLayerByPriority(DisplayPriorityKey::MEDIUM).numChildren(), 1U);
        EXPECT_FALSE(DialogController::currentDialog());
        // The names in the tree are searched as well, which finds a part left in any layer, even
        // an invisible one.
        const std::string tree = hand.tree();
        for (const char* const part : {"Battle", "Scenario"}) EXPECT_EQ(tree.find(part), std::string::npos) << tree;
    }
    // Both kinds are added up, so it does not matter which of them a purchase is taken from.
    [[nodiscard]] static int orbs() { return UserStatusData::instance().orb() + UserStatusData::instance().giftOrb(); }

private:
    std::mutex _mutex;
    Texts _ends;
};

TEST_F(Course, AQuestIsWonByTouch) {
    // Undoes the gold-only drops of SetUp, since this quest is to count souls and materials too.
    world.fix("drop", std::nullopt);
    begin(14, [](QuestData& quest) { quest.friendUnitData = unitAt(23, 20); });
    const BattleContext& context = *onScreen();
    bool sawBoss = false;
    while (!isAt<ResultAction>()) {
        hand.until(
            [&] {
                // Asked in every frame of the wait, because the boss's arrival may come and go
                // between two commands.
                sawBoss = sawBoss || hand.shows("bossArrivalAnimation_F");
                return isAt<ResultAction>() || (awaitsCommand(hand) && MainGpuSprite::instance()->touchable());
            },
            "a command");
        // The wait also ends when the result opens, and then there is nobody to command.
        if (awaitsCommand(hand)) give(hand, somePlayersChoice(context.battle, *context.battle.actor));
    }
    EXPECT_TRUE(sawBoss);
    int gold = 0, pieces = 0;
    // The drops of every wave came with the start of the quest, so the sum can be compared with
    // what the panel has counted up along the way.
    for (const auto& wave : context.battle.quest->battleDataList)
        for (const auto& enemy : wave->units())
            if (enemy && enemy->dropItem)
                gold += enemy->dropItem->gold, pieces += static_cast<int>(enemy->dropItem->items.size());
    const DropItemPanel& panel = context.menu->dropItemPanel();
    EXPECT_EQ(panel.itemNum(DropItemPanel::GOLD), gold);
    EXPECT_EQ(panel.itemNum(DropItemPanel::NORMAL_SOUL) + panel.itemNum(DropItemPanel::RARE_SOUL) +
                  panel.itemNum(DropItemPanel::UNIT_MATERIAL),
              pieces);
    // Without this the comparison above would also hold for a quest in which nothing dropped.
    EXPECT_GT(pieces, 0);

    // Hiding the game no longer pauses it: the result would open over the pause.
    const int goldBefore = playerOnServer().status.gold;
    stage.put({stage::Notice::Kind::Hidden});
    stage.put({stage::Notice::Kind::Shown});
    tapOnUntil("QuestMapPage");
    EXPECT_EQ(takeEnds(), Texts{"clear"});
    // At least the drops, since the quest may pay gold of its own as well.
    EXPECT_GE(playerOnServer().status.gold, goldBefore + gold);
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    expectSameAsServer({"user_mission_note", "stamina"});
}

// The ways to pause take turns. For each of them at each moment: SOAK=1 ./test journeys.battle
TEST_F(Course, IsPausedAndLeftAtAnyMoment) {
    // The order matters. The first two are reached without automatic play, and the loop tells them
    // from the later ones by their index.
    const std::pair<const char*, std::function<bool()>> moments[] = {
        {"the opening", isAt<InitialAction>},
        {"the input", [this] { return awaitsCommand(hand); }},
        {"a cut-in", [this] { return hand.shows("cutIn"); }},
        {"the slow motion", [] { return onScreen()->time->timeScale() < 1; }},
    };
    const std::function<void()> pauses[] = {
        [this] { goBack(); },
        [this] { stage.put({stage::Notice::Kind::Hidden}), stage.put({stage::Notice::Kind::Shown}); },
        [this] { hand.tap("pauseButton"); },
    };
    // Critical hits bring the cut-in and the slow motion, while the low attack keeps the fight
    // from ending before the moment has come.
    const auto showy = [](QuestData& quest) {
        place(quest, unitsAt({{51, 1}, {52, 1}, {53, 1}, {82, 1}}));
        for (const auto& unit : quest.units()) unit->critical = 100, unit->attack = 50;
    };
    for (std::size_t i = 0; i < std::size(moments); ++i)
        for (std::size_t way = 0; way < std::size(pauses); ++way)
            for (const bool goesOn : {true, false}) {
                // Without SOAK one way is left for each moment and ending. The opening is paused
                // by way 2 when the battle goes on and by way 1 when it is left, the input by ways
                // 0 and 2. So eight of the 24 cases are played.
                if (!std::getenv("SOAK") && way != (i + (goesOn ? 2 : 1)) % std::size(pauses)) continue;
                SCOPED_TRACE(fmt::format("{}, way {}", moments[i].first, way));
                begin(11, showy);
                if (i >= 2) hand.tap("autoBattleButton");
                hand.until(moments[i].second, moments[i].first);
                // A tap on the button does nothing while the shake blocks touches. The next line
                // makes sure that the moment has not passed during this wait.
                if (way == 2) hand.until([] { return MainGpuSprite::instance()->touchable(); }, "the shake's end");
                ASSERT_TRUE(moments[i].second());
                pauses[way]();
                waitFor("PAUSE");
                // Read once the pause is open. As much time then passes as rest() takes, and no
                // turn may be begun in it.
                const int turns = onScreen()->battle.turnCount;
                rest();
                EXPECT_EQ(onScreen()->battle.turnCount, turns);
                if (goesOn) {
                    tap("戻る");
                    rest();
                    // In the first two moments nobody plays yet, and the battle would wait for a
                    // command for ever.
                    if (i < 2) hand.tap("autoBattleButton");
                    hand.until([&] { return onScreen()->battle.turnCount > turns; }, "the next turn");
                    // Opens the pause again, because retire() needs it.
                    goBack();
                }
                retire();
                untilPage("QuestMapPage");
                expectNothingLeft();
                EXPECT_EQ(takeEnds(), Texts{"give up in wave 1"});
                EXPECT_FALSE(TUserQuestResumeDataModel::load());
                world.moveClock(600); // stamina
            }
}

// For one frame the last wave is over and the pause is still allowed.
TEST_F(Course, IsGivenUpBetweenItsLastWaveAndItsResult) {
    beginAutomatically(14, strong);
    // Waves count from 0, so in this quest of three, 3 means that the last is over. The server is
    // still told of wave 3, not of a fourth.
    hand.until([] { return onScreen()->battle.wave == 3; }, "the end of the last wave", 600);
    hand.tap("pauseButton");
    retire();
    untilPage("QuestMapPage");
    expectNothingLeft();
    EXPECT_EQ(takeEnds(), Texts{"give up in wave 3"});
}

TEST_F(Course, AResumedQuestIsGivenUpThoughTheAnswerIsLost) {
    beginAutomatically(14, strong);
    hand.until([] { return onScreen()->battle.wave == 1 && isAt<BattleIntervalAction>(); }, "the second wave", 600);
    // The second wave has begun, so there is a stored state from which to resume.
    killAndStartAgain();
    tap("画面をタッチしてください");
    tap("はい");
    hand.until([this] { return awaitsCommand(hand); }, "a command");
    goBack();
    // The server carries out the request and the game does not hear of it. So the stored quest
    // must stay until the repeated request has been answered.
    loseNextAnswer("giveup_quest");
    retire();
    untilShown("リトライ");
    EXPECT_TRUE(TUserQuestResumeDataModel::load());
    tap("リトライ");
    untilPage("MyPage");
    if (hand.shows("閉じる")) tap("閉じる"); // the news
    expectNothingLeft();
    // Both tries reached the server. Index 1 is the second wave, and that is the number it hears.
    EXPECT_EQ(takeEnds(), Texts(2, "give up in wave 2"));
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    expectSameAsServer({"stamina"});
}

// Four quests; twenty with SOAK=1.
TEST_F(Course, MemoryStandsWhereItStoodAfterTheSecondQuest) {
    constexpr double NOISE = 512 * 1024; // bytes, the server's among them; one figure's pictures are more
    // Adds the bytes in use on the heap to those in blocks mapped on their own, since large
    // pictures may be in either.
    const auto memory = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd); };
    double afterSecond = 0;
    for (int quest = 1; quest <= (std::getenv("SOAK") ? 20 : 4); ++quest) {
        // Refilled for each quest, so that a long run does not stop for want of stamina.
        world.changePlayer("kayoi", [](sample::Player& player, auto&) { player.status.stamina = 20; });
        beginAutomatically(14, strong);
        tapOnUntil("QuestMapPage");
        for (int second = 0; second < 4; ++second) rest(); // the map loads its pictures one after the other
        // By the second quest what is loaded once and kept is already there, so growth after it
        // comes from the quests themselves.
        if (quest == 2) afterSecond = memory();
    }
    RecordProperty("bytes_more", static_cast<int>(memory() - afterSecond));
    EXPECT_LT(memory(), afterSecond + NOISE);
}

TEST_F(Course, AContinueCostsOneOrb) {
    const int before = orbs();
    beginAutomatically(11, doomed);
    untilShown("コンティニュー？");
    // The server takes its payment although the answer is lost, so the repeated request must not
    // cost a second orb. The double tap on the button below must not either.
    loseNextAnswer("retry_quest");
    rest();
    constexpr stage::Point YES{468, 448};
    hand.tap(YES);
    hand.tap(YES);
    tap("リトライ");
    hand.until(isAt<InBattleAction>, "the fight");
    EXPECT_EQ(orbs(), before - 1);
    EXPECT_EQ(onScreen()->battle.retryCount, 1);
    for (const UnitState* unit : BattleUnitUtil::getPlayerSideUnits(onScreen()->battle))
        EXPECT_TRUE(unit->isAlive() && onScreen()->pictureOf(*unit).visible());

    // The continue has brought the party back to life, so it is weakened again to lose a second
    // time.
    doomed(*onScreen()->battle.quest);
    // The first question must be gone, or the next wait would find it and take it for the second.
    hand.until([] { return !DialogController::isExecuting(); }, "the dialog's end");
    untilShown("コンティニュー？");
    tap("いいえ");
    tap("はい");
    waitFor("gameOverAnimation");
    untilPage("QuestMapPage");
    EXPECT_EQ(takeEnds(), Texts{"give up in wave 1"});
    expectNothingLeft();
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
    expectSameAsServer({"stamina"}); // time has passed on the game's clock, and none on the server's
}

TEST_F(Course, GoesOnAfterTheGameWasKilled) {
    beginAutomatically(14, [](QuestData& quest) {
        // Lost on purpose, so that there is a continue to remember. Place 4 is emptied for the
        // friend, who is weak as well.
        doomed(quest);
        quest.position4UnitData = nullptr;
        quest.friendUnitData = unitAt(23, 1);
        quest.friendUnitData->hitPoint = quest.friendUnitData->attack = 1;
    });
    untilShown("コンティニュー？");
    tap("はい");
    hand.until(isAt<InBattleAction>, "the fight");
    // From here on the party has to win, so that the second wave is reached.
    strong(*onScreen()->battle.quest);
    hand.until([] { return onScreen()->battle.wave == 1 && isAt<BattleIntervalAction>(); }, "the second wave", 600);
    // Puts what a resumed battle must remember into one text, so that a difference shows as a
    // readable line. It reads the battle on screen at each call, and so serves before and after
    // the restart.
    const auto state = [] {
        std::string text;
        const Battle& battle = onScreen()->battle;
        for (const UnitState* unit : BattleUnitUtil::getPlayerSideUnits(battle))
            text += fmt::format("{}: {} {} {}\n", unit->position, unit->hitPoint(), unit->activeSkillCoolTime(1),
                                unit->activeSkillCoolTime(2));
        return text + fmt::format("wave {}, continues {}, friend {}, gold {}", battle.wave, battle.retryCount,
                                  battle.friendPosition,
                                  onScreen()->menu->dropItemPanel().itemNum(DropItemPanel::GOLD));
    };
    const std::string before = state();
    ASSERT_EQ(onScreen()->battle.friendPosition, 4);

    killAndStartAgain();
    tap("画面をタッチしてください");
    tap("はい");
    hand.until(isAt<InitialAction>, "the opening");
    // Compared at the opening, before a turn could change hit points or cool times.
    EXPECT_EQ(state(), before);
    EXPECT_FALSE(onScreen()->menu->getFriendSelectedStatus());
    hand.tap("autoBattleButton");
    tapOnUntil("MyPage");
    expectSameAsServer({"stamina"});
}

TEST_F(Course, AnEventQuestEndsOnTheMapOrAmongTheEvents) {
    beginAutomatically(FESTIVAL, strong, true);
    tapOnUntil("QuestMapPage");
    begin(FESTIVAL, nullptr, true);
    goBack();
    retire();
    // An event quest that is won leads to the map as above, one that is given up leads back to the
    // events.
    untilPage("EventQuestMainPage");
}

TEST_F(Course, ABadLineLosesNothing) {
    for (const char* const file : {"animation/battle/cutin.skel", "sound/se/questSE_14.mp3"})
        for (int time = 0; time < 2; ++time) world.next(file, {.status = 500});
    setOut(11, strong);
    for (int question = 0; question < 2; ++question) {
        waitFor("ダウンロード失敗");
        rest();
        // The ring must go on turning while the question is open, so its angle has to differ after
        // a single frame.
        const double turn = ringOf(*PageController::currentPage()).rotation();
        hand.frames(1);
        EXPECT_NE(ringOf(*PageController::currentPage()).rotation(), turn);
        tap("リトライ");
        // The old question has to go before the next round looks for one, or the same one would be
        // answered twice.
        hand.until([this] { return !hand.shows("リトライ"); }, "the next try");
    }
    forgetErrors();
    hand.until(isAt<InitialAction>, "the opening");
    hand.tap("autoBattleButton");

    loseNextAnswer("clear_quest");
    untilShown("リトライ");
    EXPECT_TRUE(TUserQuestResumeDataModel::load());
    // The first request has closed the quest on the server, so the second one is refused. The game
    // then offers the way to the title, and the stored quest is kept all the same.
    world.next("clear_quest", {.status = 403, .error_no = 1803, .message = "進行中のクエストがありません。"});
    tap("リトライ");
    tap("タイトルへ");
    untilPage("TitlePage");
    expectNothingLeft();
    EXPECT_TRUE(TUserQuestResumeDataModel::load());
    forgetErrors();
}

// Also that nothing of it stays on the skeletal clock, or in memory.
TEST_F(Course, TheWayToTheTitleLeavesNothingBehind) {
    const std::pair<const char*, std::function<bool()>> moments[] = {
        {"the loading", onScreen},
        {"the wave's start", isAt<BattleIntervalAction>},
        {"the slow motion", [] { return onScreen() && onScreen()->time->timeScale() < 1; }},
        {"the boss", [this] { return hand.shows("bossArrivalAnimation_F"); }},
        {"the result", [this] { return hand.shows("クエスト報酬"); }},
    };
    std::optional<std::size_t> figures;
    for (const auto& moment : moments) {
        SCOPED_TRACE(moment.first);
        setOut(14, strong);
        hand.until(onScreen, "the page");
        // A weak pointer does not keep the quest alive. If it has not expired at the end,
        // something of the battle still holds on to it.
        const std::weak_ptr<QuestData> quest = onScreen()->battle.quest;
        hand.until(
            [&] {
                // The button is a switch, so it is tapped only while automatic play is off; a tap
                // in every frame would turn it off again.
                if (isAt<InitialAction>() && !onScreen()->menu->autoBattleState()) hand.tap("autoBattleButton");
                return moment.second();
            },
            moment.first, 600);
        // Left to the stage to run in its own time, so the page is not torn down from within the
        // wait.
        stage.later([] { PageController::reset(); });
        untilPage("TitlePage");
        expectNothingLeft();
        EXPECT_TRUE(quest.expired());
        // The first round compares the number with itself and so sets the measure. Each later one
        // must leave as many figures as the round before.
        EXPECT_EQ(stage.skeletalClock().size(), figures.value_or(stage.skeletalClock().size()));
        figures = stage.skeletalClock().size();
        // The quest was broken off and is still stored. Without this the game would offer to
        // resume it at the next start.
        TUserQuestResumeDataModel::clear();
        goHome();
    }
}

TEST_F(RandomPlayer, InBattles) {
    world.changePlayer("kayoi", [](sample::Player& player, auto&) { player.status.max_unit = 500; });
    play({.account = "kayoi",
          .visit =
              [this, round = 0]() mutable {
                  letTimePass(900); // stamina
                  // Visits 3, 6, 9 and so on are bound to be lost, which brings up the question of
                  // a continue. The others go out with the party as it is and a friend.
                  if (++round % 3 == 0) return setOut(11, doomed);
                  setOut(11, [](QuestData& quest) { quest.friendUnitData = unitAt(23, 5); });
              },
          .words = {"リタイア", "はい", "pauseButton", "footerCommon_icon_home"},
          .moves = 40});
}

} // namespace
