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
        std::filesystem::create_directories(folder_);
        std::ofstream(folder_ / "xdg-open")
            << "#!/bin/sh\nprintf '%s|' \"$#\" \"$@\" > \"" << folder_.string() << "/new\"\nmv \"" << folder_.string()
            << "/new\" \"" << folder_.string() << "/called\"\n";
        std::filesystem::permissions(folder_ / "xdg-open", std::filesystem::perms::owner_all);
        setenv("PATH", (folder_.string() + ":" + path_).c_str(), 1);
    }
    ~Links() override {
        setenv("PATH", path_.c_str(), 1);
        std::filesystem::remove_all(folder_);
    }

    std::string called() {
        for (int i = 0; i < 500 && !std::filesystem::exists(folder_ / "called"); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        std::ifstream file(folder_ / "called");
        return {std::istreambuf_iterator<char>(file), {}};
    }

    std::string path_ = getenv("PATH");
    std::filesystem::path folder_ = std::filesystem::temp_directory_path() / ("links-" + std::to_string(getpid()));
};

TEST_F(Links, ReachTheOpenerAsOneArgument) {
    const std::string address = "https://example.com/?a=1&b='$(touch x)';\"y\" z|w";
    EXPECT_TRUE(System::openLink(address));
    EXPECT_EQ(called(), "1|" + address + "|");
}

TEST_F(Links, OfOtherKindsAreRefused) {
    for (const char* address : {"file:///etc/passwd", "javascript:1", "--help", "", "http", "/bin/sh", " https://a"}) {
        EXPECT_FALSE(System::openLink(address)) << address;
    }
    setenv("PATH", "/nowhere", 1);
    EXPECT_FALSE(System::openLink("mailto:a@example.com")) << "there is no opener";
}

TEST(SystemRecord, TakesWhatWouldLeaveTheProgram) {
    System::Record record;
    EXPECT_TRUE(System::openLink("MAILTO:a@example.com"));
    EXPECT_TRUE(System::copy("写し"));
    EXPECT_EQ(System::copied(), "写し");
    record.refuses = true;
    EXPECT_FALSE(System::openLink("http://example.com"));
    EXPECT_FALSE(System::copy("other"));
    EXPECT_EQ(record.links, std::vector<std::string>{"MAILTO:a@example.com"});
    EXPECT_EQ(record.clipboard, "写し");
}

} // namespace
} // namespace stage
