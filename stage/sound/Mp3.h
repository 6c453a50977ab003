// Decodes an MP3 file while it plays, so that long music takes no memory but its own bytes.
#pragma once

#include "stage/base/Bytes.h"

#include <memory>
#include <span>

struct _SDL_AudioStream; // NOLINT(bugprone-reserved-identifier): SDL calls it so
struct mpg123_handle_struct;

namespace stage {

class Mp3 final {
public:
    static constexpr int RATE = 44100; // whatever the file has

    // Throws DataError when there is nothing to hear in it.
    explicit Mp3(std::shared_ptr<const Bytes> file, bool endless = false);
    ~Mp3();
    Mp3(const Mp3&) = delete;
    Mp3& operator=(const Mp3&) = delete;

    // Left and right in turns. Answers how many numbers it wrote: fewer than there is room for at the end only. Silence
    // that the encoder added is cut, so that loops close.
    std::size_t read(std::span<float> samples);
    [[nodiscard]] double seconds(); // looks through the whole file

private:
    std::size_t decode(std::span<float> samples);

    std::shared_ptr<const Bytes> _file;
    std::size_t _at = 0;
    mpg123_handle_struct* _decoder;
    _SDL_AudioStream* _converter = nullptr; // for files of another rate
    long _rate = 0;
    bool _endless, _ended = false;
};

} // namespace stage
