/*
 * Shows the maintenance notice, whose title and body come in with the page's parameter, and offers
 * the way back to the title. The button and the device's back key share one handler. The guide
 * appears only if her file is already on the device, so the page does not depend on a download.
 */
#include "client/ui/page/maintenance/MaintenancePage.h"

#include "client/filesystem/LocalFileController.h"
#include "client/language/getString.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

void MaintenancePage::loadAssets() {
    // Done in the loading phase, before the contents are made.
    MainGpuSprite::instance()->setHeaderAndFooter(true);
    PageBase::loadAssets();
}

void MaintenancePage::createContents() {
    addAnimated(pageDimming());
    // The guide would have to be downloaded, and the contents server may be closed too.
    if (!LocalFileController::getContentURL("scenario/character_00001.skel").empty()) NavigatorUnit::enter(*this);
    createBoard();
    // Set after the board is built, which works because the button looks the handler up when it is
    // tapped, not when it is made.
    _onTriggeredDeviceBackKey = [] { PageController::openAlone("TitlePage"); };
    PageBase::createContents();
}

void MaintenancePage::createBoard() {
    const auto board = stage::make<SpriteWrapper>();
    board->setTouchable(true);
    board->addChild(stage::make<CommonBasePanelB>(472, 408));
    // Added before the title, so that the title is drawn over the line.
    board->addChild(commonImage("dividerHorizontal"))->setPosition(16, 24);
    // Title and body are read as HTML text, so markup in them takes effect.
    board->addChild(TextFieldUtil::createWithHTMLText(_parameter->title,
                                                      {.place = stage::Rect{36, 17, 400, 44},
                                                       .hAlign = stage::HAlign::Center,
                                                       .vAlign = stage::VAlign::Center,
                                                       .size = TextFieldUtil::TEXT_SIZE_ML,
                                                       .color = Color::BROWN,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));

    constexpr double HEIGHT = 212;
    const auto body = board->addChild(create<VerticalScrollView>(416, HEIGHT)); // the server may have much to say
    body->setPosition(28, 76);
    // The width is fixed at 400, within the 416 of the scroll view, and the height grows with the
    // text. That makes height() below the real height of the words.
    const auto words = body->addContent(
        TextFieldUtil::createWithHTMLText(_parameter->body, {.hAlign = stage::HAlign::Center,
                                                             .autoSize = stage::AutoSize::Vertical,
                                                             .width = 400,
                                                             .size = TextFieldUtil::TEXT_SIZE_M,
                                                             .color = Color::LIGHT_BROWN,
                                                             .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    // Words 180 high fit into the 212 and lose the bar; words 300 high keep it and scroll.
    if (words->height() <= HEIGHT) body->removeDisplayAnimations(); // all of it is seen: no scroll bar

    const auto button = board->addChild(stage::make<CommonButtonM>(getString("タイトルへ")));
    button->setPosition(152, 304);
    // Calls through the member, so that a change to the back key's handler also changes the
    // button.
    button->on<stage::Triggered>([this] { _onTriggeredDeviceBackKey(); });
    put(board, {480, 122}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
}
