/*
 * Puts the screen back in order, shows the title, and finds the page on which the player goes on.
 * Loading runs through the title pack and the home background before the base class takes over. A
 * touch opens a session, unless no user is stored, in which case the user is created first. An
 * accepted session leads back into an unfinished tutorial, or past the question about an
 * interrupted quest to the app data. Answers and waits are wrapped in whileAlive, so they do
 * nothing once the page has gone.
 */
#include "client/ui/page/title/TitlePage.h"

#include "client/base/ApplicationController.h"
#include "client/base/CommonConstant.h"
#include "client/base/TutorialConstant.h"
#include "client/base/ViewPort.h"
#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/database/model/scenarios.h"
#include "client/filesystem/LocalFileController.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/framework/modelstore/ARError.h"
#include "client/language/getString.h"
#include "client/payment/InAppBillingManager.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/StartAPI.h"
#include "client/tutorial/TutorialData.h"
#include "client/ui/page/download/TutorialDownloadPage.h"
#include "client/ui/page/title/interruptedQuest.h"
#include "client/ui/page/title/refusedStart.h"
#include "client/ui/page/title/routeAfterAppData.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/HomeBackground.h"
#include "client/ui/shell/LayerViewBase.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/Press.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/commonButtons.h"
#include "stage/loop/Tween.h"

using stage::Value;

namespace {

const OpensByName<TitlePage> byName;

constexpr const char* PACK = "title";
constexpr double DIM = 0.6; // how far the words fade while they wait

// An interrupted page may have left things locked or hidden.
void restoreScreen() {
    LayerViewBase::disposeAll();
    MainGpuSprite& root = *MainGpuSprite::instance();
    root.setTouchable(true);
    root.setTimeScale(1);
    root.getLayerByPriority(DisplayPriorityKey::HIGH).removeChildren(); // not disposed: others may still use them
    HomeBackground::setVisible(true);
    BarsGuard::releaseAll();
    // resumeTutorial switches the key off, so a tutorial that ends in an error would otherwise
    // leave it dead here.
    ApplicationController::setDeviceBackKeyEnabled(true);
    ApplicationController::setOnTriggeredDeviceBackKey(nullptr);
}

// Recovery is offered only when a finished tutorial is stored; the result decides whether the
// button is visible.
bool canRecoverData() {
    return TUserTutorialModel::findone({{"completed", 1}}).has_value();
}

void recoverData() {
    try {
        LocalDB::readyDataRestoration();
    } catch (const ARError& error) {
        // Only a full disk is worth a second attempt, after room has been made. Other errors go on
        // to the caller, and so does a failure of that second attempt; the closing dialog is then
        // not shown.
        if (error.id != ARError::DISK_IS_FULL) throw;
        LocalFileController::deleteAllContents(); // they may be what has filled it
        LocalDB::readyDataRestoration();
    }
    LocalFileController::deleteAllContents(); // not before it is certain that they will be fetched anew
    DialogController::addDialog<CommonAlertDialog>({.body = getString("データ復旧完了文言")}, {.stackFlag = false});
}

void offerRecovery() {
    DialogController::addDialog<CommonConfirmDialog>(
        {.body = getString("データ復旧確認文言"), .title = getString("データ復旧"), .yesCallback = recoverData});
}

void fade(const std::shared_ptr<TextFieldWrapper>& text, double alpha) {
    constexpr double SECONDS = 0.8;
    // The two ends add up to 1 + DIM = 1.6: after 0.6 comes 1.6 - 0.6 = 1, and after 1 comes 0.6
    // again. Each tween starts the next, until the life of the text ends the chain.
    stage::Tween::start(*text, SECONDS, "easeInOut")
        .alpha(alpha)
        .then([=] { fade(text, 1 + DIM - alpha); }, text->life());
}

// Without packs to fetch, the tutorial begins at once; otherwise the download page gets the list.
void downloadForTutorial(const Value& masterData) {
    std::vector<std::string> packs = packsIn(masterData);
    if (packs.empty()) {
        PageController::openAlone("TutorialTopProloguePage");
    } else {
        PageController::openAlone<TutorialDownloadPage>({std::move(packs)});
    }
}

} // namespace

