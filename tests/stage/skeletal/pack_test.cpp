/*
 * Checks that a skeleton written to a pack reads back unchanged, that armatures can be built from
 * it by name, and that hostile or damaged bytes end in a DataError instead of using up memory.
 * everything() and pictures() supply one rich example that nearly all tests start from, and some
 * bend it before writing. Damage is tried at two depths: on the finished file and on the data
 * inside its compression.
 */
#include "stage/data/codecs.h"
#include "stage/data/files.h"
#include "stage/data/serial.h"
#include "stage/pack/writer.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"
#include "stage/skeletal/format.h"
#include "tests/support/fuzz.h"

#include <gtest/gtest.h>

namespace stage {
namespace {

// One of everything that a pack can hold.
skeletal::Pack everything() {
    // The hero comes first and is therefore what build() gives without a name. Its body slot
    // starts on the second entry, the nested sword, so building it needs the other armature as
    // well.
    return {{{.name = "hero",
              .bones = {{"root", "", {1, 2, 3, 4, 5}}, {"hand", "root", {.x = -0.25}}},
              .slots = {{"body", "root", {{"body"}, {"", "sword"}}, 1, 0.5}, {"fire_pos", "hand", {{"mark"}}}},
              .motions = {{"attack",
                           0.75,
                           2,
                           "wait",
                           {{"hand", {{0, {}}, {0.5, {1, 2, 3, 4, 5}}}}},
                           {{"body", {{0.25, -1, 0.5, 0x123456}}}},
                           {{0.1, "hit"}, {0.75, "dmg"}}},
                          {.name = "wait", .plays = 0}}},
             {.name = "sword", .bones = {{"root", "", {}}}, .slots = {{"blade", "root", {{"body"}}}}}}};
}

std::vector<pack::Picture> pictures() {
    // Only columns 8 to 19 and rows 5 to 24 are filled. The value runs from 8 * 5 / 2 + 1 = 21 to
    // 19 * 24 / 2 + 1 = 229, so it fits a byte and no filled pixel is clear.
    Pixels body(20, 30);
    for (int y = 5; y < 25; ++y) {
        for (int x = 8; x < 20; ++x) body.at(x, y)[0] = body.at(x, y)[3] = static_cast<std::uint8_t>(x * y / 2 + 1);
    }
    return {{.name = "body", .pixels = body, .pivotX = 10, .pivotY = 30},
            {.name = "mark", .pixels = Pixels(64, 64), .pivotX = 40.5, .pivotY = 12}};
}

TEST(SkeletalPack, ReadsWhatTheWriterWrites) {
    const Bytes bytes = pack::packSkeleton(everything(), pictures());
    // The same input must give the same bytes each time.
    EXPECT_EQ(bytes, pack::packSkeleton(everything(), pictures()));
    const skeletal::File file = skeletal::read(bytes);
    EXPECT_EQ(serial::write(file.pack), serial::write(everything()));

    // The trimmed picture is the same round its pivot; an empty one is a clear pixel there.
    const Pixels whole = pictures()[0].pixels;
    const skeletal::Region& body = file.sheet.regions.at(0);
    // Trimming leaves a clear border of one pixel where the picture has room for it. The 20 rows
    // become 22, but the 12 columns become 13, since column 19 is already the picture's last.
    EXPECT_EQ(body.width * body.height, 13 * 22);
    for (int y = 0; y < body.height; ++y) {
        for (int x = 0; x < body.width; ++x) {
            // The two pivots mark the same point, so their difference is what was cut off. With
            // column 7 as the first one kept, the pivot moves from 10 to 3 and x = 0 looks at
            // column 7 of the whole.
            const auto* const there =
                whole.at(x + 10 - static_cast<int>(body.pivotX), y + 30 - static_cast<int>(body.pivotY));
            ASSERT_TRUE(std::equal(there, there + 4, file.sheet.pixels.at(body.x + x, body.y + y))) << x << ' ' << y;
        }
    }
    const skeletal::Region& mark = file.sheet.regions.at(1);
    EXPECT_EQ(mark.width * mark.height, 1);
    // The pixel kept is the one that holds the pivot, 40.5 and 12, so half a pixel remains across
    // and nothing down.
    EXPECT_EQ(mark.pivotX, 0.5);
    EXPECT_EQ(mark.pivotY, 0);
}

TEST(SkeletalPack, BuildsByNameAndLetsArmaturesOutliveIt) {
    auto pack = std::make_unique<SkeletalPack>(pack::packSkeleton(everything(), pictures()));
    const auto hero = pack->build(), sword = pack->build("sword");
    EXPECT_EQ(pack->build("shield"), nullptr);
    EXPECT_NE(pack->build(), hero);
    pack.reset();
    EXPECT_EQ(hero->name(), "hero");
    EXPECT_EQ(sword->name(), "sword");
    hero->play("attack");
    // Two turns of 0.75 seconds end at 1.5, so the motion named as next has begun, all without the
    // pack.
    hero->advance(3);
    EXPECT_EQ(hero->motion(), "wait");
}

TEST(SkeletalPack, RefusesWhatWouldFillTheMemory) {
    // Each armature shows the next one twenty times: 20^9 pieces from a few hundred bytes.
    skeletal::Pack pack;
    for (int i = 0; i < 9; ++i) {
        skeletal::Armature armature{.name = std::to_string(i), .bones = {{"root", "", {}}}};
        for (int slot = 0; slot < 20; ++slot) {
            armature.slots.push_back({std::to_string(slot), "root", {{"", std::to_string((i + 1) % 9)}}});
        }
        // Cuts the ring that the remainder above would close. The pack is then refused for its
        // size and not for an armature that holds itself.
        if (i == 8) armature.slots.clear();
        pack.armatures.push_back(std::move(armature));
    }
    EXPECT_THROW((void)SkeletalPack(skeletal::write({Pixels(1, 1), {}}, pack)), DataError);
    // A stream of nothing but zeros.
    EXPECT_THROW((void)SkeletalPack(deflate(Bytes(64 << 20))), DataError);
    // A motion that would tell of millions of labels in a second.
    const auto talkative = [](std::size_t labels) {
        // The "wait" motion repeats without end, and at 0.01 seconds it comes round 100 times a
        // second. 1000 labels make 100,000 a second, which is accepted; 5000 make 500,000, which
        // is not.
        skeletal::Pack it = everything();
        it.armatures[0].motions[1].seconds = 0.01;
        it.armatures[0].motions[1].labels.resize(labels, {0, "hit"});
        return skeletal::write({Pixels(1, 1), {{.name = "body"}, {.name = "mark"}}}, it);
    };
    EXPECT_NO_THROW((void)SkeletalPack(talkative(1000)));
    EXPECT_THROW((void)SkeletalPack(talkative(5'000)), DataError);
    // Sizes that do not fit the pixels.
    skeletal::Sheet sheet{Pixels(8, 8), {}};
    // The sheet now claims 8 * 9 * 4 = 288 bytes while its pixels hold 256.
    sheet.pixels.height = 9;
    EXPECT_THROW((void)SkeletalPack(skeletal::write(sheet, everything())), DataError);
}

// A name of megabytes, and many faults that would quote it.
Bytes longName() {
    skeletal::Pack pack = everything();
    pack.armatures[0].name.assign(5'000'000, 'x');
    // Each slot names a bone that does not exist. A message that repeated the name for each would
    // come to 500 MB.
    for (int i = 0; i < 100; ++i) pack.armatures[0].slots.push_back({std::to_string(i), "no bone", {}});
    return skeletal::write({Pixels(1, 1), {}}, pack);
}

// The compressed stream has a checksum that finds nearly all damage, so what lies within is damaged as well.
TEST(Fuzz, SkeletalPack) {
    const Bytes file = pack::packSkeleton(everything(), pictures());
    const std::string folder = SOURCE_FOLDER "/tests/stage/skeletal/";
    testing::fuzz({file}, [](const Bytes& bytes) { (void)SkeletalPack(bytes).build(); }, 0.5,
                  {files::read(folder + "hang.skel"), files::read(folder + "memory.skel"),
                   files::read(folder + "nested.skel"), files::read(folder + "labels.skel"), longName()});
    // Compressing again after the damage gives a valid checksum, so the faults reach the reader.
    // What still loads is played as well, because damaged times and labels may do harm only once
    // time passes.
    testing::fuzz({inflate(file, 1 << 20)}, [](const Bytes& bytes) {
        const auto armature = SkeletalPack(deflate(bytes)).build();
        for (const std::string& it : armature->motions()) {
            armature->play(it);
            armature->advance(0.3);
        }
    });
}

} // namespace
} // namespace stage
