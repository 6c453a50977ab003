/*
 * Builds the board, connects it to the poller once its opening animation has ended, and turns
 * presses into requests. The balloons shown come from the poller's store: a sent or deleted post
 * is followed by a sync fetch, whose merged answer reaches the board as an observer, while a taken
 * reward is marked in the store directly. The scroll view borrows its balloon panels from a pool
 * kept here. Opening takes the page, the chat bar and the back key away, and both ways of ending,
 * close and dispose, give them back through one function that acts once.
 */
#include "client/ui/page/union/bbs/UnionBBS.h"

#include "client/base/ApplicationController.h"
#include "client/database/data/units.h"
#include "client/language/getString.h"
#include "client/server/api/union/board.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/union/bbs/BBSBalloonPanel.h"
#include "client/ui/page/union/bbs/BBSScrollView.h"
#include "client/ui/page/union/bbs/UnionChatPanel.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/TabImage.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/utils/TextUtil.h"

#include <algorithm>

using stage::Value;

namespace {

constexpr double BOARD_WIDTH = 936, BOARD_HEIGHT = 626, SCROLL_WINDOW_WIDTH = 891, SCROLL_WINDOW_HEIGHT = 476;
// The window ends at 75 + 476 = 551. The input strip below it adds 56 and ends at 607, within the
// board's height of 626.
constexpr double STRIP_HEIGHT = 56, LEFT = 22, WINDOW_TOP = 75, WINDOW_BOTTOM = WINDOW_TOP + SCROLL_WINDOW_HEIGHT;
constexpr double TAB_PITCH = 160;
constexpr int POST_LENGTH = 100;

constexpr struct {
    const char* label;
    int type;
} TABS[] = {{"総合", BBSTabData::TAB_TYPE_ALL},
            {"メンバー", BBSTabData::TAB_TYPE_MEMBER},
            {"お知らせ", BBSTabData::TAB_TYPE_INFO},
            {"戦歴", BBSTabData::TAB_TYPE_BATTLE},
            {"助っ人", BBSTabData::TAB_TYPE_FRIEND}};

constexpr DialogController::Options OVER_THE_BOARD{.displayPriority = DisplayPriorityKey::HIGH};

BBSTabDataPeriodicGetter& poller() {
    return BBSTabDataPeriodicGetter::instance();
}

// Asking for the instance would make a bar where there is none, hence the check.
void showChatBar(bool isShown) {
    if (UnionChatPanel::exists()) UnionChatPanel::instance().setVisible(isShown);
}

void tell(const CommonAlertDialog::Parameter& alert) {
    DialogController::addAfterChange<CommonAlertDialog>(alert, OVER_THE_BOARD);
}

// The board hears of it as an observer, if it is still open.
void tellOfDeletion(const Value&) {
    // The empty function still counts as a waiting callback, so the poller ignores timer answers
    // that may be older than the deletion until the sync fetch has ended.
    tell({.body = getString("投稿を削除しました。"), .title = getString("投稿削除"), .callback = [] {
              DialogController::closeAll();
              poller().execSyncAPI([] {});
          }});
}

} // namespace

void UnionBBS::createContents() {
    _playerUserId = UserStatusData::instance().userId();
    addAnimated(VantorCommonAssetManager::instance().createQuadImage())->setTouchable(true);

    const auto board = stage::make<SpriteWrapper>();
    board->setTouchable(true);
    board->addChild(stage::make<CommonBasePanelB>(BOARD_WIDTH, BOARD_HEIGHT));
    addAt(*board, stage::make<CommonTextSpaceLScale9BasePanel>(SCROLL_WINDOW_WIDTH, SCROLL_WINDOW_HEIGHT),
          {LEFT, WINDOW_TOP});
    _scrollView =
        addAt(*board, create<BBSScrollView>(*this, SCROLL_WINDOW_WIDTH, SCROLL_WINDOW_HEIGHT), {LEFT, WINDOW_TOP});
    addTabs(*board);
    addInput(*board);
    // With the pivot in the middle, at 468, 313, the board grows from its centre and the position
    // below names the centre, not the corner.
    board->setPivot(BOARD_WIDTH / 2, BOARD_HEIGHT / 2);
    board->setPosition(ViewPort::instance().centerPoint().x, ViewPort::instance().centerPoint().y);
    addAnimated(board, UIAnimationData::ANIMATION_TYPE_SCALE_IN);

    // From here on the page, the chat bar and the back key belong to the board. Whatever is taken
    // here must be returned in giveScreenBack.
    hidePage();
    showChatBar(false);
    ApplicationController::setOnTriggeredDeviceBackKey(whileAlive([this] { close(); }));
    enterLayer();
    LayerViewBase::createContents();
    startDisplayAnimation([this] { displayAnimationCallBack(); });
}

