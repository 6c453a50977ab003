// One line of advice above the footer.
#pragma once

#include "client/ui/core/wrappers.h"

class InformationBar final : public SpriteWrapper {
public:
    InformationBar() : text_(addChild(stage::make<TextFieldWrapper>(960, 32, "", "mincho", 20, 0xFFFFFFu))) {}
    void setText(const std::string& body) { text_->setText(body); }

private:
    std::shared_ptr<TextFieldWrapper> text_;
};
