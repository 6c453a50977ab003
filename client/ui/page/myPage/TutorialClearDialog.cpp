/*
 * Builds a panel with a heading, one scrollable message and an OK button. A single handler does
 * the closing: it is stored as the answer to the device's back key, and the button calls the same
 * one, so both ways out behave alike. The HiddenBars object made in initialize lives until
 * dispose.
 */
#include "client/ui/page/myPage/TutorialClearDialog.h"

#include "client/base/ApplicationController.h"
#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr const char* WORDS =
    "『ヴェルモラ』の世界へようこそ。チュートリアル突破を記念して、・オーブ5個・ゴルド30000をお送りします。"
    "ホーム左下の、ミッションノートからお受け取り下さい。";

} // namespace

void TutorialClearDialog::initialize() {
    _hiddenBars.emplace();
    ApplicationController::setDeviceBackKeyEnabled(true); // off since the tutorial began
    _onTriggeredDeviceBackKey = [this] {
        // The first press turns touch off and a later one ends here, so the dialog is closed and
        // completeFunction called once, even when button and back key come together.
        if (!touchable()) return;
        setTouchable(false);
        DialogController::closeDialog();
        // Called after closeDialog, so that a dialog it opens is not the one being closed. An
        // empty function is skipped.
        if (_parameter->completeFunction) _parameter->completeFunction();
    };
    PopupDialogBase::initialize();
}

void TutorialClearDialog::createContents() {
    addPopupContent(stage::make<CommonBasePanelB>(860, 435));
    addPopupContent(TextFieldUtil::create(getString("チュートリアルを突破しました！"),
                                          {.place = stage::Rect{100, 8, 660, 42},
                                           .hAlign = stage::HAlign::Center,
                                           .vAlign = stage::VAlign::Center, // clear of the frame
                                           .size = TextFieldUtil::TEXT_SIZE_ML,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}));
    addPopupContent(stage::make<CommonTextSpaceLScale9BasePanel>(825, 292))->setPosition(14, 57);
    const auto list = addPopupContent(create<VerticalScrollView>(826, 292));
    list->setPosition(17, 57);
    const auto text = TextFieldUtil::createWithHTMLText(
        getString(WORDS), {.hAlign = stage::HAlign::Center,
                           .autoSize = stage::AutoSize::Vertical,
                           .width = 810,
                           .height = 284,
                           .size = TextFieldUtil::TEXT_SIZE_MS,
                           .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK});
    // Its height follows the words, so a text that outgrows the list's 292 can be scrolled.
    text->setPosition(10, 50);
    list->addContent(text);
    const auto button = addPopupContent(stage::make<CommonButtonM>(getString("OK")));
    button->setPosition(346, 357);
    button->on<stage::Triggered>([this] { _onTriggeredDeviceBackKey(); });
    PopupDialogBase::createContents();
}

void TutorialClearDialog::dispose() {
    PopupDialogBase::dispose();
    _hiddenBars.reset();
}
