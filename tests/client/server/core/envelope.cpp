/*
 * Checks that an answer survives encoding and decoding under a shared vector and key, that the
 * text matches a fixed sample, and that unreadable text ends in a DataError. A last test feeds
 * damaged variants of a good text to the decoder.
 */
#include "client/server/core/Envelope.h"

#include "client/base/Settings.h"
#include "stage/data/codecs.h"
#include "tests/support/fuzz.h"

#include <fmt/format.h>

namespace {

using stage::Bytes;
using stage::Value;

// Taken from fresh settings and not from the shared instance, which other tests change.
const std::string VECTOR = Settings().answerVector;
const std::string KEY = Envelope::defaultKey(2024, Settings().answerKey);

// Computed once with another library.
TEST(Envelope, IsWhatTheServerSpeaks) {
    EXPECT_EQ(fmt::format("{:02x}", fmt::join(Bytes(KEY.begin(), KEY.end()), "")), "ae77c418a58c8330f7acc068c2cd5555");
    const Value answer{{"status", 200}, {"current_time", 1700000000}};
    const std::string text = "0UkMRZyHLWlKV20t8lBAB4P2/8wwes4MX8Uv8XccS5GYVhwNVv7OvUpZVOPTRCcs";
    EXPECT_EQ(Envelope::encode(answer, VECTOR, KEY), text);
    EXPECT_EQ(Envelope::decode(text, VECTOR, KEY), answer);
}

TEST(Envelope, RefusesWhatItCannotRead) {
    const std::string good = Envelope::encode({{"status", 200}}, VECTOR, KEY);
    const std::string player = Envelope::playerKey("0123456789abcdefgh");
    // From 18 characters comes a key of 16, so the first case below fails by the wrong key and not
    // by its length, as "short" does.
    EXPECT_EQ(player.size(), 16U);
    // The last text decodes properly, but holds a number where a map is expected.
    for (const auto& [text, key] :
         std::vector<std::pair<std::string, std::string>>{{good, player},
                                                          {good, "short"},
                                                          {good.substr(0, 10), KEY},
                                                          {"", KEY},
                                                          {"<html>", KEY},
                                                          {Envelope::encode(5, VECTOR, KEY), KEY}})
        EXPECT_THROW(static_cast<void>(Envelope::decode(text, VECTOR, key)), stage::DataError) << text;
}

TEST(Fuzz, Envelope) {
    const std::string good = Envelope::encode({{"status", 200}, {"data", Value::list({"名前", 1.5})}}, VECTOR, KEY);
    stage::testing::fuzz({stage::testing::bytesOf(good)}, [](const Bytes& bytes) {
        // The size is passed along, so zero bytes do not cut the text short.
        static_cast<void>(Envelope::decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, VECTOR, KEY));
    });
}

} // namespace
