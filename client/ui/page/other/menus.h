// The menus behind the footer's last tab.
#pragma once

#include "client/database/data/information.h"
#include "client/ui/shell/viewBases.h"

class OtherMenuPage final : public MenuPageBase {
public:
    static constexpr std::string_view NAME = "OtherMenuPage";

protected:
    void initialize() override;
    void createContents() override;
    void touchTitleBarHandler() override;
};

// The legal texts, and what the player has bought.
class OtherPage final : public MenuPageBase {
public:
    static constexpr std::string_view NAME = "OtherPage";

protected:
    void initialize() override;
    void createContents() override;
};

class HelpCategoryListPage final : public MenuPageBase {
public:
    static constexpr std::string_view NAME = "HelpCategoryListPage";

protected:
    void initialize() override;
    void createContents() override;
    void triggeredMenuButtonHandler(std::size_t index) override;
};

// Each entry offers to write a mail to the support desk.
class SupportMenuPage final : public MenuPageBase {
public:
    static constexpr std::string_view NAME = "SupportMenuPage";

protected:
    void initialize() override;
    void createContents() override;
    void triggeredMenuButtonHandler(std::size_t index) override;

private:
    std::vector<MSupportCategoryModelData> _masterSupportCategoryData;
};
