/*
 * Checks the generated pictures against the catalogue and against what layouts and battles need of
 * them: sizes, clear margins, stretchable middles, seams and complete families. The tests read
 * pixels through the content helpers, from an atlas region or a file of its own, and count opaque
 * pixels or compare neighbors. The last two look at the bitmap font and at whether cooking a
 * recipe again repeats its bytes.
 */
#include "sample/content/Recipe.h"
#include "tests/sample/content/Content.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using content::catalogue;
using content::picture;
using content::region;

namespace {

// Tells by the ending of the file name whether a texture is a region of a shared sheet or has a
// file to itself. pixelsOf chooses its way of loading by this.
bool inAtlas(const nlohmann::json& texture) {
    return texture.at("file").get<std::string>().ends_with("UI.png");
}

stage::Pixels pixelsOf(const nlohmann::json& texture) {
    const std::string file = texture.at("file");
    return inAtlas(texture) ? region(file, texture.at("name")).pixels : picture(file);
}

stage::Pixels common(const std::string& name) {
    return region("ui/common/commonUI.png", name).pixels;
}

// The largest difference in a single channel, not the sum: 10 20 30 255 against 12 20 25 255 gives
// 5.
int difference(const std::uint8_t* a, const std::uint8_t* b) {
    int most = 0;
    for (int i = 0; i < 4; ++i) most = std::max(most, std::abs(a[i] - b[i]));
    return most;
}

// Counts even the faintest pixel, as long as its alpha is not zero. Right and bottom are
// exclusive, so width and height can be passed as they are.
int opaqueIn(const stage::Pixels& pixels, int left, int top, int right, int bottom) {
    int count = 0;
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x) count += pixels.at(x, y)[3] != 0;
    return count;
}

} // namespace

TEST(Pictures, EveryTextureHasItsSizeAndShowsSomething) {
    for (const auto& texture : catalogue().at("textures")) {
        SCOPED_TRACE(texture.at("name"));
        stage::Pixels pixels;
        ASSERT_NO_THROW(pixels = pixelsOf(texture));
        EXPECT_EQ(pixels.width, texture.at("size").at(0));
        EXPECT_EQ(pixels.height, texture.at("size").at(1));
        EXPECT_GT(opaqueIn(pixels, 0, 0, pixels.width, pixels.height), 0);
        if (texture.contains("slice") && inAtlas(texture)) {
            // The cuts of a slice are measured on the whole picture, so its atlas entry must not
            // have lost its margins.
            EXPECT_FALSE(region(texture.at("file"), texture.at("name")).trimmed) << "its cuts would move";
        }
    }
    const stage::Pixels& sheet = picture("ui/common/commonUI.png");
    EXPECT_LE(std::max(sheet.width, sheet.height), 2048);
}

// What is stretched must not change along the way it is stretched, or it smears.
TEST(Pictures, MiddlePiecesHoldNoDetail) {
    for (const auto& texture : catalogue().at("textures")) {
        if (!texture.contains("slice")) continue;
        SCOPED_TRACE(texture.at("name"));
        const stage::Pixels pixels = pixelsOf(texture);
        const auto& slice = texture.at("slice");
        const bool nine = slice.contains("nine"), across = nine || slice.at("axis") == "x";
        // Gives the start and length of the stretched part. A nine slice holds x, y, width and
        // height, so {8, 6, 20, 10} gives 8 and 20 along x, 6 and 10 along y. A three slice has
        // one start and length, whichever its axis.
        const auto stretched = [&](bool alongX) -> std::pair<int, int> {
            if (nine) return {slice.at("nine").at(alongX ? 0 : 1), slice.at("nine").at(alongX ? 2 : 3)};
            return {slice.at("three").at(0), slice.at("three").at(1)};
        };
        int worst = 0;
        if (across) {
            // Compares neighboring columns inside the stretched part: start 10 and length 4 give
            // the pairs 10-11, 11-12 and 12-13. A length of 1 has no pair and passes.
            const auto [first, length] = stretched(true);
            for (int y = 0; y < pixels.height; ++y)
                for (int x = first; x < first + length - 1; ++x)
                    worst = std::max(worst, difference(pixels.at(x, y), pixels.at(x + 1, y)));
        }
        // A run from light to dark may be stretched downwards, a line may not. Balloons are stretched whole.
        if (const auto [first, length] = stretched(false); (nine || !across) && length < pixels.height / 2)
            for (int y = first; y < first + length - 1; ++y)
                for (int x = 0; x < pixels.width; ++x)
                    worst = std::max(worst, difference(pixels.at(x, y), pixels.at(x, y + 1)));
        EXPECT_LE(worst, 4);
    }
}

