// The player's own card, as others see it. Name and message are changed here.
#pragma once

#include "client/ui/shell/viewBases.h"

class FriendDetailItem;

class ProfilePage final : public PageBase {
public:
    static constexpr std::string_view NAME = "ProfilePage";

protected:
    void createContents() override;

private:
    template <class Dialog> void addEditButton(std::string_view label, double x);
    void editCompleteCallback();

    std::shared_ptr<FriendDetailItem> _informationPanel;
};
