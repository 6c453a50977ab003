// The painter: collects what a picture is made of into few batches, without knowing the GPU.
#pragma once

#include "stage/render/Painter.h"

#include <memory>
#include <optional>
#include <vector>

namespace stage {

class Page;
class Pages;

struct Vertex {
    float x, y; // pixels of the drawable
    float u, v; // 0 to 1 across and down the page
    std::uint32_t color;
};

// Edges between whole pixels.
struct PixelBox {
    double left = 0, top = 0, right = 0, bottom = 0;
    [[nodiscard]] bool empty() const { return left >= right || top >= bottom; }
    [[nodiscard]] PixelBox cut(const PixelBox& o) const {
        return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
    }
    bool operator==(const PixelBox&) const = default;
};

enum class Shader : std::uint8_t {
    Picture,  // a tint for each piece
    Untinted, // these two draw the same, and faster where there is no GPU
    OneTint,
    Grey,
    Plain,
    Reduced // the mean of all that a pixel covers; a single look would leave specks that flicker
};

struct Batch {
    Shader shader = Shader::Picture;
    std::shared_ptr<Page> page; // none: nothing in it shows a picture
    PixelBox clip;
    std::size_t firstQuad = 0, quads = 0; // without any, the whole clip is filled
    std::uint32_t fill = 0;
    std::uint32_t tint = 0;  // of its first piece, as in a vertex
    int reduction = 0;       // `Reduced`: texels to a pixel
    int pass = 0;            // 0: it goes to the canvas; else to the layer, which begins clear for each pass
    bool showsLayer = false; // brings a finished group to the canvas
};

class Batches final : public Painter {
public:
    void begin(int width, int height, Pages& pages);
    void setView(const Rect& area); // what is drawn next stays inside it
    void fill(std::uint32_t color);
    void setPixelScale(double scale) { _pixelScale = scale; }

    [[nodiscard]] const std::vector<Batch>& batches() const { return _batches; }
    [[nodiscard]] std::size_t quads() const { return _quads; }
    [[nodiscard]] int passes() const { return _passes; }                      // on the layer
    [[nodiscard]] const Vertex* vertices() const { return _vertices.data(); } // four for each quad, row by row
    // The quads at which a stretch of upright pieces that covers much follows a turned piece, or a turned piece follows
    // it.
    [[nodiscard]] std::vector<std::size_t> uprightStretches() const;

    void quad(const DrawState& state, const Rect& area, std::uint32_t color) override;
    void image(const DrawState& state, const Rect& area, const Texture& texture, const Look& look) override;
    void pushClip(const DrawState& state, const Rect& area) override;
    void popClip() override;
    void pushGroup(const DrawState& state) override;
    void popGroup() override;
    [[nodiscard]] bool sees(const DrawState& state, const Rect& area) const override;
    [[nodiscard]] double pixelScale() const override { return _pixelScale; }

private:
    struct Axis;
    struct Piece;
    struct Group {
        std::size_t firstBatch, firstQuad;
        std::uint32_t tint;
        PixelBox box; // of what is seen of it, in whole pixels
    };
    [[nodiscard]] Shader shaderFor(const Piece& piece, std::uint32_t tint) const; // of a picture in color
    Vertex* addQuad();
    [[nodiscard]] Point roomOnLayer(const PixelBox& box);
    Vertex* add(Piece& piece, Shader shader, std::uint32_t tint, const std::shared_ptr<Page>* page, int reduction = 0);

    Pages* _pages = nullptr;
    std::vector<Batch> _batches;
    std::vector<Vertex> _vertices;
    std::size_t _quads = 0;
    std::vector<PixelBox> _clips; // the innermost last; the first is the view
    std::vector<PixelBox> _parts; // of the piece in hand; kept for its memory
    std::optional<Group> _group;  // that is being drawn
    PixelBox _shelf;              // of the layer, from its first free column
    int _passes = 0;
    double _pixelScale = 1;
};

} // namespace stage
