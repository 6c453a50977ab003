// What the player has in hand in a battle: commands and marks, the HUD's controls, the three dialogs.
#include "client/base/ApplicationController.h"
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/action/scene/InBattleShowUnitTurnAction.h"
#include "client/battleSystem/action/scene/InBattleUserInputAction.h"
#include "client/battleSystem/components/TargetMarkAnimation.h"
#include "client/battleSystem/dialog/BattleContinueConfirmDialog.h"
#include "client/battleSystem/menu/ActiveSkillButton.h"
#include "client/battleSystem/menu/ActiveSkillPanel.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/menu/DescriptionPanel.h"
#include "client/battleSystem/menu/ProgressQuad.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/unit/StatusPanel.h"
#include "client/database/model/information.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/battle/BattleLoadingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/panels.h"
#include "client/ui/widgets/sliced.h"
#include "tests/journeys/battle/Arena.h"
#include "tests/support/sights.h"

namespace {

using Texts = std::vector<std::string>;

// Row numbers of active skills: meeting() hands them to the master rows, so each must exist there.
constexpr int REVIVE = 12, FIRE_ON_ALL = 4, LONGEST_TEXT = 30;

// A fiery leader who hunts beasts, before a plant, a watery beast, a dark soldier and a fiery beast.
std::shared_ptr<QuestData> meeting(int skill1 = FIRE_ON_ALL, int skill2 = REVIVE) {
    const auto quest =
        arena::questOf({{23, 30}, {26, 30}, {29, 30}, {45, 30}}, {{91, 9}, {124, 9}, {113, 9}, {122, 9}});
    // Each slot has its number, its row and its client row set together, so that all three speak
    // of the same skill.
    QuestUnitData& leader = *quest->position1UnitData;
    leader.masterUnitData.def_active_skill_1 = skill1;
    leader.masterUnitData.def_active_skill_2 = skill2;
    leader.activeSkillData1 = battles::rows().activeSkill(skill1);
    leader.activeSkillData2 = battles::rows().activeSkill(skill2);
    leader.activeSkillClientData1 = battles::rows().activeSkillClientData(skill1);
    leader.activeSkillClientData2 = battles::rows().activeSkillClientData(skill2);
    leader.passiveSkillData = battles::rows().passiveSkill(1);
    // The helper counts as a friend here. Tests about a stranger's leader skill switch the flag
    // off before begin().
    quest->friendUnitData = battles::unitAt(54, 30);
    quest->friendUnitData->isFriendUnit = true;
    return quest;
}

// Stages one battle with its HUD and gathers what the input reports. Nothing but the constructor
// works before begin(), since the helpers all go through context.
class Hud : public Arena {
protected:
    explicit Hud(int width = 0) : Arena(width) {}

    // A test may call this again for a second battle, and context then points at the newer one.
    // The setup is moved into the arena, while the quest stays shared, so a test can keep changing
    // it.
    void begin(const std::shared_ptr<QuestData>& quest = meeting(), BattleSetup setup = {}) {
        context = &stand(quest, std::move(setup));
        context->menu = context->container->getUILayer().addChild(stage::make<BattlePageUIMenu>(*context));
        context->menu->setPauseEnabled(true);
        // Both skills start ready; a test that wants one at rest sets its turns afterwards.
        ally(1).activeSkillCoolTime(1) = ally(1).activeSkillCoolTime(2) = 0;
    }
    // Opens the input for ally 1 and returns without waiting for a choice. The answer arrives
    // later in reports, which this does not empty: whoever asks again and reads reports[0] has to
    // clear it first.
    void askPlayer() {
        run(stage::make<InBattleUserInputAction>(*context, ally(1),
                                                 [this](std::optional<Command> it) { reports.push_back(it); }));
        hand.frames(2);
    }
    // Damage equal to the full hit points leaves none, and the frames after it give the picture
    // time to follow the state.
    void fell(int place) {
        ally(place).setDamage(ally(place).hitPoint());
        hand.frames(20);
    }
    // Both purses are written, so the total is the count whatever an earlier step left behind.
    void setOrbs(int count) {
        UserStatusData::instance().setOrb(0);
        UserStatusData::instance().setGiftOrb(count);
    }

