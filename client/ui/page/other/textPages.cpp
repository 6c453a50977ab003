/*
 * Shows texts to read, with a title and a button that closes the page. A legal page finds its row
 * in a table by its name; loadAssets() queues the file of that row, and createContents() later
 * fetches the bytes. The purchase page needs no file and composes its text from the player's
 * status.
 */
#include "client/ui/page/other/textPages.h"

#include "client/base/CommonConstant.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/LocaleManager.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/LongText.h"
#include "client/ui/widgets/commonButtons.h"

#include <algorithm>

namespace {

// Nothing below refers to these objects; they do their work by being constructed, so a further
// page needs one of its own.
const OpensByName<TermsOfServicePage> termsByName;
const OpensByName<PrivacyPolicyPage> privacyByName;
const OpensByName<ActOnSettlementSignagePage> settlementByName;
const OpensByName<ActOnSCTSignagePage> transactionsByName;
const OpensByName<PurchaseInformationPage> purchasesByName;

struct LegalText {
    std::string_view page, title;
    // A row that names one file uses it on both platforms. The default reads onAndroid, which
    // therefore has to be declared first.
    const char *onAndroid, *onIos = onAndroid;

    [[nodiscard]] const char* file() const { return CommonConstant::isAndroid() ? onAndroid : onIos; }
};
constexpr LegalText LEGAL_TEXTS[] = {
    {TermsOfServicePage::NAME, "利用規約", "termsOfService"},
    {PrivacyPolicyPage::NAME, "プライバシーポリシー", "privacyPolicy"},
    {ActOnSettlementSignagePage::NAME, "資金決済法に基づく表示", "actOnSettlementSignage_android",
     "actOnSettlementSignage_ios"},
    {ActOnSCTSignagePage::NAME, "特定商取引法に基づく表記", "actOnSCTSignage"},
};

// The result of the search is dereferenced unchecked, so each LegalTextPage must have a row with
// its NAME.
const LegalText& legalTextOf(std::string_view page) {
    return *std::ranges::find(LEGAL_TEXTS, page, &LegalText::page);
}

} // namespace

void TextPage::showText(std::string_view titleKey, std::string_view text) {
    const auto ok = addAnimated(stage::make<LongText>(text))->addChild(stage::make<CommonButtonM>(getString("OK")));
    ok->setPosition(346, LongText::BUTTON_Y);
    ok->on<stage::Triggered>([] { PageController::closePage(); });
    setTitleBar(getString(titleKey));
}

void LegalTextPage::loadAssets() {
    // Queued under the full path, such as text/ja/termsOfService.txt for the locale "ja", but
    // fetched in createContents() by the bare name termsOfService.
    _assetManager->enqueue("text/" + LocaleManager::instance().locale() + "/" + legalTextOf(_pageName).file() + ".txt");
    PageBase::loadAssets();
}

void LegalTextPage::createContents() {
    const LegalText& legalText = legalTextOf(_pageName);
    const stage::BytesPtr text = _assetManager->bytes(legalText.file());
    // Without the bytes the page still opens, with its title and button but an empty text.
    showText(legalText.title, text ? std::string(text->begin(), text->end()) : "");
    PageBase::createContents();
}

void PurchaseInformationPage::createContents() {
    const UserStatusData& status = UserStatusData::instance();
    showText("購入情報", getString("所持しているオーブの購入分/無料配布分の内訳です。") + "\n\n" +
                             getString("購入分{0}個", status.orb()) + "\n" +
                             getString("無料配布分{0}個", status.giftOrb()) + "\n\n" +
                             getString("オーブは購入分から消費されます。"));
    PageBase::createContents();
}
