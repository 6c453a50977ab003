// What the server may change without a new build: addresses, costs, chances, the union's times. Each run begins with
// the defaults; every answer that brings a configuration lays it over them.
#pragma once

#include "client/base/Run.h"
#include "stage/data/Value.h"

#include <map>

class ApplicationConfig final : public Singleton<ApplicationConfig> {
public:
    // One of the union's daily battles, as "HH:mm:ss" in Japan.
    struct Window {
        std::string start_str, end_str;
    };
    // What may be won in one of them.
    struct CharismaItem {
        int item_type = 0, item_id = 0, rate = 0;
    };

    // Members that are absent or null keep the value they have; tables are replaced as a whole.
    void parseData(const stage::Value& data);

    std::string contentsTimestamp; // asked for with every download; empty until an answer has brought one
    std::string contentsURLDesktop, contentsURLIOs, contentsURLAndroid;
    std::string storeURLIOs, storeURLAndroid;
    bool invitationEnabled = false;

    int unitStrengthenCostScale = 1, unitEvolutionCostScale = 1, unitContractCostScale = 1, unitSellPriceScale = 1;

    std::map<int, std::map<int, int>> activeSkillLevelDiffRarities;   // by the base's rarity, then the material's
    std::vector<int> activeSkillLevelUpRateBonuses{0, 0, 0, 0, 0, 3}; // by the number of materials that count
    std::map<int, double> activeSkillLevelUpRates;                    // by the level to be reached
    std::map<int, int> activeSkillLevelLimits;                        // by rarity
    int activeSkillLevelBaseRarityGreaterThan = 3, activeSkillLevelMaterialRarityGreaterThan = 3; // both included

    int unionUnlockRequiredQuestId = 34, unionCreateRequiredRank = 15;
    int unionChatRetriveInterval = 60, unionBattleStatusRetriveInterval = 60; // seconds
    std::map<int, Window> unionBattlePeriod;                                  // by the window's number, from 1
    int unionBattleLossTime = 600;                                            // seconds
    int unionBattleBgId_1 = 1, unionBattleBgId_2 = 2, unionBattleBgId_3 = 3, unionBattleBGMId = 0;
    int unionBattleNormalSkillRate = 50, unionBattleHardSkillRate = 70, unionBattleExpertSkillRate = 90; // percent
    std::map<int, std::vector<CharismaItem>> unionCharismaItem; // by the window's number
    int maxFriendPoint = 9999;

private:
    friend Singleton;
    ApplicationConfig();
};