void TitlePage::initialize() {
    // Waiting requests are dropped and billing is put to rest before the page begins, so that work
    // queued by the pages before does not run into the new session. The base class comes last and
    // finds a restored screen.
    APIBase::dropWaiting();
    InAppBillingManager::manager().rest();
    restoreScreen();
    PageBase::initialize();
}

void TitlePage::loadAssets() {
    // Data that is still being stored would reach the tables of an account that begins here.
    const auto loadRest = [this] {
        APIBase::whenFree(GetAppDataAPI::FILE, whileAlive([this] { PageBase::loadAssets(); }));
    };
    // The pack must be complete before createContents builds its armature from it, so the base
    // class is called only at the end of this chain.
    packs().enqueue(ResourceType::TITLE_ANIMATION, PACK);
    packs().loadQueue([=, this](double progress) {
        // The background is shared and may call back after this page has gone, hence whileAlive.
        if (progress >= 1) HomeBackground::instance().show(whileAlive(loadRest));
    });
}

void TitlePage::createContents() {
    const ViewPort& viewPort = ViewPort::instance();
    const auto title = stage::make<SkeletalAnimation>(packs().buildArmature(PACK));
    title->playAll("start");
    title->setPosition(viewPort.centerPoint().x, viewPort.centerPoint().y);
    addAnimated(title);
    createTouchArea();
    createRecoveryButton();
    addAnimated(TextFieldUtil::create(getString("Ver.") + stage::numberText(CommonConstant::APPLICATION_VERSION),
                                      {.place = stage::Rect{viewPort.horizontalPadding() + 16.0, 608, 200, 24},
                                       .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}));
    PageBase::createContents();
}

void TitlePage::createTouchArea() {
    const ViewPort& viewPort = ViewPort::instance();
    const auto area = stage::make<SpriteWrapper>();
    area->setTouchable(true);
    const auto screen = area->addChild(screenQuad());
    // Invisible but still touchable: it makes the whole screen take the touch, not just the words.
    screen->setAlpha(0);
    screen->setTouchable(true);
    const auto words = area->addChild(
        TextFieldUtil::createWithHTMLText(getString("画面をタッチしてください"),
                                          {.place = stage::Rect{viewPort.centerPoint().x - 240, 496, 480, 48},
                                           .hAlign = stage::HAlign::Center,
                                           .size = TextFieldUtil::TEXT_SIZE_L,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK_STRONG},
                                          true));
    words->setTouchable(true);
    fade(words, DIM);
    // The press is kept in the handler from one event to the next. isTooFar is asked before the
    // phase, so it sees the moves in between as well; with the order reversed it would see only
    // the last event.
    area->on<stage::TouchEvent>([this, press = Press()](const stage::TouchEvent& event) mutable {
        if (event.touch.phase == stage::Phase::Began) {
            press.begin();
        } else if (!press.isTooFar(event.touch) && event.touch.phase == stage::Phase::Ended) {
            touched();
        }
    });
    addAnimated(area);
}

void TitlePage::createRecoveryButton() {
    const auto button = stage::make<CommonButtonS>(getString("データ復旧"), 180);
    button->setPosition(ViewPort::instance().horizontalPadding() + 764, 576);
    button->setVisible(canRecoverData());
    button->on<stage::Triggered>(offerRecovery);
    _recoveryButton = addAnimated(button);
}

void TitlePage::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    VantorCommonAssetManager::instance().playBGM("bgm_1");
}

