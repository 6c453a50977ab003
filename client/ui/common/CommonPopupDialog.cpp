/*
 * Lays out the board, title, body and a row of buttons from the parameter, and reports a tap by
 * the button's index.
 */
#include "client/ui/common/CommonPopupDialog.h"

#include "stage/display/Button.h"

void CommonPopupDialog::createContents() {
    addPopupContent(stage::make<QuadWrapper>(656, 376, 0xE8DCC0));
    addPopupContent(stage::make<TextFieldWrapper>(592, 60, _parameter->title, "mincho", 28))->setPosition(32, 24);
    addPopupContent(stage::make<TextFieldWrapper>(592, 180, _parameter->body, "mincho", 24))->setPosition(32, 92);
    for (std::size_t i = 0; i < _parameter->buttonLabels.size(); ++i) {
        const auto button = addPopupContent(stage::make<stage::Button>(stage::Texture::transparent(190, 72)));
        button->addChild(stage::make<QuadWrapper>(190, 72, 0x6B4A2B))->setTouchable(true);
        button->addChild(stage::make<TextFieldWrapper>(190, 72, _parameter->buttonLabels[i], "mincho", 26, 0xFFFFFFu));
        // Three buttons fit: the third spans 432 to 622 on a board 656 wide.
        button->setPosition(32 + 200 * static_cast<double>(i), 284);
        button->on<stage::Triggered>([this, i] {
            // Touches go off before the callback, so a second tap cannot give another answer.
            setTouchable(false);
            if (_parameter->callback) _parameter->callback(static_cast<int>(i));
        });
    }
    PopupDialogBase::createContents();
}
