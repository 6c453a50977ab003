// The battle's stage: where its layers stand, and how they move.
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/database/data/quests.h"
#include "stage/render/Texture.h"
#include "tests/support/StageTest.h"

namespace {

// Half of a stage of 1136 x 640.
constexpr stage::Point CENTER{568, 320};

class Layers : public StageTest {};

TEST_F(Layers, StandAsTheRowSaysOrWithTheUnitsInFront) {
    struct Case {
        Background row;
        int unitsAt;
        bool fits;
    };
    // Where the row fits, the units' priority is ten times its first number: 2 gives 20. Otherwise
    // they stand in front of the rest: three layers take 0, 10 and 20, which leaves 30. Six names
    // give 50 and not 60.
    const Case cases[] = {
        {{2, "a,b,c", "0.2,0.5,1", "0,0,0", "0,0,0"}, 20, true},
        {{0, "a", "1", "0", "0"}, 0, true},
        {{4, "a,b,c", "0.2,0.5,1", "0,0,0", "0,0,0"}, 30, false},
        {{1, "a", "0.2,0.5", "0", "0"}, 20, false},
        {{1, "a,b,c,d,e,f", "1,1,1,1,1,1", "0,0,0,0,0,0", "0,0,0,0,0,0"}, 50, false},
    };
    for (const Case& it : cases) {
        const BattlePageContainer container(&it.row, CENTER);
        EXPECT_EQ(container.getLayerByPriority(it.unitsAt), &container.getUnitsLayer()) << it.row.parallaxes;
        EXPECT_EQ(container.fitsItsRow(), it.fits) << it.row.parallaxes;
    }
    const BattlePageContainer bare(nullptr, CENTER);
    // Without a row there is no layer to find, but 20 is still a proper priority; 15 lies between
    // the steps of ten and throws.
    EXPECT_EQ(bare.getLayerByPriority(20), nullptr);
    EXPECT_THROW((void)bare.getLayerByPriority(15), std::invalid_argument);
}

TEST_F(Layers, AStripCoversTheScreenHoweverFarItMoves) {
    BattlePageLayer layer(0.5);
    layer.setTexture(stage::Texture::transparent(BattlePageLayer::TEXTURE_WIDTH, 4), 0, 2, 1136);
    layer.pan(15, 0);
    EXPECT_EQ(layer.childAt(0)->x(), 1136 - 2048 - 8.5);
    for (int frame = 0; frame < 500; ++frame) {
        // Leaps among small steps, the first frame included, so that a strip's end is also passed
        // by far within one frame.
        layer.pan(frame % 7 == 0 ? 900 : 5, 0);
        ASSERT_LE(layer.numChildren(), 2U);
        // Two strips at most have to reach from 0 to 1136 without baring either edge; the first
        // gap ends the test.
        ASSERT_TRUE(layer.bounds().x <= 0 && layer.bounds().x + layer.bounds().width >= 1136) << frame;
    }
}

} // namespace
