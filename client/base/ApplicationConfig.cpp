/*
 * Fills the configuration in two steps. The constructor takes the addresses from Settings, by
 * environment and platform, and sets the default tables. parseData then passes each member of an
 * answer to the read overload that fits the type of its field. Tables and lists call read again
 * for their items, so a nested table needs no code of its own.
 */
#include "client/base/ApplicationConfig.h"

#include "client/base/CommonConstant.h"
#include "client/base/Settings.h"

#include <charconv>

namespace {

using stage::Value;

// An environment that is none of the three named here gets the address for development.
std::string contentsBase() {
    const Settings& settings = Settings::instance();
    if (settings.environment == EnvironmentKey::PRODUCTION) return settings.contentsProduction;
    if (settings.environment == EnvironmentKey::STAGING) return settings.contentsStaging;
    if (settings.environment == EnvironmentKey::PLANNER) return settings.contentsPlanner;
    return settings.contentsDevelop;
}

// The overload is chosen by the field's type. Those for single values must stand above the
// templates: for an int or a double, a template finds only the functions declared before it.
void read(const Value& value, int& number) {
    number = value.toInt32();
}
void read(const Value& value, double& number) {
    number = value.toReal();
}
void read(const Value& value, std::string& text) {
    text = value.toText();
}
// Sets both texts together, so no end of an older window stays beside a new start.
void read(const Value& value, ApplicationConfig::Window& window) {
    window = {value["start_str"].toText(), value["end_str"].toText()};
}
void read(const Value& value, ApplicationConfig::CharismaItem& item) {
    item = {value["item_type"].toInt32(), value["item_id"].toInt32(), value["rate"].toInt32()};
}
// Begins with an empty list, so nothing of the old one is left behind the new items.
template <class T> void read(const Value& value, std::vector<T>& list) {
    list.clear();
    for (const Value& item : value.items()) read(item, list.emplace_back());
}
// Keyed by a number, which may stand behind a word: "3" or "no_3". A list counts from 0.
template <class T> void read(const Value& value, std::map<int, T>& table) {
    table.clear();
    for (const auto& [name, item] : value.members()) {
        // Takes the digits at the end of the name. In "no_3" the last other character is at 2, so
        // they start at 3. In "3" there is none, and npos + 1 wraps round to 0, the whole name.
        const std::string_view digits = std::string_view(name).substr(name.find_last_not_of("0123456789") + 1);
        int key = 0;
        // A name without digits at its end, or with a number too large for an int, is skipped.
        // Names with the same number, like "3" and "no_3", share one entry.
        if (std::from_chars(digits.data(), digits.data() + digits.size(), key).ec == std::errc())
            read(item, table[key]);
    }
    // The size before each insertion is the next key, so a list of 5 and 7 becomes 0: 5 and 1: 7.
    if (value.isList())
        for (const Value& item : value.items()) read(item, table[static_cast<int>(table.size())]);
}

} // namespace

// The platform's folder is joined to the base as it stands, so the base must bring its own slash
// at the end. In the table of rarities, a base of 3 with a material of 5 finds 100, and a base of
// 6 with the same material finds 10.
ApplicationConfig::ApplicationConfig()
    : contentsURLDesktop(contentsBase() + "3/"), contentsURLIOs(contentsBase() + "1/"),
      contentsURLAndroid(contentsBase() + "2/"), storeURLIOs(Settings::instance().storeIos),
      storeURLAndroid(Settings::instance().storeAndroid),
      activeSkillLevelDiffRarities{{3, {{3, 20}, {4, 50}, {5, 100}, {6, 200}}},
                                   {4, {{3, 10}, {4, 20}, {5, 50}, {6, 100}}},
                                   {5, {{3, 5}, {4, 10}, {5, 20}, {6, 50}}},
                                   {6, {{3, 1}, {4, 5}, {5, 10}, {6, 20}}}},
      activeSkillLevelUpRates{{1, 1},   {2, 1},   {3, 1},   {4, 1},   {5, 0.8},
                              {6, 0.8}, {7, 0.8}, {8, 0.6}, {9, 0.6}, {10, 0.3}},
      activeSkillLevelLimits{{1, 1}, {2, 1}, {3, 3}, {4, 5}, {5, 7}, {6, 10}}, unionBattlePeriod{
                                                                                   {1, {"08:00:00", "08:30:00"}},
                                                                                   {2, {"12:00:00", "12:30:00"}},
                                                                                   {3, {"19:00:00", "19:30:00"}},
                                                                                   {4, {"22:30:00", "23:00:00"}}} {}