TEST(Pictures, MarginsThatLayoutsRelyOnAreClear) {
    const stage::Pixels board = common("commonBaseA_9pts");
    // The top 22 rows and the bottom 18 must hold nothing at all, not even a faint shadow.
    EXPECT_EQ(opaqueIn(board, 0, 0, board.width, 22), 0); // of its margin; corners and shadow reach into the rest
    EXPECT_EQ(opaqueIn(board, 0, board.height - 18, board.width, board.height), 0);
    const stage::Pixels bar = common("union_chatBar_3pts");
    EXPECT_EQ(opaqueIn(bar, 0, 48, bar.width, bar.height), 0);
    for (const std::string name :
         {"force_skill_frame", "union_chara_exchange_bg_frame", "rare_wire_9pts", "iconExtra_cursorSelecting"}) {
        const stage::Pixels frame = common(name);
        // The middle pixel stands for the whole opening of the frame.
        EXPECT_EQ(frame.at(frame.width / 2, frame.height / 2)[3], 0) << name << " hides what it frames";
    }
}

TEST(Pictures, FamiliesHaveAPictureForEachOfTheirIds) {
    struct Family {
        std::string form;
        int first, last, width, height;
    };
    for (const Family& family : {Family{"skillIcon/iconSkill_force_{:04}.png", 1, 40, 120, 120},
                                 {"quest/questlist_banner_{:03}.png", 1, 26, 384, 384},
                                 {"quest/eventlist_banner_{:03}.png", 1, 8, 384, 384},
                                 {"gacha/gacha_banner_{:03}.png", 1, 3, 600, 239}}) {
        // Both ends count, so 1 to 40 means forty files, from 0001 to 0040.
        for (int id = family.first; id <= family.last; ++id) {
            const std::string path = fmt::format(fmt::runtime(family.form), id);
            SCOPED_TRACE(path);
            // Loads the picture first, so a missing one is reported under its path. The two calls
            // below then find it already decoded.
            ASSERT_NO_THROW((void)picture(path));
            EXPECT_EQ(std::pair(picture(path).width, picture(path).height), std::pair(family.width, family.height));
        }
    }
}

// Battles lay these strips end to end.
TEST(Pictures, BattleBackgroundsJoinAtTheSides) {
    std::vector<std::string> names{"quest_001", "quest_004", "union_001", "union_002", "union_003"};
    // Adds quest_011 to quest_023 and quest_031 to quest_043, which makes 31 names with the five
    // above, at four layers each.
    for (int land = 1; land <= 13; ++land)
        for (const int first : {10, 30}) names.push_back(fmt::format("quest_{:03}", first + land));
    for (const std::string& name : names)
        for (int layer = 1; layer <= 4; ++layer) {
            const stage::Pixels& strip = picture(fmt::format("bg/bg_{}_{}.atf", name, layer));
            ASSERT_EQ(strip.width, 2048);
            ASSERT_LE(strip.height, 640);
            // The step over the seam is no larger than steps elsewhere.
            const auto step = [&](int from, int to) {
                double sum = 0;
                for (int y = 0; y < strip.height; ++y) sum += difference(strip.at(from, y), strip.at(to, y));
                return sum / strip.height;
            };
            double usual = 0;
            // Samples every eighth column and keeps the largest step. The seam, from column 2047
            // to column 0, may exceed it by 1.
            for (int x = 0; x < 2047; x += 8) usual = std::max(usual, step(x, x + 1));
            EXPECT_LE(step(2047, 0), usual + 1) << name << " layer " << layer;
        }
}

TEST(Pictures, TwoDigitsOfTheBitmapFontFillASquare) {
    const auto font = nlohmann::json::parse(content::bytes("ui/common/minchoOutlinedBitmapFont.fnt"));
    const double size = font.at("size");
    // Starts with all characters the font must have and strikes out those found, so a failure
    // prints exactly the missing ones.
    std::string missing = "0123456789 Lv\xC0\xC1";
    for (const auto& glyph : font.at("glyphs")) {
        const int code = glyph.at("id");
        if (code >= '0' && code <= '9') {
            // Two digits side by side must fit into the font's size: at size 40 an advance of 20
            // still passes.
            EXPECT_LE(glyph.at("advance").get<double>() * 2, size);
        }
        // The cast matters where char is signed: 0xC0 would be -64 there and never equal the
        // glyph's id of 192.
        std::erase_if(missing, [&](char letter) { return static_cast<unsigned char>(letter) == code; });
    }
    EXPECT_EQ(missing, "");
}

TEST(Pictures, TheSameRecipeGivesTheSameBytes) {
    const auto recipes = sample::uiRecipes();
    // Cooks the first and the last recipe anew and compares them with the files already made.
    // Anything in a recipe that varies from run to run, such as an unseeded random number, would
    // show here.
    for (const std::size_t i : {std::size_t{0}, recipes.size() - 1})
        EXPECT_EQ(recipes[i].cook().front(), content::bytes(recipes[i].paths.front())) << recipes[i].paths.front();
}
