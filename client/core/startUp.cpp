#include "client/core/startUp.h"

#include "client/language/LocaleManager.h"
#include "client/ui/core/LoadingView.h"
#include "client/ui/core/MainGpuSprite.h"
#include "client/ui/core/MainSprite.h"
#include "client/ui/core/PageController.h"
#include "client/ui/utils/VantorCommonAssetManager.h"

void startUp() {
    LoadingView::instance().show();
    LocaleManager::instance().load(
        [] {
            PageController::reset("SplashPage");
            VantorCommonAssetManager::instance().load([] { MainGpuSprite::instance()->startFrames(); });
        },
        [](const GameError& error, std::function<void()> retry) {
            MainSprite::instance().offerRetry(error, std::move(retry));
        });
}
