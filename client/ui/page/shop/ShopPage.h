// The shop: orbs for money, and stamina and room for orbs. A battle shows its list of orbs alone, outside the page
// stack: it makes the page, puts it on the screen, and takes it away when it is called back.
#pragma once

#include "client/ui/shell/viewBases.h"

class VerticalScrollView;

class ShopPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "ShopPage";
    struct Parameter {
        bool onlyOrbMenu = false;
        Callback completeOnlyOrbMenuCallback; // once, when the player wants to leave
    };

    explicit ShopPage(const std::shared_ptr<Parameter>& parameter);

    [[nodiscard]] static bool isOnlyOrbMenuOpen();
    void dispose() override;

protected:
    void loadAssets() override;
    void createContents() override;
    void touchTitleBarHandler() override;

private:
    enum MenuType { MENU_TYPE_TOP, MENU_TYPE_ORB };

    void addTopMenu();
    void addOrbMenu();
    void showMenu();
    void changeMenu(MenuType type);

    Parameter _parameter;
    MenuType _menuType;
    std::vector<std::shared_ptr<UIAnimationData>> _menus[2]; // by their type
    std::shared_ptr<stage::DisplayObject> _background;
    std::shared_ptr<VerticalScrollView> _orbList;
};
