// The rows of the friend list and of the request box, and the list that both stand in.
#pragma once

#include "client/ui/widgets/slicedButtons.h"

class UIContainerBase;
struct Friend;
struct TUserFriendApplyModelData;
struct TUserFriendRequestModelData;

// A friend, and when they last played. The whole row is a button.
class FriendListItem final : public Scale9ButtonBase {
public:
    explicit FriendListItem(const Friend& friendData);
};

// A request that the player may accept or delete, or an application of their own, which they may withdraw. The row
// asks, sends, tells the outcome and changes the page by itself.
class FriendRequestListItem final : public SpriteWrapper {
public:
    explicit FriendRequestListItem(const TUserFriendRequestModelData& request);
    explicit FriendRequestListItem(const TUserFriendApplyModelData& application);

private:
    FriendRequestListItem(const Friend& player, std::string_view mark);
    void addButton(std::string_view label, double x, std::string_view question, std::function<void()> agreed);
};

using FriendRows = std::vector<std::shared_ptr<SpriteWrapper>>;
void putFriendRows(UIContainerBase& page, const FriendRows& rows, const std::string& textWhenEmpty);
