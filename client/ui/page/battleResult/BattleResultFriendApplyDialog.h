// The last step of the results: offers a friend request to the stranger who came along. It is a child of the result
// view, not one of the dialog stack.
#pragma once

#include "client/database/data/friends.h"
#include "client/ui/shell/UIContainerBase.h"

class BattleResultFriendApplyDialog final : public UIContainerBase {
public:
    // Calls back once, unless the request is refused: that leads home.
    BattleResultFriendApplyDialog(Friend friendApplyData, Callback completeCallback);

    void dispose() override;

private:
    void createContents() override;
    void creationCompleteHandler() override;
    void apply();
    void finish();

    const Friend _friendApplyData;
    Callback _completeCallback;
};
