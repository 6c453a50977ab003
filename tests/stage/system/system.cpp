/*
 * Checks which links are handed to the desktop's opener and how, and that a record can take the
 * place of the real system. The fixture puts a script of its own first on the PATH; it notes its
 * arguments in a file, which called() waits for. The record's test needs no script, since links
 * and copies end in the record while it exists.
 */
#include "stage/system/System.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>

namespace stage {
namespace {

// Stands in for the system's opener and writes down how it was called.
class Links : public testing::Test {
protected:
    Links() {
        std::filesystem::create_directories(_folder);
        // The script notes the number of arguments and then each one, ended by a bar. It writes
        // under another name and renames the file, so called() never reads half a note.
        std::ofstream(_folder / "xdg-open")
            << "#!/bin/sh\nprintf '%s|' \"$#\" \"$@\" > \"" << _folder.string() << "/new\"\nmv \"" << _folder.string()
            << "/new\" \"" << _folder.string() << "/called\"\n";
        std::filesystem::permissions(_folder / "xdg-open", std::filesystem::perms::owner_all);
        setenv("PATH", (_folder.string() + ":" + _path).c_str(), 1);
    }
    ~Links() override {
        // The PATH goes back first, so that it never leads to a folder that is gone.
        setenv("PATH", _path.c_str(), 1);
        std::filesystem::remove_all(_folder);
    }

    std::string called() {
        // The opener is a process of its own and may finish after openLink() returns. After five
        // seconds the result is simply empty.
        for (int i = 0; i < 500 && !std::filesystem::exists(_folder / "called"); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        std::ifstream file(_folder / "called");
        return {std::istreambuf_iterator<char>(file), {}};
    }

    std::string _path = getenv("PATH");
    // Where temporary files lie, programs may be forbidden to run.
    std::filesystem::path _folder = std::filesystem::path(BUILD_FOLDER) / ("links-" + std::to_string(getpid()));
};

TEST_F(Links, ReachTheOpenerAsOneArgument) {
    // Full of characters that a shell would act on or split at. A count of 1 and the unchanged
    // text show that none did.
    const std::string address = "https://example.com/?a=1&b='$(touch x)';\"y\" z|w";
    EXPECT_TRUE(System::openLink(address));
    EXPECT_EQ(called(), "1|" + address + "|");
}

TEST_F(Links, OfOtherKindsAreRefused) {
    for (const char* address : {"file:///etc/passwd", "javascript:1", "--help", "", "http", "/bin/sh", " https://a"}) {
        EXPECT_FALSE(System::openLink(address)) << address;
    }
    // This kind of link is allowed, so only the missing opener can make it fail.
    setenv("PATH", "/nowhere", 1);
    EXPECT_FALSE(System::openLink("mailto:a@example.com")) << "there is no opener";
}

TEST(SystemRecord, TakesWhatWouldLeaveTheProgram) {
    // Must exist before the first call, or the link would really be opened.
    System::Record record;
    EXPECT_TRUE(System::openLink("MAILTO:a@example.com"));
    EXPECT_TRUE(System::copy("写し"));
    EXPECT_EQ(System::copied(), "写し");
    // A refusal returns false and leaves the record as it was, so the first link and text are
    // still there below.
    record.refuses = true;
    EXPECT_FALSE(System::openLink("http://example.com"));
    EXPECT_FALSE(System::copy("other"));
    EXPECT_EQ(record.links, std::vector<std::string>{"MAILTO:a@example.com"});
    EXPECT_EQ(record.clipboard, "写し");
}

} // namespace
} // namespace stage
