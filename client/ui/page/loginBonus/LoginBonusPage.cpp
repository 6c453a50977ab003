/*
 * Tells of the login bonus and then the helper bonus in one reused window, and goes to the home
 * page when both have been told. The isReceived flags in the shared bonus data are the only memory
 * of how far it got, so showNext picks the next message from them on every call.
 */
#include "client/ui/page/loginBonus/LoginBonusPage.h"

#include "client/base/ViewPort.h"
#include "client/language/getString.h"
#include "client/server/data/bonuses.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/CommonWindow.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DelayFrameUtil.h"
#include "client/utils/ItemType.h"

namespace {

const OpensByName<LoginBonusPage> byName;

void openHome() {
    PageController::openAlone("MyPage");
}

} // namespace

void LoginBonusPage::createContents() {
    addAnimated(pageDimming());
    // Locks the window until show unlocks it with the next message, so that a double tap cannot
    // skip one.
    const auto goOn = [this] {
        _window->setTouchable(false);
        if (!showNext()) openHome();
    };
    _window = stage::make<CommonWindow>("", "", std::vector{getString("OK")}, [goOn](int) { goOn(); });
    // Does the same as the OK button, but has to check the lock itself, as a key press does not go
    // through the window.
    _onTriggeredDeviceBackKey = [this, goOn] {
        if (_window->touchable()) goOn();
    };
    _window->setPosition(ViewPort::instance().horizontalPadding() + 488, 130);
    // If there is nothing to tell, the window is never added to the page.
    if (showNext()) {
        NavigatorUnit::enter(*this, getString("おかえりなさい！\n今日もよろしくお願いします。"));
        addAnimated(_window, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    } else {
        DelayFrameUtil::call(2, openHome, life()); // this page is still being opened
    }
    PageBase::createContents();
}

// Shows at most one message per call and marks it at once, so the next call moves on. The login
// bonus comes first.
bool LoginBonusPage::showNext() {
    LoginBonusData& login = LoginBonusData::instance();
    AccompanyBonusData& accompany = AccompanyBonusData::instance();
    if (!login.isReceived) {
        // Any friend points choose their picture; otherwise it is gold.
        show(getString("ログインボーナス"), login.displayString,
             login.loginBonusFriendPoint > 0 ? ItemType::FRIEND_POINT : ItemType::GOLD);
        login.isReceived = true;
    } else if (!accompany.isReceived) {
        show(getString("助っ人ボーナス"),
             getString("助っ人として活躍しました！") + "\n\n" + std::to_string(accompany.friendPoint) + getString("pt"),
             ItemType::FRIEND_POINT);
        accompany.isReceived = true;
    } else {
        return false;
    }
    return true;
}

void LoginBonusPage::show(const std::string& title, const std::string& body, int itemType) {
    constexpr double SIZE = 88;
    _window->setTitle(title);
    _window->setBody(body);
    // The earlier picture has to go, or the new one would be laid over it.
    if (_picture) _picture->removeFromParent(true);
    _picture = _window->addChild(itemPicture(itemType, 0, SIZE));
    // Centred on x = 228: with a size of 88 the left edge is at 184.
    _picture->setPosition(228 - SIZE / 2, 192);
    _window->setTouchable(true);
}