void TitlePage::touched() {
    VantorCommonAssetManager::instance().playSE(ButtonWrapper::SE_DECIDE);
    // Locked before anything is sent, so a second touch cannot start a second session. Of the ways
    // on from here, only refused unlocks it.
    setTouchable(false);
    const auto user = TUserBasicModel::findone();
    if (!user) {
        PageController::addPage("InitUserPage");
        return;
    }
    const auto start = whileAlive([this](const Value&) { started(); });
    const auto refuse = whileAlive([this](const Value& answer) { refused(answer); });
    // A request abandoned on the way to the title may still be under way.
    APIBase::whenFree(StartAPI::FILE, whileAlive([=] { send<StartAPI>(user, start, refuse, StartAPI::Place::Title); }));
}

// The title stays, so touches are allowed again for another attempt, and the stored tutorial is
// looked at anew for the recovery button.
void TitlePage::refused(const Value& answer) {
    setTouchable(true);
    _recoveryButton->setVisible(canRecoverData());
    tellOfRefusedStart(answer);
}

void TitlePage::started() {
    const auto tutorial = TUserTutorialModel::findone();
    // A missing row counts as a finished tutorial; only a row with completed at 0 leads back into
    // it.
    if (tutorial && tutorial->completed == 0) {
        resumeTutorial(*tutorial);
    } else {
        offerInterruptedQuest(whileAlive([this] { fetchAppData(); }));
    }
}

// Each group of pages begins again from its first, with the canned rows that it has changed written anew.
void TitlePage::resumeTutorial(const TUserTutorialModelData& progress) {
    using Step = TutorialConstant;
    // The tests below run in ascending order and each relies on those before it having failed, so
    // a new step must be put in at its place in the order.
    const int step = progress.current_scene_no;
    // A player who already has a name is not asked again, even at an early step.
    if (step < Step::TUTORIAL_ID_USER_NAME_INPUT_2 && progress.name.empty()) {
        PageController::addPage("InitUserNameInputPage");
        return;
    }
    // After the name page on purpose: that early return leaves the back key working.
    ApplicationController::setDeviceBackKeyEnabled(false); // until the clear dialog
    if (step < Step::TUTORIAL_TOP_PROLOGUE) {
        send<GetMasterDataAPI>(whileAlive(downloadForTutorial));
        return;
    }
    MTutorialScenarioModel::insertDefaultData();
    TutorialCommonImage& overlays = TutorialCommonImage::instance(); // begins to load the cursors
    if (step == Step::TUTORIAL_TOP_PROLOGUE) {
        PageController::openAlone("TutorialTopProloguePage");
    } else if (step <= Step::TUTORIAL_ID_BATTLE_FIRST_2 || !TutorialData::hasCompanion()) {
        // A later step also comes back here when no companion is stored.
        PageController::openAlone("TutorialCharaSelectPage");
    } else if (step < Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_1) {
        PageController::addPage("TutorialBattle1Page"); // writes its units and its deck itself
    } else if (step < Step::TUTORIAL_ID_BATTLE_DECK_EDIT_1) {
        // The rows are written before the page is added, so that it finds them when it starts.
        TutorialData::setUserUnitData1();
        TutorialData::setUserStatusData();
        PageController::addPage("TutorialUnitStrengthenPage_1");
    } else if (step < Step::TUTORIAL_ID_BATTLE_SECOND_1) {
        TutorialData::setBeforeDeckData();
        TutorialData::setUserStatusData();
        PageController::addPage("TutorialDeckEditPage_1");
    } else if (step < Step::TUTORIAL_ID_PROLOGUE_1) {
        TutorialData::setUserStatusData();
        PageController::addPage("TutorialFieldPage");
    } else {
        const char* const page =
            step == Step::TUTORIAL_ID_PROLOGUE_1 ? "TutorialProloguePage1" : "TutorialProloguePage2";
        // The page is added from the callback of the black-out, not at once. Capturing the bare
        // pointer is enough, since both names are literals.
        overlays.onBlackOutAnimation([page] { PageController::addPage(page); });
    }
}

void TitlePage::fetchAppData() {
    // The outer whileAlive covers the wait for an earlier request, the inner one the wait for the
    // answer.
    APIBase::whenFree(GetAppDataAPI::FILE, whileAlive([this] { send<GetAppDataAPI>(whileAlive(routeAfterAppData)); }));
}
