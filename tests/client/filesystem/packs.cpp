/*
 * Tests zip packs at three levels: downloaded and unpacked in one go, read file by file from disk,
 * and extracted from bytes that arrive bit by bit. PacksTest clears its log before a download or
 * retry and then waits until a callback fills it. Damaged packs are made by overwriting or cutting
 * a good one at offsets counted from the layout of a zip's local headers. Free space and the
 * server's address are global settings that tests change on the way.
 */
#include "client/base/ApplicationConfig.h"
#include "client/filesystem/ZipContentsDownloader.h"
#include "client/filesystem/ZipExtractor.h"
#include "client/filesystem/ZipLoader.h"
#include "sample/server/Contents.h"
#include "stage/data/ByteBuffer.h"
#include "tests/support/ContentsServer.h"
#include "tests/support/GameTest.h"
#include "tests/support/fuzz.h"

namespace {

using sample::zip;
using stage::Bytes;

class PacksTest : public GameTest {
protected:
    PacksTest() { ApplicationConfig::instance().contentsTimestamp = "1"; }
    // The pretended free space is global, so it is reset even when a test stops early.
    ~PacksTest() override { stage::files::pretendFreeSpace({}); }

    void serve(const std::string& path, const Bytes& bytes) const {
        stage::files::write(folder.path + "/server/" + path, bytes);
    }
    void download(std::vector<std::string> paths) {
        log.clear();
        // The error is kept as its bare message, without code or file name, and each callback
        // replaces the log instead of adding to it.
        downloader->bulkDownload(std::move(paths),
                                 std::make_shared<ClosureFileDownloadDelegate>(
                                     [this] { log = "complete"; }, [this](double it) { progress.push_back(it); },
                                     [this](const GameError& error) { log = error.what(); }));
        wait();
    }
    void retry() {
        log.clear();
        downloader->retryRecentDownload();
        wait();
    }
    void wait() {
        // Returns at once if log still holds an earlier result, so it must be cleared before the
        // work starts.
        hand.until([this] { return !log.empty(); }, "the end of the download");
    }
    // A missing file reads as empty. Tests that need the difference check for the file itself.
    [[nodiscard]] Bytes stored(const std::string& path) const {
        const std::string file = contents + "/" + path;
        return stage::files::exists(file) ? stage::files::read(file) : Bytes();
    }

