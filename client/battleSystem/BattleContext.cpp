#include "client/battleSystem/BattleContext.h"

#include "client/base/ViewPort.h"
#include "client/battleSystem/BattleScript.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/data/QuestFiles.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/DropItemType.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/battleSystem/utils/CameraManager.h"
#include "client/battleSystem/utils/QuestManager.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/error/ErrorLogger.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/SkeletalUtil.h"
#include "stage/Stage.h"

#include <fmt/format.h>

namespace {

// The answer completes a pack name: ATTACK_DOWN leads to "additional_effect_attack_down". Every
// type not listed gets "esuna".
const char* armatureOf(int additionalEffectType) {
    switch (additionalEffectType) {
    case AdditionalEffectType::ATTACK_DOWN:
        return "attack_down";
    case AdditionalEffectType::DEFENSE_DOWN:
        return "defense_down";
    case AdditionalEffectType::SPEED_DOWN:
        return "speed_down";
    default:
        return "esuna";
    }
}

// For a figure that could not be had: the shadow of another fighter.
std::shared_ptr<stage::Armature> standIn(const BattleContext& context) {
    constexpr int SHADOW = 0x302838;
    const QuestFiles files(*context.battle.quest, context.battle.wave, QuestRows::stored());
    // Tries the packs of this wave's units in turn and takes the first that can be built. The dark
    // colour keeps it from passing for the fighter it was borrowed from.
    for (const std::string& pack : files.getUniqueMasterUnitIdList())
        if (auto figure = context.assets->skelAssetManager().buildArmature(pack)) {
            SkeletalUtil::setColor(*figure, SHADOW);
            return figure;
        }
    // Not one pack could be built; `makeUnit` then makes a unit without an armature.
    return nullptr;
}

// The pictures of the units, and what happens to a unit that takes more than its picture to show.
class Watcher final : public BattleUnits {
public:
    // Runs while the context is still being constructed, so it may only store the reference.
    explicit Watcher(BattleContext& context) : _context(context) {}

    void abnormalStateActs(const UnitState& state) override {
        BattleUnit* const unit = find(state);
        // No sound without a picture, nor when the picture answers false.
        if (unit && unit->actionAbnormalState())
            _context.sound->playAbnormalStateSE(state.abnormalStatusData->skillType);
    }
    void additionalEffectStruck(const UnitState& state, int type) override {
        const BattleUnit* const unit = find(state);
        if (!unit) return;
        const auto effect = _context.buildAnimation(std::string("additional_effect_") + armatureOf(type));
        // The effect is placed where the unit stands now.
        LimitedSkillEffectAnimation::play(_context, {.place = {unit->x(), unit->y()}, .animationData = effect});
    }
    void oddData(const std::string& what) override { BattleContext::logFault(what); }

private:
    BattleContext& _context;
};

} // namespace

// Members are made in the order of their declaration, and later ones use earlier ones: `battle`
// needs the rules in `kind`, `random` and `units`; `sound` needs `assets`; `camera` needs
// `container` and `time`. A script's maker receives this context before `manager` exists and must
// not use it yet.
BattleContext::BattleContext(BattleSetup setup)
    : kind(std::move(setup.kind)), manner(std::move(setup.manner)), host(std::move(setup.host)),
      width(ViewPort::instance().width()), center(ViewPort::instance().centerPoint()), random(setup.seed),
      units(std::make_unique<Watcher>(*this)), battle(setup.start, *kind.rules, random, *units),
      assets(stage::make<BattlePageAssetManager>()),
      container(stage::make<BattlePageContainer>(kind.background.get(), center)),
      sound(std::make_unique<BattleSoundUtil>(*assets)), time(std::make_unique<TimeScaleManager>()),
      camera(std::make_unique<CameraManager>(*container, *time, center)),
      script(setup.makeScript ? setup.makeScript(*this) : stage::make<BattleScript>(*this)),
      manager(stage::make<QuestManager>(*this)) {
    // A kind without a rate of its own leaves the battle's rate alone.
    if (kind.enemySkillRate) battle.enemySkillRate = *kind.enemySkillRate;
    if (!container->fitsItsRow()) logFault("the quest's background row is missing or does not fit");
}

// Stands here because the header only declares the classes behind the unique pointers, and
// deleting them needs their full definitions.
BattleContext::~BattleContext() = default;

