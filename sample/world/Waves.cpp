/*
 * Loads quests, their waves and the reference parties from text files, and builds the enemy data
 * of a battle. readLines feeds lines to a parser and adds file and line number to whatever it
 * throws; read and parties supply those parsers. enemyData then joins a quest's fighters with unit
 * rows and stats, and draws their drops with the caller's random numbers. Quests are kept after
 * the first reading, parties are not.
 */
#include "sample/world/Waves.h"

#include "sample/world/Growth.h"
#include "sample/world/Names.h"
#include "sample/world/Tables.h"

#include <fmt/format.h>

#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

using stage::Value;

namespace sample {

namespace {

// The item_type values of the drops that are built here.
constexpr int GOLD = 1, UNIT = 4, EVOLUTION_ITEM = 5;

// Beasts last longer than the player's own units of their level, so that a wave is more than one blow.
constexpr double ENDURANCE = 1.5;

// How often a beast comes along with the player, in percent by its rarity.
constexpr int FOLLOWS[] = {0, 40, 20, 8, 3, 2, 1};

// An item, or else a unit, and how often it is found.
Find find(const std::string& text) {
    // The last space is the border, so names may hold spaces: "Blue Stone 25" gives "Blue Stone"
    // and 25.
    const std::size_t gap = text.rfind(' ');
    const std::string name = text.substr(0, gap);
    const int percent = std::stoi(text.substr(gap + 1));
    // Items are tried first and win over a unit of the same name. A name that is neither ends in
    // the exception of unitNamed.
    for (const auto& item : masterRows<MEvolutionItemModelData>())
        if (item.name == name) return {EVOLUTION_ITEM, item.mst_evolution_item_id, percent};
    return {UNIT, unitNamed(name), percent};
}

std::vector<Fighter> fighters(const std::string& text) {
    std::vector<Fighter> all;
    for (const std::string& one : split(text, ", ")) {
        // Name, level and, if given, endurance after one letter: "ポロン 10 x2.5" has 2.5 times the
        // usual hit points. Without the third word it is 1.
        const auto words = split(one, " ");
        all.push_back({.unit = unitNamed(words.at(0)),
                       .level = std::stoi(words.at(1)),
                       .endurance = words.size() > 2 ? std::stod(words[2].substr(1)) : 1});
    }
    return all;
}

// Hands over the lines that are no remarks, and says where a fault stands.
void readLines(const std::string& file, const std::function<void(const std::string&)>& take) {
    std::ifstream in(SOURCE_FOLDER "/sample/data/" + file);
    if (!in) throw std::runtime_error("sample/data/" + file + " is missing");
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        // Remarks and empty lines count too, so the number matches what an editor shows.
        ++number;
        if (line.empty() || line.starts_with('#')) continue;
        try {
            take(line);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("sample/data/{}, line {}: {}", file, number, error.what()));
        }
    }
}

std::map<int, QuestWaves> read(const std::string& file) {
    std::map<int, QuestWaves> quests;
    // The quest that indented lines belong to. A wave before the first quest makes at() throw, as
    // long as no quest has the id 0.
    int current = 0;
    readLines(file, [&](const std::string& line) {
        if (line.starts_with(' ')) {
            quests.at(current).waves.push_back(fighters(line.substr(line.find_first_not_of(' '))));
            return;
        }
        // A quest line such as "12 Forest | 30 500 | ポロン 20" gives id 12, name "Forest", 30 exp,
        // 500 gold and one find. The third part needs at least one find, since empty text throws
        // in find.
        const auto parts = split(line, " | ");
        current = std::stoi(parts[0]);
        // An id that comes twice continues the same quest: name, exp and gold are replaced, finds
        // and waves are added.
        QuestWaves& quest = quests[current];
        quest.name = parts[0].substr(parts[0].find(' ') + 1);
        std::istringstream(parts.at(1)) >> quest.exp >> quest.gold;
        for (const std::string& one : split(parts.at(2), ", ")) quest.finds.push_back(find(one));
    });
    return quests;
}

} // namespace

const std::map<int, QuestWaves>& questWaves() {
    // Read on the first call. If that throws, the next call tries again, as with any static local.
    static const auto all = read("waves.txt");
    return all;
}

const std::map<int, QuestWaves>& eventQuestWaves() {
    static const auto all = read("event_waves.txt");
    return all;
}

Value enemyData(const QuestWaves& quest, const std::function<double()>& random, double dropFactor) {
    // Counted over all waves, because the gold is shared among all enemies of the quest.
    std::size_t enemies = 0;
    for (const auto& wave : quest.waves) enemies += wave.size();

    Value data = Value::list();
    for (const auto& wave : quest.waves) {
        Value places;
        for (std::size_t place = 1; place <= 4; ++place) {
            const std::string position = fmt::format("position_{}_", place);
            // Each wave describes four places; an empty one has just its id, which is 0.
            if (place > wave.size()) {
                places.set(position + "id", 0);
                continue;
            }
            const Fighter& enemy = wave[place - 1];
            const MUnitModelData& unit = units().at(enemy.unit);
            const Stats stats = statsAt(unit, enemy.level);
            Value drops = Value::list();
            const auto drop = [&](int type, int id, int count, double percent) {
                // Every possible drop uses one random number, also a certain one, so a change in
                // the order of drops changes what a seeded `random` yields. With a factor of 2, 20
                // percent passes below 0.4.
                if (random() * 100 < percent * dropFactor)
                    drops.add(Value{{"item_type", type}, {"item_id", id}, {"item_num", count}});
            };
            // Whole-number division: 500 gold on 3 enemies is 166 each, and the remaining 2 are
            // not handed out. The count cannot be 0 here, as this line runs for an enemy.
            drop(GOLD, 0, quest.gold / static_cast<int>(enemies), 100);
            // The rarity is used as an index without a check and must lie between 0 and 6. At 0
            // the unit does not follow.
            drop(UNIT, enemy.unit, 1, FOLLOWS[unit.def_rarity]);
            for (const Find& find : quest.finds) drop(find.itemType, find.itemId, 1, find.percent);

            places.set(position + "id", enemy.unit);
            places.set(position + "level", enemy.level);
            // Both factors are applied before truncation: 101 hit points with endurance 1 become
            // 151. The other stats go out unchanged.
            places.set(position + "hp", static_cast<int>(stats.hp * ENDURANCE * enemy.endurance));
            places.set(position + "attack", stats.attack);
            places.set(position + "defense", stats.defense);
            places.set(position + "speed", stats.speed);
            places.set(position + "active_skill_1_level", 1);
            places.set(position + "active_skill_2_level", 1);
            places.set(position + "drop_items", drops);
        }
        data.add(places);
    }
    return data;
}

std::map<int, Party> parties() {
    std::map<int, Party> all;
    readLines("parties.txt", [&](const std::string& line) {
        const auto parts = split(line, " | ");
        // Id, fighters and helper, parted by " | ". Of the helper's list the first fighter counts,
        // and a later line with the same id replaces the earlier one.
        all[std::stoi(parts.at(0))] = {fighters(parts.at(1)), fighters(parts.at(2)).front()};
    });
    return all;
}

} // namespace sample
