// All the player's units. Here alone their details offer the lock.
#pragma once

#include "client/ui/units/list/UnitListPageBase.h"

class UnitListPage final : public UnitListPageBase {
public:
    static constexpr std::string_view NAME = "UnitListPage";

private:
    void createContents() override;
    void touchTitleBarHandler() override;
    void showDetails(const UnitIcon& icon);
};
