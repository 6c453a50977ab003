/*
 * Reads and writes rows that live on this device: the settings, which are completed with defaults
 * on reading, and the interrupted quest. save() replaces the stored quest, load() fetches it,
 * updateRetryCount() changes it in place and clear() removes it. The methods rely on save()
 * leaving a single row.
 */
#include "client/database/model/device.h"

#include "client/utils/DateUtil.h"

using stage::Value;

namespace {

// A volume of 0 is kept; only a missing one gets the default.
bool isMissing(double number) {
    // Ints arrive here too, converted to double, and are never NaN: for them only isNone() in
    // settings() decides.
    return std::isnan(number);
}
bool isMissing(const std::string& text) {
    return text.empty();
}

} // namespace

// Starts from the defaults and takes over what the row has. A row with bgm_volume 0 and no
// se_volume gives 0 and 0.5, and the completed record is written back.
TUserGameSettingModelData TUserGameSettingModel::settings() {
    TUserGameSettingModelData settings;
    const Value row = [] {
        ARStatement rows = instance().select({}, "", 1);
        return rows.step() ? rows.row() : Value();
    }();
    bool isWhole = true;
    eachField(settings, [&](std::string_view name, auto& field) {
        // Converting into a copy keeps the default in `field` until the stored value has proved to
        // be there.
        auto stored = field;
        convert(row[name], stored);
        if (row[name].isNone() || isMissing(stored)) {
            isWhole = false;
        } else {
            field = std::move(stored);
        }
    });
    if (!isWhole) replace(settings);
    return settings;
}

void TUserQuestResumeDataModel::save(stage::Bytes questData, int currentBattleIndex, int retryCount, int friendPosition,
                                     const std::string& limitTime) {
    const TUserQuestResumeDataModelData row{.quest_data = std::move(questData),
                                            .current_battle_index = currentBattleIndex,
                                            .retry_count = retryCount,
                                            .friend_position = friendPosition,
                                            .limit_time = limitTime};
    // Delete and insert are committed together, so that the old quest doesn't go without the new
    // one in its place.
    ARTransaction transaction = begin();
    delAll();
    insert(row);
    transaction.commit();
}

std::optional<TUserQuestResumeDataModelData> TUserQuestResumeDataModel::load() {
    return findone();
}

void TUserQuestResumeDataModel::clear() {
    delAll();
}

void TUserQuestResumeDataModel::updateRetryCount(int retryCount) {
    // The empty condition picks no particular row.
    update({}, {{"retry_count", retryCount}});
}

bool TUserQuestResumeDataModel::isOver(const TUserQuestResumeDataModelData& stored, int lossTime) {
    if (stored.limit_time.empty()) return false;
    const std::int64_t last = DateUtil::getUnixTimeFromDateString(stored.limit_time) + lossTime;
    // Whole seconds, and strictly greater: with a limit at 1000 and a lossTime of 60, 1060.9 is
    // not over yet and 1061 is. Without the floor, 1060.9 would already count as over.
    return std::floor(DateUtil::currentTime()) > static_cast<double>(last);
}
