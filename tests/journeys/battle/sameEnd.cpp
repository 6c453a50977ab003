// The picture decides nothing: a battle on the page ends exactly as the same one fought in memory.
// For more of them: BATTLE_SEEDS=10 ./test journeys.battle
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/action/scene/ResultAction.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/ui/page/battle/questKinds.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "tests/support/Journey.h"
#include "tests/support/battleScreen.h"

#include <cstdlib>

namespace {

// Both ways of fighting use this number; if they differed, the ends could not match.
constexpr int CONTINUES = 2;

// Continues for nothing, so that no server has to know the quest.
class FreeContinues final : public BattleScript {
public:
    using BattleScript::BattleScript;
    // The first two defeats go on and the third gives up, with the same count as in inMemory().
    void afterDefeat(GoOn fightOn, GoOn giveUp) override { _continues++ < CONTINUES ? fightOn() : giveUp(); }

private:
    int _continues = 0;
};

class OfflineBattlePage final : public BattlePage {
public:
    static constexpr std::string_view NAME = "TutorialBattle1Page"; // any that derives from its base
    using BattlePage::BattlePage;

private:
    // Replaces the script alone; the rest of the setup stays as the page made it.
    void arrange(BattleSetup& setup) override {
        setup.makeScript = [](BattleContext& context) { return stage::make<FreeContinues>(context); };
    }
};

// What two battles are compared by. It keeps copies, so it outlives the battle it was made from.
struct End {
    stage::Bytes quest;
    int wave = 0, friendPosition = 0;
    double nextDraw = 0;

    // The extra draw moves the generator on, so this belongs after the battle. Equal values mean
    // that both ways used up the same random numbers.
    explicit End(const Battle& battle)
        : quest(writeQuest(*battle.quest)), wave(battle.wave), friendPosition(battle.friendPosition),
          nextDraw(battle.random.real()) {}
};

// Plain function pointers, so the lambdas below may capture nothing.
struct Case {
    const char* name;
    std::shared_ptr<QuestData> (*quest)(std::uint64_t seed);
    bool (*happened)(const Battle& battle, int continues); // what the case is there for
};

const Case CASES[] = {
    {"BossAndFriend",
     [](std::uint64_t seed) {
         return battles::shownQuest(14, {{22, 8}, {25, 8}}, {28, 10}, seed);
     },
     [](const Battle& battle, int) { return battle.friendPosition == 3 && battle.wave == 3; }},
    {"SkillsRise",
     [](std::uint64_t seed) {
         const auto quest = battles::shownQuest(54, {{22, 20}, {25, 20}, {28, 20}, {108, 5}}, {}, seed);
         quest->skillLevelUpUnitIds = {22, 25, 108};
         return quest;
     },
     [](const Battle& battle, int) { return !battle.quest->flashedUnitIds.empty(); }},
    {"Defeats",
     [](std::uint64_t seed) {
         // Meant to be lost at least once, with the friend called in as well.
         return battles::shownQuest(94, {{21, 9}, {24, 9}, {27, 9}, {45, 9}}, {22, 9}, seed);
     },
     [](const Battle& battle, int continues) { return continues > 0 && battle.friendPosition > 0; }},
    {"UnionAttack",
     [](std::uint64_t) {
         // The quest is the same for every seed; only the battle's random numbers differ.
         return battles::unionAttack({{23, 30}, {26, 30}, {29, 30}}, {{101, 20}, {105, 20}, {113, 20}});
     },
     [](const Battle& battle, int) { return battle.enemySkillRate == 90; }},
};

class SameEnd : public Journey, public testing::WithParamInterface<std::tuple<Case, bool>> {
protected:
    const Case& it = std::get<0>(GetParam());
    const bool byTouch = std::get<1>(GetParam());

