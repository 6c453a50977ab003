/*
 * Builds the home page of a union's member and keeps its view of the battle up to date.
 * createContents lays out a placeholder, the buttons and a menu that depends on the player's role,
 * then starts the polling. Answers go through showStatus, which creates or updates the battle
 * board, or ends the polling if there is no opponent. It also stores the leader's id in
 * UnionStatusData, from which the list of members and the message board take it. What lives
 * outside the page, such as the timer and the application's callbacks, is released in dispose.
 */
#include "client/ui/page/union/top/UnionJoinedTopPage.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/device.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/union/unionBattle.h"
#include "client/server/api/union/unions.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/union/battle/TacticalSituationPanel.h"
#include "client/ui/page/union/battle/UnionTimeDialog.h"
#include "client/ui/page/union/battle/boardParts.h"
#include "client/ui/page/union/bbs/UnionBBS.h"
#include "client/ui/page/union/common/UnionCommonErrorPage.h"
#include "client/ui/page/union/common/UnionTutorial.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/page/union/member/memberPages.h"
#include "client/ui/page/union/status/UnionStatusPage.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VerticalScrollView.h"

using stage::Value;

namespace {

const OpensByName<UnionJoinedTopPage> byName;

constexpr double RIGHT = 480, BUTTONS_Y = 66, MENU_Y = 140, DELAY = 0.02;

void openStatus() {
    send<GetUnionStatusAPI>(UnionCallbacks{
        [](const Value& answer) { PageController::addPage<UnionStatusPage>({GetUnionStatusAPI::unionIn(answer)}); }});
}

void openMembers() {
    send<GetUnionMemberListAPI>(UnionCallbacks{[](const Value& answer) {
        PageController::addPage<UnionMemberPage>({playersIn(answer), UnionStatusData::instance().leaderUserId()});
    }});
}

// Opened by its name, so the page's header isn't needed here.
void openDefense() {
    PageController::addPage("UnionDefenseDeckPage");
}

// One of the master's two lists, or the message that there is none.
template <class API, class Page> UnionMenuEntry listEntry(const char* title, const char* emptyMessage) {
    // Copies the two pointers and not the texts, because the answer comes after listEntry has
    // returned. The arguments must therefore live as long as the menu, as string literals do.
    const auto open = [=](const Value& answer) {
        if (bringsList(answer)) {
            PageController::addPage<Page>({playersIn(answer)});
        } else {
            PageController::addPage<UnionCommonErrorPage>({title, emptyMessage});
        }
    };
    return {getString(title), [open] { send<API>(UnionCallbacks{open}); }};
}

// Runs once, while the page is being built. If a later poll reports another leader, the entries
// stay as they are until the page is made anew.
std::vector<UnionMenuEntry> roleMenu() {
    std::vector<UnionMenuEntry> entries{{getString("ユニオンステータス"), openStatus},
                                        {getString("ユニオンメンバー"), openMembers},
                                        {getString("ユニオン防衛パーティ"), openDefense}};
    // Members stop here with three entries; the leader gets five.
    if (UnionStatusData::instance().leaderUserId() != UserStatusData::instance().userId()) return entries;
    entries.push_back(listEntry<GetUnionMemberRequestListAPI, UnionJoiningApplicantPage>(
        "ユニオン加入希望者", "現在、加入申請はありません。"));
    entries.push_back(listEntry<SearchUnionMemberAPI, UnionMemberInvitationPage>("ユニオンメンバー勧誘",
                                                                                 "現在、勧誘依頼はありません。"));
    return entries;
}

} // namespace

void UnionJoinedTopPage::loadAssets() {
    // Queued by its path, but addLeftArea fetches the texture by the bare file name without the
    // extension.
    _assetManager->enqueue("ui/page/unionPage/uniontop_bg_no_open.png");
    PageBase::loadAssets();
}

void UnionJoinedTopPage::createContents() {
    setTitleBar(getString("ユニオンメニュー"));
    addLeftArea();
    addButtons();
    put(unionMenu(roleMenu(), 390), {RIGHT, MENU_Y});
    // Has to follow addLeftArea, since showStatus adds its panels to _leftArea.
    startPolling();
    if (UnionTutorial::isDue(UnionTutorial::SECOND)) playTutorial();
    PageBase::createContents();
}

void UnionJoinedTopPage::addLeftArea() {
    const auto area = stage::make<SpriteWrapper>();
    area->setTouchable(true);
    area->addChild(stage::make<TacticalSituationBasePanel>(getString("NowLoading"),
                                                           _assetManager->getTexture("uniontop_bg_no_open")));
    _leftArea = put(area, {10, 100}, UIAnimationData::ANIMATION_TYPE_NONE, DELAY);
}

void UnionJoinedTopPage::addButtons() {
    const auto add = [this](std::string_view label, double x) {
        return put(stage::make<UnionTopButton>(label), {x, BUTTONS_Y}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT,
                   DELAY);
    };
    add("開催時間", RIGHT - 8)->on<stage::Triggered>([] { DialogController::addDialog<UnionTimeDialog>(); });
    add("掲示板", RIGHT - 8 + UnionTopButton::WIDTH)->on<stage::Triggered>([this] { openBoard(); });
}

