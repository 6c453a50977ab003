// Pictures to look at, in build/pictures/, and small ones to compare with.
#pragma once

#include "stage/render/picture.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

namespace support {

inline stage::Bytes readFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Writes build/pictures/NAME.png and answers its path.
inline std::filesystem::path keepPicture(const std::string& name, stage::Pixels pixels) {
    const auto path = std::filesystem::path(SOURCE_FOLDER) / "build" / "pictures" / (name + ".png");
    std::filesystem::create_directories(path.parent_path());
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.rgba.data(), pixels.width, pixels.height, 32,
                                                                    pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
    IMG_SavePNG(surface, path.c_str());
    SDL_FreeSurface(surface);
    return path;
}

} // namespace support
