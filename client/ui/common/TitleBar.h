// The title of a page or dialog, and the way back, which hangs from the header.
#pragma once

#include "client/ui/core/buttons.h"

class TitleBar final : public SpriteWrapper {
public:
    explicit TitleBar(const std::string& title, bool backButtonEnabled = true);

    [[nodiscard]] const std::string& title() const { return title_->text(); }
    void setTitle(const std::string& text) { title_->setText(text); }
    [[nodiscard]] bool backButtonEnabled() const { return backButton_->visible(); }
    void setBackButtonEnabled(bool value);

private:
    std::shared_ptr<ImageWrapper> disabledPlate_; // covers the place in the header where a button would hang
    std::shared_ptr<ButtonWrapper> backButton_;
    std::shared_ptr<TextFieldWrapper> title_;
};
