// Somebody plays: the real game with its real content, and the sample world at the other end of the line. Frames are
// stepped by hand, so a journey runs as fast as the machine allows.
//
//     TEST_F(Journey, …) {
//         goHome("kayoi"); // an account of sample/data/accounts.tsv
//         hand.tap("プレゼントBOX");
//         picture("presents");
#pragma once

#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/core/Vantor.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/StartAPI.h"
#include "client/ui/core/PageController.h"
#include "sample/server/SampleWorld.h"
#include "stage/Stage.h"
#include "stage/data/files.h"
#include "stage/testing/Hand.h"
#include "tests/support/TemporaryFolder.h"

#include <gmock/gmock.h>

class Journey : public testing::Test {
protected:
    explicit Journey(int width = 0) : stage(settings(width, folder.path)) { // 0: nothing is drawn
        world.start();
        world.introduce(Settings::instance());
    }
    ~Journey() override { Run::end(); }
    void TearDown() override {
        EXPECT_THAT(world.with([](auto& game) { return game.complaints; }), testing::IsEmpty());
        if (stage::files::exists(errors)) {
            const stage::Bytes text = stage::files::read(errors);
            ADD_FAILURE() << "the game has noted errors:\n" << std::string(text.begin(), text.end());
        }
    }
    void forgetErrors() const { stage::files::remove(errors); }

    void start() {
        Vantor::start();
        hand.until([this] { return hand.shows("画面をタッチしてください"); }, "the title");
    }
    // The device has played before, with this account.
    void become(const std::string& account) {
        const sample::SampleWorld::Login login = world.login(account);
        TUserBasicModel::replace(TUserBasicModelData{.unique_id = login.unique_id, .sha1_id = login.sha1_id});
        TUserTutorialModel::replace(TUserTutorialModelData{
            .user_tutorial_id = 1, .current_scene_no = 97, .completed = 1, .clearDialogIsOpend = 1});
    }
    // From the title
    void goHome() {
        tap("画面をタッチしてください");
        hand.until([this] { return hand.shows("ログインボーナス") || hand.shows("ホーム"); },
                   "a bonus or the home page");
        if (hand.shows("ログインボーナス")) tap("OK");
        waitFor("ホーム");
    }
    void goHome(const std::string& account) {
        start();
        become(account);
        goHome();
    }

    void waitFor(std::string_view text) {
        hand.until([&] { return hand.shows(text); }, text);
    }
    // As people do: when it is there and stands still.
    void tap(std::string_view text) {
        waitFor(text);
        rest();
        hand.tap(text);
    }
    void goBack() { hand.key(stage::BACK_KEY); }
    void rest() {
        hand.frames(45);
        hand.untilIdle();
        hand.frames(30);
    }

    // build/pictures/, to be looked at
    void picture(const std::string& name) {
        hand.savePicture(SOURCE_FOLDER "/build/pictures/" + name + "-" + std::to_string(stage.width()) + ".png");
    }

    TemporaryFolder folder;
    const std::string errors = folder.path + "/cache/contents/errlog.dat";
    sample::SampleWorld world;
    stage::Stage stage;
    stage::testing::Hand hand{stage};

private:
    static stage::Settings settings(int width, const std::string& folder) {
        stage::Settings settings;
        if (width == 0) settings.display = stage::Settings::Display::None;
        if (width > 0) settings.width = width;
        settings.byHand = true;
        settings.randomSeed = 1;
        settings.storageFolder = folder;
        settings.cacheFolder = folder + "/cache";
        settings.packagedFolder = BUILD_FOLDER "/app";
        return settings;
    }
};