    ContentsServer server{folder.path + "/server"};
    std::shared_ptr<ZipContentsDownloader> downloader = stage::make<ZipContentsDownloader>();
    std::string log;
    // Collects over all downloads of a test and is not cleared between them.
    std::vector<double> progress;
};

TEST_F(PacksTest, AreUnpackedOneAfterAnother) {
    // Random bytes hardly compress, so the pack stays large on its way and progress is told many
    // times. The fixed seed makes them the same in every run.
    Bytes large(5'000'000);
    std::ranges::generate(large, std::mt19937(1));
    const Bytes small{1, 2, 3}, plain(1000, 4);
    // The pack has an empty entry of this name, which must not replace what is already there.
    write("unit/old", small);
    serve("a.zip", zip({{"unit/", {}}, {"unit/large", large}, {"unit/old", {}}, {"plain", plain}}));
    serve("b.zip", zip({}));
    serve("c.zip", zip({{"表/名", small}})); // the second byte of this name looks like a separator
    download({"a.zip", "b.zip", "c.zip"});
    EXPECT_EQ(log, "complete");
    EXPECT_EQ(stored("unit/large"), large);
    EXPECT_EQ(stored("unit/old"), small) << "empty entries write nothing";
    EXPECT_EQ(stored("plain"), plain);
    // In Shift_JIS 表 is 0x95 0x5C, and 0x5C is the backslash. Splitting the raw bytes there would
    // break the name.
    EXPECT_EQ(stored("表/名"), small);
    // Progress covers the whole list from 0 to 1 and must not fall back when the next pack begins.
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_TRUE(progress.size() > 5 && progress.front() > 0 && progress.back() <= 1) << "however fast it comes";
    EXPECT_THROW(downloader->retryRecentDownload(), GameError);
    download({});
    EXPECT_EQ(log, "complete");
}

// What came before the damage stays, nothing else does, and the same pack can be fetched again.
TEST_F(PacksTest, DamagedOnesCanBeTriedAgain) {
    constexpr const char* DAMAGED = "ZIPファイルの読み込みに失敗しました。ファイルが損傷している可能性があります。";
    const std::string first = "first", second = "second";
    const Bytes one{1}, two(2000, 2);
    const Bytes good = zip({{first, one}, {second, two}});
    // A local header has 30 bytes before the name. The first entry takes 30 + 5 for "first" + 1
    // byte of data, so the second header starts at 36, its checksum at 50, its size at 58, its
    // name at 66 and its data at 72.
    constexpr std::size_t SECOND = 30 + 5 + 1, METHOD = SECOND + 8, CHECKSUM = SECOND + 14, SIZE = SECOND + 22,
                          NAME = SECOND + 30, DATA = NAME + 6;
    // Overwrites without changing the length, so a new name must have six bytes like "second".
    const auto with = [&](std::size_t place, std::string_view text) {
        Bytes pack = good;
        std::ranges::copy(text, pack.begin() + static_cast<std::ptrdiff_t>(place));
        return pack;
    };
    const auto cut = [&](std::size_t length) {
        return Bytes(good.begin(), good.begin() + static_cast<std::ptrdiff_t>(length));
    };
    // Each case spoils the second entry and leaves the first whole, except the empty pack. For
    // "larger than it says", the size 2000 is stored as D0 07; turning the 07 into 01 makes it
    // 464, less than what comes out.
    const struct {
        const char* name;
        Bytes pack;
    } cases[] = {
        {"outside", with(NAME, "../../")},
        {"the folder itself", with(NAME, "././/.")},
        {"a folder", with(NAME, "sound/")},
        {"wrong checksum", with(CHECKSUM, "x")},
        {"larger than it says", with(SIZE + 1, "\1")},
        {"unknown method", with(METHOD, "x")},
        {"broken data", with(DATA, "xxxx")},
        {"no header", with(SECOND, "xxxx")},
        {"cut in a file", cut(DATA + 5)},
        {"cut between files", cut(SECOND)},
        {"empty", {}},
    };
    for (const auto& it : cases) {
        // Removes what the last case stored, or its "first" would pass for this one's.
        std::filesystem::remove_all(contents);
        serve("a.zip", it.pack);
        download({"a.zip"});
        EXPECT_EQ(log, DAMAGED) << it.name;
        EXPECT_EQ(stored("first"), it.pack.empty() ? Bytes() : one) << it.name;
        // At most "first" is there, so no half-written second file has stayed behind.
        EXPECT_LE(stage::files::list(contents).size(), 1U) << it.name;
        EXPECT_FALSE(stage::files::exists(folder.path + "/second")) << it.name;
        // The server now has a good pack. The retry has to fetch it again rather than use the
        // damaged bytes it already had.
        serve("a.zip", good);
        retry();
        EXPECT_EQ(log, "complete") << it.name;
        EXPECT_EQ(stored("second"), two) << it.name;
    }
}

TEST_F(PacksTest, ChecksumsMayFollowTheirFiles) {
    // The 12 bytes from offset 14 are the checksum and the two sizes, four bytes each. The data
    // ends at 30 + 4 for "file" + 1 = 35.
    constexpr std::size_t FLAGS = 6, CHECKSUM = 14, FIELDS = 12, END_OF_DATA = 30 + 4 + 1;
    // The signature before the trailing fields is optional in zip files, so both forms must be
    // read.
    const struct {
        Bytes signature;
        bool isDamaged;
    } cases[] = {{{'P', 'K', 7, 8}, false}, {{}, false}, {{'P', 'K', 7, 8}, true}};
    for (const auto& it : cases) {
        Bytes pack = zip({{"file", {7}}, {"next", {8}}}), descriptor = it.signature;
        // Copied before the next line zeroes the checksum in the header. The sizes stay there too,
        // so the end of the data is still known.
        std::copy_n(pack.begin() + CHECKSUM, FIELDS, std::back_inserter(descriptor));
        std::fill_n(pack.begin() + CHECKSUM, 4, 0);
        // Bit 3 of the flags says that checksum and sizes follow the data.
        pack[FLAGS] |= 8;
        // Changes the single data byte from 7 to 8, which no longer fits the checksum.
        if (it.isDamaged) ++pack[END_OF_DATA - 1];
        pack.insert(pack.begin() + END_OF_DATA, descriptor.begin(), descriptor.end());
        std::filesystem::remove_all(contents);
        serve("a.zip", pack);
        download({"a.zip"});
        EXPECT_EQ(log != "complete", it.isDamaged) << log;
        EXPECT_EQ(stored("file"), it.isDamaged ? Bytes() : Bytes{7});
    }
}

TEST_F(PacksTest, AFullDiskLeavesNoHalfFiles) {
    serve("a.zip", zip({{"first", Bytes(100, 1)}, {"second", Bytes(100'000, 2)}}));
    // Not even the first file of 100 bytes fits.
    stage::files::pretendFreeSpace(50);
    download({"a.zip"});
    EXPECT_EQ(log, "コンテンツファイルを保存する空き容量が不足しています");
    // Now the first file fits but the second, with 100,000 bytes, does not. That ends as a failed
    // save, and the first file stays.
    stage::files::pretendFreeSpace(10'000);
    retry();
    EXPECT_EQ(log, "ダウンロードしたコンテンツの保存に失敗しました。");
    EXPECT_EQ(stored("first").size(), 100U);
    EXPECT_TRUE(stored("second").empty());
    stage::files::pretendFreeSpace({});
    retry();
    EXPECT_EQ(log, "complete");
    EXPECT_EQ(stored("second").size(), 100'000U);
}

// Nobody says how long it is, and it never ends after its last file.
TEST_F(PacksTest, NeedNoLength) {
    const Bytes pack = zip({{"file", {7}}});
    // The answer has no Content-Length. The pack is split after 10 bytes, inside its first header,
    // and 27 blocks of 10,000 filler bytes follow. The download must end by what the pack itself
    // says and ignore the rest.
    Server endless([&](const std::string&) {
        std::vector<std::string> parts{"HTTP/1.1 200 OK\r\n\r\n", std::string(pack.begin(), pack.begin() + 10),
                                       std::string(pack.begin() + 10, pack.end())};
        parts.resize(30, std::string(10'000, 'x'));
        return parts;
    });
    ApplicationConfig::instance().contentsURLAndroid = endless.address();
    download({"a.zip"});
    EXPECT_EQ(log, "complete");
    EXPECT_EQ(stored("file"), Bytes({7}));
}

TEST(ZipLoader, HandsOutOneFileAfterAnother) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/a.zip";
    // A missing file is noticed in the constructor, before anything is read.
    EXPECT_THROW(ZipLoader{file}, GameError);
    const Bytes pack = zip({{"表", Bytes(500, 1)}, {"two", {2}}});
    stage::files::write(file, pack);
    ZipLoader loader(file);
    std::string names;
    double progress = 0;
    while (progress < 1) {
        loader.loadNextFile([&](double now) { progress = now; });
        // The call after the last file brings progress to 1 and hands out no file, so name and
        // bytes are read just while it is below 1.
        if (progress < 1) names += loader.currentFileName() + std::to_string(loader.currentFileBytes().size()) + " ";
    }
    EXPECT_EQ(names, "表500 two1 ");
    // Disposing also deletes the pack from disk.
    loader.dispose();
    EXPECT_FALSE(stage::files::exists(file));

    // 35 bytes reach past the first header and its name, but end inside the data.
    stage::files::write(file, std::span(pack).first(35));
    EXPECT_THROW(ZipLoader(file).loadNextFile([](double) {}), GameError);
}

TEST(Fuzz, Pack) {
    const TemporaryFolder folder;
    const Bytes good = zip({{"a/one", Bytes(500, 1)}, {"two", {1, 2, 3}}, {"three/", {}}});
    stage::testing::fuzz({good}, [&](const Bytes& bytes) {
        stage::ByteBuffer in;
        ZipExtractor extractor(in, folder.path);
        // Feeds pieces of up to 100 bytes: 250 bytes would come as 100, 100 and 50. Headers and
        // data are thus cut at arbitrary places.
        for (std::size_t at = 0; at < bytes.size(); at += 100) { // as it arrives
            in.write(std::span(bytes).subspan(at, std::min<std::size_t>(100, bytes.size() - at)));
            // Runs until the extractor can do no more with what it has, then the next piece is
            // added.
            while (extractor.proceed()) {
            }
        }
        // Input that stops early makes the extractor wait for more rather than fail, so it is
        // turned into an error here.
        if (!extractor.reachedEnd()) throw stage::DataError("cut short");
    });
}

} // namespace
