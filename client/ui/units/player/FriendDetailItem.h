// A player's card: the leader, name, rank, message, and above the board the ID. It takes no touches.
#pragma once

#include "client/ui/widgets/wrappers.h"

struct OtherPlayer;

class FriendDetailItem final : public SpriteWrapper {
public:
    static constexpr double CENTER_X = 444; // of the board, from the card's origin

    explicit FriendDetailItem(const OtherPlayer& friendData);

    [[nodiscard]] const std::string& userName() const { return _userName->text(); }
    void setUserName(const std::string& text) { _userName->setText(text); }
    [[nodiscard]] const std::string& userComment() const { return _userComment->text(); }
    void setUserComment(const std::string& text) { _userComment->setText(text); }

private:
    std::shared_ptr<TextFieldWrapper> _userName, _userComment;
};
