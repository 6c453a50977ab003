// Stands in for the server while the tutorial runs: writes units, deck and status as the server would have left them,
// and hands out its answers. What depends on the companion follows the attribute in the tutorial's row.
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/quests.h"
#include "stage/data/Value.h"

#include <array>
#include <memory>

struct QuestData;

class TutorialData final {
public:
    // The ids of owned units. Each is also the `mst_unit_id`; only the second material has another, since both
    // materials are of one master.
    static constexpr int RECRUIT_ID = 44; // won in the first battle, and put into the deck
    static constexpr std::array MATERIAL_IDS = {129, 130};

    [[nodiscard]] static bool hasCompanion(); // one has been chosen; all that follows relies on it
    [[nodiscard]] static int companionId();

    // Each writes the rows that its battle needs, and makes the quest from them.
    [[nodiscard]] static std::shared_ptr<QuestData> setUpBattle1();
    [[nodiscard]] static std::shared_ptr<QuestData> setUpBattle2();

    static void setUserUnitData1();   // in place of all units: the companion and the spoils of the first battle
    static void setUserUnitData2();   // adds the friend of the second battle
    static void updateUserUnitData(); // the companion after the fusion
    static void delMaterials();
    static void setBeforeDeckData(); // the companion alone
    static void setAfterDeckData();  // with the recruit
    // After each battle, and before its result view is made: the rank-up window reads the status.
    static void setUserStatusData();
    static void setUserStatusData2();
    static void delTutorialData(); // all units and decks

    [[nodiscard]] static MQuestModelData getMasterQuestData();
    [[nodiscard]] static MQuestModelData getMasterQuestData2();
    [[nodiscard]] static TUserUnitModelData getFriendData();
    [[nodiscard]] static TUserUnitModelData getFriendData2();
    // What starts a quest.
    [[nodiscard]] static stage::Value getBattleEnemyData1();
    [[nodiscard]] static stage::Value getBattleEnemyData2();
    // Whole answers, with their "data".
    [[nodiscard]] static stage::Value getClearQuestAPIData();
    [[nodiscard]] static stage::Value getClearQuestAPIData2();
    [[nodiscard]] static stage::Value getStrengthenAPIDummyData();

    TutorialData() = delete;
};
