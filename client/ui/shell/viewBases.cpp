/*
 * Gives pages and dialogs their common course: contents are created, then the show animation
 * starts once creation is complete. Popups collect their contents in one sprite, which is centred
 * and scaled as a whole. Menu pages turn the labels registered beforehand into a grid of buttons,
 * whose presses go by index to a handler that subclasses can override.
 */
#include "client/ui/shell/viewBases.h"

#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/commonButtons.h"

#include <cmath>

void PageBase::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    startDisplayAnimation();
}

void DialogBase::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    startDisplayAnimation();
}

void DialogBase::touchTitleBarHandler() {
    DialogController::closeDialog();
}

void PopupDialogBase::initialize() {
    // Has to exist before any call of addPopupContent, which uses it unchecked; hence it comes
    // before the base's initialize.
    _popupContents = addChild(stage::make<SpriteWrapper>());
    _popupContents->setTouchable(true);
    DialogBase::initialize();
}

void PopupDialogBase::creationCompleteHandler() {
    const stage::Rect box = _popupContents->bounds(this);
    // The pivot in the middle makes the board grow from its centre. Truncating keeps it on whole
    // units: a width of 655 gives 327.
    _popupContents->setPivot(std::trunc(box.width / 2), std::trunc(box.height / 2));
    const stage::Point centre = ViewPort::instance().centerPoint();
    _popupContents->setPosition(centre.x, centre.y);
    // Must be set before the base's handler runs, as that one starts the animation.
    setDisplayAnimation(std::make_shared<UIAnimationData>(_popupContents, UIAnimationData::ANIMATION_TYPE_SCALE_IN));
    DialogBase::creationCompleteHandler();
}

void PopupDialogBase::dispose() {
    _popupContents.reset();
    DialogBase::dispose();
}

void MenuPageBase::addMenuButton(const std::string& label, std::string_view page) {
    // Labels and pages grow in step, so that one index serves both, even where the page is empty.
    _menuButtonLabels.push_back(label);
    _pages.push_back(page);
}

void MenuPageBase::triggeredMenuButtonHandler(std::size_t index) {
    PageController::addPage(_pages.at(index));
}

stage::Point MenuPageBase::buttonPlace(std::size_t index) {
    constexpr double LEFT = 16, TOP = 124, COLUMN = 472, ROW = 104;
    // Two columns, filled row by row: index 3 is in column 1 and row 1, at 488 plus the padding
    // across and 228 down.
    return {ViewPort::instance().horizontalPadding() + LEFT + COLUMN * static_cast<double>(index % 2),
            TOP + ROW * static_cast<double>(index / 2)};
}

std::shared_ptr<CommonMenuPanelButton> MenuPageBase::makeButton(std::size_t index) const {
    return stage::make<CommonMenuPanelButton>(_menuButtonLabels.at(index));
}

void MenuPageBase::createContents() {
    constexpr double DELAY = 0.02;
    const auto dim = VantorCommonAssetManager::instance().createQuadImage();
    // At index 0 the dimming lies behind all other children.
    addChildAt(dim, 0);
    setDisplayAnimation(std::make_shared<UIAnimationData>(dim));
    for (std::size_t i = 0; i < _menuButtonLabels.size(); ++i) {
        const auto button = makeButton(i);
        button->on<stage::Triggered>([this, i] { triggeredMenuButtonHandler(i); });
        button->setPosition(buttonPlace(i).x, buttonPlace(i).y);
        // Each button starts 0.02 after the one before, the fourth thus 0.06 after the first.
        _menuButtons.push_back(
            addAnimated(button, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_BOTTOM, DELAY * static_cast<double>(i)));
    }
    PageBase::createContents();
}

void MenuPageBase::dispose() {
    _menuButtons.clear();
    PageBase::dispose();
}
