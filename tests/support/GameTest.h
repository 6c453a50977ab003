// The game on empty storage, with just enough content to start, moved by hand.
//
//     TEST_F(GameTest, …) {
//         start();                       // as far as the title
//         hand.tap("画面をタッチしてください");
//     }
//
// Files are found in `packaged`, which holds a copy of the repository's "assets/", and in `contents`, the downloaded
// ones. The common pictures are all there, in white; a test adds what else it needs with `writeStandIn` and `write`.
#pragma once

#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/core/Vantor.h"
#include "stage/Stage.h"
#include "stage/data/files.h"
#include "stage/pack/writer.h"
#include "stage/testing/Hand.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/failure.h"
#include "tests/support/standIns.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

// Construction runs folder, paths, stage, hand, then the body of the constructor writes the
// content, so a test finds the files in place before it calls start(). Nothing of the game runs
// until then. The destructor ends the game in its body, while stage and folder still exist, and
// the members go after that in reverse order.
class GameTest : public testing::Test {
protected:
    // Only the size, the display and the packaged folder are taken from the settings.
    explicit GameTest(const stage::Settings& settings = unseen()) : stage(completed(settings)) {
        // Both server addresses lead back to this machine, so what the game asks of them does not
        // leave it. They are set before start() runs the game.
        Settings::instance().apiProduction = Settings::instance().contentsProduction = "http://127.0.0.1:1/";
        writeCommonContent();
    }
    ~GameTest() override { Run::end(); }
    [[nodiscard]] static stage::Settings unseen() {
        stage::Settings settings;
        settings.display = stage::Settings::Display::None;
        return settings;
    }
    void TearDown() override {
        // Errors that a test expects have to be taken with forgetErrors() before it ends. The
        // check comes before HasFailure(), so a leftover error also brings the report on the
        // screen.
        EXPECT_EQ(errorLog(), "") << "take it with forgetErrors() when it is expected";
        if (HasFailure()) tellOfFailure(hand);
    }

    void start() {
        Vantor::start();
        hand.until([this] { return hand.shows("画面をタッチしてください"); }, "the title");
    }

    void write(const std::string& path, const stage::Bytes& bytes) const {
        stage::files::write(contents + "/" + path, bytes, stage::files::Flush::No);
    }
    // One picture may stand for several files, and each goes below `contents` under its own path.
    void writeStandIn(const std::string& picture) const { // "ui/page/myPage/myPageUI.png"
        for (const auto& [path, bytes] : standIns(picture)) write(path, bytes);
    }
    [[nodiscard]] static stage::Bytes sound() {
        return stage::files::read(SOURCE_FOLDER "/tests/stage/sound/tone.mp3");
    }
    // The value fills the whole of rgba, alpha included: the default 255 gives opaque white, and 0
    // gives full transparency.
    [[nodiscard]] static stage::Pixels color(int width, int height, std::uint8_t red = 255) {
        stage::Pixels pixels(width, height);
        std::ranges::fill(pixels.rgba, red);
        return pixels;
    }
    // A pack with one picture and one endless motion "wait" for each armature.
    [[nodiscard]] static stage::Bytes figures(const std::vector<std::string>& armatures) {
        // All armatures share one white picture of 8 by 8. The name "body" in the slot has to
        // equal the name of the picture handed to packSkeleton().
        stage::skeletal::Pack pack;
        for (const std::string& name : armatures)
            pack.armatures.push_back({.name = name,
                                      .bones = {{"root", "", {}}},
                                      .slots = {{"body", "root", {{"body", ""}}}},
                                      .motions = {{.name = "wait", .plays = 0}}});
        return stage::pack::packSkeleton(pack, {{.name = "body", .pixels = color(8, 8)}});
    }

    [[nodiscard]] std::string errorLog() const {
        const std::string file = contents + "/errlog.dat";
        // No log counts as an empty one, so a game that noted nothing passes TearDown().
        if (!stage::files::exists(file)) return "";
        const stage::Bytes bytes = stage::files::read(file);
        return {bytes.begin(), bytes.end()};
    }
    // Takes away the whole log, the errors noted earlier as well as the expected one.
    void forgetErrors() const { stage::files::remove(contents + "/errlog.dat"); }

    // The order of these members matters: the paths are built from the folder, completed() reads
    // both folder and `packaged` while stage is being made, and hand needs the stage.
    TemporaryFolder folder;
    const std::string contents = folder.path + "/cache/contents", packaged = folder.path + "/packaged";
    stage::Stage stage;
    stage::testing::Hand hand{stage};

private:
    [[nodiscard]] stage::Settings completed(stage::Settings settings) const {
        settings.byHand = true;
        settings.randomSeed = 1;
        settings.storageFolder = folder.path;
        settings.cacheFolder = folder.path + "/cache";
        // A test that names a packaged folder of its own keeps it. writeCommonContent() still
        // fills `packaged`, which the stage then does not read.
        if (settings.packagedFolder.empty()) settings.packagedFolder = packaged;
        return settings;
    }

    void writeCommonContent() const {
        const std::string assets = packaged + "/assets";
        stage::files::write(assets + "/splashLogo.png", stage::pack::writePng(color(16, 16)), stage::files::Flush::No);
        stage::files::write(assets + "/ui/common/loadingIndicator.skel", figures({"loadingIndicator"}),
                            stage::files::Flush::No);
        // The two writes above have already made the folder, so the copy is merged into it.
        // Without an option to overwrite, copy() throws on a file that exists, so the repository's
        // assets must not hold these two names.
        std::filesystem::copy(SOURCE_FOLDER "/assets", assets, std::filesystem::copy_options::recursive);
        // The font knows a single letter, A. Its sheet and its description are written below under
        // the same base name.
        const stage::pack::Font font = stage::pack::packFont({{.codePoint = 'A', .pixels = color(8, 8)}}, 20, 24);
        const auto text = [](const std::string& it) { return stage::Bytes(it.begin(), it.end()); };
        writeStandIn("ui/common/commonUI.png");
        write("ui/common/minchoOutlinedBitmapFont.png", stage::pack::writePng(font.sheet));
        write("ui/common/minchoOutlinedBitmapFont.fnt", text(font.description));
        for (const char* const picture : {"ui/common/white_quad.png", "tutorial/bg/tutorialBG.png"})
            write(picture, stage::pack::writePng(color(16, 16)));
        // Each name gets the same tone: "bgm/bgm_1" becomes "sound/bgm/bgm_1.mp3".
        for (const char* const name : {"bgm/bgm_1", "bgm/bgm_2", "bgm/bgm_25", "se/commonSE_1", "se/commonSE_2"})
            write("sound/" + std::string(name) + ".mp3", sound());
        write("ui/page/titlePage/title.skel", figures({"title"}));
        write("animation/myPage/myPageAnimation.skel", figures({"myPageNormal_B", "myPageNormal_F"}));
        write("item/iconItm_gold.skel", figures({"itemGold"}));
        write("item/iconItm_evolution.skel", figures({"itemEv_01", "itemEv_14"}));
        write("item/iconItm_souls.skel", figures({"itemSoul_02", "iconItm_soul_regularSilver", "revealing"}));
    }
};
