/*
 * Checks how a unit's figure gets its scale and offset, first with no client data row for the unit
 * and then with one. The skeleton has to be queued and loaded before a figure is made.
 */
#include "client/ui/units/UnitFigure.h"

#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "tests/support/KitTest.h"

TEST_F(KitTest, AFigureStandsAlsoWithoutItsClientData) {
    const MUnitModelData unit{.mst_unit_id = 7, .mst_unit_file_id = "unit_7"};
    write("unit/unit_7.skel", figures({"unit"}));
    const auto packs = stage::make<SkeletalAssetManager>();
    UnitFigure::enqueue(*packs, unit);
    packs->loadQueue([](double) {});
    hand.untilIdle();
    const auto look = [&] {
        const auto figure = put(stage::make<UnitFigure>(*packs, unit, 2));
        EXPECT_TRUE(figure->armature());
        return std::tuple(figure->scaleX(), figure->scaleY(), figure->baseOffsetX());
    };
    // Without a row the scale argument 2 stands alone, mirrored in x.
    EXPECT_EQ(look(), std::tuple(-2.0, 2.0, 0));
    MUnitClientDataModel::insert({.mst_unit_id = 7, .base_offset_x = 12, .scale_x = 0.5, .scale_y = 0.75});
    // The row multiplies it: -2 * 0.5 = -1 and 2 * 0.75 = 1.5, while the offset 12 stays unscaled.
    EXPECT_EQ(look(), std::tuple(-1.0, 1.5, 12));
}
