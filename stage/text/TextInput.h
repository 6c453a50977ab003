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
    [[nodiscard]] bool isActive() const { return active_; }

    [[nodiscard]] const std::string& text() const { return text_; }
    void setText(std::string_view value); // the caret goes to its end; limits do not apply
    // Limits hold for what the player enters.
    [[nodiscard]] int maxChars() const { return maxChars_; }
    void setMaxChars(int units) { maxChars_ = units; } // 16-bit units; 0: no limit
    // The allowed characters, "a-z" being a range and a backslash taking the next one literally; none: all.
    [[nodiscard]] const std::optional<std::string>& restriction() const { return restriction_; }
    void setRestriction(std::optional<std::string> value) { restriction_ = std::move(value); }
    void setMasked(bool value); // shows bullets in place of what is typed

    void setBox(double width, double height);
    void setFont(std::string font, double size, std::uint32_t colour);

    // Everything from the window passes here first. True: it was meant for this field alone.
    bool take(const Notice& notice);

    void dispose() override;
    [[nodiscard]] std::optional<Rect> content() const override { return Rect{0, 0, width_, height_}; }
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

    Later later_;
    Window* window_;
    std::shared_ptr<TextField> line_;
    double width_ = 1, height_ = 1;
    std::string text_, composing_;
    std::size_t caret_ = 0, composingCaret_ = 0; // bytes
    std::optional<std::string> restriction_;
    int maxChars_ = 0;
    int heldKey_ = 0; // has ended the typing, and means nothing else until it is let go
    // In points from the start of the line, which begins `scroll_` to the left of the box.
    double scroll_ = 0, caretPlace_ = 0, composingFrom_ = 0, composingTo_ = 0;
    double caretTime_ = 0; // seconds since it last moved
    bool active_ = false, masked_ = false;
};

} // namespace stage
