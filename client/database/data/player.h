// What the player owns: the account, the status, units, decks, items, presents, missions and cleared quests.
#pragma once

#include "stage/base/fields.h"

#include <array>
#include <cstdint>
#include <string>

// Holds the player's own rows as flat records, each with an id of the row and many with a user_id
// too. Rows point at the general data by number, such as mst_unit_id or mst_mission_note_id. The
// two quest status records differ: they keep the quest's id as text, for which NumericText turns
// numbers into digits. TUserUnitModelData also serves for lent units, which
// LeaderUnit::leaderUnit() in friends.cpp fills in.
struct TUserBasicModelData {
    int user_basic_id = 0, user_id = 0;
    std::string unique_id, sha1_id, session_id;
    int device_type = 0;
    std::string device_info, device_token, os_version, app_version, app_id;
    std::int64_t mst_timestamp = 0, contents_timestamp = 0, current_mst_timestamp = 0, current_contents_timestamp = 0;
    std::string migration_token, ignore_push_notification_flgs, mail;
};
FIELDS(TUserBasicModelData, user_basic_id, user_id, unique_id, sha1_id, session_id, device_type, device_info,
       device_token, os_version, app_version, app_id, mst_timestamp, contents_timestamp, current_mst_timestamp,
       current_contents_timestamp, migration_token, ignore_push_notification_flgs, mail)

struct TUserStatusModelData {
    int user_status_id = 0, user_id = 0;
    std::string user_customer_id, name;
    int rank = 0, exp = 0, stamina = 0, max_stamina = 0;
    std::int64_t stamina_timestamp = 0;
    int union_cp = 0, gold = 0, orb = 0, gift_orb = 0, medal = 0, max_unit = 0, max_friend = 0, friend_point = 0;
    std::string comment;
    int invited = 0, unionTutorialFlg = 0;
};
FIELDS(TUserStatusModelData, user_status_id, user_id, user_customer_id, name, rank, exp, stamina, max_stamina,
       stamina_timestamp, union_cp, gold, orb, gift_orb, medal, max_unit, max_friend, friend_point, comment, invited,
       unionTutorialFlg)

struct TUserUnitModelData {
    // leaderUnit() sets many of these by designated initialisers, which C++ requires in the order
    // of declaration: moving hp before level here would break friends.cpp. For the same reason the
    // struct has to stay an aggregate, without constructors of its own.
    int user_unit_id = 0, user_id = 0, mst_unit_id = 0, level = 0, exp = 0, charisma = 0, hp = 0, attack = 0,
        defense = 0, speed = 0, bonus_hp = 0, bonus_attack = 0, bonus_defense = 0, bonus_speed = 0,
        active_skill_1_level = 0, active_skill_2_level = 0, skill_level_up_bonus_rate = 0, locked = 0;
    std::string created;
};
FIELDS(TUserUnitModelData, user_unit_id, user_id, mst_unit_id, level, exp, charisma, hp, attack, defense, speed,
       bonus_hp, bonus_attack, bonus_defense, bonus_speed, active_skill_1_level, active_skill_2_level,
       skill_level_up_bonus_rate, locked, created)
ALIAS(TUserUnitModelData, "database.model.data.transaction.unit.TUserUnitModelData")

struct TUserDeckModelData {
    int user_deck_id = 0, user_id = 0, user_deck_no = 0, position_1 = 0, position_2 = 0, position_3 = 0, position_4 = 0,
        primary_flg = 0;

    // Gives a copy, so writing to the array leaves the deck as it is. Index i is position i + 1,
    // and a 0 keeps its place: 5, 0, 7, 0 comes back as {5, 0, 7, 0}, with the 7 at index 2.
    [[nodiscard]] std::array<int, 4> positions() const { return {position_1, position_2, position_3, position_4}; }
};
FIELDS(TUserDeckModelData, user_deck_id, user_id, user_deck_no, position_1, position_2, position_3, position_4,
       primary_flg)
ALIAS(TUserDeckModelData, "database.model.data.transaction.unit.TUserDeckModelData")

struct TUserEvolutionItemModelData {
    int user_evolution_item_id = 0, user_id = 0, mst_evolution_item_id = 0, num = 0;
};
FIELDS(TUserEvolutionItemModelData, user_evolution_item_id, user_id, mst_evolution_item_id, num)

struct TUserPresentBoxModelData {
    int user_present_id = 0, user_id = 0;
    std::string title, description;
    int item_type = 0, item_id = 0, item_num = 0;
    std::string extra_value, time_limit;
    int received = 0;
};
FIELDS(TUserPresentBoxModelData, user_present_id, user_id, title, description, item_type, item_id, item_num,
       extra_value, time_limit, received)

struct TUserMissionNoteModelData {
    int user_mission_note_id = 0, user_id = 0, mst_mission_note_id = 0, received = 0;
};
FIELDS(TUserMissionNoteModelData, user_mission_note_id, user_id, mst_mission_note_id, received)

// A text of digits in the record, a number in the table.
struct NumericText : std::string {
    // The constructor from int would otherwise suppress the default one, which the records below
    // need for their members. The text starts empty, not as "0".
    NumericText() = default;
    // Not explicit, so a number fits where a NumericText is expected: 120 becomes "120", without
    // padding, and -1 becomes "-1".
    NumericText(int number) : std::string(std::to_string(number)) {}
    using std::string::operator=;
    // Without this overload, assigning 65 would pick the assignment of std::string from a char and
    // store "A"; with it the text is "65". The inner assignment takes a NumericText and so goes to
    // the implicit move assignment, not back into this method.
    NumericText& operator=(int number) { return *this = NumericText(number); } // else it would pass for a letter
};

struct TUserQuestClearStatusModelData {
    int user_quest_clear_status_id = 0;
    // Convert it before comparing by size: as text, "10" sorts before "9".
    NumericText mst_quest_id;
    int status = 0;
};
FIELDS(TUserQuestClearStatusModelData, user_quest_clear_status_id, mst_quest_id, status)

struct TUserEventQuestClearStatusModelData {
    int user_event_quest_clear_status_id = 0;
    NumericText mst_event_quest_id;
    int status = 0;
};
FIELDS(TUserEventQuestClearStatusModelData, user_event_quest_clear_status_id, mst_event_quest_id, status)
