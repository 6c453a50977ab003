/*
 * Checks how a Value converts, copies and finds its members, how JSON is parsed and written, and
 * how the codecs and ByteBuffer treat whole, cut and malformed bytes. The tests share no state.
 * Two ways of failing are kept apart: parseJson, inflate and reads past the end of a buffer throw
 * DataError, while Value's conversions return the caller's fallback and the Base64 and Shift JIS
 * decoders return what they could make out.
 */
#include "stage/data/ByteBuffer.h"
#include "stage/data/Value.h"
#include "stage/data/codecs.h"

#include <gtest/gtest.h>

using namespace stage;

TEST(Value, NumbersAreReadFromWhateverTheyCameAs) {
    struct Case {
        const char* json;
        std::int32_t int32;
        std::int64_t int64;
        double real;
        bool flag;
        const char* text;
    };
    // The fallbacks passed below are 5, true and "none", so a 5 in a row means that no number
    // could be read. Fractions are cut towards zero: -3.9 gives -3. 4294967297 is 2^32 + 1 and
    // wraps to 1 in 32 bits, while 1e300 stops at INT64_MAX in 64 bits and gives 0 in 32.
    for (const Case& it : std::initializer_list<Case>{
             {"12", 12, 12, 12, true, "12"},
             {"-3.9", -3, -3, -3.9, true, "-3.9"},
             {"4294967297", 1, 4294967297, 4294967297, true, "4294967297"},
             {"1e300", 0, INT64_MAX, 1e300, true, "1e+300"},
             {"true", 1, 1, 1, true, "true"},
             {R"("42")", 42, 42, 42, true, "42"},
             {R"(" +7.5 ")", 7, 7, 7.5, true, " +7.5 "},
             {R"("0")", 0, 0, 0, false, "0"},
             {R"("false")", 5, 5, 5, false, "false"},
             {R"("12px")", 5, 5, 5, true, "12px"},
             {R"("inf")", 5, 5, 5, true, "inf"},
             {R"("")", 5, 5, 5, true, ""},
             {"null", 5, 5, 5, true, "none"},
             {"[1]", 5, 5, 5, true, "none"},
         }) {
        const Value value = parseJson(it.json);
        EXPECT_EQ(value.toInt32(5), it.int32) << it.json;
        EXPECT_EQ(value.toInt64(5), it.int64) << it.json;
        EXPECT_EQ(value.toReal(5), it.real) << it.json;
        EXPECT_EQ(value.toFlag(true), it.flag) << it.json;
        EXPECT_EQ(value.toText("none"), it.text) << it.json;
    }
}

TEST(Value, AbsentNullAndEmptyDiffer) {
    const Value row = parseJson(R"({"null": null, "empty": "", "list": [], "map": {}})");
    // Both a null member and an absent one read as none; only has() tells them apart.
    EXPECT_TRUE(row["null"].isNone() && row.has("null"));
    EXPECT_TRUE(row["absent"].isNone() && !row.has("absent"));
    EXPECT_TRUE(row["empty"].isText() && row["list"].isList() && row["map"].isMap());
    // Looking into none gives none again, by name or by index, so a long path needs no checks on
    // its way.
    EXPECT_TRUE(row["absent"]["deeper"][3]["still"].isNone());
}

TEST(Value, ListsComeAsObjectsToo) {
    const Value answer = parseJson(R"({"a": [1, null, 3], "b": {"1": "y", "0": "x", "3": "lost"}, "c": {"id": 1}})");
    EXPECT_EQ(answer["a"].items().size(), 3u);
    // Members named "0", "1" and so on count as a list up to the first gap: "2" is missing, so "3"
    // is dropped. An object without "0", like c, gives no items at all.
    ASSERT_EQ(answer["b"].items().size(), 2u);
    EXPECT_EQ(answer["b"].items()[0].text(), "x");
    EXPECT_EQ(answer["b"][1].text(), "y");
    EXPECT_TRUE(answer["c"].items().empty());
}

TEST(Value, CopiesShareUntilOneChanges) {
    Value first{{"rows", Value::list({1, 2})}};
    Value second = first;
    Value rows = second["rows"];
    // rows is a value of its own, so adding to it changes neither map. Only the set() below brings
    // the longer list into second.
    rows.add(3);
    second.set("rows", rows);
    second.set("new", "x");
    EXPECT_EQ(first, (Value{{"rows", Value::list({1, 2})}}));
    // second got "rows" before "new", yet equals a map with the two the other way round: order
    // does not count in a comparison.
    EXPECT_EQ(second, (Value{{"new", "x"}, {"rows", Value::list({1, 2, 3})}}));
}

TEST(Value, ManyMembersKeepTheirOrderAndAreFound) {
    Value map;
    // 7 and 1000 have no common divisor, so the 1000 names all differ and come out of numeric
    // order: "0", "7", "14", and at last "993" for i = 999.
    for (int i = 0; i < 1000; ++i) map.set(std::to_string(i * 7 % 1000), i);
    map.set("7", "again");
    map.remove("14");
    ASSERT_EQ(map.size(), 999u);
    // Setting a name again keeps its place, here the second. Removing "14" moves up all that came
    // after it, and the last member must still be found.
    EXPECT_EQ(map.members()[1].first, "7");
    EXPECT_EQ(map["7"].text(), "again");
    EXPECT_EQ(map["993"].toInt32(), 999);
    EXPECT_FALSE(map.has("14"));
    EXPECT_EQ(parseJson(R"({"a": 1, "b": 2, "a": 3})"), (Value{{"a", 3}, {"b", 2}})) << "the last of a name counts";
}

