// The buttons with pictures. A tap is a touch that begins on the enabled button and lifts, wherever it then is, in less
// than half a second and after less than 30 points of movement. It sounds, then sends stage::Triggered.
//
//     TextFieldMountedButton({.upState = up, .downState = down}, {.label = "OK", .bounds = {8, 10, 152, 44}})
#pragma once

#include "client/ui/widgets/Press.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "stage/display/Button.h"

// The finger has rested on the button for half a second. Lifting it triggers nothing then.
struct LongTouched : stage::Event {
    static constexpr bool bubbles = true;
};

// For controls that act as soon as the finger comes down, not when it lifts.
void onPress(stage::DisplayObject& control, std::function<void()> pressed);

struct ButtonStates {
    stage::TexturePtr upState, downState;
    stage::TexturePtr disableState = nullptr;  // laid over the face, under labels; none: no other look
    stage::TexturePtr selectedState = nullptr; // for toggles
    bool useSelectedAnimationFlag = false;     // swells before its first tap is told
};

class ButtonWrapper : public stage::Button {
public:
    static constexpr const char* SE_DECIDE = "commonSE_1";
    static constexpr const char* SE_CANCEL = "commonSE_2";

    explicit ButtonWrapper(ButtonStates states);
    ~ButtonWrapper() override;

    std::string triggeredSE = SE_DECIDE;

    [[nodiscard]] int color() const { return _color; }
    virtual void setColor(int value); // also of sprites and images on it; not of labels
    // The picture at rest from now on. A selected toggle shows it when it is deselected.
    [[nodiscard]] const stage::TexturePtr& originalUpState() const { return _states.upState; }
    virtual void setOriginalUpState(stage::TexturePtr texture);
    void setEnabled(bool value) override; // a disabled button lets touches through

protected:
    virtual void touchHandler(stage::TouchEvent& event);
    virtual void enterFrameOnMouseDownHandler(stage::FrameEvent& event);
    virtual void resetTouchState();

    ButtonStates _states;

private:
    void spentTap() override;
    void triggeredHandler(stage::Triggered& event);
    void enterFrameOnZoomHandler(stage::FrameEvent& event);

    std::shared_ptr<ImageWrapper> _disableStateImage;
    Press _press;
    std::unique_ptr<PressZoom> _zoom; // while it swells
    int _color = Color::WHITE;
};

// With a picture on its face.
class TextureMountedButton : public ButtonWrapper {
public:
    TextureMountedButton(ButtonStates states, stage::TexturePtr mountTexture, double offsetX = 0, double offsetY = 0);
};

struct ButtonLabel {
    std::string label;
    stage::Rect bounds; // on the button; the text is centred in it
    double fontSize = TextFieldUtil::TEXT_SIZE_ML;
    int fontColor = Color::WHITE;
    std::optional<stage::TextShadow> decoration = std::nullopt; // none: brown, and black on stretched buttons

    [[nodiscard]] std::shared_ptr<TextFieldWrapper> make(const stage::TextShadow& usualDecoration) const;
};

class TextFieldMountedButton : public ButtonWrapper {
public:
    TextFieldMountedButton(ButtonStates states, const ButtonLabel& label);

    [[nodiscard]] const std::string& label() const { return _labelTextField->text(); }
    void setLabel(const std::string& text) { _labelTextField->setText(text); }

protected:
    std::shared_ptr<TextFieldWrapper> _labelTextField;
};

// A button with a second picture while it is selected. A tap does not select it; its owner does.
template <class Button> class Toggle : public Button {
public:
    using Button::Button;

    [[nodiscard]] bool isSelected() const { return _isSelected; }
    void setSelected(bool value) {
        _isSelected = value;
        this->setUpTexture(value ? this->_states.selectedState : this->_states.upState);
    }

private:
    bool _isSelected = false;
};
using ToggleButton = Toggle<ButtonWrapper>;
using ToggleTextureMountedButton = Toggle<TextureMountedButton>;
using ToggleTextFieldMountedButton = Toggle<TextFieldMountedButton>;
