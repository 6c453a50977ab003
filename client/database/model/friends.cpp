/*
 * Shapes the server's player descriptions into rows for friends and union members, and picks which
 * friends can come along on a quest. The three parse methods share playerRow, which copies the
 * player's own columns and puts those of one unit beside them. The selection reads the accompany
 * cache first and then queries the friends without the players found there.
 */
#include "client/database/model/friends.h"

#include "client/utils/DateUtil.h"

#include <algorithm>

using stage::Value;

namespace {

// Month and day 0 are no real date, so timeOf tests for this text before it parses, and such a
// quest sorts last.
constexpr const char* NO_DATE = "0000-00-00 00:00:00";

// Only the length is compared, not the characters: "1400000000" is shorter than a date with its
// time and counts as seconds.
bool isDateText(const std::string& text) {
    return text.size() == DateUtil::DATETIME_FORMAT_STRING.size();
}

// The server sends a date or, as a text, seconds.
std::string createdOf(const Value& created) {
    if (created.text().empty()) return NO_DATE;
    if (isDateText(created.text())) return created.text();
    return DateUtil::format(DateUtil::getDate(created.toReal()), DateUtil::DATETIME_FORMAT_STRING);
}

Value playerRow(const Value& entry, const Value& unit, std::initializer_list<std::string_view> further) {
    Value row;
    for (const std::string_view name : {"user_customer_id", "user_id", "name", "rank", "comment"})
        row.set(name, entry[name]);
    for (const std::string_view name : further) row.set(name, entry[name]);
    // Set on its own because the name does not follow the prefix rule below, by which "charisma"
    // becomes "leader_unit_charisma".
    row.set("leader_unit_mst_id", unit["mst_unit_id"]);
    for (const char* name : {"level", "charisma", "hp", "attack", "defense", "speed", "bonus_hp", "bonus_attack",
                             "bonus_defense", "bonus_speed", "active_skill_1_level", "active_skill_2_level"})
        row.set(std::string("leader_unit_") + name, unit[name]);
    row.set("created", createdOf(entry["created"]));
    return row;
}

// Quest starts write seconds, the server dates.
double timeOf(const TUserAccompanyCacheModelData& quest) {
    if (quest.created == NO_DATE) return 0;
    if (isDateText(quest.created)) return static_cast<double>(DateUtil::getUnixTimeFromDateString(quest.created));
    return Value(quest.created).toReal();
}

} // namespace

Value TUserFriendListModel::parseData(const Value& entry) {
    return playerRow(entry, entry["leader_unit_data"], {"last_login"});
}

Value TUserFriendListModel::parseDataForUnion(const Value& entry) {
    return playerRow(entry, entry["accompany_unit_data"], {"last_login", "user_position_id", "user_unit_id"});
}

std::vector<TUserFriendListModelData> TUserFriendListModel::getFriendAccompanyList() {
    constexpr std::size_t QUESTS = 5;
    auto quests = TUserAccompanyCacheModel::find();
    // Sorted here by number, since the column mixes dates and seconds, which do not compare as
    // texts. Quests of equal time keep their order.
    std::ranges::stable_sort(quests, std::greater(), timeOf);
    if (quests.size() > QUESTS) quests.resize(QUESTS);
    std::vector<int> resting;
    // These are five quests, not five players: someone with two rows among them takes two places,
    // and then only four players are left out.
    for (const auto& quest : quests) resting.push_back(quest.user_id);
    return find({"user_id NOT IN (?)", resting}, "last_login DESC", 5);
}

TUnionMemberModelData TUnionMemberModel::parseData(const Value& entry) {
    TUnionMemberModelData member;
    // Takes the same path as a friend's row, then fills the struct from it instead of a table.
    convert(playerRow(entry, entry["leader_unit_data"],
                      {"policy", "point", "point_rank", "union_invitation_policy", "deleted", "last_access", "applied",
                       "invited"}),
            member);
    return member;
}
