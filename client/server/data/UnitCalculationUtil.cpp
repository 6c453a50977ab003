/*
 * Works out unit growth from master rows and the tables in ApplicationConfig, without keeping
 * state. Sums are formed in double and cut by toInt32 at each step, so merging or reordering steps
 * can change a result by one. The skill forecast builds on the smaller methods:
 * getIsSkillLevelUpable picks who counts, and getNextLevelUpSkillNumber picks which skill rises
 * next.
 */
#include "client/server/data/UnitCalculationUtil.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/units.h"
#include "stage/base/numbers.h"

#include <algorithm>
#include <cmath>

using stage::toInt32;

namespace {

constexpr double SAME_ATTRIBUTE_SCALE = 1.5;
constexpr double COST_OF_A_LEVEL = 100, COST_OF_CHARISMA = 1000;
constexpr int CERTAIN = 100;      // percent
constexpr int MOST_LEVELS = 9999; // that are tried one by one, whatever the server says

// What the configuration lacks is no number, which makes 0 of every sum and product that it enters.
template <class Number> double entry(const std::map<int, Number>& table, int key) {
    const auto found = table.find(key);
    return found == table.end() ? NAN : static_cast<double>(found->second);
}

// The outer key is the base unit's rarity, the inner one the material's.
double materialPoints(int baseRarity, int materialRarity) {
    const auto& table = ApplicationConfig::instance().activeSkillLevelDiffRarities;
    const auto row = table.find(baseRarity);
    return row == table.end() ? NAN : entry(row->second, materialRarity);
}

// The index is the number of materials that count, so entry 0 is read when there are none. A count
// past the end gives NAN, which wipes out the points gathered so far.
double countBonus(std::size_t count) {
    const std::vector<int>& bonuses = ApplicationConfig::instance().activeSkillLevelUpRateBonuses;
    return count < bonuses.size() ? static_cast<double>(bonuses[count]) : NAN;
}

// All three curves run from `first` at level 1 to `last` at the top level and differ in between.
// From 100 to 200 with 11 levels, level 6 gives 172 on the fast curve, 150 on the medium and 127
// on the slow one. An unknown growth type starts from `before`.
int grown(const MUnitModelData& unit, int currentLevel, int first, int last, int before) {
    const double top = unit.max_level, level = currentLevel, gain = static_cast<double>(last) - first;
    int value = before;
    switch (unit.growth_type_params) {
    case MUnitModel::GROWTH_TYPE_PARAMS_FAST:
        value = toInt32(last - 2 * gain / (top * (top - 1)) * ((top - level) * (top - level + 1) / 2));
        break;
    case MUnitModel::GROWTH_TYPE_PARAMS_MEDIUM:
        value = toInt32(first + gain * (level - 1) / (top - 1));
        break;
    case MUnitModel::GROWTH_TYPE_PARAMS_SLOW:
        value = toInt32(first + 2 * gain / (top * (top - 1)) * (level * (level - 1) / 2));
        break;
    default:
        break;
    }
    // Only levels from 1 to the top are held between `first` and `last`; outside them the raw
    // value is returned. The limits also serve a unit with a single level: its curve divides by
    // zero, the NaN becomes 0, and this lifts it to `first`.
    return level > 0 && level <= top ? std::min(std::max(value, first), last) : value;
}

} // namespace

TUserUnitModelData UnitCalculationUtil::getUnitParameters(const MUnitModelData& masterUnitData, int currentLevel,
                                                          TUserUnitModelData result) {
    const MUnitModelData& unit = masterUnitData;
    result.hp = grown(unit, currentLevel, unit.def_hp, unit.max_hp, result.hp);
    result.attack = grown(unit, currentLevel, unit.def_attack, unit.max_attack, result.attack);
    result.defense = grown(unit, currentLevel, unit.def_defense, unit.max_defense, result.defense);
    result.speed = grown(unit, currentLevel, unit.def_speed, unit.max_speed, result.speed);
    return result;
}

// The scale makes max_exp the need of level 99: 98 * 50 / 49 is 100, and 100 to the power 2.5 is
// 100000. With a max_exp of 100000, level 1 needs 0 and level 50 needs 17677.
int UnitCalculationUtil::getRequiredExp(const MUnitModelData& masterUnitData, int targetLevel) {
    return toInt32(masterUnitData.max_exp / 100000.0 * std::pow((targetLevel - 1.0) * 50 / 49, 2.5));
}

// Climbs from the present level until one needs more than the total, and returns the level before
// it. With a max_exp of 100000, levels 2, 3 and 4 need 1, 5 and 16, so a total of 10 reaches level
// 3. If no level tried is too dear, the answer is max_level.
int UnitCalculationUtil::getReachLevel(const TUserUnitModelData& userUnitData, const MUnitModelData& masterUnitData,
                                       int addExp) {
    // Added as double, since the sum of two ints could overflow.
    const int total = toInt32(static_cast<double>(userUnitData.exp) + addExp);
    const int last = std::min(masterUnitData.max_level, MOST_LEVELS);
    for (int level = std::max(1, userUnitData.level); level <= last; ++level) {
        if (total < getRequiredExp(masterUnitData, level)) return level - 1;
    }
    return masterUnitData.max_level;
}

