/*
 * Draws a laid out text into RGBA pixels whose colors are already multiplied by their alpha, using
 * FreeType for the glyphs and a box blur for the shadow. inkArea finds the pixels a text will
 * touch and drawText fills such an area; both place glyphs through eachGlyph, so they agree if
 * given the same layout, shadow and scale. They share one cache of glyph pictures, which has no
 * lock, so calls must not overlap. Only inkArea trims that cache; drawing alone lets it grow.
 */
#include "stage/text/raster.h"

#include "stage/text/Faces.h"

#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>
#include <cstring>
#include <numbers>
#include <unordered_map>

namespace stage {
namespace {

constexpr int STEPS = 4; // places of a glyph within a pixel; whole ones would space small letters unevenly

// What every stroke gains in width, in 64ths of a pixel as the size is. Whatever the font's weight, there is a little:
// strokes thinner than a pixel would turn brown letters grey.
int strokeGain(const Faces::Face& face, std::uint32_t size) {
    // With a weight of 0, a size of 16 pixels gains 16/64, a quarter of a pixel; from 20 pixels on
    // this least gain stays at 20/64.
    return std::max(static_cast<int>(size * face.weight), std::min(static_cast<int>(size / 64), 20));
}

struct GlyphPicture {
    int left = 0, top = 0, width = 0, height = 0; // from the pen; rows count downwards
    std::vector<std::uint8_t> coverage;
};

class GlyphPictures final {
public:
    // The pictures stay until the next call of `tidy`.
    const GlyphPicture& get(int face, std::uint32_t glyph, double pixels, int step) {
        // Rounding to 64ths lets nearly equal sizes share a picture; the upper bound is 2048
        // pixels.
        const auto size = static_cast<std::uint32_t>(std::clamp(std::lround(pixels * 64), 1L, 1L << 17));
        // The size takes the upper 32 bits, then come 8 for the face, 8 for the step and 16 for
        // the glyph. Values must fit their fields, or two glyphs would share a key.
        const std::uint64_t key =
            std::uint64_t{size} << 32 | std::uint64_t(face) << 24 | std::uint64_t(step) << 16 | glyph;
        const auto [entry, isNew] = _pictures.try_emplace(key);
        if (isNew) {
            // A glyph that fails to draw is kept as an empty picture and not tried again.
            // References to entries outlast later insertions, as the map never moves its elements.
            entry->second = draw(face, glyph, size, step);
            _bytes += entry->second.coverage.size() + sizeof *entry;
        }
        return entry->second;
    }
    void tidy() {
        constexpr std::size_t MOST_BYTES = 16 << 20;
        if (_bytes < MOST_BYTES) return;
        // Everything goes at once, which ends every reference from get; hence no call may come
        // while glyphs are being walked.
        _pictures.clear();
        _bytes = 0;
    }

private:
    static GlyphPicture draw(int faceIndex, std::uint32_t glyph, std::uint32_t size, int step) {
        const FT_Face face = Faces::instance()[faceIndex].glyphs;
        // At 72 dots per inch a point is a pixel, so the size passes unchanged. It is set for each
        // drawing because one face serves many sizes. Light hinting leaves the horizontal shape
        // alone, which the steps within a pixel rely on.
        if (FT_Set_Char_Size(face, size, size, 72, 72) != 0 ||
            FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) {
            return {};
        }
        FT_Outline& outline = face->glyph->outline;
        const int gain = strokeGain(Faces::instance()[faceIndex], size);
        FT_Outline_Embolden(&outline, gain);
        // Emboldening grows the outline to the right and upwards, so half the gain is taken back
        // to keep it centred. Step 3 with a gain of 16 moves it right by 48 - 8 = 40 64ths.
        FT_Outline_Translate(&outline, step * 64 / STEPS - gain / 2, -gain / 2);
        if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        GlyphPicture picture{face->glyph->bitmap_left,
                             -face->glyph->bitmap_top,
                             static_cast<int>(bitmap.width),
                             static_cast<int>(bitmap.rows),
                             {}};
        picture.coverage.reserve(std::size_t{bitmap.width} * bitmap.rows);
        for (unsigned row = 0; row < bitmap.rows; ++row) {
            // Rows in the bitmap lie a pitch apart, which may exceed the width; copied without the
            // padding, they let blit step by width.
            const std::uint8_t* const from = bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch;
            picture.coverage.insert(picture.coverage.end(), from, from + bitmap.width);
        }
        return picture;
    }

