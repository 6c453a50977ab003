/*
 * Runs the shop as one page with two menus, three buttons at the top level and a list of orb
 * packs, both built in createContents. _menuType holds which of them shows; showMenu applies it to
 * visibility, animations and title, and changeMenu switches it while touch is off. The page can
 * also be opened for the orb menu alone, and then the title bar calls the opener's callback in
 * place of going back to the top menu.
 */
#include "client/ui/page/shop/ShopPage.h"

#include "client/base/CommonConstant.h"
#include "client/database/model/shop.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/ui/page/shop/OrbMenuListItem.h"
#include "client/ui/page/shop/ShopConfirmDialog.h"
#include "client/ui/page/shop/purchase.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/TitleBar.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/MathUtil.h"

namespace {

const OpensByName<ShopPage> byName;

constexpr int VOICES = 8;
constexpr double MENU_X = 472, MENU_Y = 148, LIST_Y = 84, LIST_SIZE = 480, LIST_MARGIN = 16, ROW = 120;
constexpr double ROW_DELAY = 0.04;

struct OnlyOrbMenu {
    // Weak, so that this record does not keep a closed page alive.
    std::weak_ptr<stage::DisplayObject> page;
};

std::string voice(int number) {
    return "navi_voice_" + std::to_string(number);
}

} // namespace

// The parameter is copied, because the page later takes the callback out of it and clears it
// without touching the caller's object.
ShopPage::ShopPage(const std::shared_ptr<Parameter>& parameter)
    : _parameter(*parameter), _menuType(parameter->onlyOrbMenu ? MENU_TYPE_ORB : MENU_TYPE_TOP) {}

bool ShopPage::isOnlyOrbMenuOpen() {
    const auto page = runState<OnlyOrbMenu>().page.lock();
    // Both tests are needed: a disposed page may still exist as long as someone holds a pointer to
    // it.
    return page && !page->isDisposed();
}

void ShopPage::loadAssets() {
    for (int number = 1; number <= VOICES; ++number) _assetManager->enqueue("sound/voice/" + voice(number) + ".mp3");
    PageBase::loadAssets();
}

void ShopPage::createContents() {
    // This cannot move to the constructor, since weak_from_this gives an empty pointer until a
    // shared_ptr owns the page.
    if (_parameter.onlyOrbMenu) runState<OnlyOrbMenu>().page = weak_from_this();
    _background = addAnimated(pageDimming());
    _background->setTouchable(true); // a battle may lie below
    NavigatorUnit::enter(*this, "", [this](const stage::TouchEvent& event) {
        // Acts once per tap, when the finger lifts. What is still playing is stopped first, so
        // that voices do not overlap.
        if (event.touch.phase != stage::Phase::Ended) return;
        _assetManager->stopAllSEAndVoice();
        _assetManager->playVoice(voice(MathUtil::getRandomNumber(1, VOICES)));
    });
    addTopMenu();
    addOrbMenu();
    setTitleBar("");
    // Needs both menus and the title bar in place, because it goes through _menus and uses
    // _orbList and _titleBar.
    showMenu();
    finishPurchases();
    PageBase::createContents();
}

void ShopPage::addTopMenu() {
    const auto ask = [](ShopConfirmDialog::Type type) {
        return [type] { DialogController::addDialog<ShopConfirmDialog>({.type = type}); };
    };
    const std::pair<const char*, Callback> entries[] = {{"オーブ購入", [this] { changeMenu(MENU_TYPE_ORB); }},
                                                        {"AP回復", ask(ShopConfirmDialog::TYPE_AP_RECOVERY)},
                                                        {"ユニットBOX拡張", ask(ShopConfirmDialog::TYPE_BOX_EXPAND)}};
    int row = 0;
    for (const auto& [label, action] : entries) {
        const auto button = addChild(stage::make<CommonMenuPanelButton>(getString(label)));
        button->setPosition(ViewPort::instance().horizontalPadding() + MENU_X, MENU_Y + ROW * row);
        button->on<stage::Triggered>(action);
        // row goes up only here, after the position has used it: the buttons stand at 148, 268 and
        // 388 and start after 0, 0.04 and 0.08 seconds. The animation is kept so that showMenu can
        // set or remove it at each change.
        _menus[MENU_TYPE_TOP].push_back(std::make_shared<UIAnimationData>(
            button, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, ROW_DELAY * row++));
    }
}

