/*
 * Shows a message without buttons, in which a store banner for the platform is the only control
 * added. The bars' lock is held from initialize() to dispose(), and a tap on the banner opens the
 * store and the title page.
 */
#include "client/ui/shell/BadVersionAlertDialog.h"

#include "client/base/CommonConstant.h"
#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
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
    // The base class creates this field and puts it at 80 when there is a title, so its
    // createContents has to run first.
    _bodyTextField->setY(73);
    const auto banner = addPopupContent(stage::make<ButtonWrapper>(
        ButtonStates{.upState = commonTexture(CommonConstant::isAndroid() ? "bannerGoogleplay" : "bannerAppstore")}));
    banner->setName("storeBanner");
    banner->setScaleWhenDown(1);
    // Centred on the board, which is 656 wide: a banner of 256 would start at 200.
    banner->setPosition((656 - banner->width()) / 2, 297);
    banner->on<stage::Triggered>([] {
        stage::System::openLink(CommonConstant::storeURL());
        PageController::openAlone("TitlePage");
    });
}

void BadVersionAlertDialog::dispose() {
    _lockedBars.reset();
    CommonPopupDialog::dispose();
}
