/*
 * Exercises AssetManager from naming through loading to purging. Most tests share a fixture that
 * writes small generated files into a temporary folder, enqueues them by path and starts
 * loadQueue; _hand.untilIdle() then runs the load to its end, and the results are looked up by
 * name. Unless enqueueWithName gives another, that name comes from the last part of the path or
 * address. The callbacks matter as much as the results: their number, their order and what they
 * may do to the manager are checked too.
 */
#include "stage/assets/AssetManager.h"
#include "stage/data/files.h"
#include "stage/pack/writer.h"
#include "stage/text/BitmapFont.h"
#include "stage/text/fonts.h"
#include "tests/support/Server.h"
#include "tests/support/StageTest.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/fuzz.h"

#include <gmock/gmock.h>

namespace stage {
namespace {

using testing::bytesOf;
using ::testing::ElementsAre;

Pixels filled(int width, int height) {
    Pixels pixels(width, height);
    std::ranges::fill(pixels.rgba, std::uint8_t{255});
    return pixels;
}

pack::Atlas atlas() {
    // The two sizes differ so that a lookup can be told from the whole sheet: rope must come back
    // 40 high, whatever size the packed sheet has.
    return pack::packAtlas({{.name = "bell", .pixels = filled(12, 9)}, {.name = "rope", .pixels = filled(3, 40)}});
}

TEST(AssetNames, AreTheLastComponentWithoutQueryAndExtension) {
    // A slash inside the query does not count, so "7?file=a/b.png" gives 7 and not b. Only the
    // last dot ends a name, a leading dot starts no extension, and "e x t" with its spaces is not
    // taken for one. A path that ends in a slash has no name at all, hence nullopt.
    const struct {
        const char* path;
        std::optional<std::string> name;
    } cases[] = {{"ui/common/commonUI.png", "commonUI"},
                 {"sound/bgm/bgm_1.mp3?12", "bgm_1"},
                 {"a/b.c.png", "b.c"},
                 {"http://host/news/7?file=a/b.png", "7"},
                 {"c:\\pictures\\bell.jpg", "bell"},
                 {"a/.hidden", ".hidden"},
                 {"odd.e x t", "odd.e x t"},
                 {"folder/", std::nullopt},
                 {"", std::nullopt},
                 {"?x", "x"}};
    for (const auto& it : cases) EXPECT_EQ(AssetManager::nameOf(it.path), it.name) << it.path;
}

class AssetTest : public StageTest {
protected:
    AssetTest() {
        write("picture.png", pack::writePng(filled(8, 6)));
        write("notes.txt", bytesOf("do re mi"));
        write("tone.mp3", files::read(SOURCE_FOLDER "/tests/stage/sound/tone.mp3"));
    }

    void write(const std::string& name, const Bytes& bytes) const { files::write(_folder + "/" + name, bytes); }
    std::string enqueue(const std::string& name) { return _assets.enqueue(_folder + "/" + name); }
    // The callback appends to _progress and nothing clears it, so a test that loads twice sees the
    // values of both loads in one row.
    auto record() {
        return [this](double loaded) { _progress.push_back(loaded); };
    }
    // Runs one load from start to end. The manager must be idle beforehand, since loadQueue
    // returns false during a load.
    void load() {
        EXPECT_TRUE(_assets.loadQueue(record()));
        _hand.untilIdle();
        EXPECT_FALSE(_assets.isLoading());
    }

