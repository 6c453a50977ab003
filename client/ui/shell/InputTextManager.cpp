/*
 * Lets the player type into areas that themselves only show text. A tap hands the area to the
 * manager, which loads the stage's text input with its text and rules and activates it. The
 * input's events do the rest: activation builds the cover and the strip under the input, each
 * change is copied into the area, and deactivation clears them away. Typing therefore runs from
 * `setTextArea` through `show` to `hide`.
 */
#include "client/ui/shell/InputTextManager.h"

#include "client/base/ViewPort.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/MainSprite.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/SimpleTimer.h"
#include "client/utils/TextUtil.h"
#include "stage/Stage.h"
#include "stage/base/text16.h"
#include "stage/text/TextInput.h"

namespace {

constexpr double CLOSING = 600; // milliseconds in which taps still belong to the keyboard
constexpr double METAL_HEIGHT = 88, BOARD_MARGIN = 5, BOARD_HEIGHT = 83;
constexpr double INPUT_MARGIN = 20, INPUT_Y = 13, INPUT_HEIGHT = 63, INPUT_SIZE = 40;

// Behind the ">" that closes the tag at `at`; a ">" between quotes does not. The place itself when it is no tag.
std::size_t behindTag(std::string_view text, std::size_t at) {
    std::size_t end = at;
    while ((end = text.find_first_of("'\">", end + 1)) != text.npos) {
        if (text[end] == '>') return end + 1;
        // Looks for the same kind of quote again. When it is missing, the text counts as no tag.
        end = text.find(text[end], end + 1);
        if (end == text.npos) break;
    }
    return at;
}

std::string withoutTags(std::string_view text) {
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        // A "<" that nothing closes is kept as a plain character: "1 < 2" stays whole, while "1 <
        // 2 > 3" loses everything from the "<" to the ">".
        const std::size_t behind = text[at] == '<' ? behindTag(text, at) : at;
        if (behind == at)
            result += text[at++];
        else
            at = behind;
    }
    return result;
}

// An area with room for one line makes a long text narrower. A second line would stand outside its frame.
stage::AutoSize overflowOf(const InputTextFormat& format) {
    // At size 20, a height of 39 is squeezed and one of 40 is not.
    return format.height < 2 * format.size ? stage::AutoSize::Squeeze : stage::AutoSize::None;
}

} // namespace

// `shownText` reads the format and the text, so both have to be initialized before the field.
InputTextDisplayArea::InputTextDisplayArea(std::string text, InputTextFormat format)
    : _format(std::move(format)), _currentText(std::move(text)),
      _textField(addChild(TextFieldUtil::create(shownText(), {.place = stage::Rect{0, 0, _format.width, _format.height},
                                                              .hAlign = _format.hAlign,
                                                              .vAlign = _format.vAlign,
                                                              .autoSize = overflowOf(_format),
                                                              .size = _format.size,
                                                              .color = _format.color,
                                                              .leading = _format.leading}))) {
    setTouchable(true);
    _textField->setTouchable(true);
    onPress(*_textField, [this] { InputTextManager::instance().setTextArea(*this); });
}

void InputTextDisplayArea::setText(std::string_view value) {
    // The whole text is kept, without tags; masking and shortening touch only what the field
    // shows.
    _currentText = withoutTags(value);
    _textField->setText(shownText());
}

std::string InputTextDisplayArea::shownText() const {
    std::string shown = _currentText;
    if (_format.isMasked) {
        shown.clear();
        for (std::size_t i = 0; i < stage::length16(_currentText); ++i) shown += "●";
    }
    return _format.displayMaxChars > 0 ? TextUtil::getLimitedLengthText(shown, _format.displayMaxChars) : shown;
}

