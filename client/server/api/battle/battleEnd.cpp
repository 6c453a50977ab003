/*
 * Books a continue or a surrender in the local tables once the server has agreed.
 */
#include "client/server/api/battle/battleEnd.h"

#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/server/data/UserStatusData.h"

ClearResult clearResultIn(const stage::Value& answer) {
    return ClearResult(answer["data"]);
}

void GiveUpAPIBase::okStatusProcess() {
    TUserQuestResumeDataModel::clear();
}

void RetryAPIBase::okStatusProcess() {
    const int number = sent("retry_num").toInt32();
    const auto stored = TUserQuestResumeDataModel::load();
    // With 2 stored and 2 sent, the continue is paid already and no orb goes; with 3 sent, one orb
    // goes and 3 is stored.
    if (stored && stored->retry_count == number) return;
    LocalDB::transaction([&] {
        UserStatusData::instance().payOrbs(REQUIRED_ORB_COUNT);
        TUserQuestResumeDataModel::updateRetryCount(number);
    });
}
