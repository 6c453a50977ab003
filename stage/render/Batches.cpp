#include "stage/render/Batches.h"

#include "stage/render/Pages.h"
#include "stage/render/Sheet.h"

#include <cmath>
#include <utility>

namespace stage {
namespace {

// The last row of every page is white, and coordinates beyond the edge show it: so plain rectangles fit in any batch.
constexpr float WHITE_U = 0.5F, WHITE_V = 2;

// Such rectangles cost more to look up in a page than a batch of their own.
constexpr double LARGE = 128 * 128; // pixels

// Of an upright piece larger than this, only the blocks of the picture in which it shows anything are drawn. A ring or
// a vignette across the whole screen is mostly hole.
constexpr double HUGE_PIECE = 256 * 256, BLOCK = 32; // pixels

constexpr double ALIGNED = 1e-3; // pixels: an edge that leans less than this does not lean

constexpr int OPEN_GROUP = -1; // in place of the pass, which is not known yet

// Adding and subtracting such a large number rounds to whole steps, faster than a rounding function.
constexpr double WHOLE = 0x1.8p52, STEPS_OF_256TH = 0x1.8p44;

// The first pixel whose middle lies behind the edge, as the GPU counts. Two pieces that share an edge may have got it
// by different sums; the shift keeps their tiny difference away from the middles of pixels, where it would tell.
double wholePixel(double edge) {
    return edge - 0x1p-9 + WHOLE - WHOLE;
}

// Rounds the corners of turned pieces, so that neighbours meet in exactly the same point.
double snapped(double position) {
    return position + STEPS_OF_256TH - STEPS_OF_256TH;
}

std::uint32_t packed(std::uint32_t color, const DrawState& state) {
    const auto alpha = static_cast<std::uint32_t>(std::lrint(std::clamp(state.alpha, 0.0, 1.0) * 255));
    // With premultiplied colors, additive blending is just an alpha of 0, so it needs no batch of its own.
    const std::uint32_t cover = state.blend == Blend::Add ? 0 : alpha << 24;
    const auto part = [&](int shift) { return ((color >> shift & 0xFF) * alpha + 127) / 255; };
    return part(16) | part(8) << 8 | part(0) << 16 | cover;
}

// One direction of an upright piece on whole pixels, with the texels at its two edges.
struct Span {
    double from = 0, to = 0, texelFrom = 0, texelTo = 0;

    Span(double start, double end, double texelStart, double texelEnd, bool smooth) {
        if (end < start) {
            std::swap(start, end);
            std::swap(texelStart, texelEnd);
        }
        from = wholePixel(start), to = wholePixel(end);
        texelFrom = texelStart, texelTo = texelEnd;
        const double pixels = to - from, texels = std::abs(texelEnd - texelStart);
        if (pixels < 1 || (pixels == texels && !smooth)) return; // one texel for each pixel
        // What the first and the last pixel show must not reach over the edge, where a neighbour on the sheet begins.
        const double inset = std::min(0.5, texels / 2);
        const double least = std::min(texelStart, texelEnd) + inset, most = std::max(texelStart, texelEnd) - inset;
        const double step = (texelEnd - texelStart) / (end - start);
        const double first = std::clamp(texelStart + (from + 0.5 - start) * step, least, most);
        const double last = std::clamp(texelStart + (to - 0.5 - start) * step, least, most);
        const double half = pixels > 1 ? (last - first) / (pixels - 1) / 2 : 0;
        texelFrom = first - half, texelTo = last + half;
    }
};

} // namespace

// One direction of a piece in its own space, with the texels at its two ends.
struct Batches::Axis {
    double from, to, texelFrom, texelTo;

