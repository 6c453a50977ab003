/*
 * Decodes an MP3 held in memory into stereo floats at RATE. The decoder fetches its bytes through
 * two callbacks, which move _at within the file. Samples go from decode straight to the caller of
 * read, or through an SDL stream when the file has another rate.
 */
#include "stage/sound/Mp3.h"

#include "stage/data/DataError.h"

#include <SDL_audio.h>
#include <mpg123.h>

#include <algorithm>
#include <array>
#include <cstdio>

namespace stage {

Mp3::Mp3(std::shared_ptr<const Bytes> file, bool endless)
    : _file(std::move(file)), _decoder(mpg123_new(nullptr, nullptr)), _endless(endless) {
    // Captures nothing, so that it can serve as a C callback; the object arrives as self. At the
    // end of the file it answers 0, which mpg123 takes for the end.
    const auto read = [](void* self, void* to, std::size_t count) -> ssize_t {
        auto& mp3 = *static_cast<Mp3*>(self);
        count = std::min(count, mp3._file->size() - mp3._at);
        std::copy_n(mp3._file->data() + mp3._at, count, static_cast<std::uint8_t*>(to));
        mp3._at += count;
        return static_cast<ssize_t>(count);
    };
    const auto seek = [](void* self, off_t offset, int from) -> off_t {
        auto& mp3 = *static_cast<Mp3*>(self);
        const auto size = static_cast<off_t>(mp3._file->size());
        const off_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? static_cast<off_t>(mp3._at) : size;
        // A target outside the file is moved to its nearer end. This keeps _at from passing the
        // size, from which the reading callback subtracts it.
        mp3._at = static_cast<std::size_t>(std::clamp<off_t>(start + offset, 0, size));
        return static_cast<off_t>(mp3._at);
    };
    mpg123_param(_decoder, MPG123_ADD_FLAGS,
                 MPG123_QUIET | MPG123_SKIP_ID3V2 | MPG123_FORCE_FLOAT | MPG123_FORCE_STEREO, 0);
    mpg123_replace_reader_handle(_decoder, read, seek, nullptr);
    int channels = 0, encoding = 0;
    if (!_decoder || mpg123_open_handle(_decoder, this) != MPG123_OK ||
        mpg123_getformat(_decoder, &_rate, &channels, &encoding) != MPG123_OK) {
        // A constructor that throws gets no destructor call, so the decoder must be freed here.
        mpg123_delete(_decoder);
        throw DataError("this is no MP3 sound");
    }
    if (_rate != RATE) _converter = SDL_NewAudioStream(AUDIO_F32SYS, 2, static_cast<int>(_rate), AUDIO_F32SYS, 2, RATE);
}

Mp3::~Mp3() {
    SDL_FreeAudioStream(_converter);
    mpg123_delete(_decoder);
}

std::size_t Mp3::read(std::span<float> samples) {
    if (!_converter) return decode(samples);
    const int wanted = static_cast<int>(samples.size_bytes());
    while (SDL_AudioStreamAvailable(_converter) < wanted && !_ended) {
        std::array<float, 4096> piece;
        const std::size_t count = decode(piece);
        SDL_AudioStreamPut(_converter, piece.data(), static_cast<int>(count * sizeof(float)));
        // A piece that is not full means the end. The flag stops this loop and keeps later calls
        // from adding the padding again.
        _ended = count < piece.size();
        if (!_ended) continue;
        constexpr std::size_t AHEAD = 1024; // what the converter keeps back to look at, even when it is flushed
        piece.fill(0);
        SDL_AudioStreamPut(_converter, piece.data(), AHEAD * sizeof(float));
        SDL_AudioStreamFlush(_converter);
    }
    // SDL answers -1 on failure, which becomes no samples.
    return static_cast<std::size_t>(std::max(0, SDL_AudioStreamGet(_converter, samples.data(), wanted))) /
           sizeof(float);
}

std::size_t Mp3::decode(std::span<float> samples) {
    std::size_t count = 0;
    for (bool silent = false; count < samples.size();) {
        std::size_t bytes = 0;
        const std::span<float> room = samples.subspan(count);
        const int result =
            mpg123_read(_decoder, reinterpret_cast<unsigned char*>(room.data()), room.size_bytes(), &bytes);
        count += bytes / sizeof(float);
        if (result == MPG123_OK) continue;
        // Done, or damaged from here on, which counts as the end.
        if (!_endless || (silent && bytes == 0)) break;
        // After a rewind, a stop that brought no bytes ends the loop; otherwise a file that yields
        // nothing would be rewound for ever.
        silent = true;
        mpg123_seek(_decoder, 0, SEEK_SET);
    }
    return count;
}

double Mp3::seconds() {
    mpg123_scan(_decoder);
    // The length counts left and right as one, at the file's own rate and not at RATE: 480,000 at
    // 48,000 are 10 seconds. A negative length means failure and becomes 0.
    return static_cast<double>(std::max<off_t>(0, mpg123_length(_decoder))) / static_cast<double>(_rate);
}

} // namespace stage
