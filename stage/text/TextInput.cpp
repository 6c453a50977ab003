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
    : later_(std::move(later)), window_(window), line_(make<TextField>(1, 1, "", "mincho", 40)) {
    setVisible(false);
    line_->setAutoSize(AutoSize::BothDirections);
    on<FrameEvent>([this](FrameEvent& event) { blink(event.passedTime); });
}

TextInput::~TextInput() = default;

template <class E> void TextInput::tellLater(E event) {
    later_(whileAlive([this, event]() mutable { dispatch(event); }));
}

void TextInput::activate() {
    active_ = true;
    heldKey_ = 0;
    shownChanged();
    later_(whileAlive([this] {
        dispatch(Activated{});
        shownChanged(); // it may have been shown or moved just now
    }));
}

void TextInput::deactivate() {
    if (!active_) return;
    enter(std::exchange(composing_, {}));
    active_ = false;
    if (window_) window_->stopTextInput();
    shownChanged();
    tellLater(Deactivated{});
}

void TextInput::dispose() {
    if (active_ && window_) window_->stopTextInput();
    active_ = false;
    window_ = nullptr;
    later_ = [](const std::function<void()>&) {};
    DisplayObject::dispose();
}

void TextInput::setText(std::string_view value) {
    text_ = validUtf8(value);
    composing_.clear();
    caret_ = text_.size();
    shownChanged();
}

void TextInput::setMasked(bool value) {
    masked_ = value;
    shownChanged();
}

void TextInput::setBox(double width, double height) {
    width_ = orZero(width);
    height_ = orZero(height);
    extentChanged();
    shownChanged();
}

void TextInput::setFont(std::string font, double size, std::uint32_t colour) {
    line_->setFont(std::move(font));
    line_->setSize(size);
    line_->setColour(colour);
    shownChanged();
}

bool TextInput::take(const Notice& notice) {
    using Kind = Notice::Kind;
    const bool isKey = notice.kind == Kind::KeyDown || notice.kind == Kind::KeyUp;
    if (isKey && heldKey_ != 0 && notice.code == heldKey_) {
        if (notice.kind == Kind::KeyUp) heldKey_ = 0;
        return true;
    }
    if (!active_) return false;
    switch (notice.kind) {
    case Kind::Press:
        press(fromGlobal({notice.x, notice.y}));
        return false; // what lies there is touched all the same
    case Kind::Hidden:
    case Kind::FocusLost:
        deactivate();
        return false;
    case Kind::KeyDown:
        if (composing_.empty()) key(notice); // else it belongs to the input method
        return true;
    case Kind::KeyUp:
        return true;
    case Kind::Text:
        composing_.clear();
        enter(notice.text);
        shownChanged();
        return true;
    case Kind::Composing:
        composing_ = validUtf8(notice.text);
        composingCaret_ = byteAt16(composing_, static_cast<std::size_t>(std::max(0, notice.caret)));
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
        heldKey_ = notice.code;
        deactivate();
        return;
    case SDLK_BACKSPACE:
        erase(before(text_, caret_), caret_);
        break;
    case SDLK_DELETE:
        erase(caret_, after(text_, caret_));
        break;
    case SDLK_LEFT:
        caret_ = before(text_, caret_);
        break;
    case SDLK_RIGHT:
        caret_ = after(text_, caret_);
        break;
    case SDLK_HOME:
        caret_ = 0;
        break;
    case SDLK_END:
        caret_ = text_.size();
        break;
    case SDLK_v:
        if (notice.control) enter(System::copied());
        break;
    default:
        return;
    }
    shownChanged();
}

void TextInput::press(Point point) {
    if (!content()->contains(point)) {
        deactivate();
        return;
    }
    if (!composing_.empty()) return;
    std::vector<std::size_t> letters;
    for (std::size_t at = 0; at < text_.size(); at = after(text_, at)) letters.push_back(at);
    const auto next = std::ranges::partition_point(letters, [&](std::size_t letter) {
        return placeOf(letter) + placeOf(after(text_, letter)) <= 2 * (point.x + scroll_);
    });
    caret_ = next == letters.end() ? text_.size() : *next;
    shownChanged();
}

void TextInput::enter(std::string_view typed) {
    std::string allowed;
    for (std::size_t at = 0; at < typed.size();) {
        const char32_t letter = nextCodePoint(typed, at);
        if (letter >= ' ' && letter != 0x7F && (!restriction_ || allows(*restriction_, letter))) {
            appendUtf8(allowed, letter);
        }
    }
    if (maxChars_ > 0) {
        const std::size_t length = length16(text_), most = static_cast<std::size_t>(maxChars_);
        allowed.resize(cut16(allowed, most > length ? most - length : 0).size());
    }
    if (allowed.empty()) return;
    text_.insert(caret_, allowed);
    caret_ += allowed.size();
    tellLater(Changed{});
}

void TextInput::erase(std::size_t from, std::size_t to) {
    if (from == to) return;
    text_.erase(from, to - from);
    caret_ = from;
    tellLater(Changed{});
}

std::string TextInput::lineUpTo(std::size_t end) const {
    std::string all = std::string(text_).insert(caret_, composing_).substr(0, end);
    if (!masked_) return all;
    std::string bullets;
    for (std::size_t at = 0; at < all.size(); at = after(all, at)) bullets += BULLET;
    return bullets;
}

double TextInput::placeOf(std::size_t byte) const {
    return layOut(plainText(lineUpTo(byte), {line_->size(), 0}), line_->font(), {}).width;
}

void TextInput::shownChanged() {
    line_->setText(shown());
    composingFrom_ = placeOf(caret_);
    composingTo_ = placeOf(caret_ + composing_.size());
    caretPlace_ = composing_.empty() ? composingFrom_ : placeOf(caret_ + composingCaret_);
    // As far left as the text allows, with the caret in sight.
    scroll_ = std::clamp(scroll_, 0.0, std::max(0.0, line_->width() + CARET_WIDTH - width_));
    scroll_ = std::clamp(scroll_, caretPlace_ + CARET_WIDTH - width_, caretPlace_);
    caretTime_ = 0;
    lookChanged();
    if (!active_ || !window_) return;
    const Point top = toGlobal({caretPlace_ - scroll_, 0}), bottom = toGlobal({caretPlace_ - scroll_, height_});
    window_->startTextInput(top.x, top.y, 1, bottom.y - top.y);
}

double TextInput::caretAlpha() const {
    return std::clamp(0.5 + std::cos(caretTime_ / BLINK_SECONDS * 2 * std::numbers::pi), 0.0, 1.0);
}

void TextInput::blink(double seconds) {
    if (!active_) return;
    const double earlier = caretAlpha();
    caretTime_ += seconds;
    if (caretAlpha() != earlier) lookChanged();
}

void TextInput::draw(Painter& painter, const DrawState& state) {
    painter.pushClip(state, {0, 0, width_, height_});
    DrawState line = state;
    const double height = line_->height();
    line.matrix = state.matrix * Matrix{1, 0, 0, 1, -scroll_, (height_ - height) / 2};
    line_->draw(painter, line);
    if (!composing_.empty()) {
        painter.quad(line, {composingFrom_, height - 4, composingTo_ - composingFrom_, 2}, line_->colour());
    }
    if (active_) {
        line.alpha *= caretAlpha();
        painter.quad(line, {caretPlace_, height * 0.1, CARET_WIDTH, height * 0.8}, line_->colour());
    }
    painter.popClip();
}

} // namespace stage
