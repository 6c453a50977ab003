// The one field into which players type. It stands on the overlay, hidden at first.
#pragma once

#include "stage/display/DisplayObject.h"
#include "stage/system/Window.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace stage {

class TextField;

class TextInput final : public DisplayObject {
public:
    // Each comes as a delivery of its own, never inside a call.
    struct Activated : Event {};   // the keyboard is there; follows every `activate`
    struct Changed : Event {};     // the player has changed the text; not heard when code sets it
    struct Deactivated : Event {}; // by Return, Escape, a press elsewhere, or because the window went away

    using Later = std::function<void(std::function<void()>)>;
    explicit TextInput(Later later, Window* window = nullptr); // without a window only the input method is missing
    ~TextInput() override;

    // Gives it the focus, and with it every key.
    void activate();
    void deactivate(); // what the input method had not committed yet is entered first
    [[nodiscard]] bool isActive() const { return _active; }

    [[nodiscard]] const std::string& text() const { return _text; }
    void setText(std::string_view value); // the caret goes to its end; limits do not apply
    // Limits hold for what the player enters.
    [[nodiscard]] int maxChars() const { return _maxChars; }
    void setMaxChars(int units) { _maxChars = units; } // 16-bit units; 0: no limit
    // The allowed characters, "a-z" being a range and a backslash taking the next one literally; none: all.
    [[nodiscard]] const std::optional<std::string>& restriction() const { return _restriction; }
    void setRestriction(std::optional<std::string> value) { _restriction = std::move(value); }
    void setMasked(bool value); // shows bullets in place of what is typed

    void setBox(double width, double height);
    void setFont(std::string font, double size, std::uint32_t color);

    // Everything from the window passes here first. True: it was meant for this field alone.
    bool take(const Notice& notice);

    void dispose() override;
    [[nodiscard]] std::optional<Rect> content() const override { return Rect{0, 0, _width, _height}; }
    void draw(Painter& painter, const DrawState& state) override;
    [[nodiscard]] std::string shown() const override { return lineUpTo(std::string::npos); }

private:
    template <class E> void tellLater(E event);
    void key(const Notice& notice);
    void press(Point point);
    void enter(std::string_view typed);
    void erase(std::size_t from, std::size_t to);
    void shownChanged();
    void blink(double seconds);
    // Of the text with what is composed at the caret: its start as it is shown, and where a byte of it stands.
    [[nodiscard]] std::string lineUpTo(std::size_t end) const;
    [[nodiscard]] double placeOf(std::size_t byte) const;
    [[nodiscard]] double caretAlpha() const;

    Later _later;
    Window* _window;
    std::shared_ptr<TextField> _line;
    double _width = 1, _height = 1;
    std::string _text, _composing;
    std::size_t _caret = 0, _composingCaret = 0; // bytes
    std::optional<std::string> _restriction;
    int _maxChars = 0;
    int _heldKey = 0; // has ended the typing, and is ignored until it is released
    // In points from the start of the line, which begins `_scroll` to the left of the box.
    double _scroll = 0, _caretPlace = 0, _composingFrom = 0, _composingTo = 0;
    double _caretTime = 0; // seconds since it last moved
    bool _active = false, _masked = false;
};

} // namespace stage
