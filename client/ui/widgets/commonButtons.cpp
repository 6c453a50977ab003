/*
 * Puts together the ready-made buttons: the constructors choose pictures, label box, font and
 * decoration, and leave pressing and events to the base classes. Picture names become textures
 * through commonTexture, either whole in states or cut in three by smallFace. What the base takes
 * no argument for, such as a sound, a leading or a pivot, is set in the constructor's body, once
 * the base is built. CommonBasedButtonS is no button itself but a sprite that holds a plate and a
 * CommonButtonS.
 */
#include "client/ui/widgets/commonButtons.h"

#include "client/ui/widgets/panels.h"
#include "stage/loop/TouchOffer.h"

namespace {

constexpr stage::Rect LABEL_M{8, 10, 152, 44};
constexpr std::uint32_t SHADED = 0x999999;

// Without a name for the disabled look that state is null, and no texture is looked up for it.
ButtonStates states(std::string_view up, std::string_view down, std::string_view disable = {}) {
    return {.upState = commonTexture(up),
            .downState = commonTexture(down),
            .disableState = disable.empty() ? nullptr : commonTexture(disable)};
}

ButtonStates menuPanel() {
    return states("menuCommon_panelA_usual", "menuCommon_panelA_over");
}

// The first 32 and the next 16 of the picture's width are given; the right end is the rest. Only
// the 16 in the middle stretch.
Scale3Texture smallFace(std::string_view name) {
    return {commonTexture(name), 32, 16};
}

} // namespace

// Both variants share the pressed picture, which also serves as the disabled one; only the picture
// at rest tells them apart.
CommonButtonM::CommonButtonM(const std::string& label, bool useNegativeTexture)
    : TextFieldMountedButton(states(useNegativeTexture ? "popupCommon_button_reject" : "popupCommon_button_usual",
                                    "popupCommon_button_over", "popupCommon_button_over"),
                             {.label = label, .bounds = LABEL_M}) {
    if (useNegativeTexture) {
        triggeredSE = SE_CANCEL;
    } else {
        stage::refuseHaste(*this);
    }
}

CommonCustomizableButtonM::CommonCustomizableButtonM(const std::string& label, double fontSize)
    : TextFieldMountedButton(states("popupCommon_button_usual", "popupCommon_button_over"),
                             {.label = label, .bounds = LABEL_M, .fontSize = fontSize}) {}

void CommonCustomizableButtonM::setEnabled(bool value) {
    // The tint goes on the background alone, so the label keeps its colour. Enabling returns to
    // color(), not to a fixed white.
    background()->setColor(value ? static_cast<std::uint32_t>(color()) : SHADED);
    background()->setGrey(!value);
    // The lines above change only the look; the base has to be told as well.
    TextFieldMountedButton::setEnabled(value);
}

CommonMenuPanelButton::CommonMenuPanelButton(const std::string& label)
    : TextFieldMountedButton(menuPanel(), {.label = label,
                                           .bounds = {2, 19, 452, 56},
                                           .fontSize = TextFieldUtil::TEXT_SIZE_L,
                                           .fontColor = Color::BROWN,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}) {}

CommonMenuPanelDoubleRowButton::CommonMenuPanelDoubleRowButton(const std::string& label, double leadingNum)
    : TextFieldMountedButton(menuPanel(), {.label = label,
                                           .bounds = {2, 0, 452, 96},
                                           .fontSize = TextFieldUtil::TEXT_SIZE_M,
                                           .fontColor = Color::BROWN,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}) {
    // The base constructor has made the text field by now, so its leading can be set.
    changeLeading(leadingNum);
}

CommonArrowButton::CommonArrowButton() : ButtonWrapper(states("pageIndex_arrow_usual", "pageIndex_arrow_over")) {
    // The base has already taken the picture, so there is a size to halve.
    centerPivot(*this);
}

CommonButtonS::CommonButtonS(const std::string& label, int stretchWidth)
    : TextFieldMountedScale3Button({.upState = smallFace("commonButtonS_3pts_usual"),
                                    .downState = smallFace("commonButtonS_3pts_over"),
                                    .disableState = smallFace("commonButtonS_3pts_disable")},
                                   stretchWidth, 50,
                                   {.label = label,
                                    .bounds = {0, 2, static_cast<double>(stretchWidth), 40},
                                    .fontSize = TextFieldUtil::TEXT_SIZE_M,
                                    .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN}) {}

CommonBasedButtonS::CommonBasedButtonS(const std::string& label, int stretchWidth) {
    setTouchable(true);
    // For a stretchWidth of 200 the plate is 288 wide and the button covers 44 to 244. In height,
    // 11 + 50 + 11 gives the plate's 72.
    addChild(stage::make<CommonButtonSBasePanel>(stretchWidth + 2 * BUTTON_OFFSET_X));
    addChild(stage::make<CommonButtonS>(label, stretchWidth))->setPosition(BUTTON_OFFSET_X, BUTTON_OFFSET_Y);
}
