/*
 * Holds the player's status in memory, tells listeners of changes and mirrors it in a local table.
 * The constructor loads the stored row, and parseData builds a whole new model and hands it to
 * replaceData. A setter changes its field, then dispatches the parts that depend on it, then
 * saves, though some leave out one of the last two steps. Listeners therefore run before the row
 * is written.
 */
#include "client/server/data/UserStatusData.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/utils/amounts.h"

#include <algorithm>

UserStatusData::UserStatusData() {
    if (auto stored = TUserStatusModel::findone()) {
        _modelData = std::move(*stored);
    } else {
        isInitialData = true;
    }
}

void UserStatusData::parseData(const stage::Value& data) {
    TUserStatusModelData told;
    // Keys in the answer are the model's field names, with one exception that is spelled
    // differently there.
    eachField(told, [&](std::string_view name, auto& field) {
        convert(data[name == "unionTutorialFlg" ? "union_tutorial_flg" : name], field);
    });
    // Everybody reckons with these.
    for (int* const amount :
         {&told.rank, &told.exp, &told.stamina, &told.max_stamina, &told.union_cp, &told.gold, &told.orb,
          &told.gift_orb, &told.medal, &told.max_unit, &told.max_friend, &told.friend_point})
        *amount = bounded(*amount);
    // The row's key stays the local one, whatever the answer says.
    told.user_status_id = _modelData.user_status_id;
    replaceData(std::move(told));
}

void UserStatusData::replaceData(TUserStatusModelData data) {
    _modelData = std::move(data);
    for (const Part part : PARTS) tell(part);
    saveData();
}

// The old row is deleted first because a row with another key would otherwise remain beside the
// new one, and the constructor reads just one. The transaction keeps the two steps together.
void UserStatusData::saveData() const {
    LocalDB::transaction([this] {
        TUserStatusModel::delAll();
        TUserStatusModel::replace(_modelData);
    });
}

void UserStatusData::tell(Part part) {
    dispatch(Changed{{}, part});
}

void UserStatusData::setUserId(int value) {
    _modelData.user_id = value;
    saveData();
}
void UserStatusData::setUserCustomerId(std::string value) {
    _modelData.user_customer_id = std::move(value);
}
void UserStatusData::setName(std::string value) {
    _modelData.name = std::move(value);
    saveData();
}
void UserStatusData::setComment(std::string value) {
    _modelData.comment = std::move(value);
}
void UserStatusData::setRank(int value) {
    _modelData.rank = value;
    tell(Part::Rank);
    saveData();
}
void UserStatusData::setExp(int value) {
    _modelData.exp = value;
    tell(Part::Exp);
    saveData();
}
void UserStatusData::setStamina(int value) {
    _modelData.stamina = bounded(value);
    tell(Part::Stamina);
    // Recovery depends on the present stamina, its maximum and the time stamp, so the setter of
    // each tells it.
    tell(Part::Recovery);
}
void UserStatusData::setMaxStamina(int value) {
    _modelData.max_stamina = value;
    tell(Part::MaxStamina);
    tell(Part::Recovery);
    saveData();
}
void UserStatusData::setStaminaTimeStamp(std::int64_t value) {
    _modelData.stamina_timestamp = value;
    tell(Part::Recovery);
}
void UserStatusData::setUnionCP(int value) {
    _modelData.union_cp = value;
    tell(Part::UnionCP);
}
void UserStatusData::setGold(int value) {
    _modelData.gold = bounded(value);
    tell(Part::Gold);
}
void UserStatusData::setOrb(int value) {
    _modelData.orb = bounded(value);
    tell(Part::Orbs);
    saveData();
}
void UserStatusData::setGiftOrb(int value) {
    _modelData.gift_orb = bounded(value);
    tell(Part::Orbs);
    saveData();
}
// With 5 bought and 10 given orbs, paying 8 takes all 5 bought ones and 3 of the given, leaving 0
// and 7. Both amounts change before the one Changed, so no listener sees a half-paid total.
void UserStatusData::payOrbs(int count) {
    const int bought = std::min(count, _modelData.orb);
    _modelData.orb = boundedRest(_modelData.orb, bought);
    _modelData.gift_orb = boundedRest(_modelData.gift_orb, boundedRest(count, bought));
    tell(Part::Orbs);
    saveData();
}
void UserStatusData::setMedal(int value) {
    _modelData.medal = bounded(value);
    saveData();
}
void UserStatusData::setFriendPoint(int value) {
    // The inner max keeps the upper limit from falling below 0, since std::clamp is undefined when
    // its limits are reversed.
    _modelData.friend_point = std::clamp(bounded(value), 0, std::max(0, ApplicationConfig::instance().maxFriendPoint));
    saveData();
}
void UserStatusData::setMaxUnitCount(int value) {
    _modelData.max_unit = bounded(value);
}
void UserStatusData::setMaxFriendCount(int value) {
    _modelData.max_friend = value;
    saveData();
}
void UserStatusData::setInvited(bool value) {
    // Stored as a number, and invited() accepts only 1.
    _modelData.invited = value ? 1 : 0;
}
void UserStatusData::setUnionTutorialFlg(int value) {
    _modelData.unionTutorialFlg = value;
    saveData();
}
