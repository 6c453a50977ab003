#include "stage/text/TextField.h"

#include "stage/base/numbers.h"
#include "stage/render/Painter.h"
#include "stage/text/BitmapFont.h"
#include "stage/text/fonts.h"
#include "stage/text/raster.h"

#include <utility>

namespace stage {
namespace {

// Larger texts are drawn in pieces, each when it is first seen.
constexpr int TILE_WIDTH = 2048, TILE_HEIGHT = 1024;

double sizeOf(double points) {
    return std::clamp(orZero(points), 1.0, LARGEST_TEXT_SIZE);
}

} // namespace

struct TextField::Shape {
    struct Tile {
        PixelArea area;
        TexturePtr texture; // none until it is seen
    };

    StyledText text;
    TextLayout layout;
    std::shared_ptr<const BitmapFont> bitmapFont;
    double scale = 0; // at which the tiles are cut
    std::vector<Tile> tiles;

    void cut(const std::optional<TextShadow>& shadow, double pixelScale) {
        scale = pixelScale;
        tiles.clear();
        const PixelArea all = inkArea(layout, shadow, scale);
        for (int y = 0; y < all.height; y += TILE_HEIGHT) {
            for (int x = 0; x < all.width; x += TILE_WIDTH) {
                tiles.push_back(
                    {{all.x + x, all.y + y, std::min(TILE_WIDTH, all.width - x), std::min(TILE_HEIGHT, all.height - y)},
                     nullptr});
            }
        }
    }
};

TextField::TextField(double width, double height, std::string text, std::string font, double size, std::uint32_t colour,
                     double leading)
    : text_(std::move(text)), font_(std::move(font)), boxWidth_(orZero(width)), boxHeight_(orZero(height)),
      size_(sizeOf(size)), leading_(orZero(leading)), colour_(colour) {}

TextField::~TextField() = default;

template <class Value> void TextField::set(Value& field, Value value) {
    if (field == value) return;
    field = std::move(value);
    shape_ = nullptr;
    extentChanged();
}

void TextField::setText(std::string value) {
    set(text_, std::move(value));
}
void TextField::setFont(std::string value) {
    set(font_, std::move(value));
}
void TextField::setSize(double points) {
    set(size_, sizeOf(points));
}
void TextField::setColour(std::uint32_t value) {
    set(colour_, value);
}
void TextField::setLeading(double points) {
    set(leading_, orZero(points));
}
void TextField::setHAlign(HAlign value) {
    set(hAlign_, value);
}
void TextField::setVAlign(VAlign value) {
    set(vAlign_, value);
}
void TextField::setAutoSize(AutoSize value) {
    set(autoSize_, value);
}
void TextField::setShadow(std::optional<TextShadow> value) {
    set(shadow_, value);
}
void TextField::setBox(double width, double height) {
    set(boxWidth_, orZero(width));
    set(boxHeight_, orZero(height));
}
void TextField::setRich(Rewrite rewrite) {
    rich_ = true;
    rewrite_ = std::move(rewrite);
    shape_ = nullptr;
    extentChanged();
}

void TextField::dispose() {
    DisplayObject::dispose();
    rewrite_ = nullptr;
    shape_ = nullptr;
}

TextField::Shape& TextField::shape() const {
    if (!shape_) {
        auto shape = std::make_unique<Shape>();
        const TextStyle style{size_, colour_};
        shape->text = rich_ ? parseMarkup(rewrite_ ? rewrite_(text_) : text_, style) : plainText(text_, style);
        shape->bitmapFont = stage::bitmapFont(font_);
        const TextFrame frame{boxWidth_, boxHeight_, leading_, hAlign_, vAlign_, autoSize_};
        shape->layout =
            shape->bitmapFont ? layOut(shape->text, *shape->bitmapFont, frame) : layOut(shape->text, font_, frame);
        shape_ = std::move(shape);
    }
    return *shape_;
}

std::string TextField::shown() const {
    return shape().text.text;
}

std::optional<Rect> TextField::content() const {
    const TextLayout& layout = shape().layout;
    return Rect{0, 0, layout.width, layout.height};
}

void TextField::draw(Painter& painter, const DrawState& state) {
    Shape& shape = this->shape();
    if (shape.bitmapFont) {
        for (const TextLayout::Glyph& it : shape.layout.glyphs) {
            const BitmapFont::Glyph& glyph = *shape.bitmapFont->glyph(it.id);
            const TextStyle& style = shape.layout.inks[it.ink].style;
            const double scale = style.size / shape.bitmapFont->size();
            painter.image(state,
                          {it.x + glyph.offsetX * scale, it.y + glyph.offsetY * scale, glyph.picture->width() * scale,
                           glyph.picture->height() * scale},
                          *glyph.picture, {.colour = style.colour});
        }
        return;
    }
    const double scale = painter.pixelScale();
    if (shape.scale != scale) shape.cut(shadow_, scale);
    DrawState snapped = state;
    Matrix& matrix = snapped.matrix;
    const auto isPixelScale = [&](double factor) { return std::abs(std::abs(factor) - scale) < 1e-4 * scale; };
    if (matrix.b == 0 && matrix.c == 0 && isPixelScale(matrix.a) && isPixelScale(matrix.d)) {
        // Between two pixels the letters would blur.
        matrix.tx = std::round(matrix.tx);
        matrix.ty = std::round(matrix.ty);
    }
    for (Shape::Tile& tile : shape.tiles) {
        const Rect place{tile.area.x / scale, tile.area.y / scale, tile.area.width / scale, tile.area.height / scale};
        if (!painter.sees(snapped, place)) continue;
        if (!tile.texture) tile.texture = Texture::fromPixels(drawText(shape.layout, shadow_, scale, tile.area));
        painter.image(snapped, place, *tile.texture);
    }
}

} // namespace stage
