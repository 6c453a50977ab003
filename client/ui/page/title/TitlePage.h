// Where the game begins, and where it comes back to after every error.
#pragma once

#include "client/ui/core/pages.h"

class TitlePage final : public PageBase {
public:
    static constexpr std::string_view NAME = "TitlePage";

protected:
    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override;
};
