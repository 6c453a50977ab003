#include "stage/render/picture.h"

#include <SDL_image.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace stage {
namespace {

constexpr int MAX_SIDE = 8192, MAX_PIXELS = 2048 * 2048;
constexpr int MAX_SCANS = 64; // each goes over the whole picture again; programs write about ten
constexpr int MAX_PACKED = 8; // texts and profiles of a PNG picture; each may unpack to megabytes

constexpr std::uint8_t PNG[] = {0x89, 'P', 'N', 'G'}, JPEG[] = {0xFF, 0xD8, 0xFF};

template <std::size_t Length> bool begins(const Bytes& file, const std::uint8_t (&with)[Length]) {
    return file.size() > Length && std::equal(with, with + Length, file.begin());
}

void checkSize(int width, int height) {
    if (width > 0 && height > 0 && width <= MAX_SIDE && height <= MAX_SIDE && width * height <= MAX_PIXELS) return;
    throw std::runtime_error("a picture of " + std::to_string(width) + " x " + std::to_string(height) + " pixels");
}

void multiplyByAlpha(Pixels& pixels) {
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4) {
        std::uint8_t* const p = &pixels.rgba[i];
        const unsigned alpha = p[3];
        for (int j = 0; j < 3; ++j) p[j] = static_cast<std::uint8_t>((p[j] * alpha + 127) / 255);
    }
}

// The decoder unpacks those before the pixels when it tells the size; it never gets to the others. It first takes the
// memory that each of them claims to need.
void checkPngTexts(const Bytes& file) {
    int packed = 0;
    for (std::size_t at = 8; at + 8 <= file.size();) {
        const std::size_t length = std::size_t{file[at]} << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3];
        const std::string_view kind(reinterpret_cast<const char*>(&file[at + 4]), 4);
        if (kind == "IDAT") break;
        if (length > file.size() - at - 8) throw std::runtime_error("a damaged picture: a piece beyond its end");
        packed += kind == "zTXt" || kind == "iTXt" || kind == "iCCP";
        at += 12 + length;
    }
    if (packed > MAX_PACKED) throw std::runtime_error("a picture with " + std::to_string(packed) + " packed texts");
}

// What the decoder reads and writes. It unpacks all that follows the last row, too, be it gigabytes; so from one row to
// the next it gets no more of the file than a row can take.
struct PngSource {
    const Bytes& file;
    std::size_t at = 0, end = file.size(), longestRow = 0;
    Pixels pixels = {};
    std::vector<png_bytep> rows = {};
    std::string error = {};

    static void read(png_structp png, png_bytep to, std::size_t length) {
        PngSource& source = *static_cast<PngSource*>(png_get_io_ptr(png));
        if (length > source.end - source.at) png_error(png, "it has too few pixels, or far too many");
        std::copy_n(source.file.data() + source.at, length, to);
        source.at += length;
    }
    static void allowRow(png_structp png, png_uint_32 /*row*/ = 0, int /*pass*/ = 0) {
        PngSource& source = *static_cast<PngSource*>(png_get_io_ptr(png));
        source.end = std::min(source.file.size(), source.at + source.longestRow);
    }
    static void fail(png_structp png, png_const_charp message) {
        static_cast<PngSource*>(png_get_error_ptr(png))->error = message;
        png_longjmp(png, 1);
    }
};

