// The player's place in the union system, as the server last told it. Nothing of it is stored. The header's union
// points and the footer's union tab follow it.
#pragma once

#include "client/base/Run.h"
#include "stage/base/events.h"

#include <string>

namespace stage {
class Value;
}

class UnionStatusData final : public stage::Dispatcher, public Singleton<UnionStatusData> {
public:
    struct Changed : stage::Event {}; // the status has been set

    static constexpr int STATUS_LOCKED = -1; // unions are not open to the player yet
    static constexpr int STATUS_NOT_JOINED = 0;
    static constexpr int STATUS_MEMBER = 1;
    static constexpr int STATUS_MASTER = 2;

    [[nodiscard]] int status() const { return _status; }
    [[nodiscard]] bool isLocked() const { return _status == STATUS_LOCKED; }
    void setStatus(int value);
    // The union's master; 0 when the player is in none. The status follows from it.
    [[nodiscard]] int leaderUserId() const { return _leaderUserId; }
    void setLeaderUserId(int value);
    // Without an object the player is in no union; the union's record then stays as it was.
    void parseData(const stage::Value& data);

    void forget(); // the player leaves this device

    int unionId = 0, classType = 0, policy = 0, joiningLimit = 0, memberCount = 0, rate = 0;
    std::string name, memo, comment, leaderUserName;

private:
    friend Singleton;
    UnionStatusData() = default;

    int _status = STATUS_LOCKED, _leaderUserId = 0;
};
