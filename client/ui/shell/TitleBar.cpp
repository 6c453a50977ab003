/*
 * Builds the strip with the title and the back button, and shows either the button or, under a
 * visible header, a plate in its place. It attaches no action to the button; whoever owns the bar
 * listens for the touch.
 */
#include "client/ui/shell/TitleBar.h"

#include "client/ui/shell/Header.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr double TITLE_WIDTH = 244; // as far as the slanted end of the board

} // namespace

TitleBar::TitleBar(const std::string& title, bool backButtonEnabled) {
    setTouchable(true);
    addChild(commonImage("subtitleCommon_board"))->setPosition(22, 30);
    _disabledPlate = addChild(commonImage("subtitleCommon_disable_button"));
    _disabledPlate->setPosition(7, -8);
    _backButton = addChild(
        stage::make<ButtonWrapper>(ButtonStates{.upState = commonTexture("subtitleCommon_backButton_usual"),
                                                .downState = commonTexture("subtitleCommon_backButton_over")}));
    _backButton->setPosition(8, 1);
    _backButton->triggeredSE = ButtonWrapper::SE_CANCEL;
    _title = addChild(TextFieldUtil::create(title, {.place = stage::Rect{135, 36, TITLE_WIDTH, 40},
                                                    .vAlign = stage::VAlign::Center,
                                                    .autoSize = stage::AutoSize::Squeeze,
                                                    .size = TextFieldUtil::TEXT_SIZE_M,
                                                    .color = Color::BROWN,
                                                    .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    // Comes last, as it needs both the button and the plate.
    setBackButtonEnabled(backButtonEnabled);
}

void TitleBar::setBackButtonEnabled(bool value) {
    _backButton->setVisible(value);
    // The header is asked only here, so when it appears or goes later, the plate follows at the
    // next call.
    _disabledPlate->setVisible(!value && Header::instance().visible());
}
