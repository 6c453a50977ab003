// The instruments of the sample world. Three ways of making a tone, struck, plucked and blown, and a table of what
// differs from instrument to instrument.
#pragma once

#include "sample/content/sounds/Signal.h"

#include <cmath>
#include <functional>

namespace sample::sound {

struct Tone {
    double pitch = 60;    // in semitones, 60 being the middle C
    double seconds = 0.5; // how long it is held; it may ring on
    double loud = 0.7;    // 0 to 1; louder is brighter too
    double from = 0;      // slides in from so many semitones away
    double to = 0;        // and leaves for so many
    std::uint32_t seed = 1;
    char vowel = 0; // a, i, u, e or o shape what is blown like a mouth does
};

struct Instrument {
    std::function<Signal(const Tone&)> play;
    bool slurred = false; // a note slides in from the one before
    bool wide = false;    // many players, who sit left and right
    double strum = 0;     // seconds from string to string of a chord

    Signal operator()(const Tone& tone) const { return play(tone); }
};

[[nodiscard]] inline double hertz(double pitch) {
    return 440 * std::pow(2, (pitch - 69) / 12);
}

// Bells and bars
extern const Instrument musicBox, glockenspiel, handBell, towerBell, crackedBell, marimba, glass;
// Strings, plucked
extern const Instrument harp, guitar, mandolin, bass;
// Strings, bowed
extern const Instrument fiddle, mutedViolin, cello, strings;
// Wind
extern const Instrument whistling, flute, ocarina, clarinet, bassClarinet, bassoon, accordion, organ;
extern const Instrument postHorn, horns, lowBrass, toyTrumpet;
extern const Instrument choir;

// Drums; a pitch of 60 is their natural one
extern const Instrument kick, frameDrum, bigDrum, snare, brush, shaker, tambourine, woodBlock, cymbal, clap;

// Noise that runs through a narrow band from one pitch to another, in hertz: wind, breath, swishes.
[[nodiscard]] Signal wind(double from, double to, double seconds, double width = 1, std::uint32_t seed = 1);
// One tone gliding from one pitch to another, in hertz: drops, zaps, growls.
[[nodiscard]] Signal sweep(double from, double to, double seconds, double edge = 0);

} // namespace sample::sound
