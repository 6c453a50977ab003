// Random names for players who do not want to choose one.
#pragma once

#include "client/base/Run.h"

#include <string>
#include <vector>

class LeaveItName final : public Singleton<LeaveItName> {
public:
    [[nodiscard]] const std::string& getLeaveItName() const; // drawn anew each time; it may repeat

private:
    friend Singleton;
    LeaveItName();

    const std::vector<std::string> _leaveItNames;
};
