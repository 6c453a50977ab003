// Invites people who do not play yet: on the web, by mail, and on iOS by a review in the store.
#pragma once

#include "client/ui/shell/viewBases.h"

class FriendInvitePage final : public PageBase {
public:
    static constexpr std::string_view NAME = "FriendInvitePage";

protected:
    void loadAssets() override;
    void createContents() override;
};
