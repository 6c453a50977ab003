/*
 * Pins down the results of the small helpers for texts, Base64, numbers, lists, copies and
 * skeleton files, mainly at their edges: letters outside the 16-bit range, broken input, reversed
 * limits, gaps and nulls. Most of it is plain calls with expected values. Where chance is
 * involved, the tests draw often enough that a value which can occur will practically always turn
 * up.
 */
#include "client/utils/ArrayUtil.h"
#include "client/utils/Base64.h"
#include "client/utils/MathUtil.h"
#include "client/utils/SkeletalUtil.h"
#include "client/utils/TextUtil.h"
#include "tests/support/StageTest.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

using stage::Value;
using testing::ElementsAre;

TEST(Texts, ArePaddedGroupedReplacedAndShortened) {
    EXPECT_EQ(TextUtil::fixDigit(7, 3), "007");
    EXPECT_EQ(TextUtil::fixDigit(12345, 4), "12345");
    // The filler is put in once for each missing digit, whatever its length: two are missing, so
    // four spaces appear.
    EXPECT_EQ(TextUtil::fixDigit(5, 3, "  "), "    5");
    // The sign counts as a digit and stays next to its number, behind the zeros.
    EXPECT_EQ(TextUtil::fixDigit(-5, 3), "0-5");
    EXPECT_EQ(TextUtil::fixDigit("火𠮷", 4, "-"), "-火𠮷"); // the second letter counts twice
    EXPECT_EQ(TextUtil::formatToCurrencyString(999), "999");
    EXPECT_EQ(TextUtil::formatToCurrencyString(1000), "1,000");
    EXPECT_EQ(TextUtil::formatToCurrencyString(-123456), "-123,456");
    EXPECT_EQ(TextUtil::formatToCurrencyString(-1234567), "-1,234,567");
    // Matches are taken from the left and don't overlap. In the next case the inserted text is not
    // searched again, otherwise it would never end.
    EXPECT_EQ(TextUtil::xReplace("aaa", "aa", "b"), "ba");
    EXPECT_EQ(TextUtil::xReplace("aba", "a", "aa"), "aabaa");
    EXPECT_EQ(TextUtil::xReplace("a", "", "b"), "a");
    EXPECT_EQ(TextUtil::getLimitedLengthText("鐘守の旅", 4), "鐘守の旅");
    // A text that is too long keeps one letter less than the limit, then gets the dots, so the
    // result can be longer than the limit.
    EXPECT_EQ(TextUtil::getLimitedLengthText("鐘守の旅", 3), "鐘守...");
    // Each letter takes two UTF-16 units. The limit leaves room for one unit, and half a letter is
    // dropped rather than kept.
    EXPECT_EQ(TextUtil::getLimitedLengthText("𠮷𠮷", 2), "...");
    EXPECT_EQ(TextUtil::getLimitedLengthText("鐘守", 0), "...");
}

TEST(Texts, PassThroughBase64) {
    for (const auto& [text, code] :
         std::map<std::string, std::string>{{"", ""}, {"A", "QQ=="}, {"AB", "QUI="}, {"ABC", "QUJD"}}) {
        EXPECT_EQ(Base64::encodeUTFString(text), code);
        EXPECT_EQ(Base64::decode(code), stage::Bytes(text.begin(), text.end()));
    }
    // Missing padding is accepted. Decoding ends at the first character outside the alphabet, be
    // it a line break, a space or "=", and what follows is ignored. A single leftover letter
    // carries 6 bits, too few for a byte, so the R in the fifth case adds nothing.
    for (const auto& [code, text] : std::map<std::string, std::string>{
             {"QUI", "AB"}, {"QUJD\nREVG", "ABC"}, {"=QUI=", ""}, {"Q", ""}, {"QUJDR U", "ABC"}, {"QUI=QUJD", "AB"}})
        EXPECT_EQ(Base64::decode(code), stage::Bytes(text.begin(), text.end())) << code;
}

// Halves go towards positive infinity, so -2.5 becomes -2. Negative digits round in front of the
// point: -2 means hundreds. 0.995 has no exact double and must still come out as 1.
TEST(Numbers, AreRoundedHalfUpAndKeptInRange) {
    for (const auto& [number, digit, rounded] : std::vector<std::tuple<double, int, double>>{
             {2.5, 0, 3}, {-2.5, 0, -2}, {1.25, 1, 1.3}, {-1.25, 1, -1.2}, {1234, -2, 1200}, {0.995, 2, 1}})
        EXPECT_DOUBLE_EQ(MathUtil::getRoundNumber(number, digit), rounded) << number;
    EXPECT_EQ(range(5, 0, 1), 1);
    EXPECT_EQ(range(-1, 0, 1), 0);
    EXPECT_EQ(range(0.5, 0, 1), 0.5);
    // When the limits are the wrong way round, the lower one wins.
    EXPECT_EQ(range(-1, 3, 1), 3);
}

