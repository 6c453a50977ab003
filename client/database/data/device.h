// What only this device knows: settings, tutorial progress, notes already read and the interrupted quest.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/base/fields.h"

#include <cstdint>
#include <string>

// Holds four flat records whose initial values stand until a stored row is read into them, with a
// FIELDS list after each that names its members. The settings record doubles as its own set of
// defaults: TUserGameSettingModel::settings() starts from a fresh one, puts the stored values over
// it and writes it back if something was missing. The resume record is filled by save() in
// device.cpp and judged by isOver() there.
struct TUserGameSettingModelData {
    int user_game_setting_id = 1;
    double bgm_volume = 0.5, se_volume = 0.5, voice_volume = 0.5;
    std::string unit_list_sort_type = "level";
    // A server at 1000 and a device at 940 give 60; a negative number means that the device is
    // ahead.
    std::int64_t server_clock_ahead = 0; // of this device's, in seconds, when the server last dated the master data
};
FIELDS(TUserGameSettingModelData, user_game_setting_id, bgm_volume, se_volume, voice_volume, unit_list_sort_type,
       server_clock_ahead)

struct TUserTutorialModelData {
    int user_tutorial_id = 0, current_scene_no = 0;
    std::string name;
    int attribute_id = 0, completed = 0, clearDialogIsOpend = 0, unionSelfCreated = 0, unionTutorialFirstCompleted = 0,
        unionTutorialSecondCompleted = 0, termsOfServiceCompleted = 0;
};
FIELDS(TUserTutorialModelData, user_tutorial_id, current_scene_no, name, attribute_id, completed, clearDialogIsOpend,
       unionSelfCreated, unionTutorialFirstCompleted, unionTutorialSecondCompleted, termsOfServiceCompleted)

struct TUserMissionNoteClientDataModelData {
    int user_mission_client_data_id = 0, mst_mission_note_id = 0, is_read = 0;
};
FIELDS(TUserMissionNoteClientDataModelData, user_mission_client_data_id, mst_mission_note_id, is_read)

struct TUserQuestResumeDataModelData {
    int user_quest_resume_data_id = 0;
    stage::Bytes quest_data;
    int current_battle_index = 0, retry_count = 0, friend_position = 0;
    // Empty means no limit: isOver() then returns false.
    std::string limit_time;
};
FIELDS(TUserQuestResumeDataModelData, user_quest_resume_data_id, quest_data, current_battle_index, retry_count,
       friend_position, limit_time)
