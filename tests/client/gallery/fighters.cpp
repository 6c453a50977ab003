// The units of a battle as they are seen.
#include "client/battleSystem/unit/BattleUnit.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "tests/client/battleSystem/rules/Fight.h"
#include "tests/client/gallery/Gallery.h"

namespace {

// Holds the layers that a BattleUnit puts its parts into, without the rest of a battle's screen.
class UnitsLayer final : public SpriteWrapper, public ILayeredContainer {
public:
    UnitsLayer() { createLayers(*this, {BattleUnit::GROUND, BattleUnit::UNITS, BattleUnit::ABOVE}); }
};

class Fighters : public Gallery {};
INSTANTIATE_TEST_SUITE_P(Width, Fighters, testing::Values(1136), testing::PrintToStringParamName());

// Changes the states of the rules and looks at what the units on screen make of it. Units 0 to 3
// are the player's and 4 to 7 the enemies of the first wave.
TEST_P(Fighters, FollowWhatHappensToThem) {
    const auto quest = std::make_shared<QuestData>();
    battles::place(*quest, battles::unitsAt({{22, 30}, {45, 15}, {25, 25}, {30, 10}}));
    battles::place(*quest->battleDataList.emplace_back(std::make_shared<QuestBattleData>()),
                   battles::unitsAt({{91, 20}, {126, 20}, {118, 20}, {121, 20}}));
    const auto assets = stage::make<SkeletalAssetManager>();
    // Copies the file before queueing it, so that the load finds it locally. Units sharing a
    // figure simply bring it again.
    const auto load = [&](std::string_view type, const std::string& below, const std::string& name) {
        bring(below + name + ".skel");
        assets->enqueue(type, name);
    };
    // The quest and its wave are different types, so both are cast to the party they have in
    // common.
    for (const QuestParty* party :
         {static_cast<QuestParty*>(quest.get()), static_cast<QuestParty*>(quest->battleDataList[0].get())})
        for (const auto& record : party->units())
            load(ResourceType::BATTLE_UNIT, "unit/", record->masterUnitData.mst_unit_file_id);
    for (const char* state : {"poison", "stun", "invincible"})
        load(ResourceType::ADDITIONAL_EFFECT, "material/additionalEffect/", std::string("additional_effect_") + state);
    load(ResourceType::BATTLE_EMBED, "animation/battle/", "targettingCircle");
    bool loaded = false;
    assets->loadQueue([&](double progress) { loaded = progress >= 1; });
    // The figures have to be loaded before any unit is built from them in the page below.
    hand.until([&] { return loaded; }, "the figures");

    SeededRandom random(1);
    BattleUnits units;
    // The battle gets units while it is still empty; the page fills it afterwards.
    Battle battle({quest}, BattleRules::QUEST, random, units);
    startWave(battle);
    const auto layer = stage::make<UnitsLayer>();
    show({"", "", [&](GalleryPage& page) {
              page.addChild(layer);
              for (const auto& state : battle.units) {
                  const auto unit = stage::make<BattleUnit>(
                      assets->buildArmature(state->questUnitData.masterUnitData.mst_unit_file_id), *layer, *assets);
                  // Ties the state to its picture. From here on, changes to the state show on
                  // screen.
                  units.add(*state, layer->addChildAtByPriority(unit, BattleUnit::UNITS));
                  // 568 is half the width of 1136, the middle of the screen.
                  unit->standAtPlace(568);
                  unit->armature()->play("wait");
              }
          }});
    const auto at = [&](std::size_t index) -> UnitState& { return *battle.units[index]; };
    // Multiplies before dividing, as these are whole numbers and 2 / 3 alone would be 0. About a
    // third of the points remains.
    at(0).setDamage(at(0).maxHitPoint() * 2 / 3);
    at(0).setAbnormalState({AbnormalStatusType::POISON, 3, 10});
    at(1).setStatusChangeData({StatusChangeType::ATTACK_UP, 3, 20}, false);
    at(1).setStatusChangeData({StatusChangeType::SPEED_DOWN, 2, 20}, false);
    // Leaves a single hit point, the lowest a living unit can have.
    at(2).setDamage(at(2).maxHitPoint() - 1);
    at(4).setAbnormalState({AbnormalStatusType::STUN, 1});
    // Enough to defeat this enemy, whose fading is watched below.
    at(5).setDamage(9999);
    BattleUnitUtil::setTargettingHistory(battle, at(6));
    int index = 0;
    // There are icons for five turns, so the list must not be longer than that.
    for (const UnitState* next : BattleUnitUtil::getUnitActionOrderList(battle)) {
        const char* const icons[] = {"iconOrder_1st", "iconOrder_2nd", "iconOrder_3rd", "iconOrder_4th",
                                     "iconOrder_5th"};
        units.find(*next)->setTurnIcon(commonImage(icons[index]), index, index % 2 == 0);
        ++index;
    }
    // Five frames catch the defeated enemy half faded; after 40 more it is hidden altogether.
    hand.frames(5);
    picture("fighters-fading");
    EXPECT_LT(units.find(at(5))->alpha(), 1);
    hand.frames(40);
    picture("fighters");
    EXPECT_FALSE(units.find(at(5))->visible());
    // Getting hit points back shows the unit at once and fully opaque, without fading in.
    at(5).setHitPoint(1);
    EXPECT_TRUE(units.find(at(5))->visible());
    EXPECT_EQ(units.find(at(5))->alpha(), 1);

    // Hides all units but those listed.
    units.setUnitVisible(battle, false, {&at(0)});
    EXPECT_TRUE(units.find(at(0))->visible() && !units.find(at(1))->visible());
    units.setUnitVisible(battle, true);

    // The place of the state is free at once; the battle waits for its picture.
    at(4).releaseAbnormalState();
    const auto& ending = units.find(at(4))->abnormalStateAnimation();
    EXPECT_EQ(ending->armature()->motion(), "end");
    // Set while the old state's end is still playing. The new one takes its turn on screen after
    // that and is looping 90 frames later.
    at(4).setAbnormalState({AbnormalStatusType::INVINCIBLE, 1});
    hand.frames(90);
    EXPECT_EQ(ending->armature()->motion(), "loop");

    // A point on the enemy's side, 128 to the right of the middle, that hits unit 4.
    const stage::Point giant{568 + 128, 340};
    EXPECT_EQ(units.getSelectedEnemyUnitInstance(battle, giant), &at(4));
    // A removed unit can no longer be picked, although its state is still part of the battle.
    units.remove(at(4));
    EXPECT_EQ(units.getSelectedEnemyUnitInstance(battle, giant), nullptr);

    // A unit without a figure must cope with being asked for its state's animation while hidden;
    // false says there is nothing to wait for.
    const auto announced = layer->addChild(stage::make<BattleUnit>(nullptr, *layer, *assets)); // nobody's picture
    announced->setPosition(100, 100);
    announced->setVisible(false);
    EXPECT_FALSE(announced->actionAbnormalState());
    announced->removeFromParent(true);
}

} // namespace