void UnionBBS::addTabs(SpriteWrapper& board) {
    // The negative scale turns the strip over about its upper edge, so it lies above the window,
    // from 75 - 56 = 19 down to 75, behind the tabs.
    addAt(board, stage::make<UnionMetalbase>(SCROLL_WINDOW_WIDTH, STRIP_HEIGHT), {LEFT, WINDOW_TOP})->setScaleY(-1);
    for (const auto& tab : TABS) {
        // The images made so far give the place: the five tabs start at 28, 188, 348, 508 and 668,
        // which leaves the close button at 841 free.
        const double x = LEFT + 6 + TAB_PITCH * static_cast<double>(_tabImages.size());
        const auto image = addAt(board, stage::make<TabImage>(getString(tab.label), TextFieldUtil::TEXT_SIZE_ML),
                                 {x, WINDOW_TOP - 50});
        image->tabType = tab.type;
        image->on<stage::Triggered>([this, type = tab.type] { selectTab(type); });
        _tabImages.push_back(image);
    }
    const auto closeButton = addAt(board,
                                   stage::make<ButtonWrapper>(ButtonStates{commonTexture("union_close_button_usual"),
                                                                           commonTexture("union_close_button_over")}),
                                   {LEFT + SCROLL_WINDOW_WIDTH - 72, WINDOW_TOP - 52});
    closeButton->setName("closeBoard");
    closeButton->on<stage::Triggered>([this] {
        // The pointer is set only when the opening animation has ended, so presses during it do
        // nothing.
        if (_tabDataManager) close();
    });
}

void UnionBBS::addInput(SpriteWrapper& board) {
    addAt(board, stage::make<UnionMetalbase>(SCROLL_WINDOW_WIDTH, STRIP_HEIGHT), {LEFT, WINDOW_BOTTOM});
    addAt(board, stage::make<CommonInputBasePanel>(725, 64), {LEFT + 10, WINDOW_BOTTOM - 4});
    addAt(board, commonImage("input_arrow"), {LEFT + 22, WINDOW_BOTTOM + 12});
    _inputTextDisplayArea = addAt(board,
                                  InputTextManager::instance().createTextArea("", {.width = 670,
                                                                                   .height = STRIP_HEIGHT,
                                                                                   .maxChars = POST_LENGTH,
                                                                                   .hAlign = stage::HAlign::Left,
                                                                                   .vAlign = stage::VAlign::Center}),
                                  {LEFT + 56, WINDOW_BOTTOM});
    _inputTextDisplayArea->setName("chatInput");
    addAt(board, stage::make<CommonButtonS>(getString("送信"), 135), {LEFT + 744, WINDOW_BOTTOM + 3})
        ->on<stage::Triggered>([this] { triggeredSendButtonHandler(); });
}

void UnionBBS::displayAnimationCallBack() {
    // The board joins the observers before activate makes its first fetch, so it hears that
    // answer. The pointer must be set before selectTab, which returns without it.
    poller().add(*this);
    poller().activate();
    _tabDataManager = &poller().tabDataManager();
    selectTab(BBSTabData::TAB_TYPE_MEMBER);
}

void UnionBBS::selectTab(int tabType) {
    if (!_tabDataManager) return;
    for (const auto& tab : _tabImages) tab->setSelected(tab->tabType == tabType);
    // The choice is kept in the store, since onBBSDataUpdate reads from there which tab may keep
    // its scroll position.
    _tabDataManager->currentTabType = tabType;
    _scrollView->setCurrentTabData(_tabDataManager->getCurrentTabData());
    _scrollView->initializeScrollContents();
}

void UnionBBS::onBBSDataUpdate(BBSTabDataManager& tabDataManager) {
    // The shown tab is laid out anew and keeps its stored scroll position; those of the other tabs
    // are reset, as their lists may have changed too.
    _scrollView->initializeScrollContents();
    tabDataManager.initializeScrollPosData(tabDataManager.currentTabType);
}

std::shared_ptr<BBSBalloonPanel> UnionBBS::getUnionBalloonPanel() {
    // A panel without a parent is not on show and can be used again, so taking one off its parent
    // is all it needs to return to the pool. The pool grows only when every panel is in use.
    const auto free = std::ranges::find_if(_poolingBalloonList, [](const auto& it) { return !it->parent(); });
    if (free != _poolingBalloonList.end()) return *free;
    const auto panel = stage::make<BBSBalloonPanel>(_unitIconPool);
    // The handlers are set once per panel, not per message. They therefore get the unit, id or
    // reward as an argument instead of capturing one.
    panel->triggeredLeaderUnitIconHandler =
        panel->triggeredDeckUnitIconHandler = [this](const TUserUnitModelData& unit) { displayUnitDetailDialog(unit); };
    panel->triggeredDeleteButtonHandler = [this](const std::string& chatId) { triggeredDeleteButtonHandler(chatId); };
    panel->triggeredRewardRecieveButtonHandler = [this](const BBSBalloonData& reward) {
        triggeredRewardRecieveButtonHandler(reward);
    };
    return _poolingBalloonList.emplace_back(panel);
}

