/*
 * Fills the menus with buttons, in initialize and before the base class's own initialize runs.
 * Some buttons carry the name of a page; those of the help and support menus have a label alone
 * and are answered by triggeredMenuButtonHandler, which gets the button's index. That index looks
 * up the data again, so the buttons must be added in the order of the list behind them.
 */
#include "client/ui/page/other/menus.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/information.h"
#include "client/language/getString.h"
#include "client/ui/page/other/HelpDetailPage.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/supportMail.h"

namespace {

const OpensByName<OtherMenuPage> menuByName;
const OpensByName<OtherPage> otherByName;
const OpensByName<HelpCategoryListPage> helpByName;
const OpensByName<SupportMenuPage> supportByName;

} // namespace

void OtherMenuPage::initialize() {
    addMenuButton(getString("プレイヤー情報"), "ProfilePage");
    addMenuButton(getString("設定"), "OptionPage");
    // Without the flag the entries below move up by one. They carry page names, so nothing here
    // depends on their index.
    if (ApplicationConfig::instance().invitationEnabled) addMenuButton(getString("キャンペーン"), "CampaignPage");
    addMenuButton(getString("ヘルプ"), HelpCategoryListPage::NAME);
    addMenuButton(getString("サポート"), SupportMenuPage::NAME);
    addMenuButton(getString("その他"), OtherPage::NAME);
    MenuPageBase::initialize();
}

void OtherMenuPage::createContents() {
    setTitleBar(getString("メニュー"));
    MenuPageBase::createContents();
}

void OtherMenuPage::touchTitleBarHandler() {
    PageController::displayDefaultPage();
}

void OtherPage::initialize() {
    addMenuButton(getString("利用規約"), "TermsOfServicePage");
    addMenuButton(getString("プライバシーポリシー"), "PrivacyPolicyPage");
    addMenuButton(getString("資金決済法に基づく表示"), "ActOnSettlementSignagePage");
    addMenuButton(getString("特定商取引法に基づく表記"), "ActOnSCTSignagePage");
    addMenuButton(getString("購入情報"), "PurchaseInformationPage");
    MenuPageBase::initialize();
}

void OtherPage::createContents() {
    setTitleBar(getString("その他"));
    MenuPageBase::createContents();
}

void HelpCategoryListPage::initialize() {
    for (const MHelpModelData& first : MHelpModel::find({}, "mst_help_id", 0, "head")) addMenuButton(first.head);
    MenuPageBase::initialize();
}

void HelpCategoryListPage::createContents() {
    setTitleBar(getString("ヘルプ"));
    MenuPageBase::createContents();
}

void HelpCategoryListPage::triggeredMenuButtonHandler(std::size_t index) {
    // The label is the head itself, and HelpDetailPage finds its entries by it, so a translated or
    // shortened label would match nothing.
    PageController::addPage<HelpDetailPage>({.head = _menuButtonLabels.at(index)});
}

void SupportMenuPage::initialize() {
    // Kept for the handler, which needs title and body of the mail: the button at index 2 belongs
    // to the category at index 2.
    _masterSupportCategoryData = MSupportCategoryModel::find();
    for (const auto& category : _masterSupportCategoryData) addMenuButton(category.name);
    MenuPageBase::initialize();
}

void SupportMenuPage::createContents() {
    setTitleBar(getString("サポート"));
    MenuPageBase::createContents();
}

void SupportMenuPage::triggeredMenuButtonHandler(std::size_t index) {
    const MSupportCategoryModelData& category = _masterSupportCategoryData.at(index);
    DialogController::addDialog<SupportSendConfirmDialog>(
        {.mailTitle = category.mail_title, .mailBodyTemplate = category.mail_body}, {.stackFlag = false});
}
