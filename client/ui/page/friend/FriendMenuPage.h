// Where the footer's friend tab leads.
#pragma once

#include "client/ui/shell/viewBases.h"

class FriendMenuPage final : public MenuPageBase {
public:
    static constexpr std::string_view NAME = "FriendMenuPage";

protected:
    void initialize() override;
    void createContents() override;
    void touchTitleBarHandler() override;
};
