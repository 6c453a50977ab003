// The settings, on three tabs: the volumes, the registration for another device, and push messages.
#pragma once

#include "client/ui/page/other/sideMenu.h"
#include "client/ui/shell/viewBases.h"

class OptionPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "OptionPage";

protected:
    void createContents() override;

private:
    enum MenuType { MENU_TYPE_SOUND_SETTING, MENU_TYPE_DATA_BACKUP, MENU_TYPE_PUSH_NOTIFICATION_SETTING };

    void addTab(MenuType menuType, std::string_view label, void (*fill)(SpriteWrapper& sheet));
    void show(MenuType menuType);

    SideMenu _tabs;
    std::shared_ptr<TitledBoard> _board;
    std::vector<std::shared_ptr<SpriteWrapper>> _sheets; // what each tab shows on the board
};
