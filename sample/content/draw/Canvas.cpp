/*
 * Draws shapes, gradients, text and soft shadows with cairo onto an image in memory. A Shape is
 * traced into cairo's current path, a Paint or Color becomes its source, and then the path is
 * filled, stroked or used as a clip. Text is laid out by Pango, under one lock for all canvases,
 * and drawn as outlines. Soft shadows and lights are made by hand in `mask`, which blurs a sheet
 * of coverage bytes in device pixels and paints a color through it. Methods that take a `draw`
 * function change the cairo state around that call and put it back afterwards.
 */
#include "sample/content/draw/Canvas.h"

#include <cairo.h>
#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>

#include <mutex>
#include <numeric>
#include <stdexcept>

namespace sample {

namespace {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Pattern = std::unique_ptr<cairo_pattern_t, decltype(&cairo_pattern_destroy)>;

// Starts a new path, so nothing left over from earlier drawing joins in. The path stays current
// for the fill, stroke or clip that follows.
void trace(cairo_t* cairo, const Shape& shape) {
    cairo_new_path(cairo);
    for (const auto& [kind, a, b, c] : shape.steps()) {
        switch (kind) {
        case Shape::Step::Kind::Start:
            cairo_move_to(cairo, a.x, a.y);
            break;
        case Shape::Step::Kind::Line:
            cairo_line_to(cairo, a.x, a.y);
            break;
        case Shape::Step::Kind::Curve:
            cairo_curve_to(cairo, a.x, a.y, b.x, b.y, c.x, c.y);
            break;
        case Shape::Step::Kind::Close:
            cairo_close_path(cairo);
            break;
        }
    }
}

void set(cairo_t* cairo, const Color& c) {
    cairo_set_source_rgba(cairo, c.red, c.green, c.blue, c.alpha);
}

// A flat paint uses its first stop alone, so `stops` must not be empty. Gradient points are in the
// units in force at this moment, so a gradient moves and scales along with the shape.
void set(cairo_t* cairo, const Paint& paint) {
    if (paint.kind == Paint::Kind::Flat) return set(cairo, paint.stops.front().color);
    const Pattern pattern(
        paint.kind == Paint::Kind::Linear
            ? cairo_pattern_create_linear(paint.from.x, paint.from.y, paint.to.x, paint.to.y)
            : cairo_pattern_create_radial(paint.from.x, paint.from.y, 0, paint.from.x, paint.from.y, paint.radius),
        cairo_pattern_destroy);
    for (const auto& [at, c] : paint.stops)
        cairo_pattern_add_color_stop_rgba(pattern.get(), at, c.red, c.green, c.blue, c.alpha);
    // cairo takes its own reference to the pattern, so ours may go at the end of the scope.
    cairo_set_source(cairo, pattern.get());
}

// Three box blurs come close to a round one.
void blur(std::uint8_t* data, int width, int height, int stride, int radius) {
    if (radius < 1) return;
    std::vector<std::uint8_t> line;
    // Blurs one row (step 1) or one column (step = stride) in place. It reads from a copy, because
    // the window still needs values that have already been overwritten.
    const auto pass = [&](std::uint8_t* start, int count, int step) {
        line.resize(static_cast<std::size_t>(count));
        for (int i = 0; i < count; ++i) line[static_cast<std::size_t>(i)] = start[i * step];
        // Beyond the ends counts as 0, so ink thins out towards the border of the sheet.
        const auto at = [&](int i) {
            return i < 0 || i >= count ? 0 : static_cast<int>(line[static_cast<std::size_t>(i)]);
        };
        int sum = 0;
        for (int i = -radius; i <= radius; ++i) sum += at(i);
        for (int i = 0; i < count; ++i) {
            start[i * step] = static_cast<std::uint8_t>((sum + radius) / (radius * 2 + 1));
            // Sliding the window by one adds the value that enters and drops the one that leaves,
            // so the cost does not grow with the radius.
            sum += at(i + radius + 1) - at(i - radius);
        }
    };
    for (int turn = 0; turn < 3; ++turn) {
        for (int y = 0; y < height; ++y) pass(data + y * stride, width, 1);
        for (int x = 0; x < width; ++x) pass(data + x, height, stride);
    }
}

// Letters laid out in one of our faces, as an outline that can be drawn at any place. All canvases share the fonts,
// which serve one thread at a time; fonts of a thread's own would be lost with it.
class Words final {
public:
    Words(cairo_t* cairo, const std::string& words, const Lettering& style)
        : _turn(mutex()), _cairo(cairo), _style(style), _layout(makeLayout(cairo), g_object_unref),
          _font(pango_font_description_from_string(style.face == Face::Mincho ? "BIZ UDPMincho" : "Reggae One"),
                pango_font_description_free) {
        pango_layout_set_text(_layout.get(), words.c_str(), -1);
        pango_layout_set_spacing(_layout.get(), static_cast<int>(style.leading * PANGO_SCALE));
        // This lines up the lines of a text among themselves; where the whole block stands in its
        // box is worked out in Canvas::text.
        pango_layout_set_alignment(_layout.get(), style.across < 0.3   ? PANGO_ALIGN_LEFT
                                                  : style.across < 0.7 ? PANGO_ALIGN_CENTER
                                                                       : PANGO_ALIGN_RIGHT);
    }

