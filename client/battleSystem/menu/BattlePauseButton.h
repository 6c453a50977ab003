// The HUD's button for the pause.
#pragma once

#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"

class BattlePauseButton final : public ButtonWrapper {
public:
    BattlePauseButton()
        : ButtonWrapper({.upState = commonTexture("pause_button"), .downState = commonTexture("pause_button_over")}) {}
};
