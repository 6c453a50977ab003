/*
 * Checks how markup becomes plain text with spans of style, first on chosen cases and then on
 * damaged and very long input. read() writes the spans back into the text as marks, so that one
 * string shows both the text and where each style begins. The second test relies on rules instead
 * of expected strings: the first span begins at 0, begins rise strictly, and the last does not
 * pass the end of the text.
 */
#include "stage/text/markup.h"

#include "tests/support/fuzz.h"

#include <gtest/gtest.h>

namespace stage {
namespace {

constexpr TextStyle OWN{16, 0x112233};

// The text with each change of style as {size:color}.
std::string read(std::string_view source) {
    const StyledText styled = parseMarkup(source, OWN);
    std::string result = styled.text;
    // Inserted from the back, since a mark put in earlier would shift the begins of the spans
    // behind it.
    for (auto span = styled.spans.rbegin(); span != styled.spans.rend(); ++span) {
        // The own style is left out at the start only; a later return to it shows as {16:112233}.
        if (span->style == OWN && span->begin == 0) continue;
        char mark[32];
        std::snprintf(mark, sizeof mark, "{%g:%x}", span->style.size, span->style.color);
        result.insert(span->begin, mark);
    }
    return result;
}

TEST(Markup, IsRead) {
    // Colours are printed without leading zeros, so 00ff00 reads ff00. A size that is far too long
    // is ignored, while 1000 is cut to 512. Entities are decoded once: &amp;lt; gives &lt; and not
    // a bracket.
    constexpr std::pair<const char*, const char*> cases[] = {
        {"a<font color='#ff3050'>12</font>b", "a{16:ff3050}12{16:112233}b"},
        {"<font size='24'color=\"#FFFFFF\">x</font>", "{24:ffffff}x{16:112233}"},
        {"<FONT SIZE = '24'>a<font color='#00ff00'>b</font>c</Font>d",
         "{24:112233}a{24:ff00}b{24:112233}c{16:112233}d"},
        {"a<br>b<BR/>c\r\nd", "a\nb\nc\nd"},
        {"  a   b　", "  a   b　"},
        {"<b>fat</b> &lt;&gt;&amp;&quot;&apos;&nbsp; &amp;lt;", "fat <>&\"'&nbsp; &lt;"},
        {"1 < 2 > 0 (>_<) <(_ _)> <", "1 < 2 > 0 (>_<) <(_ _)> <"},
        {"a < b<font color='#00ff00'>c", "a < b{16:ff00}c"},
        {"<font color='red' size='big'>a</font></font></font>b", "ab"},
        {"<font size='99999999999'>a<font size='1000'>b", "a{512:112233}b"},
        {"<font color='#ff0000", "<font color='#ff0000"},
        {"<font color='#ff0000>x", "{16:ff0000}x"},
        {"a\xff\x01z", "a\xEF\xBF\xBDz"},
    };
    for (const auto& [source, expected] : cases) EXPECT_EQ(read(source), expected) << source;
}

TEST(Markup, BearsEverythingInLinearTime) {
    const std::vector<Bytes> good = {
        testing::bytesOf("a<font color='#ff3050' size=\"24\">漢<br>字</font>&amp;<b>x</b>"),
        testing::bytesOf("<<<<<font<font><'\"=>&&lt;</font></")};
    // The fixed seed repeats the same sequence of damage on each run, though the clock decides how
    // far it gets.
    std::mt19937 random(1);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(2);
    while (std::chrono::steady_clock::now() < end) {
        const Bytes bytes = testing::damaged(good[random() % good.size()], good, random);
        const StyledText styled = parseMarkup({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, OWN);
        ASSERT_EQ(styled.spans.at(0).begin, 0U);
        for (std::size_t i = 1; i < styled.spans.size(); ++i)
            ASSERT_GT(styled.spans[i].begin, styled.spans[i - 1].begin);
        ASSERT_LE(styled.spans.back().begin, styled.text.size());
    }
    // Each piece is repeated to four million bytes, where a parser that looks back or ahead over
    // the whole text for each piece could not finish in two seconds.
    for (const std::string_view piece : {"<", "<font ", "<font>", "<font size='20'>a", "&", "<a '"}) {
        std::string text;
        while (text.size() < 4'000'000) text += piece;
        const std::clock_t start = std::clock(); // of this program alone, however busy the machine is
        (void)parseMarkup(text, OWN);
        EXPECT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC) << piece;
    }
}

} // namespace
} // namespace stage
