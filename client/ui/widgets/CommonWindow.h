// A window that stands inside a page: a title, a text and a row of buttons. After a tap it takes no further touches
// until its owner makes it touchable again.
#pragma once

#include "client/ui/widgets/wrappers.h"

#include <optional>

class CommonButtonM;
class HTMLTextField;

class CommonWindow : public SpriteWrapper {
public:
    // Without a title there is no line under it either.
    CommonWindow(const std::optional<std::string>& title, const std::string& body,
                 const std::vector<std::string>& buttonLabels, std::function<void(int index)> triggeredButtonCallback);

    [[nodiscard]] const std::string& title() const { return _titleTextField->text(); }
    void setTitle(const std::string& text); // the line goes with an empty one
    [[nodiscard]] const std::string& body() const;
    void setBody(const std::string& text);

protected:
    virtual void triggeredButtonHandler(int index); // one that does not call this leaves the window touchable

    std::shared_ptr<ImageWrapper> _titleDivider;
    std::shared_ptr<TextFieldWrapper> _titleTextField;
    std::shared_ptr<HTMLTextField> _bodyTextField;
    std::vector<std::shared_ptr<CommonButtonM>> _buttons;

private:
    std::function<void(int)> _triggeredButtonCallback;
};
