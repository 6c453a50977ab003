// What only this device knows.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/device.h"

// One row. What it lacks is filled in with the defaults that TUserGameSettingModelData has.
struct TUserGameSettingModel : TableModel<TUserGameSettingModelData, "user_game_setting"> {
    template <class Value> [[nodiscard]] static Value getValue(Value TUserGameSettingModelData::*column) {
        return settings().*column;
    }
    template <class Value>
    static void setValue(Value TUserGameSettingModelData::*column, const std::type_identity_t<Value>& value) {
        TUserGameSettingModelData changed = settings();
        changed.*column = value;
        replace(changed);
    }

private:
    [[nodiscard]] static TUserGameSettingModelData settings();
};

// An account taken over from another device has the key 0, before the row that the terms of service left: readers take
// the first row.
struct TUserTutorialModel : TableModel<TUserTutorialModelData, "user_tutorial", Keys::FromZero> {
    static constexpr std::string_view CATEGORY_MAIN = "main";
};
struct TUserMissionNoteClientDataModel : TableModel<TUserMissionNoteClientDataModelData, "user_mission_client_data"> {};

// The interrupted quest. There is one or none.
struct TUserQuestResumeDataModel : TableModel<TUserQuestResumeDataModelData, "user_quest_resume_data"> {
    // The quest as `writeQuest` gives it. The limit is a date text in Japan time, or empty.
    static void save(stage::Bytes questData, int currentBattleIndex = 0, int retryCount = 0, int friendPosition = 0,
                     const std::string& limitTime = {});
    [[nodiscard]] static std::optional<TUserQuestResumeDataModelData> load();
    static void clear();
    static void updateRetryCount(int retryCount);

    // A union attack can only be taken up until some seconds after its limit.
    [[nodiscard]] static bool isOver(const TUserQuestResumeDataModelData& stored, int lossTime);
};
