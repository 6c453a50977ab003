// The unit actions, one at a time, with the real figures and effects.
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/action/unit/unitActions.h"
#include "client/battleSystem/components/NumberText.h"
#include "client/battleSystem/data/columns.h"
#include "client/battleSystem/rules/constants.h"
#include "client/filesystem/GameSound.h"
#include "stage/data/files.h"
#include "tests/journeys/battle/Arena.h"
#include "tests/support/battleScreen.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <optional>
#include <sstream>
#include <utility>

namespace {

using battles::Caster, battles::casterOf;

// Takes the first unit in the rows whose attack type matches, so the result follows the order of
// the rows. Skill 0 marks the normal attack. With no match the Caster comes back empty, which a
// caller can tell by its unit not being above 0.
Caster attackerOf(int normalAttackType) {
    for (const auto& [id, unit] : battles::rows().units())
        if (battles::rows().unitClientData(id)->normal_attack_type == normalAttackType) return {id, 0};
    return {};
}

// One of each of the nine actions, by its skill; those below 0 stand for the normal attacks.
const std::pair<const char*, int> NINE[] = {{"melee", -MotionType::MELEE},
                                            {"ranged", -MotionType::RANGED},
                                            {"melee-skill", 1},
                                            {"ranged-skill", 3},
                                            {"magic", 2},
                                            {"magic-all", 4},
                                            {"heal", 10},
                                            {"heal-all", 8},
                                            {"breath", 25}};

// A negative number is turned round and looked up as an attack type, a positive one is taken as a
// skill id. So -MotionType::RANGED finds someone who shoots, and 25 finds the owner of skill 25.
Caster exampleOf(int what) {
    return what < 0 ? attackerOf(-what) : casterOf(what);
}

// A test calls meet() to put up a battle, planOf() to choose actor and target, and begin() or
// expectWholeTurn() to play the turn. The helpers work on the battle of the latest meet(), so a
// reference into an earlier one must not be used after the next call.
class Blows : public Arena {
protected:
    using Arena::Arena;

    // The faults are taken while the arena still stands, since reading them needs the hand and the
    // world. A test that provokes faults must take them itself before it ends, or this check
    // fails.
    void TearDown() override {
        EXPECT_EQ(takeFaults(), "");
        Arena::TearDown();
    }

    // What the game has logged, whether it has reported it yet or not.
    std::string takeFaults() {
        // Waiting until nothing is pending comes first, so that a report still on its way is
        // counted too.
        hand.untilIdle();
        std::string log;
        // The exchange leaves an empty list behind, so the next call returns new entries and not
        // these again.
        for (const auto& entry : world.with([](auto& game) { return std::exchange(game.clientErrors, {}); }))
            log += entry;
        // Faults not reported yet lie in this file. It has to be read before forgetErrors(), or
        // its contents would be lost to the check.
        if (!stage::files::exists(errors)) return log;
        const stage::Bytes waiting = stage::files::read(errors);
        forgetErrors();
        return log + std::string(waiting.begin(), waiting.end());
    }

    // The caster leads both sides. All are wounded, so that a heal shows; `change` may alter the records first.
    void meet(Caster caster, BattleSetup setup = {}, const std::function<void(QuestData&)>& change = nullptr) {
        // The caster's unit stands at place 1 of both sides, so one battle can show the same
        // action from either side. The other six are there as targets.
        const auto quest = arena::questOf({{caster.unit, 20}, {22, 20}, {44, 20}, {1, 20}},
                                          {{caster.unit, 20}, {91, 20}, {121, 20}, {123, 20}});
        // The records must be altered before stand(), which builds the battle from them.
        if (change) change(*quest);
        context = &stand(quest, std::move(setup));
        for (const auto& unit : context->battle.units) {
            // 20000 of 90000 leaves room both ways: an ordinary blow does not kill and a heal is
            // not cut off at the maximum. With a critical of 0 the records bring no chance
            // criticals, and a test that wants one sets it in the plan.
            unit->questUnitData.maxHitPoint = 90000;
            unit->questUnitData.critical = 0;
            unit->setHitPoint(20000);
        }
        // This is the place of the skill in the unit, 1 or 2, and not the skill's id. 0 means the
        // normal attack.
        _skill = caster.skill;
    }