    // The stored part begins and ends at these shares of the untrimmed picture; the ends show the picture at `first`
    // and `last`. Answers false when nothing of the stored part remains.
    bool narrow(double storedFrom, double storedTo, double first, double last) {
        const double low = std::max(storedFrom, std::min(first, last));
        const double high = std::min(storedTo, std::max(first, last));
        if (!(low < high)) return false;
        const auto texel = [&, start = texelFrom, size = texelTo - texelFrom](double share) {
            return start + (share - storedFrom) / (storedTo - storedFrom) * size;
        };
        const auto place = [&, start = from, size = to - from](double share) {
            return start + (share - first) / (last - first) * size;
        };
        *this = {place(low), place(high), texel(low), texel(high)};
        return true;
    }
};

void Batches::begin(int width, int height, Pages& pages) {
    _pages = &pages;
    pages.begin();
    _batches.clear();
    _passes = 0;
    _quads = 0;
    _clips.assign(1, {0, 0, static_cast<double>(width), static_cast<double>(height)});
}

void Batches::setView(const Rect& area) {
    _group.reset();
    _clips.resize(1);
    _clips.push_back(_clips.front().cut(
        {wholePixel(area.x), wholePixel(area.y), wholePixel(area.right()), wholePixel(area.bottom())}));
}

void Batches::fill(std::uint32_t color) {
    if (!_clips.back().empty()) _batches.push_back({.clip = _clips.back(), .firstQuad = _quads, .fill = color});
}

void Batches::pushClip(const DrawState& state, const Rect& area) {
    const Rect box = state.matrix.boxOf(area);
    _clips.push_back(
        _clips.back().cut({wholePixel(box.x), wholePixel(box.y), wholePixel(box.right()), wholePixel(box.bottom())}));
}

void Batches::popClip() {
    _clips.pop_back();
}

void Batches::pushGroup(const DrawState& state) {
    const PixelBox& seen = _clips.back();
    _group = {_batches.size(), _quads, packed(0xFFFFFF, state), {seen.right, seen.bottom, seen.left, seen.top}};
}

// All groups stand side by side on the layer, since every change between layer and canvas is slow.
void Batches::popGroup() {
    const auto [firstBatch, firstQuad, tint, box] = *std::exchange(_group, std::nullopt);
    if (box.empty()) return;
    const Point room = roomOnLayer(box);
    const double right = room.x - box.left, down = room.y - box.top;
    for (std::size_t i = firstBatch; i < _batches.size(); ++i) {
        const PixelBox clip = _batches[i].clip.cut(box);
        _batches[i].clip = {clip.left + right, clip.top + down, clip.right + right, clip.bottom + down};
        _batches[i].pass = _passes;
    }
    for (std::size_t i = firstQuad * 4; i < _quads * 4; ++i)
        _vertices[i].x += static_cast<float>(right), _vertices[i].y += static_cast<float>(down);

    _batches.push_back({.shader = Shader::OneTint, .clip = box, .firstQuad = _quads, .tint = tint, .showsLayer = true});
    Vertex* const to = addQuad();
    for (int i = 0; i < 4; ++i) {
        const double x = i % 2 ? box.right : box.left, y = i / 2 ? box.bottom : box.top;
        to[i] = {static_cast<float>(x), static_cast<float>(y), static_cast<float>((x + right) / _clips.front().right),
                 static_cast<float>((y + down) / _clips.front().bottom), tint};
    }
}

// In rows from top to bottom. When it is full, another pass begins with it clear.
Point Batches::roomOnLayer(const PixelBox& box) {
    const double width = box.right - box.left, height = box.bottom - box.top;
    if (_shelf.left + width > _clips.front().right) _shelf = {0, _shelf.bottom, 0, _shelf.bottom};
    if (_passes == 0 || _shelf.top + height > _clips.front().bottom) _shelf = {}, ++_passes;
    const Point room{_shelf.left, _shelf.top};
    _shelf.left += width;
    _shelf.bottom = std::max(_shelf.bottom, _shelf.top + height);
    return room;
}

bool Batches::sees(const DrawState& state, const Rect& area) const {
    const Rect box = state.matrix.boxOf(area);
    return !_clips.back().cut({box.x, box.y, box.right(), box.bottom()}).empty();
}

// Where the corners of a piece lie, row by row, and the texels there.
struct Batches::Piece {
    PixelBox box;
    double x[4], y[4], u[4], v[4];
    bool upright = false; // on whole pixels, and its texels a rectangle

