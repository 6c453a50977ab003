// A patient player without a screen: speaks the protocol, fights every battle in memory by the real rules with the
// automatic commands, and spends what it earns on its party. Nothing is given to it that the world does not give.
#pragma once

#include "client/database/data/quests.h"
#include "tests/support/Client.h"
#include "tests/support/battles.h"

// Logs in to a sample world and plays it through two calls, prepare between quests and fight for
// one whole quest. What is to be decided is read from a fresh copy of the player that me takes
// from the server, and what is to be changed goes through ask, which throws on a refusal. A fight
// waits for stamina, starts the quest on the server, runs the battle locally and reports its end
// with the token from the start. All steps share the world's clock, the one random sequence and
// the tally.
class Regular final {
public:
    // A lost quest counts in both numbers, so 10 fought and 3 lost means 7 won. The minutes are of
    // the world's clock, which is moved forward and not waited for.
    struct Tally {
        int fought = 0, lost = 0;
        int minutesWaited = 0; // for stamina
    };

    // The seed feeds the battles alone. The login has to name a player of this world, since me
    // looks for its unique_id.
    Regular(sample::SampleWorld& world, const sample::SampleWorld::Login& login, std::uint64_t seed = 1)
        : _world(world), _client(world), _random(seed) {
        _client.login = login;
        _client.start();
        _client.fetch();
    }

    // A copy as of this moment: what ask changes later does not show in it, so callers take a new
    // one after each change that matters to them.
    [[nodiscard]] sample::Player me() {
        return _world.with([&](sample::GameServer& game) {
            for (const auto& [id, player] : game.realm.players)
                if (player->unique_id == _client.login.unique_id) return *player;
            throw std::runtime_error("the server knows no such player");
        });
    }
    [[nodiscard]] bool hasCleared(int quest) { return std::ranges::count(me().quests, quest) > 0; }
    [[nodiscard]] const Tally& tally() const { return _tally; }

    // All that is done between two quests. The leader is fed first, and the others when it can grow no more.
    void prepare() {
        // The order counts: rewards come in before anything is spent, the deck is read again after
        // it was changed, and spares are sold only after the feeding had its choice of them.
        takeRewards();
        fieldTheStrongest();
        const TUserDeckModelData deck = me().decks.front();
        for (const int id : {deck.position_1, deck.position_2, deck.position_3, deck.position_4}) feed(id);
        sellSpares();
    }
    void takeRewards() {
        // The loops run over this copy, so the requests cannot disturb them. What only arises
        // through receiving something is left for the next call.
        const sample::Player player = me();
        for (const auto& note : player.missions)
            if (!note.received)
                ask("receive_mission_bonus", {{"user_mission_note_id", text(note.user_mission_note_id)}});
        for (const auto& present : player.presents)
            if (!present.received) ask("receive_present", {{"user_present_id", text(present.user_present_id)}});
    }
    // The leader stays.
    void fieldTheStrongest() {
        sample::Player player = me();
        const TUserDeckModelData& deck = player.decks.front();
        // The leader is taken out because it already holds position 1 and would otherwise be
        // fielded twice. Only the copy loses these units.
        std::erase_if(player.units, [&](const auto& it) {
            return it.user_unit_id == deck.position_1 || kindOf(it).material_type != ORDINARY;
        });
        // Strongest means the sum: 300 attack with 200 defense goes before 400 with 50. Equal sums
        // keep their order, so the same box gives the same deck.
        std::ranges::stable_sort(player.units, std::greater(), [](const auto& it) { return it.attack + it.defense; });
        // Makes sure that the indexes 0 to 2 below exist; a shorter list is filled up with blank
        // units.
        player.units.resize(3);
        ask("chg_deck", {{"user_deck_id", text(deck.user_deck_id)},
                         {"position_1", text(deck.position_1)},
                         {"position_2", text(player.units[0].user_unit_id)},
                         {"position_3", text(player.units[1].user_unit_id)},
                         {"position_4", text(player.units[2].user_unit_id)}});
    }