    // The order matters: _folder is built from _place, and the manager is destroyed before the
    // temporary folder it reads from.
    const TemporaryFolder _place;
    const std::string _folder = _place.path;
    AssetManager _assets;
    std::vector<double> _progress;
};

TEST_F(AssetTest, LoadsEachKindAndPassesOverWhatCannotBeRead) {
    write("broken.png", bytesOf("\x89PNG but no more"));
    write("broken.mp3", bytesOf("hiss"));
    // PNG bytes under another extension: the content decides how the file is read, and the width
    // of 5 below proves it.
    write("photo.atf", pack::writePng(filled(5, 5)));
    for (const char* name : {"picture.png", "photo.atf", "broken.png", "missing.png", "broken.mp3", "tone.mp3"})
        enqueue(name);
    EXPECT_EQ(_assets.enqueueWithName(_folder + "/notes.txt", "song"), "song");
    EXPECT_TRUE(_assets.isQueued("song"));
    load();
    EXPECT_FALSE(_assets.isQueued("song"));
    // Six files from the loop and one named "song" make 7 calls, so an entry that fails counts as
    // progress like one that loads. The value 1 comes once, with the last of them.
    EXPECT_EQ(_progress.size(), 7);
    EXPECT_TRUE(std::ranges::is_sorted(_progress));
    EXPECT_EQ(std::ranges::count(_progress, 1), 1);

    EXPECT_EQ(_assets.texture("picture")->width(), 8);
    EXPECT_EQ(_assets.texture("photo")->width(), 5);
    EXPECT_NEAR(_assets.sound("tone")->seconds(), 0.5, 0.001);
    EXPECT_EQ(*_assets.bytes("song"), bytesOf("do re mi"));
    EXPECT_FALSE(_assets.texture("broken") || _assets.texture("missing") || _assets.sound("broken"));
    // The argument is a prefix: "to" finds tone, while "tones" is longer than the name and finds
    // nothing.
    EXPECT_THAT(_assets.soundNames("to"), ElementsAre("tone"));
    EXPECT_THAT(_assets.soundNames("tones"), ElementsAre());
}

// At four bytes a pixel, 2048 x 2048 takes 16 MiB, so the 15 pictures held come to 240 MiB. The
// twenty are loaded in two rounds of ten, which shows that the limit covers what earlier loads
// still hold and not just the current queue. After purge() there is room again.
TEST_F(AssetTest, HoldsSomeHundredMegabytesOfPicturesAndPassesOverTheRest) {
    write("huge.png", pack::writePng(Pixels(2048, 2048)));
    const auto held = [&] {
        int count = 0;
        for (int i = 0; i < 20; ++i) count += _assets.texture(std::to_string(i)) != nullptr;
        return count;
    };
    for (const int first : {0, 10}) {
        for (int i = first; i < first + 10; ++i) _assets.enqueueWithName(_folder + "/huge.png", std::to_string(i));
        load();
    }
    EXPECT_EQ(held(), 15);
    _assets.purge();
    _assets.enqueueWithName(_folder + "/huge.png", "0");
    load();
    EXPECT_EQ(held(), 1);
}

TEST_F(AssetTest, AtlasesAndFontsFindTheirPictureInAnyOrder) {
    const pack::Atlas common = atlas();
    const pack::Font digits = pack::packFont({{.codePoint = '1', .pixels = filled(4, 8), .advance = 5}}, 10, 12);
    write("common.png", pack::writePng(common.sheet));
    write("common.xml", bytesOf(common.description));
    write("digits.png", pack::writePng(digits.sheet));
    write("digits.fnt", bytesOf(digits.description));
    write("orphan.xml", bytesOf(common.description));
    // Here common.xml comes before its picture, and orphan.xml has none of its own name; load()
    // still expects the queue to finish.
    for (const char* name : {"common.xml", "orphan.xml", "common.png", "digits.png"}) enqueue(name);
    load();
    enqueue("digits.fnt"); // its picture is there already
    load();
    EXPECT_EQ(_assets.texture("rope")->height(), 40);
    // Fonts are looked up through the free function bitmapFont and not through the manager, yet
    // purge() has to take them away as well.
    ASSERT_TRUE(bitmapFont("digits"));
    EXPECT_EQ(bitmapFont("digits")->lineHeight(), 12);
    // This pointer is taken before the purge, so the manager is no longer the only owner and the
    // sheet has to survive.
    const TexturePtr shown = _assets.texture("bell");
    _assets.purge();
    EXPECT_FALSE(_assets.texture("bell") || bitmapFont("digits"));
    EXPECT_TRUE(shown->sheet()); // whoever shows it keeps it
}

TEST_F(AssetTest, CallsBackInsideTheCallOnlyWhenNothingWaits) {
    // With an empty queue the callback has already run with 1 when loadQueue returns. With a
    // picture queued, _progress stays unchanged until untilIdle().
    _assets.loadQueue(record());
    EXPECT_THAT(_progress, ElementsAre(1));
    enqueue("picture.png");
    EXPECT_TRUE(_assets.loadQueue(record()));
    enqueue("notes.txt"); // waits for the next load
    EXPECT_FALSE(_assets.loadQueue([](double) { FAIL() << "called though it was busy"; }));
    EXPECT_THAT(_progress, ElementsAre(1));
    _hand.untilIdle();
    EXPECT_THAT(_progress, ElementsAre(1, 1));
    EXPECT_TRUE(_assets.isQueued("notes") && !_assets.bytes("notes"));
}

// Each load has a single entry, so its only callback is also its last. By then the manager must
// count as idle and must not touch itself after the callback returns, because the innermost one
// destroys it.
TEST_F(AssetTest, TheLastCallMayLoadAgainPurgeOrEndTheManager) {
    auto own = std::make_unique<AssetManager>();
    own->enqueue(_folder + "/picture.png");
    own->loadQueue([&](double) {
        EXPECT_FALSE(own->isLoading());
        own->enqueue(_folder + "/notes.txt");
        EXPECT_TRUE(own->loadQueue([&](double) {
            EXPECT_TRUE(own->texture("picture") && own->bytes("notes"));
            own->purge();
            own->enqueue(_folder + "/tone.mp3");
            own->loadQueue([&](double) {
                EXPECT_TRUE(own->sound("tone") && !own->texture("picture"));
                own.reset();
            });
        }));
    });
    _hand.untilIdle();
    EXPECT_FALSE(own);
}

TEST_F(AssetTest, NothingIsHeardOfAPurgedLoad) {
    for (int i = 0; i < 20; ++i) _assets.enqueueWithName(_folder + "/picture.png", std::to_string(i));
    _assets.loadQueue([this](double loaded) {
        _progress.push_back(loaded);
        // The purge comes from within the fifth of twenty callbacks. The count must stay at 5, and
        // even what was loaded before, such as "0", is gone.
        if (_progress.size() == 5) _assets.purge();
    });
    _hand.untilIdle();
    EXPECT_EQ(_progress.size(), 5);
    EXPECT_FALSE(_assets.isLoading() || _assets.texture("0"));
    enqueue("picture.png");
    load();
    EXPECT_TRUE(_assets.texture("picture"));
}

TEST_F(AssetTest, FetchesAddressesItself) {
    // Declared before the server, whose handler refers to it, so it is destroyed after the server.
    const Bytes picture = pack::writePng(filled(7, 7));
    Server server([&](const std::string& request) -> std::vector<std::string> {
        if (request.find("gone") != request.npos) return {"HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n"};
        // Announces 99999999999 bytes but sends one; the entry has to fail without holding up the
        // queue.
        if (request.find("huge") != request.npos)
            return {"HTTP/1.1 200 OK\r\nContent-Length: 99999999999\r\n\r\n", "x"};
        return {"HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(picture.size()) + "\r\n\r\n" +
                std::string(picture.begin(), picture.end())};
    });
    for (const char* path : {"/news/7?size=2", "/gone.png", "/huge.png"}) _assets.enqueue(server.address(path));
    load();
    EXPECT_TRUE(_assets.texture("7")) << "a picture without an extension";
    EXPECT_FALSE(_assets.texture("gone") || _assets.texture("huge"));
    _assets.enqueue(server.address("/late.png"));
    _assets.loadQueue([](double) { FAIL(); });
    // Purged before untilIdle() runs, so the callback that would fail the test must not be called.
    _assets.purge();
    _hand.untilIdle();
}

} // namespace
} // namespace stage