    Piece(const DrawState& state, const Axis& across, const Axis& down, const std::array<Point, 4>* texels = nullptr) {
        const Matrix& m = state.matrix;
        const Point start = m * Point{across.from, down.from};
        const double width = across.to - across.from, height = down.to - down.from;
        const Point right{m.a * width, m.b * width}, below{m.c * height, m.d * height};
        if (std::abs(right.y) < ALIGNED && std::abs(below.x) < ALIGNED && !texels) {
            const Span wide(start.x, start.x + right.x, across.texelFrom, across.texelTo, state.smooth);
            const Span high(start.y, start.y + below.y, down.texelFrom, down.texelTo, state.smooth);
            upright = true;
            box = {wide.from, high.from, wide.to, high.to};
            set({wide.from, wide.to, wide.from, wide.to}, {high.from, high.from, high.to, high.to});
            setTexels(wide.texelFrom, wide.texelTo, high.texelFrom, high.texelTo);
            return;
        }
        const double x0 = start.x, x1 = x0 + right.x, x2 = x0 + below.x, x3 = x1 + below.x;
        const double y0 = start.y, y1 = y0 + right.y, y2 = y0 + below.y, y3 = y1 + below.y;
        set({snapped(x0), snapped(x1), snapped(x2), snapped(x3)}, {snapped(y0), snapped(y1), snapped(y2), snapped(y3)});
        box = {std::min(std::min(x0, x1), std::min(x2, x3)), std::min(std::min(y0, y1), std::min(y2, y3)),
               std::max(std::max(x0, x1), std::max(x2, x3)), std::max(std::max(y0, y1), std::max(y2, y3))};
        if (texels) {
            for (int i = 0; i < 4; ++i) u[i] = (*texels)[i].x, v[i] = (*texels)[i].y;
            return;
        }
        // The middle of a pixel may lie anywhere in it, also right beside a neighbour on the sheet.
        const double insetX = std::clamp((across.texelTo - across.texelFrom) / 2, -0.5, 0.5);
        const double insetY = std::clamp((down.texelTo - down.texelFrom) / 2, -0.5, 0.5);
        setTexels(across.texelFrom + insetX, across.texelTo - insetX, down.texelFrom + insetY, down.texelTo - insetY);
    }

    // Texels to a pixel where these are many in both directions, else 0. Such a piece then keeps as far from its
    // neighbours on the sheet as `Shader::Reduced` looks round.
    int reduce() {
        constexpr double FEWEST = 4, MOST = 12, REACH = 0.375;
        const auto square = [](double a, double b) { return a * a + b * b; };
        const double wide = u[3] - u[0], high = v[3] - v[0];
        const double across = square(x[1] - x[0], y[1] - y[0]), down = square(x[2] - x[0], y[2] - y[0]);
        if (!(wide * wide >= across * FEWEST * FEWEST && high * high >= down * FEWEST * FEWEST)) return 0;
        if (across < 1 || down < 1) return 0; // no shape to lose
        const double least = std::sqrt(std::min(wide * wide / across, high * high / down));
        const int texels = static_cast<int>(std::min(least, MOST) / 2) * 2; // few steps make few batches
        const double inX = std::copysign(texels * REACH, wide), inY = std::copysign(texels * REACH, high);
        setTexels(u[0] + inX, u[3] - inX, v[0] + inY, v[3] - inY);
        return texels;
    }

    [[nodiscard]] bool isLarge() const { return (box.right - box.left) * (box.bottom - box.top) > LARGE; }

    // The texels of an upright piece at a column and at a row of the picture.
    [[nodiscard]] double uAt(double at) const { return u[0] + (u[3] - u[0]) * (at - x[0]) / (x[3] - x[0]); }
    [[nodiscard]] double vAt(double at) const { return v[0] + (v[3] - v[0]) * (at - y[0]) / (y[3] - y[0]); }

    // Rectangles within `seen` that hold all that an upright piece shows there. The sheet begins at `origin`.
    void findShown(const PixelBox& seen, const Sheet& sheet, Page::Place origin, std::vector<PixelBox>& parts) const {
        const auto next = [](double at, double end) { return std::min(end, (std::floor(at / BLOCK) + 1) * BLOCK); };
        parts.clear();
        for (double top = seen.top, bottom = 0; top < seen.bottom; top = bottom) {
            bottom = next(top, seen.bottom);
            const double v0 = vAt(top) - origin.y, v1 = vAt(bottom) - origin.y;
            const auto isClear = [&](double left, double right) { // with the neighbours that smoothing mixes in
                const double u0 = uAt(left) - origin.x, u1 = uAt(right) - origin.x;
                return sheet.isClear(std::min(u0, u1) - 1, std::min(v0, v1) - 1, std::max(u0, u1) + 1,
                                     std::max(v0, v1) + 1);
            };
            for (double left = seen.left, right = 0; left < seen.right; left = next(right, seen.right)) {
                right = left;
                while (right < seen.right && !isClear(right, next(right, seen.right))) right = next(right, seen.right);
                if (right == left) continue;
                const auto above = std::ranges::find_if(parts, [&](const PixelBox& part) {
                    return part.bottom == top && part.left == left && part.right == right;
                });
                if (above != parts.end()) {
                    above->bottom = bottom;
                } else {
                    parts.push_back({left, top, right, bottom});
                }
            }
        }
    }

