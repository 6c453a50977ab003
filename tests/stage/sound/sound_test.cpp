/*
 * Tests decoding, the life of channels and the mixed output, all with one tone of half a second.
 * The decoder is read directly, the channels run on the stage's time without waiting, and the
 * device tests record through a driver that writes to a file and then measure the samples. Those
 * last tests depend on real timing, so one of them may take several recordings.
 */
#include "stage/data/DataError.h"
#include "stage/data/files.h"
#include "stage/sound/Mp3.h"
#include "stage/sound/Sound.h"
#include "tests/support/StageTest.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/fuzz.h"

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace stage {
namespace {

const Bytes& tone() { // half a second of an a, at half loudness; mono, 22050 Hz
    static const Bytes file = files::read(SOURCE_FOLDER "/tests/stage/sound/tone.mp3");
    return file;
}

double loudest(std::span<const float> samples) {
    float most = 0;
    for (const float it : samples) most = std::max(most, std::abs(it));
    return most;
}

// Samples alternate between left and right, so the buffer holds 1.5 seconds: the single reader
// fills a third of it, the endless one goes round three times. The endless one reads last and
// overwrites everything, so the checks of loudness and smoothness see its two joins.
TEST(Mp3, DecodesToTheSampleAndClosesItsLoops) {
    const auto file = std::make_shared<const Bytes>(tone());
    std::vector<float> samples(Mp3::RATE * 3);
    Mp3 once(file), endless(file, true);
    EXPECT_NEAR(once.seconds(), 0.5, 0.001);
    EXPECT_NEAR(static_cast<double>(once.read(samples)), Mp3::RATE, 4); // half a second, left and right
    EXPECT_EQ(endless.read(samples), samples.size());
    EXPECT_NEAR(loudest(samples), 0.5, 0.03);
    double jump = 0;
    // Two places on is the next sample of the same side. A click where the end meets the start
    // would be a larger step than the wave ever makes.
    for (std::size_t i = 2000; i + 2 < samples.size(); ++i)
        jump = std::max(jump, std::abs(static_cast<double>(samples[i + 2] - samples[i])));
    EXPECT_LT(jump, 0.04); // the wave itself moves by 0.031
}

TEST(Mp3, RefusesWhatIsNoSound) {
    // Nothing at all, silence without a frame, another kind of file, and a true beginning that
    // breaks off.
    for (const Bytes& bytes :
         {Bytes(), Bytes(5000, 0), testing::bytesOf("\x89PNG and no more"), Bytes(tone().begin(), tone().begin() + 20)})
        EXPECT_THROW(std::ignore = Sound::read(bytes), DataError) << bytes.size();
}

TEST(Fuzz, Sound) {
    std::vector<float> samples(4096);
    testing::fuzz({tone()}, [&](const Bytes& bytes) {
        static_cast<void>(Sound::read(bytes));
        Mp3 mp3(std::make_shared<const Bytes>(bytes));
        // A short read marks the end. Without looping each input must get there, or the test would
        // hang.
        while (mp3.read(samples) == samples.size()) {
        }
    });
}

class SoundTest : public StageTest {
protected:
    std::shared_ptr<SoundChannel> play(Sound::Times times, const std::string& name) {
        // There is no channel when too many are playing, so callers have to expect null.
        const auto channel = _sound->play(times);
        if (channel) channel->on<SoundChannel::Complete>([this, name] { _ended.push_back(name); });
        return channel;
    }

    SoundPtr _sound = Sound::read(tone());
    std::vector<std::string> _ended;
};
using Ended = std::vector<std::string>;

// The first ends at 500 ms and the second, begun at 250, at 750. The steps look at 490, where
// nothing has ended, and at 510, where only the first has. A stopped channel never reports an end.
TEST_F(SoundTest, EndsOnceAfterItsLengthAndLivesByItself) {
    play(Sound::Once, "first");
    _stage.advance(250);
    play(Sound::Once, "second");
    const auto endless = play(Sound::Endless, "endless"), stopped = play(Sound::Once, "stopped");
    _sound.reset(); // what plays keeps it
    _stage.advance(240);
    EXPECT_EQ(_ended, Ended());
    _stage.advance(20);
    EXPECT_EQ(_ended, Ended({"first"}));
    stopped->stop();
    _stage.advance(60'000);
    EXPECT_EQ(_ended, Ended({"first", "second"}));
    EXPECT_TRUE(endless->isPlaying());
}

TEST_F(SoundTest, AnEndedChannelIsDeadThoughItsPlaceIsTakenAgain) {
    const auto old = play(Sound::Once, "old");
    _stage.advance(600);
    const auto later = play(Sound::Once, "later");
    old->stop();
    old->dispose();
    old->setVolume(0);
    EXPECT_TRUE(later->isPlaying());
    // Ends, frees and starts channels from within the report itself. "next" begins at about 500 of
    // the 600 ms, so it cannot have ended by the check.
    later->on<SoundChannel::Complete>([&] { later->stop(), later->dispose(), play(Sound::Once, "next"); });
    _stage.advance(600);
    EXPECT_EQ(_ended, Ended({"old", "later"}));
}

TEST_F(SoundTest, ManyPlayBesideEndlessOnesUntilThereAreTooMany) {
    int playing = 0;
    while (playing < 1000 && play(playing < 3 ? Sound::Endless : Sound::Once, "")) ++playing;
    // Time stands still here, so no channel becomes free while counting.
    EXPECT_GE(playing, 33);
    EXPECT_LT(playing, 1000);
}

// Through SDL's driver that writes a file in place of a device.
std::vector<float> recordMusicAndEffect(int effects = 1) {
    const TemporaryFolder folder;
    const std::string heard = folder.path + "/heard.raw";
    // getenv() may give null, from which no string can be made.
    const std::string driver = std::getenv("SDL_AUDIODRIVER") ? std::getenv("SDL_AUDIODRIVER") : "";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    int ends = 0;
    {
        // The stage lives in a block of its own, so the device is closed and the file written out
        // before it is read below.
        Settings settings;
        settings.display = Settings::Display::None;
        Stage stage(settings);
        const SoundPtr sound = Sound::read(tone());
        const auto music = sound->play(Sound::Endless, 0.25);
        for (int i = 0; i < effects; ++i) sound->play(Sound::Once, 0.5)->on<SoundChannel::Complete>([&] { ++ends; });
        // Turns until each effect has reported its end, but gives up after 5000 so that a lost
        // report fails the test instead of hanging it.
        for (int i = 0; i < 5000 && ends < effects; ++i) stage.turn(1);
        music->setVolume(1);
        for (int i = 0; i < 200; ++i) stage.turn(1);
    }
    setenv("SDL_AUDIODRIVER", driver.c_str(), 1);
    EXPECT_EQ(ends, effects);
    const Bytes raw = files::read(heard);
    std::vector<float> samples(raw.size() / sizeof(float));
    // Copied because the bytes need not be aligned for floats; an incomplete float at the end is
    // left out.
    std::memcpy(samples.data(), raw.data(), samples.size() * sizeof(float));
    return samples;
}

TEST(SoundDevice, MixesAndReportsTheEnd) {
    // When the device fetches a buffer between the two starts, the tones are out of phase and their sum tells nothing.
    std::vector<float> samples;
    for (int take = 0; take < 5; ++take) {
        samples = recordMusicAndEffect();
        ASSERT_GT(samples.size(), 50'000);
        // In phase the peak is 0.5 * 0.25 + 0.5 * 0.5 = 0.375. A take counts once it passes the
        // lower bound of the check below, 0.375 - 0.03.
        if (loudest(std::span(samples).first(20'000)) > 0.345) break;
    }
    EXPECT_NEAR(loudest(std::span(samples).first(20'000)), 0.375, 0.03); // both, each by its volume
    EXPECT_NEAR(loudest(std::span(samples).last(4'000)), 0.5, 0.03);     // the music alone, louder
}

TEST(SoundDevice, ManyAtOnceAreTurnedDownAndNotCutOff) {
    const std::vector<float> samples = recordMusicAndEffect(16);
    EXPECT_LE(loudest(samples), 1);
    // Sixteen effects and the music add up to 16 * 0.25 + 0.125 = 4.125 at most. Simply cut at 1,
    // such a wave would lie at the limit for about five sixths of the time.
    EXPECT_LT(std::ranges::count_if(samples, [](float it) { return std::abs(it) > 0.999; }),
              std::ssize(samples) / 5); // only the crests
}

} // namespace
} // namespace stage
