#include "client/core/Vantor.h"

#include "client/constants/CommonConstant.h"
#include "client/core/ApplicationController.h"
#include "client/core/MainGpuSprite.h"
#include "client/core/MainSprite.h"
#include "client/core/Settings.h"
#include "client/core/ViewPort.h"
#include "client/database/LocalDB.h"
#include "client/database/model/player.h"
#include "client/filesystem/LocalFileController.h"
#include "client/language/getString.h"
#include "client/ui/common/Header.h"
#include "client/utils/DateUtil.h"
#include "client/utils/SimpleTimer.h"
#include "stage/Stage.h"
#include "stage/system/System.h"

namespace {

struct State {
    bool hasFailed = false;
};

constexpr double SPLASH_TIME = 1000; // milliseconds; what follows would be there before anybody has seen the picture

void fitToWindow() {
    const stage::Stage& stage = stage::Stage::instance();
    ViewPort::instance().setViewPort(stage.width(), stage.height());
    MainSprite::instance().setViewPort();
    if (MainGpuSprite::instance()) MainGpuSprite::instance()->setViewPort();
}

void openStore() {
    LocalDB::connect({.folder = LocalFileController::dbDirectoryPath(),
                      .packaged = stage::Stage::instance().settings().packagedFolder,
                      .password = Settings::instance().storePassword});
    Run::atEnd(LocalDB::disconnect);
}

void startClock() {
    DateUtil::start({
        .timeChanged = [] { Header::instance().updateRemainingTime(); },
        .userId =
            [] {
                const auto player = TUserStatusModel::findone();
                return player ? player->user_id : 0;
            },
        .text = [](std::string_view key) { return getString(key); },
    });
}

void createRoot() {
    stage::Stage::instance().start(MainGpuSprite::create, [] {
        fitToWindow();
        MainSprite::instance().hideSplashImage();
    });
}

} // namespace

void Vantor::start() {
    runState<State>().hasFailed = !stage::deliver(stage::Delivery::Start, [] {
        stage::Stage& stage = stage::Stage::instance();
        stage.setFrameRate(CommonConstant::DEFAULT_FRAME_RATE);
        stage.overlay()->addChild(MainSprite::shared());
        fitToWindow();
        MainSprite::instance().showSplashImage();
        stage.on<stage::Resized>(fitToWindow);
        ApplicationController::setApplication();
        openStore();
        stage::System::keepAwake();
        startClock();
        SimpleTimer(createRoot, SPLASH_TIME);
    });
}

int Vantor::exitCode() {
    return runState<State>().hasFailed || MainSprite::instance().isNoticeShown() ? 1 : 0;
}