InputTextManager::InputTextManager() : _textInput(stage::Stage::instance().textInput()) {
    _textInput->setFont(TextFieldUtil::EMBED_FONT_NAME, INPUT_SIZE, Color::BLACK);
    _textInput->on<stage::TextInput::Activated>([this] { show(); });
    _textInput->on<stage::TextInput::Changed>([this] {
        if (const auto area = currentTextArea()) area->setText(_textInput->text());
    });
    _textInput->on<stage::TextInput::Deactivated>([this] { hide(); });
    _textInput->on<stage::FrameEvent>([this] {
        // A page may have been closed with the area on it, or have cleared the layer of the dim.
        if (!currentTextArea() || (_cover && !isCovered())) _textInput->deactivate();
    });
}

std::shared_ptr<InputTextDisplayArea> InputTextManager::createTextArea(const std::string& text,
                                                                       const InputTextFormat& format) const {
    return stage::make<InputTextDisplayArea>(text, format);
}

void InputTextManager::setTextArea(InputTextDisplayArea& textInputArea) {
    // From the tap to `show`, further taps are ignored; otherwise they could swap the area under
    // an input that is just being opened.
    if (_isAsked) return;
    _isAsked = true;
    // Set before the text is loaded: a change event raised by that goes to this area and not to
    // the one before.
    _currentTextArea = std::static_pointer_cast<InputTextDisplayArea>(textInputArea.shared_from_this());
    const InputTextFormat& format = textInputArea.format();
    _textInput->setMaxChars(std::max(0, format.maxChars));
    _textInput->setRestriction(format.restrict);
    _textInput->setMasked(format.isMasked);
    _textInput->setText(textInputArea.text());
    // A cover that has left the stage is forgotten, as the frame listener would take it for a
    // closed page and end the new typing.
    if (!isCovered()) _cover = nullptr;
    _textInput->activate();
}

std::shared_ptr<InputTextDisplayArea> InputTextManager::currentTextArea() const {
    const std::shared_ptr<InputTextDisplayArea> area = _currentTextArea.lock();
    return area && !area->isDisposed() ? area : nullptr;
}

bool InputTextManager::isTyping() {
    // `exists` is asked first, so that the question alone does not create the manager.
    return exists() && (instance()._isAsked || instance().isCovered());
}

bool InputTextManager::isCovered() const {
    return _cover && _cover->isOnStage();
}

void InputTextManager::show() {
    _isAsked = false;
    if (_cover) _cover->removeFromParent(true);
    _cover = stage::make<SpriteWrapper>();
    _cover->setTouchable(true);
    // The quad has to stay the first child: `hide` removes the children from index 1 on and keeps
    // this one.
    _cover->addChild(VantorCommonAssetManager::instance().createQuadImage())->setTouchable(true);
    const double width = ViewPort::instance().width();
    const auto strip = _cover->addChild(stage::make<SpriteWrapper>());
    strip->addChild(stage::make<UnionMetalbase>(width, METAL_HEIGHT));
    strip->addChild(stage::make<CommonInputBasePanel>(width - 2 * BOARD_MARGIN, BOARD_HEIGHT))->setX(BOARD_MARGIN);
    MainGpuSprite::instance()->addChildAtByPriority(_cover, DisplayPriorityKey::HIGH);

    _textInput->setBox(width - 2 * INPUT_MARGIN, INPUT_HEIGHT);
    _textInput->setPosition(INPUT_MARGIN, INPUT_Y);
    _textInput->setVisible(true);
    MainSprite::instance().addChild(_textInput);
}

// The dim stays for a moment, so that a double tap that ends the typing does not reach the page.
void InputTextManager::hide() {
    // Forgotten before the text is cleared, so that a change event from that cannot empty the
    // area.
    _currentTextArea.reset();
    _textInput->setVisible(false);
    _textInput->setText(""); // it may have been a password
    if (!isCovered()) {
        _cover = nullptr;
        return;
    }
    _cover->removeChildren(1);
    const auto close = [this] {
        _cover->removeFromParent(true);
        _cover = nullptr;
    };
    // The timer is tied to the life of this cover, as `show` may put another one into `_cover`
    // before the time is up.
    SimpleTimer(close, CLOSING, _cover->life());
}
