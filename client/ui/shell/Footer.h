// The seven tabs along the bottom of the screen. Each opens the first page of one area of the game, in place of all
// others; that of the area on screen is lit.
#pragma once

#include "client/base/Run.h"
#include "client/ui/widgets/IconBadge.h"
#include "client/ui/widgets/buttons.h"

#include <array>

class FooterButton : public ToggleTextureMountedButton {
public:
    explicit FooterButton(std::string_view icon);

    [[nodiscard]] bool badgeVisible() const { return _badge->visible(); }
    void setBadgeVisible(bool value) { _badge->setVisible(value); }

private:
    std::shared_ptr<IconBadge> _badge;
};

class FooterUnionButton final : public FooterButton {
public:
    FooterUnionButton();

    [[nodiscard]] bool isLocked() const { return _lock->visible(); }
    void setLocked(bool value) { _lock->setVisible(value); }

private:
    std::shared_ptr<ImageWrapper> _lock;
};

class Footer final : public SpriteWrapper, public Singleton<Footer> {
public:
    static constexpr int MY_PAGE_BUTTON_INDEX = 0;
    static constexpr int UNIT_BUTTON_INDEX = 1;
    static constexpr int SHOP_BUTTON_INDEX = 2;
    static constexpr int GACHA_BUTTON_INDEX = 3;
    static constexpr int FRIEND_BUTTON_INDEX = 4;
    static constexpr int UNION_BUTTON_INDEX = 5;
    static constexpr int MENU_BUTTON_INDEX = 6;

    [[nodiscard]] FooterButton& unitButton() const { return *_buttons[UNIT_BUTTON_INDEX]; }
    [[nodiscard]] FooterButton& friendButton() const { return *_buttons[FRIEND_BUTTON_INDEX]; }
    [[nodiscard]] FooterUnionButton& unionButton() const { return *_unionButton; }

    void updateSelection(); // lights the tab of the page on screen, and plays its music

private:
    friend Singleton;
    Footer();
    void initialize();
    static void open(int index);

    std::array<std::shared_ptr<FooterButton>, 7> _buttons;
    std::shared_ptr<FooterUnionButton> _unionButton;
};
