/*
 * Feeds images, quads and clips to Batches and checks the lists it collects: how many batches and
 * quads there are, their clips and their vertices. Drawing needs begin() and setView() first,
 * which the fixture calls, and each pushClip() is matched by a popClip() unless the test ends
 * there. Two further tests look at Pages alone, which finds room for sheets on shared pages.
 * Expected numbers follow from the sizes given in each test.
 */
#include "stage/render/Batches.h"

#include "stage/base/Retired.h"
#include "stage/display/Container.h"
#include "stage/display/Quad.h"
#include "stage/render/Pages.h"
#include "stage/render/Sheet.h"

#include <gtest/gtest.h>

#include <random>

using namespace stage;

namespace {

class BatchesTest : public testing::Test {
protected:
    BatchesTest() {
        _batches.begin(1136, 640, _pages);
        _batches.setView({0, 0, 1136, 640});
    }
    // All bytes are 255, so the picture is white and fully opaque.
    static TexturePtr picture(int width, int height) {
        Pixels white(width, height);
        std::ranges::fill(white.rgba, 255);
        return Texture::fromPixels(std::move(white));
    }

    Pages _pages{8192};
    Batches _batches;
    DrawState _state;
};

TEST_F(BatchesTest, StayOneForIconsTextsAndPlainPieces) {
    _state.alpha = 0.9999;
    for (int i = 0; i < 100; ++i) {
        _batches.image(_state, {i * 8.0, 10, 120, 120}, *picture(120, 120), {});
        _batches.image(_state, {i * 8.0, 100, 80, 20}, *picture(80, 20), {0xFF8000});
        _batches.quad(_state, {i * 8.0, 10, 40, 5}, 0xFF0000);
        // The blend changes from round to round and still must not end the batch.
        _state.blend = i % 2 ? Blend::Add : Blend::Normal;
        _batches.pushClip(_state, {-10, 0, 1136, 400}); // all of it lies inside
        _batches.image(_state, {i * 8.0, 40, 30, 30}, *picture(30, 30), {});
        _batches.popClip();
    }
    // Each round adds four pieces, three of them with a new picture: 400 quads and 300 arrivals,
    // all in one batch.
    EXPECT_EQ(_batches.batches().size(), 1U);
    EXPECT_EQ(_batches.quads(), 400U);
    EXPECT_EQ(_pages.arrivals.size(), 300U);
}

TEST_F(BatchesTest, ForgetOnlyWhatAnOpaqueGroundCovers) {
    constexpr Rect VIEW{0, 0, 1136, 640};
    _batches.image(_state, {50, 50, 100, 100}, *picture(10, 10), {});
    // Each of the next four falls just short of covering everything: one is slightly see-through,
    // one adds to what lies below, one starts a pixel to the right, and one is clipped a pixel
    // above the bottom. So all five pieces stay, until the plain quad at the end makes them
    // needless.
    _batches.quad({.alpha = 0.99}, VIEW, 0);
    _batches.quad({.blend = Blend::Add}, VIEW, 0);
    _batches.quad(_state, {1, 0, 1136, 640}, 0);
    _batches.pushClip(_state, {0, 0, 1136, 639});
    _batches.quad(_state, VIEW, 0);
    _batches.popClip();
    EXPECT_EQ(_batches.quads(), 5U);
    _batches.quad(_state, VIEW, 0);
    EXPECT_EQ(_batches.quads(), 1U);
}

TEST_F(BatchesTest, EndWhereClipShaderOrPageChange) {
    // The small picture shares a page, while the large one needs another, which alone ends a
    // batch.
    const TexturePtr small = picture(10, 10), large = picture(2000, 1200);
    const auto count = [&](const TexturePtr& texture, Painter::Look look = {}) {
        _batches.image(_state, {50, 50, 100, 100}, *texture, look);
        return _batches.batches().size();
    };
    EXPECT_EQ(count(small), 1U);
    EXPECT_EQ(count(large), 2U);
    EXPECT_EQ(count(large, {.grey = true}), 3U);
    _batches.pushClip(_state, {0, 0, 120.4, 120.6});
    EXPECT_EQ(count(large, {.grey = true}), 4U);
    // The clip is rounded to whole pixels, 120.4 to 120 and 120.6 to 121. PixelBox holds two
    // corners, whereas Rect holds a corner and a size.
    EXPECT_EQ(_batches.batches().back().clip, (PixelBox{0, 0, 120, 121}));
    _batches.pushClip(_state, {110, 110, 500, 500});
    EXPECT_EQ(count(large, {.grey = true}), 5U);
    // A clip inside another leaves what they have in common, here just 10 by 11 pixels.
    EXPECT_EQ(_batches.batches().back().clip, (PixelBox{110, 110, 120, 121}));
    EXPECT_FALSE(_batches.sees(_state, {0, 0, 100, 100}));
    _batches.pushClip(_state, {300, 300, 10, 10}); // nothing is left
    // The look has changed as well, but a piece that cannot be seen starts no batch.
    EXPECT_EQ(count(large), 5U);
    _batches.popClip(), _batches.popClip(), _batches.popClip();
    EXPECT_TRUE(_batches.sees(_state, {0, 0, 100, 100}));
}

TEST_F(BatchesTest, SetMuchThatIsUprightApartFromTurnedPieces) {
    const TexturePtr texture = picture(10, 10);
    for (const char kind : std::string_view("LsTsTsLLTTL")) { // large, small, turned
        const double side = kind == 's' ? 20 : 600;
        _batches.image({.matrix = {1, kind == 'T' ? 0.1 : 0, 0, 1, 0, 0}}, {0, 0, side, side}, *texture, {});
    }
    // The numbers tell where upright and turned stretches take turns, beginning with upright: 0 to
    // 2, 5 to 8 and from 10 on are upright. The small piece at 3 is not worth a stretch of its own
    // and stays among the turned ones; the one at 5 joins the large ones after it.
    EXPECT_EQ(_batches.uprightStretches(), (std::vector<std::size_t>{2, 5, 8, 10}));
}

TEST_F(BatchesTest, LeaveOutTheHoleOfAHugePieceAndWhatIsNotSeenAtAll) {
    Pixels frame(100, 100);
    // Marks columns and rows 0 and 99: the remainder by 99 is 0 for just these two. All within
    // stays empty.
    for (std::size_t i = 0; i < 100 * 100; ++i) frame.rgba[i * 4] = i % 100 % 99 == 0 || i / 100 % 99 == 0 ? 255 : 0;
    const TexturePtr texture = Texture::fromPixels(std::move(frame));
    // Too faint to be seen, so the four quads counted below all belong to the next image.
    _batches.image({.alpha = 0.001}, {0, 0, 512, 512}, *texture, {});
    _batches.image({}, {0, 0, 512, 512}, *texture, {});
    ASSERT_EQ(_batches.quads(), 4U);
    double covered = 0;
    // Four strips of four vertices each; vertices 0 and 3 are opposite corners.
    for (const Vertex* at = _batches.vertices(); at < _batches.vertices() + 16; at += 4)
        covered += (at[3].x - at[0].x) * (at[3].y - at[0].y);
    // The empty part is 98 * 5.12 = 501.76 wide on the screen; the hole left out is 448, safely
    // within it.
    EXPECT_EQ(covered, 512 * 512 - 448 * 448);
}

TEST_F(BatchesTest, LongListsAreDrawnWhereTheyAreSeen) {
    struct Row final : Container {
        int drawn = 0;
        void draw(Painter&, const DrawState&) override { ++drawn; }
    };
    const auto list = make<Container>();
    list->setCulling(true);
    list->setY(-250);
    std::vector<std::shared_ptr<Row>> rows;
    for (int i = 0; i < 10; ++i) {
        rows.push_back(list->addChild(make<Row>()));
        rows.back()->addChild(make<Quad>(50, 50))->setY(-50); // reaches up from where it stands
        rows.back()->setScale(2);
        // With the scale of 2, row i fills 100 * i to 100 * (i + 1) in the list, and 250 less on
        // the screen. Row 5 stands at 350, outside the clip, but reaches up to 250 and must be
        // drawn. Rows 2 to 5 are seen.
        rows.back()->setY(100 * (i + 1));
    }
    _batches.pushClip(_state, {0, 0, 300, 300});
    // The state given to draw() must already contain the list's own matrix, or its shift by -250
    // would be missing.
    _state.matrix = list->matrix();
    list->draw(_batches, _state);
    std::string drawn;
    for (const auto& row : rows) drawn += std::to_string(row->drawn);
    EXPECT_EQ(drawn, "0011110000");
}

TEST_F(BatchesTest, BearPiecesOfNoOrEndlessSize) {
    // Multiplied by itself, 1e-300 becomes 0 and 1e300 infinite, so a division by an area or
    // length can go wrong with each of these.
    for (const double scale : {0.0, 1e-300, 1e300}) {
        _state.matrix = {scale, 0, 0, scale, 0, 0};
        _batches.image(_state, {-5, -5, 10, 10}, *picture(10, 10), {});
        _state.matrix = {scale, scale, -scale, scale, 0, 0};
        _batches.image(_state, {-5, -5, 10, 10}, *picture(10, 10), {});
        _batches.quad(_state, {-5, -5, 10, 10}, 0);
        _batches.pushClip(_state, {-5, -5, 10, 10});
        _batches.popClip();
    }
    for (std::size_t i = 0; i < _batches.quads() * 4; ++i) EXPECT_TRUE(std::isfinite(_batches.vertices()[i].u));
}

TEST(PagesTest, ShareOnlyAmongSmallSheets) {
    Pages pages(4096);
    const auto icon = std::make_shared<Sheet>(Pixels(120, 120)), effect = std::make_shared<Sheet>(Pixels(300, 300));
    EXPECT_GT(pages.roomOf(icon).page->width, 120);
    // The page is exactly as wide as the sheet, so the sheet has it to itself.
    EXPECT_EQ(pages.roomOf(effect).page->width, 300);
}

// Comes and goes as texts do; nothing may lie on another, and the pages must not grow without end.
TEST(PagesTest, GiveRoomToOneAtATime) {
    Pages pages(4096);
    std::mt19937 random(7);
    std::vector<std::shared_ptr<Sheet>> sheets;
    // Holds on to the pages, so that a new one cannot turn up at the address of an old one and be
    // taken for it.
    std::vector<std::shared_ptr<Page>> seen;
    for (int picture = 0; picture < 400; ++picture) {
        pages.begin();
        for (int i = 0; i < 20; ++i) {
            // Dropping a sheet gives its room back. At most 151 are alive at a time out of 8000,
            // so a single page is enough if rooms are used again.
            if (sheets.size() > 150) sheets.erase(sheets.begin() + static_cast<int>(random() % sheets.size()));
            const int width = 1 + static_cast<int>(random() % 400), height = 1 + static_cast<int>(random() % 60);
            sheets.push_back(std::make_shared<Sheet>(Pixels(width, height)));
            const Room& room = pages.roomOf(sheets.back());
            if (std::find(seen.begin(), seen.end(), room.page) == seen.end()) seen.push_back(room.page);
        }
        pages.arrivals.clear();
    }
    EXPECT_EQ(seen.size(), 1U);
    for (const auto& a : sheets) {
        // The factor 1.0 turns the whole numbers into doubles, as braces allow no narrowing.
        const Rect place{1.0 * a->room->place.x, 1.0 * a->room->place.y, 1.0 * a->width(), 1.0 * a->height()};
        EXPECT_TRUE(place.right() <= a->room->page->width && place.bottom() <= a->room->page->height);
        for (const auto& b : sheets) {
            const Rect other{1.0 * b->room->place.x, 1.0 * b->room->place.y, 1.0 * b->width(), 1.0 * b->height()};
            EXPECT_TRUE(a == b || place.cut(other).empty());
        }
    }
}

} // namespace
