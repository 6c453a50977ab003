// The union's message board.
#include "sample/server/unionRules.h"
#include "stage/base/text16.h"

#include <algorithm>
#include <set>

using stage::Value;

namespace sample {

namespace {

// Shows a union's board and lets members post, delete and collect rewards from it. Each board lies
// on the realm's Board shelf under the union's id, and its rows are posts, rewards and whatever
// else was written there. deletePost takes a row out and notes its id, which getChat passes on
// with the first tab. A reward is shown to its owner alone, and receiveReward marks it on the row
// itself. Reading works without a union, whereas the other methods start from ownUnion.
constexpr int TABS = 4, ALL_TABS = 99;
constexpr int ANSWER_DELAY = 5;               // seconds
constexpr std::size_t LONGEST_POST = 3 * 100; // "***" may be longer than the word that it masks

Value getChat(Call& call) {
    const Fields& fields = call.fields;
    const int category = fields.integer("category");
    const std::int64_t from = fields.has("from_id") ? fields.number("from_id") : 0;
    const std::int64_t to = fields.has("to_id") ? fields.number("to_id") : INT_MAX;
    // Counts for each tab separately, and cannot exceed what a board keeps.
    const int limit = fields.has("limit") ? std::min(fields.integer("limit", 1), Board::KEPT) : Board::KEPT;
    // Stands in when there is no board to find, so the loops below need no case of their own. It
    // is static, which keeps the reference valid.
    static const Board empty;
    const Board* const own = call.realm.shelf<Board>().find(call.player.union_id);
    const Board& board = own ? *own : empty;

    Value data;
    std::set<int> writers;
    for (int tab = 1; tab <= TABS; ++tab) {
        Value chats = Value::list();
        // Runs from the back, so when the limit is reached it is the rows nearest the end that
        // were taken. Rows that are skipped do not count.
        for (auto chat = board.chats.rbegin(); chat != board.chats.rend() && std::ssize(chats) < limit; ++chat) {
            if (chat->tab() != tab || (category != ALL_TABS && category != tab)) continue;
            // The lower bound is left out and the upper one included: from 10 to 20 gives the ids
            // 11 to 20.
            if (chat->chat_id <= from || chat->chat_id > to) continue;
            if (chat->type == Chat::REWARD && chat->user_id != call.player.id()) continue;
            Value row = toValue(*chat);
            // Looked up at each reading, so old posts show the writer's present name.
            if (chat->type == Chat::POST) row.set("name", call.realm.players.get(chat->user_id).status.name);
            chats.add(row);
            writers.insert(chat->user_id);
        }
        // The first tab is sent even when empty, because it carries the deleted ids; the others
        // are sent when they have rows.
        if (tab == 1) data.set("1", Value{{"chats", chats}, {"deleted", toValue(board.deleted)}});
        if (tab > 1 && chats.size() > 0) data.set(std::to_string(tab), Value{{"chats", chats}});
    }
    Value users = Value::list();
    // The set gives one card for each writer, however many rows he has. A writer who is no longer
    // found is passed over.
    for (const int id : writers)
        if (const Player* const writer = call.realm.players.find(id)) users.add(card(*writer));
    data.set("users", users);
    return data;
}

Value post(Call& call) {
    const int unionId = ownUnion(call).union_id;
    // Comes before the test for emptiness, which thus judges the text that will be stored.
    const std::string text = stage::validUtf8(call.fields["comment"]);
    if (text.empty()) refuse(ErrorCode::ESSENTIAL_ITEM_NOT_INPUT, "コメントが入力されていません。");
    if (stage::length16(text) > LONGEST_POST) refuse(0, "コメントが長すぎます。");
    writeOnBoard(call.realm, unionId, {call.player.id(), Chat::POST, text, call.now});
    talk(call.realm, unionId, "answer", call.now + ANSWER_DELAY);
    return {};
}

Value deletePost(Call& call) {
    const Union& own = ownUnion(call);
    Board& board = call.realm.of<Board>(own.union_id);
    const auto chat = std::ranges::find(board.chats, call.fields.integer("chat_id"), &Chat::chat_id);
    if (chat == board.chats.end() || chat->type != Chat::POST) refuse(0, "この投稿は、もうありません。");
    // A post may be removed by its writer or by the union's master.
    if (chat->user_id != call.player.id() && own.master_id != call.player.id())
        refuse(0, "ほかのメンバーの投稿は削除できません。");
    // Keeps the list of deleted ids within the same bound as the board, at the cost of the oldest.
    if (std::ssize(board.deleted) >= Board::KEPT) board.deleted.erase(board.deleted.begin());
    // The id is noted before the erase, which makes the iterator invalid.
    board.deleted.push_back(chat->chat_id);
    board.chats.erase(chat);
    return {};
}

Value receiveReward(Call& call) {
    std::vector<Chat>& chats = call.realm.of<Board>(ownUnion(call).union_id).chats;
    const auto chat = std::ranges::find(chats, call.fields.integer("chat_id"), &Chat::chat_id);
    constexpr const char* REWARD_ID = "union_battle_charisma_user_item_id";
    // The row must be a reward, belong to the caller and carry the same reward id as the request;
    // a matching chat id alone is not enough.
    if (chat == chats.end() || chat->type != Chat::REWARD || chat->user_id != call.player.id() ||
        chat->extra_value[REWARD_ID].toText() != call.fields[REWARD_ID])
        refuse(0, "この報酬は受け取れません。");
    if (chat->extra_value["received"].toInt32() != 0) refuse(0, "この報酬は、もう受け取り済みです。");
    Gifts gifts = call.gifts();
    for (const Value& item : chat->extra_value["items"].items())
        if (!gifts.give(item["item_type"].toInt32(), item["item_id"].toInt32(), item["item_num"].toInt32()))
            refuseForWantOfRoom(item["item_type"].toInt32());
    // The mark lives in the row's extra value, where the test above finds it on a second call.
    chat->extra_value.set("received", 1);
    return {{"charisma_items", Value{{"user_units", gifts.units()["user_units"]}, {"evolution_items", gifts.items()}}}};
}

} // namespace

Feature unionBoardFeature() {
    return {.endpoints =
                {
                    {"get_union_chat", Base::Session, {"category", "from_id?", "limit?", "to_id?"}, getChat},
                    {"exec_union_chat", Base::Update, {"comment"}, post},
                    {"delete_union_chat", Base::Update, {"chat_id"}, deletePost},
                    {"receive_union_attack_charisma_items",
                     Base::Update,
                     {"chat_id", "union_battle_charisma_user_item_id"},
                     receiveReward},
                },
            .config = {{"union_chat_retrive_interval", 10}}};
}

} // namespace sample
