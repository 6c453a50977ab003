// The HUD: automatic battle, pause, the wave's number, the friend who stands by, the drop counters, the bottom bar.
// Its controls act when a touch begins. A manner without controls leaves out the first two and the friend.
#pragma once

#include "client/base/ApplicationController.h"
#include "client/battleSystem/menu/DropItemPanel.h"
#include "client/ui/widgets/buttons.h"

class BattleContext;
class SkeletalAnimation;

class BattlePageUIMenu final : public SpriteWrapper {
public:
    explicit BattlePageUIMenu(BattleContext& context); // whole, with the pause switched off

    [[nodiscard]] DropItemPanel& dropItemPanel() const { return *_dropItemPanel; }
    void updateBattleCount();
    void setUIPartsVisible(bool value); // the bottom shade and bar

    [[nodiscard]] bool autoBattleState() const { return _autoBattleButton && _autoBattleButton->isSelected(); }
    [[nodiscard]] bool getFriendSelectedStatus() const; // it stands by
    void releaseActiveFriend();                         // it has joined

    void setPauseEnabled(bool value);
    void setPauseMode(); // by the button, the back key, or hiding the game; refused where the battle must not stop
    void disableButtons();

    void dispose() override;

    // The friend's picture and the frame that says it stands by, in their places, for whoever offers the friend.
    struct FriendIcon {
        std::shared_ptr<ImageWrapper> icon, frame;
    };
    [[nodiscard]] static FriendIcon makeFriendIcon(const BattleContext& context);

private:
    void addFooter();
    void addButtons();
    void addWaveCounter();
    void addFriend();

    void setAutoBattleState(bool value);
    void autoBattleTouchEventHandler(stage::TouchEvent& event);

    BattleContext& _context;
    std::shared_ptr<SpriteWrapper> _footer;
    std::shared_ptr<ToggleButton> _autoBattleButton;
    std::shared_ptr<SkeletalAnimation> _autoBattleFrame; // while the battle is automatic
    std::shared_ptr<ButtonWrapper> _pauseButton;
    std::shared_ptr<DropItemPanel> _dropItemPanel;
    std::shared_ptr<TextFieldWrapper> _battleCountTextField;
    FriendIcon _friend;
    bool _isOver = false;                        // the buttons are disabled for good
    std::weak_ptr<stage::DisplayObject> _screen; // the root, where taps on enemies arrive
    ApplicationController::Function _pauseWhenHidden;
};