void BattleContext::dispose() {
    // Makes a second call harmless.
    if (isDisposed()) return;
    Disposable::dispose();
    // Manager and script end first, while the units, the container and the assets they work with
    // are still there.
    manager->dispose();
    script->dispose();
    time->setTimeScale(1);
    units->clear();
    dropItemAnimations.clear();
    targettingMark.clear();
    container->removeFromParent();
    container->dispose();
    menu.reset();
    // Comes last, after the unit figures built from these packs have been let go.
    assets->purge();
}

std::shared_ptr<SkeletalAnimation> BattleContext::buildAnimation(std::string_view pack,
                                                                 std::string_view armature) const {
    auto figure = assets->skelAssetManager().buildArmature(pack, armature);
    if (!figure) logFault(fmt::format("no armature \"{}\" in the pack \"{}\"", armature, pack));
    // Wraps even a null figure, so callers need not test the pointer; `play` and `isComplete` test
    // for the armature instead.
    return stage::make<SkeletalAnimation>(std::move(figure));
}

std::shared_ptr<SkeletalAnimation> BattleContext::getEffectAnimationData(int fileId, std::string_view armature) const {
    return buildAnimation(QuestRows::stored().fileName(fileId), armature);
}

std::shared_ptr<SkeletalAnimation> BattleContext::getDropItemAnimation(int dropItemType) {
    // Unlike `buildAnimation`, this can answer null, so the caller has to check.
    if (dropItemType == DropItemType::GOLD) return nullptr;
    return VantorCommonAssetManager::instance().getItemAnimation(dropItemType);
}

bool BattleContext::play(const SkeletalAnimation& animation, std::string_view motion) {
    const auto& armature = animation.armature();
    if (!armature) return false; // logged when it was built
    if (!armature->has(motion)) {
        logFault(fmt::format("no motion \"{}\" in the armature \"{}\"", motion, armature->name()));
        // The armature has not been touched and stays in the motion it had.
        return false;
    }
    armature->play(motion);
    return true;
}

bool BattleContext::isComplete(const SkeletalAnimation& animation) {
    // Without an armature the answer is true, so whoever waits for the end is not held up forever.
    return !animation.armature() || animation.armature()->isComplete();
}

void BattleContext::logFault(const std::string& what) {
    ErrorLogger::logError(GameError("battle: " + what, 0));
}

std::shared_ptr<BattleUnit> BattleContext::makeUnit(const QuestUnitData& record) const {
    const std::string& pack = record.masterUnitData.mst_unit_file_id;
    auto figure = assets->skelAssetManager().buildArmature(pack);
    if (!figure) {
        logFault(fmt::format("no figure \"{}\"", pack));
        figure = standIn(*this);
    }
    if (figure) {
        SkeletalUtil::setHeadsHighData(*figure, record.masterUnitClientData.heads_high_data);
        figure->stopAt("wait");
    }
    return stage::make<BattleUnit>(std::move(figure), container->getUnitsLayer(), assets->skelAssetManager());
}

BattleUnit& BattleContext::addUnit(const UnitState& state) {
    const auto unit = container->getUnitsLayer(BattleUnit::UNITS).addChild(makeUnit(state.questUnitData));
    // From here on `pictureOf` and the Watcher can find the unit by its state.
    units->add(state, unit);
    // A dead unit is hidden rather than left out, so that `pictureOf` does not throw for it.
    if (!state.isAlive()) unit->setVisible(false);
    return *unit;
}

BattleUnit& BattleContext::pictureOf(const UnitState& state) const {
    BattleUnit* const unit = units->find(state);
    if (!unit) throw std::logic_error("a unit of the battle has no picture");
    return *unit;
}

stage::Point BattleContext::muzzleOf(const UnitState& state) const {
    const BattleUnit& unit = pictureOf(state);
    // A unit without an armature is treated like a figure without the slot: the shot starts from
    // its middle.
    const stage::Armature::Slot* const slot = unit.armature() ? unit.armature()->slot("fire_pos") : nullptr;
    if (!slot) {
        logFault("no slot \"fire_pos\" in the figure \"" + state.questUnitData.masterUnitData.mst_unit_file_id + "\"");
        return unit.middle();
    }
    // The pivot lies on the bone, however the figure is turned or sized.
    const stage::DisplayObject& display = *slot->display();
    // Carries the point from the picture's own coordinates into those of the effect layer, where
    // shots are drawn.
    return display.convert({display.pivotX(), display.pivotY()}, container->getEffectLayer());
}

void BattleContext::hideAndSetBackgroundColor(std::uint32_t color) const {
    // The stage's colour lies behind everything, so it shows only once the background layer is
    // hidden.
    stage::Stage::instance().setColor(color);
    container->setBgLayerVisible(false);
}
