// The HUD's button for the pause.
#pragma once

#include "client/ui/common/panels.h"
#include "client/ui/core/buttons.h"

class BattlePauseButton final : public ButtonWrapper {
public:
    BattlePauseButton()
        : ButtonWrapper({.upState = commonTexture("pause_button"), .downState = commonTexture("pause_button_over")}) {}
};
