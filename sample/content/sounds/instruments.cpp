/*
 * Computes instruments from dying sines, plucked loops, repeated waves and filtered noise. For
 * each of these families a struct holds the character and a factory copies it into a function that
 * turns one Tone into one mono Signal; the constants further down are what the factories return.
 * Such a function keeps nothing of its own between calls, and its chance comes from dice seeded by
 * the tone, so the same tone gives the same samples. wind() and sweep() stand beside the
 * instruments and take hertz and seconds instead of a tone.
 */
#include "sample/content/sounds/instruments.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace sample::sound {

namespace {

// Rounds down, and takes a negative time as 0. The instruments add one sample to it, so that their
// signals are never empty.
std::size_t samples(double seconds) {
    return static_cast<std::size_t>(std::max(0.0, seconds) * RATE);
}

// --- Struck: partials that die away each at its own pace -------------------------------------------------------------

struct Partial {
    // In struck() `ratio` multiplies the frequency of the tone, and a partial has fallen to a
    // thousandth after its time. drum() uses the same struct, but there it has fallen to about
    // 1/150 and the time doesn't change with the pitch.
    double ratio, level, seconds; // the time to die away at the middle C; higher tones are shorter
};

struct Struck {
    std::vector<Partial> partials;
    double knock = 0;   // of the mallet
    double warble = 0;  // the slow beating of a bell that is not quite round
    double longest = 6; // seconds
};

// Adds dying sines into one buffer, then the mallet, then a fade. How long the note is held plays
// no part: what is struck rings until it is done.
Instrument struck(const Struck& kind) {
    return {[kind](const Tone& tone) {
        Dice dice(tone.seed);
        // An octave above the middle C makes `pace` 0.68, so a partial of 2 seconds dies in about
        // 1.4; lower tones last longer.
        const double base = hertz(tone.pitch), pace = std::pow(262 / base, 0.55);
        double ring = 0;
        for (const Partial& partial : kind.partials) ring = std::max(ring, partial.seconds * pace);
        // The longest partial decides the length, with a tenth more, up to `longest`. The tower
        // bell at the middle C would take 9.9 seconds and gets 7.
        Signal out(samples(std::min(ring * 1.1, kind.longest)) + 1);
        // Makes a dying sine without calling sin() for each sample: the next value is `feed` times
        // the present one less `back` times the one before. `shrink` is chosen so that after
        // `seconds` the sine has fallen to a thousandth, 60 decibels down. The state stays in
        // doubles, as its rounding errors are carried on from sample to sample.
        const auto ringOut = [&out](double frequency, double level, double seconds) {
            if (frequency > 14000) return;
            const double w = 2 * PI * frequency / RATE, shrink = std::pow(0.001, 1 / (seconds * RATE));
            const double feed = 2 * shrink * std::cos(w), back = shrink * shrink;
            double now = level * std::sin(w), before = 0;
            for (float& s : out) {
                s += static_cast<float>(now);
                const double next = feed * now - back * before;
                before = now;
                now = next;
            }
        };
        for (const Partial& partial : kind.partials) {
            // Soft strokes lose more of the high partials. At `loud` 0.5 a ratio of 4 gets 0.625
            // to the power of 1.6, about 0.47, while the base tone keeps 1. Without the max(),
            // partials below the base tone would grow as the stroke gets softer.
            const double bright = std::pow(0.25 + 0.75 * tone.loud, std::log2(std::max(1.0, partial.ratio)) * 0.8);
            const double level = partial.level * bright * tone.loud, frequency = base * partial.ratio;
            ringOut(frequency, level * (kind.warble > 0 ? 0.65 : 1), partial.seconds * pace);
            // A second sine lies slightly higher and the two beat; their shares, 0.65 and 0.35,
            // add up to one. The distance is in hertz, not a ratio, so high and low notes beat
            // equally fast: 0.8 gives 0.48 to 1.12 beats a second.
            if (kind.warble > 0)
                ringOut(frequency + kind.warble * dice.between(0.6, 1.4), level * 0.35, partial.seconds * pace);
        }
        if (kind.knock > 0) {
            // A tap of noise around three times the frequency of the tone. It shrinks by e every 5
            // milliseconds, so after 30 it is down to about 1/400 and can stop unheard.
            Filter wood = Filter::bandPass(std::min(base * 3.1, 5200.0), 0.8);
            const std::size_t length = std::min(out.size(), samples(0.03));
            for (std::size_t i = 0; i < length; ++i)
                out[i] += static_cast<float>(wood(dice.between(-1, 1)) * kind.knock * tone.loud *
                                             std::exp(-static_cast<double>(i) / RATE / 0.005));
        }
        // `longest` may have cut the signal while partials still sound; without this way down to 0
        // the end would click.
        const std::size_t fade = std::min(out.size(), samples(0.08));
        for (std::size_t i = 0; i < fade; ++i)
            out[out.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
        return out;
    }};
}

// --- Plucked: a string as a loop that loses a little treble each time round ------------------------------------------

struct Plucked {
    double ring;           // seconds at the middle C
    double dull;           // 0 steel to 1 gut
    // Has to lie between 0 and 1 without reaching either, since the parts on both sides are
    // divided by their length.
    double place = 0.2;    // where along the string
    double release = 0.15; // the hand damps it after the note; 0: it rings on
    int strings = 1;       // a second one is tuned a hair higher
};

Instrument plucked(Plucked kind) {
    return {[kind](const Tone& tone) {
                // A damped string lasts for the note and the release: 0.7 seconds on the guitar
                // for a note of 0.5. An undamped one rings for at least `ring`, however short the
                // note.
                const double sounding =
                    kind.release > 0 ? tone.seconds + kind.release : std::max(tone.seconds, kind.ring);
                Signal out(samples(std::min(sounding, 4.0)) + 1);
                for (int string = 0; string < kind.strings; ++string) {
                    Dice dice(tone.seed + static_cast<std::uint32_t>(string) * 77);
                    const double base = hertz(tone.pitch + string * 0.07), loss = 0.05 + 0.4 * kind.dull;
                    // One round has to take one period. Averaging with the sample before delays
                    // low tones by `loss` samples, so that much is taken off.
                    const double period = RATE / base - loss;
                    // The loop holds whole samples and the all-pass filter adds the rest. Taking
                    // off 0.2 first keeps the rest between 0.2 and 1.2, and `bend` well away from
                    // 1, where the filter would hardly settle. A period of 100.5 gives length 100,
                    // rest 0.5 and bend 0.33; 100.1 gives 99, 1.1 and -0.05.
                    const auto length = static_cast<std::size_t>(period - 0.2);
                    const double rest = period - static_cast<double>(length), bend = (1 - rest) / (1 + rest);
                    // What is kept after one round. The string goes round `base` times a second,
                    // so its time to die away, shorter for higher tones, becomes a number of
                    // rounds.
                    const double keep = std::pow(0.001, 1 / (kind.ring * std::pow(262 / base, 0.4) * base));

                    Signal loop(length);
                    Filter finger = Filter::lowPass(std::min(14000.0, base * (3 + 14 * tone.loud * (1.2 - kind.dull))));
                    for (int round = 0; round < 2; ++round) { // the second time the filter has settled
                        for (std::size_t i = 0; i < length; ++i) {
                            const double along = static_cast<double>(i) / static_cast<double>(length);
                            // One level up to `place` and the opposite beyond it. Over the whole
                            // string they cancel out, at 0.2 as 5 times 0.2 against 1.25 times
                            // 0.8, so the pluck puts no constant offset into the loop.
                            const double shape = along < kind.place ? 1 / kind.place : -1 / (1 - kind.place);
                            loop[i] = static_cast<float>(finger(shape * 0.35 + dice.between(-0.25, 0.25)));
                        }
                    }
                    double before = 0, in = 0, passed = 0;
                    std::size_t at = 0;
                    // A sample is heard as it stands in the loop, and a filtered one is written in
                    // its place, to be read one round later. The average weakens treble more than
                    // bass, so the tone grows darker as it rings.
                    for (float& s : out) {
                        const double now = loop[at];
                        const double soft = keep * ((1 - loss) * now + loss * before);
                        before = now;
                        passed = bend * (soft - passed) + in; // an all-pass filter tunes between whole samples
                        in = soft;
                        loop[at] = static_cast<float>(passed);
                        s += static_cast<float>(now * tone.loud / kind.strings);
                        if (++at == length) at = 0;
                    }
                }
                // This is also how the hand damps the string: for a release of 0.1 or more the
                // fade begins about where the note ends. It falls with the square.
                const std::size_t fade = std::min(out.size(), samples(std::max(0.1, kind.release)));
                for (std::size_t i = 0; i < fade; ++i) {
                    const double left = static_cast<double>(i) / static_cast<double>(fade);
                    out[out.size() - 1 - i] *= static_cast<float>(left * left);
                }
                for (std::size_t i = 0; i < std::min<std::size_t>(out.size(), 40); ++i)
                    out[i] *= static_cast<float>(i) / 40;
                return out;
            },
            false, false, 0.013};
}

// --- Blown and bowed: a steady wave, colored by the body of the instrument ------------------------------------------

struct Hump {
    // A bell curve at a fixed frequency. It doesn't move with the note, so a melody changes color
    // as its overtones pass over it.
    double hertz, width, level; // overtones near it are stronger
};

struct Blown {
    // An exponent: overtone k gets k to the power of minus this, so at 1 the third has a third, at
    // 2 a ninth. `soft` is added to it.
    double slope;                                  // how fast the overtones fall, played loud
    double soft = 1;                               // how much faster when played softly
    double even = 1;                               // even overtones; a clarinet has next to none
    std::vector<Hump> body = {};                   //
    double attack = 0.05, release = 0.08;          // seconds
    double vibrato = 0.1, rate = 5.3, calm = 0.25; // semitones, a second, seconds before it begins
    double breath = 0;                             // noise of air or bow
    bool tongued = false;                          // notes stand apart
    int players = 1;                               //
    double spread = 0.08;                          // semitones between them
};

// One period of the wave. The extra sample in Wave repeats the first, so that reading between two
// neighbors needs no special case at the end.
constexpr std::size_t TABLE = 2048;
using Wave = std::array<float, TABLE + 1>;

std::vector<Hump> mouth(char vowel) {
    switch (vowel) {
    case 'a':
        return {{800, 180, 1.6}, {1250, 220, 1.2}, {2700, 400, 0.3}};
    case 'i':
        return {{310, 120, 1.6}, {2300, 350, 1.0}, {3100, 400, 0.5}};
    case 'u':
        return {{340, 120, 1.6}, {1150, 250, 0.5}, {2400, 300, 0.2}};
    case 'e':
        return {{480, 150, 1.6}, {1850, 300, 1.1}, {2600, 400, 0.4}};
    case 'o':
        return {{480, 150, 1.7}, {850, 180, 1.2}, {2500, 300, 0.2}};
    default:
        return {};
    }
}

// `elsewhere` is the floor and the humps stand on top of it. The clarinet's body gives 0.3 + 0.7 =
// 1 at 1400 hertz and about 0.72 at 700, one width away. Without humps the answer is 1, not
// `elsewhere`.
double through(const std::vector<Hump>& humps, double frequency, double elsewhere) {
    if (humps.empty()) return 1;
    double level = elsewhere;
    for (const Hump& hump : humps) {
        const double away = (frequency - hump.hertz) / hump.width;
        level += hump.level * std::exp(-away * away / 2);
    }
    return level;
}

Wave wave(const Blown& kind, double frequency, double slope, char vowel) {
    static const std::array<float, TABLE> SINE = [] {
        std::array<float, TABLE> sine;
        for (std::size_t i = 0; i < TABLE; ++i)
            sine[i] = static_cast<float>(std::sin(2 * PI * static_cast<double>(i) / TABLE));
        return sine;
    }();
    Wave table{};
    const std::vector<Hump> vowels = mouth(vowel);
    double power = 0;
    // At 440 hertz there are 25 overtones; at 110 there would be 100, and 90 are made. A very high
    // tone keeps its first.
    const int highest = std::clamp(static_cast<int>(11000 / frequency), 1, 90);
    for (int k = 1; k <= highest; ++k) {
        const double at = frequency * k;
        const double level = std::pow(k, -slope) * (k % 2 == 0 ? kind.even : 1) * through(kind.body, at, 0.3) *
                             through(vowels, at, 0.12);
        power += level * level;
        const auto step = static_cast<std::size_t>(k);
        // The shift depends on k alone, so the quiet and the loud wave of a note have their
        // overtones in step and can be blended without canceling.
        const std::size_t turn = step * step * 37; // overtones that all start together would click
        for (std::size_t i = 0; i < TABLE; ++i) table[i] += static_cast<float>(level) * SINE[(i * step + turn) % TABLE];
    }
    // Gives the wave the same strength whatever its overtones, so that loudness is decided in
    // blown() and color doesn't change it.
    const auto even = static_cast<float>(0.5 / std::sqrt(power));
    for (float& s : table) s *= even;
    table[TABLE] = table[0];
    return table;
}

// Reads through two waves of the same note, a soft and a loud one, and blends them as the strength
// changes. They are made once, for the written pitch; slides and vibrato just read them faster or
// slower.
Instrument blown(const Blown& kind) {
    return {[kind](const Tone& tone) {
                Signal out(samples(tone.seconds + kind.release) + 1);
                const Wave quiet = wave(kind, hertz(tone.pitch), kind.slope + kind.soft, tone.vowel);
                const Wave loud = wave(kind, hertz(tone.pitch), kind.slope, tone.vowel);
                Filter air = Filter::bandPass(std::min(9000.0, hertz(tone.pitch) * 2.5), 0.6);
                Dice dice(tone.seed);
                const double attack = std::min(kind.attack, tone.seconds * 0.5);
                for (int player = 0; player < kind.players; ++player) {
                    // Spreads the players evenly: three with 0.05 play at -0.05, 0 and 0.05
                    // semitones. One alone is a case of its own, as it would divide by 0.
                    const double off = kind.players == 1 ? 0 : (2.0 * player / (kind.players - 1) - 1) * kind.spread;
                    // Speeds and starting points of their own keep the players' vibrato apart.
                    // Unrelated waves add up by their power, so four players get half the strength
                    // each.
                    const double rate = kind.rate * dice.between(0.93, 1.07), start = dice.to(2 * PI),
                                 share = 1 / std::sqrt(kind.players);
                    double phase = dice.to(kind.players == 1 ? 0 : TABLE), step = 0, level = 0, target = 0, color = 0;
                    for (std::size_t i = 0; i < out.size(); ++i) {
                        // Pitch and strength change slowly, so they are worked out once in 32
                        // samples. `left` turns negative after the end of the note, which starts
                        // the release.
                        if (i % 32 == 0) {
                            const double t = static_cast<double>(i) / RATE, left = tone.seconds - t;
                            const double swing = std::clamp((t - kind.calm) / 0.3, 0.0, 1.0) * kind.vibrato;
                            const double arrive = tone.from * std::exp(-t / 0.02);
                            // A slide out of the note over its last quarter of a second, or over
                            // all of a shorter one. It starts gently: after half the time a
                            // quarter of the way is done.
                            const double leave =
                                tone.to * std::pow(std::clamp(1 - left / std::min(0.25, tone.seconds), 0.0, 1.0), 2);
                            const double drift =
                                0.03 * std::sin(2 * PI * 1.3 * t + start * 3); // nobody holds a tone quite still
                            const double pitch =
                                tone.pitch + off + arrive + leave + drift + swing * std::sin(2 * PI * rate * t + start);
                            step = hertz(pitch) * TABLE / RATE;
                            double shape = std::min(1.0, t / attack);
                            shape *=
                                (2 - shape) * (0.88 + 0.12 * std::sin(PI * std::clamp(t / tone.seconds, 0.0, 1.0)));
                            if (left < 0) shape *= std::pow(std::max(0.0, 1 + left / kind.release), 1.6);
                            target = shape * tone.loud;
                            // From a strength of about 0.91 the loud wave is heard alone. Below
                            // that the soft one is mixed in, so the attack and the release sound
                            // darker.
                            color = std::clamp(target * 1.1, 0.0, 1.0);
                        }
                        // Moves a fiftieth of the way at each sample. The target jumps every 32
                        // samples, and without this the steps could be heard as a buzz.
                        level += (target - level) * 0.02;
                        const auto at = static_cast<std::size_t>(phase);
                        const double part = phase - static_cast<double>(at);
                        const double soft = quiet[at] + part * (quiet[at + 1] - quiet[at]);
                        const double full = loud[at] + part * (loud[at + 1] - loud[at]);
                        double s = soft + color * (full - soft);
                        // One stream of noise for the whole group, as the filter has a single
                        // state. It starts four times as strong and settles within about a tenth
                        // of a second, like the puff before a tone.
                        if (kind.breath > 0 && player == 0) {
                            const double chiff = 1 + 3 * std::exp(-static_cast<double>(i) / RATE / 0.03);
                            s += air(dice.between(-1, 1)) * kind.breath * chiff;
                        }
                        out[i] += static_cast<float>(s * level * share);
                        phase += step;
                        if (phase >= TABLE) phase -= TABLE;
                    }
                }
                return out;
            },
            !kind.tongued, kind.players > 3};
}

// --- Drums: a skin, and noise ----------------------------------------------------------------------------------------

struct Drum {
    double skin = 0, drop = 0, ring = 0.1;        // hertz at last, how much higher at first, seconds
    double noise = 0, low = 200, high = 8000;     // its band
    double noiseAttack = 0.001, noiseRing = 0.05; // seconds
    std::vector<Partial> metal = {};              // ratios to 1000 hertz
};

// Adds a skin, noise and metal, as far as the drum has them. The time of the note isn't used: a
// drum rings out.
Instrument drum(const Drum& kind) {
    return {[kind](const Tone& tone) {
        Dice dice(tone.seed);
        // 60 is the drum as described. 66 makes `up` 1.41, so the skin of the big drum goes from
        // 64 to about 90 hertz; noise and metal move with it, the times don't.
        const double up = std::pow(2, (tone.pitch - 60) / 12);
        double longest =
            std::max(kind.skin > 0 ? kind.ring : 0, kind.noise > 0 ? kind.noiseRing + kind.noiseAttack : 0);
        for (const Partial& partial : kind.metal) longest = std::max(longest, partial.seconds);
        Signal out(samples(longest * 1.2) + 1);
        Filter top = Filter::lowPass(kind.high * (0.5 + 0.5 * tone.loud) * up),
               bottom = Filter::highPass(kind.low * up);
        double phase = 0;
        for (std::size_t i = 0; i < out.size(); ++i) {
            const double t = static_cast<double>(i) / RATE;
            double s = 0;
            if (kind.skin > 0) {
                // The phase is summed up because the frequency changes on the way. The kick starts
                // at 52 times 2.6, about 135 hertz, and is nearly down to 52 after a tenth of a
                // second.
                phase += 2 * PI * kind.skin * up * (1 + kind.drop * std::exp(-t / 0.025)) / RATE;
                s += std::sin(phase) * std::exp(-5 * t / kind.ring) * std::min(1.0, t / 0.0015);
            }
            if (kind.noise > 0)
                s += bottom(top(dice.between(-1, 1))) * kind.noise * std::min(1.0, t / kind.noiseAttack) *
                     std::exp(-5 * std::max(0.0, t - kind.noiseAttack) / kind.noiseRing);
            for (const Partial& partial : kind.metal)
                s += partial.level * std::sin(2 * PI * 1000 * up * partial.ratio * t) *
                     std::exp(-5 * t / partial.seconds);
            out[i] = static_cast<float>(s * tone.loud);
        }
        // The signal is a fifth longer than its longest part, and a sixth of 1.2 is 0.2, so the
        // fade falls into the added piece and leaves the part itself alone.
        const std::size_t fade = out.size() / 6;
        for (std::size_t i = 0; i < fade; ++i)
            out[out.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
        return out;
    }};
}

} // namespace

// Fields that aren't named keep their defaults, and those that are have to stand in the order of
// the struct.
const Instrument musicBox = struck(
    {.partials = {{1, 0.5, 2.6}, {2, 0.09, 1.4}, {3.01, 0.2, 1}, {6.2, 0.2, 0.45}, {9.6, 0.08, 0.2}}, .knock = 0.18});
const Instrument glockenspiel =
    struck({.partials = {{1, 0.5, 3.2}, {2.76, 0.13, 1.2}, {5.4, 0.06, 0.5}, {8.93, 0.02, 0.2}}, .knock = 0.18});
const Instrument handBell =
    struck({.partials = {{1, 0.45, 4.0}, {2, 0.05, 2.5}, {3, 0.16, 1.5}, {4.2, 0.04, 0.8}, {6.1, 0.03, 0.4}},
            .knock = 0.05,
            .warble = 0.8});
// The partial at 0.5 sounds an octave below the written note, and the one at 1.19 about a minor
// third above it, as in large church bells.
const Instrument towerBell = struck({.partials = {{0.5, 0.22, 9},
                                                  {1, 0.3, 6.5},
                                                  {1.19, 0.18, 5},
                                                  {1.5, 0.08, 3.5},
                                                  {2, 0.26, 4},
                                                  {2.52, 0.07, 2},
                                                  {3.01, 0.09, 1.6},
                                                  {4.1, 0.06, 1},
                                                  {5.4, 0.03, 0.6}},
                                     .knock = 0.15,
                                     .warble = 0.6,
                                     .longest = 7});
// Partials at 1 and 1.06 rub against each other, about a semitone apart, and the `warble` adds 3
// to 7 beats a second.
const Instrument crackedBell = struck({.partials = {{0.5, 0.2, 4},
                                                    {1, 0.3, 2.6},
                                                    {1.06, 0.2, 2.2},
                                                    {1.41, 0.2, 1.4},
                                                    {2.07, 0.2, 1.1},
                                                    {2.7, 0.13, 0.6},
                                                    {3.4, 0.09, 0.4},
                                                    {4.9, 0.05, 0.3}},
                                       .knock = 0.5,
                                       .warble = 5,
                                       .longest = 5});
const Instrument marimba = struck({.partials = {{1, 0.6, 0.9}, {3.93, 0.12, 0.25}, {9.2, 0.03, 0.08}}, .knock = 0.12});
const Instrument glass =
    struck({.partials = {{1, 0.4, 3}, {2.32, 0.12, 2}, {4.25, 0.08, 1.2}, {6.63, 0.03, 0.7}}, .warble = 1.5});

const Instrument harp = plucked({.ring = 3.2, .dull = 0.55, .place = 0.35, .release = 0});
const Instrument guitar = plucked({.ring = 2.6, .dull = 0.4, .place = 0.22, .release = 0.2});
// At 440 hertz the two strings lie about 1.8 hertz apart, which makes the pair shimmer.
const Instrument mandolin = plucked({.ring = 1.6, .dull = 0.15, .place = 0.14, .release = 0.1, .strings = 2});
const Instrument bass = plucked({.ring = 2.4, .dull = 0.8, .place = 0.3, .release = 0.09});

const Instrument fiddle = blown({.slope = 1.05,
                                 .soft = 0.5,
                                 .body = {{290, 60, 0.8}, {480, 110, 1}, {1100, 300, 0.6}, {2600, 700, 0.7}},
                                 .attack = 0.035,
                                 .release = 0.07,
                                 .vibrato = 0.17,
                                 .rate = 5.8,
                                 .calm = 0.12,
                                 .breath = 0.04});
const Instrument mutedViolin = blown({.slope = 1.5,
                                      .soft = 0.5,
                                      .body = {{290, 70, 1}, {480, 120, 1}, {1300, 300, 0.3}},
                                      .attack = 0.09,
                                      .release = 0.15,
                                      .vibrato = 0.2,
                                      .rate = 5.2,
                                      .calm = 0.2,
                                      .breath = 0.03});
const Instrument cello =
    blown({.slope = 1.15,
           .soft = 0.6,
           .body = {{110, 40, 0.8}, {220, 60, 1}, {420, 100, 0.8}, {1000, 300, 0.4}, {2000, 500, 0.3}},
           .attack = 0.07,
           .release = 0.12,
           .vibrato = 0.15,
           .rate = 5,
           .calm = 0.2,
           .breath = 0.03});
const Instrument strings = blown({.slope = 1.2,
                                  .soft = 0.6,
                                  .body = {{300, 90, 0.7}, {500, 150, 0.8}, {1200, 400, 0.4}, {2600, 800, 0.3}},
                                  .attack = 0.22,
                                  .release = 0.4,
                                  .vibrato = 0.12,
                                  .rate = 5.2,
                                  .calm = 0.1,
                                  .players = 4,
                                  .spread = 0.13});

// Even when loud the second overtone has less than a tenth of the first one's strength, so this is
// nearly a plain sine with breath.
const Instrument whistling = blown({.slope = 3.4,
                                    .soft = 1,
                                    .attack = 0.04,
                                    .release = 0.06,
                                    .vibrato = 0.22,
                                    .rate = 5.6,
                                    .calm = 0.18,
                                    .breath = 0.09});
const Instrument flute = blown({.slope = 2.1,
                                .soft = 0.9,
                                .attack = 0.045,
                                .release = 0.07,
                                .vibrato = 0.12,
                                .rate = 5,
                                .calm = 0.2,
                                .breath = 0.1});
const Instrument ocarina = blown({.slope = 2.8,
                                  .soft = 0.6,
                                  .attack = 0.035,
                                  .release = 0.06,
                                  .vibrato = 0.12,
                                  .rate = 5,
                                  .calm = 0.2,
                                  .breath = 0.06});
const Instrument clarinet = blown({.slope = 1.25,
                                   .soft = 0.9,
                                   .even = 0.12,
                                   .body = {{1400, 700, 0.7}},
                                   .attack = 0.04,
                                   .release = 0.06,
                                   .vibrato = 0.04,
                                   .breath = 0.02});
const Instrument bassClarinet = blown({.slope = 1.05,
                                       .soft = 0.8,
                                       .even = 0.15,
                                       .body = {{260, 120, 0.9}, {900, 350, 0.7}},
                                       .attack = 0.045,
                                       .release = 0.07,
                                       .vibrato = 0.05,
                                       .breath = 0.03});
// The hump at 470 hertz can outdo the base tone: for a note of 147 hertz the third overtone, at
// 441, is the stronger.
const Instrument bassoon = blown({.slope = 0.9,
                                  .soft = 0.7,
                                  .body = {{470, 110, 1.6}, {1150, 250, 0.5}},
                                  .attack = 0.035,
                                  .release = 0.06,
                                  .vibrato = 0.08,
                                  .breath = 0.02});
const Instrument accordion = blown({.slope = 1.15,
                                    .soft = 0.5,
                                    .body = {{700, 300, 0.6}, {1700, 600, 0.4}},
                                    .attack = 0.04,
                                    .release = 0.06,
                                    .vibrato = 0.02,
                                    .rate = 4,
                                    .tongued = true,
                                    .players = 3,
                                    .spread = 0.11});
const Instrument organ = blown({.slope = 1.35,
                                .soft = 0.3,
                                .attack = 0.06,
                                .release = 0.15,
                                .vibrato = 0,
                                .breath = 0.02,
                                .tongued = true,
                                .players = 3,
                                .spread = 0.05});
const Instrument postHorn = blown({.slope = 0.9,
                                   .soft = 1.2,
                                   .body = {{900, 350, 0.9}, {1900, 500, 0.4}},
                                   .attack = 0.03,
                                   .release = 0.07,
                                   .vibrato = 0.1,
                                   .calm = 0.2,
                                   .breath = 0.02,
                                   .tongued = true});
const Instrument horns = blown({.slope = 1.2,
                                .soft = 1.4,
                                .body = {{380, 150, 1.1}, {800, 300, 0.4}},
                                .attack = 0.07,
                                .release = 0.15,
                                .vibrato = 0.05,
                                .tongued = true,
                                .players = 3,
                                .spread = 0.06});
const Instrument lowBrass = blown({.slope = 0.95,
                                   .soft = 1.3,
                                   .body = {{250, 120, 0.9}, {550, 200, 0.8}, {1300, 500, 0.3}},
                                   .attack = 0.05,
                                   .release = 0.12,
                                   .vibrato = 0.03,
                                   .tongued = true,
                                   .players = 2,
                                   .spread = 0.07});
const Instrument toyTrumpet = blown({.slope = 0.8,
                                     .soft = 0.8,
                                     .body = {{1300, 350, 1.3}, {2600, 500, 0.4}},
                                     .attack = 0.02,
                                     .release = 0.05,
                                     .vibrato = 0.12,
                                     .rate = 6.2,
                                     .calm = 0.12,
                                     .tongued = true});
// The body has humps like a mouth already; a vowel in the tone multiplies them with its own.
const Instrument choir = blown({.slope = 1.1,
                                .soft = 0.6,
                                .body = {{520, 130, 1.8}, {950, 200, 1.1}, {2650, 400, 0.25}},
                                .attack = 0.25,
                                .release = 0.45,
                                .vibrato = 0.16,
                                .rate = 5.1,
                                .calm = 0.1,
                                .breath = 0.03,
                                .players = 5,
                                .spread = 0.16});

const Instrument kick =
    drum({.skin = 52, .drop = 1.6, .ring = 0.28, .noise = 0.15, .low = 100, .high = 2500, .noiseRing = 0.02});
const Instrument frameDrum =
    drum({.skin = 98, .drop = 0.5, .ring = 0.4, .noise = 0.3, .low = 250, .high = 3000, .noiseRing = 0.05});
const Instrument bigDrum =
    drum({.skin = 64, .drop = 0.9, .ring = 0.9, .noise = 0.35, .low = 90, .high = 1600, .noiseRing = 0.09});
const Instrument snare =
    drum({.skin = 185, .drop = 0.3, .ring = 0.13, .noise = 0.7, .low = 900, .high = 7000, .noiseRing = 0.17});
const Instrument brush = drum({.noise = 0.6, .low = 1200, .high = 6500, .noiseAttack = 0.012, .noiseRing = 0.14});
const Instrument shaker = drum({.noise = 0.5, .low = 4500, .high = 10000, .noiseAttack = 0.014, .noiseRing = 0.05});
const Instrument tambourine = drum({.noise = 0.35,
                                    .low = 5000,
                                    .high = 11000,
                                    .noiseAttack = 0.004,
                                    .noiseRing = 0.14,
                                    .metal = {{6.3, 0.03, 0.2}, {7.9, 0.025, 0.16}, {9.4, 0.02, 0.12}}});
// The metal partials, at 830 and 1350 hertz, carry the tone; the noise is a click of about 10
// milliseconds.
const Instrument woodBlock = drum(
    {.noise = 0.15, .low = 700, .high = 4000, .noiseRing = 0.01, .metal = {{0.83, 0.45, 0.09}, {1.35, 0.25, 0.05}}});
const Instrument cymbal = drum({.noise = 0.3,
                                .low = 3500,
                                .high = 10000,
                                .noiseAttack = 0.006,
                                .noiseRing = 1.6,
                                .metal = {{3.1, 0.015, 1.2}, {4.7, 0.015, 1.1}, {6.1, 0.012, 0.9}, {7.7, 0.012, 0.8}}});
const Instrument clap = drum({.noise = 0.8, .low = 900, .high = 4500, .noiseAttack = 0.006, .noiseRing = 0.11});

// Both frequencies are in hertz and have to be above 0; a time of 0 gives an empty signal. `width`
// damps the filter: small values whistle, large ones hiss.
Signal wind(double from, double to, double seconds, double width, std::uint32_t seed) {
    Dice dice(seed);
    Signal out(samples(seconds));
    double low = 0, band = 0;
    for (std::size_t i = 0; i < out.size(); ++i) {
        const double along = static_cast<double>(i) / static_cast<double>(out.size());
        // Glides by equal ratios, as the ear hears pitch: from 500 to 2000 it passes 1000 halfway.
        // This filter can't follow frequencies near the sample rate, hence the limit.
        const double f = 2 * std::sin(PI * std::min(9000.0, from * std::pow(to / from, along)) / RATE);
        low += f * band; // a state variable filter, as its pitch may change at every sample
        // Uses the `low` that was renewed just before; the filter relies on that order to stay
        // stable.
        band += f * (dice.between(-1, 1) - low - width * band);
        out[i] = static_cast<float>(band * std::pow(std::sin(PI * along), 1.5) * 0.8);
    }
    return out;
}

// Glides by equal ratios too. `edge` shifts the sine by its own sine: 0 leaves it pure, more adds
// overtones.
Signal sweep(double from, double to, double seconds, double edge) {
    Signal out(samples(seconds));
    double phase = 0;
    for (std::size_t i = 0; i < out.size(); ++i) {
        const double along = static_cast<double>(i) / static_cast<double>(out.size());
        phase += 2 * PI * from * std::pow(to / from, along) / RATE;
        const double s = std::sin(phase + edge * std::sin(phase));
        // Full after a twentieth of the time, then down with the square: halfway about a quarter
        // is left.
        out[i] = static_cast<float>(s * std::min(1.0, along * 20) * (1 - along) * (1 - along) * 0.7);
    }
    return out;
}

} // namespace sample::sound