void ShopPage::addOrbMenu() {
    _orbList = addChild(create<VerticalScrollView>(LIST_SIZE, LIST_SIZE));
    _orbList->setPosition(ViewPort::instance().horizontalPadding() + MENU_X, LIST_Y);
    // Packs are stored per device type, and everything that is not Android gets those for iOS.
    const int device = CommonConstant::isAndroid() ? MChargeModel::DEVICE_TYPE_ANDROID : MChargeModel::DEVICE_TYPE_IOS;
    int row = 0;
    for (const MChargeModelData& pack : MChargeModel::find({{"device_type", device}})) {
        const auto item = stage::make<OrbMenuListItem>(pack);
        item->setY(LIST_MARGIN + ROW * row);
        // A plain pointer is enough, as the handler belongs to the item itself. A shared one would
        // make the item hold itself and never be freed.
        item->on<stage::Triggered>([it = item.get()] { offerOrbs(it->chargeData()); });
        _orbList->addContent(item, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, ROW_DELAY * row++);
    }
    // The list joins the menu as a single entry, while its rows bring their own animations through
    // addContent.
    _menus[MENU_TYPE_ORB].push_back(std::make_shared<UIAnimationData>(_orbList));
}

// Goes through both menus each time, so the one that is left is hidden and loses its animations in
// the same pass. The orb list also returns to its first row and starts its rows anew.
void ShopPage::showMenu() {
    for (const MenuType type : {MENU_TYPE_TOP, MENU_TYPE_ORB}) {
        for (const auto& animation : _menus[type]) {
            animation->target()->setVisible(type == _menuType);
            type == _menuType ? setDisplayAnimation(animation) : removeDisplayAnimation(*animation->target());
        }
    }
    _titleBar->setTitle(getString(_menuType == MENU_TYPE_ORB ? "オーブ購入" : "ショップ"));
    if (_menuType != MENU_TYPE_ORB) return;
    _orbList->setCurrentPosition(0);
    _orbList->startDisplayAnimation();
}

// _menuType is set first because showMenu, called later by swapContents, reads it. Touch stays off
// until the last callback, so no second change can start in between. On the way back to the top
// menu open dialogs are closed as well.
void ShopPage::changeMenu(MenuType type) {
    _menuType = type;
    setTouchable(false);
    if (type == MENU_TYPE_TOP) DialogController::closeAll();
    _orbList->startHideAnimation();
    swapContents([this] { showMenu(); }, {_background.get(), &NavigatorUnit::instance()},
                 [this] { setTouchable(true); });
}

void ShopPage::touchTitleBarHandler() {
    if (_parameter.onlyOrbMenu) {
        // The callback is taken out before it is called, so a second tap finds nothing and does
        // nothing. The local copy also keeps it alive if the call disposes the page, which clears
        // _parameter.
        if (const Callback left = std::exchange(_parameter.completeOnlyOrbMenuCallback, nullptr)) left();
    } else if (_menuType == MENU_TYPE_TOP) {
        PageController::closePage();
    } else {
        changeMenu(MENU_TYPE_TOP);
    }
}

void ShopPage::dispose() {
    // Clearing the parameter lets go of an unused callback and what it holds. The animations in
    // _menus also hold their buttons and the list, so these must be emptied as well as the two
    // members below.
    _parameter = {};
    for (auto& menu : _menus) menu.clear();
    _background.reset();
    _orbList.reset();
    PageBase::dispose();
}