int UnitCalculationUtil::getStrengthenExp(const MUnitModelData& baseMasterUnitData,
                                          const std::vector<TUserUnitModelData>& materialUserUnitDataList) {
    int total = 0;
    for (const TUserUnitModelData& material : materialUserUnitDataList) {
        const auto master = MUnitModel::findone({{"mst_unit_id", material.mst_unit_id}});
        if (!master) continue;
        const double scale = master->def_attribute == baseMasterUnitData.def_attribute ? SAME_ATTRIBUTE_SCALE : 1;
        // Cut for each material, not for the sum: level 3 with a material value of 15 and the same
        // attribute gives 67 of 67.5, and two of them give 134, not 135.
        const double share = toInt32(static_cast<double>(material.level) * master->material_value * scale);
        total = toInt32(total + share);
    }
    return total;
}

int UnitCalculationUtil::getStrengthenCost(const TUserUnitModelData& baseUserUnitData,
                                           const std::vector<TUserUnitModelData>& materialUserUnitDataList) {
    // Without this, the base unit's own charisma would be charged even with no materials.
    if (materialUserUnitDataList.empty()) return 0;
    double charisma = baseUserUnitData.charisma;
    for (const TUserUnitModelData& material : materialUserUnitDataList) charisma += material.charisma;
    const auto count = static_cast<double>(materialUserUnitDataList.size());
    // A base at level 10 with charisma 2 and two materials of charisma 1 cost 10 * 2 * 100 + 4 *
    // 1000 = 6000, before the configured scale is applied and cut again.
    const double cost = toInt32(baseUserUnitData.level * count * COST_OF_A_LEVEL + charisma * COST_OF_CHARISMA);
    return toInt32(cost * ApplicationConfig::instance().unitStrengthenCostScale);
}

// Gathers points from the unit's saved bonus, the materials and their number, then spends them
// level by level. With 15 points and rates of 10 and then 8, the first level is certain and costs
// 10 points; the other 5 give 40 percent, so the result is 140.
int UnitCalculationUtil::getStrengthenSkillLevelUpProbability(
    const TUserUnitModelData& baseUserUnitData, const MUnitModelData& baseMasterUnitData,
    const std::vector<MUnitModelData>& materialMasterUnitDataList) {
    if (!getIsSkillLevelUpable(baseMasterUnitData)) return 0;
    int points = baseUserUnitData.skill_level_up_bonus_rate;
    std::size_t count = 0;
    for (const MUnitModelData& material : materialMasterUnitDataList) {
        // Materials have a rarity threshold of their own, and those that fail it do not raise the
        // count either.
        if (!getIsSkillLevelUpable(material, true)) continue;
        ++count;
        points = toInt32(points + materialPoints(baseMasterUnitData.def_rarity, material.def_rarity));
    }
    points = toInt32(points + countBonus(count));

    // A copy, so that levels can be raised in trial. Each round raises one by 1, so the loop ends
    // at the skill limit at the latest.
    TUserUnitModelData unit = baseUserUnitData;
    int result = 0;
    // Points that are left when no skill can rise any more are dropped.
    while (const int number = getNextLevelUpSkillNumber(unit, baseMasterUnitData)) {
        int& level = number == 1 ? unit.active_skill_1_level : unit.active_skill_2_level;
        // The rate belongs to the level to be reached. If the table lacks it, the percentage
        // becomes 0 and the loop ends there.
        const double rate = entry(ApplicationConfig::instance().activeSkillLevelUpRates, level + 1);
        const int percent = toInt32(points * rate);
        if (percent < CERTAIN) return result + percent;
        ++level;
        result += CERTAIN;
        // The price of a certain level is cut before it is taken off: at a rate of 8 it is 12
        // points, not 12.5.
        points = toInt32(static_cast<double>(points) - toInt32(CERTAIN / rate));
    }
    return result;
}

// The first skill goes up to the limit before the second gets anything. A skill id of 0 means that
// the unit lacks that skill.
int UnitCalculationUtil::getNextLevelUpSkillNumber(const TUserUnitModelData& userUnitData,
                                                   const MUnitModelData& masterUnitData) {
    if (!getIsSkillLevelUpable(masterUnitData)) return 0;
    const int limit = getMaxSkillLevel(masterUnitData);
    if (masterUnitData.def_active_skill_1 > 0 && userUnitData.active_skill_1_level < limit) return 1;
    if (masterUnitData.def_active_skill_2 > 0 && userUnitData.active_skill_2_level < limit) return 2;
    return 0;
}

// A rarity that the table lacks has a limit of 0, so its skills cannot rise.
int UnitCalculationUtil::getMaxSkillLevel(const MUnitModelData& masterUnitData) {
    return toInt32(entry(ApplicationConfig::instance().activeSkillLevelLimits, masterUnitData.def_rarity));
}

// The thresholds are inclusive, whatever GreaterThan suggests: a rarity equal to the configured
// one passes. Base and material alike must be of the normal material type.
bool UnitCalculationUtil::getIsSkillLevelUpable(const MUnitModelData& masterUnitData, bool isMaterial) {
    const ApplicationConfig& config = ApplicationConfig::instance();
    const int lowest =
        isMaterial ? config.activeSkillLevelMaterialRarityGreaterThan : config.activeSkillLevelBaseRarityGreaterThan;
    return masterUnitData.def_rarity >= lowest && masterUnitData.material_type == MUnitModel::MATERIAL_TYPE_NORMAL;
}
