// The buttons of the game, made from their label alone.
#pragma once

#include "client/ui/widgets/slicedButtons.h"

// In dialogs and windows. The negative one, for no, cancel and back, looks and sounds so. Any other may pay, remove or
// send something for good, so it refuses haste (TouchOffer.h).
class CommonButtonM final : public TextFieldMountedButton {
public:
    static constexpr bool NEGATIVE = true;
    explicit CommonButtonM(const std::string& label, bool useNegativeTexture = false);
};

// The same, grey while it is disabled; its label stays white.
class CommonCustomizableButtonM : public TextFieldMountedButton {
public:
    explicit CommonCustomizableButtonM(const std::string& label, double fontSize = TextFieldUtil::TEXT_SIZE_ML);
    void setEnabled(bool value) override;
};

// The large entries of menu pages
class CommonMenuPanelButton final : public TextFieldMountedButton {
public:
    explicit CommonMenuPanelButton(const std::string& label);
};

// For a label of two lines
class CommonMenuPanelDoubleRowButton final : public TextFieldMountedButton {
public:
    explicit CommonMenuPanelDoubleRowButton(const std::string& label, double leadingNum = 0);
    void changeLeading(double value) { _labelTextField->setLeading(value); } // negative: the lines come closer
};

// Points left; mirror it for the right. Its place is its centre.
class CommonArrowButton final : public ButtonWrapper {
public:
    CommonArrowButton();
};

// Small, with a width of the caller's choice.
class CommonButtonS final : public TextFieldMountedScale3Button {
public:
    CommonButtonS(const std::string& label, int stretchWidth);
};

// The same on a plate that reaches beyond it by its offset on each side. The button's tap arrives here.
class CommonBasedButtonS final : public SpriteWrapper {
public:
    static constexpr int BUTTON_OFFSET_X = 44;
    static constexpr int BUTTON_OFFSET_Y = 11;
    CommonBasedButtonS(const std::string& label, int stretchWidth);
};
