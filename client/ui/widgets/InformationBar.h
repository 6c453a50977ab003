// One line of advice above the footer.
#pragma once

#include "client/ui/widgets/wrappers.h"

class InformationBar final : public SpriteWrapper {
public:
    InformationBar();

    [[nodiscard]] const std::string& text() const { return _text->text(); }
    void setText(const std::string& text) { _text->setText(text); }

private:
    std::shared_ptr<TextFieldWrapper> _text;
};
