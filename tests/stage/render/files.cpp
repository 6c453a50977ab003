/*
 * Checks that pictures of several kinds decode to RGBA multiplied by alpha, and that empty,
 * unknown or cut input ends in an exception. Some samples are ready bytes; others are built here,
 * where number makes the big-endian fields, chunk frames data with its length and checksum, and
 * png strings chunks together into a whole file. Extra chunks can go before or behind the pixels,
 * which gives files that are small to store but unpack to a great deal. The fuzz test hands such
 * files to the decoder along with ordinary ones.
 */
#include "stage/data/files.h"

#include "stage/data/codecs.h"
#include "stage/pack/writer.h"
#include "stage/render/picture.h"
#include "tests/support/fuzz.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <string>

using namespace stage;
using stage::testing::bytesOf;

// The JPEG decoder of Debian 13 loses a surface with each damaged picture. The sanitizer does not see who has called
// for it, so all that is lost in there is passed over.
extern "C" const char* __lsan_default_suppressions() { // NOLINT(bugprone-reserved-identifier)
    // LeakSanitizer finds this function by its name, so it must keep C linkage and stay outside
    // the unnamed namespace. The text after "leak:" is compared with the modules in the stack of
    // each leak.
    return "leak:libSDL2-2.0.so";
}

namespace {

Bytes fromHex(std::string_view text) {
    Bytes bytes;
    for (std::size_t i = 0; i < text.size(); i += 2) {
        // Two digits make one byte; a pair that does not begin with a hex digit makes std::stoi
        // throw.
        bytes.push_back(static_cast<std::uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    }
    return bytes;
}

// What programs write when they save small files: few colors, one of them see-through; greys; deep colors.
const Bytes PALETTE = fromHex("89504e470d0a1a0a0000000d4948445200000002000000010803000000c3fc8fb800000006504c5445ff0000"
                              "0000ff6ca1fd8e0000000274524e53ff80080fb36a0000000b4944415478da6360600400000400022cde48ad"
                              "0000000049454e44ae426082");
const Bytes GREY =
    fromHex("89504e470d0a1a0a0000000d49484452000000020000000108040000005e2bb7010000000d4944415478da6338f1"
            "3fc51800071d025f4a928ec40000000049454e44ae426082");
const Bytes DEEP =
    fromHex("89504e470d0a1a0a0000000d4948445200000001000000011002000000c0e78f9d0000000f4944415478da63f8ff"
            "bf81818101000cfc027f1a0c288b0000000049454e44ae426082");

Bytes jpeg(int width, int height) {
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    SDL_FillRect(surface, nullptr, SDL_MapRGB(surface->format, 200, 100, 50));
    Bytes bytes(100'000);
    SDL_RWops* const target = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    // The 0 leaves the stream open, because its position is still needed: it tells how many of the
    // 100,000 bytes were written.
    IMG_SaveJPG_RW(surface, target, 0, 90);
    bytes.resize(static_cast<std::size_t>(SDL_RWtell(target)));
    SDL_RWclose(target);
    SDL_FreeSurface(surface);
    return bytes;
}

Bytes number(std::size_t value) {
    // PNG stores its numbers with the highest byte first. Bits above the lower 32 are dropped.
    return {static_cast<std::uint8_t>(value >> 24), static_cast<std::uint8_t>(value >> 16),
            static_cast<std::uint8_t>(value >> 8), static_cast<std::uint8_t>(value)};
}

Bytes& operator+=(Bytes& bytes, const Bytes& more) {
    bytes.insert(bytes.end(), more.begin(), more.end());
    return bytes;
}

Bytes chunk(std::string_view kind, const Bytes& data) {
    Bytes whole = bytesOf(kind);
    whole += data;
    // The length counts the data alone, while the checksum covers the kind as well. An empty chunk
    // such as IEND therefore has length 0 but still a checksum.
    Bytes result = number(data.size());
    result += whole;
    result += number(crc32(whole));
    return result;
}

// A black one: a bit for each pixel takes no room in a file.
Bytes png(int side, const Bytes& chunksBefore = {}, const Bytes& chunksBehind = {}, std::size_t surplus = 0) {
    Bytes head = number(static_cast<std::size_t>(side));
    head += head;
    head += {1, 0, 0, 0, 0};
    Bytes file{0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'};
    file += chunk("IHDR", head);
    file += chunksBefore;
    // Each row is a filter byte, here 0 for none, and side / 8 bytes of pixels: 2 * 8 = 16 bytes
    // for a side of 8. The side must be a multiple of 8, or the rows come out too short.
    const std::size_t pixels = (static_cast<std::size_t>(side) / 8 + 1) * static_cast<std::size_t>(side);
    file += chunk("IDAT", deflate(Bytes(pixels + surplus)));
    file += chunksBehind;
    file += chunk("IEND", {});
    return file;
}

Bytes packedTexts(int count) {
    // A zTXt chunk begins with its keyword, a zero that ends it, and a zero for the method of
    // packing.
    Bytes text{'a', 0, 0};
    text += deflate(Bytes(7'900'000, 'x'));
    Bytes all;
    for (int i = 0; i < count; ++i) all += chunk("zTXt", text);
    return all;
}

TEST(PictureFiles, AreToldByContentAndMultipliedByAlpha) {
    // The second pixel is blue at alpha 128, so its blue is 128 and not 255. In the grey picture,
    // 20 at alpha 51, which is a fifth, stands for 100.
    EXPECT_EQ(decodePicture(PALETTE).rgba, (Bytes{255, 0, 0, 255, 0, 0, 128, 128}));
    EXPECT_EQ(decodePicture(GREY).rgba, (Bytes{200, 200, 200, 255, 20, 20, 20, 51}));
    EXPECT_EQ(decodePicture(DEEP).rgba, (Bytes{255, 128, 0, 255}));
    const Pixels photo = decodePicture(jpeg(24, 16));
    EXPECT_EQ(photo.width, 24);
    EXPECT_EQ(photo.height, 16);
    EXPECT_NEAR(photo.at(20, 10)[0], 200, 3);
    EXPECT_EQ(photo.at(20, 10)[3], 255);
}

TEST(PictureFiles, OfNoUseEndInAnError) {
    Bytes cut = PALETTE;
    // What is left still begins like a good PNG, so the fault shows only while it is being read.
    cut.resize(60);
    for (const Bytes& bytes : {Bytes{}, bytesOf("GIF89a"), cut}) {
        EXPECT_THROW((void)decodePicture(bytes), std::runtime_error) << bytes.size() << " bytes";
    }
}

TEST(PictureFiles, MayFillASheetAndTellAFewWords) {
    EXPECT_EQ(decodePicture(png(2048)).width, 2048);
    EXPECT_EQ(decodePicture(png(8, packedTexts(1))).width, 8);
    EXPECT_EQ(decodePicture(png(8, {}, packedTexts(10))).width, 8);
}

TEST(Fuzz, PictureFiles) {
    // The greatest length a PNG chunk may have, with no data behind it to match.
    Bytes claim = number(0x7FFFFFFF);
    claim += bytesOf("tEXt");
    const std::string folder = SOURCE_FOLDER "/tests/stage/render/";
    stage::testing::fuzz({PALETTE, GREY, DEEP, jpeg(9, 9), pack::writePng(Pixels(20, 20))},
                         [](const Bytes& bytes) { (void)decodePicture(bytes); }, 2,
                         {files::read(folder + "size.jpg"), files::read(folder + "scans.jpg"),
                          files::read(folder + "hidden.jpg"), png(4096), png(8, packedTexts(100)),
                          png(8, {}, {}, 50'000'000), png(8, claim)});
}

} // namespace
