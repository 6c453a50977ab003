// Who stands in the way: the waves of every quest, from sample/data/waves.txt and event_waves.txt.
#pragma once

#include "stage/data/Value.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace sample {

struct Fighter {
    int unit = 0, level = 1;
    double endurance = 1; // times the hit points of others
};

struct Find {
    int itemType = 0, itemId = 0, percent = 0; // of each enemy
};

struct QuestWaves {
    std::string name;
    int exp = 0, gold = 0; // for a win; the enemies carry the gold among them
    std::vector<Find> finds;
    std::vector<std::vector<Fighter>> waves; // in places 1 to 4, from the first wave to the last
};

// By the id of the quest or event quest.
[[nodiscard]] const std::map<int, QuestWaves>& questWaves();
[[nodiscard]] const std::map<int, QuestWaves>& eventQuestWaves();

// The "enemy_data" of a start answer. What the enemies will drop is drawn here, with `random` in [0, 1). A campaign
// makes each drop `dropFactor` times as likely.
[[nodiscard]] stage::Value enemyData(const QuestWaves& quest, const std::function<double()>& random,
                                     double dropFactor = 1);

// The party that each quest list is made for, by its id, to measure the balance with: sample/data/parties.txt.
struct Party {
    std::vector<Fighter> units;
    Fighter helper;
};
[[nodiscard]] std::map<int, Party> parties();

} // namespace sample
