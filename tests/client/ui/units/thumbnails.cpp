/*
 * Feeds the shared thumbnail manager with unit rows and picture files, then checks which images
 * change, how often, and which texture they end on. Images start on a common empty texture and
 * hear ThumbnailChanged once their file is loaded. The manager is a single instance, so the second
 * half uses fresh ids that nothing has asked for yet.
 */
#include "client/database/model/units.h"
#include "client/ui/units/UnitThumbnailAssetManager.h"
#include "client/ui/widgets/wrappers.h"
#include "tests/support/GameTest.h"

TEST_F(GameTest, ThumbnailsFillWhenTheirFilesHaveCome) {
    start();
    constexpr int UNITS = 25, MISSING = 7;
    for (int id = 1; id <= UNITS; ++id) {
        MUnitModel::insert({.mst_unit_id = id, .mst_unit_file_id = "u" + std::to_string(id)});
        if (id != MISSING) write("unit/u" + std::to_string(id) + "_thumb.atf", stage::pack::writePng(color(64, 64)));
    }
    UnitThumbnailAssetManager& thumbnails = UnitThumbnailAssetManager::instance();
    std::map<int, int> changes;
    std::vector<std::shared_ptr<ImageWrapper>> images;
    for (int id = 1; id <= UNITS; ++id) {
        for (int copy = 0; copy < 2; ++copy) {
            images.push_back(thumbnails.createThumbnail(id));
            EXPECT_EQ(images.back()->width(), UnitThumbnailAssetManager::THUMBNAIL_WIDTH);
            images.back()->on<ThumbnailChanged>([&, id] {
                ++changes[id];
                // Asking again from inside a notification must not disturb the ones still to come.
                // The new image lands behind the first 50, so the indexes used below stay valid.
                if (id == 2) images.push_back(thumbnails.createThumbnail(3)); // from within
            });
        }
    }
    images[0]->dispose();
    hand.until([&] { return changes[UNITS] == 2; }, "the last one");
    // Unit 1 counts one change because its first copy was disposed before loading; unit 7 has no
    // file and counts none.
    for (int id = 1; id <= UNITS; ++id) EXPECT_EQ(changes[id], id == MISSING ? 0 : id == 1 ? 1 : 2) << id;
    const auto again = thumbnails.createThumbnail(UNITS);
    // Each unit has two neighbouring images, so index 49 is the second copy of unit 25 and index
    // 12 the first of unit 7.
    EXPECT_EQ(again->texture(), images[UNITS * 2 - 1]->texture());
    EXPECT_EQ(thumbnails.createThumbnail(99)->texture(), images[(MISSING - 1) * 2]->texture()) << "both empty";

    for (int id = 101; id <= 130; ++id) {
        MUnitModel::insert({.mst_unit_id = id, .mst_unit_file_id = "u" + std::to_string(id)});
        write("unit/u" + std::to_string(id) + "_thumb.atf", stage::pack::writePng(color(64, 64)));
        // Disposed at once, so these 29 requests have no image left waiting when their turn comes.
        if (id < 130) thumbnails.createThumbnail(id)->dispose();
    }
    const auto wanted = thumbnails.createThumbnail(130);
    const stage::TexturePtr empty = wanted->texture();
    hand.until([&] { return wanted->texture() != empty; }, "the one that is still wanted");
    EXPECT_EQ(thumbnails.createThumbnail(120)->texture(), empty) << "nobody waited for it any more";
}
