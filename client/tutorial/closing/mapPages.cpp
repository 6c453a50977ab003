/*
 * Leads through three map pages: the field before the second battle and the two prologue pages
 * after it, which end by fetching the app data and leaving the tutorial. Each page lays its
 * picture through the shared base and then waits for a talk or the closing words, whose end
 * reports the step and moves on. A fade to black spans two pages: the one that leaves draws it,
 * and the next takes it off in createContents().
 */
#include "client/tutorial/closing/mapPages.h"

#include "client/base/TutorialConstant.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/TutorialData.h"
#include "client/tutorial/closing/TutorialPrologueTelop.h"
#include "client/ui/page/title/routeAfterAppData.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/scenario/TutorialScenarioBase.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"

namespace {

// Nothing reads these three. They do their work when they are constructed at program start, so
// that a page can be opened by its name, as the second battle does with TutorialProloguePage1.
const OpensByName<TutorialFieldPage> fieldByName;
const OpensByName<TutorialProloguePage1> talkByName;
const OpensByName<TutorialProloguePage2> wordsByName;

constexpr int FIELD_SCENE = 25, LAST_SCENE = 33;
constexpr double ZOOM_SECONDS = 1.5, ZOOM_X = -650, ZOOM_SCALE = 2;
constexpr stage::Point TELOP_START{180, 250};

// The last step, run with the answer of GetAppDataAPI. The tutorial is marked as complete before
// the routing begins.
void complete(const stage::Value& appData) {
    AdTrackManager::instance().sendLtvWithAdid(AdTrackManager::LTV_TUTORIAL_CLEAR);
    TutorialProgress::complete();
    routeAfterAppData(appData);
}

} // namespace

void TutorialMapPageBase::loadAssets() {
    // _picture serves as the file's name here and as the texture's key in createContents(), so the
    // two have to agree.
    _assetManager->enqueue("ui/page/questPage/" + _picture + ".png");
    PageBase::loadAssets();
}

void TutorialMapPageBase::createContents() {
    _mapImage = addChild(stage::make<ImageWrapper>(_assetManager->getTexture(_picture)));
    _mapImage->setX(ViewPort::instance().stageViewPort().x);
    PageBase::createContents();
}

void TutorialMapPageBase::dispose() {
    _mapImage.reset();
    _hiddenBars.release();
    PageBase::dispose();
}

// --- TutorialFieldPage -----------------------------------------------------------------------------------------------

void TutorialFieldPage::createContents() {
    TutorialMapPageBase::createContents();
    addChild(create<TutorialScenarioBase>(FIELD_SCENE, whileAlive([this] { zoom(); })));
}

void TutorialFieldPage::zoom() {
    // Bound to the page, so that no fade begins if the page has gone before the report is done.
    const auto setOut = whileAlive([] {
        TutorialCommonImage::instance().onWhiteOutAnimation([] { PageController::addPage("TutorialBattle2Page"); });
    });
    // With a padding of 0 the map slides to x = -650 while it grows to scale 2. The step is
    // reported only when the movement has ended.
    stage::Tween::start(*_mapImage, ZOOM_SECONDS)
        .x(ViewPort::instance().horizontalPadding() + ZOOM_X)
        .scale(ZOOM_SCALE)
        .then([setOut] { TutorialProgress::report(TutorialConstant::TUTORIAL_ID_BATTLE_SECOND_2, setOut); });
}

// --- TutorialProloguePage1 -------------------------------------------------------------------------------------------

void TutorialProloguePage1::createContents() {
    MainGpuSprite::instance()->setHeaderAndFooter(true);
    VantorCommonAssetManager::instance().playBGM("bgm_2");
    TutorialMapPageBase::createContents();
    // The black drawn on leaving the battle still covers the screen; the talk waits until it has
    // lifted.
    TutorialCommonImage::instance().offBlackOutAnimation(whileAlive([this] { talk(); }));
}

void TutorialProloguePage1::talk() {
    const auto goOn = whileAlive([] {
        TutorialCommonImage::instance().onBlackOutAnimation([] { PageController::addPage<TutorialProloguePage2>(); });
    });
    // The talk carries the first prologue step, and its end passes the second. Only after that
    // does goOn fade out and open the next page.
    addChild(create<TutorialScenarioBase>(
        LAST_SCENE, [goOn] { TutorialProgress::pass(TutorialConstant::TUTORIAL_ID_PROLOGUE_2, goOn); },
        TutorialScenarioOptions{.sendTutorialId = TutorialConstant::TUTORIAL_ID_PROLOGUE_1}));
}

// --- TutorialProloguePage2 -------------------------------------------------------------------------------------------

void TutorialProloguePage2::createContents() {
    MainGpuSprite::instance()->setHeaderAndFooter(true);
    // Laid while the black still covers the screen, so it is in place when that lifts. finish()
    // takes it away, and hideAll() in dispose() does so if the page goes earlier.
    TutorialCommonImage::instance().showGrayBG();
    TutorialMapPageBase::createContents();
    TutorialCommonImage::instance().offBlackOutAnimation(whileAlive([this] {
        // The words hang on the main sprite, not on this page, so dispose() has to remove them.
        // Their callback holds a bare this and relies on that.
        _telop = MainGpuSprite::instance()->addChild(create<TutorialPrologueTelop>(TELOP_START, [this] { finish(); }));
    }));
}

void TutorialProloguePage2::finish() {
    TutorialData::delTutorialData();
    TutorialCommonImage::instance().hideGrayBG();
    const auto fetch = whileAlive([this] { send<GetAppDataAPI>(whileAlive(complete)); });
    // The report goes first; the app data is fetched once it is done and whenFree() lets the
    // request through. As fetch is bound to the page, nothing is sent after the page has gone.
    TutorialProgress::report(TutorialConstant::TUTORIAL_ID_FINISH,
                             [fetch] { APIBase::whenFree(GetAppDataAPI::FILE, fetch); });
}

void TutorialProloguePage2::dispose() {
    if (_telop) std::exchange(_telop, nullptr)->removeFromParent(true);
    TutorialCommonImage::hideAll();
    TutorialMapPageBase::dispose();
}
