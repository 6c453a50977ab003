/*
 * Lays a text out the first time something asks about it, and keeps the result until a setting
 * changes. The setters store their value and drop the shape; measuring and drawing both go through
 * shape(), which parses the text, picks the font and has the lines broken. A bitmap font is then
 * drawn glyph by glyph from its sheet. A vector font is cut into tiles for the painter's pixel
 * scale, and each tile becomes a texture when it is first seen.
 */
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

    // Has to run again when the scale changes, and drops the textures made so far. Areas count
    // pixels: one of 3000 × 1200 gives four tiles, 2048 and 952 wide, 1024 and 176 high. An area
    // without width or height gives none.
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

TextField::TextField(double width, double height, std::string text, std::string font, double size, std::uint32_t color,
                     double leading)
    : _text(std::move(text)), _font(std::move(font)), _boxWidth(orZero(width)), _boxHeight(orZero(height)),
      _size(sizeOf(size)), _leading(orZero(leading)), _color(color) {}

TextField::~TextField() = default;

template <class Value> void TextField::set(Value& field, Value value) {
    // An equal value keeps the layout and its textures, so setting the same text in every frame
    // costs only the comparison.
    if (field == value) return;
    field = std::move(value);
    _shape = nullptr;
    extentChanged();
}

void TextField::setText(std::string value) {
    set(_text, std::move(value));
}
void TextField::setFont(std::string value) {
    set(_font, std::move(value));
}
void TextField::setSize(double points) {
    set(_size, sizeOf(points));
}
void TextField::setColor(std::uint32_t value) {
    set(_color, value);
}
void TextField::setLeading(double points) {
    set(_leading, orZero(points));
}
void TextField::setHAlign(HAlign value) {
    set(_hAlign, value);
}
void TextField::setVAlign(VAlign value) {
    set(_vAlign, value);
}
void TextField::setAutoSize(AutoSize value) {
    set(_autoSize, value);
}
void TextField::setShadow(std::optional<TextShadow> value) {
    set(_shadow, value);
}
void TextField::setBox(double width, double height) {
    set(_boxWidth, orZero(width));
    set(_boxHeight, orZero(height));
}
void TextField::setRich(Rewrite rewrite) {
    // Two functions cannot be compared, so the shape is dropped even when the same one is set
    // again.
    _rich = true;
    _rewrite = std::move(rewrite);
    _shape = nullptr;
    extentChanged();
}

void TextField::dispose() {
    DisplayObject::dispose();
    // Lets go of whatever the function has captured.
    _rewrite = nullptr;
    _shape = nullptr;
}

TextField::Shape& TextField::shape() const {
    if (!_shape) {
        // Built aside and stored last: if the rewriting or the layout throws, no half-made shape
        // stays behind.
        auto shape = std::make_unique<Shape>();
        const TextStyle style{_size, _color};
        shape->text = _rich ? parseMarkup(_rewrite ? _rewrite(_text) : _text, style) : plainText(_text, style);
        shape->bitmapFont = stage::bitmapFont(_font);
        const TextFrame frame{_boxWidth, _boxHeight, _leading, _hAlign, _vAlign, _autoSize};
        shape->layout =
            shape->bitmapFont ? layOut(shape->text, *shape->bitmapFont, frame) : layOut(shape->text, _font, frame);
        _shape = std::move(shape);
    }
    return *_shape;
}

std::string TextField::shown() const {
    return shape().text.text;
}

int TextField::lostLines() const {
    return shape().layout.lostLines;
}

std::optional<Rect> TextField::content() const {
    const TextLayout& layout = shape().layout;
    // The layout's width is the one before squeezing: 125 with a squeeze of 0.8 gives 100.
    return Rect{0, 0, layout.width * layout.squeeze, layout.height};
}

void TextField::draw(Painter& painter, const DrawState& state) {
    Shape& shape = this->shape();
    const auto squeezed = [share = shape.layout.squeeze](Rect place) {
        return Rect{place.x * share, place.y, place.width * share, place.height};
    };
    if (shape.bitmapFont) {
        for (const TextLayout::Glyph& it : shape.layout.glyphs) {
            // Neither pointer can be none here: the layout has left out the letters that this same
            // font lacks, and the glyphs without a picture.
            const BitmapFont::Glyph& glyph = *shape.bitmapFont->glyph(it.id);
            const TextStyle& style = shape.layout.inks[it.ink].style;
            // A text of size 24 in a font stored at 48 draws its pictures at half their size.
            const double scale = style.size / shape.bitmapFont->size();
            painter.image(state,
                          squeezed({it.x + glyph.offsetX * scale, it.y + glyph.offsetY * scale,
                                    glyph.picture->width() * scale, glyph.picture->height() * scale}),
                          *glyph.picture, {.color = style.color});
        }
        return;
    }
    const double scale = painter.pixelScale();
    // The scale starts at 0, so the first drawing cuts the tiles too.
    if (shape.scale != scale) shape.cut(_shadow, scale);
    DrawState snapped = state;
    Matrix& matrix = snapped.matrix;
    // Mirrored axes count as well, since only the size of the factor matters.
    const auto isPixelScale = [&](double factor) { return std::abs(std::abs(factor) - scale) < 1e-4 * scale; };
    // Snapping helps only where one pixel of a tile falls on one of the screen; a turned or
    // resized text keeps its exact place.
    if (matrix.b == 0 && matrix.c == 0 && isPixelScale(matrix.a) && isPixelScale(matrix.d)) {
        // Between two pixels the letters would blur.
        matrix.tx = std::round(matrix.tx);
        matrix.ty = std::round(matrix.ty);
    }
    for (Shape::Tile& tile : shape.tiles) {
        const Rect place =
            squeezed({tile.area.x / scale, tile.area.y / scale, tile.area.width / scale, tile.area.height / scale});
        if (!painter.sees(snapped, place)) continue;
        if (!tile.texture) tile.texture = Texture::fromPixels(drawText(shape.layout, _shadow, scale, tile.area));
        painter.image(snapped, place, *tile.texture);
    }
}

} // namespace stage
