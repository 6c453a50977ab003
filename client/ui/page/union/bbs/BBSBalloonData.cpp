/*
 * Turns one message from the server into a record and answers what a view needs to draw it.
 * generate() reads the fields common to all types and then, by type, the extra ones; title() and
 * contentsHeight() choose by the same type number. The leader's unit and the two reader ids are
 * not filled here, so title() can give a player's own post the current name only after
 * playerUserId is set.
 */
#include "client/ui/page/union/bbs/BBSBalloonData.h"

#include "client/framework/modelstore/convert.h"
#include "client/server/data/UserStatusData.h"

using stage::Value;

namespace {

// From DATA_TYPE_UNION_JOIN on
constexpr const char* HEADINGS[] = {
    "メンバー加入", "メンバー脱退", "メンバー除名", "マスター交代",       "エール",
    "祈り",         "攻撃成功",     "攻撃失敗",     "カリスマ報酬獲得!!", "本日のユニオンバトル結果"};

} // namespace

std::shared_ptr<BBSBalloonData> BBSBalloonData::generate(const Value& chatData) {
    const auto it = std::make_shared<BBSBalloonData>();
    it->chatId = chatData["chat_id"].toText();
    it->number = chatData["chat_id"].toInt64();
    it->userId = chatData["user_id"].toInt32();
    it->type = chatData["type"].toInt32();
    it->body = chatData["text"].toText();
    it->time = chatData["created"].toInt64();

    const Value& extra = chatData["extra_value"];
    if (it->type == DATA_TYPE_MEMBER_CHAT) {
        it->name = chatData["name"].toText();
    } else if (it->type == DATA_TYPE_BATTLE_ATTACK_SUCCESS || it->type == DATA_TYPE_BATTLE_ATTACK_FAIL) {
        for (const Value& unit : extra["units"].items()) it->deckUnitData.push_back(unitOf(unit));
    } else if (it->type == DATA_TYPE_FRIEND_REWARD) {
        it->received = extra["received"].toInt32();
        it->unionBattleCharismaUserItemId = extra["union_battle_charisma_user_item_id"].toText();
        for (const Value& item : extra["items"].items()) convert(item, it->friendRewardData.emplace_back());
    }
    return it;
}

TUserUnitModelData BBSBalloonData::unitOf(const Value& fields) {
    TUserUnitModelData unit;
    convert(fields, unit);
    unit.user_unit_id = unit.locked = 0; // it is nobody's own here
    return unit;
}

std::string BBSBalloonData::title() const {
    // The table starts at type 2, so type 8 takes entry 6; its order must follow the constants.
    if (type >= DATA_TYPE_UNION_JOIN && type <= DATA_TYPE_RANKING) return HEADINGS[type - DATA_TYPE_UNION_JOIN];
    return type == DATA_TYPE_MEMBER_CHAT && isMine() ? UserStatusData::instance().name() : name;
}

double BBSBalloonData::contentsHeight() const {
    // Types 8 to 10 have a line of icons in the body and take 41 more.
    const bool hasIcons = type >= DATA_TYPE_BATTLE_ATTACK_SUCCESS && type <= DATA_TYPE_FRIEND_REWARD;
    return hasIcons ? 187 : 146;
}
