/*
 * Shows one of two faces, depending on the stored tutorial row: the terms of service, or the menu
 * for starting anew or taking over data. Accepting writes the flag and opens the page again, which
 * then reads the row afresh and shows the menu. Declining leads back to the title, as the title
 * bar does.
 */
#include "client/ui/page/initUser/InitUserPage.h"

#include "client/base/ViewPort.h"
#include "client/database/model/device.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/LocaleManager.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/LongText.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

namespace {

const OpensByName<InitUserPage> byName;

constexpr const char* TERMS = "termsOfService";

// Without a stored row it gives a new one with id 1, so that accept can store it like an existing
// one.
TUserTutorialModelData progress() {
    return TUserTutorialModel::findone().value_or(TUserTutorialModelData{.user_tutorial_id = 1});
}

// Changes one field of the whole row and writes it all back, which keeps the progress already in
// it. The row must be stored before the page opens again, or the terms would show once more.
void accept() {
    TUserTutorialModelData row = progress();
    row.termsOfServiceCompleted = 1;
    TUserTutorialModel::replace(row);
    PageController::openAlone("InitUserPage"); // now with the menu
}

} // namespace

// Queued before the base class runs its own loading. The text depends on the locale, and it is
// loaded even when the menu will be shown.
void InitUserPage::loadAssets() {
    _assetManager->enqueue("text/" + LocaleManager::instance().locale() + "/" + TERMS + ".txt");
    PageBase::loadAssets();
}

void InitUserPage::createContents() {
    addAnimated(pageDimming());
    if (progress().termsOfServiceCompleted == 0) {
        createTerms();
    } else {
        createMenu();
    }
    PageBase::createContents();
}

void InitUserPage::createTerms() {
    // Looked up by the bare name, without the folder and ending used for loading. If the bytes are
    // missing, the page shows empty terms with both buttons.
    const stage::BytesPtr text = _assetManager->bytes(TERMS);
    const auto terms = addAnimated(stage::make<LongText>(text ? std::string(text->begin(), text->end()) : ""));
    terms->addChild(TextFieldUtil::create(getString("はじめる前に、お読みください。"),
                                          {.place = stage::Rect{14, 14, 832, 42},
                                           .hAlign = stage::HAlign::Center,
                                           .vAlign = stage::VAlign::Center,
                                           .size = TextFieldUtil::TEXT_SIZE_M,
                                           .color = Color::BROWN,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    // Puts both buttons at the same height; the handler type is left open because one is a plain
    // function and the other a lambda.
    const auto button = [&](const char* label, bool isNegative, double x, auto triggered) {
        const auto made = terms->addChild(stage::make<CommonButtonM>(getString(label), isNegative));
        made->setPosition(x, LongText::BUTTON_Y);
        made->on<stage::Triggered>(triggered);
    };
    button("同意する", false, 245, accept);
    button("同意しない", true, 445, [this] { touchTitleBarHandler(); });
    setTitleBar(getString("利用規約"));
}

void InitUserPage::createMenu() {
    NavigatorUnit::enter(*this, getString("ようこそ！\nはじめての方は上のボタンからどうぞ。"));
    // Row 0 sits at 200 and starts at once, row 1 at 320 and starts 0.04 later, so the buttons
    // slide in one after the other.
    const auto entry = [this](const std::shared_ptr<ButtonWrapper>& button, int row, const char* page) {
        button->setPosition(ViewPort::instance().horizontalPadding() + 488, 200 + 120 * row);
        button->on<stage::Triggered>([page] { PageController::addPage(page); });
        addAnimated(button, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, 0.04 * row);
    };
    // The pages are named by string, so these must match their NAME constants; the compiler does
    // not check it.
    entry(stage::make<CommonMenuPanelButton>(getString("はじめてプレイする")), 0, "InitUserNameInputPage");
    entry(stage::make<CommonMenuPanelDoubleRowButton>(getString("以前のデータを引き継いではじめる"), -6), 1,
          "InitDataMigrationPage");
    setTitleBar(getString("ユーザー登録"));
}

void InitUserPage::touchTitleBarHandler() {
    PageController::openAlone("TitlePage");
}
