/*
 * Builds a title board with a back button and a plate for when that button is hidden. The
 * constructor makes all parts first and then sets their visibility through the same method that
 * later changes use.
 */
#include "client/ui/common/TitleBar.h"

#include "client/ui/common/Header.h"
#include "client/ui/common/panels.h"

TitleBar::TitleBar(const std::string& title, bool backButtonEnabled) {
    setTouchable(true);
    addChild(commonImage("subtitleCommon_board"))->setPosition(22, 30);
    disabledPlate_ = addChild(commonImage("subtitleCommon_disable_button"));
    disabledPlate_->setPosition(7, -8);
    backButton_ = addChild(
        stage::make<ButtonWrapper>(ButtonStates{.upState = commonTexture("subtitleCommon_backButton_usual"),
                                                .downState = commonTexture("subtitleCommon_backButton_over")}));
    backButton_->setPosition(8, 1);
    backButton_->triggeredSE = ButtonWrapper::SE_CANCEL;
    title_ = addChild(TextFieldUtil::create(title, {.place = stage::Rect{135, 36, 272, 40},
                                                    .vAlign = stage::VAlign::Center,
                                                    .size = TextFieldUtil::TEXT_SIZE_M,
                                                    .color = Color::BROWN,
                                                    .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    setBackButtonEnabled(backButtonEnabled);
}

void TitleBar::setBackButtonEnabled(bool value) {
    backButton_->setVisible(value);
    // The plate shows only without the button and under a visible header. The header is asked only
    // when the button is disabled, and only at this call, so a later change of the header does not
    // move the plate.
    disabledPlate_->setVisible(!value && Header::instance().visible());
}
