/*
 * Lets the player pick an entry, type a code and send it to the server. _menuType says what the
 * left side is to show: an entry goes through turnTo, which records the type, and resetContents
 * builds the matching part while the contents are swapped. One text area serves both windows; it
 * belongs to the page and is emptied whenever it is hidden. submit picks the request by _menuType,
 * and the answer either replaces the page or leads back to the guide.
 */
#include "client/ui/page/other/CampaignPage.h"

#include "client/database/model/information.h"
#include "client/language/getString.h"
#include "client/server/api/other/campaigns.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/other/codeWindows.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/TitleBar.h"
#include "client/ui/shell/notice.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"

namespace {

const OpensByName<CampaignPage> byName;

// Shared by the window and the text area, which must line up: the area stands at 16 + 24 = 40
// across, plus the screen's padding, and at 124 + 190 = 314 down.
constexpr stage::Point WINDOW{16, 124};

} // namespace

void CampaignPage::createContents() {
    constexpr stage::Rect INPUT = CodeInputWindow::INPUT;
    _dimming = addAnimated(pageDimming());
    _scrollView = put(create<VerticalScrollView>(480, 480), {480, 84});
    // Entries take no touch until the opening animation is over; creationCompleteHandler then
    // turns it on.
    _scrollView->setTouchable(false);
    addEntries();
    _inputTextDisplayArea =
        addChild(InputTextManager::instance().createTextArea("", {.width = INPUT.width,
                                                                  .height = INPUT.height,
                                                                  .maxChars = 20,
                                                                  .restrict = "a-zA-Z0-9",
                                                                  .vAlign = stage::VAlign::Center}));
    _inputTextDisplayArea->setPosition(ViewPort::instance().horizontalPadding() + WINDOW.x + INPUT.x,
                                       WINDOW.y + INPUT.y);
    hideTextInput();
    // Must come before resetContents, which adds _titleBar again to keep it above the new parts.
    setTitleBar(getString("キャンペーン"));
    resetContents();
    PageBase::createContents();
}

void CampaignPage::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    startDisplayAnimation([this] { _scrollView->setTouchable(true); });
}

void CampaignPage::addEntries() {
    const auto invitations = MInvitationModel::find();
    // The first running invitation counts and further ones are passed over. A player who is
    // already invited gets no entry for it.
    const auto invitation = std::ranges::find_if(invitations, DateUtil::isRunning<MInvitationModelData>);
    if (invitation != invitations.end() && !UserStatusData::instance().invited()) {
        _invitationData = *invitation;
        addEntry(invitation->name, MENU_TYPE_INVITATION_WINDOW);
    }
    addEntry(getString("キャンペーンコード"), MENU_TYPE_CAMPAIGN_WINDOW);
    for (const MCampaignModelData& campaign : MCampaignModel::find({{"disp_separate_flg", 1}}))
        if (DateUtil::isRunning(campaign)) addEntry(campaign.name, MENU_TYPE_CAMPAIGN_WINDOW, campaign.mst_campaign_id);
}

void CampaignPage::addEntry(const std::string& label, MenuType menuType, int campaignId) {
    // Counted before the entry is added, so the first has row 0 and stands at 32, the second at
    // 152, and so on; the delay grows in step.
    const auto row = static_cast<double>(_menu.entries().size());
    const auto entry = _menu.add(label, SideMenu::Size::Large, [this, menuType, campaignId] {
        _selectedCampaignId = campaignId;
        turnTo(menuType);
    });
    entry->setPosition(8, 32 + 120 * row);
    _scrollView->addContent(entry, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, SideMenu::DELAY * row);
}

void CampaignPage::turnTo(MenuType menuType) {
    _menuType = menuType;
    hideTextInput();
    for (const auto& part : _onTheLeft) part->setTouchable(false);
    // resetContents reads _menuType when the swap calls it, so the type is set beforehand. The
    // text area comes back after the swap, and not at all for the guide.
    swapContents([this] { resetContents(); }, {_dimming.get(), _scrollView.get()},
                 [this] {
                     if (_menuType != MENU_TYPE_TOP) displayTextInput();
                 });
}

void CampaignPage::returnToCampaignTopPage() {
    _menu.choose(SideMenu::NONE);
    turnTo(MENU_TYPE_TOP);
}

void CampaignPage::resetContents() {
    for (const auto& part : std::exchange(_onTheLeft, {})) {
        removeDisplayAnimation(*part);
        part->removeFromParent(true); // which leaves the guide as new
    }
    if (_menuType == MENU_TYPE_TOP) {
        _onTheLeft = {NavigatorUnit::shared(),
                      NavigatorUnit::enter(*this, getString("ただいま開演中の\nキャンペーンはこちら！"))};
    } else {
        std::shared_ptr<CodeInputWindow> window;
        if (_menuType == MENU_TYPE_INVITATION_WINDOW) {
            const auto invitationWindow = stage::make<InvitaionCodeInputWindow>();
            invitationWindow->setInvitationData(_invitationData);
            window = invitationWindow;
        } else {
            window = stage::make<CampaignCodeInputWindow>();
        }
        window->on<stage::Triggered>([this] { submit(); });
        _onTheLeft = {put(window, WINDOW, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT)};
    }
    addChild(_titleBar); // stays on top
}

void CampaignPage::displayTextInput() {
    // Adding it again lifts it over the window, which resetContents has added since.
    addChild(_inputTextDisplayArea)->setVisible(true);
}

void CampaignPage::hideTextInput() {
    _inputTextDisplayArea->setText("");
    _inputTextDisplayArea->setVisible(false);
}

void CampaignPage::startHideAnimation(Callback callback) {
    // Null as long as createContents has not run.
    if (_inputTextDisplayArea) hideTextInput();
    PageBase::startHideAnimation(std::move(callback));
}

void CampaignPage::touchTitleBarHandler() {
    _menuType == MENU_TYPE_TOP ? PageBase::touchTitleBarHandler() : returnToCampaignTopPage();
}

void CampaignPage::submit() {
    const std::string& code = _inputTextDisplayArea->text();
    if (code.empty()) return showNotice(getString("有効なコードが入力されていません。"));
    // Both are bound to the page's life, as the player may have left by the time the answer comes.
    const auto accepted = whileAlive([this](const stage::Value&) { completeAPICallback(); });
    const auto refused = whileAlive([this](const std::string& message) { errorAPICallback(message); });
    const bool isSent = _menuType == MENU_TYPE_INVITATION_WINDOW
                            ? send<SetInvitationAPI>(code, accepted, refused)
                            : send<SetSerialCodeAPI>(_selectedCampaignId, code, accepted, refused);
    if (!isSent) return;
    // Changed after the request was chosen by it. From here on the title bar acts as on the top
    // page, and the window, the single part on the left, takes no second press.
    _menuType = MENU_TYPE_TOP;
    _onTheLeft.front()->setTouchable(false);
}

// The page is built anew, since its list may have changed.
void CampaignPage::completeAPICallback() {
    hideTextInput();
    showNotice(getString("プレゼントはプレゼントBOXに贈られました！"),
               [] { PageController::replaceTop<CampaignPage>(1); });
}

void CampaignPage::errorAPICallback(const std::string& message) {
    hideTextInput();
    // The page is guarded once more, for it may be gone when the notice is closed; the dialog is
    // closed in either case.
    showNotice(message, [turnBack = whileAlive([this] { returnToCampaignTopPage(); })]() mutable {
        DialogController::closeDialog();
        turnBack();
    });
}