    // Places count from 1, and the list holds the party's four before the enemy's four. So place 3
    // of the party is index 2, and place 1 of the enemy is index 4.
    UnitState& at(bool isPlayerSide, int place) const {
        return *context->battle.units.at(place + (isPlayerSide ? -1 : 3));
    }

    // On the unit at place 3 of the side that the command is for.
    Plan planOf(bool isPlayerSide) const {
        UnitState& actor = at(isPlayerSide, 1);
        // The normal attack has no skill record to ask, so it counts as damage.
        const int type = _skill > 0 ? actor.activeSkill(_skill)->skill_type : ActiveSkillType::DAMAGE;
        // Damage goes to the other side and everything else to the actor's own. For a party blow
        // this reads true == false, which picks the enemy; for an enemy heal it reads false ==
        // true, which picks the enemy's own side.
        UnitState& target = at(isPlayerSide == (type != ActiveSkillType::DAMAGE), 3);
        // A revival needs somebody dead, so the target loses all its hit points before the plan is
        // made.
        if (type == ActiveSkillType::REVIVE) target.setDamage(target.hitPoint());
        return plan(context->battle, actor, {_skill, &target});
    }

    // The count is reset before the action is made, because the action reports its end through it.
    // It is a count and not a flag, so that an action ending twice shows as 2.
    void begin(const Plan& turn) {
        completions = 0;
        run(makeUnitAction(*context, turn, [this] { ++completions; }));
    }

    // It lands once, ends once, and leaves the stage as it found it.
    void expectWholeTurn(const Plan& turn, double frameSeconds = 1.0 / 30) {
        // The results are worked out before the turn begins, since the turn changes the hit points
        // they start from. The clamp makes a blow of 99999 on 20000 end at 0, and stops a heal at
        // the maximum. Whether amounts are taken or given is read from the first target and holds
        // for the whole plan.
        std::vector<int> expected;
        const bool isBlow = turn.targets.front().unit->isPlayerSide != turn.actor->isPlayerSide;
        for (const auto& [unit, critical, amount] : turn.targets)
            expected.push_back(std::clamp(unit->hitPoint() + (isBlow ? -amount : amount), 0, unit->maxHitPoint()));
        // This is a copy of the children, taken beforehand, so that a figure brought forward
        // during the turn and not put back in its place is noticed.
        const auto order = context->container->getUnitsLayer(BattleUnit::UNITS).children();
        const BattleUnit& actor = context->pictureOf(*turn.actor);
        const stage::Point place{actor.x(), actor.y()};

        begin(turn);
        // The frames stop as soon as the turn ends. The limit of 1000 turns an action that never
        // ends into a failure instead of a hang.
        for (int frame = 0; frame < 1000 && completions == 0; ++frame) hand.frames(1, frameSeconds);
        ASSERT_EQ(completions, 1);
        for (std::size_t i = 0; i < expected.size(); ++i) EXPECT_EQ(turn.targets[i].unit->hitPoint(), expected[i]);
        EXPECT_EQ((stage::Point{actor.x(), actor.y()}), place);
        EXPECT_EQ(context->container->getUnitsLayer(BattleUnit::UNITS).children(), order);
        expectStageAtRest();
    }

