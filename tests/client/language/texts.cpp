/*
 * Writes a small language table, loads it and asks for its texts, before and after loading and
 * after a change of locale.
 */
#include "client/language/LocaleManager.h"
#include "tests/support/GameTest.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

TEST_F(GameTest, TextsAreFoundByTheirKeys) {
    // A line splits at its first equals sign, so a=b=c gives b=c for a. Spaces stay, a line
    // without the sign gives nothing, and the later of two equal keys wins.
    const std::string file = "#一般文言\n\na=b=c\n=none\nnone\n lead= trail \n{0}個={0}個\nswap={1}{0}{1}\n"
                             "two\\nlines=one\\nand\\ two \\t\ntwice=first\ntwice=second\nlast=end";
    write("text/ja_JP/language.txt", {file.begin(), file.end()});
    EXPECT_EQ(getString("a"), "") << "nothing is loaded yet";
    bool isLoaded = false;
    LocaleManager::instance().load([&] { isLoaded = true; }, [](const auto&, const auto&) { FAIL(); });
    hand.untilIdle();
    ASSERT_TRUE(isLoaded);

    const std::pair<const char*, const char*> texts[] = {
        {"a", "b=c"},        {"none", ""},         {"", ""},
        {"#一般文言", ""},   {" lead", " trail "}, {"two\nlines", "one\nand two \\t"},
        {"twice", "second"}, {"last", "end"},      {"{0}個", "{0}個"}};
    for (const auto& [key, text] : texts) EXPECT_EQ(getString(key), text) << key;
    EXPECT_THAT(errorLog(), HasSubstr("there is no text for \"none\""));
    forgetErrors();
    EXPECT_EQ(getString("{0}個", 5, "ignored"), "5個");
    EXPECT_EQ(getString("swap", "A", std::string("B")), "BAB");
    // {0} is filled first, which turns {1}{0}{1} into {1}{1}{1}. Then every {1} becomes 0.5, even
    // the one that came in as an argument.
    EXPECT_EQ(getString("swap", "{1}", 0.5), "0.50.50.5") << "filled one after another";

    LocaleManager::instance().setLocale("en_US");
    EXPECT_EQ(getString("a"), "") << "its table is not loaded";
    LocaleManager::instance().setLocale("ja_JP");
    EXPECT_EQ(getString("a"), "b=c");
}

} // namespace
