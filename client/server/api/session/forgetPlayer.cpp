/*
 * Empties the player's tables in one transaction, then resets the session id, the data singletons
 * and the remaining player states in memory.
 */
#include "client/server/api/session/forgetPlayer.h"

#include "client/base/playerState.h"
#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/server/core/APIBase.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "client/server/data/bonuses.h"

void forgetPlayer() {
    LocalDB::transaction([] {
        // Must come before the loop, or the row it writes would outlive the player.
        UserStatusData::instance().parseData({}); // stores a row, which goes with the rest
        // Tables are chosen by the prefix "user_", so a table with another prefix stays untouched;
        // the settings are exempted by comparing the model object itself.
        for (const ModelBase* const table : LocalDB::models())
            if (table->info().tableName.starts_with("user_") && table != &TUserGameSettingModel::instance())
                table->delAll();
    });
    AuthenticateAPIBase::sessionId().clear(); // an answer that is still on its way concerns nobody any more
    UserStatusData::instance().isInitialData = true;
    UnionStatusData::instance().forget();
    UnionDefenseDeckData::instance().parseDefenseUnitData({});
    UnionDefenseDeckData::instance().parseDefenseDeckData({});
    LoginBonusData::instance().isReceived = AccompanyBonusData::instance().isReceived = true;
    endPlayerStates();
}