    End inMemory(const std::shared_ptr<QuestData>& quest, std::uint64_t seed) const {
        // Makes the same choice as the finger on the page, so both battles get equal commands.
        const battles::Player player = [](Battle& battle, UnitState& unit) {
            const Command chosen = battles::somePlayersChoice(battle, unit);
            return playerCommand(battle, chosen.skill, *chosen.target);
        };
        SeededRandom random(seed);
        BattleWatcher nobody;
        const QuestKind kind = questKindOf(quest);
        Battle battle({quest}, *kind.rules, random, nobody);
        if (kind.enemySkillRate) battle.enemySkillRate = *kind.enemySkillRate;
        int continues = 0;
        for (bool goesOn = true; goesOn && battle.wave < std::ssize(quest->battleDataList);) {
            startWave(battle);
            // A defeat resumes the same wave while continues remain. The count rises even on the
            // last defeat, so giving up leaves it at 3.
            while (!(goesOn = battles::fightOn(battle, 5000, byTouch ? player : nullptr).won) &&
                   continues++ < CONTINUES)
                continueWave(battle);
            if (goesOn) battles::closeWave(battle);
        }
        // Other seeds may go another way; the first one has to prove that the case shows what it
        // is for.
        if (seed == 1) {
            EXPECT_TRUE(it.happened(battle, continues));
        }
        return End(battle);
    }

    // With frames of any length up to a second, and pauses at any moment.
    End onPage(const std::shared_ptr<QuestData>& quest, std::uint64_t seed) {
        // Frames and pauses have a generator of their own, so they take nothing from the battle's
        // numbers, and a seed repeats its run.
        SeededRandom chance(seed);
        battles::open<OfflineBattlePage>(quest, seed);
        hand.until([] { return !PageController::isExecuting() && battles::onScreen() && battles::onScreen()->menu; },
                   "the loading");
        BattleContext& context = *battles::onScreen();
        // Matches the null player in memory, where the battle chooses for itself.
        if (!byTouch) hand.tap("autoBattleButton");
        for (int frames = 0; !battles::isAt<ResultAction>(); ++frames) {
            if (frames > 100'000) throw std::runtime_error("the battle does not end\n" + hand.tree());
            if (chance.chance(0.5)) pauseAWhile();
            // The command waits until the page both asks for one and takes touches, as a tap in
            // between would be lost.
            if (byTouch && battles::awaitsCommand(hand) && MainGpuSprite::instance()->touchable())
                battles::give(hand, battles::somePlayersChoice(context.battle, *context.battle.actor));
            // Mostly a frame of 1/60 to 1/10 of a second, now and then any length below one.
            hand.frames(1, chance.chance(10) ? chance.real() : 1.0 / chance.whole(10, 60));
        }
        return End(context.battle);
    }

    void pauseAWhile() {
        battles::onScreen()->menu->setPauseMode();
        if (!DialogController::currentDialog()) return; // refused
        rest();
        goBack(); // a tap on the dialog would also mark the enemy behind it
        // The dialog must be gone before the next tap is meant for the battle.
        hand.until([] { return !DialogController::isExecuting(); }, "the pause's end");
    }
};

TEST_P(SameEnd, OnThePageAndInMemory) {
    goHome("kayoi");
    const char* const seeds = std::getenv("BATTLE_SEEDS");
    // BATTLE_SEEDS=10 runs seeds 1 to 10; unset, only seed 1 runs.
    for (std::uint64_t seed = 1; seed <= (seeds ? std::strtoull(seeds, nullptr, 10) : 1); ++seed) {
        SCOPED_TRACE(seed);
        // Seed 1 is 960 wide by touch and 1136 without, and seed 2 the reverse, so one seed
        // already covers both widths.
        stage.put({stage::Notice::Kind::Resized, seed % 2 == (byTouch ? 1U : 0U) ? 960.0 : 1136.0, 640});
        rest();
        // The quest is made twice because a battle writes its results into it.
        const End expected = inMemory(it.quest(seed), seed), seen = onPage(it.quest(seed), seed);
        EXPECT_TRUE(seen.quest == expected.quest);
        EXPECT_EQ(seen.wave, expected.wave);
        EXPECT_EQ(seen.friendPosition, expected.friendPosition);
        EXPECT_EQ(seen.nextDraw, expected.nextDraw);
        PageController::openAlone("MyPage"); // before the banner's end would tell the server
    }
}
// Every case runs automatically and by touch, which gives eight tests.
INSTANTIATE_TEST_SUITE_P(Battle, SameEnd, testing::Combine(testing::ValuesIn(CASES), testing::Bool()),
                         [](const auto& row) {
                             // The suffix keeps the two names apart, as in "Defeats" and
                             // "DefeatsByTouch".
                             return std::get<0>(row.param).name + std::string(std::get<1>(row.param) ? "ByTouch" : "");
                         });

} // namespace