void UnionBBS::triggeredSendButtonHandler() {
    if (_inputTextDisplayArea->text().empty()) return;
    // The filtered text is written back and then sent from the field, so the player sees exactly
    // what is posted.
    _inputTextDisplayArea->setText(TextUtil::replaceNGWords(_inputTextDisplayArea->text()));
    const auto showTop = whileAlive([this] {
        poller().tabDataManager().initializeScrollPosData();
        _scrollView->initializeScrollContents();
    });
    // This does not depend on the board being open: the field is held by its pointer and checked,
    // and the sync fetch is made in either case. Only showTop needs the living board. The text is
    // cleared here and not at sending, so it stays until the post has been answered.
    const auto posted = [showTop, input = _inputTextDisplayArea](const Value&) {
        if (!input->isDisposed()) input->setText("");
        poller().execSyncAPI(showTop);
    };
    send<ExecUnionChatAPI>(_inputTextDisplayArea->text(), UnionCallbacks{posted});
}

void UnionBBS::triggeredDeleteButtonHandler(const std::string& chatId) {
    DialogController::addDialog<CommonConfirmDialog>(
        {.body = getString("投稿削除確認文言"),
         .yesCallback = [chatId] { send<DeleteUnionChatAPI>(chatId, UnionCallbacks{tellOfDeletion}); }},
        OVER_THE_BOARD);
}

void UnionBBS::triggeredRewardRecieveButtonHandler(const BBSBalloonData& reward) {
    std::string names;
    // Joins the names with line breaks between them and none at the end: two items A and B give
    // "A\nB". An empty list gives an empty string.
    for (const TUserPresentBoxModelData& item : reward.friendRewardData)
        names += (names.empty() ? "" : "\n") + itemName(item.item_type, item.item_id);
    const std::function<void()> refresh = whileAlive([this] { _scrollView->initializeScrollContents(); });
    // Names and id are copied because the reward is only a reference and the answer comes later.
    // The store is marked even if the board has closed meanwhile; refresh then does nothing.
    const auto taken = [names, refresh, chatId = reward.chatId](const Value&) {
        poller().tabDataManager().updateReceiveFlag(chatId, BBSBalloonData::CHARISMA_REWARD_HAS_RECEIVED);
        tell({.body = getString("カリスマ報酬受け取り完了文言", names), .callback = DialogController::closeAll});
        // Marking the flag tells no observers, so the list must be laid out again here to show the
        // new state and order.
        refresh();
    };
    send<ReceiveUnionAttackCharismaItemsAPI>(reward.chatId, reward.unionBattleCharismaUserItemId,
                                             reward.friendRewardData, UnionCallbacks{taken});
}

void UnionBBS::displayUnitDetailDialog(const TUserUnitModelData& unit) {
    // Without the dialog nothing would bring the board back.
    if (DialogController::isExecuting() || UnitIcon::masterUnit(unit.mst_unit_id)->mst_unit_id == 0) return;
    DialogController::addDialog<UnitDetailDialog>(
        {.userUnitData = unit, .isShowLockButton = false, .completeCallback = whileAlive([this] { setVisible(true); })},
        OVER_THE_BOARD);
    // The board is hidden only after the dialog was added; its completeCallback is what makes the
    // board visible again.
    setVisible(false);
}

void UnionBBS::giveScreenBack() {
    // Both close and dispose come through here. The exchange makes the second call return, so a
    // page or bar shown by then is not touched again.
    if (std::exchange(_isClosing, true)) return;
    ApplicationController::setOnTriggeredDeviceBackKey(nullptr);
    showPage();
    showChatBar(true);
}

void UnionBBS::close() {
    if (_isClosing) return;
    // The screen is given back before the leaving animation, and the board is disposed only when
    // that has ended.
    giveScreenBack();
    leave([this] { dispose(); });
}

void UnionBBS::dispose() {
    if (isDisposed()) return;
    giveScreenBack();
    // The check keeps a late dispose from making a new poller. Leaving the observers is essential,
    // as they are held as plain pointers.
    if (BBSTabDataPeriodicGetter::exists()) {
        poller().remove(*this);
        poller().tabDataManager().initializeScrollPosData();
    }
    _tabDataManager = nullptr;
    // The pool is emptied before its panels are disposed, so none of them can be handed out again.
    // Free panels have no parent and must be disposed from here. The icon pool goes last because
    // the panels were made with it.
    for (const auto& panel : std::exchange(_poolingBalloonList, {})) panel->dispose();
    _unitIconPool.dispose();
    LayerViewBase::dispose();
}
