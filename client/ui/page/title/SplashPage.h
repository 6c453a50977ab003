// A notice that fades in and out while the common files are loaded; then the title.
#pragma once

#include "client/ui/shell/viewBases.h"

class SplashPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "SplashPage";

protected:
    void createContents() override;
    void creationCompleteHandler() override;

private:
    void openTitle();

    std::shared_ptr<TextFieldWrapper> _notice;
};
