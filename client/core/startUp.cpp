/*
 * Chains the loads, each begun by the success of the one before: the texts, then the shared assets
 * behind the splash page, then the frames. A load that fails hands its error and a way to retry to
 * the overlay.
 */
#include "client/core/startUp.h"

#include "client/language/LocaleManager.h"
#include "client/ui/shell/CommonDownloadErrorDialog.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/MainSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"

void startUp() {
    // There are no dialogs yet to ask with.
    const auto offerRetry = [](const GameError& error, std::function<void()> retry) {
        MainSprite::instance().offerRetry(error, std::move(retry));
    };
    LoadingView::instance().show();
    LocaleManager::instance().load(
        [offerRetry] {
            PageController::reset("SplashPage");
            VantorCommonAssetManager::instance().load(
                [] {
                    // Set only now, since this dialog needs the shared assets that have just been
                    // loaded.
                    VantorAssetManager::setQuestion(CommonDownloadErrorDialog::ask);
                    MainGpuSprite::instance()->startFrames();
                },
                offerRetry);
        },
        offerRetry);
}
