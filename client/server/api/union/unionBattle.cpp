/*
 * Builds the requests of a union battle and turns their answers into game data. The two reading
 * requests have static helpers that convert an answer for the caller. Attack, yell and prayer
 * share one base, which is given a cost in command points, subtracts it from the local balance on
 * success and picks a dialog on failure. An attack's answer further becomes a new QuestData,
 * filled from the answer and from stored quest rows.
 */
#include "client/server/api/union/unionBattle.h"

#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/database/model/friends.h"
#include "client/language/getString.h"
#include "client/server/core/codes.h"
#include "client/server/data/UnionConstant.h"
#include "client/server/data/UserStatusData.h"

#include <algorithm>

using stage::Value;

namespace {

// Adds a field just when its value differs from 0, so an absent choice leaves its key out of the
// request altogether. With the values 51, 7 and 0 the first two keys are set and the third is
// missing. `fields` is a copy, which is changed and handed back.
Value withUnlessZero(Value fields, std::initializer_list<std::pair<const char*, int>> optional) {
    for (const auto& [name, value] : optional)
        if (value != 0) fields.set(name, value);
    return fields;
}

} // namespace

GetUnionBattleStatusAPI::GetUnionBattleStatusAPI(Callback completeCallback)
    : AuthenticateAPIBase({.file = FILE, .completeCallback = std::move(completeCallback), .isAsync = true}) {}

GetUnionAttackAccompanyListAPI::GetUnionAttackAccompanyListAPI(Callback completeCallback)
    : AuthenticateAPIBase(
          {.file = "get_union_attack_accompany_list", .completeCallback = std::move(completeCallback)}) {}

// The player's own id goes along with the answer, because the situation is made from one player's
// point of view.
TacticalSituation GetUnionBattleStatusAPI::situationIn(const Value& answer) {
    return TacticalSituation::of(answer, UserStatusData::instance().userId());
}

// Each entry passes through two steps: the union's own parser makes a row of it, and the row
// becomes model data. The order of the list is kept.
std::vector<TUserFriendListModelData> GetUnionAttackAccompanyListAPI::lentUnitsIn(const Value& answer) {
    std::vector<TUserFriendListModelData> lent;
    for (const Value& entry : answer["data"]["accompany_list"].items())
        lent.push_back(TUserFriendListModel::toModelData(TUserFriendListModel::parseDataForUnion(entry)));
    return lent;
}

int UnionActionAPIBase::pointIn(const Value& answer) {
    return answer["data"]["point"].toInt32();
}

// Each call makes a fresh quest. The two corrections are copied straight from the answer, while
// the quest parses the remaining data itself with the help of the stored rows. Of the arguments,
// just `background` comes from the caller.
std::shared_ptr<QuestData> StartUnionAttackAPI::questIn(const Value& answer, int background) {
    const Value& data = answer["data"];
    auto quest = std::make_shared<QuestData>();
    quest->yellCorrection = data["yell_correction"].toReal();
    quest->enemyPrayCorrection = data["enemy_pray_correction"].toReal();
    quest->setInitialData(QuestData::QUEST_TYPE_UNION, nullptr, nullptr, background);
    quest->parseJSONObjectForUnion(data, QuestRows::stored());
    return quest;
}

void UnionActionAPIBase::okStatusProcess() {
    UserStatusData& player = UserStatusData::instance();
    // The balance stops at 0: with 1 point left and a cost of 3, the difference of -2 becomes 0.
    // This can happen when the local count lags behind the server's.
    player.setUnionCP(std::max(player.unionCP() - _cost, 0));
}

// Returns what the chosen dialog returns. A status without a case of its own gives false and shows
// nothing here.
bool UnionActionAPIBase::ngStatusProcess() {
    switch (status()) {
    case StatusCode::INTERNAL_SERVER_ERROR:
        // This error number gets its own button label. Any other internal server error falls
        // through to the popup shared with the refused and unreadable answers below.
        if (errorNo() == ErrorCode::UNION_RESTRICT_JOINED_TIME)
            return showErrorPopup({.buttonLabel = getString("OK"), .aboveAll = false});
        [[fallthrough]];
    case StatusCode::BAD_REQUEST:
    case StatusCode::UNAUTHORIZED:
    case StatusCode::FORBIDDEN:
    case StatusCode::NOT_FOUND:
    case StatusCode::INCOMPREHENSIBLE_RESPONSE:
        return showErrorPopup({.aboveAll = false});
    case StatusCode::SERVICE_UNAVAILABLE:
        return showMaintenance("通信エラー", RequestScreen::Pages::Keep);
    case StatusCode::BAD_VERSION:
        return showBadVersion(false);
    default:
        return false;
    }
}

// Difficulty, union and deck are sent whatever their value. The three ids of the accompanying unit
// are left out when 0, which is also their default, so an attack without a companion names none.
// The cost passed last is what the base subtracts on success.
StartUnionAttackAPI::StartUnionAttackAPI(Callback completeCallback, int difficulty, int unionId, int deckId,
                                         int accompanyUserId, int accompanyUserUnitId, int accompanyUserPositionId)
    : UnionActionAPIBase(
          {.file = "start_union_attack",
           .urlVariables = withUnlessZero({{"difficulty", difficulty}, {"union_id", unionId}, {"deck_id", deckId}},
                                          {{"accompany_user_id", accompanyUserId},
                                           {"accompany_user_unit_id", accompanyUserUnitId},
                                           {"accompany_user_position_id", accompanyUserPositionId}}),
           .completeCallback = std::move(completeCallback)},
          UnionConstant::CP_USE_BATTLE) {}

// Carries no fields; besides the file name, the cost is what sets it apart from a prayer.
ExecuteUnionYellAPI::ExecuteUnionYellAPI(Callback completeCallback)
    : UnionActionAPIBase({.file = "exec_union_yell", .completeCallback = std::move(completeCallback)},
                         UnionConstant::CP_USE_YELL) {}

ExecuteUnionPrayAPI::ExecuteUnionPrayAPI(Callback completeCallback)
    : UnionActionAPIBase({.file = "exec_union_pray", .completeCallback = std::move(completeCallback)},
                         UnionConstant::CP_USE_PRAY) {}
