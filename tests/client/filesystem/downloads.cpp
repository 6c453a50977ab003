/*
 * Drives the file controller, the bulk downloader and the asset manager against a folder of the
 * test's own and a local HTTP server. Files put under folder/server can be fetched, and what has
 * been fetched shows up under contents, where the tests look for it. Callbacks append to a log,
 * which a test empties after reading, as the next step compares the whole text again. Nothing
 * moves by itself: work goes on when the test runs frames or waits through hand. Troubles such as
 * error statuses, a full disk or a dead address are switched on before a step and off after it.
 */
#include "client/base/ApplicationConfig.h"
#include "client/base/CommonConstant.h"
#include "client/filesystem/ContentsDownloader.h"
#include "client/filesystem/LocalFileController.h"
#include "client/filesystem/VantorAssetManager.h"
#include "tests/support/ContentsServer.h"
#include "tests/support/GameTest.h"

#include <gmock/gmock.h>

namespace {

using stage::Bytes;

// Base of the other two fixtures here. The folder that server reads from is separate from
// contents, so a file can exist on the server, locally, in both or in neither.
class FilesTest : public GameTest {
protected:
    // Writes straight into the server's folder, so a file can be added after the server has been
    // constructed.
    void serve(const std::string& path, const Bytes& bytes) const {
        stage::files::write(folder.path + "/server/" + path, bytes);
    }
    // Looks in contents alone; a file that exists just among the packaged assets counts as absent.
    [[nodiscard]] bool has(const std::string& path) const { return stage::files::exists(contents + "/" + path); }

    ContentsServer server{folder.path + "/server"};
};

// A name from outside may come from a list of downloads or a pack, so reading, saving and deleting
// must all refuse one that leads out of contents.
TEST_F(FilesTest, NamesFromOutsideStayInTheirFolder) {
    write("inside.txt", {1});
    stage::files::write(folder.path + "/secret.txt", Bytes{2});
    // With this link, link/secret.txt leads outside although the name has no parent step in it.
    // Comparing the text of names would not notice that; the link has to be resolved.
    std::filesystem::create_symlink(folder.path, contents + "/link");
    EXPECT_EQ(LocalFileController::getContentURL("inside.txt"), contents + "/inside.txt");
    // This file has not been downloaded, so the lookup falls back to the packaged assets.
    EXPECT_EQ(LocalFileController::getContentURL("text/ja_JP/language.txt"),
              packaged + "/assets/text/ja_JP/language.txt");
    // Four ways out: an absolute path, parent steps, parent steps with backslashes, and a link.
    // Looking up gives an empty string, saving throws, and deleting does nothing without
    // complaint.
    for (const std::string& path : {folder.path + "/secret.txt", std::string("../../secret.txt"),
                                    std::string("..\\..\\secret.txt"), std::string("link/secret.txt")}) {
        EXPECT_EQ(LocalFileController::getContentURL(path), "") << path;
        EXPECT_THROW(LocalFileController::saveContent({3}, path), std::exception) << path;
        LocalFileController::deleteContent(path);
    }
    // Still 2: no save put its 3 here and no delete removed the file.
    EXPECT_EQ(stage::files::read(folder.path + "/secret.txt"), Bytes({2}));

    LocalFileController::saveContent({4}, "new/file");
    LocalFileController::deleteContent("inside.txt");
    EXPECT_TRUE(has("new/file") && !has("inside.txt"));
    // These names mean contents itself or a folder in it, not a file. Deleting by such a name must
    // not take the folder with all that is inside.
    for (const char* const name : {"", ".", "new", "new/"}) {
        EXPECT_EQ(LocalFileController::getContentURL(name), "") << name;
        LocalFileController::deleteContent(name);
        EXPECT_TRUE(has("new/file")) << name;
    }
    LocalFileController::deleteAllContents();
    EXPECT_FALSE(stage::files::exists(contents));
}

// A file is written under a name starting with .writing- until it is whole, so such a name found
// at the start belongs to a write that never ended.
TEST_F(FilesTest, WhatAKilledProcessWasWritingGoesAtTheStart) {
    // One lies deep inside contents and one directly in the outer folder, so both places have to
    // be searched.
    const std::string left[] = {contents + "/unit/.writing-a1B2c3", folder.path + "/.writing-d4E5f6"};
    for (const std::string& file : left) stage::files::write(file, Bytes{1});
    write("unit/whole", {1});
    start();
    for (const std::string& file : left) EXPECT_FALSE(stage::files::exists(file)) << file;
    EXPECT_TRUE(has("unit/whole"));
}

class DownloaderTest : public FilesTest {
protected:
    void download(std::vector<std::string> paths) {
        downloader->bulkDownload(std::move(paths),
                                 std::make_shared<ClosureFileDownloadDelegate>(
                                     [this] { log += "complete"; }, [this](double progress) { furthest = progress; },
                                     [this](const GameError& error) { log += error.toString() + "|"; }));
        // Callers may rely on no callback running before bulkDownload returns. The check also
        // needs log to be empty beforehand, hence the std::exchange calls in the tests.
        EXPECT_EQ(log, "") << "told inside the call";
        wait();
    }
    // Runs a fixed number of rounds instead of waiting for a certain callback, so success and
    // failure both end here. A much longer list of files could need more rounds.
    void wait() {
        for (int i = 0; i < 5; ++i) {
            hand.untilIdle();
            hand.frames(1);
        }
    }