Pixels decodePng(const Bytes& file) {
    checkPngTexts(file);
    PngSource source{file};
    png_structp png =
        png_create_read_struct(PNG_LIBPNG_VER_STRING, &source, PngSource::fail, [](png_structp, png_const_charp) {});
    png_infop info = png_create_info_struct(png);
    const auto destroy = [&](png_structp) { png_destroy_read_struct(&png, &info, nullptr); };
    const std::unique_ptr<png_struct, decltype(destroy)> end(png, destroy);
    if (!info) throw std::bad_alloc();
    // Errors of the decoder come back to this line. They skip the ends of objects and may forget changes of locals, so
    // all that is made or changed below belongs to the source, which the decoder knows.
    if (setjmp(png_jmpbuf(png))) throw std::runtime_error("a damaged picture: " + source.error);

    png_set_read_fn(png, &source, PngSource::read);
    png_read_info(png, info);
    const png_uint_32 width = png_get_image_width(png, info), height = png_get_image_height(png, info);
    checkSize(static_cast<int>(std::min(width, 1U << 30)), static_cast<int>(std::min(height, 1U << 30)));
    png_set_expand(png);
    png_set_scale_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
    png_set_alpha_mode(png, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB); // deep colors are as bright as others
    png_set_interlace_handling(png);
    png_read_update_info(png, info);

    source.pixels = Pixels(static_cast<int>(width), static_cast<int>(height));
    for (int y = 0; y < source.pixels.height; ++y) source.rows.push_back(source.pixels.at(0, y));
    source.longestRow = width * 16 + 16'384; // twice the deepest colors, and what is read ahead
    PngSource::allowRow(png);
    png_set_read_status_fn(png, PngSource::allowRow);
    png_read_image(png, source.rows.data());
    multiplyByAlpha(source.pixels);
    return std::move(source.pixels);
}

// The decoder takes memory before it tells the size, so that is looked up first.
void checkJpegSize(const Bytes& file) {
    constexpr int ALONE = 0x01, FIRST_RESTART = 0xD0, LAST_RESTART = 0xD7; // markers without a length
    const auto number = [&](std::size_t at) { return file[at] << 8 | file[at + 1]; };
    for (std::size_t at = 2; at + 9 <= file.size();) {
        const int marker = file[at + 1];
        if (file[at] != 0xFF || marker == 0) break; // the decoder would look on for the next marker
        if (marker == 0xFF) {                       // padding
            ++at;
            continue;
        }
        if (marker == ALONE || (marker >= FIRST_RESTART && marker <= LAST_RESTART)) {
            at += 2;
            continue;
        }
        const bool startsFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (startsFrame) return checkSize(number(at + 7), number(at + 5));
        at += 2 + static_cast<std::size_t>(number(at + 2));
    }
    throw std::runtime_error("a damaged picture: no size");
}

// Wherever the decoder finds the start of a scan, these two bytes stand.
void checkJpegScans(const Bytes& file) {
    int scans = 0;
    for (std::size_t i = 1; i < file.size(); ++i) scans += file[i - 1] == 0xFF && file[i] == 0xDA;
    if (scans > MAX_SCANS) throw std::runtime_error("a picture of " + std::to_string(scans) + " scans");
}

Pixels decodeJpeg(const Bytes& file) {
    checkJpegSize(file);
    checkJpegScans(file);
    // Pictures are decoded on several threads, and the library's own first step is not made for that.
    static std::once_flag once;
    std::call_once(once, [] { IMG_Init(IMG_INIT_JPG); });

    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    SDL_RWops* const source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const Surface read(source ? IMG_LoadJPG_RW(source) : nullptr, SDL_FreeSurface);
    if (source) SDL_RWclose(source);
    const Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
                          SDL_FreeSurface);
    if (!surface) throw std::runtime_error(std::string("a damaged picture: ") + SDL_GetError());
    Pixels pixels(surface->w, surface->h);
    for (int y = 0; y < surface->h; ++y) {
        const auto* const row = static_cast<const std::uint8_t*>(surface->pixels) + std::ptrdiff_t{y} * surface->pitch;
        std::copy_n(row, surface->w * 4, pixels.at(0, y));
    }
    return pixels;
}

} // namespace

bool isPicture(const Bytes& file) {
    return begins(file, PNG) || begins(file, JPEG);
}

Pixels decodePicture(const Bytes& file) {
    if (begins(file, PNG)) return decodePng(file);
    if (begins(file, JPEG)) return decodeJpeg(file);
    throw std::runtime_error("neither a PNG nor a JPEG picture");
}

} // namespace stage