    // How wide the text runs, and how high its ink stands.
    Rect measure(double size) {
        // May be called again with another size. The layout keeps its own copy of the description,
        // so it must be set anew each time, and the last size measured is the one painted.
        pango_font_description_set_absolute_size(_font.get(), size * PANGO_SCALE);
        pango_layout_set_font_description(_layout.get(), _font.get());
        PangoRectangle ink, logical;
        pango_layout_get_extents(_layout.get(), &ink, &logical);
        return Rect{static_cast<double>(logical.x) / PANGO_SCALE, static_cast<double>(ink.y) / PANGO_SCALE,
                    static_cast<double>(logical.width) / PANGO_SCALE, static_cast<double>(ink.height) / PANGO_SCALE};
    }

    void paint(Point at, double top, double bottom) { // the last two say where a run of colors goes
        cairo_new_path(_cairo);
        cairo_move_to(_cairo, at.x, at.y);
        pango_cairo_layout_path(_cairo, _layout.get());
        if (_style.edge > 0) {
            set(_cairo, _style.edgeColor);
            // A stroke lies half inside the letter, where the later fill covers it. Adding the
            // weight keeps the visible edge the same: edge 4 and weight 2 reach 3 outwards, the
            // thickened letter covers 1, and 2 remain, as they do without weight.
            cairo_set_line_width(_cairo, _style.edge + _style.weight);
            cairo_stroke_preserve(_cairo);
        }
        set(_cairo, _style.lower ? Paint::linear({0, top}, {0, bottom}, {{0, _style.color}, {1, *_style.lower}})
                                 : Paint(_style.color));
        if (_style.weight > 0) {
            cairo_set_line_width(_cairo, _style.weight);
            cairo_stroke_preserve(_cairo);
        }
        cairo_fill(_cairo);
    }

private:
    static std::mutex& mutex() {
        static std::mutex one;
        return one;
    }

    struct Fonts {
        PangoFontMap* const map = pango_cairo_font_map_new();
        // The map goes first, as it still holds fontconfig's objects when FcFini tears the library
        // down.
        ~Fonts() {
            g_object_unref(map);
            FcFini();
        }
    };

    static PangoLayout* makeLayout(cairo_t* cairo) {
        // Built at the first text, with the lock already held, and then used by every thread.
        static const Fonts fonts;
        const std::unique_ptr<PangoContext, decltype(&g_object_unref)> context(pango_font_map_create_context(fonts.map),
                                                                               g_object_unref);
        const std::unique_ptr<cairo_font_options_t, decltype(&cairo_font_options_destroy)> options(
            cairo_font_options_create(), cairo_font_options_destroy);
        // Without hinting and rounded metrics, the width of a text grows in step with its size,
        // which Canvas::text relies on to shrink it in one go.
        cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
        pango_cairo_context_set_font_options(context.get(), options.get());
        pango_cairo_update_context(cairo, context.get());
        // The layout holds its own reference to the context, which therefore outlives the pointer
        // above.
        return pango_layout_new(context.get());
    }

