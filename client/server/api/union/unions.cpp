/*
 * Reads the answers of the union requests and carries their effects into the client's shared
 * state. Static and free functions convert lists and statuses for the callers, while the
 * okStatusProcess overrides update the union status, the player's status, the defense deck or the
 * tutorial row. Values the answer does not supply come from the request's own fields or from the
 * player's status.
 */
#include "client/server/api/union/unions.h"

#include "client/database/model/device.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"

std::vector<UnionData> unionsIn(const stage::Value& answer) {
    return UnionData::fromList(answer["data"]);
}

std::vector<TUnionMemberModelData> playersIn(const stage::Value& answer) {
    std::vector<TUnionMemberModelData> players;
    for (const stage::Value& player : answer["data"].items()) players.push_back(TUnionMemberModel::parseData(player));
    return players;
}

UnionData GetUnionStatusAPI::unionIn(const stage::Value& answer) {
    return UnionData::fromStatus(answer["data"]);
}

void CreateUnionAPI::okStatusProcess() {
    // An answer that isDone does not accept leaves the whole local state as it was.
    if (!isDone(answer())) return;
    UnionStatusData& own = UnionStatusData::instance();
    // The present id serves as the fallback when the answer brings none.
    own.unionId = data()["union_id"].toInt32(own.unionId);
    own.setLeaderUserId(UserStatusData::instance().userId());
    if (auto tutorial = TUserTutorialModel::findone()) {
        tutorial->unionSelfCreated = 1;
        TUserTutorialModel::replace(*tutorial);
    }
    // Without a deck numbered 1 the dispatch stays as it is.
    if (const auto deck = TUserDeckModel::findone({{"user_deck_no", 1}})) {
        UnionDefenseDeckData::instance().position1UnitId = deck->position_1;
        UnionDefenseDeckData::instance().position2UnitId = deck->position_2;
    }
}

void GetUnionStatusAPI::okStatusProcess() {
    // A leader id of 0 is ignored, so it cannot overwrite a master who is already known.
    if (const int master = data()["leader_user_id"].toInt32(); master != 0)
        UnionStatusData::instance().setLeaderUserId(master);
}

void SecessionUnionAPI::okStatusProcess() {
    UnionStatusData::instance().setStatus(UnionStatusData::STATUS_NOT_JOINED);
}

void ChgGvgTutorialStatusAPI::okStatusProcess() {
    UserStatusData::instance().setUnionTutorialFlg(1);
}

// Just an internal server error runs `_refused`. Every failure then goes on to the base, whose
// result is returned.
bool ChgGvgTutorialStatusAPI::ngStatusProcess() {
    if (status() == StatusCode::INTERNAL_SERVER_ERROR) _refused();
    return UnionAPIBase::ngStatusProcess();
}

void ChgUnionLeaderAPI::okStatusProcess() {
    // The new master is taken from the request's own field, so nothing is needed from the answer.
    UnionStatusData::instance().setLeaderUserId(sent("user_id").toInt32());
}
