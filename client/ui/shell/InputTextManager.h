// Everything that players type. Pages place areas that show a text; a tap on one lends it the one field of the system,
// which then stands in a strip across the top of the screen, over a dim that takes all touches.
//
//     addChild(InputTextManager::instance().createTextArea("", {.width = 408, .height = 38, .restrict = "0-9"}));
#pragma once

#include "client/base/Run.h"
#include "client/ui/widgets/TextFieldUtil.h"

namespace stage {
class TextInput;
}

struct InputTextFormat {
    double width = 1, height = 1;
    int maxChars = -1;                                  // that can be typed; none when negative
    std::optional<std::string> restrict = std::nullopt; // the characters that can be typed: "a-zA-Z0-9"
    int color = Color::BLACK;
    stage::HAlign hAlign = stage::HAlign::Center;
    double size = TextFieldUtil::TEXT_SIZE_ML;
    double leading = 0;
    stage::VAlign vAlign = stage::VAlign::Top;
    int displayMaxChars = -1; // longer texts are shown cut, with "..."
    bool isMasked = false;    // a password: bullets stand for its characters
};

class InputTextDisplayArea : public SpriteWrapper {
public:
    InputTextDisplayArea(std::string text, InputTextFormat format);

    [[nodiscard]] const std::string& text() const { return _currentText; } // all of it
    void setText(std::string_view value);                                  // takes out what looks like a tag
    [[nodiscard]] const InputTextFormat& format() const { return _format; }

private:
    [[nodiscard]] std::string shownText() const;

    InputTextFormat _format;
    std::string _currentText;
    std::shared_ptr<TextFieldWrapper> _textField;
};

class InputTextManager final : public Singleton<InputTextManager> {
public:
    [[nodiscard]] std::shared_ptr<InputTextDisplayArea> createTextArea(const std::string& text = "",
                                                                       const InputTextFormat& format = {}) const;
    void setTextArea(InputTextDisplayArea& textInputArea);

    // From the tap until a moment after the strip has gone. The back key means nothing to the game then.
    [[nodiscard]] static bool isTyping();

private:
    friend Singleton;
    InputTextManager();
    void show();
    void hide();
    [[nodiscard]] bool isCovered() const;
    [[nodiscard]] std::shared_ptr<InputTextDisplayArea> currentTextArea() const; // none once it has been disposed

    std::shared_ptr<stage::TextInput> _textInput;
    std::weak_ptr<InputTextDisplayArea> _currentTextArea;
    bool _isAsked = false;                 // for the keyboard, which is not there yet
    std::shared_ptr<SpriteWrapper> _cover; // the dim, and on it the strip
};