    // Positions, scale, time and background are checked at once, because they must be right at the
    // moment the turn ends. Effects and the fading of the dead get 60 frames more before they are
    // looked at.
    void expectStageAtRest() {
        const BattlePageContainer& container = *context->container;
        for (const BattlePageLayer* layer :
             {static_cast<BattlePageLayer*>(&container.getUnitsLayer()), &container.getEffectLayer()}) {
            EXPECT_EQ((stage::Point{layer->x(), layer->y()}), stage::Point());
            EXPECT_EQ(layer->scaleX(), 1);
        }
        EXPECT_EQ(context->time->timeScale(), 1);
        EXPECT_TRUE(container.isBgLayerVisible());
        hand.frames(60);
        // The fallen must be gone from view and the living still there, so this also fails if a
        // figure is left hidden after its turn.
        for (const auto& unit : context->battle.units) EXPECT_EQ(context->pictureOf(*unit).visible(), unit->isAlive());
        EXPECT_EQ(container.getEffectLayer().numChildren(), 0U);
        EXPECT_EQ(container.getUnitsLayer().numChildren(), 3U); // its own three layers
        EXPECT_EQ(container.getUnitsLayer(BattleUnit::GROUND).numChildren(), context->battle.units.size()); // shadows
        EXPECT_FALSE(showsCutIn());
    }

    [[nodiscard]] bool showsCutIn() const { return context->container->childByName("cutIn") != nullptr; }
    // The first number marks the moment at which a blow lands, and several tests wait for it. It
    // counts what is in the effect layer now, so numbers of an earlier turn must have gone first.
    [[nodiscard]] long numbers() const {
        return std::ranges::count_if(context->container->getEffectLayer().children(),
                                     [](const auto& it) { return dynamic_cast<NumberText*>(it.get()) != nullptr; });
    }

