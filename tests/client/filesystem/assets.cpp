/*
 * Exercises sound playback, the queues that load asset files, and the figures built from skeletal
 * packs. SkeletalTest writes a pack into the test's folder, queues it by type and name and lets
 * hand.untilIdle finish the loading; after that the manager builds armatures from it by name. A
 * damaged pack is expected in the error log while the queue goes on, so the tests that use one
 * call forgetErrors. The last test takes a figure within a figure, because the SkeletalUtil calls
 * have to reach both.
 */
#include "client/database/LocalDB.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/LocalFileController.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/SkeletalUtil.h"
#include "stage/display/Image.h"
#include "stage/skeletal/Armature.h"
#include "tests/support/GameTest.h"

#include <gmock/gmock.h>

namespace {

class StartedTest : public GameTest {
protected:
    StartedTest() { start(); }
};

TEST_F(StartedTest, MusicIsRememberedAndVolumesAreKept) {
    VantorCommonAssetManager& assets = VantorCommonAssetManager::instance();
    EXPECT_EQ(GameSound::volume(GameSound::BGM), 0.5);
    const auto effect = assets.playSE("commonSE_1");
    // Values are held between 0 and 1: 1.5 becomes 1, -0.2 becomes 0, and 0.25 stays.
    const struct { double written, read; } cases[] = {{1.5, 1}, {-0.2, 0}, {0.25, 0.25}};
    for (const auto& it : cases) {
        GameSound::setVolume(GameSound::SE, it.written);
        EXPECT_EQ(GameSound::volume(GameSound::SE), it.read);
        EXPECT_EQ(effect->volume(), it.read) << "what sounds already follows";
    }
    // Voices have a volume of their own: the same sound plays at 0.5 as a voice, while effects are
    // at 0.25 by now.
    EXPECT_EQ(assets.playVoice("commonSE_1")->volume(), 0.5);
    assets.stopAllSEAndVoice();
    EXPECT_FALSE(effect->isPlaying());
    EXPECT_FALSE(assets.playSE("none"));

    assets.stopBGM();
    EXPECT_FALSE(GameSound::isBGMPlaying());
    // An unknown name must not replace the remembered music, so the restart below brings back
    // bgm_1.
    assets.playBGM("none");
    assets.restartBGM();
    EXPECT_TRUE(GameSound::isBGMPlaying());
    EXPECT_EQ(GameSound::currentBGMName(), "bgm_1");
    assets.playBGM("bgm_2");
    EXPECT_EQ(GameSound::currentBGMName(), "bgm_2");
}

TEST_F(StartedTest, VolumesSurviveARestart) {
    GameSound::setVolume(GameSound::BGM, 0.75);
    Run::end();
    // Opens just the store on the same folder, without starting the client, so the volume has to
    // come from the file.
    LocalDB::connect({.folder = folder.path, .packaged = SOURCE_FOLDER});
    EXPECT_EQ(GameSound::volume(GameSound::BGM), 0.75);
    LocalDB::disconnect();
}

TEST_F(GameTest, AFolderIsPassedOverLikeAMissingFile) {
    const auto assets = stage::make<VantorAssetManager>();
    for (const char* const name : {"sound/", "sound", "./"}) {
        double progress = 0;
        assets->enqueueWithName(name, "picture");
        assets->loadQueue([&](double it) { progress = it; });
        hand.untilIdle();
        EXPECT_EQ(progress, 1) << name;
        // A file that can't be loaded may be deleted so that it is fetched anew. For a folder that
        // would take away everything in it, so its content must still be there.
        EXPECT_NE(LocalFileController::getContentURL("sound/bgm/bgm_1.mp3"), "") << name;
    }
}

class SkeletalTest : public GameTest {
protected:
    // Takes a pack through the whole path from file to finished queue. The progress must reach 1
    // for a damaged pack too, or whoever waits for the queue would never go on.
    void load(const std::string& name, const stage::Bytes& file) {
        write("unit/" + name + ".skel", file);
        packs->enqueue(ResourceType::BATTLE_UNIT, name);
        EXPECT_TRUE(packs->getHasQueueByName(name));
        double progress = 0;
        stage::deliver(stage::Delivery::Start, [&] { packs->loadQueue([&](double it) { progress = it; }); });
        EXPECT_TRUE(packs->getIsLoading());
        // Loading goes on after loadQueue has returned. Waiting here also keeps progress alive for
        // as long as the callback refers to it.
        hand.untilIdle();
        EXPECT_EQ(progress, 1);
        EXPECT_FALSE(packs->getIsLoading());
    }
    // One manager serves a whole test, so packs loaded later stand beside the earlier ones or
    // replace those of the same name.
    std::shared_ptr<SkeletalAssetManager> packs = stage::make<SkeletalAssetManager>();
};

TEST_F(SkeletalTest, PacksBuildFiguresByName) {
    load("10001", figures({"hero", "sword"}));
    EXPECT_EQ(packs->buildArmature("10001")->motions(), std::vector<std::string>{"wait"});
    EXPECT_TRUE(packs->buildArmature("10001", "sword"));
    // Both have to be null: a figure that the pack lacks, and a pack that was never loaded.
    EXPECT_FALSE(packs->buildArmature("10001", "shield") || packs->buildArmature("10002"));
    load("10001", figures({"shield"})); // takes the place of the first
    EXPECT_TRUE(packs->buildArmature("10001", "shield"));
    // The new pack replaces the old one as a whole. Figures of the two are not mixed under the
    // same name.
    EXPECT_FALSE(packs->buildArmature("10001", "sword"));
    EXPECT_EQ(packs->dataNames(), std::vector<std::string>{"10001"});

    load("10002", {1, 2, 3}); // damaged
    EXPECT_THAT(errorLog(), testing::HasSubstr("unit/10002.skel: "));
    EXPECT_EQ(LocalFileController::getContentURL("unit/10002.skel"), "") << "it will be fetched anew";
    load("10003", figures({"hero"})); // and goes on
    forgetErrors();
}

TEST_F(SkeletalTest, ADamagedPackWithoutANameTakesNothingWithIt) {
    write("unit/.skel", {1, 2, 3});
    packs->enqueue(ResourceType::TUTORIAL_BATTLE_UNIT, "");
    packs->loadQueue([](double) {});
    hand.untilIdle();
    EXPECT_THAT(errorLog(), testing::HasSubstr("unit/.skel: "));
    forgetErrors();
    EXPECT_EQ(LocalFileController::getContentURL("unit/.skel"), "");
    // Removing the damaged file must not reach beyond it to other content.
    EXPECT_NE(LocalFileController::getContentURL("sound/bgm/bgm_1.mp3"), "");
}

// A figure whose first slot holds another one.
stage::Bytes nested() {
    const auto slot = [](const char* name, const char* bone, stage::skeletal::Display display) {
        return stage::skeletal::Slot{.name = name, .bone = bone, .displays = {std::move(display)}};
    };
    const auto motion = [](const char* name) { return stage::skeletal::Motion{.name = name, .plays = 0}; };
    return stage::pack::packSkeleton(
        {{{.name = "hero",
           .bones = {{"body", "", {}}, {"head", "body", {}}},
           .slots = {slot("child", "body", {"", "child"}), slot("fl_glow", "head", {"picture", ""}),
                     slot("face", "head", {"picture", ""})},
           .motions = {motion("wait"), motion("jump")}},
          {.name = "child",
           .bones = {{"head", "", {}}},
           .slots = {slot("fl_light", "head", {"picture", ""})},
           .motions = {motion("stand")}}}},
        {{.name = "picture", .pixels = stage::Pixels(10, 10)}});
}

TEST_F(SkeletalTest, FiguresAreChangedWithAllTheirParts) {
    load("1", nested());
    const std::shared_ptr<stage::Armature> hero = packs->buildArmature("1");
    const std::shared_ptr<stage::Armature> child = hero->slot("child")->child();
    // Gives null if the slot shows something other than an image, such as a nested figure.
    const auto picture = [](stage::Armature& armature, const char* slot) {
        return std::dynamic_pointer_cast<stage::Image>(armature.slot(slot)->display());
    };
    SkeletalUtil::setBlendMode(*hero);
    // fl_glow and fl_light are set to add their light, the second one inside the child, while face
    // keeps the normal blend.
    EXPECT_EQ(picture(*hero, "fl_glow")->blend(), stage::Blend::Add);
    EXPECT_EQ(picture(*child, "fl_light")->blend(), stage::Blend::Add);
    EXPECT_EQ(picture(*hero, "face")->blend(), stage::Blend::Normal);

    SkeletalUtil::setColor(*hero, 0x999999);
    EXPECT_EQ(picture(*hero, "face")->color(), 0x999999U);
    EXPECT_EQ(picture(*child, "fl_light")->color(), 0x999999U);

    SkeletalUtil::gotoAndPlayAll(nullptr, "jump");
    SkeletalUtil::gotoAndPlayAll(hero, "jump");
    // The names are joined to check both figures at once. The child has no "jump" and plays its
    // "stand" instead.
    EXPECT_EQ(hero->motion() + child->motion(), "jumpstand");
    SkeletalUtil::gotoAndStopAll(hero, "fly");
    // Neither figure knows "fly", so the hero falls back to "wait" and the child to "stand".
    EXPECT_EQ(hero->motion() + child->motion(), "waitstand");

    // Starts the motion anew before measuring, and measures relative to the given figure, so the
    // child's width does not depend on the hero.
    const auto width = [&](stage::Armature& armature, const char* slot) {
        armature.play("wait");
        return picture(armature, slot)->bounds(&armature).width;
    };
    const double before = width(*hero, "face"), inside = width(*child, "fl_light");
    // Data that is missing, cut off, or meant for a bone that neither figure has must leave the
    // widths as they were.
    for (const char* const nothing : {"", "{head", R"({"neck": {"scX": 2, "scY": 2}})"})
        SkeletalUtil::setHeadsHighData(*hero, nothing);
    EXPECT_DOUBLE_EQ(width(*hero, "face"), before);
    SkeletalUtil::setHeadsHighData(*hero, R"({"head": {"scX": 2, "scY": 1}})");
    EXPECT_DOUBLE_EQ(width(*hero, "face"), before * 2);
    // The child has doubled through its own head bone, which shows that the data is handed on to
    // nested figures.
    EXPECT_DOUBLE_EQ(width(*child, "fl_light"), inside * 2);
}

} // namespace
