/*
 * Runs the start of the app on a test stage, from the splash picture to the title, and then looks
 * at the root that stands afterwards. The tests of the start first lay out the files on disk or
 * the answers of the server, then call Vantor::start and let frames pass by hand until a text, a
 * page or the root appears. The checks read shared state: the single MainSprite and MainGpuSprite,
 * the current page and the exit code, which is 1 after a failed start and 0 again once a retry
 * succeeds.
 */
#include "client/database/LocalDB.h"
#include "client/filesystem/GameSound.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/MainSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DateUtil.h"
#include "tests/support/ContentsServer.h"
#include "tests/support/GameTest.h"

namespace {

class Start : public GameTest {
protected:
    // The splash picture is a child of MainSprite and is gone once the root stands, so the number
    // of children tells.
    [[nodiscard]] static bool isSplashShown() { return MainSprite::instance().numChildren() > 0; }
};

TEST_F(Start, GoesFromTheSplashPictureToTheTitle) {
    write("splashLogo.png", stage::pack::writePng(color(8, 8))); // what a server sends in its place is never shown
    Vantor::start();
    hand.frames(10);
    EXPECT_TRUE(isSplashShown());
    // The picture written above is 8 wide; a width of 16 shows that another one is on view.
    EXPECT_EQ(MainSprite::instance().width(), 16);
    EXPECT_EQ(MainGpuSprite::instance(), nullptr);
    hand.until([] { return MainGpuSprite::instance() != nullptr; }, "the root");
    EXPECT_FALSE(isSplashShown());
    EXPECT_TRUE(LoadingView::instance().isShowing() || PageController::currentPage()); // the texts may be quick

    hand.until([] { return PageController::isCurrent("SplashPage"); }, "the first page");
    hand.until([this] { return hand.shows("画面をタッチしてください"); }, "the title");
    EXPECT_TRUE(VantorCommonAssetManager::instance().isInitLoaded());
    EXPECT_FALSE(LoadingView::instance().isShowing());
    EXPECT_EQ(GameSound::currentBGMName(), "bgm_1");
    EXPECT_EQ(Vantor::exitCode(), 0);
}

// Nothing is packaged; the server has a copy of what was downloaded.
class Downloads : public GameTest {
protected:
    // The base is built first, then server with the path of a folder still to be filled, and then
    // this body runs. The text is written before the copy, so that the server has it as well.
    Downloads() : GameTest(nothingPackaged()) {
        write("text/ja_JP/language.txt", stage::files::read(SOURCE_FOLDER "/assets/text/ja_JP/language.txt"));
        std::filesystem::copy(contents, folder.path + "/server", std::filesystem::copy_options::recursive);
    }
    ContentsServer server{folder.path + "/server"};

private:
    // Static, because it is called for the base's argument, before any part of the object exists.
    static stage::Settings nothingPackaged() {
        stage::Settings settings = unseen();
        settings.packagedFolder = "/nowhere";
        return settings;
    }
};

// Without pictures there are no dialogs: plain words offer to try again, for each kind of file that the start needs.
class MissingFile : public Downloads, public testing::WithParamInterface<const char*> {};

TEST_P(MissingFile, CanBeAskedForAgain) {
    stage::files::remove(contents + "/" + GetParam());
    server.fail(GetParam(), 503);
    Vantor::start();
    for (int attempt = 0; attempt < 2; ++attempt) {
        hand.until([] { return MainSprite::instance().isNoticeShown(); }, "the words");
        EXPECT_TRUE(hand.shows("ファイルのダウンロードに失敗しました。"));
        EXPECT_EQ(Vantor::exitCode(), 1);
        // The first retry meets the 503 again and must bring the words back. The failure is lifted
        // only before the second, which then reaches the title.
        if (attempt == 1) server.fail(GetParam(), 0);
        hand.tap("リトライ");
    }
    hand.until([this] { return hand.shows("画面をタッチしてください"); }, "the title");
    EXPECT_EQ(Vantor::exitCode(), 0);
    forgetErrors();
}
INSTANTIATE_TEST_SUITE_P(Start, MissingFile,
                         testing::Values("text/ja_JP/language.txt", "item/iconItm_gold.skel",
                                         "ui/common/white_quad.png"));

struct Damage {
    const char* file;
    stage::Bytes left;
    std::size_t requests; // an atlas or a font comes anew with its picture
};
class DamagedFile : public Downloads, public testing::WithParamInterface<Damage> {};

TEST_P(DamagedFile, IsFetchedAnew) {
    write(GetParam().file, GetParam().left);
    Vantor::start();
    hand.until([] { return MainSprite::instance().isNoticeShown(); }, "the words");
    hand.tap("タイトルへ");
    hand.until([this] { return hand.shows("画面をタッチしてください"); }, "the title");
    // Counts the requests of the whole run, so an intact file fetched along with the damaged one
    // would fail here. The .fnt case gives 2: the description and its picture.
    EXPECT_EQ(server.requests().size(), GetParam().requests);
    forgetErrors();
}
INSTANTIATE_TEST_SUITE_P(PowerCut, DamagedFile,
                         testing::Values(Damage{"text/ja_JP/language.txt", {}, 1},
                                         Damage{"item/iconItm_gold.skel", {}, 1},
                                         Damage{"ui/common/white_quad.png", {}, 1},
                                         Damage{"ui/common/minchoOutlinedBitmapFont.fnt", {}, 2}));
// The picture is whole, but its description has not come with it.
INSTANTIATE_TEST_SUITE_P(HalfAnUpdate, DamagedFile,
                         testing::Values(Damage{"ui/common/commonUI.png", stage::pack::writePng({1, 1}), 2}));

TEST_F(Start, CanBeginAnewWhileEveryFrameFails) {
    Vantor::start();
    hand.until([] { return MainGpuSprite::instance() != nullptr; }, "the root");
    const auto broken = stage.overlay()->addChild(stage::make<SpriteWrapper>());
    broken->on<stage::FrameEvent>([] { throw std::runtime_error("broken"); });
    hand.frames(3);
    ASSERT_TRUE(MainSprite::instance().isNoticeShown());
    hand.press({568, 516}); // a finger stays for some frames
    hand.frames(3);
    broken->removeFromParent();
    hand.lift();
    hand.frames(25);
    if (MainSprite::instance().isNoticeShown()) hand.tap({568, 516}); // the error may have come back under the finger
    hand.until([this] { return hand.shows("画面をタッチしてください"); }, "the title");
    EXPECT_FALSE(MainSprite::instance().isNoticeShown());
    forgetErrors();
}

TEST_F(Start, LeavesADamagedStoreAloneAndSaysSo) {
    const std::string store = folder.path + "/vantor.db", key = folder.path + "/vantor.key";
    const stage::Bytes damaged(5000, 'x'), secret(67, '0');
    stage::files::write(store, damaged);
    stage::files::write(key, secret);
    Vantor::start();
    hand.frames(100);
    EXPECT_EQ(MainGpuSprite::instance(), nullptr);
    EXPECT_TRUE(hand.shows("エラーが発生しました。アプリを再起動して下さい。"));
    // Sends the app out of sight and back, with a turn of the stage for each, to see that the
    // words outlast it.
    for (const auto kind : {stage::Notice::Kind::Hidden, stage::Notice::Kind::Shown}) {
        stage.put({kind});
        stage.turn();
    }
    EXPECT_TRUE(hand.shows("is not a database")) << "the reason still stands there";
    hand.tap("閉じる");
    EXPECT_EQ(Vantor::exitCode(), 1);
    // Both files must come through byte for byte: a start that cannot read the store neither
    // replaces it nor writes a new key.
    EXPECT_EQ(stage::files::read(store), damaged);
    EXPECT_EQ(stage::files::read(key), secret);
    forgetErrors();
}

class Root : public GameTest {
protected:
    // The app is started in the constructor, so the instance is there before a test body calls
    // root(), which follows the pointer unchecked.
    Root() { start(); }
    MainGpuSprite& root() { return *MainGpuSprite::instance(); }
};

TEST_F(Root, HasSevenLayers) {
    EXPECT_EQ(root().priorityKeys(), std::vector<int>({0, 5, 40, 50, 60, 70, 999}));
    ASSERT_EQ(root().numChildren(), 7U);
    // Index 2 belongs to the third key, 40: children and keys go in the same order.
    EXPECT_EQ(root().childAt(2).get(), &root().getLayerByPriority(DisplayPriorityKey::MEDIUM));
    EXPECT_THROW(static_cast<void>(root().getLayerByPriority(DisplayPriorityKey::VERY_LOW)), std::invalid_argument);
    EXPECT_THROW(static_cast<void>(MainGpuSprite::create()), std::logic_error);

    const auto inner = stage::make<SpriteWrapper>(), outer = stage::make<SpriteWrapper>(),
               other = stage::make<SpriteWrapper>();
    outer->addChild(inner);
    root().addChildAtByPriority(outer, DisplayPriorityKey::HIGH);
    EXPECT_EQ(root().removeChild(*other), nullptr);
    // inner is no child of a layer but of outer, which lies in one, so the search goes down the
    // tree. The true disposes of what is removed, while its parent stays.
    EXPECT_EQ(root().removeChild(*inner, true), inner);
    EXPECT_TRUE(inner->isDisposed());
    EXPECT_TRUE(outer->isOnStage());
}

TEST_F(Root, DrivesFiguresAndTheClock) {
    // Sums up the time that the skeletal clock hands out, so that a difference tells what one
    // frame gave.
    struct Member final : stage::Advancing {
        double seconds = 0;
        void advance(double passed) override { seconds += passed; }
    };
    const auto member = std::make_shared<Member>();
    stage.skeletalClock().add(member);
    DateUtil::setCurrentTime(1'000'000);
    const auto passed = [&](double seconds) {
        const double before = member->seconds;
        hand.frames(1, seconds);
        return member->seconds - before;
    };
    EXPECT_DOUBLE_EQ(passed(60), 1); // the machine slept: figures do not leap, the clock does
    EXPECT_DOUBLE_EQ(DateUtil::currentTime(), 1'000'060);
    // Each row has the scale set, the scale read back and the factor that figures get. With 0.5 a
    // frame of 0.25 seconds gives 0.125; -2 is held at 0; NaN reads back as NaN but runs at 1. The
    // last row shows that an ordinary scale still works after NaN.
    const struct { double written, read, speed; } cases[] = {{0.5, 0.5, 0.5}, {-2, 0, 0}, {NAN, NAN, 1}, {1, 1, 1}};
    for (const auto& it : cases) {
        root().setTimeScale(it.written);
        // NaN equals nothing, itself included, so the NaN row passes this line in any case and is
        // judged by its speed in the next.
        EXPECT_TRUE(root().timeScale() == it.read || std::isnan(it.read)) << it.written;
        EXPECT_NEAR(passed(0.25), it.speed * 0.25, 1e-9) << it.written;
    }
}

TEST_F(Root, CommonAssetsGiveIconsAndItems) {
    const VantorCommonAssetManager& common = VantorCommonAssetManager::instance();
    EXPECT_EQ(common.getAttributeIconTexture(5), common.getTexture("iconElement_dark"));
    EXPECT_EQ(common.getAttributeIconTexture(6), common.getTexture("iconElement_all"));
    EXPECT_NE(common.getAttributeIconTexture(0), nullptr);

    const auto quad = common.createQuadImage();
    EXPECT_EQ(quad->width(), 1136);
    EXPECT_EQ(quad->height(), 640);
    EXPECT_EQ(quad->alpha(), 0.55);

    const auto isBuilt = [&](int kind, bool isDropped = true) {
        const auto item = common.getItemAnimation(kind, isDropped);
        return item && item->armature();
    };
    EXPECT_TRUE(isBuilt(1) && isBuilt(1, false) && isBuilt(12) && isBuilt(12, false) && isBuilt(30) && isBuilt(43));
    EXPECT_TRUE(common.getItemRevealingAnimation()->armature());
    // Null comes not only for kinds beyond the ends, but also for gaps between existing ones, such
    // as 2 and 18.
    for (const int none : {0, 2, 18, 29, 44}) EXPECT_EQ(common.getItemAnimation(none), nullptr) << none;
}

} // namespace
