/*
 * Turns a finished figure into metal by wrapping the drawings of its parts. When a wrapped part is
 * drawn, it first goes onto an enlarged canvas of its own, its pixels are recolored there by
 * brightness, and the result is laid back in its place. Pixels close to ink take the light color
 * instead, which makes the seams shine.
 */
#include "sample/content/figures/BlackBronze.h"

#include <cairo.h>

#include <array>
#include <cmath>

namespace sample::figures {

namespace {

struct Tone {
    double at;
    Color color;
};
// Cold and with its patina, so that it is taken for metal: in warm browns a face would pass for skin.
constexpr std::array<Tone, 5> bronze = {
    {{0, 0x0C1218}, {0.3, 0x1E2E38}, {0.62, 0x2E4C54}, {0.88, 0x4E827E}, {1, 0xA8D8C4}}};

// Blends the two tones around the brightness: 0.46 lies halfway between 0.3 and 0.62, so they mix
// evenly. The tones must stay sorted by `at`.
Color cast(double brightness) {
    for (std::size_t i = 1; i < bronze.size(); ++i)
        if (brightness <= bronze[i].at)
            return bronze[i - 1].color.mixed(bronze[i].color,
                                             (brightness - bronze[i - 1].at) / (bronze[i].at - bronze[i - 1].at));
    return bronze.back().color;
}

void recast(cairo_surface_t* surface, const Color& light) {
    cairo_surface_flush(surface);
    const int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface),
              stride = cairo_image_surface_get_stride(surface);
    std::uint8_t* data = cairo_image_surface_get_data(surface);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            std::uint8_t* pixel = data + y * stride + x * 4;
            const double alpha = pixel[3];
            // Colors are stored multiplied by alpha, so they are divided by it here and multiplied
            // again below; 0 cannot divide.
            if (alpha == 0) continue;
            const double red = pixel[2] / alpha, green = pixel[1] / alpha, blue = pixel[0] / alpha;
            const Color& ink = colors::ink;
            const double off = std::abs(red - ink.red) + std::abs(green - ink.green) + std::abs(blue - ink.blue);
            // Distance from ink over three channels: 0 gives a full seam, 0.07 half of one, 0.14
            // or more none.
            const double seam = std::clamp(1 - off / 0.14, 0.0, 1.0);
            const Color tone = cast(0.3 * red + 0.59 * green + 0.11 * blue).mixed(light, seam * 0.92);
            pixel[2] = static_cast<std::uint8_t>(std::lround(tone.red * alpha));
            pixel[1] = static_cast<std::uint8_t>(std::lround(tone.green * alpha));
            pixel[0] = static_cast<std::uint8_t>(std::lround(tone.blue * alpha));
        }
    cairo_surface_mark_dirty(surface);
}

// Where ink meets color the pixels belong to neither. Recast at several times the size, they vanish.
void castLarger(Canvas& canvas, const Draw& draw, const Color& light) {
    constexpr int times = 3;
    cairo_surface_t* const target = cairo_get_group_target(canvas.cairo());
    const int width = cairo_image_surface_get_width(target), height = cairo_image_surface_get_height(target);
    cairo_matrix_t place;
    cairo_get_matrix(canvas.cairo(), &place);
    Canvas large(width, height, times);
    cairo_transform(large.cairo(), &place);
    draw(large);
    recast(cairo_get_target(large.cairo()), light);
    cairo_save(canvas.cairo());
    // The picture already holds the part's placement, which would otherwise apply twice.
    cairo_identity_matrix(canvas.cairo());
    canvas.picture(large, {0, 0, static_cast<double>(width), static_cast<double>(height)});
    cairo_restore(canvas.cairo());
}

} // namespace

Puppet ofBlackBronze(Puppet it, const Color& light) {
    for (Part& part : it.parts) {
        if (part.looks.size() > 1 || glows(part)) continue;
        // The old drawing moves into the new one and the light is copied, since both are needed
        // after this call has ended.
        for (Draw& draw : part.looks)
            draw = [light, inner = std::move(draw)](Canvas& c) { castLarger(c, inner, light); };
    }
    return it;
}

} // namespace sample::figures
