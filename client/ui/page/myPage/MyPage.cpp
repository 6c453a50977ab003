/*
 * Builds the home page and then tells an arriving player what has happened, one thing at a time,
 * from a frame handler. Background, party and icons are loaded first, then the contents are
 * placed, and only after creation does the telling begin. The badges are read from the local
 * database, once with the contents and again when fresh home data has come. The party and the news
 * hang in layers of MainGpuSprite and not in the page, so the page takes them down itself.
 */
#include "client/ui/page/myPage/MyPage.h"

#include "client/base/playerState.h"
#include "client/database/model/device.h"
#include "client/database/model/friends.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/scenarios.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "client/server/data/TacticalSituationUtil.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/page/myPage/HomeParty.h"
#include "client/ui/page/myPage/NewsView.h"
#include "client/ui/page/myPage/TutorialClearDialog.h"
#include "client/ui/page/quest/questListDialogs.h"
#include "client/ui/page/shop/purchase.h"
#include "client/ui/page/union/common/UnionTutorial.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/HomeBackground.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"
#include "client/utils/SimpleTimer.h"

namespace {

const OpensByName<MyPage> byName;

constexpr std::int64_t HOME_DATA_LIFETIME = 3600; // seconds
constexpr double PAUSE = 300;                     // milliseconds, before the next thing is told

// Held through playerState and not as a member, so the mark is not tied to one page object.
struct Told {
    bool news = false;
};

void openTitle() {
    PageController::openAlone("TitlePage");
}

void askForTitle() {
    DialogController::addDialog<CommonConfirmDialog>(
        {.body = getString("タイトルへ戻りますか？"), .yesCallback = openTitle});
}

void tellOfNewDay() {
    DialogController::addDialog<CommonAlertDialog>(
        {.body = getString("日付が変わりました。タイトルへ戻ります。"), .callback = openTitle});
}

void tellThatNothingIsNew() {
    DialogController::addDialog<CommonAlertDialog>({.body = getString("お知らせはありません。")});
}

// Changes of dialog or page that are still under way count as well, not only what already stands
// on the screen.
bool isSomethingOpen() {
    return DialogController::currentDialog() || DialogController::isExecuting() || PageController::isExecuting() ||
           LoadingView::instance().isShowing() || ConnectingView::instance().isShowing();
}

// Goes by event_list_no and takes the first event with time left. One with exactly 0 seconds
// remaining is already over.
std::optional<MEventQuestListModelData> firstOpenEvent(int type) {
    for (const MEventQuestListModelData& event : MEventQuestListModel::find({{"type", type}}, "event_list_no"))
        if (DateUtil::getEndSessionRemainingSeconds(event) > 0) return event;
    return std::nullopt;
}

template <class Model> int countOfUnreceived() {
    return static_cast<int>(Model::find({{"received", 0}}).size());
}

// The union's badge needs both a member or master and a battle in session. For others the battle's
// status is not even asked for.
void showFooterBadges() {
    const int status = UnionStatusData::instance().status();
    const bool isMember = status == UnionStatusData::STATUS_MEMBER || status == UnionStatusData::STATUS_MASTER;
    Footer::instance().friendButton().setBadgeVisible(TUserFriendRequestModel::findone().has_value());
    Footer::instance().unionButton().setBadgeVisible(isMember && TacticalSituationUtil::getUnionBattleStatus() ==
                                                                     TacticalSituationUtil::UNION_BATTLE_IN_SESSION);
}

} // namespace

MyPage::MyPage() = default;
MyPage::~MyPage() = default;

void MyPage::initialize() {
    MUnionTutorialScenarioModel::insertDefaultData();
    PageBase::initialize();
}

void MyPage::loadAssets() {
    MainGpuSprite::instance()->setHeaderAndFooter();
    _assetManager->enqueue("ui/page/myPage/myPageUI.png");
    _assetManager->enqueue("ui/page/myPage/myPageUI.xml");
    _party = stage::make<HomeParty>();
    // Read this chain from its end: the background comes first, then the party, and only then the
    // base's loading. Both links are bound to the page's life, so a page left meanwhile is not
    // touched, nor its party.
    const auto loadIcons = whileAlive([this] { PageBase::loadAssets(); });
    HomeBackground::instance().show(whileAlive([this, loadIcons] { _party->load(loadIcons); }));
}