void UnionJoinedTopPage::openBoard() {
    // Keeps a single board open. The weak pointer yields nothing if the player has closed the
    // board and it is gone.
    if (const auto closing = _unionBBS.lock()) closing->dispose();
    const auto board = LayerViewBase::open<UnionBBS>();
    // Set at once, because the next poll may be a whole interval away, or may not come at all once
    // the polling has ended.
    board->updateLeaderUserId(UnionStatusData::instance().leaderUserId());
    _unionBBS = board;
}

void UnionJoinedTopPage::playTutorial() {
    _tutorial = stage::make<UnionTutorial>();
    // The game may have been closed before it heard of the founding, but who founded the union also leads it.
    const bool isFounder = TUserTutorialModel::findone().value().unionSelfCreated == 1 ||
                           UnionStatusData::instance().status() == UnionStatusData::STATUS_MASTER;
    // Until the server has heard of it, the talk comes again with each visit.
    const auto end = _tutorial->whileAlive([this] { _tutorial->dispose(); });
    // Marks the tutorial's step as complete and then closes the talk. The plain end, handed to
    // send as the second function, closes it without marking, so the talk is still due at the next
    // visit.
    const auto reported = [leave = end](const Value&) mutable {
        UnionTutorial::complete(UnionTutorial::SECOND);
        leave();
    };
    _tutorial->play(isFounder ? UnionTutorial::FOUNDED : UnionTutorial::JOINED,
                    [reported, end] { send<ChgGvgTutorialStatusAPI>(reported, end); });
}

void UnionJoinedTopPage::startPolling() {
    // The timer comes before the first request. Were it the other way round, an answer that
    // arrived at once and told of no opponent would dispose the timer, and it would then be
    // started all the same.
    awaitNextPoll();
    // If a request of this kind is already under way, ours isn't sent; it is then made as soon as
    // the earlier one has finished, without waiting for the timer.
    if (!askForStatus()) APIBase::whenFree(GetUnionBattleStatusAPI::FILE, whileAlive([this] { askForStatus(); }));
    // The timer rests while the application is inactive. Both functions hold a bare this, so
    // dispose must remove them before the page goes.
    _onDeactivate = ApplicationController::addDeactivateFunc([this] { _pollTimer.stop(); });
    _onActivate = ApplicationController::addActivateFunc([this] { _pollTimer.start(); });
}

void UnionJoinedTopPage::awaitNextPoll() {
    // Raised to at least one second: a setting of 0 gives 1000 ms and not an endless run of
    // requests, while 30 gives 30000 ms. It is read anew for each round, so a changed setting
    // counts from the next one.
    const int seconds = std::max(ApplicationConfig::instance().unionBattleStatusRetriveInterval, 1);
    const auto poll = [this] {
        // The next round is set up before the request, so that showNoMatching finds the newest
        // timer and can end the polling. The result of askForStatus is ignored: a round that meets
        // a running request is skipped.
        awaitNextPoll();
        askForStatus();
    };
    _pollTimer = SimpleTimer(poll, seconds * 1000.0, life());
}

bool UnionJoinedTopPage::askForStatus() {
    const auto answered =
        whileAlive([this](const Value& answer) { showStatus(GetUnionBattleStatusAPI::situationIn(answer)); });
    return send<GetUnionBattleStatusAPI>(answered);
}

// The first answer with an opponent creates the board, and later ones update that same board. The
// leader's id is passed on in all cases, also when there is no battle.
void UnionJoinedTopPage::showStatus(const TacticalSituation& situation) {
    if (!situation.isMatching) {
        // A leader's id of 0 or less is taken to mean that the player belongs to no union, which
        // changes the message.
        showNoMatching(situation.leaderUserId > 0);
    } else if (_battleBoard) {
        _battleBoard->update(situation);
    } else {
        _battleBoard = _leftArea->addChild(create<TacticalSituationPanel>(situation));
    }
    UnionStatusData::instance().setLeaderUserId(situation.leaderUserId);
    if (const auto board = _unionBBS.lock()) board->updateLeaderUserId(situation.leaderUserId);
}

// The master may have expelled the player since the client last heard of the union.
void UnionJoinedTopPage::showNoMatching(bool isMember) {
    // No further round is set up after this, so the message stays until the page is opened again.
    // A battle board that is already there remains, but no longer takes touches, and the message
    // is added after it.
    _pollTimer.dispose();
    if (_battleBoard) _battleBoard->setTouchable(false);
    _leftArea->addChild(create<NoMatchingPanel>(
        getString(isMember ? "本日は対戦相手がマッチングされていません" : "ユニオンに加入していません")));
}

void UnionJoinedTopPage::touchTitleBarHandler() {
    PageController::displayDefaultPage();
}

// The tutorial and the message board weren't added to the page with put, so they are disposed here
// by hand; either may be absent. The page's own parts go before PageBase::dispose runs.
void UnionJoinedTopPage::dispose() {
    if (_tutorial) _tutorial->dispose();
    if (const auto board = _unionBBS.lock()) board->dispose();
    _pollTimer.dispose();
    ApplicationController::removeDeactivateFunc(_onDeactivate);
    ApplicationController::removeActivateFunc(_onActivate);
    _battleBoard.reset();
    _leftArea.reset();
    PageBase::dispose();
}
