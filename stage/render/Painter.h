// What display objects draw with: it collects triangles and sends them in as few calls as it can.
#pragma once

#include "stage/base/geometry.h"
#include "stage/display/DisplayObject.h"
#include "stage/render/Texture.h"

#include <array>
#include <cstdint>

namespace stage {

// What an object inherits from those above it, already joined with its own place and alpha.
struct DrawState {
    Matrix matrix; // from the own space to pixels of the drawable
    double alpha = 1;
    Blend blend = Blend::Normal;
    // Moves by parts of pixels, as the limbs of figures do. Otherwise a picture drawn at its own size stays sharp.
    bool smooth = false;
};

class Painter {
public:
    virtual ~Painter() = default;

    struct Look {
        std::uint32_t color = 0xFFFFFF; // multiplied
        bool grey = false;              // saturation taken away, before the color
        const std::array<Point, 4>* corners =
            nullptr; // 0 to 1 within the texture: top left, top right, bottom left, bottom right
    };
    // A plain rectangle of the own space.
    virtual void quad(const DrawState& state, const Rect& area, std::uint32_t color) = 0;
    // The whole texture drawn into `area`, which is where its untrimmed box lies.
    virtual void image(const DrawState& state, const Rect& area, const Texture& texture, const Look& look) = 0;
    void image(const DrawState& state, const Rect& area, const Texture& texture) {
        image(state, area, texture, Look{});
    }

    // What lies outside this rectangle of the own space is cut off until popClip; nested ones intersect.
    virtual void pushClip(const DrawState& state, const Rect& area) = 0;
    virtual void popClip() = 0;
    // What is drawn until popGroup is put together first, and then shown as one picture, as transparent as the state
    // says. So its parts do not show through each other. Draw it opaque, and no group within another.
    virtual void pushGroup(const DrawState& state) = 0;
    virtual void popGroup() = 0;
    // Whether anything of the box could be seen; for skipping whole lists of rows.
    [[nodiscard]] virtual bool sees(const DrawState& state, const Rect& area) const = 0;

    // Pixels for one point of the main tree's root: the scale at which texts are rastered.
    [[nodiscard]] virtual double pixelScale() const = 0;
};

} // namespace stage
