// The pages that show the card of another player.
#pragma once

#include "client/database/data/friends.h"
#include "client/ui/shell/viewBases.h"

class FriendCardPage : public PageBase {
public:
    struct Parameter {
        TUserFriendListModelData friendData;
    };
    explicit FriendCardPage(const std::shared_ptr<Parameter>& parameter) : _friendData(parameter->friendData) {}

protected:
    void addCard(const std::string& title);

    const TUserFriendListModelData _friendData;
};

// A friend, who can be removed here.
class FriendListDetailPage final : public FriendCardPage {
public:
    static constexpr std::string_view NAME = "FriendListDetailPage";
    using FriendCardPage::FriendCardPage;

protected:
    void createContents() override;
};

// Somebody whom the search has found. The player applies, or goes back.
class FriendSearchResultPage final : public FriendCardPage {
public:
    static constexpr std::string_view NAME = "FriendSearchResultPage";
    using FriendCardPage::FriendCardPage;

protected:
    void createContents() override;

private:
    void apply();
};
