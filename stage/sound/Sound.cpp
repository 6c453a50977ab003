#include "stage/sound/Sound.h"

#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/base/numbers.h"
#include "stage/loop/Timer.h"
#include "stage/sound/Mp3.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace stage {

// The library's mixer streams a single piece of music and wants all else decoded whole. So each of its channels plays
// silence without end, and an effect on it puts in what has just been decoded.
class Mixer final {
public:
    static constexpr int PLACES = 64;

    Mixer()
        : audible(!Stage::instance().settings().byHand &&
                  Mix_OpenAudioDevice(Mp3::RATE, AUDIO_F32SYS, 2, 1024, nullptr, 0) == 0) {
        if (!audible) return;
        Mix_AllocateChannels(PLACES);
        Mix_SetPostMix(limit, this);
        _silence = Mix_QuickLoad_RAW(_nothing.data(), _nothing.size());
    }
    ~Mixer() {
        if (!audible) return;
        Mix_SetPostMix(nullptr, nullptr);
        Mix_CloseAudio();
        Mix_FreeChunk(_silence);
    }

    void start(int place, SoundChannel& channel) {
        Mix_RegisterEffect(place, SoundChannel::mix, nullptr, &channel);
        Mix_PlayChannel(place, _silence, -1);
    }

    static inline std::unique_ptr<Mixer> only; // from the first sound to the end of the stage
    const bool audible;
    std::array<std::shared_ptr<SoundChannel>, PLACES> playing;

private:
    // One sound that starts several times in a frame adds up to more than the device can take, which would crackle. So
    // the whole is turned down at once as far as needed, and comes back within a few tenths of a second.
    static void limit(void* it, Uint8* bytes, int size) {
        constexpr float RECOVERY = 1.F / (0.15F * 2 * Mp3::RATE); // of what is missing, with each sample
        float& gain = static_cast<Mixer*>(it)->_gain;
        for (float& sample :
             std::span(reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float))) {
            gain = std::min(gain + (1 - gain) * RECOVERY, 1 / std::max(std::abs(sample), 1.F));
            sample *= gain;
        }
    }

    float _gain = 1; // on the mixer's thread
    std::array<std::uint8_t, 1 << 14> _nothing{};
    Mix_Chunk* _silence = nullptr;
};

SoundPtr Sound::read(Bytes file) {
    const std::shared_ptr<Sound> sound(new Sound);
    sound->_file = std::make_shared<const Bytes>(std::move(file));
    sound->_seconds = Mp3(sound->_file).seconds();
    return sound;
}

std::shared_ptr<SoundChannel> Sound::play(Times times, double volume) const {
    if (!Mixer::only) Mixer::only = std::make_unique<Mixer>();
    Mixer& mixer = *Mixer::only;
    auto* const place = std::ranges::find(mixer.playing, nullptr);
    if (place == mixer.playing.end()) return nullptr;

    std::shared_ptr<SoundChannel> channel = make<SoundChannel>();
    *place = channel;
    channel->_place = static_cast<int>(place - mixer.playing.begin());
    channel->setVolume(volume);
    if (mixer.audible) {
        channel->_decoder = std::make_unique<Mp3>(_file, times == Endless);
        mixer.start(channel->_place, *channel);
    } else if (times == Once) {
        channel->_timer = Timer::after(_seconds * 1000, channel->completion());
    }
    return channel;
}

void Sound::endAll() {
    if (!Mixer::only) return;
    for (const auto& channel : std::array(Mixer::only->playing)) {
        if (channel) channel->stop();
    }
    Mixer::only.reset();
}

SoundChannel::SoundChannel() = default;
SoundChannel::~SoundChannel() = default;

void SoundChannel::mix(int, void* samples, int size, void* it) {
    auto& channel = *static_cast<SoundChannel*>(it);
    const std::span room(static_cast<float*>(samples), static_cast<std::size_t>(size) / sizeof(float));
    if (channel._ended || channel._decoder->read(room) == room.size()) return;
    channel._ended = true;
    Stage::instance().later(channel.completion());
}

std::function<void()> SoundChannel::completion() {
    return [weak = weak_from_this()] {
        const std::shared_ptr<SoundChannel> channel = weak.lock();
        if (!channel || !channel->isPlaying()) return;
        channel->stop();
        channel->dispatch(Complete{});
    };
}

void SoundChannel::stop() {
    if (!isPlaying()) return;
    const int place = std::exchange(_place, -1);
    const std::shared_ptr<SoundChannel> kept = std::move(Mixer::only->playing[static_cast<std::size_t>(place)]);
    if (Mixer::only->audible) Mix_HaltChannel(place); // from here on the mixer's thread knows nothing of it
    _decoder.reset();
    if (_timer) _timer->stop();
}

void SoundChannel::dispose() {
    stop();
    Dispatcher::dispose();
}

void SoundChannel::setVolume(double value) {
    _volume = std::clamp(orZero(value), 0.0, 1.0);
    if (isPlaying() && Mixer::only->audible)
        Mix_Volume(_place, static_cast<int>(std::lround(_volume * MIX_MAX_VOLUME)));
}

} // namespace stage