    // Null until the first meet(), and replaced by each one after it.
    BattleContext* context = nullptr;
    int completions = 0;

private:
    int _skill = 0;
};

TEST_F(Blows, EverySkillAndAttackPlaysToItsEndOnBothSides) {
    for (int what = -MotionType::RANGED; what <= 40; ++what) {
        // 0 is neither an attack type nor a skill.
        if (what == 0) continue;
        ASSERT_GT(exampleOf(what).unit, 0) << "nobody has skill " << what;
        // Both sides act in the same battle, so the enemy's turn also has to cope with the stage
        // as the party's turn left it.
        meet(exampleOf(what));
        for (const bool isPlayerSide : {true, false}) {
            SCOPED_TRACE(fmt::format("skill {} of the {}", what, isPlayerSide ? "party" : "enemy"));
            Plan turn = planOf(isPlayerSide);
            // A heal by the enemy does not get here, as its target is not in the party. For a
            // blow, 99999 is more than the 20000 left, so the last target dies.
            if (!isPlayerSide && turn.targets.back().unit->isPlayerSide)
                turn.targets.back().amount = 99999; // and one falls
            expectWholeTurn(turn);
        }
    }
}

TEST_F(Blows, NeitherLongFramesNorAShortChargeLeaveTheStageDisplaced) {
    for (const auto& [name, what] : NINE) {
        SCOPED_TRACE(name);
        meet(exampleOf(what), {}, [](QuestData& quest) {
            // Only the party's leader is altered, so the enemy's turn below keeps its charge time
            // and is the one for long frames.
            QuestUnitData& leader = *quest.position1UnitData;
            for (auto* row : {&leader.activeSkillClientData1, &leader.activeSkillClientData2}) {
                // A leader may have a single skill, and then the other pointer is empty.
                if (!*row) continue;
                *row = std::make_shared<MActiveSkillClientDataModelData>(**row);
                (*row)->charge_time = 0;
            }
        });
        // Short frames go with the charge of no length. In the next line a frame lasts a whole
        // second, so that whole motions and camera moves may begin and end within one step.
        expectWholeTurn(planOf(true), 1.0 / 60);
        expectWholeTurn(planOf(false), 1);
    }
}

TEST_F(Blows, WhatIsMissingIsLoggedAndStopsNothing) {
    // Makes a fault that swaps the motion data of the skill in use. The row is replaced by a
    // changed copy, so whoever shares the old row keeps it as it was.
    const auto withMotions = [](const char* data) {
        return [data](QuestUnitData& unit, int skill) {
            auto& row = skill == 1 ? unit.activeSkillClientData1 : unit.activeSkillClientData2;
            row = std::make_shared<MActiveSkillClientDataModelData>(*row);
            row->skill_motion_data = data;
        };
    };
    const std::pair<const char*, std::function<void(QuestUnitData&, int)>> faults[] = {
        {"no motions", withMotions("")},
        {"no labels", withMotions(R"({"invoke":"wait","step_f":"step_f","attack":"damage","step_b":"step_b"})")},
        {"no packs",
         [](QuestUnitData& unit, int skill) {
             auto& row = skill == 1 ? unit.activeSkillData1 : unit.activeSkillData2;
             row = std::make_shared<MActiveSkillModelData>(*row);
             row->skill_effect_id = row->invoke_effect_id = 99999;
         }},
        {"an endless motion", withMotions(R"({"invoke":"wait","step_f":"wait","attack":"run","step_b":"wait"})")}};
    // One skill for each of four ways to act: melee, ranged, magic and breath. With four faults
    // that makes sixteen turns, each of which must still land its blow and end.
    for (const int skillId : {1, 3, 2, 25})
        for (const auto& fault : faults) {
            SCOPED_TRACE(fmt::format("skill {} with {}", skillId, fault.first));
            const Caster caster = casterOf(skillId);
            meet(caster, {}, [&](QuestData& quest) { fault.second(*quest.position1UnitData, caster.skill); });
            expectWholeTurn(planOf(true));
        }
    // The figure is built from the record when the unit is added. So the old one is removed, the
    // name changed and the unit added again, in that order.
    for (const int what : {-MotionType::MELEE, -MotionType::RANGED, 25}) { // another figure stands in for its own
        meet(exampleOf(what));
        UnitState& actor = at(true, 1);
        context->units->remove(actor);
        actor.questUnitData.masterUnitData.mst_unit_file_id = "nobody";
        context->addUnit(actor).standAtPlace(context->center.x);
        expectWholeTurn(planOf(true));
    }
    // Taking the log here also empties it, without which TearDown would fail on the faults made on
    // purpose. Each kind of entry has to turn up at least once in the whole run.
    const std::string log = takeFaults();
    for (const char* entry : {"no figure", "no motion", "no label", "no armature", "did not fire", "does not end"})
        EXPECT_THAT(log, testing::HasSubstr(entry));
}

TEST_F(Blows, OnlyANotableSkillCutsIn) {
    struct Case {
        int skillId;
        bool critical, unhurt, cutsIn;
        int target = 0; // in place of the row's
    };
    // Skill 1 shows the simplest pair: no cut-in without a critical, a cut-in with one. Skill 10
    // goes by the wounds of its target instead, and skill 17 cuts in even for the unhurt. The last
    // two rows change the target of the skill, and then a critical is not enough.
    for (const Case& it : {Case{1, false, false, false}, Case{1, true, false, true}, Case{4, true, false, true},
                           Case{9, true, false, true}, Case{10, false, false, true}, Case{10, false, true, false},
                           Case{12, false, false, true}, Case{13, false, false, false}, Case{17, false, true, true},
                           Case{25, true, false, true}, Case{25, true, false, false, TargetType::ENEMY},
                           Case{1, true, false, false, TargetType::ENEMY_ALL}}) {
        SCOPED_TRACE(it.skillId);
        meet(casterOf(it.skillId));
        // The list counts from 0 and the skill from 1. The change has to come before planOf(),
        // which makes the plan from this record.
        if (it.target != 0) at(true, 1).activeSkills[casterOf(it.skillId).skill - 1]->target = it.target;
        // Place 3 is the one planOf() aims at when a skill is for the actor's own side.
        if (it.unhurt) at(true, 3).setHitPoint(at(true, 3).maxHitPoint());
        Plan turn = planOf(true);
        turn.targets.back().critical = it.critical;
        begin(turn);
        // Looked at before any frame has passed: the cut-in has to be there as soon as the action
        // begins.
        EXPECT_EQ(showsCutIn(), it.cutsIn);
        context->time->setTimeScale(0); // it goes by real time
        hand.frames(32);
        EXPECT_FALSE(showsCutIn());
    }
}

// A channel does not say what it plays. So the turn is played once for each entry with only its sounds loaded, and once
// with all the others.
TEST_F(Blows, EachActionHasItsSoundsAndVoices) {
    using Names = std::vector<std::string>;
    for (const auto& [name, what] : NINE) {
        SCOPED_TRACE(name);
        meet(exampleOf(what));
        Plan turn = planOf(true);
        // The same plan is played many times over in one battle. At 1 each, nobody dies of the
        // repeats and so falls silent or out of the turn.
        for (Plan::Target& target : turn.targets) target.amount = 1;
        // The ranged attack is played as a critical, so that both voices of the normal attack, 6
        // and 7, are covered by the two attacks.
        turn.targets.front().critical = what == -MotionType::RANGED;
        const QuestUnitData& record = turn.actor->questUnitData;
        const auto voice = [](const UnitState& unit, int number) {
            return fmt::format("{}_{}", unit.questUnitData.masterUnitData.mst_unit_file_id, number);
        };
        std::vector<Names> expected; // one of each entry, in the order in which they are first heard
        if (what < 0) {
            const Names weapon{battles::rows().fileName(record.masterUnitClientData.normal_attack_sound_id)};
            expected = {{voice(*turn.actor, turn.targets.front().critical ? 7 : 6)}, weapon};
        } else {
            // The first skill has the voices 2 and 3, the second 4 and 5. Either may be heard, so
            // they form one entry together.
            expected = {{voice(*turn.actor, 2 * turn.skill), voice(*turn.actor, 2 * turn.skill + 1)}};
            const auto sounds = columnJson(battles::rows().activeSkillClientData(what)->skill_sound_data);
            for (const char* key : {"invoke", "bullet", "shower", "emit", "explode"})
                if (!sounds[key].isNone()) expected.push_back({battles::rows().fileName(sounds[key].toInt32())});
        }
        // The actor is of the party, so a target of the party is being helped and does not cry
        // out.
        for (const Plan::Target& target : turn.targets)
            if (!target.unit->isPlayerSide) expected.push_back({voice(*target.unit, 8)});

        std::map<std::string, stage::SoundPtr> loaded;
        // The sounds are held here while they are out of the assets, so that they can be put back
        // for the next round.
        for (const std::string& sound : context->assets->soundNames()) loaded[sound] = context->assets->sound(sound);
        const auto firstHeard = [&](const Names& names) {
            for (const auto& [sound, data] : loaded) context->assets->removeSound(sound);
            for (const std::string& sound : names) context->assets->addSound(sound, loaded.at(sound));
            // Ailments and sounds left by the round before would change what is heard now, so both
            // are cleared before the turn begins.
            for (const auto& unit : context->battle.units) unit->releaseAbnormalState();
            GameSound::stopAllSEAndVoice();
            std::optional<int> first;
            begin(turn);
            // The count is looked at before the first frame passes, so a sound started by begin()
            // itself is heard at frame 0. The loop goes on to the end of the turn even after a
            // sound, because the next round needs the turn finished.
            for (int frame = 0; completions == 0 && frame < 1000; ++frame, hand.frames(1))
                if (!first && GameSound::playingCount(GameSound::SE) + GameSound::playingCount(GameSound::VOICE) > 0)
                    first = frame;
            return first;
        };
        // Taken before the first round, which removes the sounds from the assets.
        Names others = context->assets->soundNames();
        int before = 0;
        for (const Names& names : expected) {
            const std::optional<int> frame = firstHeard(names);
            // An empty optional is less than any number, so an entry that is never heard fails
            // here too, and not only one heard too early.
            EXPECT_GE(frame, before) << names.front();
            before = frame.value_or(before);
            for (const std::string& sound : names) std::erase(others, sound);
        }
        // What is left belongs to no entry, so a sound here would mean that the action plays
        // something not listed.
        EXPECT_EQ(firstHeard(others), std::nullopt);
    }
}

TEST_F(Blows, OnlyTheSparkOfAShotSkillLiesOverADeath) {
    for (const int skillId : {1, 3}) {
        meet(casterOf(skillId));
        Plan turn = planOf(true);
        turn.targets.front().amount = 99999;
        begin(turn);
        hand.until([&] { return numbers() > 0; }, "the blow");
        const auto& effects = context->container->getEffectLayer().children(); // the number is the last
        // The number lies on top, so the effect below it is the last but one. The cast to a
        // reference throws if something else lies there.
        const auto& top = dynamic_cast<SkeletalAnimation&>(*effects[effects.size() - 2]);
        EXPECT_THAT(top.armature()->motion(), testing::StartsWith(skillId == 3 ? "hit_" : "dead_"));
    }
}

TEST_F(Blows, ASoulOrAnItemIsShownByItsKind) {
    meet(casterOf(1));
    EXPECT_EQ(BattleContext::getDropItemAnimation(30)->armature()->name(), "itemEv_01");
    EXPECT_EQ(BattleContext::getDropItemAnimation(17)->armature()->name(), "itemSoul_07");
    // Other ids give an empty pointer, so a caller has to check before using the result.
    for (const int other : {1, 18, 44}) EXPECT_FALSE(BattleContext::getDropItemAnimation(other)) << other;
}

TEST_F(Blows, ARisingSkillWaitsForItsFlash) {
    const Caster caster = casterOf(1);
    meet(caster, {}, [&](QuestData& quest) {
        quest.skillLevelUpUnitIds = {caster.unit};
        if (caster.skill == 2) quest.position1UnitData->userUnitData.active_skill_1_level = 10;
    });
    const BattleUnit& actor = context->pictureOf(at(true, 1));
    const double x = actor.x();
    begin(planOf(true));
    // The id is entered when the charge is over, which is when the actor would otherwise set out.
    // Ten frames later it must still stand at its old place.
    hand.until([&] { return !context->battle.quest->flashedUnitIds.empty(); }, "the end of the charge");
    hand.frames(10);
    EXPECT_EQ(actor.x(), x);
    hand.until([&] { return completions == 1; }, "the end of the turn");
    expectStageAtRest();
}

TEST_F(Blows, SlowMotionLastsThreeQuartersOfASecondAndEndsWithAPause) {
    meet(casterOf(2));
    const auto untilSlow = [&] {
        begin(planOf(true));
        hand.until([&] { return context->time->timeScale() < 1; }, "the slow motion");
    };
    untilSlow();
    // At thirty frames a second, 0.75 seconds are 22.5 frames. So after 21 the time is still slow,
    // and after 24 it runs normally again.
    hand.frames(21);
    EXPECT_EQ(context->time->timeScale(), 0.1);
    hand.frames(3);
    EXPECT_EQ(context->time->timeScale(), 1);
    hand.until([&] { return completions == 1; }, "the end of the turn");
    // The number of the first turn has to vanish, since the count further down expects only that
    // of the second.
    hand.frames(60);

    untilSlow();
    // A pause sets the scale to 0 in the middle of the slow motion. The end of the slow motion
    // must not set it back to 1, and the number must wait on the stage until the pause is lifted.
    context->time->setTimeScale(0);
    hand.frames(90);
    EXPECT_EQ(context->time->timeScale(), 0);
    EXPECT_EQ(numbers(), 1);
    context->time->setTimeScale(1);
    hand.until([&] { return completions == 1; }, "the end of the turn");
    expectStageAtRest();
}

TEST_F(Blows, AScriptHoldsABreathThatShowsNoHurt) {
    struct Holding final : BattleScript {
        using BattleScript::BattleScript;
        // Keeping the call instead of making it holds the turn open for as long as the test wants.
        void afterBreath(const Plan&, GoOn goOn) override { held = std::move(goOn); }
        GoOn held;
    };
    meet(casterOf(25), {.manner = {.breatherRests = BattleManner::BreathEnd::ScriptGoesOn, .breathShowsHurt = false},
                        .makeScript = [](BattleContext& its) { return stage::make<Holding>(its); }});
    // A reference to the script's own member, so it is empty now and filled once the breath is
    // over.
    const BattleScript::GoOn& goOn = static_cast<Holding&>(*context->script).held;
    begin(planOf(true));
    hand.until([&] { return goOn != nullptr; }, "the breath");
    // The breath also reaches place 4, although the plan aims at place 3. The hit points are
    // already lost while no number shows.
    EXPECT_LT(at(false, 4).hitPoint(), 20000);
    EXPECT_EQ(numbers(), 0);
    // The turn must not end by itself however long the script waits, and the breather keeps its
    // pose until it is let go.
    hand.frames(450);
    EXPECT_EQ(completions, 0);
    EXPECT_NE(context->pictureOf(at(true, 1)).armature()->motion(), "wait");
    goOn();
    hand.frames(3);
    EXPECT_EQ(completions, 1);
    expectStageAtRest();
}

TEST_F(Blows, TheMannerMovesThreeMoments) {
    const BattleManner other{.rangedBackgroundAtInvoke = true,
                             .meleeSkillCameraReturn = 0.2,
                             .breatherRests = BattleManner::BreathEnd::Damage};
    for (const bool isOther : {false, true}) {
        const BattleSetup setup{.manner = isOther ? other : BattleManner()};
        meet(casterOf(3), setup, [](QuestData& quest) {
            // Skill 3 borrows the background of skill 4, in a copy of its row, so that there is a
            // background whose arrival can be told.
            auto& row = quest.position1UnitData->activeSkillClientData1;
            row = std::make_shared<MActiveSkillClientDataModelData>(*row);
            row->bg_animation_id = battles::rows().activeSkillClientData(4)->bg_animation_id;
        });
        begin(planOf(true));
        // Otherwise the lowest thing on the ground is a shadow, which does not stand at the
        // centre. With the other manner the background is there as soon as the action begins.
        EXPECT_EQ(context->container->getUnitsLayer(BattleUnit::GROUND).childAt(0)->x() == context->center.x, isOther);

        meet(casterOf(1), setup);
        begin(planOf(true));
        // Looks the actor up afresh on each call, so it still works after the next meet().
        const auto motion = [&] { return context->pictureOf(at(true, 1)).armature()->motion(); };
        hand.until([&] { return motion() == "step_b"; }, "the run back");
        // A return of 0.2 seconds takes six frames at thirty a second, so after four the camera is
        // still on its way.
        hand.frames(4);
        EXPECT_EQ(context->camera->isMoving(), isOther);

        meet(casterOf(25), setup);
        begin(planOf(true));
        hand.until([&] { return numbers() > 0; }, "the blow");
        EXPECT_EQ(motion() == "wait", isOther);
    }
}

TEST_F(Blows, TheCameraComesBackFromItsOtherMoves) {
    meet(attackerOf(MotionType::MELEE));
    CameraManager& camera = *context->camera;
    const auto settle = [&] { hand.until([&] { return !camera.isMoving(); }, "the camera"); };
    camera.pan(100, -50, 0.1);
    settle();
    camera.zoom(1.5, 0.1);
    settle();
    // The zoom keeps the middle of the view in place. With the centre at 400, the pan has brought
    // 500 there, and 400 - 1.5 * 500 = -350, the same as -100 - 500 / 2.
    EXPECT_NEAR(context->container->getUnitsLayer().x(), -100 - (context->center.x + 100) / 2, 1e-6);
    camera.zoomRelease(0.1);
    settle();
    camera.panRelease(0.1);
    settle();
    expectStageAtRest();

    camera.criticalZoom(2, 0.4);
    hand.until([&] { return context->time->timeScale() < 1; }, "the slow end of the zoom");
    settle();
    EXPECT_EQ(context->container->currentZoom(), 1);
    EXPECT_EQ(context->time->timeScale(), 1);
}

TEST_F(Blows, ABattleMayEndAtAnyMomentOfATurn) {
    std::optional<std::size_t> figuresAtHome;
    for (const auto& [name, what] : NINE)
        for (const int frames : {12, 40}) {
            meet(exampleOf(what));
            Plan turn = planOf(true);
            turn.targets.back().critical = true;
            begin(turn);
            hand.frames(frames);
            // Some turns may be over by now and others not. Either way the count must stay as it
            // is once the battle has been left.
            const int completed = completions;
            leave();
            hand.frames(40);
            EXPECT_EQ(completions, completed) << name;
            // The first battle left gives the number of figures that belong to the place outside.
            // A later one that leaves more on the clock has left a figure of the battle running.
            if (!figuresAtHome) figuresAtHome = stage.skeletalClock().size();
            EXPECT_EQ(stage.skeletalClock().size(), *figuresAtHome) << name;
        }
}

class BlowPictures : public Blows, public testing::WithParamInterface<int> {
protected:
    BlowPictures() : Blows(GetParam()) {}
};
AT_BOTH_WIDTHS(BlowPictures);

TEST_P(BlowPictures, EachActionAtItsBlowAndACutInOfEachSide) {
    for (const auto& [name, what] : NINE) {
        meet(exampleOf(what));
        Plan turn = planOf(true);
        turn.targets.front().critical = what == 1 || what == 4;
        begin(turn);
        if (what == 1) hand.frames(14), pictureNow("cut-in-party");
        hand.until([&] { return numbers() > 0; }, "the blow");
        // In slow motion the effects hardly move, so more frames are needed to get as far.
        hand.frames(context->time->timeScale() < 1 ? 16 : 4); // past the shake
        pictureNow(std::string("blow-") + name);
    }
    // The battle is still that of the last entry, the breath, with the party's turn running. It
    // has to end before begin() is called again, since both turns share the one count.
    Plan turn = planOf(false);
    turn.targets.front().critical = true;
    hand.until([&] { return completions == 1; }, "the end of the turn");
    begin(turn);
    hand.frames(14);
    pictureNow("cut-in-enemy");

    meet(casterOf(1), {}, [](QuestData& quest) { quest.skillLevelUpUnitIds = {casterOf(1).unit}; });
    begin(planOf(true));
    hand.frames(34);
    pictureNow("blow-flash");
}

// To be looked at frame by frame: FILM="1 -2 25" films those skills. BY_ENEMY=1 and DEADLY=1 vary them.
TEST_P(BlowPictures, DISABLED_Film) {
    // Without FILM it is skill 1. The stream gives one number after another and ends the loop at
    // the first thing that is not a number.
    std::istringstream wanted(std::getenv("FILM") ? std::getenv("FILM") : "1");
    const bool isPlayerSide = !std::getenv("BY_ENEMY");
    for (int what = 0; wanted >> what;) {
        meet(exampleOf(what));
        Plan turn = planOf(isPlayerSide);
        if (std::getenv("DEADLY")) turn.targets.back() = {turn.targets.back().unit, true, 99999};
        begin(turn);
        for (int shot = 0; completions == 0; ++shot) {
            // The steps are shorter for the quick normal attacks and longer in slow motion, where
            // little changes from frame to frame.
            hand.frames(what < 0 ? 2 : context->time->timeScale() < 1 ? 8 : 4);
            pictureNow(fmt::format("film/{}-{}-{:02}", what, isPlayerSide ? "party" : "enemy", shot));
        }
    }
}

} // namespace
