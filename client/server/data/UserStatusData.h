// What the player is and has, as the server last told it. The header shows it, and it is kept for the next start.
#pragma once

#include "client/base/Run.h"
#include "client/database/data/player.h"
#include "stage/base/events.h"

namespace stage {
class Value;
}

class UserStatusData final : public stage::Dispatcher, public Singleton<UserStatusData> {
public:
    // Dispatched when one of these has been set, also to the value that it had.
    enum class Part { Exp, Rank, Stamina, MaxStamina, UnionCP, Gold, Orbs, Recovery };
    struct Changed : stage::Event {
        Part part;
    };
    // In the order in which a whole new status is told.
    static constexpr Part PARTS[] = {Part::Exp,     Part::Rank, Part::Stamina, Part::MaxStamina,
                                     Part::UnionCP, Part::Gold, Part::Orbs,    Part::Recovery};

    bool isInitialData = false; // nothing was stored when the run began: a first installation

    // Both replace everything, the first by the status object of an answer.
    void parseData(const stage::Value& data);
    void replaceData(TUserStatusModelData data);
    void saveData() const; // needed only where something has undone what was stored

    [[nodiscard]] const TUserStatusModelData& modelData() const { return _modelData; }
    [[nodiscard]] int userId() const { return _modelData.user_id; }
    [[nodiscard]] const std::string& userCustomerId() const { return _modelData.user_customer_id; }
    [[nodiscard]] const std::string& name() const { return _modelData.name; }
    [[nodiscard]] const std::string& comment() const { return _modelData.comment; }
    [[nodiscard]] int rank() const { return _modelData.rank; }
    [[nodiscard]] int exp() const { return _modelData.exp; }
    [[nodiscard]] int stamina() const { return _modelData.stamina; }
    [[nodiscard]] int maxStamina() const { return _modelData.max_stamina; }
    [[nodiscard]] std::int64_t staminaTimeStamp() const { return _modelData.stamina_timestamp; }
    [[nodiscard]] int unionCP() const { return _modelData.union_cp; }
    [[nodiscard]] int gold() const { return _modelData.gold; }
    [[nodiscard]] int orb() const { return _modelData.orb; }          // bought
    [[nodiscard]] int giftOrb() const { return _modelData.gift_orb; } // given
    [[nodiscard]] int allOrbs() const { return orb() + giftOrb(); }
    [[nodiscard]] int medal() const { return _modelData.medal; }
    [[nodiscard]] int friendPoint() const { return _modelData.friend_point; }
    [[nodiscard]] int maxUnitCount() const { return _modelData.max_unit; }
    [[nodiscard]] int maxFriendCount() const { return _modelData.max_friend; }
    [[nodiscard]] bool invited() const { return _modelData.invited == 1; }
    [[nodiscard]] int unionTutorialFlg() const { return _modelData.unionTutorialFlg; }

    // Those marked (*) are not stored by themselves, only with the next of the others.
    void setUserId(int value);
    void setUserCustomerId(std::string value); // (*)
    void setName(std::string value);
    void setComment(std::string value); // (*)
    void setRank(int value);
    void setExp(int value);     // before the rank, which shows it
    void setStamina(int value); // (*)
    void setMaxStamina(int value);
    void setStaminaTimeStamp(std::int64_t value); // (*) since when it recovers, in Unix seconds; 0: it does not
    void setUnionCP(int value);                   // (*)
    void setGold(int value);                      // (*)
    void setOrb(int value);
    void setGiftOrb(int value);
    void payOrbs(int count); // bought ones first
    void setMedal(int value);
    void setFriendPoint(int value);  // no more than the configuration allows
    void setMaxUnitCount(int value); // (*)
    void setMaxFriendCount(int value);
    void setInvited(bool value); // (*)
    void setUnionTutorialFlg(int value);

private:
    friend Singleton;
    UserStatusData();
    void tell(Part part);

    TUserStatusModelData _modelData;
};