    std::shared_ptr<ContentsDownloader> downloader = stage::make<ContentsDownloader>();
    std::string log;
    // Holds the latest progress told, and -1 until there is one.
    double furthest = -1;
};

TEST_F(DownloaderTest, FetchesOneFileAfterAnother) {
    ApplicationConfig::instance().contentsTimestamp = "123";
    const Bytes large(300'000, 7);
    serve("a/large.bin", large);
    serve("b.txt", {});
    // The server looks up the path as it was requested, without decoding it, so the file is stored
    // under the escaped name. The three UTF-8 bytes of 名 become %E5%90%8D and the space %20, while
    // the local file keeps its plain name.
    serve("%E5%90%8D%20%E5%89%8D.txt", {9});
    download({"a/large.bin", "b.txt", "名 前.txt"});
    EXPECT_EQ(log, "complete");
    // Progress counts files here, so with three of them it stays below 3.
    EXPECT_LT(furthest, 3);
    EXPECT_EQ(server.requests(),
              std::vector<std::string>({"a/large.bin?123", "b.txt?123", "%E5%90%8D%20%E5%89%8D.txt?123"}));
    EXPECT_EQ(stage::files::read(contents + "/a/large.bin"), large);
    EXPECT_TRUE(has("b.txt"));
    // A finished list leaves nothing to retry, and asking for it is an error.
    EXPECT_THROW(downloader->retryRecentDownload(), GameError);
}

TEST_F(DownloaderTest, TellsWhatWentWrongAndWaits) {
    constexpr const char* FAILED =
        "ファイルのダウンロードに失敗しました。\n通信環境を確認し再度お試しください。\nx.bin|";
    serve("x.bin", {1, 2, 3});
    serve("y.bin", {4});
    // 404 has a code of its own, 503 shares that of 500, and 403 falls to the general one. The
    // text is the same for all four.
    const struct {
        int status;
        std::string told;
    } cases[] = {{404, "GameError 0x404f00d : " + std::string(FAILED)},
                 {500, "GameError 0x500f00d : " + std::string(FAILED)},
                 {503, "GameError 0x500f00d : " + std::string(FAILED)},
                 {403, "GameError 0xbadf00d : " + std::string(FAILED)}};
    for (const auto& it : cases) {
        server.fail("x.bin", it.status);
        // The list stops at x.bin, so y.bin is not fetched either. The next case starts a new list
        // while this failure is still unanswered, which is allowed.
        download({"x.bin", "y.bin"});
        EXPECT_EQ(std::exchange(log, ""), it.told);
        EXPECT_FALSE(has("x.bin") || has("y.bin"));
    }
    // The server still answers 403, so retrying tells the same error once more.
    downloader->retryRecentDownload();
    wait();
    EXPECT_EQ(std::exchange(log, ""), cases[3].told);
    // Skipping gives up x.bin alone and goes on with y.bin.
    downloader->skipRecentDownload();
    wait();
    EXPECT_EQ(std::exchange(log, ""), "complete");
    EXPECT_TRUE(!has("x.bin") && has("y.bin"));

    server.fail("x.bin", 0);
    // The file has three bytes, and exactly three free bytes are still too few.
    stage::files::pretendFreeSpace(3);
    download({"x.bin"});
    EXPECT_EQ(std::exchange(log, ""),
              "GameError 0xfacebeef : コンテンツファイルを保存する空き容量が不足しています\nx.bin|");
    stage::files::pretendFreeSpace({});
    downloader->retryRecentDownload();
    wait();
    EXPECT_EQ(std::exchange(log, ""), "complete");
    EXPECT_TRUE(has("x.bin"));

    // A name leading out of contents fails with a code of its own, and the message names no file.
    download({"../escaped"});
    EXPECT_EQ(std::exchange(log, ""), "GameError 0xbadbeef : データの保存を開始できませんでした。|");
    downloader->dispose();
    Settings::instance().contentsProduction = "http://127.0.0.1:1/";
}

class AssetsTest : public FilesTest {
protected:
    AssetsTest() {
        // The first note of the error is the path of the file, which gives texts such as "a.txt
        // fails ".
        assets->on<DownloadError>([this](const DownloadError& event) { log += event.error.notes().at(0) + " fails "; });
    }
    bool load() {
        // Writes a dot for each step before the end, so a load of three files leaves "..loaded".
        // The result is false if a load is already running.
        return assets->loadQueue([this](double progress) { log += progress < 1 ? "." : "loaded"; });
    }
    [[nodiscard]] std::string loaded() {
        // A failed file halts the load until it is retried or skipped, so waiting for the end
        // alone would never return.
        hand.until([this] { return log.find("loaded") != log.npos || log.find("fails") != log.npos; }, "the load");
        return std::exchange(log, "");
    }
    // An asset that is not there gives empty bytes, the same as an empty file.
    [[nodiscard]] Bytes bytes(std::string_view name) const {
        const stage::BytesPtr found = assets->bytes(name);
        return found ? *found : Bytes();
    }

    std::shared_ptr<VantorAssetManager> assets = stage::make<VantorAssetManager>();
    std::string log;
};

TEST_F(AssetsTest, TakeDownloadedFilesFirstThenPackagedThenTheServers) {
    const std::string language = "text/ja_JP/language.txt";
    assets->enqueue(language);
    assets->enqueue("text/remote.txt");
    serve("text/remote.txt", {3});
    EXPECT_TRUE(load());
    EXPECT_TRUE(assets->isDownloading());
    EXPECT_FALSE(load()) << "already under way";
    // What is queued meanwhile waits for the next load.
    write("late.txt", {4});
    assets->enqueue("late.txt");
    // Assets go by the file name without folder and ending: text/remote.txt is "remote".
    EXPECT_TRUE(assets->getHasQueueByName("remote") && assets->getHasQueueByName("late"));
    EXPECT_EQ(loaded(), ".loaded");
    EXPECT_EQ(bytes("language"), stage::files::read(SOURCE_FOLDER "/assets/" + language));
    EXPECT_EQ(bytes("remote"), Bytes({3}));
    EXPECT_TRUE(bytes("late").empty() && assets->getHasQueueByName("late"));

    write(language, {5});
    assets->enqueue(language);
    assets->enqueue("text/remote.txt");
    EXPECT_TRUE(load());
    // Three files this time, as late.txt was still queued from before.
    EXPECT_EQ(loaded(), "..loaded");
    EXPECT_EQ(bytes("language"), Bytes({5}));
    EXPECT_EQ(bytes("late"), Bytes({4}));
    // The first load stored remote.txt in contents, so the second one did not ask the server
    // again.
    EXPECT_EQ(server.requests().size(), 1U);
    EXPECT_TRUE(load());
    EXPECT_EQ(log, "loaded") << "nothing queued: told at once";
}

TEST_F(AssetsTest, CanDoWithoutAFile) {
    serve("b.txt", {2});
    // Just b.txt can be had. The server lacks a.txt, which raises the event, while ../c.txt is
    // refused for its name and passed over without one.
    for (const char* const path : {"a.txt", "b.txt", "../c.txt"}) assets->enqueue(path);
    load();
    EXPECT_EQ(loaded(), "a.txt fails ");
    assets->retryCurrentDownload();
    EXPECT_EQ(loaded(), "a.txt fails ");
    assets->skipCurrentDownload();
    EXPECT_EQ(loaded(), "..loaded");
    EXPECT_TRUE(bytes("a").empty() && bytes("c").empty());
    EXPECT_EQ(bytes("b"), Bytes({2}));
    EXPECT_EQ(assets->getTexture("a"), nullptr);
}

TEST_F(AssetsTest, FetchADamagedFileAnewTheNextTime) {
    serve("unit/a.png", stage::pack::writePng(color(8, 8)));
    write("unit/a.png", {1, 2, 3});
    // The first round finds the damaged local copy: the load ends normally, but there is no
    // texture and an error is logged. That copy must be gone by the second round, which gets the
    // good picture from the server.
    for (const bool isWhole : {false, true}) {
        assets->enqueue("unit/a.png");
        load();
        EXPECT_EQ(loaded(), "loaded");
        EXPECT_EQ(assets->getTexture("a") != nullptr, isWhole);
        EXPECT_EQ(errorLog().empty(), isWhole);
        forgetErrors();
    }
}

TEST_F(AssetsTest, AskAsLongAsATryMayHelp) {
    // Negative numbers keep these troubles apart from HTTP statuses. NEVER is 0, which the count
    // of questions, starting at 1, cannot equal.
    constexpr int DEAD_LINE = -2, FULL_DISK = -3, BUSY = -4, CROWDED = -5, NEVER = 0;
    const std::string address = CommonConstant::contentsURL();
    // File b, between a and c, has the trouble. {DEAD_LINE, 4, 4, "abc"} is asked about four times
    // and mended just before the fourth answer, so all arrive. {403, NEVER, 1, "ac"} is asked
    // about once, then b is given up. A lasting full disk ends the load with nothing stored.
    const struct {
        int trouble, mendedAtQuestion, questions;
        std::string arrived;
    } cases[] = {
        {404, NEVER, 0, "ac"},     {403, NEVER, 1, "ac"},         {500, 1, 1, "abc"},
        {503, NEVER, 1, "ac"},     {server.HANG_UP, 1, 1, "abc"}, {server.HANG_UP, NEVER, 1, "ac"},
        {DEAD_LINE, 1, 1, "abc"},  {DEAD_LINE, 4, 4, "abc"},      {FULL_DISK, 1, 1, "abc"},
        {FULL_DISK, NEVER, 1, ""}, {BUSY, 4, 4, "abc"},           {CROWDED, 4, 4, "abc"},
    };
    // Without the fixture's listener, failures reach the question set below.
    assets->off<DownloadError>();
    std::function<void()> retry;
    VantorAssetManager::setQuestion([&](const GameError&, std::function<void()> it) { retry = std::move(it); });
    std::string place; // each file is asked about once
    for (const auto& it : cases) {
        // The prefix grows from x/ to x/x/ and so on, giving each case paths that no earlier one
        // has stored.
        SCOPED_TRACE(place += "x/");
        const auto set = [&](bool isTroubled) {
            if (it.trouble > DEAD_LINE) server.fail(place + "b", isTroubled ? it.trouble : 0);
            // Here a second, common file fails along with b. A 503 for b alone is asked about
            // once, but when both fail the questions go on until the trouble is mended.
            if (it.trouble == BUSY || it.trouble == CROWDED)
                for (const std::string& file : {place + "b", std::string("ui/common/white_quad.png")})
                    server.fail(file, !isTroubled ? 0 : it.trouble == BUSY ? 503 : 429);
            if (it.trouble == DEAD_LINE)
                ApplicationConfig::instance().contentsURLAndroid = isTroubled ? "http://127.0.0.1:1/" : address;
            if (it.trouble == FULL_DISK)
                stage::files::pretendFreeSpace(isTroubled ? std::optional<std::uint64_t>(3) : std::nullopt);
        };
        for (const char* const name : {"a", "b", "c"}) {
            serve(place + name, {1, 2, 3});
            assets->enqueue(place + name);
        }
        set(true);
        load();
        int questions = 0;
        const auto isLoaded = [&] {
            // The answer is taken out before it is called, since calling it may lead to the next
            // question, which would otherwise be wiped out.
            if (const auto answer = std::exchange(retry, nullptr)) {
                // Mending comes before the answer, so that the retry it sets off already succeeds.
                if (++questions == it.mendedAtQuestion) set(false);
                answer();
            }
            return log.ends_with("loaded");
        };
        hand.until(isLoaded, "the load");
        set(false);
        log.clear();
        EXPECT_EQ(questions, it.questions);
        std::string arrived;
        for (const char* const name : {"a", "b", "c"}) arrived += has(place + name) ? name : "";
        EXPECT_EQ(arrived, it.arrived);
    }
    forgetErrors();
}

TEST_F(AssetsTest, NothingFollowsTheirEnd) {
    serve("a.txt", {1});
    for (int i = 0; i < 2; ++i) { // first while it downloads, then while it loads
        assets->enqueue("a.txt");
        load();
        assets->purge();
        hand.untilIdle();
        // Gives a late callback ten frames to show itself; after purge there must be none.
        hand.frames(10);
        EXPECT_EQ(log, "");
        // With a local copy the second round has nothing to download and is ended while loading.
        write("a.txt", {1});
    }
}

} // namespace
