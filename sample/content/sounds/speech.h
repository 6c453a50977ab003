// Voices are played, not spoken: an instrument follows the syllables of the line, so every figure is known by ear.
#pragma once

#include "sample/content/sounds/instruments.h"

#include <string_view>

namespace sample::sound {

struct Speaker {
    const Instrument* instrument;
    double pitch = 60; // of a calm syllable
    double pace = 0.1; // seconds for a syllable
};

// Kana sound as long as they are spoken. Full stops fall, questions rise, exclamations jump.
[[nodiscard]] Signal speak(const Speaker& speaker, std::string_view line);

} // namespace sample::sound