    // Must stay the first member: members are built in this order and destroyed in reverse, so the
    // lock is taken before any Pango object is made and released after the last one is freed.
    std::scoped_lock<std::mutex> _turn;
    cairo_t* _cairo;
    // Only a reference, so the lettering has to outlive this object.
    const Lettering& _style;
    std::unique_ptr<PangoLayout, decltype(&g_object_unref)> _layout;
    std::unique_ptr<PangoFontDescription, decltype(&pango_font_description_free)> _font;
};

} // namespace

Paint Paint::linear(Point from, Point to, std::vector<Stop> stops) {
    Paint paint(Color{});
    paint.kind = Kind::Linear, paint.from = from, paint.to = to, paint.stops = std::move(stops);
    return paint;
}

Paint Paint::radial(Point centre, double radius, std::vector<Stop> stops) {
    Paint paint(Color{});
    paint.kind = Kind::Radial, paint.from = centre, paint.radius = radius, paint.stops = std::move(stops);
    return paint;
}

Paint Paint::down(const Rect& r, const Color& top, const Color& bottom) {
    return linear({r.x, r.y}, {r.x, r.bottom()}, {{0, top}, {1, bottom}});
}

Canvas::Canvas(double width, double height, double scale) : _width(width), _height(height) {
    const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(std::lround(width * scale)),
                                                     static_cast<int>(std::lround(height * scale))),
                          cairo_surface_destroy);
    // The context keeps the surface alive after `surface` goes. As it is held by a shared_ptr, a
    // copied Canvas draws on the same image as the first.
    _cairo.reset(cairo_create(surface.get()), cairo_destroy);
    // A surface that could not be made passes its error on to the context, so this one check
    // covers both.
    if (cairo_status(cairo()) != CAIRO_STATUS_SUCCESS) throw std::runtime_error("no canvas of this size");
    // From here on callers draw in points: 100 by 50 at scale 2 is an image of 200 by 100 pixels.
    cairo_scale(cairo(), scale, scale);
    cairo_set_line_join(cairo(), CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(cairo(), CAIRO_LINE_CAP_ROUND);
}

// The size is in pixels, not points, and the colors stay multiplied by their alpha, as cairo
// stores them.
stage::Pixels Canvas::pixels() const {
    cairo_surface_t* surface = cairo_get_target(cairo());
    cairo_surface_flush(surface);
    stage::Pixels result(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    const std::uint8_t* data = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x) {
            const std::uint8_t* from = data + y * stride + x * 4;
            std::uint8_t* to = result.at(x, y);
            // cairo keeps blue, green, red, alpha in memory here; the result wants red first.
            to[0] = from[2], to[1] = from[1], to[2] = from[0], to[3] = from[3];
        }
    return result;
}

void Canvas::fill(const Shape& shape, const Paint& paint) {
    trace(cairo(), shape);
    set(cairo(), paint);
    cairo_fill(cairo());
}

void Canvas::line(const Shape& shape, const Paint& paint, double width) {
    trace(cairo(), shape);
    set(cairo(), paint);
    cairo_set_line_width(cairo(), width);
    cairo_stroke(cairo());
}

// The order matters: shadow, light and rim lie over the fill, and the outline comes last to cover
// their borders. With soft 8, `reach` is 4.8: the shadow comes from 4.8 up and to the left and so
// lies at the lower right, while the light comes from 3.36 down and to the right and lies at the
// upper left.
void Canvas::solid(const Shape& shape, const Paint& paint, const Finish& finish) {
    fill(shape, paint);
    const double reach = finish.soft * 0.6;
    if (finish.shadow > 0) shade(shape, Color(0x241230, finish.shadow), {-reach, -reach}, finish.soft);
    if (finish.light > 0) shade(shape, Color(0xFFF0C8, finish.light), {reach * 0.7, reach * 0.7}, finish.soft * 0.6);
    if (finish.rim > 0) shade(shape, Color(0xA8D8FF, finish.rim), {-reach * 0.5, 0}, finish.soft * 0.3);
    if (finish.outline > 0) line(shape, finish.ink, finish.outline);
}

void Canvas::shade(const Shape& shape, const Color& color, Point from, double soft) {
    mask(shape, color, from, soft, true);
}

void Canvas::cast(const Shape& shape, const Color& color, Point by, double soft) {
    mask(shape, color, by, soft, false);
}

void Canvas::erase(const Shape& shape) {
    cairo_set_operator(cairo(), CAIRO_OPERATOR_DEST_OUT);
    fill(shape, colors::white);
    // The operator stays set on the context, and the other methods count on OVER.
    cairo_set_operator(cairo(), CAIRO_OPERATOR_OVER);
}

void Canvas::glow(Point centre, double radius, const Color& color) {
    fill(circle(centre, radius), Paint::radial(centre, radius,
                                               {{0, color},
                                                {0.2, color.faded(0.72)},
                                                {0.45, color.faded(0.34)},
                                                {0.7, color.faded(0.11)},
                                                {1, color.faded(0)}}));
}

