#include "stage/sound/Mp3.h"

#include "stage/data/DataError.h"

#include <SDL_audio.h>
#include <mpg123.h>

#include <algorithm>
#include <array>
#include <cstdio>

namespace stage {

Mp3::Mp3(std::shared_ptr<const Bytes> file, bool endless)
    : file_(std::move(file)), decoder_(mpg123_new(nullptr, nullptr)), endless_(endless) {
    const auto read = [](void* self, void* to, std::size_t count) -> ssize_t {
        auto& mp3 = *static_cast<Mp3*>(self);
        count = std::min(count, mp3.file_->size() - mp3.at_);
        std::copy_n(mp3.file_->data() + mp3.at_, count, static_cast<std::uint8_t*>(to));
        mp3.at_ += count;
        return static_cast<ssize_t>(count);
    };
    const auto seek = [](void* self, off_t offset, int from) -> off_t {
        auto& mp3 = *static_cast<Mp3*>(self);
        const auto size = static_cast<off_t>(mp3.file_->size());
        const off_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? static_cast<off_t>(mp3.at_) : size;
        mp3.at_ = static_cast<std::size_t>(std::clamp<off_t>(start + offset, 0, size));
        return static_cast<off_t>(mp3.at_);
    };
    mpg123_param(decoder_, MPG123_ADD_FLAGS,
                 MPG123_QUIET | MPG123_SKIP_ID3V2 | MPG123_FORCE_FLOAT | MPG123_FORCE_STEREO, 0);
    mpg123_replace_reader_handle(decoder_, read, seek, nullptr);
    int channels = 0, encoding = 0;
    if (!decoder_ || mpg123_open_handle(decoder_, this) != MPG123_OK ||
        mpg123_getformat(decoder_, &rate_, &channels, &encoding) != MPG123_OK) {
        mpg123_delete(decoder_);
        throw DataError("this is no MP3 sound");
    }
    if (rate_ != RATE) converter_ = SDL_NewAudioStream(AUDIO_F32SYS, 2, static_cast<int>(rate_), AUDIO_F32SYS, 2, RATE);
}

Mp3::~Mp3() {
    SDL_FreeAudioStream(converter_);
    mpg123_delete(decoder_);
}

std::size_t Mp3::read(std::span<float> samples) {
    if (!converter_) return decode(samples);
    const int wanted = static_cast<int>(samples.size_bytes());
    while (SDL_AudioStreamAvailable(converter_) < wanted && !ended_) {
        std::array<float, 4096> piece;
        const std::size_t count = decode(piece);
        SDL_AudioStreamPut(converter_, piece.data(), static_cast<int>(count * sizeof(float)));
        ended_ = count < piece.size();
        if (!ended_) continue;
        constexpr std::size_t AHEAD = 1024; // what the converter keeps back to look at, even when it is flushed
        piece.fill(0);
        SDL_AudioStreamPut(converter_, piece.data(), AHEAD * sizeof(float));
        SDL_AudioStreamFlush(converter_);
    }
    return static_cast<std::size_t>(std::max(0, SDL_AudioStreamGet(converter_, samples.data(), wanted))) /
           sizeof(float);
}

std::size_t Mp3::decode(std::span<float> samples) {
    std::size_t count = 0;
    for (bool silent = false; count < samples.size();) {
        std::size_t bytes = 0;
        const std::span<float> room = samples.subspan(count);
        const int result =
            mpg123_read(decoder_, reinterpret_cast<unsigned char*>(room.data()), room.size_bytes(), &bytes);
        count += bytes / sizeof(float);
        if (result == MPG123_OK) continue;
        // Done, or damaged from here on, which counts as the end.
        if (!endless_ || (silent && bytes == 0)) break;
        silent = true;
        mpg123_seek(decoder_, 0, SEEK_SET);
    }
    return count;
}

double Mp3::seconds() {
    mpg123_scan(decoder_);
    return static_cast<double>(std::max<off_t>(0, mpg123_length(decoder_))) / static_cast<double>(rate_);
}

} // namespace stage
