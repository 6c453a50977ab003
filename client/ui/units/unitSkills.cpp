/*
 * Gathers the texts of a unit's four skills from the master tables and finds their icons. A lookup
 * that fails leaves an entry with nothing but its kind. The icons of leader skill and special
 * ability are common textures, while that of an active skill has to be queued with enqueueIcon and
 * loaded before icon can fetch it.
 */
#include "client/ui/units/unitSkills.h"

#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/database/data/player.h"
#include "client/database/model/units.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

namespace {

// Queueing and fetching both use this name, so they have to go on sharing it. Only the queued path
// has a folder and an extension.
std::string iconName(int activeSkillId) {
    return "iconSkill_force_" + TextUtil::fixDigit(activeSkillId, 4);
}

template <class Row> UnitSkill asStored(UnitSkill::Kind kind, const std::optional<Row>& row) {
    return row ? UnitSkill{.kind = kind, .name = row->name, .description = row->description} : UnitSkill{.kind = kind};
}

// The level is worked in before the description is read, so the text has that level's numbers.
// Without a row activeSkillId stays 0, even if an id was asked for, and no icon is requested then.
UnitSkill atLevel(UnitSkill::Kind kind, int id, int level) {
    const auto row = BattleUnitUtil::setSkillLevelEffectToActiveSkill(
        level, MActiveSkillModel::findone({{"mst_active_skill_id", id}}));
    if (!row) return {.kind = kind};
    return {kind, row->name, BattleUnitUtil::replaceDescription(row), id, level};
}

} // namespace

void UnitSkill::enqueueIcon(VantorAssetManager& assets) const {
    // Units may share a skill, and the check keeps its file from being queued twice.
    if (activeSkillId != 0 && !assets.getHasQueueByName(iconName(activeSkillId)))
        assets.enqueue("skillIcon/" + iconName(activeSkillId) + ".png");
}

stage::TexturePtr UnitSkill::icon(const VantorAssetManager& assets) const {
    if (kind == LEADER) return commonTexture("iconSkill_leader");
    if (kind == SPECIAL_ABILITY) return commonTexture("iconSkill_specialAbility");
    return activeSkillId != 0 ? assets.getTexture(iconName(activeSkillId)) : nullptr;
}

// The entries have to stay in the order of UnitSkill::Kind, since the array is indexed by it.
UnitSkills unitSkills(const TUserUnitModelData& unit, const MUnitModelData& master) {
    return {
        asStored(UnitSkill::LEADER, MLeaderSkillModel::findone({{"mst_leader_skill_id", master.def_leader_skill}})),
        atLevel(UnitSkill::ACTIVE_1, master.def_active_skill_1, unit.active_skill_1_level),
        atLevel(UnitSkill::ACTIVE_2, master.def_active_skill_2, unit.active_skill_2_level),
        asStored(UnitSkill::SPECIAL_ABILITY,
                 MPassiveSkillModel::findone({{"mst_passive_skill_id", master.def_passive_skill}})),
    };
}
