// Names for players who leave it to chance.
#pragma once

#include "client/base/Run.h"

#include <string>
#include <vector>

class LeaveItName final : public Singleton<LeaveItName> {
public:
    [[nodiscard]] const std::string& getLeaveItName() const; // another one each time, or the same by chance

private:
    friend Singleton;
    LeaveItName();

    const std::vector<std::string> _leaveItNames;
};
