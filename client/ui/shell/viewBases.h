// The four bases of pages and dialogs.
#pragma once

#include "client/ui/shell/UIContainerBase.h"

// What the page stack shows. A page that takes parameters declares a struct `Parameter` and a constructor that takes a
// shared pointer to it: the stack keeps the struct and builds the page anew from the very same one.
class PageBase : public UIContainerBase {
public:
    struct Parameter {};

protected:
    void creationCompleteHandler() override; // also starts the show animation
};

// What the dialog stack shows; parameters as for pages.
class DialogBase : public UIContainerBase {
public:
    struct Parameter {};

protected:
    void creationCompleteHandler() override; // also starts the show animation
    void touchTitleBarHandler() override;    // closes the dialog
};

// A board in the middle of the screen that grows into view.
class PopupDialogBase : public DialogBase {
public:
    void dispose() override;

protected:
    void initialize() override;
    void creationCompleteHandler() override;
    template <class Content> std::shared_ptr<Content> addPopupContent(std::shared_ptr<Content> content) {
        return _popupContents->addChild(std::move(content));
    }

    std::shared_ptr<SpriteWrapper> _popupContents;
};

class CommonMenuPanelButton;

// A dimmed background and a grid of large buttons, one for each label.
class MenuPageBase : public PageBase {
public:
    [[nodiscard]] static stage::Point buttonPlace(std::size_t index); // on the screen
    void dispose() override;

protected:
    // In `initialize`, before the base's. Without a page, a handler of one's own does the rest.
    void addMenuButton(const std::string& label, std::string_view page = {});

    void createContents() override;
    virtual void triggeredMenuButtonHandler(std::size_t index);
    [[nodiscard]] std::shared_ptr<CommonMenuPanelButton> makeButton(std::size_t index) const; // only its looks

    std::vector<std::string> _menuButtonLabels;
    std::vector<std::shared_ptr<CommonMenuPanelButton>> _menuButtons;

private:
    std::vector<std::string_view> _pages;
};
