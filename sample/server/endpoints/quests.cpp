// Quests and event quests: who may come along, the start, and the three ways on from a battle.
#include "client/database/data/quests.h"

#include "client/battleSystem/rules/constants.h"
#include "client/database/data/information.h"
#include "client/database/data/skills.h"
#include "client/database/data/units.h"
#include "client/utils/ItemType.h"
#include "sample/server/Endpoint.h"
#include "sample/server/people.h"
#include "sample/server/secrets.h"
#include "sample/world/Waves.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

using stage::Value;

namespace sample {

namespace {

// Carries a battle from the choice of a companion to its end. startQuest checks the request,
// charges the stamina, settles gold, finds and skill chances, and stores them in the player's
// LastQuest under a random token. The later calls send that token back, and questNamedIn finds the
// record by it. clearQuest pays what was stored and keeps its answer for repeats, giveUpQuest
// marks the record as ended, and retryQuest charges an orb for each higher retry number.
// normalQuest and eventQuest read different tables but both end in an Offer, so startQuest needs
// no further distinction for costs, waves and campaigns.
constexpr int NORMAL_QUEST = 1, EVENT_QUEST = 2; // also the types of the missions that they fulfil
constexpr int BONUS_STAGE = 2;
constexpr int DROP_CAMPAIGN = 1, STAMINA_CAMPAIGN = 2, GOLD_CAMPAIGN = 3, EXP_CAMPAIGN = 4;
constexpr int POINTS_WITH_FRIEND = 20, POINTS_WITH_STRANGER = 10, COMMAND_POINTS = 10;
constexpr int UNION_QUEST = 34, SKILL_PERCENT = 10, MOST_STRANGERS = 10;
constexpr int MEDALS_A_DAY = 10;
// The index is the rarity, from 0 to 6. The values are fallbacks for the config: rarity 3 stops at
// level 3, rarity 6 at level 10.
constexpr int SKILL_LIMITS[] = {1, 1, 1, 3, 5, 7, 10}; // by rarity
constexpr int LEAST_RARITY_FOR_SKILLS = 3;

struct Prize {
    int item_type = 0, item_id = 0, item_num = 0;
};
FIELDS(Prize, item_type, item_id, item_num)

struct Drop {
    int item_type = 0, item_id = 0, item_num = 0;
    int level = 1; // of a unit
};
FIELDS(Drop, item_type, item_id, item_num, level)

// The player's last quest. All that a win pays is settled at the start.
struct LastQuest {
    static constexpr const char* SHELF = "last_quest";
    std::string token; // empty before the first
    int type = 0, quest_id = 0, mission_value = 0;
    int gold = 0, exp = 0, friend_points = 0;
    std::vector<Drop> drops;
    std::vector<Prize> clear_items, charisma_items;
    std::vector<int> offered; // units whose skill may rise
    // The highest retry number that was paid for; the same or a lower one costs nothing.
    int retry_num = 0;
    // Set by a win and by a give-up alike. It does not make the token invalid; it decides which
    // refusal a wrong token gets.
    bool has_ended = false;
    Value answer; // to the clear, for a client that never got it

    // The stored answer doubles as the mark of a win: clearQuest alone sets it, to the map that
    // payWin builds, and a new start resets it.
    [[nodiscard]] bool isWon() const { return answer.isMap(); }
};
FIELDS(LastQuest, token, type, quest_id, mission_value, gold, exp, friend_points, drops, clear_items, charisma_items,
       offered, retry_num, has_ended, answer)

struct MedalDay { // on which the player last won some
    static constexpr const char* SHELF = "medal_day";
    std::int64_t day = 0;
};
FIELDS(MedalDay, day)

// What the two kinds of quest come down to.
struct Offer {
    // The mission value is the quest's id for a normal quest and the event's type for an event
    // quest; fulfilMissions compares it with the missions of the same kind.
    int cost = 0, missionValue = 0;
    // A reference into the map that was given to wavesOf, so that map must outlive the offer.
    const QuestWaves& waves;
    Campaign campaign; // of no type when none runs

