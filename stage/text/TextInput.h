// The one field into which players type. It stands on the overlay, hidden at first.
#pragma once

#include "stage/display/DisplayObject.h"
#include "stage/system/Window.h"

#include <functional>
#include <memory>
#include <string>

namespace stage {

class TextField;

class TextInput final : public DisplayObject {
public:
    // Each comes as a delivery of its own, never inside a call.
    struct Activated : Event {};   // the keyboard is there; follows every `activate`
    struct Changed : Event {};     // the player has changed the text; not heard when code sets it
    struct Deactivated : Event {}; // by Return, Escape, a press elsewhere, or because the window went away

    using Later = std::function<void(std::function<void()>)>;
    explicit TextInput(Later later, Window* window = nullptr); // without a window nothing but its own text input lacks
    ~TextInput() override;

    // Gives it the focus, and with it every key.
    void activate();
    void deactivate();
    [[nodiscard]] bool isActive() const { return active_; }

    [[nodiscard]] const std::string& text() const { return text_; }
    void setText(std::string value); // the caret goes to its end; limits do not apply
    // Limits hold for what the player enters.
    [[nodiscard]] int maxChars() const { return maxChars_; }
    void setMaxChars(int units) { maxChars_ = units; } // 16-bit units; 0: no limit
    // The allowed characters, "a-z" being a range and a backslash taking the next one literally; none: all.
    [[nodiscard]] const std::optional<std::string>& restriction() const { return restriction_; }
    void setRestriction(std::optional<std::string> value) { restriction_ = std::move(value); }
    void setMasked(bool value); // shows dots in place of what is typed

    void setBox(double width, double height);
    void setFont(const std::string& font, double size, std::uint32_t colour);

    // Everything from the window passes here first. True: it was meant for this field alone.
    bool take(const Notice& notice);

    [[nodiscard]] std::optional<Rect> content() const override;
    void draw(Painter& painter, const DrawState& state) override;

private:
    Later later_;
    Window* window_;
    std::string text_, composing_;
    std::optional<std::string> restriction_;
    int maxChars_ = 0;
    bool active_ = false;
};

} // namespace stage
