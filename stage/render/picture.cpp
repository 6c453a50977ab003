#include "stage/render/picture.h"

#include <SDL_image.h>

#include <array>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>

namespace stage {
namespace {

constexpr int MAX_SIDE = 8192;

struct Header {
    const char* kind;
    int width, height;
};

int bigEndian(const Bytes& file, std::size_t at, int bytes) {
    std::uint32_t value = 0;
    for (int i = 0; i < bytes; ++i) value = value << 8 | file[at + static_cast<std::size_t>(i)];
    return value > INT32_MAX ? INT32_MAX : static_cast<int>(value);
}

// The size is read here, before a decoder takes memory for it.
std::optional<Header> readHeader(const Bytes& file) {
    constexpr std::array<std::uint8_t, 8> png{0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'};
    if (file.size() >= 24 && std::equal(png.begin(), png.end(), file.begin())) {
        return Header{"PNG", bigEndian(file, 16, 4), bigEndian(file, 20, 4)};
    }
    if (file.size() < 4 || file[0] != 0xFF || file[1] != 0xD8) return std::nullopt;
    for (std::size_t at = 2; at + 9 <= file.size();) {
        const int marker = file[at + 1];
        if (file[at] != 0xFF) return std::nullopt;
        if (marker == 0xFF) { // padding
            ++at;
            continue;
        }
        const bool startsFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (startsFrame) return Header{"JPG", bigEndian(file, at + 7, 2), bigEndian(file, at + 5, 2)};
        at += 2 + static_cast<std::size_t>(bigEndian(file, at + 2, 2));
    }
    return std::nullopt;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

} // namespace

Pixels decodePicture(const Bytes& file) {
    const std::optional<Header> header = readHeader(file);
    if (!header) throw std::runtime_error("neither a PNG nor a JPEG picture");
    if (header->width < 1 || header->height < 1 || header->width > MAX_SIDE || header->height > MAX_SIDE) {
        throw std::runtime_error("a picture of " + std::to_string(header->width) + " x " +
                                 std::to_string(header->height) + " pixels");
    }
    // Pictures are decoded on several threads, and the library's own first step is not made for that.
    static std::once_flag once;
    std::call_once(once, [] { IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); });

    SDL_RWops* const source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Surface read(source ? IMG_LoadTyped_RW(source, 1, header->kind) : nullptr, SDL_FreeSurface);
    if (read && read->format->format != SDL_PIXELFORMAT_RGBA32) {
        read.reset(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    }
    if (!read) throw std::runtime_error(std::string("a damaged picture: ") + SDL_GetError());

    Pixels pixels(read->w, read->h);
    for (int y = 0; y < read->h; ++y) {
        const auto* from =
            static_cast<const std::uint8_t*>(read->pixels) + static_cast<std::ptrdiff_t>(y) * read->pitch;
        std::uint8_t* to = pixels.at(0, y);
        for (int x = 0; x < read->w; ++x, from += 4, to += 4) {
            const unsigned alpha = from[3];
            for (int i = 0; i < 3; ++i) to[i] = static_cast<std::uint8_t>((from[i] * alpha + 127) / 255);
            to[3] = static_cast<std::uint8_t>(alpha);
        }
    }
    return pixels;
}

} // namespace stage
