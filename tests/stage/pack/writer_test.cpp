/*
 * Packs pictures, glyphs and skeletons built in memory and checks the sheets and JSON descriptions
 * that come out. Most pictures come from box(), whose margins make the trimmed size easy to work
 * out. Atlases are also read back with readAtlas(), once as written and once with damaged
 * descriptions. The skeleton tests start from one sound figure and break it in one place at a
 * time, so that each complaint has a single cause.
 */
#include "stage/assets/atlas.h"
#include "stage/data/DataError.h"
#include "stage/pack/writer.h"
#include "tests/support/fuzz.h"

#include <SDL_image.h>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <random>

namespace stage::pack {
namespace {

using nlohmann::json;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

// A filled rectangle with clear margins.
Pixels box(int width, int height, int left = 0, int top = 0, int right = 0, int bottom = 0,
           std::array<std::uint8_t, 4> color = {255, 255, 255, 255}) {
    // The margins are never written, so they are clear because new Pixels start out as zeros.
    Pixels pixels(width, height);
    for (int y = top; y < height - bottom; ++y) {
        for (int x = left; x < width - right; ++x) std::copy(color.begin(), color.end(), pixels.at(x, y));
    }
    return pixels;
}

TEST(Atlas, TrimsWithAFrameButNeverSlicedTextures) {
    const Atlas atlas = packAtlas({{.name = "icon", .pixels = box(40, 30, 10, 5, 3, 0)},
                                   {.name = "board_9pts_over", .pixels = box(40, 30, 10, 5, 3, 0)},
                                   {.name = "bar", .pixels = box(40, 30, 10, 5, 3, 0), .whole = true},
                                   {.name = "full", .pixels = box(8, 8)}});
    const json regions = json::parse(atlas.description).at("regions");
    // A region without a frame gives null here, so that trimmed and whole regions compare in the
    // same way.
    const auto sizeAndFrame = [&](int i) {
        const json& it = regions.at(i);
        return json{it.at("name"), it.at("width"), it.at("height"), it.value("frame", json())};
    };
    // Trimming keeps one clear pixel where there is one. Of 40 by 30, 27 by 25 are filled; one
    // more on the left, right and top makes 29 by 26, with nothing to keep at the bottom. The
    // frame starts at -9, -4 because 9 columns and 4 rows were cut off there.
    EXPECT_EQ(sizeAndFrame(0), json::parse(R"(["icon", 29, 26, [-9, -4, 40, 30]])"));
    EXPECT_EQ(sizeAndFrame(1), json::parse(R"(["board_9pts_over", 40, 30, null])"));
    EXPECT_EQ(sizeAndFrame(2), json::parse(R"(["bar", 40, 30, null])"));
    EXPECT_EQ(sizeAndFrame(3), json::parse(R"(["full", 8, 8, null])"));
}

TEST(Atlas, HoldsAGamesWorthOfRegionsApart) {
    // The standard fixes the numbers of this generator for a given seed, so the same pictures are
    // packed on every platform.
    std::mt19937 random(7);
    std::vector<Picture> pictures;
    for (int i = 0; i < 230; ++i) {
        const int width = 16 + static_cast<int>(random() % 200), height = 16 + static_cast<int>(random() % 110);
        // Runs from 20 to 249, so each picture has a grey of its own that is neither the 0 of
        // clear pixels nor the 255 of "wide".
        const auto grey = static_cast<std::uint8_t>(20 + i);
        pictures.push_back(
            {.name = std::to_string(i), .pixels = box(width, height, 0, 0, 0, 0, {grey, grey, grey, 255})});
    }
    pictures.push_back({.name = "wide", .pixels = box(1006, 83)});
    const Atlas atlas = packAtlas(pictures);
    EXPECT_LE(atlas.sheet.width, 2048);
    EXPECT_LE(atlas.sheet.height, 2048);
    double used = 0;
    const json description = json::parse(atlas.description);
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const json& region = description["regions"][i];
        const int x = region["x"], y = region["y"], width = region["width"], height = region["height"];
        used += width * height;
        // The region with its repeated edge has its own color, and a clear pixel beyond.
        for (int row = y - 2; row < y + height + 2; ++row) {
            // Reaches two pixels past the region on all sides: the first repeats the edge, the
            // second is clear. Regions must therefore lie at least 2 pixels inside the sheet.
            for (int column = x - 2; column < x + width + 2; ++column) {
                const bool clear = row == y - 2 || row == y + height + 1 || column == x - 2 || column == x + width + 1;
                // Compares the first channel alone, which is enough since each picture has one
                // grey throughout.
                ASSERT_EQ(*atlas.sheet.at(column, row), clear ? 0 : *pictures[i].pixels.at(0, 0)) << region;
            }
        }
    }
    // Counts the regions without their edges and gaps, which must fit into the remaining fifth.
    EXPECT_GT(used / atlas.sheet.width / atlas.sheet.height, 0.8);
    // The same pictures must give the same sheet, byte for byte.
    EXPECT_EQ(packAtlas(pictures).sheet.rgba, atlas.sheet.rgba);
}

TEST(Atlas, RefusesWhatCannotBeFoundOrPlaced) {
    // One pixel wider than the 2048 that a sheet may have by default.
    EXPECT_THROW((void)packAtlas({{.name = "a", .pixels = box(2049, 1)}}), std::runtime_error);
    // Each of the two would fit alone, but side by side they need 120 of the 64 pixels.
    EXPECT_THROW((void)packAtlas({{.name = "a", .pixels = box(60, 60)}, {.name = "b", .pixels = box(60, 60)}}, 64),
                 std::runtime_error);
    // Regions are looked up by name, so two of the same name could not be told apart.
    EXPECT_THROW((void)packAtlas({{.name = "a", .pixels = box(2, 2)}, {.name = "a", .pixels = box(2, 2)}}),
                 std::runtime_error);
}

TEST(Atlas, IsReadAsTextures) {
    const Atlas atlas =
        packAtlas({{.name = "icon", .pixels = box(40, 30, 10, 5, 3, 0)}, {.name = "full", .pixels = box(8, 8)}});
    const TexturePtr picture = Texture::fromPixels(atlas.sheet);
    const auto regions = readAtlas(atlas.description, picture);
    ASSERT_EQ(regions.size(), 2);
    EXPECT_EQ(regions.at("icon")->frame(), (Rect{-9, -4, 40, 30}));
    EXPECT_EQ(regions.at("icon")->storedWidth(), 29);
    EXPECT_EQ(regions.at("full")->width(), 8);
    // Regions share the sheet of the whole picture instead of copying pixels.
    EXPECT_EQ(regions.at("full")->sheet(), picture->sheet());
    // The description speaks of places that an 8 by 8 sheet does not have.
    EXPECT_THROW((void)readAtlas(atlas.description, Texture::fromPixels(Pixels(8, 8))), DataError);
}

TEST(Fuzz, AtlasDescription) {
    const Atlas atlas =
        packAtlas({{.name = "icon", .pixels = box(40, 30, 10, 5, 3, 0)}, {.name = "full", .pixels = box(8, 8)}});
    const TexturePtr picture = Texture::fromPixels(atlas.sheet);
    stage::testing::fuzz({stage::testing::bytesOf(atlas.description)}, [&](const Bytes& bytes) {
        for (const auto& [name, texture] :
             readAtlas({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, picture)) {
            // Whatever a damaged description still yields must lie within the sheet and hold at
            // least something, or drawing would read beyond the picture.
            const Rect& place = texture->place();
            ASSERT_TRUE(place.right() <= atlas.sheet.width && place.bottom() <= atlas.sheet.height && !place.empty());
        }
    });
}

TEST(Font, MovesOffsetsWithTheTrimmedGlyphs) {
    // The glyph is 20 by 30 with 12 by 18 filled, so 14 by 20 remain with a clear pixel around.
    // Three columns and five rows are cut at the left and top, which moves the offsets from 1, 8
    // to 4, 13. The advance stays as given.
    const Font font = packFont({{'1', box(20, 30, 4, 6, 4, 6), 1, 8, 12}, {' ', {}, 0, 0, 10}}, 64, 80);
    const json description = json::parse(font.description);
    EXPECT_EQ(description["size"], 64);
    EXPECT_EQ(description["lineHeight"], 80);
    // Glyphs are sorted by their code, so the space, 32, comes before the "1", 49, although it was
    // given second. It has no pixels but still moves the pen by 10.
    const json& space = description["glyphs"][0];
    const json& one = description["glyphs"][1];
    EXPECT_EQ(space["id"], 32);
    EXPECT_EQ(space["width"], 0);
    EXPECT_EQ(space["advance"], 10);
    EXPECT_EQ(one["width"], 14);
    EXPECT_EQ(one["height"], 20);
    EXPECT_EQ(one["offsetX"], 4);
    EXPECT_EQ(one["offsetY"], 13);
}

TEST(Png, HoldsStraightAlpha) {
    Pixels pixels(2, 1);
    // Pixels are held with their color multiplied by alpha, while PNG wants it straight: 64 * 255
    // / 128 is 127.5, written as 128, and 128 becomes 255. The opaque pixel stays as it is.
    pixels.rgba = {64, 0, 128, 128, 10, 20, 30, 255};
    const Bytes file = writePng(pixels);
    // The stream reads straight from file, which must live until the picture is loaded; the final
    // 1 lets the loader close the stream.
    SDL_Surface* const loaded = IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
    ASSERT_TRUE(loaded) << SDL_GetError();
    // The loader may choose another layout; after this the bytes are red, green, blue, alpha on
    // any machine.
    SDL_Surface* const rgba = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
    const auto* const it = static_cast<std::uint8_t*>(rgba->pixels);
    EXPECT_THAT(std::vector(it, it + 8), ElementsAre(128, 0, 255, 128, 10, 20, 30, 255));
    SDL_FreeSurface(rgba);
    SDL_FreeSurface(loaded);
}

// A sound figure, made anew for each call so that tests can change it freely. They reach into it
// by index: bone 0 is the root, motion 0 "wait", which repeats without end, and motion 1 "damage".
skeletal::Pack figure() {
    return {{{.name = "hero",
              .bones = {{"root", "", {}}, {"head", "root", {.y = -100}}},
              .slots = {{.name = "face", .bone = "head", .displays = {{.region = "face"}}}},
              .motions = {{.name = "wait", .plays = 0},
                          {.name = "damage", .next = "wait", .labels = {{0.1, "hit"}, {0.2, "hit"}, {0.3, "dmg"}}}}}}};
}

TEST(Skeleton, TellsWhatIsWrong) {
    EXPECT_THAT(
        checkSkeleton(figure(), {{.armature = "hero", .motion = "wait", .loop = true, .bones = {"head"}},
                                 {.armature = "hero", .motion = "damage", .labels = {"hit", "dmg"}, .next = "wait"}}),
        ElementsAre());
    // Five needs give six complaints, in the order of the needs. The last need gives two: "wait"
    // follows without being asked for, and no "hit" comes after "dmg", since labels are looked for
    // in order.
    EXPECT_THAT(checkSkeleton(figure(), {{.armature = "villain"},
                                         {.armature = "hero", .slots = {"fire_pos"}},
                                         {.armature = "hero", .motion = "die"},
                                         {.armature = "hero", .motion = "wait"},
                                         {.armature = "hero", .motion = "damage", .labels = {"dmg", "hit"}}}),
                ElementsAre(HasSubstr("villain"), HasSubstr("fire_pos"), HasSubstr("die"), HasSubstr("never ends"),
                            HasSubstr("follows in place"), HasSubstr("no label \"hit\"")));

    // The picture for "face" is supplied, so that packSkeleton() has no other reason to throw than
    // the change. Both the check and the packing must notice it.
    const auto breaks = [](const char* expected, const std::function<void(skeletal::Armature&)>& change) {
        skeletal::Pack pack = figure();
        change(pack.armatures[0]);
        EXPECT_THAT(checkSkeleton(pack), ::testing::Contains(HasSubstr(expected)));
        EXPECT_THROW((void)packSkeleton(pack, {{.name = "face", .pixels = box(4, 4)}}), std::runtime_error) << expected;
    };
    breaks("does not stand before it", [](auto& it) { std::swap(it.bones[0], it.bones[1]); });
    breaks("stands twice", [](auto& it) { it.bones[1].name = "root"; });
    breaks("has no bone", [](auto& it) { it.slots[0].bone = "arm"; });
    breaks("is no armature", [](auto& it) { it.slots[0].displays = {{.armature = "sword"}}; });
    // An armature shown inside itself would never end.
    breaks("holds itself", [](auto& it) { it.slots[0].displays = {{.armature = "hero"}}; });
    breaks("is no motion", [](auto& it) { it.motions[0].next = "run"; });
    // The label before it is at 0.2.
    breaks("not in order", [](auto& it) { it.motions[1].labels[2].time = 0.1; });
    breaks("after its end", [](auto& it) { it.motions[1].labels[2].time = 2; });
    breaks("lasts 0", [](auto& it) { it.motions[0].seconds = 0; });
    breaks("a number that is none", [](auto& it) { it.bones[0].rest.x = 0.0 / 0.0; });
    breaks("has no display 3", [](auto& it) { it.motions[0].slots = {{"face", {{.display = 3}}}}; });
    // Nothing is wrong with the figure itself, but the picture for its region "face" is missing.
    EXPECT_THROW((void)packSkeleton(figure(), {}), std::runtime_error);
}

} // namespace
} // namespace stage::pack