TEST(Json, WritingBearsEverything) {
    // Writing does not throw on what JSON cannot express: not-a-number becomes null, and a byte
    // that is no UTF-8 becomes the replacement character.
    EXPECT_EQ(writeJson({{"a\"\\\n\x01", Value::list({1.5, -2, 0.0 / 0.0, nullptr, "\xFF炎\xE7"})}}),
              "{\"a\\\"\\\\\\n\\u0001\":[1.5,-2,null,null,\"\uFFFD炎\uFFFD\"]}");
    // Parsing is strict where writing is lenient: the same stray byte \xFF is an error here.
    for (const char* const bad : {"", "{", "[1,]", "\"\xFF\"", "{\"a\":1} x", "nan"})
        EXPECT_THROW((void)parseJson(bad), DataError) << bad;
    // A million open brackets must end in an error, not in an exhausted stack.
    EXPECT_THROW((void)parseJson(std::string(1'000'000, '[')), DataError);
}

TEST(Codecs, Base64) {
    const auto bytes = [](std::string_view text) { return Bytes(text.begin(), text.end()); };
    for (const auto& [plain, packed] : {std::pair{"", ""}, {"A", "QQ=="}, {"AB", "QUI="}, {"ABC", "QUJD"}}) {
        EXPECT_EQ(toBase64(bytes(plain)), packed);
        EXPECT_EQ(fromBase64(packed), bytes(plain));
    }
    // Decoding ends at the first character outside the alphabet and keeps the whole bytes it has
    // by then. "QU=D" stops after two digits, 12 bits, which give one byte and four bits to drop;
    // "Q" alone has six bits and gives nothing.
    for (const auto& [text, plain] :
         {std::pair{"QUI", "AB"}, {"QUJD\nREVG", "ABC"}, {"=QUI=", ""}, {"Q", ""}, {"QUJDQ", "ABC"}, {"QU=D", "A"}})
        EXPECT_EQ(fromBase64(text), bytes(plain)) << text;
}

TEST(Codecs, InflateStopsAtItsLimit) {
    const Bytes zeros(1'000'000);
    for (const Deflate format : {Deflate::Zlib, Deflate::Raw}) {
        Bytes packed = deflate(zeros, format);
        EXPECT_EQ(inflate(packed, zeros.size(), format), zeros);
        // The limit is exact: as many bytes as there are pass, one less throws.
        EXPECT_THROW((void)inflate(packed, zeros.size() - 1, format), DataError);
        // Input that breaks off is an error as well, not a shorter result.
        EXPECT_THROW((void)inflate(std::span(packed).first(packed.size() / 2), zeros.size(), format), DataError);

        // As it arrives, with the next entry right behind it.
        packed.push_back(1);
        Inflater inflater(zeros.size(), format);
        Bytes out;
        std::size_t taken = 0;
        // add() returns how many bytes it used. The sum must leave out the byte appended above,
        // even if that byte comes in a piece of its own after the end.
        for (std::size_t at = 0; at < packed.size(); at += 100)
            taken += inflater.add(std::span(packed).subspan(at, std::min<std::size_t>(100, packed.size() - at)), out);
        EXPECT_TRUE(inflater.ended());
        EXPECT_EQ(out, zeros);
        EXPECT_EQ(taken, packed.size() - 1);
    }
    EXPECT_EQ(inflate(deflate({}), 0), Bytes());
}

TEST(Codecs, ShiftJis) {
    EXPECT_EQ(fromShiftJis("unit/\x89\x8A.png"), "unit/炎.png");
    EXPECT_EQ(fromShiftJis("\x95\x5C\\"), "表\\") << "the second byte of a character looks like a backslash";
    EXPECT_EQ(fromShiftJis("\xB1\x87\x40\xFB\xFC"), "ｱ①髙") << "with the additions of code page 932";
    // The literal is split because \x5Cb would be read as one escape. The pair 85 5C stands for no
    // character and gives one replacement character; so does the lead byte 81 that ends the text.
    EXPECT_EQ(fromShiftJis("a\x85\x5C"
                           "b\x81"),
              "a\uFFFDb\uFFFD");
    // An odd count leaves one lead byte over. Pairs and leftover each become a character of three
    // UTF-8 bytes, so any other remainder means that one was cut.
    EXPECT_EQ(fromShiftJis(std::string(9999, '\x81')).size() % 3, 0u);
    EXPECT_EQ(fromShiftJis({}), "");
}

TEST(Codecs, Crc32) {
    const Bytes digits = {'1', '2', '3', '4', '5', '6', '7', '8', '9'};
    EXPECT_EQ(crc32(digits), 0xCBF43926u);
    // The second argument carries a sum on: "56789" started from the sum of "1234" gives the sum
    // of all nine digits.
    EXPECT_EQ(crc32(std::span(digits).subspan(4), crc32(std::span(digits).first(4))), 0xCBF43926u);
}

TEST(ByteBuffer, ReadsWhatItWasGiven) {
    ByteBuffer buffer;
    buffer.write(std::uint32_t{0x04034B50});
    buffer.write(std::int16_t{-2});
    buffer.write("名");
    // Numbers are stored with the lowest byte first.
    EXPECT_EQ(buffer.bytes().front(), 0x50);
    EXPECT_EQ(buffer.read<std::uint32_t>(), 0x04034B50u);
    // Dropping what was read must not shift the place of the next read.
    buffer.dropRead();
    EXPECT_EQ(buffer.read<std::int16_t>(), -2);
    // Text is written bare, with no length and no end mark: three bytes for this character, and
    // then nothing is left.
    EXPECT_EQ(buffer.readText(3), "名");
    EXPECT_EQ(buffer.available(), 0u);
    EXPECT_THROW((void)buffer.read<std::uint8_t>(), DataError);
}