void Canvas::rings(Point centre, double radius, int count, const Color& color, double width) {
    for (int i = 1; i <= count; ++i) {
        // With 4 rings of width 2, the innermost has share 0.25 and width 2.1, the outermost share
        // 1 and width 1.2, so they grow thinner and fainter outwards.
        const double share = static_cast<double>(i) / count;
        line(circle(centre, radius * share), color.faded(1.1 - share), width * (1.2 - 0.6 * share));
    }
}

void Canvas::text(const std::string& words, const Rect& place, const Lettering& style) {
    Words layout(cairo(), words, style);
    Rect size = layout.measure(style.size);
    // Half of the edge sticks out on either side of the letters.
    const double room = place.width - style.edge;
    // A text 200 wide at size 24 with room for 150 is set again at 18. The height of the box is
    // not looked at.
    if (size.width > room) size = layout.measure(style.size * room / size.width);
    const double y = place.y + (place.height - size.height) * style.down;
    // `paint` wants the corner of the layout, but the ink begins `size.y` below it; taking that
    // off puts the ink itself at y. The run of colors then spans just the ink.
    layout.paint({place.x + (place.width - size.width) * style.across - size.x, y - size.y}, y, y + size.height);
}

// Here `pen` is the corner of the layout, not of the ink, so words of one size written at the same
// height share a baseline. The returned width tells how far to move the pen for the next piece.
double Canvas::write(const std::string& words, Point pen, const Lettering& style) {
    Words layout(cairo(), words, style);
    const Rect size = layout.measure(style.size);
    layout.paint(pen, pen.y, pen.y + style.size);
    return size.width;
}

void Canvas::within(const Shape& shape, const std::function<void()>& draw) {
    cairo_save(cairo());
    trace(cairo(), shape);
    // The new clip is cut with the one already in force, so nested calls can only narrow it.
    cairo_clip(cairo());
    draw();
    cairo_restore(cairo());
}

void Canvas::placed(const Matrix& m, const std::function<void()>& draw) {
    cairo_save(cairo());
    const cairo_matrix_t matrix{m.a, m.b, m.c, m.d, m.tx, m.ty};
    // Applied on top of the current matrix, so placements nest.
    cairo_transform(cairo(), &matrix);
    draw();
    cairo_restore(cairo());
}

void Canvas::veiled(double opacity, const std::function<void()>& draw) {
    // All is drawn at full strength on a sheet of its own first; faded one by one, overlapping
    // shapes would show through each other.
    cairo_push_group(cairo());
    draw();
    cairo_pop_group_to_source(cairo());
    cairo_paint_with_alpha(cairo(), opacity);
}

void Canvas::recolor(const std::function<Color(const Color&)>& change) {
    // This is the surface the context was made for, even while `veiled` has a group open. The
    // pixels are changed directly, so neither clip nor matrix has a say.
    cairo_surface_t* surface = cairo_get_target(cairo());
    cairo_surface_flush(surface);
    std::uint8_t* data = cairo_image_surface_get_data(surface);
    const int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface),
              stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            std::uint8_t* const pixel = data + y * stride + x * 4; // blue, green, red, alpha
            // Skips clear pixels, which have no color to change and would divide by zero.
            if (pixel[3] == 0) continue;
            const double alpha = pixel[3];
            Color color;
            color.red = pixel[2] / alpha, color.green = pixel[1] / alpha, color.blue = pixel[0] / alpha;
            const Color changed = change(color);
            // Multiplies by alpha again: with alpha 128, a stored 64 is read as 0.5, and a part
            // changed to 1 is stored as 128. The clamp keeps a part from exceeding its alpha,
            // which this format does not allow.
            const auto stored = [alpha](double part) {
                return static_cast<std::uint8_t>(std::lround(std::clamp(part, 0.0, 1.0) * alpha));
            };
            pixel[0] = stored(changed.blue), pixel[1] = stored(changed.green), pixel[2] = stored(changed.red);
        }
    cairo_surface_mark_dirty(surface);
}

void Canvas::picture(const Canvas& other, const Rect& place, double opacity) {
    cairo_surface_t* surface = cairo_get_target(other.cairo());
    cairo_save(cairo());
    cairo_translate(cairo(), place.x, place.y);
    // Measured in the other canvas's pixels, so its own scale drops out: an image of 200 pixels in
    // a place 50 wide is drawn at a quarter.
    cairo_scale(cairo(), place.width / cairo_image_surface_get_width(surface),
                place.height / cairo_image_surface_get_height(surface));
    cairo_set_source_surface(cairo(), surface, 0, 0);
    // The filter belongs to the source pattern, so it has to be set after the source.
    cairo_pattern_set_filter(cairo_get_source(cairo()), CAIRO_FILTER_GOOD);
    cairo_paint_with_alpha(cairo(), opacity);
    cairo_restore(cairo());
}