    std::unordered_map<std::uint64_t, GlyphPicture> _pictures;
    std::size_t _bytes = 0;
};

GlyphPictures& pictures() {
    // Never destroyed, so it still works while other static objects are torn down.
    static auto* const all = new GlyphPictures;
    return *all;
}

// Calls back with every glyph that has a picture, and where its top left pixel comes to lie.
template <class Function> void eachGlyph(const TextLayout& layout, double scale, Function&& call) {
    for (const TextLayout::Glyph& glyph : layout.glyphs) {
        const TextLayout::Ink& ink = layout.inks[glyph.ink];
        const long quarters = std::lround(glyph.x * scale * STEPS);
        // Rounds down for negative places too, so that the step stays within 0 to 3: -1 quarter
        // gives pixel -1 and step 3, where plain division would give pixel 0 and step -1.
        const long x = quarters >= 0 ? quarters / STEPS : -((STEPS - 1 - quarters) / STEPS);
        const GlyphPicture& picture =
            pictures().get(ink.face, glyph.id, ink.style.size * scale, static_cast<int>(quarters - x * STEPS));
        // Blanks and failed glyphs neither draw nor widen the ink area.
        if (picture.coverage.empty()) continue;
        call(picture, ink.style.color, static_cast<int>(x) + picture.left,
             static_cast<int>(std::lround(glyph.y * scale)) + picture.top);
    }
}

std::uint8_t part(unsigned value, unsigned of255) {
    // Divides by 255 with rounding, without a division: 200 at 128 gives 100, and 255 at 255 stays
    // 255. Both values must be at most 255.
    const unsigned product = value * of255 + 128;
    return static_cast<std::uint8_t>((product + (product >> 8)) >> 8);
}

using Rgba = std::array<std::uint8_t, 4>;

// A color at every coverage, multiplied by it.
class Paint final {
public:
    explicit Paint(std::uint32_t color) : _color(color) {
        for (unsigned coverage = 0; coverage < 256; ++coverage) {
            _shades[coverage] = {part(color >> 16 & 255, coverage), part(color >> 8 & 255, coverage),
                                 part(color & 255, coverage), static_cast<std::uint8_t>(coverage)};
        }
    }
    [[nodiscard]] std::uint32_t color() const { return _color; }
    [[nodiscard]] const Rgba& operator[](std::uint8_t coverage) const { return _shades[coverage]; }

private:
    std::uint32_t _color;
    std::array<Rgba, 256> _shades;
};

void blit(const GlyphPicture& glyph, const Paint& paint, int left, int top, Pixels& onto) {
    // Cuts the glyph to the canvas: at left -2, a width of 8 on a canvas of 5 leaves columns 2 to
    // 6.
    const int firstRow = std::max(0, -top), lastRow = std::min(glyph.height, onto.height - top);
    const int first = std::max(0, -left), last = std::min(glyph.width, onto.width - left);
    for (int row = firstRow; row < lastRow; ++row) {
        const std::uint8_t* const coverage = glyph.coverage.data() + static_cast<std::ptrdiff_t>(row) * glyph.width;
        std::uint8_t* below = onto.at(left + first, top + row);
        for (int column = first; column < last; ++column, below += 4) {
            if (coverage[column] == 0) continue;
            Rgba pixel = paint[coverage[column]];
            if (below[3] != 0) { // neighbours touch
                // The old pixel shows through by what the new one leaves open, so no sum passes
                // 255. Alpha must come last, since the other channels still need the new glyph's
                // own coverage in pixel[3].
                for (std::size_t i = 0; i < 4; ++i) pixel[i] = std::uint8_t(pixel[i] + part(below[i], 255U - pixel[3]));
            }
            std::memcpy(below, pixel.data(), 4);
        }
    }
}

// Averages a value with its neighbours; the ends of the box may cover parts of them.
struct Box {
    int side = 1; // how far it reaches
    float whole = 1, ends = 0;

    explicit Box(double pixels) {
        if (pixels <= 1) return;
        // The weights add up to one. For 4 pixels side is 2, whole 0.25 and ends 0.125: three
        // inner pixels and two ends make 0.75 + 0.25. Up to 1 pixel the value passes unchanged,
        // but side stays 1, as the running sums need a neighbour.
        side = static_cast<int>(std::ceil((pixels - 1) / 2));
        whole = static_cast<float>(1 / pixels);
        ends = static_cast<float>(((pixels - 1) / 2 - (side - 1)) / pixels);
    }
};

struct Shade {
    Box across, down;
    int offset; // right and down
    int margin; // all that it covers round the glyphs

