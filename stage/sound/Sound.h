// Sounds, and the channels on which they play.
//
//     auto channel = sound->play(Sound::Once, 0.5);
//     if (channel) channel->on<SoundChannel::Complete>([] { … });
#pragma once

#include "stage/base/Bytes.h"
#include "stage/base/Counted.h"
#include "stage/base/events.h"

#include <memory>

namespace stage {

class Mp3;
class SoundChannel;
class Timer;

class Sound final : public Counted<Sound> {
public:
    // MP3 data, whatever its file is called. Throws DataError when it is none. Works on any thread.
    [[nodiscard]] static std::shared_ptr<const Sound> read(Bytes file);

    enum Times { Once, Endless };
    // From the beginning, beside all that sounds already. None when all channels are busy.
    std::shared_ptr<SoundChannel> play(Times times, double volume = 1) const; // NOLINT(modernize-use-nodiscard)
    [[nodiscard]] double seconds() const { return _seconds; }

    static void endAll(); // with the stage

private:
    Sound() = default;

    std::shared_ptr<const Bytes> _file;
    double _seconds = 0;
};
using SoundPtr = std::shared_ptr<const Sound>;

// One sound playing, once or endlessly. It goes on without being held. Where there is no device to hear it on, or the
// clocks are moved by hand, it is silent and takes its time all the same.
class SoundChannel final : public Dispatcher, public std::enable_shared_from_this<SoundChannel> {
public:
    struct Complete : Event {}; // at the natural end

    ~SoundChannel() override;
    void stop(); // nothing is reported
    void dispose() override;
    [[nodiscard]] bool isPlaying() const { return _place >= 0; }

    [[nodiscard]] double volume() const { return _volume; }
    void setVolume(double value); // 0 to 1

private:
    friend class Sound;
    friend class Mixer;
    template <class T, class... Args> friend std::shared_ptr<T> make(Args&&...);
    SoundChannel();
    static void mix(int place, void* samples, int size, void* it); // on the mixer's thread
    [[nodiscard]] std::function<void()> completion();

    int _place = -1; // among those that play; none once it has ended
    double _volume = 0;
    std::unique_ptr<Mp3> _decoder;
    bool _ended = false;           // on the mixer's thread
    std::shared_ptr<Timer> _timer; // in place of a mixer
};

} // namespace stage
