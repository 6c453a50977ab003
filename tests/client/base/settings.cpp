/*
 * Loads the shared settings from a file and the environment, then changes single fields to see
 * which addresses and platform the constants derive from them.
 */
#include "client/base/Settings.h"

#include "client/base/CommonConstant.h"
#include "tests/support/GameTest.h"

namespace {

TEST_F(GameTest, SettingsComeFromAFileAndFromTheEnvironment) {
    const std::string
        file = folder.path + "/settings.json",
        text = R"({"environment": "staging", "apiStaging": "http://a/api/", "basicUser": "file", "other": 1})";
    stage::files::write(file, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    // Set before the load and removed right after it; it has to win over "file" from the JSON
    // text.
    setenv("VANTOR_BASIC_USER", "variable", 1);
    Settings& settings = Settings::instance();
    settings.load(file);
    unsetenv("VANTOR_BASIC_USER");
    EXPECT_EQ(settings.basicUser, "variable");
    // A key that the file lacks keeps the value of fresh settings.
    EXPECT_EQ(settings.answerVector, Settings().answerVector);
    EXPECT_EQ(CommonConstant::apiURL(), "http://a/api/");
    EXPECT_EQ(CommonConstant::environment(), "staging");
    // An unknown environment falls back to the develop address.
    settings.environment = "anything";
    EXPECT_EQ(CommonConstant::apiURL(), settings.apiDevelop);

    EXPECT_TRUE(CommonConstant::isAndroid());
    settings.platform = "Darwin";
    EXPECT_FALSE(CommonConstant::isAndroid());
    EXPECT_EQ(CommonConstant::storeURL(), settings.storeIos);
}

} // namespace
