#include "client/server/data/UserStatusData.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/ui/common/Header.h"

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
    eachField(told, [&](std::string_view name, auto& field) {
        convert(data[name == "unionTutorialFlg" ? "union_tutorial_flg" : name], field);
    });
    told.user_status_id = _modelData.user_status_id;
    _modelData = std::move(told);

    Header& header = Header::instance();
    header.setExp(_modelData.exp);
    header.setRank(_modelData.rank);
    header.setStamina(_modelData.stamina);
    header.setMaxStamina(_modelData.max_stamina);
    header.setCp(_modelData.union_cp);
    header.setGold(_modelData.gold);
    showOrbs();
    header.updateRemainingTime();
    saveData();
}

void UserStatusData::saveData() const {
    LocalDB::transaction([this] {
        TUserStatusModel::del();
        TUserStatusModel::replace(_modelData);
    });
}

void UserStatusData::showOrbs() const {
    Header::instance().setOrb(_modelData.orb + _modelData.gift_orb);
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
    Header::instance().setRank(value);
    saveData();
}
void UserStatusData::setExp(int value) {
    _modelData.exp = value;
    Header::instance().setExp(value);
    saveData();
}
void UserStatusData::setStamina(int value) {
    _modelData.stamina = value;
    Header::instance().setStamina(value);
    Header::instance().updateRemainingTime();
}
void UserStatusData::setMaxStamina(int value) {
    _modelData.max_stamina = value;
    Header::instance().setMaxStamina(value);
    Header::instance().updateRemainingTime();
    saveData();
}
void UserStatusData::setStaminaTimeStamp(std::int64_t value) {
    _modelData.stamina_timestamp = value;
    Header::instance().updateRemainingTime();
}
void UserStatusData::setUnionCP(int value) {
    _modelData.union_cp = value;
    Header::instance().setCp(value);
}
void UserStatusData::setGold(int value) {
    _modelData.gold = value;
    Header::instance().setGold(value);
}
void UserStatusData::setOrb(int value) {
    _modelData.orb = value;
    showOrbs();
    saveData();
}
void UserStatusData::setGiftOrb(int value) {
    _modelData.gift_orb = value;
    showOrbs();
    saveData();
}
void UserStatusData::payOrbs(int count) {
    const int bought = std::min(count, _modelData.orb);
    _modelData.orb -= bought;
    _modelData.gift_orb -= count - bought;
    showOrbs();
    saveData();
}
void UserStatusData::setMedal(int value) {
    _modelData.medal = value;
    saveData();
}
void UserStatusData::setFriendPoint(int value) {
    _modelData.friend_point = std::clamp(value, 0, std::max(0, ApplicationConfig::instance().maxFriendPoint));
    saveData();
}
void UserStatusData::setMaxUnitCount(int value) {
    _modelData.max_unit = value;
}
void UserStatusData::setMaxFriendCount(int value) {
    _modelData.max_friend = value;
    saveData();
}
void UserStatusData::setInvited(bool value) {
    _modelData.invited = value ? 1 : 0;
}
void UserStatusData::setUnionTutorialFlg(int value) {
    _modelData.unionTutorialFlg = value;
    saveData();
}
