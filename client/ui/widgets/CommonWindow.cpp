/*
 * Builds a window from the base panel upwards and reports a tap on a button by its index, counted
 * from 0 in the order of the labels. A tap goes through the virtual triggeredButtonHandler, which
 * locks the window and then calls the owner. Title and body stay changeable through the fields
 * kept here.
 */
#include "client/ui/widgets/CommonWindow.h"

#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

CommonWindow::CommonWindow(const std::optional<std::string>& title, const std::string& body,
                           const std::vector<std::string>& buttonLabels,
                           std::function<void(int index)> triggeredButtonCallback)
    : _triggeredButtonCallback(std::move(triggeredButtonCallback)) {
    setTouchable(true);
    addChild(stage::make<CommonBasePanelB>(472, 408))->setPosition(-8, -8);
    _titleDivider = addChild(commonImage("dividerHorizontal"));
    _titleDivider->setPosition(8, 16);
    // Here it counts whether a title was given, even an empty one; setTitle goes by the text
    // instead.
    _titleDivider->setVisible(title.has_value());
    _titleTextField =
        addChild(TextFieldUtil::create(title.value_or(""), {.place = stage::Rect{28, 9, 400, 44},
                                                            .hAlign = stage::HAlign::Center,
                                                            .vAlign = stage::VAlign::Center,
                                                            .size = TextFieldUtil::TEXT_SIZE_ML,
                                                            .color = Color::BROWN,
                                                            .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    // The body is read as markup, here and in setBody, so plain text with characters such as & has
    // to go through HTMLTextField::escape first.
    _bodyTextField =
        addChild(TextFieldUtil::createWithHTMLText(body, {.place = stage::Rect{16, 76, 424, 204},
                                                          .hAlign = stage::HAlign::Center,
                                                          .size = TextFieldUtil::TEXT_SIZE_M,
                                                          .color = Color::LIGHT_BROWN,
                                                          .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    for (std::size_t i = 0; i < buttonLabels.size(); ++i) {
        const int index = static_cast<int>(i);
        const auto& button = _buttons.emplace_back(addChild(stage::make<CommonButtonM>(buttonLabels[i])));
        // Two buttons stand at 44 and 244, and a single one halfway between, at 144. A third would
        // begin at 444, only 20 before the panel ends at 464, so the row has room for two.
        button->setPosition(buttonLabels.size() == 1 ? 144 : 44 + 200 * index, 296);
        button->on<stage::Triggered>([this, index] { triggeredButtonHandler(index); });
    }
}

void CommonWindow::triggeredButtonHandler(int index) {
    // Locked before the callback, so that an owner who makes the window touchable again from
    // inside it has the last word.
    setTouchable(false);
    _triggeredButtonCallback(index);
}

void CommonWindow::setTitle(const std::string& text) {
    _titleTextField->setText(text);
    _titleDivider->setVisible(!text.empty());
}

const std::string& CommonWindow::body() const {
    return _bodyTextField->text();
}

void CommonWindow::setBody(const std::string& text) {
    _bodyTextField->setText(text);
}
