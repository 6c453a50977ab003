/*
 * Cuts a texture into a grid of regions and lays images of them out at a wanted size.
 * SlicedTexture does the cutting once, with bands working out columns and rows while allowing for
 * trimmed margins. SlicedImage makes one image for each piece, and layOut places them along the
 * edges that places returns. Both sides rely on the same order, row by row, with _columns to tell
 * where a row ends.
 */
#include "client/ui/widgets/sliced.h"

namespace {

// One column or row of a texture. Sizes count from its untrimmed edges; margins that were trimmed away are not stored.
struct Band {
    double from, stored, margin, size;
    bool trimmed;
};

// Sizes {40, 20} of a whole of 100, with 3 trimmed before and 5 after, give stored parts of 37, 20
// and 35, beginning at 0, 37 and 57. Each margin has to fit into its end piece. With no sizes
// there is one band, which bears both margins.
std::vector<Band> bands(std::vector<double> sizes, double whole, double before, double after) {
    double rest = whole;
    for (const double size : sizes) rest -= size;
    sizes.push_back(rest);
    std::vector<Band> result;
    double from = 0;
    for (std::size_t i = 0; i < sizes.size(); ++i) {
        const double first = i == 0 ? before : 0, last = i + 1 == sizes.size() ? after : 0;
        const double stored = sizes[i] - first - last;
        result.push_back({from, stored, first, sizes[i], first != 0 || last != 0});
        from += stored;
    }
    return result;
}

// Where the columns or rows of an image begin, and where the last one ends. The middle one takes what the ends leave.
std::vector<double> places(std::size_t count, double stretched, double first, double last) {
    if (count == 1) return {0, stretched};
    // A stretched size of 400 with ends of 48 gives 0, 48, 352 and 400. It must be no less than
    // both ends together, or the middle gets a negative size.
    return {0, first, stretched - last, stretched};
}

} // namespace

SlicedTexture::SlicedTexture(const stage::TexturePtr& texture, std::vector<double> across, std::vector<double> down)
    : _columns(across.size() + 1) {
    if (!texture) {
        // A missing picture still gives the full number of pieces, all null, so the grid keeps its
        // shape; the size stays 0.
        _pieces.resize(_columns * (down.size() + 1));
        return;
    }
    _width = texture->storedWidth();
    _height = texture->storedHeight();
    const stage::Rect frame = texture->frame().value_or(stage::Rect{0, 0, _width, _height});
    // The frame's x is zero or negative where the left was trimmed. With x -3, a frame width of
    // 100 and 92 stored, 3 are missing before and 100 - 92 - 3 = 5 after.
    const std::vector<Band> columns = bands(std::move(across), frame.width, -frame.x, frame.width - _width + frame.x);
    for (const Band& row : bands(std::move(down), frame.height, -frame.y, frame.height - _height + frame.y)) {
        for (const Band& column : columns) {
            const stage::Rect untrimmed{-column.margin, -row.margin, column.size, row.size};
            _pieces.push_back(
                stage::Texture::region(texture, {column.from, row.from, column.stored, row.stored},
                                       column.trimmed || row.trimmed ? std::optional(untrimmed) : std::nullopt));
        }
    }
}

SlicedImage::SlicedImage(const SlicedTexture& texture, double stretchedWidth, double stretchedHeight)
    : _columns(texture.columns()), _width(std::isnan(stretchedWidth) ? texture.actualWidth() : stretchedWidth),
      _height(std::isnan(stretchedHeight) ? texture.actualHeight() : stretchedHeight) {
    setTouchGroup(true);
    for (const stage::TexturePtr& piece : texture.pieces()) {
        _pieces.push_back(stage::make<ImageWrapper>(piece));
        // An ImageWrapper starts untouchable, so each piece is switched on for the group to be
        // hit.
        _pieces.back()->setTouchable(true);
    }
    layOut();
}

void SlicedImage::setStretchedWidth(double value) {
    _width = value;
    layOut();
}

void SlicedImage::setStretchedHeight(double value) {
    _height = value;
    layOut();
}

void SlicedImage::layOut() {
    removeChildren();
    // The first piece is the top left corner and the last the bottom right, so these two give the
    // sizes of all ends.
    const stage::Rect first = *_pieces.front()->content(), last = *_pieces.back()->content();
    const std::vector<double> x = places(_columns, _width, first.width, last.width);
    const std::vector<double> y = places(_pieces.size() / _columns, _height, first.height, last.height);
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        // With three columns, piece 5 falls in column 2 of row 1.
        const std::size_t column = i % _columns, row = i / _columns;
        _pieces[i]->setPosition(x[column], y[row]);
        _pieces[i]->setWidth(x[column + 1] - x[column]);
        _pieces[i]->setHeight(y[row + 1] - y[row]);
        addChild(_pieces[i]);
    }
}
