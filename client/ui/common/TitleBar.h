// The title of a page, and the way back.
#pragma once

#include "client/ui/core/wrappers.h"

class TitleBar final : public SpriteWrapper {
public:
    explicit TitleBar(const std::string& title, bool backButtonEnabled = true) {
        addChild(stage::make<TextFieldWrapper>(472, 48, title, "mincho", 28, 0xFFFFFFu))
            ->setTouchable(backButtonEnabled);
        setTouchable(true);
    }
};
