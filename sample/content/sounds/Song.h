// Music as text. A song is a row of sections; a section has its chords, one a bar, and lines of notes.
//
//     "g4 - c5 . | d5/e5 f5"   each word takes one step; "-" holds on, "." rests, "/" parts a step, "|" is for the eye
//     "x . X o"                strokes of a drum: plain, strong, soft
//     "0 - 23 -"               tones of the present chord, counted upwards from `low`; 0 is its bass, 9 the fifth to it
//
// A line that is shorter than its section begins again, or rests when it ends with "...".
#pragma once

#include "sample/content/sounds/instruments.h"

#include <string>
#include <vector>

namespace sample::sound {

// A few notes by themselves; `step` in seconds.
[[nodiscard]] Signal phrase(const Instrument& instrument, const std::string& notes, double step, double loud = 0.7);

struct Line {
    const Instrument* instrument;
    std::string notes;
    double down = 0; // how much softer than the tune, in decibels; what an instrument gives by itself is evened out
    double pan = 0;
    int low = 55; // where chord tones begin
    int up = 0;   // semitones: the same tune on a higher or lower instrument
};

struct Section {
    std::string chords; // "C Am F,G C/E": a comma parts a bar
    std::vector<Line> lines;
};

struct Song {
    double stepsPerMinute;
    int steps;         // in a bar
    int beat = 2;      // steps in a beat
    int key = 0;       // semitones above the notes as written
    double swing = 0;  // how much later every second step comes, in steps
    double room = 1.6; // seconds
    double wet = 0.3;
    std::vector<Section> sections;
};

[[nodiscard]] double seconds(const Song& song);
[[nodiscard]] Stereo play(const Song& song); // rings on after the last bar

} // namespace sample::sound