    // The result of the lookup is dereferenced unchecked, here and in enemy(), so the place must
    // hold a unit.
    UnitState& ally(int place) { return *BattleUnitUtil::getPlayerSideUnitFromPosition(context->battle, place, false); }
    UnitState& enemy(int place) { return *BattleUnitUtil::getEnemySideUnitFromPosition(context->battle, place); }
    // One text per mark: its name without the leading "mark ", then the last character of its
    // armature's name. "mark enemy 1" on an armature ending in 3 becomes "enemy 1:3".
    Texts marks() {
        Texts all;
        for (const auto& mark : context->targettingMark)
            all.push_back(mark->touchArea().name().substr(5) + ":" + mark->animation().armature()->name().back());
        return all;
    }

    // Null until begin(), and not owned here.
    BattleContext* context = nullptr;
    // An entry without a value means that the input ended with no command, as when automatic
    // battle takes over.
    std::vector<std::optional<Command>> reports;
};

// Against the leader's fire the plant gets 3, the watery beast 1 and the other two 2. The order is
// that of the marks in the context, so a change of order fails as well.
const Texts FIRE_MARKS{"enemy 1:3", "enemy 2:1", "enemy 3:2", "enemy 4:2"};

TEST_F(Hud, ACommandIsReportedOnceAndLeavesNothingBehind) {
    begin();
    // Both layers are counted before the input opens, so that the counts at the end show whether
    // it took all its parts away.
    const std::size_t onHud = context->menu->numChildren();
    SpriteWrapper& ground = context->container->getUnitsLayer(BattleUnit::GROUND);
    const std::size_t onGround = ground.numChildren();
    askPlayer();
    EXPECT_EQ(marks(), FIRE_MARKS);
    EXPECT_TRUE(hand.shows("x1.3"));
    hand.tap("command 1");
    EXPECT_TRUE(hand.shows("攻撃力の130%"));

    // The same point is tapped twice in a row: the first tap chooses enemy 3, and the second must
    // not add another report.
    const stage::Point third{context->center.x + 224, 382};
    hand.tap(third);
    hand.tap(third);
    ASSERT_EQ(reports.size(), 1U);
    EXPECT_EQ(reports[0]->skill, 1);
    EXPECT_EQ(reports[0]->target, &enemy(3));
    // The chosen mark plays its own motion while the others hide, told apart by the address of the
    // unit each one stands for.
    for (const auto& mark : context->targettingMark)
        EXPECT_EQ(mark->animation().armature()->motion(), &mark->unit() == &enemy(3) ? "selected" : "hide");

    // A weak pointer keeps nothing alive, so its expiry after the list is cleared proves that no
    // finished animation still holds the mark.
    const std::weak_ptr<TargetMarkAnimation> leaving = context->targettingMark.front();
    context->targettingMark.clear(); // as a next turn that comes at once
    hand.frames(60);
    EXPECT_EQ(context->menu->numChildren(), onHud);
    EXPECT_EQ(ground.numChildren(), onGround);
    EXPECT_TRUE(leaving.expired());
}

TEST_F(Hud, OnlyMarksTakeATargetAndWhereTheyOverlapTheFigureDoes) {
    begin();
    // Here x counts from the middle of the field and y from the top of the stage, so the points
    // hold at any width.
    const auto touch = [&](stage::Point fromMiddle) { hand.tap({context->center.x + fromMiddle.x, fromMiddle.y}); };
    askPlayer();
    hand.frames(30);
    for (const stage::Point beside : {stage::Point{416, 500}, {320, 380}, {224, 130}}) touch(beside); // two on figures
    EXPECT_TRUE(reports.empty());
    // Each row gives a point and the place of the enemy that must be hit there. Neighbouring marks
    // overlap, and the figure under the finger decides between them.
    const struct {
        stage::Point fromMiddle;
        int place;
    } cases[] = {{{320, 270}, 2}, {{357, 340}, 2}, {{200, 343}, 3}, {{416, 382}, 4}, {{224, 440}, 3}};
    for (const auto& it : cases) {
        touch(it.fromMiddle);
        // A tap that hits nothing reads as place 0, which no row expects, so the row fails instead
        // of reading an empty list. The index after it names the row.
        EXPECT_EQ(reports.empty() ? 0 : reports[0]->target->position, it.place) << &it - cases;
        reports.clear();
        // An input takes one command only, so each row needs a new one, and its marks need time to
        // appear before the next tap.
        askPlayer();
        hand.frames(30);
    }
}

TEST_F(Hud, ASkillThatCannotBeUsedIsDescribedWithoutMarks) {
    begin();
    // Slot 1 now has two turns to wait, while slot 2 is ready but has nobody to revive: two
    // different reasons for the same refusal.
    ally(1).activeSkillCoolTime(1) = 2;
    askPlayer();
    for (const char* const slot : {"command 1", "command 2"}) { // it rests; nobody has fallen
        hand.tap(slot);
        EXPECT_EQ(marks(), Texts{});
        EXPECT_FALSE(hand.shows("x1.3"));
    }
    // The description follows the slot tapped last, even though that skill cannot be used.
    EXPECT_TRUE(hand.shows("もう一度の鐘"));
    // Going back to the plain attack must bring the marks back, since the refusal concerned the
    // skill and not the input.
    hand.tap("command 0");
    EXPECT_EQ(marks(), FIRE_MARKS);
    seen<ActiveSkillPanel>().at(0)->setActiveSkillButtonsVisible(false);
    EXPECT_TRUE(seen<ActiveSkillButton>().empty());
}

TEST_F(Hud, TheShadeOfASkillTellsItsRest) {
    begin();
    // The uncovered part is the share of the rest already served: with 1 of 3 turns left it is (3
    // - 1) / 3. More turns than the whole rest, 4 of 3, stop at 0 instead of going negative. A
    // rest of 0 would divide by zero, so it counts as full when no turn is left and as empty
    // otherwise.
    const struct {
        int coolTime, turnsLeft;
        bool isSilenced;
        double uncovered;
    } cases[] = {{3, 3, false, 0}, {3, 1, false, 2 / 3.0}, {3, 0, false, 1}, {3, 4, false, 0},
                 {0, 0, false, 1}, {0, 1, false, 0},       {3, 0, true, 0}};
    for (const auto& it : cases) {
        // The list of skills counts from 0 and the turns from 1, so both lines mean the first
        // skill.
        ally(1).activeSkills[0]->cool_time = it.coolTime;
        ally(1).activeSkillCoolTime(1) = it.turnsLeft;
        // Silence is not lifted between rows, so the silenced row has to stay the last one. It
        // covers a skill that would otherwise be ready.
        if (it.isSilenced) ally(1).setAbnormalState({.skillType = AbnormalStatusType::SILENCE, .duration = 1});
        const auto button = stage::make<ActiveSkillButton>(*context, ally(1), 1);
        // The shade is taken by its index among the button's children; another order of children
        // makes the cast throw.
        EXPECT_NEAR(dynamic_cast<ProgressQuad&>(*button->childAt(1)).ratio(), it.uncovered, 1e-9) << &it - cases;
    }
}

TEST_F(Hud, TheFallenShowForAReviveOnly) {
    begin();
    fell(3);
    const BattleUnit& fallen = context->pictureOf(ally(3));
    askPlayer();
    // Automatic battle ends the input, so it has to be the second way out: the first one must
    // leave "command 2" there to be tapped again.
    for (const char* const wayOut : {"command 0", "autoBattleButton"}) {
        hand.tap("command 2");
        EXPECT_EQ(marks(), Texts{"ally 3:4"});
        EXPECT_TRUE(fallen.visible());
        hand.tap(wayOut);
        hand.frames(1);
        EXPECT_FALSE(fallen.visible());
        // Hiding the fallen must also leave the figure fully opaque, or a later revive would show
        // it faded.
        EXPECT_EQ(fallen.armature()->alpha(), 1);
    }
    // Only automatic battle reported, and without a command. The assertion guards the read of the
    // first entry below.
    ASSERT_EQ(reports.size(), 1U);
    EXPECT_FALSE(reports[0]);
    EXPECT_FALSE(hand.shows("command 0") || hand.shows("mark ally 3"));
}

// A lesson: first the attack's button, then one mark, and no other control.
TEST_F(Hud, AScriptAndAMannerNarrowTheInput) {
    struct Lesson final : BattleScript {
        using BattleScript::BattleScript;
        int inputOpens(UnitState&) override { return 1; }
        bool acceptsButton(int command) override { return command == 0; }
        // Taking the button opens the way for the mark: acceptsMark() refuses every target until
        // this has run.
        void buttonTaken(int) override { isTaught = true; }
        bool acceptsMark(const UnitState& target) override { return isTaught && target.position == 3; }
        bool isTaught = false;
    };
    begin(meeting(), {.manner = {.controls = false, .killerCircles = false},
                      .makeScript = [](BattleContext& it) { return stage::make<Lesson>(it); }});
    askPlayer();
    EXPECT_TRUE(hand.shows("溶鉄の雨"));
    for (const char* const absent : {"x1.3", "pauseButton", "autoBattleButton", "friendIcon"})
        EXPECT_FALSE(hand.shows(absent)) << absent;
    // With the button absent the pause is asked for directly, and the time scale of 1 shows that
    // the menu refuses it too.
    context->menu->setPauseMode();
    EXPECT_EQ(context->time->timeScale(), 1);
    EXPECT_FALSE(context->menu->getFriendSelectedStatus());

    // The order tells the rules apart. Enemy 3 comes too early, as no button has been taken;
    // command 2 is refused; command 0 is taken; enemy 1 is the wrong mark; command 1 is refused
    // again. Only then is enemy 3 accepted.
    for (const char* const touched : {"mark enemy 3", "command 2", "command 0", "mark enemy 1", "command 1"})
        hand.tap(touched);
    EXPECT_TRUE(reports.empty());
    hand.tap("mark enemy 3");
    ASSERT_EQ(reports.size(), 1U);
    // Skill 0 shows that the refused command 1, tapped after command 0, did not change the choice.
    EXPECT_EQ(reports[0]->skill, 0);
}

TEST_F(Hud, TheControlsWorkUntilTheResult) {
    begin();
    BattlePageUIMenu& menu = *context->menu;
    auto& friendIcon = dynamic_cast<ImageWrapper&>(*menu.childByName("friendIcon"));
    // The icon starts with a placeholder and gets its picture later, so the wait is for a texture
    // other than this one.
    const stage::TexturePtr empty = friendIcon.texture();
    hand.until([&] { return friendIcon.texture() != empty; }, "the friend's picture");
    // Taps a little above the figure's origin and tells whether that enemy is now the player's
    // target. The place is converted from the unit's own layer at each call, so it stays right
    // after the field has been panned.
    const auto pointAt = [&](int place) {
        const BattleUnit& unit = context->pictureOf(enemy(place));
        hand.tap(unit.parent()->convert({unit.x(), unit.y() - 30}, menu));
        return enemy(place).targettingHistory();
    };
    // While automatic battle is off, pointing at an enemy has no effect.
    EXPECT_FALSE(pointAt(4));
    hand.tap("autoBattleButton");
    context->container->skillPan(-150, 0);
    EXPECT_TRUE(pointAt(4));
    // The friend stands by from the start, so the first tap holds him back and the second lets him
    // stand by again.
    for (const bool standsBy : {false, true}) {
        hand.tap("friendIcon");
        EXPECT_EQ(menu.getFriendSelectedStatus(), standsBy);
    }

    // Allowing the pause afterwards must not bring a disabled button back to life.
    menu.disableButtons();
    menu.setPauseEnabled(true);
    for (const char* const control : {"autoBattleButton", "pauseButton", "friendIcon"}) {
        const stage::Rect place = menu.childByName(control)->bounds(&menu);
        // The taps go to places on the stage, 40 inside each control's corner, as a finger would
        // after the result.
        hand.tap({place.x + 40, place.y + 40});
    }
    // Enemy 3 is asked about because enemy 4 was marked above and would answer true anyway.
    // Automatic battle and the friend had both been switched on, so both must now be off.
    EXPECT_FALSE(pointAt(3) || menu.autoBattleState() || menu.getFriendSelectedStatus());
    EXPECT_EQ(context->time->timeScale(), 1);
}

TEST_F(Hud, ThePauseHoldsUntilThePlayerGoesOnOrRetires) {
    int giveUps = 0;
    const auto quest = meeting();
    // A stranger's leader skill does not count under the ordinary rules, so the pause has to say
    // that there is none.
    quest->friendUnitData->isFriendUnit = false;
    begin(quest, {.kind = {.giveUp = [&](int, const QuestKind::Answered&) { ++giveUps; }}});
    hand.tap("pauseButton");
    waitFor("フレンドリーダースキル：なし");
    tap("リタイア");
    waitFor("本当にリタイアしますか？");
    // Going back from the question about retiring leads to the pause and not to the battle, so
    // time still stands.
    goBack();
    waitFor("PAUSE");
    EXPECT_EQ(context->time->timeScale(), 0);
    // Leaving the pause while the application is being deactivated must neither open a second
    // pause nor leave time standing.
    goBack();
    ApplicationController::callDeactivateFuncs(); // the dialog is still closing
    rest();
    EXPECT_EQ(context->time->timeScale(), 1);
    EXPECT_FALSE(DialogController::currentDialog());

    // Now that the dialog is gone, the same call does open the pause, which is where the next tap
    // finds its button.
    ApplicationController::callDeactivateFuncs();
    tap("リタイア");
    tap("はい");
    // Once the retreat is confirmed, going back must not repeat it or set the battle moving again.
    goBack();
    EXPECT_EQ(giveUps, 1);
    EXPECT_EQ(context->time->timeScale(), 0);
}

TEST_F(Hud, ThePauseOfAUnionAttackNamesTheLeaderSkillOfAnyHelper) {
    const auto quest = meeting();
    // The same stranger as in the pause test above, but under these rules his leader skill counts
    // and is named.
    quest->friendUnitData->isFriendUnit = false;
    begin(quest, {.kind = {.rules = &BattleRules::UNION_ATTACK}});
    hand.tap("pauseButton");
    waitFor("フレンドリーダースキル：" + quest->friendUnitData->leaderSkillData->name);
}

TEST_F(Hud, ADefeatLeadsThroughTheShopToOneContinue) {
    Texts events;
    // Keeps what the shop would call on closing, so the test decides when the player comes back.
    std::function<void()> leaveShop;
    begin(meeting(), {.kind = {.retry =
                                   [&](int count, const QuestKind::Answered& answered) {
                                       // The payment is answered within the call, so "pay" has to
                                       // stand before "retry" in the events.
                                       events.push_back("pay " + std::to_string(count));
                                       answered({});
                                   }},
                      .host = {.openOrbShop = [&](std::function<void()> closed) { leaveShop = std::move(closed); }}});
    const auto lose = [&] {
        BattleContinueConfirmDialog::ask(
            *context, [&] { events.push_back("retry"); }, [&] { events.push_back("give up"); });
    };
    setOrbs(0);
    lose();
    // With no orbs, yes leads to the shortage; cancelling returns to the question; yes again and
    // then the purchase open the shop.
    for (const char* const label : {"はい", "キャンセル", "はい", "購入"}) tap(label);
    hand.until([&] { return leaveShop != nullptr; }, "the shop");
    EXPECT_FALSE(DialogController::currentDialog());
    // The orbs must be there before the shop closes, because the question that returns shows their
    // number.
    setOrbs(6);
    leaveShop();
    waitFor("6個");
    tap("はい");
    // Going back after the yes must add neither a second payment nor a surrender.
    goBack();
    rest();
    EXPECT_EQ(events, (Texts{"pay 1", "retry"}));

    lose();
    // The first no asks for confirmation, the second returns to the question, the third asks
    // again, and the yes gives up.
    for (const char* const label : {"いいえ", "いいえ", "いいえ", "はい"}) tap(label);
    rest();
    EXPECT_EQ(events, (Texts{"pay 1", "retry", "give up"}));
    EXPECT_FALSE(DialogController::currentDialog());
}

TEST_F(Hud, EveryDescriptionAndLeaderSkillIsReadWhole) {
    begin(meeting(), {.kind = {.pauseText = "ユニオンバトルポーズ中ダイアログ文言"}});
    const auto panel = context->menu->addChild(stage::make<DescriptionPanel>());
    for (const auto& skill : sample::masterRows<MActiveSkillModelData>()) {
        panel->showText(skill.name, "", "", skill);
        // An empty list means that no text on the stage was cut short.
        EXPECT_EQ(hand.cutTexts(), Texts{});
    }
    QuestData& quest = *context->battle.quest;
    for (const auto& skill : sample::masterRows<MLeaderSkillModelData>()) {
        // Leader and friend get the same skill, so one dialog checks its text in both places.
        quest.position1UnitData->leaderSkillData = quest.friendUnitData->leaderSkillData =
            std::make_shared<MLeaderSkillModelData>(skill);
        context->menu->setPauseMode();
        waitFor(skill.name);
        EXPECT_EQ(hand.cutTexts(), Texts{});
        // The dialog has to go before the next round, or the pause would not open anew with the
        // next skill.
        DialogController::reset();
    }
}

class HudPictures : public Hud, public testing::WithParamInterface<int> {
protected:
    // The parameter can be read this early because googletest keeps it static, not in the base
    // that is constructed after Hud.
    HudPictures() : Hud(GetParam()) {}
};
AT_BOTH_WIDTHS(HudPictures);

TEST_P(HudPictures, TheInput) {
    begin(meeting(LONGEST_TEXT));
    // Somebody has to lie fallen, or the picture of the revive would have no mark.
    fell(3);
    context->menu->dropItemPanel().addItemNum(DropItemPanel::NORMAL_SOUL, 12);
    context->menu->dropItemPanel().addItemNum(DropItemPanel::GOLD, 1234567);
    // The first skill rests, which the second picture needs; the revive in slot 2 stays ready.
    ally(1).activeSkillCoolTime(1) = 2;
    ally(1).coolTime = 1;
    run(stage::make<InBattleShowUnitTurnAction>(*context, nullptr));
    askPlayer();
    hand.untilIdle();
    hand.frames(26); // the killer's label at its brightest
    pictureNow("battle-input");
    hand.tap("command 1");
    picture("battle-input-resting");
    hand.tap("command 2");
    hand.tap("friendIcon");
    picture("battle-input-revive"); // and the friend held back
    hand.tap("autoBattleButton");
    context->menu->setUIPartsVisible(false);
    context->menu->releaseActiveFriend();
    picture("battle-automatic");
}

// The tutorial's fingers point at these places by their numbers.
TEST_P(HudPictures, EverythingStandsInItsPlace) {
    begin();
    askPlayer();
    BattlePageUIMenu& menu = *context->menu;
    // The layout is made for a width of 960 and centred: 960 gives a padding of 0, and 1136 gives
    // 88.
    const double width = GetParam(), padding = (width - 960) / 2;
    std::vector<const stage::DisplayObject*> parts;
    // Lists each parent before its children, so a search that fits several parts finds the
    // outermost one on that branch first.
    const std::function<void(const stage::Container&)> collect = [&](const stage::Container& container) {
        for (const auto& child : container.children()) {
            parts.push_back(child.get());
            if (const auto* inner = dynamic_cast<const stage::Container*>(child.get())) collect(*inner);
        }
    };
    collect(menu);
    // A missing part throws, so that no comparison is made with the bounds of nothing.
    const auto find = [&](const auto& isIt) {
        const auto found = std::ranges::find_if(parts, isIt);
        return found == parts.end() ? throw std::runtime_error("not on the HUD") : (*found)->bounds(&menu);
    };
    const auto image = [&](const char* texture) {
        return find([&](auto* it) {
            const auto* const shown = dynamic_cast<const ImageWrapper*>(it);
            // Parts are recognised by sharing the very texture object, as these images carry no
            // name to ask for.
            return shown && shown->texture() == commonTexture(texture);
        });
    };
    const auto corner = [](const stage::Rect& it) { return std::pair(it.x, it.y); };
    const stage::Rect shade = image("bg_drop_shadow_bottom"), wave = image("wave_icon");
    const stage::Rect bar = find([](auto* it) { return dynamic_cast<const Scale3Image*>(it); });
    const stage::Rect text = find([](auto* it) { return dynamic_cast<const DescriptionPanel*>(it); });
    const stage::Rect icon = menu.childByName("friendIcon")->bounds(&menu);
    // At 960 the shade begins at -88 and at 1136 at 0; being 1136 wide, it reaches both edges
    // either way.
    EXPECT_EQ(corner(shade), std::pair(padding - 88, 547.0));
    EXPECT_EQ(corner(bar), std::pair(padding - 88, 538.0));
    EXPECT_TRUE(shade.width == 1136 && bar.width == 1136);
    EXPECT_EQ(corner(image("reward_material_panel")), std::pair(0.0, 0.0));
    EXPECT_EQ(std::pair(wave.x + wave.width, wave.y), std::pair(width - 20, 4.0));
    for (const stage::Point at : {stage::Point{48, 12}, stage::Point{74, 28}}) {
        // The two numbers are found by their offset from the wave's icon, so a moved number fails
        // as missing.
        const stage::Rect number = find([&](auto* it) { return it->x() == wave.x + at.x && it->y() == wave.y + at.y; });
        EXPECT_EQ(std::pair(number.width, number.height), std::pair(34.0, 30.0));
    }
    EXPECT_EQ(corner(icon), std::pair(padding + 208, 543.0));
    EXPECT_EQ(icon.width, 128 * 0.625);
    EXPECT_EQ(corner(image("friendStandby_usual")), std::pair(icon.x - 10, icon.y - 22));
    EXPECT_EQ(corner(image("iconSkill_force_empty")), std::pair(width - 310, 640 - 102.0));
    EXPECT_EQ(std::pair(text.x + text.width / 2, text.y + text.height), std::pair(width / 2, 640 - 14.0));
    // The description has to fit between the friend and the skills: from 288 to 650 at a width of
    // 960, and from 376 to 826 at 1136.
    EXPECT_TRUE(icon.x + icon.width <= text.x && text.x + text.width <= width - 310);
}

TEST_F(Hud, AnOrderIconHasAStarWhenASkillWillBeReady) {
    begin();
    // With equal speeds only the cool time set below decides who comes first.
    for (const auto& unit : context->battle.units) unit->questUnitData.speed = 1;
    // A player's skill must be ready now, while an enemy's may have one turn left. Silence takes
    // the star away even at 0 turns.
    const struct {
        bool isPlayerSide;
        int turnsLeft;
        bool isSilenced, hasStar;
    } cases[] = {{true, 0, false, true},
                 {true, 1, false, false},
                 {false, 1, false, true},
                 {false, 2, false, false},
                 {true, 0, true, false}};
    for (const auto& it : cases) {
        UnitState& unit = it.isPlayerSide ? ally(1) : enemy(1);
        for (const auto& other : context->battle.units) {
            // The unit in question alone has something on its cool time, which makes the icon
            // "turn 1" its own. Icons of the row before are removed so that they are not counted
            // again.
            other->coolTime = other.get() == &unit ? 1 : 0;
            context->pictureOf(*other).removeTurnIcons();
        }
        unit.activeSkillCoolTime(1) = unit.activeSkillCoolTime(2) = it.turnsLeft;
        // The state outlasts its row, so the silenced row stays last.
        if (it.isSilenced) unit.setAbnormalState({.skillType = AbnormalStatusType::SILENCE, .duration = 1});
        run(stage::make<InBattleShowUnitTurnAction>(*context, nullptr));
        // Stays 0 when no icon is found, which fails the row whether or not it expects a star.
        std::size_t pictures = 0;
        for (const auto& panel : context->container->getUnitsLayer(BattleUnit::ABOVE).children())
            if (const auto* status = dynamic_cast<const StatusPanel*>(panel.get()))
                if (const auto first =
                        dynamic_cast<stage::Container&>(*status->children().back()).childByName("turn 1"))
                    pictures = dynamic_cast<stage::Container&>(*first).numChildren();
        // The icon has one picture of its own, and the star is the second.
        EXPECT_EQ(pictures, it.hasStar ? 2U : 1U) << &it - cases;
    }
}

TEST_P(HudPictures, TheDialogs) {
    begin();
    hand.tap("pauseButton");
    picture("battle-pause");
    tap("リタイア");
    picture("battle-retire");
    // The open dialogs are dropped here, so that none is left standing over the second battle.
    DialogController::reset();

    begin(meeting(), {.kind = {.emptyCounter = "-", .pauseText = "ユニオンバトルポーズ中ダイアログ文言"}});
    hand.tap("pauseButton");
    picture("battle-pause-union");
    tap("戻る");
    setOrbs(0);
    // No callbacks are needed, since the yes below stops at the shortage and neither outcome is
    // reached.
    BattleContinueConfirmDialog::ask(*context, nullptr, nullptr);
    waitFor("コンティニュー？");
    picture("battle-continue");
    tap("はい");
    picture("battle-shortage");
}

TEST_P(HudPictures, TheLoadingViewWithAndWithoutTips) {
    begin();
    // The battle is hidden so that the picture holds the loading view alone.
    context->container->setVisible(false);
    SpriteWrapper& layer = MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::MEDIUM);
    const auto view = layer.addChild(stage::make<BattleLoadingView>());
    picture("battle-loading");
    const std::size_t withTip = view->numChildren();
    view->removeFromParent(true);
    // Without any tips the view must still open, just with one child fewer.
    MTipsModel::delAll();
    EXPECT_EQ(layer.addChild(stage::make<BattleLoadingView>())->numChildren(), withTip - 1);
}

} // namespace