    // One campaign has one type, so it changes one of the amounts and leaves a factor of 1 for the
    // others.
    [[nodiscard]] double factor(int campaignType) const { return campaign.type == campaignType ? campaign.scale : 1; }
    // Cuts the fraction off: a cost of 5 at a scale of 0.5 becomes 2.
    [[nodiscard]] int scaled(int amount, int campaignType) const {
        return static_cast<int>(amount * factor(campaignType));
    }
};

bool contains(const std::vector<int>& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

bool contains(const std::vector<Relation>& relations, int userId) {
    return std::ranges::find(relations, userId, &Relation::user_id) != relations.end();
}

// Only a list's first row counts.
template <class Row> Campaign campaignOf(const Call& call, int Row::*list, int listId) {
    // The member pointer names both the table, through its Row type, and the column that must
    // equal listId. If the first matching row is not open, a later open one is not tried.
    const auto rows = call.master.all<Row>();
    const auto first = std::ranges::find(rows, listId, list);
    // NOLINTNEXTLINE(cppcoreguidelines-slicing): only what both kinds share is wanted
    return first != rows.end() && isOpen(*first, call.player, call.now) ? Campaign(*first) : Campaign();
}

const QuestWaves& wavesOf(const std::map<int, QuestWaves>& all, int id) {
    if (!all.contains(id)) complain("the quest " + std::to_string(id) + " has no enemies");
    return all.at(id);
}

// The cleared quests in player.quests, which payWin fills, decide what is open. A required id of 0
// asks for no earlier quest.
Offer normalQuest(const Call& call, int id) {
    const auto quest = call.master.get<MQuestModelData>(id);
    if (quest.required_quest_id > 0 && !contains(call.player.quests, quest.required_quest_id))
        refuse(ErrorCode::QUEST_REQUIREMENT_NOT_MET, "このクエストには、まだ挑戦できません。");
    // payWin enters the id in player.quests, so one win closes the stage here, while a battle that
    // was given up leaves it open.
    if (quest.type == BONUS_STAGE && contains(call.player.quests, id))
        refuse(ErrorCode::QUEST_REQUIREMENT_NOT_MET, "このボーナスステージは、もうクリア済みです。");
    return {quest.stamina_cost, id, wavesOf(questWaves(), id),
            campaignOf(call, &MQuestCampaignModelData::mst_quest_list_id, quest.mst_quest_list_id)};
}

// Whether it may be played hangs on the event as a whole, not on the single quest. Since the
// mission value is the event's type, a win in any event of that type counts towards the same
// missions.
Offer eventQuest(const Call& call, int id) {
    const auto quest = call.master.get<MEventQuestModelData>(id);
    const auto event = call.master.get<MEventQuestListModelData>(quest.mst_event_quest_list_id);
    if (!isOpen(event, call.player, call.now))
        refuse(ErrorCode::EVENT_QUEST_ALREADY_FINISHED, "このイベントは終了しました。");
    return {quest.stamina_cost, event.type, wavesOf(eventQuestWaves(), id),
            campaignOf(call, &MEventQuestCampaignModelData::mst_event_quest_list_id, quest.mst_event_quest_list_id)};
}

// Asked at the start, to choose the units that may rise, and again in raiseSkills, since a level
// can change in between. A rarity above the table is treated as its last entry. With the fallback
// limits a unit of rarity 4 can learn at level 4 but not at level 5.
bool canLearn(const Call& call, const TUserUnitModelData& unit) {
    const int rarity = std::min(call.master.get<MUnitModelData>(unit.mst_unit_id).def_rarity,
                                static_cast<int>(std::size(SKILL_LIMITS)) - 1);
    return rarity >= LEAST_RARITY_FOR_SKILLS &&
           unit.active_skill_1_level <
               call.config["active_skill_level_max"][std::to_string(rarity)].toInt32(SKILL_LIMITS[rarity]);
}

// Times what there would be without the skills of those who lead. The fight asks for no skill that raises the gold or
// the finds, since these are dealt out here.
double leadersFactor(const Call& call, int leaderSkillType, const std::vector<TUserUnitModelData>& leaders) {
    double percent = 100;
    for (const TUserUnitModelData& leader : leaders) {
        const int skillId = call.master.get<MUnitModelData>(leader.mst_unit_id).def_leader_skill;
        if (skillId == 0) continue;
        const auto skill = call.master.get<MLeaderSkillModelData>(skillId);
        if (skill.skill_type == leaderSkillType) percent += skill.skill_power;
    }
    return percent / 100;
}

// A beast comes along as strong as it was met. As food it is worth its level, so growing keeps pace with the road.
void noteDrops(LastQuest& quest, const Value& enemies) {
    for (const Value& wave : enemies.items()) {
        for (int place = 1; place <= 4; ++place) {
            const std::string position = "position_" + std::to_string(place) + "_";
            for (const Value& item : wave[position + "drop_items"].items()) {
                Drop drop;
                fromValue(item, drop);
                // A find has a level of its own to take over just when it is the enemy that
                // carries it: enemy 12 at level 7 that leaves unit 12 gives a unit of level 7.
                if (drop.item_type == ItemType::UNIT && drop.item_id == wave[position + "id"].toInt32())
                    drop.level = wave[position + "level"].toInt32();
                // Gold is summed apart from the other finds, because startQuest still has to apply
                // the campaign and the leaders' skills to the sum.
                if (drop.item_type == ItemType::GOLD) {
                    quest.gold += drop.item_num;
                } else {
                    quest.drops.push_back(drop);
                }
            }
        }
    }
}

// Those to whom a friend request could be sent afterwards, the nearest in rank first.
Value getAccompanyList(Call& call) {
    // At most ten, whatever the client would like.
    const auto wanted = static_cast<std::size_t>(call.fields.integer("list_num", 0, MOST_STRANGERS));
    // Friends, applications and requests all count as knowing. The test below is made in both
    // directions, so an entry on either side is enough to keep somebody off the list.
    const auto knows = [](const Player& one, const Player& other) {
        return contains(one.friends, other.id()) || contains(one.applies, other.id()) ||
               contains(one.requests, other.id());
    };
    std::vector<const Player*> strangers;
    for (const auto& [id, other] : call.realm.players) {
        const bool answers = other->isPlayed() || !temperOf(id).empty(); // not an account that waits for its player
        // A player without a deck is left out because startQuest would refuse him as a helper.
        if (answers && id != call.player.id() && !other->decks.empty() && !knows(call.player, *other) &&
            !knows(*other, call.player))
            strangers.push_back(other.get());
    }
    // For a player of rank 20, rank 18 comes before rank 23, the distances being 2 and 3. Equal
    // distances keep the order of the realm's players.
    std::ranges::stable_sort(strangers, {},
                             [&](const Player* it) { return std::abs(it->status.rank - call.player.status.rank); });
    // The cut comes after the sort, so that the nearest remain. Without the minimum, a short list
    // would be filled up with null pointers, which the loop below would dereference.
    strangers.resize(std::min(strangers.size(), wanted));
    Value list = Value::list();
    for (const Player* stranger : strangers) list.add(card(*stranger));
    return list;
}

// It takes the place of a running quest: who declines to resume one tells the server nothing.
Value startQuest(Call& call) {
    Player& player = call.player;
    const int type = call.fields.integer("type", NORMAL_QUEST, EVENT_QUEST), id = call.fields.integer("quest_id");
    const int helperId = call.fields.integer("accompany_user_id");
    const TUserDeckModelData deck = deckOf(player, call.fields.integer("deck_id"));
    if (helperId == player.id()) complain("nobody accompanies himself");
    const Offer offer = type == NORMAL_QUEST ? normalQuest(call, id) : eventQuest(call, id);
    const Player* const helper = call.realm.players.find(helperId);
    if (!helper || helper->decks.empty())
        refuse(ErrorCode::QUEST_ACCOMPANY_NOT_FOUND, "助っ人が見つかりませんでした。");
    refuseOverfullBox(player);
    // The first change to the player. The refusals above come before it, so a start that they turn
    // down costs no stamina.
    payStamina(player, offer.scaled(offer.cost, STAMINA_CAMPAIGN), call.now);
    player.accompanied.push_back({++player.last_id, helperId, std::to_string(call.now)});

    const bool isFriend = contains(player.friends, helperId);
    // The unit at position_1 leads. A helper's leader adds a skill when the helper is a friend; a
    // stranger's does not count.
    std::vector<TUserUnitModelData> leaders{unitOf(player, deck.position_1)};
    if (isFriend) leaders.push_back(leaderOf(*helper));

    // Gold, finds, prizes and the offered units are filled in below, since they depend on draws.
    LastQuest quest{.token = randomId(),
                    .type = type,
                    .quest_id = id,
                    .mission_value = offer.missionValue,
                    .exp = offer.scaled(offer.waves.exp, EXP_CAMPAIGN),
                    .friend_points = isFriend ? POINTS_WITH_FRIEND : POINTS_WITH_STRANGER};
    const auto draw = [&] { return call.chance.fraction("drop"); };
    // Campaign and leaders multiply each other: a scale of 2 and leaders worth 120 percent make
    // 2.4.
    const double finds = offer.factor(DROP_CAMPAIGN) * leadersFactor(call, LeaderSkillType::ITEMDROP_UP, leaders);
    // Made once and used twice, for the record and for the answer. A second call would draw anew,
    // and the player would be paid other finds than those shown.
    const Value enemies = enemyData(offer.waves, draw, finds);
    noteDrops(quest, enemies);
    // Needs the sum from noteDrops. The campaign's result is cut to a whole number first, and the
    // leaders' result is rounded: 101 gold at a scale of 1.5 gives 151, and with 110 percent
    // 166.1, so 166.
    quest.gold = static_cast<int>(
        std::lround(offer.scaled(quest.gold, GOLD_CAMPAIGN) * leadersFactor(call, LeaderSkillType::GOLD_UP, leaders)));
    // The clear prize is one piece of the first find of the waves. The leader's charisma is the
    // chance of a second, equal one, listed apart for the client.
    if (!offer.waves.finds.empty()) {
        const Find& find = offer.waves.finds.front();
        quest.clear_items = {{find.itemType, find.itemId, 1}};
        if (call.chance.happens("charisma bonus", unitOf(player, deck.position_1).charisma))
            quest.charisma_items = quest.clear_items;
    }
    // An empty place is 0. The chance is drawn last, so a unit that cannot learn uses up no draw.
    for (const int unit : {deck.position_1, deck.position_2, deck.position_3, deck.position_4})
        if (unit != 0 && canLearn(call, unitOf(player, unit)) && call.chance.happens("flash", SKILL_PERCENT))
            quest.offered.push_back(unit);

    // Replaces the whole record. Retry number, end mark and stored answer return to their
    // defaults, and the token of the earlier quest no longer matches.
    call.own<LastQuest>() = quest;
    return {{"quest_token", quest.token}, {"skill_level_up_unit_ids", toValue(quest.offered)}, {"enemy_data", enemies}};
}

// Also one that has ended: a client that was stopped before it heard so fights it once more.
LastQuest& questNamedIn(const Call& call) {
    LastQuest& quest = call.own<LastQuest>();
    // A player who has not yet started a quest has an empty token. The first test keeps an empty
    // field from matching it.
    if (!quest.token.empty() && quest.token == call.fields["quest_token"]) return quest;
    // The token is wrong here in either case. What differs is whether another quest is running,
    // which the client is told by a different code.
    if (quest.token.empty() || quest.has_ended)
        refuse(ErrorCode::QUEST_DATA_NOT_FOUND, "進行中のクエストがありません。");
    refuse(ErrorCode::QUEST_TOKEN_NOT_MATCHED, "別のクエストが始まっているため、このクエストは続けられません。");
}

// The area's reward belongs to its last quest that is no bonus stage.
int firstClearOrbs(const Call& call, int questId) {
    const auto quest = call.master.get<MQuestModelData>(questId);
    const auto comesLater = [&](const MQuestModelData& other) {
        return other.mst_quest_list_id == quest.mst_quest_list_id && other.type != BONUS_STAGE &&
               other.quest_no > quest.quest_no;
    };
    // If an area has normal stages 1 to 5 and a bonus stage, stage 5 alone gets past this line.
    if (quest.type == BONUS_STAGE || std::ranges::any_of(call.master.all<MQuestModelData>(), comesLater)) return 0;
    const std::string items = call.master.get<MQuestListModelData>(quest.mst_quest_list_id).first_clear_items;
    // Only the first entry of the JSON list is read, and it pays when it is orbs. An empty text is
    // not handed to the parser.
    const Value reward = items.empty() ? Value() : stage::parseJson(items)[0];
    return reward["item_type"].toInt32() == ItemType::ORB ? reward["item_num"].toInt32() : 0;
}

Value raiseSkills(Call& call, const LastQuest& quest) {
    // A copy, from which each id is struck once used; the same id sent twice is therefore rejected
    // the second time.
    std::vector<int> offered = quest.offered;
    Value rows = Value::list();
    for (const int id : call.fields.numbers("skill_level_up_unit_ids")) {
        if (std::erase(offered, id) == 0) complain("the skill of unit " + std::to_string(id) + " was not to rise");
        TUserUnitModelData& unit = unitOf(call.player, id);
        // A unit that has reached its limit since the start is still reported, with its level
        // unchanged.
        if (canLearn(call, unit)) ++unit.active_skill_1_level;
        rows.add(toValue(unit));
    }
    return rows;
}

// addMission stands to the left of the "or", so it runs for every matching mission. The other way
// round, the first new one would keep the rest from being added.
bool fulfilMissions(Call& call, const LastQuest& quest) {
    bool hasNew = false;
    for (const auto& mission : call.master.all<MMissionNoteModelData>())
        if (mission.type == quest.type && mission.value == quest.mission_value)
            hasNew = addMission(call.player, mission.mst_mission_note_id) || hasNew;
    return hasNew;
}

// For the first event that is won on a day. Medals come from nowhere else, and the exchange asks for hundreds.
bool leaveMedals(Call& call, const LastQuest& quest) {
    const std::int64_t today = dayOf(call.now);
    // The exchange stores today and hands back the earlier day in one step. With day 100 stored, a
    // first win on day 101 gets 100 back and goes on; a second gets 101 and ends here. A normal
    // quest ends at the first test and leaves the day alone.
    if (quest.type != EVENT_QUEST || std::exchange(call.own<MedalDay>().day, today) == today) return false;
    addPresent(call.player, {ItemType::MEDAL, 0, MEDALS_A_DAY, "鐘つき大会 参加賞", "惜しかった！"});
    return true;
}

Value payWin(Call& call, const LastQuest& quest) {
    Player& player = call.player;
    // One object for all the gifts, so that the lists of units and items in the answer cover
    // everything given below.
    Gifts gifts = call.gifts();
    std::vector<int>& cleared = quest.type == NORMAL_QUEST ? player.quests : player.event_quests;
    // Entering the id makes this happen once for each quest. Gold, finds and experience are paid
    // on later wins too.
    if (!contains(cleared, quest.quest_id)) {
        cleared.push_back(quest.quest_id);
        if (quest.type == NORMAL_QUEST) gifts.giveBeyondRoom(ItemType::ORB, 0, firstClearOrbs(call, quest.quest_id));
    }
    gifts.giveBeyondRoom(ItemType::GOLD, 0, quest.gold);
    gifts.giveBeyondRoom(ItemType::FRIEND_POINT, 0, quest.friend_points);
    for (const Drop& drop : quest.drops) gifts.giveBeyondRoom(drop.item_type, drop.item_id, drop.item_num, drop.level);
    for (const std::vector<Prize>* prizes : {&quest.clear_items, &quest.charisma_items})
        for (const Prize& prize : *prizes) gifts.giveBeyondRoom(prize.item_type, prize.item_id, prize.item_num);
    gainExp(player, call.master, quest.exp);
    // The quest was entered in the list above, so the win that clears the required quest already
    // earns command points.
    if (contains(player.quests, call.config["union_create_necessary"]["clear_quest_id"].toInt32(UNION_QUEST)))
        gainCommandPoints(player, COMMAND_POINTS);
    // Both are worked out before they are joined in the flag; joined directly, a new mission would
    // skip the medals.
    const bool hasMission = fulfilMissions(call, quest), hasPresent = leaveMedals(call, quest);
    return {{"gold", quest.gold},
            {"exp", quest.exp},
            {"units", gifts.units()},
            {"evolution_items", gifts.items()},
            {"clear_items", toValue(quest.clear_items)},
            {"charisma_items", toValue(quest.charisma_items)},
            {"skill_level_up_units", raiseSkills(call, quest)},
            {"mission_clear_flg", hasMission || hasPresent ? 1 : 0}}; // the client then asks for the home data
}

Value clearQuest(Call& call) {
    LastQuest& quest = questNamedIn(call);
    // Also after a give-up whose answer was lost: the client takes a success for a cleared quest, and for good.
    if (!quest.isWon()) quest.answer = payWin(call, quest);
    quest.has_ended = true;
    // A copy, so the status row added next is of this moment and does not get into the stored
    // answer. A repeated clear returns the old gains beside the present status.
    Value data = quest.answer;
    data.set("user_status", statusRow(call.player));
    return data;
}

Value giveUpQuest(Call& call) {
    (void)call.fields.integer("battle_num", 1);
    // The settled gains stay in the record, and a repeated give-up changes nothing more.
    questNamedIn(call).has_ended = true;
    return {};
}

Value retryQuest(Call& call) {
    LastQuest& quest = questNamedIn(call);
    const int number = call.fields.integer("retry_num", 1);
    // A repeated report succeeds without a charge: after retry 1 is paid, another 1 is free and a
    // 2 costs an orb. A quest already won costs nothing either.
    if (quest.isWon() || number <= quest.retry_num) return {};
    payOrbs(call.player, 1);
    // Noted after the payment, so that a refused payment leaves the number open for another try.
    quest.retry_num = number;
    return {};
}

} // namespace

Feature questsFeature() {
    return {.endpoints = {
                {"get_accompany_list", Base::Session, {"list_num"}, getAccompanyList},
                {"start_quest", Base::Update, {"type", "quest_id", "accompany_user_id", "deck_id"}, startQuest},
                {"clear_quest", Base::Update, {"quest_token", "skill_level_up_unit_ids"}, clearQuest},
                {"giveup_quest", Base::Update, {"quest_token", "battle_num"}, giveUpQuest},
                {"retry_quest", Base::Update, {"quest_token", "retry_num"}, retryQuest},
            }};
}

} // namespace sample
