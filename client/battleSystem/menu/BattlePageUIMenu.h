// The HUD: automatic battle, pause, the wave's number, the friend who stands by, the drop counters, the bottom bar.
#pragma once

#include "client/battleSystem/menu/DropItemPanel.h"

class BattleContext;

class BattlePageUIMenu final : public SpriteWrapper {
public:
    explicit BattlePageUIMenu(BattleContext& context); // whole, with the pause switched off

    [[nodiscard]] DropItemPanel& dropItemPanel() const;
    void updateBattleCount();
    void setUIPartsVisible(bool value); // the bottom shade and bar

    [[nodiscard]] bool autoBattleState() const;
    [[nodiscard]] bool getFriendSelectedStatus() const; // it stands by
    void releaseActiveFriend();                         // it has joined

    void setPauseEnabled(bool value);
    void setPauseMode(); // by the button, the back key, or hiding the game; refused where the battle must not stop
    void disableButtons();
};