    // With the best of five strangers; friends would be stronger. True when it is won.
    bool fight(int questId) {
        // Ends a test that repeats a quest until it is won: 2000 fights are played, and the next
        // call throws.
        if (_tally.fought == PATIENCE) throw std::runtime_error("even a regular has had enough");
        const auto quest = std::make_shared<QuestData>();
        quest->questType = QuestData::QUEST_TYPE_NORMAL;
        quest->questMasterData = std::make_shared<MQuestModelData>(row<MQuestModelData>(questId));
        // Has to come before start_quest, which would otherwise meet too little stamina, and ask
        // throws when it is refused.
        waitForStamina(quest->questMasterData->stamina_cost);

        sample::Player player = me();
        const TUserDeckModelData& deck = player.decks.front();
        std::vector<std::shared_ptr<QuestUnitData>> party;
        // A position of 0 is empty and adds nobody to the party.
        for (const int id : {deck.position_1, deck.position_2, deck.position_3, deck.position_4})
            if (id != 0) party.push_back(QuestUnitData::createInstance(sample::unitOf(player, id), battles::rows()));
        battles::place(*quest, party);
        const Value strangers = _client.read("get_accompany_list", {{"list_num", "5"}})["data"];
        const Value helper = std::ranges::max(
            strangers.items(), {}, [](const Value& card) { return card["leader_unit_data"]["attack"].toInt32(); });
        // Built from kind and level alone; the attack on the card only served to choose.
        quest->friendUnitData = battles::unitAt(helper["leader_unit_data"]["mst_unit_id"].toInt32(),
                                                helper["leader_unit_data"]["level"].toInt32());
        quest->friendUnitData->isAccompanyUnit = true;

        const Value start = ask("start_quest", {{"type", "1"},
                                                {"quest_id", text(questId)},
                                                {"accompany_user_id", text(helper["user_id"].toInt32())},
                                                {"deck_id", text(deck.user_deck_id)}});
        // The battle below is made from this quest, so the server's answer has to be in it first.
        quest->parseJSONObject(start, battles::rows());
        BattleWatcher nobody;
        // Each battle goes on in the same random sequence, so its course also depends on the
        // battles fought before it.
        Battle battle({quest}, BattleRules::QUEST, _random, nobody);
        const bool isWon = battles::fightQuest(battle);
        // Won or lost, a quest takes 150 seconds, less than the 180 that waitForStamina reckons
        // for one point.
        _world.moveClock(SECONDS_A_QUEST);
        const std::string token = start["quest_token"].toText();
        // Either end goes through ask, so a refusal throws before the fight is counted.
        isWon ? ask("clear_quest", {{"quest_token", token}, {"skill_level_up_unit_ids", ""}})
              : ask("giveup_quest", {{"quest_token", token}, {"battle_num", "1"}});
        ++_tally.fought;
        _tally.lost += !isWon;
        return isWon;
    }

    // The best food first, five at a time, while the gold lasts. What is only good for the market goes there.
    void feed(int baseId) {
        // Sold first, so that the gold is there for the feeding and none of these end up among the
        // food.
        for (const auto& unit : spareUnits())
            if (kindOf(unit).material_type == FOR_SALE) sell(unit);
        // The list is fetched anew each round, as the five just eaten are gone. Fewer than five
        // end the feeding, and so do the highest level and a lack of gold.
        for (auto food = spareUnits(); food.size() >= MATERIALS; food = spareUnits()) {
            sample::Player player = me();
            const TUserUnitModelData& base = sample::unitOf(player, baseId);
            if (base.level == kindOf(base).max_level) break;
            Client::Fields fields{{"base_unit_id", text(baseId)}};
            int price = base.charisma * 1000;
            for (std::size_t i = 0; i < MATERIALS; ++i) {
                fields["material_unit_id_" + std::to_string(i + 1)] = text(food[i].user_unit_id);
                price += base.level * 100 + food[i].charisma * 1000;
            }
            // With charisma 2 and level 10 for the base and charisma 1 for each of the five, the
            // price is 2000 + 5 * (1000 + 1000) = 12000. It is paid only from 17000 gold upwards,
            // so that the savings stay.
            if (price + SAVINGS > player.status.gold) break;
            ask("exec_strengthen_unit", fields);
        }
    }
    // The poorest food, when the box gets tight.
    void sellSpares() {
        // The best come first in the list, so the last is the poorest. Of 15 spares three are sold
        // and 12 stay.
        for (auto food = spareUnits(); food.size() > KEPT; food.pop_back()) sell(food.back());
    }

