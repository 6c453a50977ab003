/*
 * Turns written music into sound. The text of a line is split into steps, each step is read
 * against the chord sounding there, and the resulting notes go to the instrument. Play levels and
 * pans the lines of a section, sets the sections end to end and adds the room to the whole; phrase
 * renders a single melody without chords. Times inside notes are counted in steps and become
 * seconds at rendering. Text that can't be read as a note or chord, or doesn't fill its section,
 * ends in an exception.
 */
#include "sample/content/sounds/Song.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

namespace sample::sound {

namespace {

// Empty pieces are dropped, so doubled separators do no harm here.
std::vector<std::string> words(const std::string& text, char between = ' ') {
    std::vector<std::string> found;
    std::istringstream in(text);
    for (std::string word; std::getline(in, word, between);)
        if (!word.empty()) found.push_back(word);
    return found;
}

// Reads "c", "f#" or "bb" and moves behind it.
int pitchClass(const std::string& word, std::size_t& at) {
    // Semitones above c, listed from a to g. "bb" gives 11 - 1 = 10; "cb" gives -1, which the 12
    // added below turns into 11.
    constexpr int CLASSES[] = {9, 11, 0, 2, 4, 5, 7};
    const int letter = word.at(at++) | 0x20;
    if (letter < 'a' || letter > 'g') throw std::runtime_error("no note: " + word);
    int pitch = CLASSES[letter - 'a'];
    for (; at < word.size() && (word[at] == '#' || word[at] == 'b'); ++at) pitch += word[at] == '#' ? 1 : -1;
    return (pitch + 12) % 12;
}

// Pitch classes from 0 to 11 without an octave, which pitches chooses from the line's lowest note.
struct Chord {
    int bass;
    std::vector<int> tones;
};

Chord chord(const std::string& name) {
    static const std::map<std::string, std::vector<int>> KINDS = {
        {"", {0, 4, 7}},         {"m", {0, 3, 7}},     {"7", {0, 4, 7, 10}},    {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}}, {"sus4", {0, 5, 7}},  {"sus2", {0, 2, 7}},     {"6", {0, 4, 7, 9}},
        {"m6", {0, 3, 7, 9}},    {"dim", {0, 3, 6}},   {"m7b5", {0, 3, 6, 10}}, {"add9", {0, 2, 4, 7}},
        {"5", {0, 7}},           {"9", {0, 2, 4, 10}}, {"aug", {0, 4, 8}},      {"7sus4", {0, 5, 7, 10}}};
    std::size_t at = 0;
    const int root = pitchClass(name, at);
    // Without a slash this is the end of the name. "am7/g" has root 9 and kind "m7", giving the
    // tones 9, 0, 4 and 7 over the bass 7.
    const std::size_t slash = std::min(name.find('/'), name.size());
    const auto kind = KINDS.find(name.substr(at, slash - at));
    if (kind == KINDS.end()) throw std::runtime_error("no chord: " + name);
    Chord result{root, kind->second};
    for (int& tone : result.tones) tone = (tone + root) % 12;
    if (slash < name.size()) result.bass = pitchClass(name, at = slash + 1);
    return result;
}

int upFrom(int low, int pitchClass) {
    // The lowest pitch of this class that isn't below `low`. From 50, class 0 gives 60; the second
    // remainder is needed because C++ leaves -50 % 12 at -2.
    return low + ((pitchClass - low) % 12 + 12) % 12;
}

bool isStroke(const std::string& word) {
    return word == "x" || word == "X" || word == "o";
}

// The tones of one word.
std::vector<double> pitches(const std::string& word, const Chord& chord, int low) {
    if (isStroke(word)) return {60};
    std::vector<double> found;
    if (word[0] < '0' || word[0] > '9') {
        for (const std::string& note : words(word, '+')) {
            std::size_t at = 0;
            const int tone = pitchClass(note, at);
            // Octave 4 starts at 60, so "c4" is 60 and "a4" is 69.
            found.push_back(tone + 12 * (std::stoi(note.substr(at)) + 1));
        }
        return found;
    }
    // Digits climb the chord's tones from `low` upwards, so 1 is the lowest tone there and not
    // necessarily the root. For c major from 50 the ladder is 52, 55, 60; 4 starts again an octave
    // up at 64, and 8 gives 79.
    std::vector<int> ladder;
    for (const int tone : chord.tones) ladder.push_back(upFrom(low, tone));
    std::sort(ladder.begin(), ladder.end());
    const int size = static_cast<int>(ladder.size());
    for (const char digit : word) {
        const int index = digit - '1';
        if (digit == '0') {
            found.push_back(upFrom(low, chord.bass));
        } else if (digit == '9') {
            // The fifth above the bass, sought from five semitones lower so that it can lie
            // beneath the bass note.
            found.push_back(upFrom(low - 5, chord.bass + 7));
        } else {
            found.push_back(ladder[static_cast<std::size_t>(index % size)] + 12 * (index / size));
        }
    }
    return found;
}

// Start and steps are counted in steps, and `from` is the distance back to the note it is slurred
// from. Drums are marked so that play doesn't move them into the song's key.
struct Note {
    double pitch, start, steps, loud;
    double from = 0;
    bool drum = false;
};

std::vector<Note> notesOf(const Line& line, const std::vector<Chord>& chords, int bar, int beat) {
    std::string text = line.notes;
    std::replace(text.begin(), text.end(), '|', ' ');
    std::vector<std::string> steps = words(text);
    if (!steps.empty() && steps.back() == "...") {
        steps.pop_back();
        // Closing dots fill the rest of the section with pauses. Without them a shorter pattern
        // repeats, and its length must divide the section's: 8 steps go twice into 16.
        steps.resize(std::max(steps.size(), chords.size()), ".");
    }
    if (steps.empty() || chords.size() % steps.size() != 0)
        throw std::runtime_error(std::to_string(steps.size()) + " steps do not fill their section: " + line.notes);
    std::vector<Note> notes;
    std::size_t sounding = 0; // how many of the last notes a "-" holds
    for (std::size_t step = 0; step < chords.size(); ++step) {
        const std::vector<std::string> parts = words(steps[step % steps.size()], '/');
        for (std::size_t p = 0; p < parts.size(); ++p) {
            const double share = 1.0 / static_cast<double>(parts.size()),
                         start = static_cast<double>(step) + share * static_cast<double>(p);
            if (parts[p] == ".") {
                sounding = 0;
            } else if (parts[p] == "-") {
                // Lengthens the tones of the last chord together. "c4 - -/." lasts 1 + 1 + 0.5 =
                // 2.5 steps; after a pause there is nothing to hold.
                for (std::size_t n = notes.size() - sounding; n < notes.size(); ++n) notes[n].steps += share;
            } else {
                const int place = static_cast<int>(step) % bar;
                const double accent = p > 0 ? 0.86 : place == 0 ? 1.08 : place % beat == 0 ? 1 : 0.91;
                const double stroke = parts[p] == "X" ? 1.3 : parts[p] == "o" ? 0.5 : 1;
                const double phrase = 0.92 + 0.14 * std::sin(PI * std::fmod(start / bar, 4) / 4); // swells and sinks
                // Taken before the new tones are added, or a chord would slur from itself. Zero
                // means that nothing is sounding to slur from.
                const double last = notes.empty() || sounding == 0 ? 0 : notes.back().pitch;
                const std::vector<double> tones = pitches(parts[p], chords[step], line.low);
                for (const double pitch : tones)
                    notes.push_back({pitch, start, share, 0.7 * accent * stroke * phrase,
                                     line.instrument->slurred && last > 0 ? std::clamp(last - pitch, -1.5, 1.5) : 0,
                                     isStroke(parts[p])});
                sounding = tones.size();
            }
        }
    }
    return notes;
}

} // namespace

