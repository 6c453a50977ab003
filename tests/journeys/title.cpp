/*
 * Walks a new and a known player through the title pages, at widths of 960 and 1136, and takes a
 * picture at each stop. `SetUp` puts a plain page under the name "MyPage" before the game starts,
 * so the way home ends there.
 */
#include "client/ui/core/DialogController.h"
#include "sample/server/Contents.h"
#include "tests/journeys/Journey.h"

namespace {

// TEMPORARY until the real one is here
class Home final : public PageBase {
public:
    static constexpr std::string_view NAME = "MyPage";
    void createContents() override {
        addChild(stage::make<TextFieldWrapper>(200, 40, "ホーム", "mincho", 20, 0xFFFFFFu));
        PageBase::createContents();
    }
};

class Title : public Journey {
protected:
    using Journey::Journey;
    void SetUp() override { Pages::replace("MyPage", PageController::entry<Home>().make); }
    void add(int packs) {
        for (int i = 0; i < packs; ++i) {
            const std::string name = "journey" + std::to_string(i);
            // One file of 200,000 bytes per pack, so `add(3)` gives the download page 600,000
            // bytes of contents.
            world.addPack(name + ".zip", sample::zip({{name + ".txt", stage::Bytes(200'000, 'x')}}));
        }
    }
};

class TitlePictures : public Title, public testing::WithParamInterface<int> {
protected:
    TitlePictures() : Title(GetParam()) {}
    void rest(const char* name) {
        // The first frames let a page change get under way, since the game might otherwise count
        // as idle too soon; the last ones let movements settle before the picture.
        hand.frames(45);
        hand.untilIdle();
        hand.frames(30);
        picture(name);
    }
};
INSTANTIATE_TEST_SUITE_P(Width, TitlePictures, testing::Values(960, 1136), testing::PrintToStringParamName());

TEST_P(TitlePictures, OfANewPlayer) {
    Vantor::start();
    hand.until([] { return PageController::isCurrent("SplashPage"); }, "the first page");
    hand.frames(30);
    picture("splash");
    hand.until([this] { return hand.shows("画面をタッチしてください"); }, "the title");
    rest("title");
    hand.tap("画面をタッチしてください");
    rest("terms");
    hand.tap("同意する");
    rest("begin");
    hand.tap("以前のデータを");
    rest("migration");
    PageController::closePage();
    hand.frames(30);
    hand.untilIdle();
    hand.frames(30);
    hand.tap("はじめてプレイする");
    rest("name");
    hand.tap("お任せ");
    // Only ten frames and no waiting for idleness, because this picture is meant to catch the
    // change and not its result.
    hand.frames(10);
    picture("name-left");
}

TEST_P(TitlePictures, OfAKnownPlayer) {
    start();
    become("kayoi");
    PageController::reset();
    // Added while the title is open and before the tap that logs in, so that the way home leads
    // through the download.
    add(3);
    rest("title-known");
    hand.tap("データ復旧");
    rest("recovery");
    // Recovery is declined: only its question is wanted here, and the login below goes on with the
    // data as it was.
    hand.tap("いいえ");
    hand.frames(20);
    hand.tap("画面をタッチしてください");
    hand.until([] { return PageController::isCurrent("DownloadPage"); }, "the download");
    hand.frames(30);
    picture("download");
    hand.until([] { return PageController::isCurrent("LoginBonusPage"); }, "the bonus");
    rest("bonus");
}

} // namespace
