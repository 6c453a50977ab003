// Buttons that many pages share.
#pragma once

#include "client/ui/core/wrappers.h"
#include "stage/display/Button.h"

// A menu button without a picture: a transparent texture gives its size, and the label, equally
// large, takes the touches.
class CommonMenuPanelButton final : public stage::Button {
public:
    explicit CommonMenuPanelButton(const std::string& label) : Button(stage::Texture::transparent(456, 96)) {
        addChild(stage::make<TextFieldWrapper>(456, 96, label, "mincho", 28, 0xFFFFFFu))->setTouchable(true);
    }
};