Signal phrase(const Instrument& instrument, const std::string& notes, double step, double loud) {
    // Steps are counted by spaces, so the notes need exactly one between words. The chords are
    // empty, which leaves named notes and strokes to write with, since the digits 1 to 8 need a
    // chord's tones.
    const auto steps = static_cast<std::size_t>(std::count(notes.begin(), notes.end(), ' ') + 1);
    Signal out;
    for (const Note& note : notesOf({&instrument, notes}, std::vector<Chord>(steps), static_cast<int>(steps), 2))
        add(out, instrument({.pitch = note.pitch, .seconds = note.steps * step, .loud = note.loud * loud / 0.7}),
            note.start * step);
    return out;
}

double seconds(const Song& song) {
    std::size_t bars = 0;
    for (const Section& section : song.sections) bars += words(section.chords).size();
    // Each word of the chords is one bar: 8 bars of 16 steps at 480 steps a minute last 16
    // seconds. The echo after the end isn't counted.
    return static_cast<double>(bars) * song.steps * 60 / song.stepsPerMinute;
}

Stereo play(const Song& song) {
    const double step = 60 / song.stepsPerMinute;
    Stereo dry(seconds(song));
    double begin = 0;
    // Seeds are handed out in order, so a note added anywhere changes the small variations of
    // those after it.
    std::uint32_t seed = 1;
    for (const Section& section : song.sections) {
        std::vector<Chord> chords; // one for each step
        for (const std::string& bar : words(section.chords)) {
            const std::vector<std::string> parts = words(bar, ',');
            // The chords of a bar share its steps: with "c,g" and 16 steps, 0 to 7 get c and 8 to
            // 15 get g.
            for (int s = 0; s < song.steps; ++s)
                chords.push_back(
                    chord(parts[static_cast<std::size_t>(s) * parts.size() / static_cast<std::size_t>(song.steps)]));
        }
        for (const Line& line : section.lines) {
            Dice hand(++seed);
            Signal played, again; // a wide line is played twice, each time a little differently
            double before = -1, strum = 0;
            for (const Note& note : notesOf(line, chords, song.steps, song.beat)) {
                // The second step of each pair comes late when the song swings. The tone is
                // shortened by the same amount, so it doesn't run into what follows.
                const bool offBeat = std::fmod(note.start, 2) >= 0.5;
                const double late = offBeat ? song.swing * step : 0;
                // Tones of one chord carry the same start, copied and not recalculated, so
                // comparing them exactly works. Each later tone waits a little longer.
                strum = note.start == before ? strum + line.instrument->strum : 0;
                before = note.start;
                const double at = note.start * step + late + strum + hand.to(0.008);
                Tone tone{.pitch = note.pitch + line.up + (note.drum ? 0 : song.key),
                          .seconds = note.steps * step * 0.96 - late,
                          .loud = note.loud * hand.between(0.92, 1.04),
                          .from = note.from,
                          .seed = ++seed};
                add(played, (*line.instrument)(tone), at);
                tone.seed += 5000;
                if (line.instrument->wide) add(again, (*line.instrument)(tone), at);
            }
            // Every line is brought to the same loudness, less its own `down`, whatever its
            // instrument gives. One measured at -26 with `down` 3 is raised by 3 decibels, a
            // factor of 1.41.
            const double level = std::pow(10, (-20 - line.down - loudnessOf(played)) / 20);
            if (line.instrument->wide) {
                // Two differing takes at 0.7 carry about the power of one at full level. The
                // line's own pan isn't used here.
                dry.add(played, begin, level * 0.7, -0.8);
                dry.add(again, begin, level * 0.7, 0.8);
            } else {
                dry.add(played, begin, level, line.pan);
            }
        }
        begin += static_cast<double>(chords.size()) * step;
    }
    // The echo is complete before it is added, so it doesn't feed on itself. It starts 18
    // milliseconds late and lengthens the music by its tail.
    dry.add(reverb(dry, song.room), 0.018, song.wet);
    // Each side gets a fresh filter, as a filter remembers the samples before.
    for (Signal* side : {&dry.left, &dry.right}) Filter::shelf(2500, 5).run(*side);
    return dry;
}

} // namespace sample::sound
