// A text on the stage: plain, rich, or drawn with the pictures of a bitmap font. Its size is right as soon as it is
// read, and the same on every screen; only what is seen is drawn, at the pixels of the screen.
#pragma once

#include "stage/display/DisplayObject.h"

#include <functional>
#include <memory>
#include <string>

namespace stage {

// One shadow beneath the glyphs; without distance it rings them. Lengths are points.
struct TextShadow {
    double distance = 0; // right and down
    std::uint32_t color = 0;
    double alpha = 1, blurX = 0, blurY = 0, strength = 1;
    bool operator==(const TextShadow&) const = default;
};

enum class HAlign : std::uint8_t { Left, Center, Right };
enum class VAlign : std::uint8_t { Top, Center };
enum class AutoSize : std::uint8_t {
    None,          // the box stays; lines wrap at its width
    Squeeze,       // the box stays; nothing wraps, and a text that is too long is drawn narrower
    Vertical,      // the width stays, lines wrap, the height follows
    BothDirections // the box takes the size of the text
};

class TextField : public DisplayObject {
public:
    // Turns a copy of the text into what is laid out, each time that is done.
    using Rewrite = std::function<std::string(const std::string&)>;

    // The font is one of stage/text/fonts.h; an unknown name counts as the first of them.
    TextField(double width, double height, std::string text, std::string font = "mincho", double size = 16,
              std::uint32_t color = 0, double leading = 0);
    ~TextField() override;

    [[nodiscard]] const std::string& text() const { return _text; } // as it was set
    [[nodiscard]] std::string shown() const override;               // without markup
    [[nodiscard]] const std::string& font() const { return _font; }
    [[nodiscard]] double size() const { return _size; }
    [[nodiscard]] std::uint32_t color() const { return _color; }
    [[nodiscard]] double leading() const { return _leading; }
    [[nodiscard]] HAlign hAlign() const { return _hAlign; }
    [[nodiscard]] VAlign vAlign() const { return _vAlign; }
    [[nodiscard]] AutoSize autoSize() const { return _autoSize; }
    [[nodiscard]] const std::optional<TextShadow>& shadow() const { return _shadow; }

    [[nodiscard]] int lostLines() const; // that are not drawn, since the box is too low for them

    void setText(std::string value);
    void setFont(std::string value);
    void setSize(double points);
    void setColor(std::uint32_t value);
    void setLeading(double points); // between lines; may be negative
    void setHAlign(HAlign value);
    void setVAlign(VAlign value);
    void setAutoSize(AutoSize value);
    void setShadow(std::optional<TextShadow> value); // bitmap fonts ignore it
    // The box that all but "BothDirections" keep. Setting width and height scales the text, like any object.
    void setBox(double width, double height);
    // From now on the text is markup; see stage/text/markup.h.
    void setRich(Rewrite rewrite = nullptr);

    void dispose() override;
    [[nodiscard]] std::optional<Rect> content() const override;
    void draw(Painter& painter, const DrawState& state) override;

private:
    struct Shape; // the text laid out, and its pictures

    [[nodiscard]] Shape& shape() const;
    template <class Value> void set(Value& field, Value value);

    std::string _text, _font;
    double _boxWidth, _boxHeight, _size, _leading;
    std::uint32_t _color;
    HAlign _hAlign = HAlign::Left;
    VAlign _vAlign = VAlign::Top;
    AutoSize _autoSize = AutoSize::None;
    bool _rich = false;
    Rewrite _rewrite;
    std::optional<TextShadow> _shadow;
    mutable std::unique_ptr<Shape> _shape; // none until the text is measured or drawn
};

} // namespace stage