    // Its recipe, when level, items and gold are there.
    [[nodiscard]] std::optional<int> evolutionWithinReach(int unitId) {
        sample::Player player = me();
        const TUserUnitModelData& unit = sample::unitOf(player, unitId);
        for (const auto& recipe : sample::masterRows<MEvolutionCostModelData>()) {
            if (recipe.mst_unit_id != unit.mst_unit_id) continue;
            // One entry of the player's items has to cover the whole number; several smaller ones
            // are not added up.
            const auto isOwned = [&](const Value& wanted) {
                return std::ranges::any_of(player.items, [&](const auto& it) {
                    return it.mst_evolution_item_id == wanted["mst_evolution_item_id"].toInt32() &&
                           it.num >= wanted["num"].toInt32();
                });
            };
            const Value wanted = stage::parseJson(recipe.require_items);
            // A recipe that requires no items passes with level and gold alone. The first that
            // fits is taken.
            if (unit.level == kindOf(unit).max_level && player.status.gold >= recipe.gold &&
                std::ranges::all_of(wanted.items(), isOwned))
                return recipe.mst_evolution_cost_id;
        }
        return std::nullopt;
    }

    // The data of its answer. A regular is never refused.
    Value ask(const std::string& endpoint, const Client::Fields& fields) {
        const Value answer = _client.change(endpoint, fields);
        if (answer["status"].toInt32() != 200) throw std::runtime_error(endpoint + ": " + stage::writeJson(answer));
        return answer["data"];
    }

private:
    static constexpr int ORDINARY = 1, FOR_SALE = 7; // material types
    // Twelve kept spares are enough for two more feedings of five.
    static constexpr std::size_t MATERIALS = 5, KEPT = 12;
    static constexpr int SAVINGS = 5000; // for an evolution
    static constexpr int PATIENCE = 2000, SECONDS_A_QUEST = 150, MINUTES_A_STAMINA = 3;

    static std::string text(int number) { return std::to_string(number); }
    static const MUnitModelData& kindOf(const TUserUnitModelData& unit) {
        return *battles::rows().unit(unit.mst_unit_id);
    }
    // The row is copied while the server is held by with, so the caller keeps no reference into
    // its tables.
    template <class Row> Row row(int id) {
        return _world.with([id](sample::GameServer& game) { return game.master.get<Row>(id); });
    }
    // Units that stand in none of the decks, not just the first. Feeding takes from the front,
    // selling from the back.
    std::vector<TUserUnitModelData> spareUnits() {
        sample::Player player = me();
        for (const TUserDeckModelData& deck : player.decks)
            for (const int id : {deck.position_1, deck.position_2, deck.position_3, deck.position_4})
                std::erase_if(player.units, [id](const auto& it) { return it.user_unit_id == id; });
        // Level 5 with a value of 30 makes 150 and goes before level 1 with a value of 100.
        std::ranges::stable_sort(player.units, std::greater(),
                                 [](const auto& it) { return it.level * kindOf(it).material_value; });
        return player.units;
    }
    void sell(const TUserUnitModelData& unit) { ask("exec_sell_unit", {{"user_unit_ids", text(unit.user_unit_id)}}); }
    void waitForStamina(int cost) {
        // A cost of 10 with 4 points left means 6 * 3 = 18 minutes, or 1080 seconds on the clock.
        // With enough stamina it is 0.
        const int minutes = std::max(0, cost - me().status.stamina) * MINUTES_A_STAMINA;
        _world.moveClock(minutes * 60);
        _tally.minutesWaited += minutes;
    }

    // Held by reference, so the world has to outlive its regular.
    sample::SampleWorld& _world;
    Client _client;
    SeededRandom _random;
    Tally _tally;
};