// Can be called again with each answer; fields that it doesn't bring stay as the last call left
// them. contentsTimestamp isn't set here.
void ApplicationConfig::parseData(const Value& data) {
    const auto take = [](const Value& value, auto& field) {
        if (!value.isNone()) read(value, field);
    };
    take(data["contents_url_desktop"], contentsURLDesktop);
    take(data["contents_url_iOS"], contentsURLIOs);
    take(data["contents_url_android"], contentsURLAndroid);
    take(data["store_url_ios"], storeURLIOs);
    take(data["store_url_android"], storeURLAndroid);
    // Only the number 1 turns invitations on; another value that is present turns them off.
    if (const Value& enabled = data["invitation_enabled"]; !enabled.isNone()) invitationEnabled = enabled.toReal() == 1;
    take(data["unit_strengthen_cost_scale"], unitStrengthenCostScale);
    take(data["unit_evolution_cost_scale"], unitEvolutionCostScale);
    take(data["unit_contract_cost_scale"], unitContractCostScale);
    take(data["unit_sell_price_scale"], unitSellPriceScale);
    take(data["active_skill_level_diff_rarities"], activeSkillLevelDiffRarities);
    // Must be a list: reading anything else would first clear the default bonuses and then find no
    // items to put in their place.
    if (data["active_skill_level_up_rate_bonuses"].isList())
        take(data["active_skill_level_up_rate_bonuses"], activeSkillLevelUpRateBonuses);
    take(data["active_skill_level_up_rates"], activeSkillLevelUpRates);
    take(data["active_skill_level_max"], activeSkillLevelLimits);
    take(data["active_skill_level_base_rarity_greater_than"], activeSkillLevelBaseRarityGreaterThan);
    take(data["active_skill_level_material_rarity_greater_than"], activeSkillLevelMaterialRarityGreaterThan);
    take(data["union_create_necessary"]["clear_quest_id"], unionUnlockRequiredQuestId);
    take(data["union_create_necessary"]["rank"], unionCreateRequiredRank);
    take(data["union_chat_retrive_interval"], unionChatRetriveInterval);
    take(data["union_battle_status_retrive_interval"], unionBattleStatusRetriveInterval);
    // Replaces all windows at once: an answer that brings only windows 1 and 2 leaves two of them,
    // not four.
    take(data["union_battle_period"], unionBattlePeriod);
    take(data["union_battle_loss_time"], unionBattleLossTime);
    take(data["union_battle_bg_id_1"], unionBattleBgId_1);
    take(data["union_battle_bg_id_2"], unionBattleBgId_2);
    take(data["union_battle_bg_id_3"], unionBattleBgId_3);
    take(data["union_battle_bgm_id"], unionBattleBGMId);
    take(data["union_battle_normal_skill_rate"], unionBattleNormalSkillRate);
    take(data["union_battle_hard_skill_rate"], unionBattleHardSkillRate);
    take(data["union_battle_expert_skill_rate"], unionBattleExpertSkillRate);
    // Goes through three overloads: the table by number, the list of each window, and the single
    // item in it.
    take(data["union_charisma_item"], unionCharismaItem);
    take(data["max_friend_point"], maxFriendPoint);
}
