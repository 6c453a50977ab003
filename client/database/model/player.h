// The player's own data, which the server owns.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/player.h"

// One row, with the key 0.
struct TUserBasicModel : TableModel<TUserBasicModelData, "user_basic", Keys::FromZero> {
    static constexpr int DEVICE_TYPE_IOS = 1, DEVICE_TYPE_ANDROID = 2, DEVICE_TYPE_DESKTOP = 3;
    static constexpr int PUSH_NOTIFICATION_TYPE_EVENT = 1, PUSH_NOTIFICATION_TYPE_UNION = 2,
                         PUSH_NOTIFICATION_TYPE_OTHER = 99;
};
struct TUserStatusModel : TableModel<TUserStatusModelData, "user_status"> {};
struct TUserUnitModel : TableModel<TUserUnitModelData, "user_unit"> {};

// This device chooses the deck in use; the server's flag is ignored.
struct TUserDeckModel : TableModel<TUserDeckModelData, "user_deck"> {
    [[nodiscard]] static std::optional<TUserDeckModelData> primary() { return findone({{"primary_flg", 1}}); }
    // Puts the server's decks in place of the stored ones.
    static void customDataUpdate(const stage::Value& decks);
    // Without such a deck the first one is taken.
    static void setPrimaryFlagById(int userDeckId);
};
struct TUserEvolutionItemModel : TableModel<TUserEvolutionItemModelData, "user_evolution_item"> {
    static void add(int masterEvolutionItemId, int number); // to those that the player has; negative when used up
};
struct TUserPresentBoxModel : TableModel<TUserPresentBoxModelData, "user_box"> {};
struct TUserMissionNoteModel : TableModel<TUserMissionNoteModelData, "user_mission_note"> {};

struct TUserQuestClearStatusModel : TableModel<TUserQuestClearStatusModelData, "user_quest_clear_status"> {
    static constexpr int STATUS_NONE = 0, STATUS_CHALLENGED = 1, STATUS_CLEARED = 2; // for event quests as well
    static void addClearStatus(int masterQuestId);
};
struct TUserEventQuestClearStatusModel
    : TableModel<TUserEventQuestClearStatusModelData, "user_event_quest_clear_status"> {
    static void addClearStatus(int masterEventQuestId);
};