void MyPage::createContents() {
    // Held until continueArrival() has nothing left to tell, or until the page is disposed.
    _lockedBars = std::make_unique<LockedBars>();
    // Between the rear and the front of the yard
    MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::BOTTOM_FRONT).addChildAt(_party, 0);
    setDisplayAnimation(std::make_shared<UIAnimationData>(_party));
    setTitleBar(getString("ホーム"), false);

    constexpr auto LEFT = UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT,
                   RIGHT = UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT;
    const auto open = [](const char* page) { return [page] { PageController::addPage(page); }; };
    const auto badge = [](const auto& icon) {
        const auto made = icon->addChild(stage::make<IconBadge>());
        // Over the upper right corner: on an icon 100 wide the badge sits at 68, and 8 above the
        // top.
        made->setPosition(icon->width() - 32, -8);
        return made;
    };
    onPress(*addIcon("quest", {704, 116}, RIGHT, 0), [] { PageController::addPage("QuestMapPage"); });
    const auto event = addIcon("event", {704, 296}, RIGHT, 0.04);
    event->on<stage::Triggered>(open("EventQuestMainPage"));
    _eventMark = event->addChild(commonImage("iconCdt_new"));
    _bossIcon = addIcon("boss", {704, 420}, RIGHT, 0.08);
    _bossIcon->on<stage::Triggered>([] {
        // Looked up again at the press, since the event may have ended after the icon was enabled.
        // Then nothing opens.
        if (const auto boss = firstOpenEvent(MEventQuestListModel::TYPE_BOSS_ARRIVAL_EVENT))
            DialogController::addDialog<EventQuestDialog>({.event = *boss});
    });
    _bossBadge = badge(_bossIcon);

    addIcon("news", {16, 188}, LEFT, 0)->on<stage::Triggered>([this] {
        NewsView::hasArticles() ? showNews() : tellThatNothingIsNew();
    });
    const auto present = addIcon("present", {16, 304}, LEFT, 0.04), mission = addIcon("mission", {16, 420}, LEFT, 0.08);
    present->on<stage::Triggered>(open("PresentBoxPage"));
    mission->on<stage::Triggered>(open("MissionNotePage"));
    _presentBadge = badge(present);
    _missionBadge = badge(mission);
    // Has to come after all icons and badges are made, because it sets them without asking whether
    // they exist.
    showWhatWaits();
    PageBase::createContents();
}

std::shared_ptr<ButtonWrapper> MyPage::addIcon(std::string_view name, stage::Point place, UIAnimationData::Type way,
                                               double delay) {
    // The name is also the key to the textures: "quest" needs myPage_icon_quest and
    // myPage_icon_quest_disable in the loaded sheet.
    const std::string picture = "myPage_icon_" + std::string(name);
    const auto icon =
        stage::make<ButtonWrapper>(ButtonStates{.upState = _assetManager->getTexture(picture),
                                                .disableState = _assetManager->getTexture(picture + "_disable")});
    icon->setName(picture);
    return put(icon, place, way, delay);
}

// Reads only local data, so it can be called again whenever that has changed. Without a boss event
// the icon is disabled, while the event icon stays open to touches and only loses its mark.
void MyPage::showWhatWaits() {
    const bool hasBoss = firstOpenEvent(MEventQuestListModel::TYPE_BOSS_ARRIVAL_EVENT).has_value();
    _eventMark->setVisible(firstOpenEvent(MEventQuestListModel::TYPE_REGULAR_MATERIAL_EVENT).has_value());
    _bossIcon->setEnabled(hasBoss);
    _bossBadge->setBadgeLabel(hasBoss ? "！" : "");
    _presentBadge->setBadgeCount(countOfUnreceived<TUserPresentBoxModel>());
    _missionBadge->setBadgeCount(countOfUnreceived<TUserMissionNoteModel>());
    showFooterBadges();
}

