/*
 * Fills the realm with unions, neighbours and ready-made accounts from tables, and takes a new
 * person from an empty player through the end of the tutorial to the daily gifts. populate hands
 * rows that are new or changed to one function per table, which merges them with what has come
 * about in play. Ready-made accounts and people who finish the tutorial go through the same steps:
 * begin, then units, then decks, then the first gifts. That order matters, because decks refer to
 * units by id and cannot be made without one.
 */
#include "sample/server/people.h"

#include "client/database/data/information.h"
#include "client/database/data/quests.h"
#include "client/database/data/units.h"
#include "client/utils/ItemType.h"
#include "sample/server/rules.h"
#include "sample/server/secrets.h"
#include "sample/world/Names.h"
#include "sample/world/Tables.h"

#include <algorithm>
#include <array>
#include <optional>
#include <stdexcept>

namespace sample {

struct Neighbour { // a line of players.tsv
    int player_id = 0, rank = 0, mst_unit_id = 0, level = 0, union_id = 0;
    std::string name, friendship, comment;
};
FIELDS(Neighbour, player_id, name, rank, mst_unit_id, level, union_id, friendship, comment)

struct Account { // a line of accounts.tsv
    int account_id = 0;
    std::string name, mail, password;
    // cleared is the highest quest id that counts as won. units and items below are lists in the
    // notation that entries reads.
    int rank = 0, gold = 0, orb = 0, gift_orb = 0, medal = 0, friend_point = 0, max_unit = 0, cleared = 0, union_id = 0,
        union_cp = 0, suspended = 0;
    std::string units, items, comment;
};
FIELDS(Account, account_id, name, mail, password, rank, gold, orb, gift_orb, medal, friend_point, max_unit, cleared,
       union_id, union_cp, suspended, units, items, comment)

namespace {

constexpr int QUEST_MISSION = 1, LOGIN_MISSION = 3;
constexpr int DECKS = 3, FIRST_BOX = 30;
constexpr int FRIEND_POINTS_FOR_HELP = 30; // units are lent while their owner is away

// Read once and kept for the life of the program, which is what lets temperOf hand out a view into
// a row.
const std::vector<Neighbour>& neighbours() {
    static const std::vector<Neighbour> all = rows<Neighbour>("players");
    return all;
}

void begin(Player& player, const MasterData& master, int id, std::int64_t now) {
    player.unique_id = randomId();
    player.last_login = now;
    player.days = player.days_in_a_row = 1;
    player.status.user_id = id;
    // Player 2 gets 300015838; different ids give different numbers.
    player.status.user_customer_id = std::to_string(300000000 + id * 7919); // what players tell each other
    player.status.max_unit = FIRST_BOX;
    setRank(player, master, 1);
}

// Needs at least one unit, since at(0) throws on none. With three units the first deck holds all
// three and its position_4 stays 0.
void addDecks(Player& player) {
    for (int number = 1; number <= DECKS; ++number) {
        TUserDeckModelData& deck = player.decks.emplace_back(TUserDeckModelData{.user_deck_id = ++player.last_id,
                                                                                .user_id = player.id(),
                                                                                .user_deck_no = number,
                                                                                .primary_flg = number == 1});
        deck.position_1 = player.units.at(0).user_unit_id;
        int* const others[] = {&deck.position_2, &deck.position_3, &deck.position_4};
        // The first one is full, as far as there are units; in the others the leader stands alone.
        for (std::size_t i = 0; number == 1 && i < std::size(others) && i + 1 < player.units.size(); ++i)
            *others[i] = player.units[i + 1].user_unit_id;
    }
}

// What waits for everybody at the end of the tutorial: presents, two rewards, friends and those who want to be.
void addFirstGifts(Player& player, std::int64_t now) {
    for (const Present& present : rows<Present>("presents")) addPresent(player, present);
    // On a new player reward 1 becomes the first mission, the one that playerOf marks as received
    // for accounts with cleared quests.
    for (const int reward : {1, 2}) addMission(player, reward);
    for (const Neighbour& neighbour : neighbours()) {
        const Relation relation{neighbour.player_id, now};
        if (neighbour.friendship == "friend") player.friends.push_back(relation);
        if (neighbour.friendship == "asks" || neighbour.friendship == "waits") player.requests.push_back(relation);
    }
}

// Friendships, union and whatever else has come about in play stay when the line changes.
void takeNeighbour(Realm& realm, const MasterData& master, const Neighbour& neighbour, std::int64_t now) {
    const int id = neighbour.player_id;
    const auto unit = master.get<MUnitModelData>(neighbour.mst_unit_id);
    if (!realm.players.has(id)) {
        Player& newcomer = realm.players.put(id);
        begin(newcomer, master, id, now);
        // populate takes the unions before the players so that they can be found here; a union
        // that is not there leaves the player without one.
        newcomer.union_id = realm.unions.has(neighbour.union_id) ? neighbour.union_id : 0;
        // The later in the list, the longer ago.
        newcomer.last_login = now - (id - neighbours().front().player_id) * 3600 - 600;
        addUnit(newcomer, unit, neighbour.level, now);
        addDecks(newcomer);
    }
    // From here on a newcomer and a known player are treated alike: name, comment, rank and the
    // first unit follow the row.
    Player& player = realm.players.change(id);
    player.status.name = neighbour.name;
    player.status.comment = neighbour.comment;
    setRank(player, master, neighbour.rank);
    TUserUnitModelData& leader = player.units.front();
    const int leaderId = leader.user_unit_id;
    // The assignment replaces the whole unit, and newUnit leaves id and owner unset. The old id
    // goes back in because decks and defenses refer to the unit by it.
    leader = newUnit(unit, neighbour.level, now);
    leader.user_unit_id = leaderId;
    leader.user_id = id;
}

// Who leads a union and how it stands has come about in play; so has all of one that a person leads.
void takeUnion(Realm& realm, Union row) {
    if (const Union* const old = realm.unions.find(row.union_id)) {
        if (realm.players.get(old->master_id).isPlayed()) return;
        // row is a copy, so what came about in play can be written into it before it replaces the
        // old union.
        row.master_id = old->master_id;
        row.rate = old->rate;
        row.unionClass = old->unionClass;
    }
    realm.unions.put(row.union_id, row);
}

// "リコロ 20, ポロン 1 x4": a name, a number, and how often; "all 40" is one of each that can be had. A unit may also
// be "protected", and have "charisma=3" and "bonus=10/5/0/2" (HP, attack, defense, speed).
struct Entry {
    std::string name;
    int number = 0, times = 1;
    bool isProtected = false;
    std::optional<int> charisma;
    std::vector<int> bonuses;
};
// "ポロン 1 x4" gives the name ポロン, number 1 and times 4. Entries are parted by a comma and a space
// and words by a space, so a name cannot contain one; an entry without a number throws.
std::vector<Entry> entries(const std::string& text) {
    std::vector<Entry> result;
    if (text.empty()) return result;
    for (const std::string& part : split(text, ", ")) {
        const std::vector<std::string> words = split(part, " ");
        Entry& entry = result.emplace_back(Entry{.name = words.at(0), .number = std::stoi(words.at(1))});
        for (std::size_t i = 2; i < words.size(); ++i) {
            // Without an equals sign find gives npos, and npos + 1 wraps to 0, so value is then
            // the whole word; the branches for such words do not use it.
            const std::string &word = words[i], value = word.substr(word.find('=') + 1);
            if (word.starts_with('x')) {
                entry.times = std::stoi(word.substr(1));
            } else if (word == "protected") {
                entry.isProtected = true;
            } else if (word.starts_with("charisma=")) {
                entry.charisma = std::stoi(value);
            } else if (word.starts_with("bonus=")) {
                for (const std::string& bonus : split(value, "/")) entry.bonuses.push_back(std::stoi(bonus));
            } else {
                throw std::runtime_error("accounts.tsv: nobody knows the word " + word);
            }
        }
    }
    return result;
}

void addEntry(Player& player, const MUnitModelData& kind, const Entry& entry, std::int64_t now) {
    // For a unit the number is its level, so "all 40" gives level 25 to a kind that ends at 25. In
    // addItems it is an amount.
    TUserUnitModelData& unit = addUnit(player, kind, std::min(entry.number, kind.max_level), now);
    unit.locked = entry.isProtected;
    unit.charisma = std::min(entry.charisma.value_or(unit.charisma), kind.max_charisma);
    if (entry.bonuses.empty()) return;
    // "bonus=" needs all four numbers, because at throws on a shorter list.
    unit.bonus_hp = std::min(entry.bonuses.at(0), kind.max_bonus_hp);
    unit.bonus_attack = std::min(entry.bonuses.at(1), kind.max_bonus_attack);
    unit.bonus_defense = std::min(entry.bonuses.at(2), kind.max_bonus_defense);
    unit.bonus_speed = std::min(entry.bonuses.at(3), kind.max_bonus_speed);
}

void addUnits(Player& player, const std::string& text, std::int64_t now) {
    for (const Entry& entry : entries(text)) {
        // 0 stands for "all", which leaves out the colossi; one that is called by name is still
        // added.
        const int only = entry.name == "all" ? 0 : unitNamed(entry.name);
        for (const auto& [id, unit] : units())
            for (int i = 0; i < entry.times && (only == 0 ? !isColossus(unit) : only == id); ++i)
                addEntry(player, unit, entry, now);
    }
}

void addItems(Player& player, const MasterData& master, const std::string& text, std::int64_t now) {
    for (const Entry& entry : entries(text)) {
        const int only = entry.name == "all" ? 0 : evolutionItemNamed(entry.name);
        for (const auto& item : master.all<MEvolutionItemModelData>())
            if (only == 0 || only == item.mst_evolution_item_id)
                Gifts(player, master, now).give(ItemType::EVOLUTION_ITEM, item.mst_evolution_item_id, entry.number);
    }
}

void clearQuests(Player& player, const MasterData& master, int last) {
    // Quests first: the missions below are chosen by looking for their quest in this list.
    for (const auto& quest : master.all<MQuestModelData>())
        if (quest.mst_quest_id <= last) player.quests.push_back(quest.mst_quest_id);
    for (const auto& mission : master.all<MMissionNoteModelData>())
        if (mission.type == QUEST_MISSION && std::ranges::find(player.quests, mission.value) != player.quests.end())
            addMission(player, mission.mst_mission_note_id);
}

Player playerOf(const Account& account, const MasterData& master, std::int64_t now) {
    Player player;
    begin(player, master, account.account_id, now);
    player.mail = account.mail;
    // The digest takes in unique_id, so begin has to come first, and a later change of unique_id
    // would leave a digest that no longer matches.
    player.password = digest(account.password, player.unique_id);
    player.suspended = account.suspended;
    player.union_id = account.union_id;

    setRank(player, master, account.rank);
    TUserStatusModelData& status = player.status;
    status.name = account.name;
    status.comment = account.comment;
    status.gold = account.gold;
    status.orb = account.orb;
    status.gift_orb = account.gift_orb;
    status.medal = account.medal;
    status.friend_point = account.friend_point;
    status.max_unit = account.max_unit;
    status.union_cp = account.union_cp;
    status.unionTutorialFlg = account.union_id != 0;

    addUnits(player, account.units, now);
    addItems(player, master, account.items, now);
    addDecks(player);
    addFirstGifts(player, now);
    clearQuests(player, master, account.cleared);
    if (!player.quests.empty()) player.missions.front().received = 1;
    if (player.union_id != 0) player.defense_1 = player.decks.front().position_1;

    player.last_login = now - DAY; // so that a new day begins
    // A login on the same day as now finds one day gone by, so welcome raises both to 5 and gives
    // the bonus for five days in a row.
    player.days = player.days_in_a_row = 4;
    return player;
}

// One that nobody has played yet is made anew, but for what ties it to others.
void takeAccount(Realm& realm, const MasterData& master, const Account& account, std::int64_t now) {
    Player player = playerOf(account, master, now);
    if (const Player* const old = realm.players.find(account.account_id)) {
        if (old->isPlayed()) return;
        // The new player is put in place of the old one, so the ties are copied across first; the
        // friends and requests that addFirstGifts has set give way to them.
        player.friends = old->friends;
        player.applies = old->applies;
        player.requests = old->requests;
        player.union_id = old->union_id;
    }
    realm.players.put(account.account_id, std::move(player));
}

} // namespace

void populate(Realm& realm, const MasterData& master, std::int64_t now) {
    // The key carries the sheet because ids may repeat between sheets: "unions/5" and "players/5"
    // are different rows.
    const auto isNew = [&](const char* sheet, int id, const auto& row) {
        return realm.isNew(std::string(sheet) + "/" + std::to_string(id), toValue(row));
    };
    for (const Union& row : rows<Union>("unions")) {
        // One that has dissolved does not come back.
        const bool isFirst = realm.isNew("founded/" + std::to_string(row.union_id));
        if (isNew("unions", row.union_id, row) && (isFirst || realm.unions.has(row.union_id))) takeUnion(realm, row);
    }
    for (const Neighbour& row : neighbours())
        if (isNew("players", row.player_id, row)) takeNeighbour(realm, master, row, now);
    for (const Account& row : rows<Account>("accounts"))
        if (isNew("accounts", row.account_id, row)) takeAccount(realm, master, row, now);
}

const Player* playerWithCustomerId(const Realm& realm, const std::string& customerId) {
    for (const auto& [id, player] : realm.players)
        if (player->status.user_customer_id == customerId && player->hasFinishedTutorial()) return player.get();
    return nullptr;
}

std::string_view temperOf(int playerId) {
    const auto found = std::ranges::find(neighbours(), playerId, &Neighbour::player_id);
    return found == neighbours().end() ? std::string_view() : found->friendship;
}

// A player from here has rank 1 and neither units nor decks; those come with endTutorial.
Player& addPlayer(Realm& realm, const MasterData& master, std::int64_t now) {
    const int id = realm.players.nextId();
    Player& player = realm.players.put(id);
    begin(player, master, id, now);
    return player;
}

std::string renewLogin(Player& player) {
    std::string login = randomId();
    // One digest is kept, so writing the new one is what shuts out the old login.
    player.sha1_id = digest(login, player.unique_id);
    return login;
}

void endTutorial(Player& player, const MasterData& master, std::int64_t now) {
    struct Start {
        int hero;
        std::array<int, 2> beasts;
    };
    // By the element that was chosen.
    constexpr std::array<Start, 4> STARTS{{{21, {123, 125}}, {21, {123, 125}}, {27, {121, 123}}, {24, {121, 125}}}};
    constexpr int FAWN = 44;
    if (player.hasFinishedTutorial()) return;

    // As the player has just seen it, fought, strengthened and won.
    setRank(player, master, 3);
    player.status.exp = 220;
    player.status.gold = 1700;
    // attribute_id must be 0 to 3, or at throws. 2 picks hero 27 with the beasts 121 and 123.
    const Start& start = STARTS.at(static_cast<std::size_t>(player.attribute_id));
    addUnit(player, master.get<MUnitModelData>(start.hero), 3, now).exp = 1600;
    addUnit(player, master.get<MUnitModelData>(FAWN), 1, now);
    addDecks(player); // before the beasts come: they are in none
    for (const int beast : start.beasts) addUnit(player, master.get<MUnitModelData>(beast), 1, now);

    addFirstGifts(player, now);
}

void welcome(Player& player, const MasterData& master, std::int64_t now) {
    // Counts changes of date in Japan, not spans of 24 hours: a login at 23:59 and the next at
    // 00:01 are a day apart.
    const std::int64_t away = dayOf(now) - dayOf(player.last_login);
    // Written after away is worked out and before the early return, so it moves on also within a
    // day and in the tutorial.
    player.last_login = now;
    if (away <= 0 || !player.hasFinishedTutorial()) return;
    ++player.days;
    // After 6 days in a row, an away of 1 makes 7, and an away of 3 starts again at 1.
    player.days_in_a_row = away == 1 ? player.days_in_a_row + 1 : 1;
    const LoginBonus& bonus = loginBonus(player.days_in_a_row);
    Gifts gifts(player, master, now);
    constexpr const char* KEPT = "いっぱいだったので、お預かりしました。";
    gifts.giveOrKeep({bonus.item_type, bonus.item_id, bonus.item_num, "ログインボーナス", KEPT});
    gifts.giveOrKeep({ItemType::FRIEND_POINT, 0, FRIEND_POINTS_FOR_HELP, "助っ人ボーナス", KEPT});
    player.bonus_day = player.days_in_a_row;
    player.bonus_told_to = -1;
    // days counts days with a login, in a row or not. Missions already held are passed over by
    // addMission, so the comparison can take in all that are due so far.
    for (const auto& mission : master.all<MMissionNoteModelData>())
        if (mission.type == LOGIN_MISSION && mission.value <= player.days)
            addMission(player, mission.mst_mission_note_id);
}

// The rows are used in their order and start over: with seven rows, day 8 gets the first.
// daysInARow must be at least 1, and the table needs a row, since its size is the divisor.
const LoginBonus& loginBonus(int daysInARow) {
    static const std::vector<LoginBonus> all = rows<LoginBonus>("login_bonus");
    return all.at(static_cast<std::size_t>(daysInARow - 1) % all.size());
}

} // namespace sample
