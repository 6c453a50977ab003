// The two lists. Each reads its tables once; after a change the page is built anew.
#pragma once

#include "client/ui/shell/viewBases.h"

// The friends, as they were stored. A tap shows the card of one.
class FriendListPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "FriendListPage";

protected:
    void createContents() override;
};

// How many friends the player has, and may have.
class FriendPossessionNumberPanel final : public SpriteWrapper {
public:
    FriendPossessionNumberPanel();
};

// The requests of others and the player's own applications, newest first.
class FriendRequestPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "FriendRequestPage";

protected:
    void createContents() override;
};
