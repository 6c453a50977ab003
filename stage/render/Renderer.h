// The GPU side: one drawable, drawn anew picture by picture.
#pragma once

#include "stage/render/Painter.h"

#include <functional>
#include <memory>

namespace stage {

class Renderer {
public:
    virtual ~Renderer() = default;

    struct View {  // where a tree is drawn
        Rect area; // pixels of the drawable, any reals; GL gets whole pixels, the projection the real ones
        std::uint32_t color = 0; // fills the area first
        bool fills = false;
    };

    virtual void resize(int width, int height) = 0; // of the drawable, in pixels
    virtual void begin() = 0;                       // black everywhere
    // One call for each tree, lowest first. States start with a matrix from the tree's global space: pixels from the
    // top left of the area.
    virtual void draw(const View& view, const std::function<void(Painter&, const DrawState&)>& tree) = 0;
    virtual void finish() = 0;                  // the picture is complete
    virtual void show() = 0;                    // swaps; never waits long, also while the window is covered
    [[nodiscard]] virtual Pixels picture() = 0; // what was drawn last, top row first
    // Throws away everything on the GPU and starts a new context; sheets upload again when next drawn.
    virtual void loseContext() = 0;
    virtual void setPixelScale(double scale) = 0;
};

// Draws into a framebuffer of its own, of this size in pixels, and shows it in the window. Throws when the system has
// no OpenGL ES 2.
[[nodiscard]] std::unique_ptr<Renderer> createRenderer(void* sdlWindow, int width, int height);

} // namespace stage
