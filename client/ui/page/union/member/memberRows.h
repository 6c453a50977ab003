// One player in a list of the union's pages: leader, name and rank, and beneath them what the list needs. Made with
// `create<…>`. A row only tells its page which button was pressed.
#pragma once

#include "client/database/data/friends.h"
#include "client/ui/widgets/wrappers.h"

// The base holds the layout and the order of the steps, and a subclass supplies the facts. The
// hooks run from begin() and not from the constructor, where a virtual call would not yet reach
// the subclass's override.
class UserInfoDisplayContainer : public SpriteWrapper {
public:
    // To be called once, on the finished object: a second call would add all the parts again and
    // go on placing buttons to the left of the first ones.
    void begin();

protected:
    explicit UserInfoDisplayContainer(TUnionMemberModelData userData) : _userData(std::move(userData)) {}

    // A hook that isn't overridden adds nothing, so a list names just what it shows. begin() calls
    // them in the order in which they stand here.
    virtual void setPoint() {}
    virtual void setPointRank() {}
    virtual void setUnionPolicy() {}
    virtual void setAppliedDate() {}
    virtual void setLastPlayTime() {}
    virtual void setApprovalImage() {}
    virtual void setButton() {}

    // Labels are language keys. Buttons line up from the right; one without a function is disabled.
    void addValue(int column, std::string_view label, const std::string& value, double size = 22);
    void addLastPlayTime();
    void addButton(std::string_view label, int width, std::function<void()> pressed);
    [[nodiscard]] bool isOwn() const;

    // The row keeps its own constant copy, which the button functions read through this when
    // pressed. A change in the player's data therefore needs a new row.
    const TUnionMemberModelData _userData;

private:
    // The left edge of the buttons placed so far. addButton lowers it by the width plus a gap of
    // 8, so the first button ends at x = 796.
    double _buttonsLeft = 804;
};

// Left open for inheritance because the list of members shows the same three values and differs in
// its button.
class UnionMasterChangeDisplayContainer : public UserInfoDisplayContainer {
public:
    UnionMasterChangeDisplayContainer(TUnionMemberModelData userData, std::function<void(int userId)> callBackFunction)
        : UserInfoDisplayContainer(std::move(userData)), _callBackFunction(std::move(callBackFunction)) {}

private:
    void setPoint() override;
    void setPointRank() override;
    void setLastPlayTime() override { addLastPlayTime(); }
    void setButton() override;

    // May be empty; a press then does nothing.
    std::function<void(int)> _callBackFunction;
};

// Everybody may leave; the master expels the others, or cancels that.
class UnionMemberDisplayContainer final : public UnionMasterChangeDisplayContainer {
public:
    using Pressed = std::function<void(int userId, const std::string& name, int deleted)>;
    UnionMemberDisplayContainer(TUnionMemberModelData userData, int leaderUserId, Pressed buttonCallBackFunction)
        : UnionMasterChangeDisplayContainer(std::move(userData), nullptr), _leaderUserId(leaderUserId),
          _buttonCallBackFunction(std::move(buttonCallBackFunction)) {}

private:
    void setButton() override;

    // Compared with the player's id once, when begin() builds the button, so a later change of
    // leader doesn't reach a finished row.
    int _leaderUserId;
    // Called without a test for an empty function, so the list has to supply one.
    Pressed _buttonCallBackFunction;
};

// Both buttons share one callback; its second argument, REPLY_OK or REPLY_NG, tells which was
// pressed.
class UnionJoiningApplicantDisplayContainer final : public UserInfoDisplayContainer {
public:
    UnionJoiningApplicantDisplayContainer(TUnionMemberModelData userData,
                                          std::function<void(int userId, int reply)> callBackFunction)
        : UserInfoDisplayContainer(std::move(userData)), _callBackFunction(std::move(callBackFunction)) {}

private:
    void setAppliedDate() override;
    void setApprovalImage() override;
    void setButton() override;

    std::function<void(int, int)> _callBackFunction;
};

// The callback hears just of players whose invited flag wasn't set when the row was built.
class UnionMemberInvitationDisplayContainer final : public UserInfoDisplayContainer {
public:
    UnionMemberInvitationDisplayContainer(TUnionMemberModelData userData,
                                          std::function<void(int userId)> callBackFunction)
        : UserInfoDisplayContainer(std::move(userData)), _callBackFunction(std::move(callBackFunction)) {}

private:
    void setUnionPolicy() override;
    void setLastPlayTime() override { addLastPlayTime(); }
    void setButton() override;

    std::function<void(int)> _callBackFunction;
};
