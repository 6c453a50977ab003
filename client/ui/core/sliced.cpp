/*
 * Cuts a texture into a grid of pieces and lays them out again at another size, so that the outer
 * pieces keep their width or height while the middle ones stretch. SlicedTexture does the cutting
 * once, and a SlicedImage wraps each piece and places it anew whenever its size changes. Both
 * count the pieces row by row from the top left, and layOut() finds column and row from the index
 * alone, so that order must hold.
 */
#include "client/ui/core/sliced.h"

namespace {

// One column or row of a texture. Sizes count from its untrimmed edges; margins that were trimmed away are not stored.
struct Band {
    double from, stored, margin, size;
    bool trimmed;
};

// Appends the remainder as the last band. With sizes {10, 20}, whole 50 and trimmed margins of 3
// before and 2 after, the bands store 7, 20 and 18 and begin at 0, 7 and 27. The sizes must fit
// into the whole, and each margin into its outer band.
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
    // Stretched to 100 with ends of 10 and 15, this gives 0, 10, 85 and 100. Four edges mean three
    // bands, so a grid has one or three each way.
    return {0, first, stretched - last, stretched};
}

} // namespace

SlicedTexture::SlicedTexture(const stage::TexturePtr& texture, std::vector<double> across, std::vector<double> down)
    : columns_(across.size() + 1) {
    // Without a texture the grid still gets its full count of empty pieces, so columns and rows
    // can be worked out as usual.
    if (!texture) {
        pieces_.resize(columns_ * (down.size() + 1));
        return;
    }
    width_ = texture->storedWidth();
    height_ = texture->storedHeight();
    // An untrimmed texture has no frame, and its stored size then serves as one, which makes the
    // margins zero.
    const stage::Rect frame = texture->frame().value_or(stage::Rect{0, 0, width_, height_});
    // The frame's offset is negative where something was trimmed: 45 stored in a frame of 50 at -3
    // gives 3 before and 50 - 45 - 3 = 2 after.
    const std::vector<Band> columns = bands(std::move(across), frame.width, -frame.x, frame.width - width_ + frame.x);
    for (const Band& row : bands(std::move(down), frame.height, -frame.y, frame.height - height_ + frame.y)) {
        for (const Band& column : columns) {
            const stage::Rect untrimmed{-column.margin, -row.margin, column.size, row.size};
            pieces_.push_back(
                stage::Texture::region(texture, {column.from, row.from, column.stored, row.stored},
                                       column.trimmed || row.trimmed ? std::optional(untrimmed) : std::nullopt));
        }
    }
}

// NaN for a size means the texture's own one.
SlicedImage::SlicedImage(const SlicedTexture& texture, double stretchedWidth, double stretchedHeight)
    : columns_(texture.columns()), width_(std::isnan(stretchedWidth) ? texture.actualWidth() : stretchedWidth),
      height_(std::isnan(stretchedHeight) ? texture.actualHeight() : stretchedHeight) {
    setTouchGroup(true);
    for (const stage::TexturePtr& piece : texture.pieces()) {
        pieces_.push_back(stage::make<ImageWrapper>(piece));
        pieces_.back()->setTouchable(true);
    }
    layOut();
}

void SlicedImage::setStretchedWidth(double value) {
    width_ = value;
    layOut();
}

void SlicedImage::setStretchedHeight(double value) {
    height_ = value;
    layOut();
}

void SlicedImage::layOut() {
    removeChildren();
    // The corner pieces tell how wide and high the ends stay. This reads content() because an
    // earlier layout has already set the pieces' widths and heights.
    const stage::Rect first = *pieces_.front()->content(), last = *pieces_.back()->content();
    const std::vector<double> x = places(columns_, width_, first.width, last.width);
    const std::vector<double> y = places(pieces_.size() / columns_, height_, first.height, last.height);
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        const std::size_t column = i % columns_, row = i / columns_;
        pieces_[i]->setPosition(x[column], y[row]);
        pieces_[i]->setWidth(x[column + 1] - x[column]);
        pieces_[i]->setHeight(y[row + 1] - y[row]);
        addChild(pieces_[i]);
    }
}
