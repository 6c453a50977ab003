/*
 * Checks the file helpers against a real temporary folder: which names may be used below a folder,
 * that a write replaces a file entirely or leaves it alone, and how listing, removing and errors
 * behave. The fixture works in a subfolder, so that there is a place outside it for links and
 * "../" to lead to. Failures are compared by errno value through errorOf.
 */
#include "stage/data/files.h"

#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <system_error>

using namespace stage;
namespace fs = std::filesystem;

namespace {

class Files : public testing::Test {
protected:
    Files() { fs::create_directory(folder); }
    // The pretended space is set through a free function and would outlast the test, so it is
    // taken back here even when an assertion ended the test early.
    ~Files() override { files::pretendFreeSpace(std::nullopt); }

    [[nodiscard]] std::size_t countIn(const std::string& path) const { return files::list(path).size(); }

    const TemporaryFolder place;
    const std::string top = place.path, folder = top + "/contents";
};

// Gives 0 when nothing is thrown. Exceptions of other types pass through and fail the test.
template <class Call> int errorOf(Call call) {
    try {
        call();
    } catch (const std::system_error& error) {
        return error.code().value();
    }
    return 0;
}

} // namespace

TEST_F(Files, NamesStayInsideTheirFolder) {
    // "out" leads above the folder and is refused, "in" leads to a folder within it and is allowed
    // as part of a path, and "dangling" points outside at something that does not exist.
    fs::create_directory_symlink(top, folder + "/out");
    fs::create_directory(folder + "/unit");
    fs::create_directory_symlink("unit", folder + "/in");
    fs::create_symlink(top + "/nothing", folder + "/dangling");
    for (const char* const name : {"unit/1.png", "new/deep/a..b.png", "./in/x", "…/火.png"})
        EXPECT_TRUE(files::inside(folder, name)) << name;
    for (const char* const name : {"", ".", "./", "unit", "in", "missing/", "missing/."})
        EXPECT_FALSE(files::inside(folder, name)) << "a folder: " << name;
    // The length 3 keeps the zero byte in the string; without it the name would end at "a".
    for (const std::string& name : {std::string("/etc/passwd"), std::string("../a"), std::string("unit/../../a"),
                                    std::string("unit/.."), std::string("a\\..\\b"), std::string("a\0b", 3),
                                    std::string("out/a"), std::string("out"), std::string("dangling")})
        EXPECT_FALSE(files::inside(folder, name)) << name;
}

TEST_F(Files, WriteWholeOrNotAtAll) {
    const std::string path = folder + "/sound/bgm/1.mp3";
    files::write(path, Bytes(100'000, 7));
    EXPECT_EQ(files::read(path), Bytes(100'000, 7));
    {
        // Destroyed without commit(), so its two bytes must never reach the path.
        files::Writer dropped(path);
        dropped.write(Bytes{1, 2});
    }
    // 11 bytes do not fit into 10. The limit stays on for the rest of the test, where the 3 bytes
    // of the next writer do fit.
    files::pretendFreeSpace(10);
    EXPECT_EQ(errorOf([&] { files::write(path, Bytes(11)); }), ENOSPC);
    EXPECT_EQ(files::read(path).size(), 100'000u) << "the old file stays";
    EXPECT_EQ(countIn(folder + "/sound/bgm"), 1u) << "nothing is left beside it";

    files::Writer pieces(path);
    pieces.write(Bytes{1, 2});
    pieces.write(Bytes{3});
    pieces.commit(files::Flush::No);
    EXPECT_EQ(files::read(path), (Bytes{1, 2, 3}));

    EXPECT_EQ(errorOf([&] { files::write(path + "/below", Bytes{1}); }), ENOTDIR);
    EXPECT_EQ(errorOf([&] { (void)files::read(folder + "/none"); }), ENOENT);
}

TEST_F(Files, AppendListAndRemove) {
    files::append(folder + "/b/log", "one");
    files::append(folder + "/b/log", "two");
    EXPECT_EQ(files::read(folder + "/b/log").size(), 6u);
    files::write(top + "/kept/file", Bytes{1});
    fs::create_directory_symlink(top + "/kept", folder + "/b/link");

    const auto entries = files::list(folder + "/b");
    ASSERT_EQ(entries.size(), 2u);
    // The link is an entry itself and sorts before "log", which is therefore at index 1.
    EXPECT_EQ(entries[1].name, "log");
    EXPECT_FALSE(entries[1].isFolder);
    EXPECT_EQ(errorOf([&] { files::remove(folder); }), EISDIR);
    files::removeAll(folder);
    // The second call finds no folder and must not throw.
    files::removeAll(folder);
    EXPECT_FALSE(files::exists(folder));
    EXPECT_TRUE(files::exists(top + "/kept/file")) << "links are not followed";
    EXPECT_TRUE(files::list(folder).empty());
    EXPECT_GT(files::freeSpace(folder + "/not/there"), 0u);
}
