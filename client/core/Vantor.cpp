/*
 * Brings the client up in a fixed order: frame rate, overlay, view port and splash picture first,
 * then the system's events, local files and store, services and clock. The root sprite follows by
 * a timer, so the picture has time to show. A failure in these first steps is kept in the run's
 * state and ends up in the exit code.
 */
#include "client/core/Vantor.h"

#include "client/base/CommonConstant.h"
#include "client/base/Settings.h"
#include "client/base/ViewPort.h"
#include "client/core/application.h"
#include "client/core/startUp.h"
#include "client/database/LocalDB.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/LocalFileController.h"
#include "client/language/getString.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/native/androidextension/AndroidExtensionManager.h"
#include "client/server/api/session/ErrorLogAPI.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/MainSprite.h"
#include "client/utils/DateUtil.h"
#include "client/utils/SimpleTimer.h"
#include "stage/Stage.h"
#include "stage/system/System.h"

namespace {

struct State {
    bool hasFailed = false;
};

// Milliseconds: enough to see the picture, and the notice still comes within the first second.
constexpr double SPLASH_TIME = 400;

// A window is never turned, as a phone is: a tall one gets bars.
void followWindow(stage::Stage& stage) {
    ViewPort::instance().on<ViewPort::Changed>([] {
        MainSprite::instance().setViewPort();
        // The root is made later than the overlay, so early changes of the view port may find
        // none.
        if (MainGpuSprite::instance()) MainGpuSprite::instance()->setViewPort();
    });
    // Comes after the handler is registered, so that this first size reaches the overlay too.
    ViewPort::instance().forceSetViewPort(stage.width(), stage.height());
    stage.on<stage::Resized>([&stage] { ViewPort::instance().resizeWindow(stage.width(), stage.height()); });
}

void openStore() {
    LocalDB::connect({.folder = LocalFileController::dbDirectoryPath(),
                      .packaged = stage::Stage::instance().settings().packagedFolder,
                      .password = Settings::instance().storePassword});
    // Registered once connect has returned, so a store that failed to open with an exception isn't
    // disconnected at the end.
    Run::atEnd(LocalDB::disconnect);
}

void startServices() {
    ErrorLogger::setSender([](const std::string& entries, std::function<void()> success, std::function<void()> failed) {
        send<ErrorLogAPI>(entries, std::move(success), std::move(failed));
    });
    (void)AndroidExtensionManager::instance(); // asks for the id that the session start reports
    // A function and not a value, as the id is read when it is needed and may not be known yet at
    // this point.
    AdTrackManager::instance().setCustomerIdSource([] { return UserStatusData::instance().userCustomerId(); });
    AdTrackManager::instance().sendConversionWithStartPage();
    platform<TrackingKit>()->startSession();
}

void startClock() {
    DateUtil::start({
        .timeChanged = [] { Header::instance().updateRemainingTime(); },
        .userId = [] { return UserStatusData::instance().userId(); },
        .text = [](std::string_view key) { return getString(key); },
    });
}

void createRoot() {
    const auto create = [] {
        const auto root = MainGpuSprite::create();
        // Runs with the root already made, and before the stage gets it.
        startUp();
        return root;
    };
    stage::Stage::instance().start(create, [] { MainSprite::instance().hideSplashImage(); });
}

} // namespace

void Vantor::start() {
    // Covers what runs inside this call. createRoot comes later by the timer, so its failure isn't
    // recorded here.
    runState<State>().hasFailed = !stage::deliver(stage::Delivery::Start, [] {
        stage::Stage& stage = stage::Stage::instance();
        stage.setFrameRate(CommonConstant::DEFAULT_FRAME_RATE);
        stage.overlay()->addChild(MainSprite::shared());
        followWindow(stage);
        MainSprite::instance().showSplashImage();
        setApplication();
        LocalFileController::deleteUnfinishedFiles();
        openStore();
        stage::System::keepAwake();
        startServices();
        startClock();
        SimpleTimer(createRoot, SPLASH_TIME);
    });
}

int Vantor::exitCode() {
    // A notice still shown at the end counts as a failure too, even if the start went well.
    return runState<State>().hasFailed || MainSprite::instance().isNoticeShown() ? 1 : 0;
}