void MyPage::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    displayNewsDialog();
    _onTriggeredDeviceBackKey = askForTitle;
}

void MyPage::displayNewsDialog() {
    // An override that does not call this leaves the frame handler unregistered, and the bars then
    // stay locked until dispose().
    on(this, &MyPage::continueArrival);
}

// Shows the notices one by one, each as soon as nothing else is open. So no dialog has to report its end, and
// one that opens in between only delays the rest.
void MyPage::continueArrival(stage::FrameEvent&) {
    // The news view is no dialog and a pause shows nothing, so isSomethingOpen() knows of neither
    // and both are asked for here. Below, the first case that applies wins the frame. The cases
    // that stay on this page change their own condition, and so a later frame gets to the next
    // one.
    if (_isPausing || _news || isSomethingOpen()) return;
    const auto tutorial = TUserTutorialModel::findone();
    const double lastFetch = static_cast<double>(GetMyPageDataAPI::lastGetDataTime());
    if (AuthenticateAPIBase::sessionId().empty()) { // the way back has led beyond the title
        openTitle();
    } else if (tutorial && tutorial->clearDialogIsOpend == 0) {
        congratulate();
    } else if (DateUtil::isAnotherDay()) {
        // With home data fetched at 1000, this holds from 4601 on.
        tellOfNewDay();
    } else if (!_hasFetched && DateUtil::currentTime() > lastFetch + HOME_DATA_LIFETIME) {
        fetchHomeData();
    } else if (!playerState<Told>().news) {
        // Marked before the articles are looked for, so that having none also settles the matter.
        playerState<Told>().news = true;
        if (NewsView::hasArticles()) showNews();
    } else {
        // The handler goes first, or the steps below would run again with the next frame. The
        // purchases are looked after here only if no union tutorial has begun.
        off(this, &MyPage::continueArrival);
        _lockedBars.reset();
        _unionTutorial = UnionTutorial::playOpening();
        if (!_unionTutorial) checkPurchase();
    }
}

void MyPage::checkPurchase() {
    finishPurchases();
}

void MyPage::congratulate() {
    // Keeps continueArrival() idle for 300 milliseconds, so that the next notice does not follow
    // at once.
    const auto pause = [this] {
        _isPausing = true;
        SimpleTimer([this] { _isPausing = false; }, PAUSE, life());
    };
    DialogController::addDialog<TutorialClearDialog>({.completeFunction = [pause = whileAlive(pause)]() mutable {
        // The row is read afresh and written back whole, with only the flag changed. This happens
        // even if the page has gone; only the pause is bound to its life.
        TUserTutorialModelData row = TUserTutorialModel::findone().value();
        row.clearDialogIsOpend = 1;
        TUserTutorialModel::replace(row);
        pause();
    }});
}

// At most once for each visit, also when it fails.
void MyPage::fetchHomeData() {
    // Set before the request is sent, so that no later frame sends a second one.
    _hasFetched = true;
    send<GetMyPageDataAPI>(whileAlive([this](const stage::Value&) { showWhatWaits(); }));
}

void MyPage::showNews() {
    if (_news) return; // it is still leaving
    // The exchange empties the member, which lets continueArrival() go on and showNews() open the
    // view again.
    const auto closed = [this] { std::exchange(_news, nullptr)->removeFromParent(true); };
    _news = create<NewsView>(whileAlive(closed));
    MainGpuSprite::instance()->addChildAtByPriority(_news, DisplayPriorityKey::HIGH);
}

void MyPage::dispose() {
    // The page can end at any stage of loading or telling, so each of these may still be empty.
    if (_unionTutorial) _unionTutorial->dispose();
    if (_news) _news->removeFromParent(true);
    if (_party) _party->removeFromParent(true);
    _news.reset();
    _party.reset();
    _lockedBars.reset();
    PageBase::dispose();
}
