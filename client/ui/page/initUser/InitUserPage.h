// A new player accepts the terms of service, then begins anew or goes on with the data of another device.
#pragma once

#include "client/ui/shell/viewBases.h"

class InitUserPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "InitUserPage";

protected:
    void loadAssets() override;
    void createContents() override;
    void touchTitleBarHandler() override;

private:
    void createTerms();
    void createMenu();
};