    // Left to the GPU, a rectangle that reaches far beyond the picture would be cut into slanted triangles.
    void cutTo(const PixelBox& seen) {
        box = seen;
        setTexels(uAt(seen.left), uAt(seen.right), vAt(seen.top), vAt(seen.bottom));
        set({seen.left, seen.right, seen.left, seen.right}, {seen.top, seen.top, seen.bottom, seen.bottom});
    }

    void write(Vertex* to, double perColumn, double perRow, std::uint32_t color) const {
        for (int i = 0; i < 4; ++i) {
            to[i] = {static_cast<float>(x[i]), static_cast<float>(y[i]), static_cast<float>(u[i] * perColumn),
                     static_cast<float>(v[i] * perRow), color};
        }
    }

private:
    void set(const std::array<double, 4>& across, const std::array<double, 4>& down) {
        std::copy(across.begin(), across.end(), x);
        std::copy(down.begin(), down.end(), y);
    }
    void setTexels(double left, double right, double top, double bottom) {
        u[0] = u[2] = left, u[1] = u[3] = right;
        v[0] = v[1] = top, v[2] = v[3] = bottom;
    }
};

Vertex* Batches::add(Piece& piece, Shader shader, std::uint32_t tint, const std::shared_ptr<Page>* page,
                     int reduction) {
    const PixelBox& clip = _clips.back();
    const PixelBox box = piece.box;
    const PixelBox seen = box.cut(clip);
    if (seen.empty()) return nullptr;
    if (piece.upright && box != seen) piece.cutTo(seen);
    const int pass = _group ? OPEN_GROUP : 0;
    const auto joins = [&](const Batch& batch) {
        return batch.shader == shader && batch.pass == pass && batch.reduction == reduction && batch.quads > 0 &&
               !batch.showsLayer && (shader != Shader::OneTint || batch.tint == tint) &&
               (!page || !batch.page || batch.page == *page) && (batch.clip == clip || box.cut(batch.clip) == seen);
    };
    if (_batches.empty() || !joins(_batches.back())) {
        _batches.push_back(
            {.shader = shader, .clip = clip, .firstQuad = _quads, .tint = tint, .reduction = reduction, .pass = pass});
    }
    Batch& batch = _batches.back();
    if (page && !batch.page) batch.page = *page;
    if (_group) {
        PixelBox& all = _group->box;
        all = {std::min(all.left, std::floor(seen.left)), std::min(all.top, std::floor(seen.top)),
               std::max(all.right, std::ceil(seen.right)), std::max(all.bottom, std::ceil(seen.bottom))};
    }
    return addQuad();
}

// To the last batch.
Vertex* Batches::addQuad() {
    ++_batches.back().quads;
    if (_vertices.size() < (_quads + 1) * 4) _vertices.resize(std::max<std::size_t>(4096, _vertices.size() * 2));
    return &_vertices[_quads++ * 4];
}

// A faster shader is worth a new batch only for a large piece; small ones go on with it while their tint is the same.
Shader Batches::shaderFor(const Piece& piece, std::uint32_t tint) const {
    const Shader faster = tint == 0xFFFFFFFF ? Shader::Untinted : Shader::OneTint;
    const bool goesOn = !_batches.empty() && _batches.back().shader == faster && _batches.back().tint == tint;
    return goesOn || (piece.upright && piece.isLarge()) ? faster : Shader::Picture;
}

std::vector<std::size_t> Batches::uprightStretches() const {
    constexpr double MUCH = 512 * 512; // pixels
    std::vector<std::size_t> edges;
    std::size_t first = 0;
    double covered = 0;
    for (std::size_t i = 0; i <= _quads; ++i) {
        if (const Vertex* const at = vertices() + i * 4; i < _quads && at[0].x == at[2].x && at[0].y == at[1].y) {
            covered += std::abs((at[3].x - at[0].x) * (at[3].y - at[0].y));
            continue;
        }
        if (covered >= MUCH && first > 0) edges.push_back(first);
        if (covered >= MUCH && i < _quads) edges.push_back(i);
        first = i + 1, covered = 0;
    }
    return edges;
}

void Batches::quad(const DrawState& state, const Rect& area, std::uint32_t color) {
    Piece piece(state, {area.x, area.right(), WHITE_U, WHITE_U}, {area.y, area.bottom(), WHITE_V, WHITE_V});
    const bool large = piece.isLarge();
    const std::uint32_t tint = packed(color, state);
    // Shows and white-outs lie on an opaque ground; drawing the page beneath it would be wasted.
    if (large && piece.x[0] == piece.x[2] && piece.y[0] == piece.y[1] && tint >> 24 == 0xFF) {
        const PixelBox covered = piece.box.cut(_clips.back());
        const auto isHidden = [&](const Batch& it) {
            if (_group) return it.pass == OPEN_GROUP && it.clip.cut(covered) == it.clip;
            return it.pass != 0 || it.clip.cut(covered) == it.clip; // what has shown that group is gone already
        };
        while (!_batches.empty() && isHidden(_batches.back())) {
            _quads = _batches.back().firstQuad;
            _batches.pop_back();
        }
    }
    if (Vertex* const to = add(piece, large ? Shader::Plain : Shader::Picture, tint, nullptr)) {
        piece.write(to, 1, 1, tint);
    }
}

void Batches::image(const DrawState& state, const Rect& area, const Texture& texture, const Look& look) {
    if (!texture.sheet()) return;
    const Room& room = _pages->roomOf(texture.sheet());
    if (!room.page) return;
    const Rect& in = texture.place();
    const Rect place{in.x + room.place.x, in.y + room.place.y, in.width, in.height};
    Axis across{area.x, area.right(), place.x, place.right()}, down{area.y, area.bottom(), place.y, place.bottom()};
    std::array<Point, 4> texels;
    bool free = false; // corners that are no rectangle of the texture
    if (look.corners || texture.frame()) {
        constexpr std::array<Point, 4> all{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};
        const std::array<Point, 4>& c = look.corners ? *look.corners : all;
        const Rect frame = texture.frame().value_or(Rect{0, 0, place.width, place.height});
        free = c[0].x != c[2].x || c[1].x != c[3].x || c[0].y != c[1].y || c[2].y != c[3].y;
        if (free) {
            for (int i = 0; i < 4; ++i) texels[i] = {place.x + c[i].x * place.width, place.y + c[i].y * place.height};
        } else if (!across.narrow(-frame.x / frame.width, (place.width - frame.x) / frame.width, c[0].x, c[1].x) ||
                   !down.narrow(-frame.y / frame.height, (place.height - frame.y) / frame.height, c[0].y, c[2].y)) {
            return;
        }
    }
    Piece piece(state, across, down, free ? &texels : nullptr);
    const std::uint32_t tint = packed(look.color, state);
    if (tint == 0) return;
    const int reduction = free || look.grey || state.blend == Blend::Add ? 0 : piece.reduce(); // lights are soft anyway
    const Shader shader = look.grey ? Shader::Grey : reduction > 0 ? Shader::Reduced : shaderFor(piece, tint);
    const auto put = [&](Piece& it) {
        if (Vertex* const to = add(it, shader, tint, &room.page, reduction))
            it.write(to, 1.0 / room.page->width, 1.0 / (room.page->height + Page::WHITE_ROWS), tint);
    };
    const PixelBox seen = piece.box.cut(_clips.back());
    if (!piece.upright || seen.empty() || !((seen.right - seen.left) * (seen.bottom - seen.top) > HUGE_PIECE))
        return put(piece);
    piece.findShown(seen, *texture.sheet(), room.place, _parts);
    for (const PixelBox& box : _parts) {
        Piece part = piece;
        part.cutTo(box);
        put(part);
    }
}

} // namespace stage
