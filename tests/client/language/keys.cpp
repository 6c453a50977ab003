// A key that the table lacks gives the empty text: a slip of the pen shows only as a blank, perhaps on a rare screen.
#include "client/language/LocaleManager.h"
#include "client/utils/TextUtil.h"
#include "stage/data/files.h"
#include "tests/support/GameTest.h"

#include <filesystem>
#include <regex>

namespace {

TEST_F(GameTest, TheTableHasEveryKeyThatTheCodeSpellsOut) {
    LocaleManager::instance().load([] {}, [](const auto&, const auto&) { FAIL(); });
    hand.untilIdle();

    constexpr std::string_view CALL = "getString(";
    const std::regex wholeKey(R"-(\s*"([^"]+)"[,)])-"); // not one that is put together
    int asked = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/client")) {
        if (entry.path().extension() != ".cpp") continue;
        const stage::Bytes bytes = stage::files::read(entry.path());
        const std::string code(bytes.begin(), bytes.end());
        for (std::size_t at = code.find(CALL); at != code.npos; at = code.find(CALL, at + 1)) {
            std::cmatch key;
            if (!std::regex_search(code.c_str() + at + CALL.size(), key, wholeKey,
                                   std::regex_constants::match_continuous))
                continue;
            ++asked;
            EXPECT_NE(getString(TextUtil::xReplace(key.str(1), "\\n", "\n")), "") << key[1] << " in " << entry.path();
        }
    }
    EXPECT_GT(asked, 0);
}

} // namespace
