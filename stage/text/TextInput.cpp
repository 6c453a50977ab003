/*
 * Holds one editable line and turns keys, presses and the notices of the input method into changes
 * of it. take() hands a notice to key(), press() or enter(); these move the caret or edit `_text`,
 * and shownChanged() then renews what is derived from it: the drawn line, the places of caret and
 * composition, and the scroll. The caret is a byte offset that must stand at the start of a
 * character or at the end of the text. Events go out through `_later`, not from inside the call
 * that caused them.
 */
#include "stage/text/TextInput.h"

#include "stage/base/Retired.h"
#include "stage/base/numbers.h"
#include "stage/base/text16.h"
#include "stage/loop/Touch.h"
#include "stage/render/Painter.h"
#include "stage/system/System.h"
#include "stage/text/TextField.h"
#include "stage/text/layout.h"

#include <SDL_keycode.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

namespace stage {
namespace {

constexpr double CARET_WIDTH = 2;
constexpr double BLINK_SECONDS = 1.2;
constexpr const char* BULLET = "●";

// Reads the list one entry at a time. In "a-z\-" the first entry is the range from a to z, the
// second a literal hyphen. A hyphen at the very end is literal as well, and a range that runs
// backwards matches nothing.
bool allows(std::string_view list, char32_t letter) {
    for (std::size_t at = 0; at < list.size();) {
        const auto take = [&] {
            const char32_t first = nextCodePoint(list, at);
            return first == '\\' && at < list.size() ? nextCodePoint(list, at) : first;
        };
        const char32_t from = take();
        char32_t to = from;
        if (at + 1 < list.size() && list[at] == '-') {
            ++at;
            to = take();
        }
        if (letter >= from && letter <= to) return true;
    }
    return false;
}

std::size_t before(std::string_view text, std::size_t byte) {
    if (byte == 0) return 0;
    do {
        // Continuation bytes look like 10xxxxxx. From the end of a three-byte "あ" this steps from
        // 3 over 2 and 1 to 0.
        --byte;
    } while (byte > 0 && (text[byte] & 0xC0) == 0x80);
    return byte;
}

std::size_t after(std::string_view text, std::size_t byte) {
    if (byte < text.size()) (void)nextCodePoint(text, byte);
    return byte;
}

} // namespace

TextInput::TextInput(Later later, Window* window)
    : _later(std::move(later)), _window(window), _line(make<TextField>(1, 1, "", "mincho", 40)) {
    setVisible(false);
    // The line takes the size of its text, so its width tells how far it can be scrolled.
    _line->setAutoSize(AutoSize::BothDirections);
    on<FrameEvent>([this](FrameEvent& event) { blink(event.passedTime); });
}

TextInput::~TextInput() = default;

template <class E> void TextInput::tellLater(E event) {
    _later(whileAlive([this, event]() mutable { dispatch(event); }));
}

void TextInput::activate() {
    _active = true;
    _heldKey = 0;
    shownChanged();
    _later(whileAlive([this] {
        dispatch(Activated{});
        shownChanged(); // it may have been shown or moved just now
    }));
}

void TextInput::deactivate() {
    if (!_active) return;
    // The composition is emptied before its text is entered, so it is not shown twice. It passes
    // the same limits as typed text.
    enter(std::exchange(_composing, {}));
    // Must come before shownChanged(), which would otherwise start the text input again.
    _active = false;
    if (_window) _window->stopTextInput();
    shownChanged();
    tellLater(Deactivated{});
}

void TextInput::dispose() {
    if (_active && _window) _window->stopTextInput();
    _active = false;
    _window = nullptr;
    // From here on no event is handed out any more, not even for a typing that was cut short.
    _later = [](const std::function<void()>&) {};
    DisplayObject::dispose();
}

void TextInput::setText(std::string_view value) {
    _text = validUtf8(value);
    _composing.clear();
    _caret = _text.size();
    shownChanged();
}

void TextInput::setMasked(bool value) {
    _masked = value;
    shownChanged();
}

void TextInput::setBox(double width, double height) {
    _width = orZero(width);
    _height = orZero(height);
    extentChanged();
    shownChanged();
}

void TextInput::setFont(std::string font, double size, std::uint32_t color) {
    _line->setFont(std::move(font));
    _line->setSize(size);
    _line->setColor(color);
    shownChanged();
}

bool TextInput::take(const Notice& notice) {
    using Kind = Notice::Kind;
    const bool isKey = notice.kind == Kind::KeyDown || notice.kind == Kind::KeyUp;
    // The key that ended the typing is swallowed even when the field is no longer active.
    // Otherwise its repeats and its release would reach whatever listens next.
    if (isKey && _heldKey != 0 && notice.code == _heldKey) {
        if (notice.kind == Kind::KeyUp) _heldKey = 0;
        return true;
    }
    if (!_active) return false;
    switch (notice.kind) {
    case Kind::Press:
        press(fromGlobal({notice.x, notice.y}));
        return false; // what lies there is touched all the same
    case Kind::Hidden:
    case Kind::FocusLost:
        deactivate();
        return false;
    case Kind::KeyDown:
        if (_composing.empty()) key(notice); // else it belongs to the input method
        return true;
    case Kind::KeyUp:
        return true;
    case Kind::Text:
        _composing.clear();
        enter(notice.text);
        shownChanged();
        return true;
    case Kind::Composing:
        _composing = validUtf8(notice.text);
        // A negative caret becomes 0 first, since the cast to an unsigned type would make it huge.
        _composingCaret = byteAt16(_composing, static_cast<std::size_t>(std::max(0, notice.caret)));
        shownChanged();
        return true;
    default:
        return false;
    }
}

void TextInput::key(const Notice& notice) {
    switch (notice.code) {
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
    case BACK_KEY:
        _heldKey = notice.code;
        deactivate();
        return;
    case SDLK_BACKSPACE:
        erase(before(_text, _caret), _caret);
        break;
    case SDLK_DELETE:
        erase(_caret, after(_text, _caret));
        break;
    case SDLK_LEFT:
        _caret = before(_text, _caret);
        break;
    case SDLK_RIGHT:
        _caret = after(_text, _caret);
        break;
    case SDLK_HOME:
        _caret = 0;
        break;
    case SDLK_END:
        _caret = _text.size();
        break;
    case SDLK_v:
        // Pasted text passes the same filter and limits as typed text.
        if (notice.control) enter(System::copied());
        break;
    default:
        // Letters arrive as Text notices, so their keys change nothing here.
        return;
    }
    shownChanged();
}

void TextInput::press(Point point) {
    if (!content()->contains(point)) {
        deactivate();
        return;
    }
    if (!_composing.empty()) return;
    std::vector<std::size_t> letters;
    for (std::size_t at = 0; at < _text.size(); at = after(_text, at)) letters.push_back(at);
    // Finds the first letter whose middle lies right of the press; the doubled sum avoids a
    // division. For a letter from 40 to 60, a press at 49 puts the caret before it and one at 51
    // after it. The search relies on places that grow along the text.
    const auto next = std::ranges::partition_point(letters, [&](std::size_t letter) {
        return placeOf(letter) + placeOf(after(_text, letter)) <= 2 * (point.x + _scroll);
    });
    _caret = next == letters.end() ? _text.size() : *next;
    shownChanged();
}

void TextInput::enter(std::string_view typed) {
    std::string allowed;
    for (std::size_t at = 0; at < typed.size();) {
        const char32_t letter = nextCodePoint(typed, at);
        // Line breaks fall among the control characters dropped here, which keeps the text on one
        // line.
        if (letter >= ' ' && letter != 0x7F && (!_restriction || allows(*_restriction, letter))) {
            appendUtf8(allowed, letter);
        }
    }
    if (_maxChars > 0) {
        const std::size_t length = length16(_text), most = static_cast<std::size_t>(_maxChars);
        // With a limit of 10 and 8 units present, 2 more are let in. If setText() has already gone
        // beyond the limit, the room is 0 instead of a wrapped-around difference.
        allowed.resize(cut16(allowed, most > length ? most - length : 0).size());
    }
    // When nothing passes, the text stays as it was and no Changed is sent.
    if (allowed.empty()) return;
    _text.insert(_caret, allowed);
    _caret += allowed.size();
    tellLater(Changed{});
}

void TextInput::erase(std::size_t from, std::size_t to) {
    if (from == to) return;
    _text.erase(from, to - from);
    _caret = from;
    tellLater(Changed{});
}

std::string TextInput::lineUpTo(std::size_t end) const {
    // `end` counts bytes of the text with the composition in it, so the cut has to come before
    // bullets replace the characters.
    std::string all = std::string(_text).insert(_caret, _composing).substr(0, end);
    if (!_masked) return all;
    std::string bullets;
    for (std::size_t at = 0; at < all.size(); at = after(all, at)) bullets += BULLET;
    return bullets;
}

double TextInput::placeOf(std::size_t byte) const {
    // The start of the line is laid out by itself and its width taken, with bullets if the field
    // is masked. Colour has no part in widths, hence the 0.
    return layOut(plainText(lineUpTo(byte), {_line->size(), 0}), _line->font(), {}).width;
}

void TextInput::shownChanged() {
    _line->setText(shown());
    _composingFrom = placeOf(_caret);
    _composingTo = placeOf(_caret + _composing.size());
    _caretPlace = _composing.empty() ? _composingFrom : placeOf(_caret + _composingCaret);
    // As far left as the text allows, with the caret in sight.
    _scroll = std::clamp(_scroll, 0.0, std::max(0.0, _line->width() + CARET_WIDTH - _width));
    // In a box 100 wide, a caret at 150 forces a scroll of 52. When it goes back to 30, the scroll
    // falls to 30.
    _scroll = std::min(std::max(_scroll, _caretPlace + CARET_WIDTH - _width), _caretPlace); // there may be no width yet
    // Each change shows the caret at full strength again.
    _caretTime = 0;
    lookChanged();
    if (!_active || !_window) return;
    const Point top = toGlobal({_caretPlace - _scroll, 0}), bottom = toGlobal({_caretPlace - _scroll, _height});
    // Called at each change while the field is active, so that the place given to the window
    // follows the caret.
    _window->startTextInput(top.x, top.y, 1, bottom.y - top.y);
}

double TextInput::caretAlpha() const {
    // The clamp makes plateaus: of each 1.2 seconds the caret is full for 0.4, gone for 0.4, and
    // fades for 0.2 in between each time.
    return std::clamp(0.5 + std::cos(_caretTime / BLINK_SECONDS * 2 * std::numbers::pi), 0.0, 1.0);
}

void TextInput::blink(double seconds) {
    if (!_active) return;
    const double earlier = caretAlpha();
    _caretTime += seconds;
    // On a plateau nothing is redrawn.
    if (caretAlpha() != earlier) lookChanged();
}

void TextInput::draw(Painter& painter, const DrawState& state) {
    painter.pushClip(state, {0, 0, _width, _height});
    DrawState line = state;
    const double height = _line->height();
    line.matrix = state.matrix * Matrix{1, 0, 0, 1, -_scroll, (_height - height) / 2};
    _line->draw(painter, line);
    if (!_composing.empty()) {
        painter.quad(line, {_composingFrom, height - 4, _composingTo - _composingFrom, 2}, _line->color());
    }
    if (_active) {
        // Only now, after the text and the underline are drawn, so that the caret alone blinks.
        line.alpha *= caretAlpha();
        painter.quad(line, {_caretPlace, height * 0.1, CARET_WIDTH, height * 0.8}, _line->color());
    }
    painter.popClip();
}

} // namespace stage
