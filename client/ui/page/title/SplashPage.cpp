/*
 * Fades a notice in, keeps it for two seconds, fades it out, and then opens the title as soon as
 * the common files are ready. The steps are chained, each started by the end of the one before,
 * and tied to the life of the page.
 */
#include "client/ui/page/title/SplashPage.h"

#include "client/base/ViewPort.h"
#include "client/language/getString.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/SimpleTimer.h"
#include "stage/loop/Tween.h"

namespace {

const OpensByName<SplashPage> byName;

constexpr double FADE = 0.5;                   // seconds
constexpr double STAY = 2000, ASK_AGAIN = 333; // milliseconds

} // namespace

void SplashPage::createContents() {
    _notice = addChild(stage::make<TextFieldWrapper>(ViewPort::instance().width(), ViewPort::instance().height(),
                                                     getString("スプラッシュ注意文言"), "mincho", 26, 0xFFFFFFu));
    _notice->setHAlign(stage::HAlign::Center);
    _notice->setVAlign(stage::VAlign::Center);
    _notice->setAlpha(0);
    PageBase::createContents();
}

void SplashPage::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    const auto fadeOut = [this] { stage::Tween::start(*_notice, FADE).alpha(0).then([this] { openTitle(); }, life()); };
    stage::Tween::start(*_notice, FADE).alpha(1).then([this, fadeOut] { SimpleTimer(fadeOut, STAY, life()); }, life());
}

// Asks again every 333 ms until the files are there. If they arrive 500 ms after the fade, the
// checks at 0 and 333 fail and the one at about 666 opens the title.
void SplashPage::openTitle() {
    if (VantorCommonAssetManager::instance().isInitLoaded()) {
        PageController::openAlone("TitlePage");
        return;
    }
    LoadingView::instance().show();
    SimpleTimer([this] { openTitle(); }, ASK_AGAIN, life());
}
