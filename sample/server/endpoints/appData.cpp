// Everything at once: the configuration, the master data that is new, and all that the player owns.
#include "client/utils/ItemType.h"
#include "sample/server/GameServer.h"
#include "sample/server/people.h"
#include "sample/server/unionRules.h"
#include "sample/world/values.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

// Rewards come in pairs whose rates add up to 100, here 70 for the evolution item and 30 for the
// unit. All four battles get the same pair, so a change of one rate needs the other changed with
// it.
Value firstConfig() {
    const auto reward = [](int type, int id, int rate) {
        return Value{{"item_type", type}, {"item_id", id}, {"rate", rate}};
    };
    Value rewards; // of each of the day's union battles
    for (const char* const battle : {"no_1", "no_2", "no_3", "no_4"})
        rewards.set(battle, Value::list({reward(ItemType::EVOLUTION_ITEM, 3, 70), reward(ItemType::UNIT, 144, 30)}));
    return {{"invitation_enabled", 1}, {"union_battle_bgm_id", 126}, {"union_charisma_item", rewards}};
}

// The part that get_app_data and get_master_data share. The configuration is completed for each
// call, since the three content URLs depend on the server's address. Nothing is put between
// address and path, so the address has to end with a slash.
void addMasterData(Value& data, const Call& call) {
    Value config = call.config;
    config.set("contents_url_iOS", call.server.address + "contents/1/");
    config.set("contents_url_android", call.server.address + "contents/2/");
    config.set("contents_url_desktop", call.server.address + "contents/3/");
    data.set("app_config", config);
    const Contents& contents = *call.server.contents;
    data.set("contents_timestamp", contents.newest());
    // Every table goes to the top level of the answer, beside app_config, contents_timestamp and
    // contents_data. A table must not bear one of those names.
    const Value tables = call.master.since(call.fields.number("mst_timestamp"));
    for (const auto& [table, rows] : tables.members()) data.set(table, rows);
    // Made a list from the start, so that a client with nothing to fetch gets an empty list and
    // not a missing one.
    Value packs = Value::list();
    for (const std::string& pack : contents.packsSince(call.fields.number("contents_timestamp"))) packs.add(pack);
    data.set("contents_data", packs);
}

Value others(const Call& call, const std::vector<Relation>& relations) {
    Value list = Value::list();
    for (const Relation& relation : relations)
        list.add(card(call.realm.players.get(relation.user_id), relation.created));
    return list;
}

// The part that get_app_data and get_mypage_data share. It also runs the hooks of the other
// features, which is why it takes a call that can be changed.
void addHomeData(Value& data, Call& call) {
    const Player& player = call.player;
    data.set("user_friend_apply", others(call, player.applies));
    data.set("user_friend_list", others(call, player.friends));
    data.set("user_friend_request", others(call, player.requests));
    data.set("user_mission_note", toValue(player.missions));
    Value presents = Value::list(); // the client lists all that it is sent
    // Presents that were received stay with the player, so they have to be left out here.
    for (const auto& present : player.presents)
        if (!present.received) presents.add(toValue(present));
    data.set("user_box", presents);
    // Without a union the answer has neither of these two keys.
    if (const Union* const own = call.realm.unions.find(player.union_id)) {
        data.set("union_status", unionStatus(call.realm, *own));
        data.set("request_defense_union_deck_list",
                 Value{{"position_1", player.defense_1}, {"position_2", player.defense_2}});
    }
    // The hooks come last and get the whole answer, so they find everything that was set above.
    for (const Feature& feature : call.server.features())
        if (feature.addToHome) feature.addToHome(call, data);
}

// A bonus is told to one asker, known by the mst_timestamp it sends; -1 means that nobody was told
// yet. If 500 asks first, it is noted, and asking again with 500 brings the same bonus again. Once
// 600 asks, the client has moved on: bonus_day becomes 0 and nothing more is told.
void addLoginBonus(Value& data, const Call& call) {
    Player& player = call.player;
    const std::int64_t asker = call.fields.number("mst_timestamp");
    if (player.bonus_day == 0) return;
    if (player.bonus_told_to != -1 && player.bonus_told_to != asker) {
        player.bonus_day = 0;
        return;
    }
    player.bonus_told_to = asker;
    const LoginBonus& bonus = loginBonus(player.bonus_day);
    const Value item{{"item_type", bonus.item_type}, {"item_num", bonus.item_num}};
    data.set("login_bonus", Value{{"in_a_row_days", player.bonus_day}, {"in_a_row", Value::list({item})}});
}

Value getAppData(Call& call) {
    Player& player = call.player;
    // Comes before anything is read from the player, so that whatever it changes is already in the
    // rows below.
    welcome(player, call.master, call.now);
    Value data;
    addMasterData(data, call);
    addHomeData(data, call);
    addLoginBonus(data, call);
    const Value basic{{"ignore_push_notification_flgs", player.ignore_push_notification_flgs}, {"mail", player.mail}};
    // The client gets lists of rows even where there is just one, as here and for user_status.
    data.set("user_basic", Value::list({basic}));
    data.set("user_status", Value::list({statusRow(player)}));
    data.set("user_unit", toValue(player.units));
    data.set("user_deck", toValue(player.decks));
    data.set("user_evolution_item", toValue(player.items));
    data.set("user_accompany_cache", toValue(player.accompanied));
    data.set("user_quest_clear_status", toValue(player.quests));
    data.set("user_event_quest_clear_status", toValue(player.event_quests));
    return data;
}

// Neither greets the player nor touches the login bonus, so it can be called at any time without
// using the bonus up.
Value getMasterData(Call& call) {
    Value data;
    addMasterData(data, call);
    return data;
}

Value getMyPageData(Call& call) {
    Value data;
    addHomeData(data, call);
    return data;
}

} // namespace

Feature appDataFeature() {
    return {.endpoints =
                {
                    {"get_app_data", Base::Session, {}, getAppData},
                    {"get_master_data", Base::Session, {}, getMasterData},
                    {"get_mypage_data", Base::Session, {}, getMyPageData},
                },
            .config = firstConfig()};
}

} // namespace sample
