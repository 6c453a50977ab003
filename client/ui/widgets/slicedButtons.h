// Buttons of any size. They take taps as the buttons with pictures do, but know a long touch only on their icons.
//
//     Scale9ButtonBase({.upState = {up, centre}, .downState = {over, centre}}, 816, 128)
#pragma once

#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/sliced.h"

class SlicedButton : public SpriteWrapper {
public:
    std::string triggeredSE = ButtonWrapper::SE_DECIDE;

    [[nodiscard]] bool enabled() const { return _enabled; }
    virtual void setEnabled(bool value); // a disabled button lets touches through
    // Adds a child that sends LongTouched when the finger rests on it. A tap on it is the button's: one sound, one
    // stage::Triggered.
    template <class Icon> std::shared_ptr<Icon> addIcon(std::shared_ptr<Icon> icon) {
        _icons.push_back(icon);
        return addChild(std::move(icon));
    }

protected:
    struct Faces { // of one size; the last may be missing
        std::shared_ptr<SlicedImage> up, down, disable;
    };
    SlicedButton(Faces faces, bool useSelectedAnimationFlag);

    void touchHandler(stage::TouchEvent& event) override;
    virtual void enterFrameOnMouseDownHandler(stage::FrameEvent& event);
    virtual void resetContents();

private:
    void spentTouchHandler(stage::SpentTouch& event);
    void triggeredHandler(stage::Triggered& event);
    void enterFrameOnZoomHandler(stage::FrameEvent& event);
    void show(bool down);
    [[nodiscard]] std::shared_ptr<stage::DisplayObject> iconUnder(const stage::Touch& touch) const;

    Faces _faces;
    std::vector<std::weak_ptr<stage::DisplayObject>> _icons;
    std::weak_ptr<stage::DisplayObject> _pressedIcon;
    Press _press;
    std::unique_ptr<PressZoom> _zoom;
    bool _enabled = true, _isDown = false;
};

template <class Image> struct SlicedStates {
    typename Image::Texture upState, downState;
    std::optional<typename Image::Texture> disableState = std::nullopt; // none: no other look
    bool useSelectedAnimationFlag = false;                              // swells before its first tap is told
};

template <class Image> class SlicedButtonOf : public SlicedButton {
public:
    SlicedButtonOf(const SlicedStates<Image>& states, int stretchWidth, int stretchHeight)
        : SlicedButton(
              {stage::make<Image>(states.upState, stretchWidth, stretchHeight),
               stage::make<Image>(states.downState, stretchWidth, stretchHeight),
               states.disableState ? stage::make<Image>(*states.disableState, stretchWidth, stretchHeight) : nullptr},
              states.useSelectedAnimationFlag) {}
};
using Scale9ButtonBase = SlicedButtonOf<Scale9Image>;
using Scale3ButtonBase = SlicedButtonOf<Scale3Image>;

class TextFieldMountedScale3Button : public Scale3ButtonBase {
public:
    TextFieldMountedScale3Button(const SlicedStates<Scale3Image>& states, int stretchWidth, int stretchHeight,
                                 const ButtonLabel& label)
        : Scale3ButtonBase(states, stretchWidth, stretchHeight),
          _labelTextField(addChild(label.make(TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK))) {}

    [[nodiscard]] const std::string& label() const { return _labelTextField->text(); }
    void setLabel(const std::string& text) { _labelTextField->setText(text); }

protected:
    std::shared_ptr<TextFieldWrapper> _labelTextField;
};
