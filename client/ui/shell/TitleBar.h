// The title of a page or dialog, and the way back, which hangs from the header.
#pragma once

#include "client/ui/widgets/buttons.h"

class TitleBar final : public SpriteWrapper {
public:
    explicit TitleBar(const std::string& title, bool backButtonEnabled = true);

    [[nodiscard]] const std::string& title() const { return _title->text(); }
    void setTitle(const std::string& text) { _title->setText(text); }
    [[nodiscard]] bool backButtonEnabled() const { return _backButton->visible(); }
    void setBackButtonEnabled(bool value);

private:
    std::shared_ptr<ImageWrapper> _disabledPlate; // covers the place in the header where a button would hang
    std::shared_ptr<ButtonWrapper> _backButton;
    std::shared_ptr<TextFieldWrapper> _title;
};