class Chance : public StageTest {};

TEST_F(Chance, ReachesBothEnds) {
    std::set<int> thrown;
    // With six possible values, the chance that one is missing after 1000 draws is about 6 *
    // (5/6)^1000, practically none.
    for (int i = 0; i < 1000; ++i) thrown.insert(MathUtil::getRandomNumber(-2, 3));
    EXPECT_THAT(thrown, ElementsAre(-2, -1, 0, 1, 2, 3));
    EXPECT_EQ(MathUtil::getRandomNumber(3, 3), 3);
    (void)MathUtil::getRandomNumber(-2147483647, 2147483647);
}

TEST(Lists, AreSortedCountedAndDisposedOf) {
    std::vector numbers{5, 1, 5, 3, 1};
    std::ranges::sort(numbers, ArrayUtil::createSortFunction(false));
    EXPECT_THAT(numbers, ElementsAre(5, 5, 3, 1, 1));
    // The result is sorted upwards as well as freed of duplicates, so the descending order from
    // before is lost.
    ArrayUtil::convertUniqueIntVector(numbers);
    EXPECT_THAT(numbers, ElementsAre(1, 3, 5));
    std::vector<std::pair<int, std::string>> named{{1, "b"}, {2, "a"}};
    std::ranges::sort(named, ArrayUtil::createSortFunction(true, &std::pair<int, std::string>::second));
    EXPECT_EQ(named[0].first, 2);

    // Counts from key 0 up to the first gap: 2 is missing, so 3 is not counted. In a list a null
    // ends the count in the same way.
    EXPECT_EQ(ArrayUtil::countAssociativeArrayLength({{"0", 1}, {"1", 1}, {"3", 1}}), 2);
    EXPECT_EQ(ArrayUtil::countAssociativeArrayLength(Value::list({1, nullptr, 1})), 1);
    EXPECT_EQ(ArrayUtil::countAssociativeArrayLength(nullptr), 0);

    const auto thing = [] { return std::make_shared<stage::Disposable>(); };
    // Nested lists are followed, and nulls and empty lists passed over. The pointers stay in their
    // places, so the things can still be asked afterwards.
    const std::vector<std::vector<std::shared_ptr<stage::Disposable>>> deep{{thing(), nullptr}, {}, {thing()}};
    ArrayUtil::disposeArrayData(deep);
    EXPECT_TRUE(deep[0][0]->isDisposed() && deep[2][0]->isDisposed());
    const std::map<int, std::shared_ptr<stage::Disposable>> byKey{{1, thing()}};
    ArrayUtil::disposeArrayData(byKey);
    EXPECT_TRUE(byKey.at(1)->isDisposed());
}

TEST_F(Chance, AnyItemMayBePopped) {
    std::set<int> firsts;
    for (int round = 0; round < 200; ++round) {
        std::vector<int> items{1, 2, 3}, taken;
        while (!items.empty()) taken.push_back(ArrayUtil::randomPop(items));
        ASSERT_THAT(taken, testing::UnorderedElementsAre(1, 2, 3));
        // Taking from an empty list is an error, not a default value.
        ASSERT_THROW(ArrayUtil::randomPop(items), std::out_of_range);
        firsts.insert(taken.front());
    }
    EXPECT_THAT(firsts, ElementsAre(1, 2, 3));
}

namespace {

// The shared pointer shows whether a copy is deep: a plain copy of the struct would share the
// second link.
struct Chain {
    std::string name;
    std::shared_ptr<Chain> next;
};
FIELDS(Chain, name, next)

} // namespace

TEST(Copies, ShareNothingWithTheirSource) {
    const Chain source{"first", std::make_shared<Chain>(Chain{"second", nullptr})};
    const Chain copy = ArrayUtil::copyObjectData(source);
    // The source is const, but what it points to is not. A shallow copy would read "firstchanged"
    // here.
    source.next->name = "changed";
    EXPECT_EQ(copy.name + copy.next->name, "firstsecond");
}

TEST(Skeletons, TellTheirFirstArmature) {
    // The skeleton's own name and the armature inside the comment must be passed over, and the
    // entity in the name turned back into a plain character.
    EXPECT_EQ(
        SkeletalUtil::getTopArmatureName(R"(<?xml version="1.0"?><skeleton name="all"><!-- <armature name="no"/> -->
        <armature id="1" name="剣&amp;盾"><bone name="root"/></armature><armature name="second"/></skeleton>)"),
        "剣&盾");
    EXPECT_EQ(SkeletalUtil::getTopArmatureName("<skeleton/>"), "");
    // Input that breaks off in the middle of a tag is an error, unlike a whole skeleton without
    // armatures.
    EXPECT_THROW(static_cast<void>(SkeletalUtil::getTopArmatureName("<skeleton><armature")), stage::DataError);
}
