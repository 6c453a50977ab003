// A plain coloured rectangle.
#pragma once

#include "stage/display/DisplayObject.h"

namespace stage {

class Quad : public DisplayObject {
public:
    explicit Quad(double width, double height, std::uint32_t colour = 0xFFFFFF);

    [[nodiscard]] std::uint32_t colour() const { return colour_; }
    void setColour(std::uint32_t value);

    [[nodiscard]] std::optional<Rect> content() const override { return area_; }
    void draw(Painter& painter, const DrawState& state) override;

protected:
    void setArea(double width, double height);

private:
    Rect area_;
    std::uint32_t colour_;
};

} // namespace stage