    // The margin is computed from the boxes and the offset, so it must stay declared after them. A
    // distance of 4 at scale 2 gives 8 * 0.707, rounded to 6 pixels each way.
    Shade(const TextShadow& shadow, double scale)
        : across(shadow.blurX * scale), down(shadow.blurY * scale),
          offset(static_cast<int>(std::lround(shadow.distance * scale * std::numbers::sqrt2 / 2))),
          margin(std::abs(offset) + std::max(across.side, down.side)) {}
};

// The glyphs, less their margin, above their shadow.
Pixels shaded(const Pixels& glyphs, const Shade& shade, const TextShadow& shadow) {
    const int margin = shade.margin, width = glyphs.width - 2 * margin, height = glyphs.height - 2 * margin;
    const auto columns = static_cast<std::size_t>(width);
    const Box &across = shade.across, &down = shade.down;

    // Blurred across first, with down.side extra rows above and below for the pass downwards.
    std::vector<float> rows(columns * static_cast<std::size_t>(height + 2 * down.side));
    float* to = rows.data();
    for (int row = 0; row < height + 2 * down.side; ++row) {
        // Shadow falling right and down takes its coverage from the left and above; the 3 picks
        // the alpha byte. The margin keeps these reads inside the picture.
        const std::uint8_t* from =
            glyphs.at(margin - shade.offset - across.side, margin - shade.offset - down.side + row) + 3;
        const int far = 8 * across.side;
        int sum = 0; // of what the box covers fully
        for (int i = 1; i < 2 * across.side; ++i) sum += from[std::ptrdiff_t{4} * i];
        for (int x = 0; x < width; ++x, from += 4) {
            *to++ = static_cast<float>(sum) * across.whole + static_cast<float>(from[0] + from[far]) * across.ends;
            // One pixel enters and one leaves, so the cost per pixel does not depend on the blur.
            sum += from[far] - from[4];
        }
    }

    Pixels result(width, height);
    const Paint paint(shadow.color);
    const auto opacity = static_cast<float>(shadow.alpha * shadow.strength);
    std::vector<float> sums(columns);
    // Fills the sums for the first row: the inner rows alone, as the two end rows are weighed
    // apart.
    for (int i = 1; i < 2 * down.side; ++i) {
        for (std::size_t x = 0; x < columns; ++x) sums[x] += rows[static_cast<std::size_t>(i) * columns + x];
    }
    for (int y = 0; y < height; ++y) {
        const float* const first = rows.data() + static_cast<std::size_t>(y) * columns;
        const float* const last = first + static_cast<std::size_t>(2 * down.side) * columns;
        const std::uint8_t* above = glyphs.at(margin, margin + y);
        std::uint8_t* pixel = result.at(0, y);
        for (std::size_t x = 0; x < columns; ++x, above += 4, pixel += 4) {
            const float value = (sums[x] * down.whole + (first[x] + last[x]) * down.ends) * opacity;
            // Must follow the use of the sum: the lower end row becomes an inner one, and the
            // first inner row becomes the upper end.
            sums[x] += last[x] - first[x + columns];
            // A strength above one can push the value past 255.
            const auto below = static_cast<unsigned>(std::clamp(value + 0.5F, 0.0F, 255.0F));
            // The shadow gets just what the glyph's alpha leaves open, so adding the two cannot
            // overflow.
            const Rgba& color = paint[part(below, 255U - above[3])];
            for (std::size_t i = 0; i < 4; ++i) pixel[i] = static_cast<std::uint8_t>(above[i] + color[i]);
        }
    }
    return result;
}

} // namespace

PixelArea inkArea(const TextLayout& layout, const std::optional<TextShadow>& shadow, double scale) {
    // Comes before the walk, while no picture is in use.
    pictures().tidy();
    int left = INT_MAX, top = INT_MAX, right = INT_MIN, bottom = INT_MIN;
    eachGlyph(layout, scale, [&](const GlyphPicture& picture, std::uint32_t, int x, int y) {
        left = std::min(left, x);
        top = std::min(top, y);
        right = std::max(right, x + picture.width);
        bottom = std::max(bottom, y + picture.height);
    });
    // The bounds are still inverted, so no glyph had a picture.
    if (left > right) return {};
    const int margin = shadow ? Shade(*shadow, scale).margin : 0;
    return {left - margin, top - margin, right - left + 2 * margin, bottom - top + 2 * margin};
}

Pixels drawText(const TextLayout& layout, const std::optional<TextShadow>& shadow, double scale,
                const PixelArea& area) {
    std::optional<Shade> shade;
    if (shadow) shade.emplace(*shadow, scale);
    // Glyphs outside the area throw their shadow into it.
    const int margin = shade ? shade->margin : 0;
    // Must start out transparent, since blit reads what lies below. shaded takes the same margin
    // off again to get back to the area's size.
    Pixels glyphs(area.width + 2 * margin, area.height + 2 * margin);
    std::optional<Paint> paint;
    eachGlyph(layout, scale, [&](const GlyphPicture& picture, std::uint32_t color, int x, int y) {
        // Building a paint fills 256 shades, so it is kept until the color changes from one glyph
        // to the next.
        if (!paint || paint->color() != color) paint.emplace(color);
        blit(picture, *paint, x - area.x + margin, y - area.y + margin, glyphs);
    });
    return shade ? shaded(glyphs, *shade, *shadow) : glyphs;
}

} // namespace stage