void Canvas::mask(const Shape& shape, const Color& color, Point by, double soft, bool inside) {
    cairo_matrix_t matrix;
    cairo_get_matrix(cairo(), &matrix);
    // The root of the determinant is the mean scale of the matrix, also when it turns or mirrors.
    const double scale = std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx));
    // Turns the shift into pixels, leaving out the matrix's translation.
    cairo_matrix_transform_distance(&matrix, &by.x, &by.y);
    // Three blurs of this radius spread ink by three times as much, hence the margin. At scale 2,
    // soft 8 gives radius 8; a shift of -4.8 becomes -10 pixels, and the margin is 24 + 10 + 2 =
    // 36.
    const int radius = static_cast<int>(std::lround(soft * scale / 2)), dx = static_cast<int>(std::lround(by.x)),
              dy = static_cast<int>(std::lround(by.y)), margin = radius * 3 + std::max(std::abs(dx), std::abs(dy)) + 2;

    // Only what the clip lets through is worth blurring.
    const Rect r = Matrix{matrix.xx, matrix.yx, matrix.xy, matrix.yy, matrix.x0, matrix.y0}.boxOf(shape.box());
    double left = 0, top = 0, right = 0, bottom = 0;
    cairo_save(cairo());
    // Without a matrix the clip is told in device pixels, and the sheet is later laid down pixel
    // for pixel.
    cairo_identity_matrix(cairo());
    cairo_clip_extents(cairo(), &left, &top, &right, &bottom);
    // The clip is widened by the margin, as ink just outside it can still blur or move into view.
    const Rect seen = r.cut({left - margin, top - margin, right - left + margin * 2, bottom - top + margin * 2});
    if (seen.empty()) return cairo_restore(cairo());
    const int x0 = static_cast<int>(std::floor(seen.x)) - margin, y0 = static_cast<int>(std::floor(seen.y)) - margin;
    const int width = static_cast<int>(std::ceil(seen.right())) + margin - x0,
              height = static_cast<int>(std::ceil(seen.bottom())) + margin - y0;

    const Surface sheet(cairo_image_surface_create(CAIRO_FORMAT_A8, width, height), cairo_surface_destroy);
    {
        const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen(cairo_create(sheet.get()), cairo_destroy);
        // The shape goes through the canvas's matrix first and is then moved so that pixel (x0,
        // y0) falls on the sheet's corner.
        cairo_translate(pen.get(), -x0, -y0);
        cairo_transform(pen.get(), &matrix);
        trace(pen.get(), shape);
        cairo_fill(pen.get());
    }
    cairo_surface_flush(sheet.get());
    std::uint8_t* data = cairo_image_surface_get_data(sheet.get());
    const int stride = cairo_image_surface_get_stride(sheet.get());
    const std::vector<std::uint8_t> sharp(data, data + static_cast<std::ptrdiff_t>(stride) * height);
    blur(data, width, height, stride, radius);
    // A second copy is needed because the loop writes to `data` while it looks up blurred values
    // at shifted places.
    const std::vector<std::uint8_t> blurred(data, data + static_cast<std::ptrdiff_t>(stride) * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const int sx = x - dx, sy = y - dy;
            const int moved = sx < 0 || sy < 0 || sx >= width || sy >= height
                                  ? 0
                                  : blurred[static_cast<std::size_t>(sy) * static_cast<std::size_t>(stride) +
                                            static_cast<std::size_t>(sx)];
            std::uint8_t& pixel = data[y * stride + x];
            const int own =
                sharp[static_cast<std::size_t>(y) * static_cast<std::size_t>(stride) + static_cast<std::size_t>(x)];
            // Inside, the shape's own coverage is kept where the moved blur is weak: 255 under a
            // blur of 100 leaves 155, and outside the shape it stays 0. Otherwise the moved blur
            // is taken as it is, also beneath the shape.
            pixel = static_cast<std::uint8_t>(inside ? own * (255 - moved) / 255 : moved);
        }
    cairo_surface_mark_dirty(sheet.get());
    set(cairo(), color);
    cairo_mask_surface(cairo(), sheet.get(), x0, y0);
    cairo_restore(cairo());
}

} // namespace sample
