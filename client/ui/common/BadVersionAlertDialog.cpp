/*
 * Asks the player to update, with a store banner as the way on. The platform chooses both the text
 * and the banner, and a tap opens the store and then asks for the title page. Header and footer
 * stay locked from initialize until dispose.
 */
#include "client/ui/common/BadVersionAlertDialog.h"

#include "client/base/CommonConstant.h"
#include "client/language/getString.h"
#include "client/ui/common/panels.h"
#include "client/ui/core/PageController.h"
#include "client/ui/core/buttons.h"
#include "client/ui/utils/HTMLTextField.h"
#include "stage/system/System.h"

BadVersionAlertDialog::BadVersionAlertDialog()
    : CommonPopupDialog(CommonPopupDialog::Parameter{
          .body = getString(CommonConstant::isAndroid() ? "GooglePlayで最新のバージョンにアップデートしてください。"
                                                        : "AppStoreで最新のバージョンにアップデートしてください。"),
          .title = getString("アプリをアップデートしてください"),
      }) {}

void BadVersionAlertDialog::initialize() {
    _lockedBars.emplace();
    CommonPopupDialog::initialize();
}

void BadVersionAlertDialog::createContents() {
    CommonPopupDialog::createContents();
    _bodyTextField->setY(73);
    const auto banner = addPopupContent(stage::make<ButtonWrapper>(
        ButtonStates{.upState = commonTexture(CommonConstant::isAndroid() ? "bannerGoogleplay" : "bannerAppstore")}));
    banner->setName("storeBanner");
    // A scale of 1 keeps the banner at full size while it is pressed.
    banner->setScaleWhenDown(1);
    // Centred on a width of 656: a banner 400 wide would start at 128.
    banner->setPosition((656 - banner->width()) / 2, 297);
    banner->on<stage::Triggered>([] {
        stage::System::openLink(CommonConstant::storeURL());
        PageController::addPage("TitlePage", false);
    });
}

void BadVersionAlertDialog::dispose() {
    _lockedBars.reset();
    CommonPopupDialog::dispose();
}
