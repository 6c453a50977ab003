// A plain colored rectangle.
#pragma once

#include "stage/display/DisplayObject.h"

namespace stage {

// Holds a color and a rectangle that starts at 0, 0, and gives both to the painter. The size can
// be changed only from within, so a subclass decides whether and when it does.
class Quad : public DisplayObject {
public:
    explicit Quad(double width, double height, std::uint32_t color = 0xFFFFFF);

    [[nodiscard]] std::uint32_t color() const { return _color; }
    void setColor(std::uint32_t value);

    [[nodiscard]] std::optional<Rect> content() const override { return _area; }
    void draw(Painter& painter, const DrawState& state) override;

protected:
    void setArea(double width, double height);

private:
    Rect _area;
    std::uint32_t _color;
};

} // namespace stage
