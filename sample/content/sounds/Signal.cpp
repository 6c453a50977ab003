/*
 * Mixes, filters, echoes, levels and encodes sampled sound. Times arrive in seconds and become
 * sample positions through RATE. The two sides of a Stereo must be equally long where they are
 * measured or encoded, because the length is taken from the first side. Mastering belongs after
 * the last mixing step, since add and closeLoop sum samples and can lift peaks above the ceiling
 * that level sets.
 */
#include "sample/content/sounds/Signal.h"

#include <lame/lame.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace sample::sound {

namespace {

double loudnessOf(const std::vector<const Signal*>& channels) {
    // Energy is averaged over tenths of a second, 4410 samples each. The extra window takes the
    // remainder and keeps the list from being empty for an empty signal.
    constexpr std::size_t WINDOW = RATE / 10;
    const std::size_t length = channels.front()->size();
    std::vector<double> windows(length / WINDOW + 1);
    for (const Signal* channel : channels) {
        Filter head = Filter::shelf(1500, 4), bass = Filter::highPass(60, 0.5);
        for (std::size_t i = 0; i < length; ++i) {
            const double heard = bass(head((*channel)[i]));
            windows[i / WINDOW] += heard * heard / WINDOW;
        }
    }
    // A thirtieth of the greatest energy is about 15 decibels below it. Windows at or under that
    // count as pauses and don't pull the average down.
    const double quiet = *std::max_element(windows.begin(), windows.end()) / 30;
    double sum = 0;
    int count = 0;
    for (const double window : windows) {
        if (window <= quiet) continue;
        sum += window;
        ++count;
    }
    // In pure silence the limit is zero too, so no window passes it and the logarithm of zero is
    // avoided.
    return count == 0 ? -200 : 10 * std::log10(sum / count);
}

void level(const std::vector<Signal*>& channels, double loudness) {
    for (int pass = 0; pass < 2; ++pass) { // rounding off peaks takes a little away again
        // One gain serves all channels, which keeps the balance between them. A sound at -22 that
        // should reach -16 is multiplied by 10^(6/20), nearly 2.
        const double gain = std::pow(10, (loudness - loudnessOf({channels.begin(), channels.end()})) / 20);
        for (Signal* channel : channels) {
            for (float& s : *channel) {
                // Sizes below KNEE pass unchanged and larger ones bend smoothly towards TOP: 0.89
                // becomes about 0.82, and 1.2 about 0.88. The curve leaves the knee with slope 1,
                // so there is no corner to hear.
                constexpr double KNEE = 0.6, TOP = 0.89;
                const double size = std::abs(s * gain);
                const double rounded =
                    size < KNEE ? size : KNEE + (TOP - KNEE) * std::tanh((size - KNEE) / (TOP - KNEE));
                s = static_cast<float>(std::copysign(rounded, s));
            }
        }
    }
}

stage::Bytes encode(const Signal& left, const Signal* right, int kilobits) {
    // The pointer closes the encoder on the throwing paths as well.
    const std::unique_ptr<lame_global_flags, int (*)(lame_global_flags*)> lame(lame_init(), lame_close);
    lame_set_in_samplerate(lame.get(), RATE);
    lame_set_out_samplerate(lame.get(), RATE);
    lame_set_num_channels(lame.get(), right ? 2 : 1);
    lame_set_mode(lame.get(), right ? JOINT_STEREO : MONO);
    lame_set_brate(lame.get(), kilobits);
    lame_set_quality(lame.get(), 5);
    lame_set_findReplayGain(lame.get(), 0);
    if (lame_init_params(lame.get()) < 0) throw std::runtime_error("the MP3 encoder refuses its settings");

    // A quarter more bytes than samples, plus a fixed reserve, leaves room for the worst case and
    // for what the flush still holds back.
    stage::Bytes file(left.size() * 5 / 4 + 20000);
    const auto room = [&](int used) { return static_cast<int>(file.size()) - used; };
    int used = lame_encode_buffer_ieee_float(lame.get(), left.data(), (right ? *right : left).data(),
                                             static_cast<int>(left.size()), file.data(), room(0));
    if (used >= 0) used += lame_encode_flush(lame.get(), file.data() + used, room(used));
    if (used <= 0) throw std::runtime_error("the MP3 encoder failed");
    file.resize(static_cast<std::size_t>(used));
    // This overwrites the first frame, which LAME reserved for it, and must follow the flush
    // because the tag describes the finished stream.
    lame_get_lametag_frame(lame.get(), file.data(), file.size()); // tells players how much silence to cut
    return file;
}

} // namespace

double loudnessOf(const Signal& sound) {
    return loudnessOf(std::vector{&sound});
}

void add(Signal& to, const Signal& what, double at, double level) {
    // A negative time is moved to the start. Samples are added to what is there, so sounds may
    // overlap freely.
    const auto start = static_cast<std::size_t>(std::max(0.0, at) * RATE);
    if (to.size() < start + what.size()) to.resize(start + what.size());
    for (std::size_t i = 0; i < what.size(); ++i) to[start + i] += static_cast<float>(what[i] * level);
}

void Stereo::add(const Signal& signal, double at, double level, double pan) {
    // The pan becomes an angle from 0 to a quarter turn. Squared cosine and sine sum to 1, so the
    // power stays the same wherever the sound sits; in the middle both sides get 0.707.
    const double angle = (pan + 1) * PI / 4;
    sound::add(left, signal, at, level * std::cos(angle));
    sound::add(right, signal, at, level * std::sin(angle));
}

void Stereo::add(const Stereo& other, double at, double level) {
    sound::add(left, other.left, at, level);
    sound::add(right, other.right, at, level);
}

Filter Filter::lowPass(double hertz, double resonance) {
    // The limit of 0.45 of the rate, 19845 Hz, keeps the corner below half the rate, beyond which
    // the sine turns negative and the filter would run away.
    const double w = 2 * PI * std::min(hertz, RATE * 0.45) / RATE, c = std::cos(w), a = std::sin(w) / (2 * resonance);
    return {(1 - c) / 2, 1 - c, (1 - c) / 2, 1 + a, -2 * c, 1 - a};
}

Filter Filter::highPass(double hertz, double resonance) {
    const double w = 2 * PI * hertz / RATE, c = std::cos(w), a = std::sin(w) / (2 * resonance);
    return {(1 + c) / 2, -(1 + c), (1 + c) / 2, 1 + a, -2 * c, 1 - a};
}

Filter Filter::bandPass(double hertz, double resonance) {
    const double w = 2 * PI * std::min(hertz, RATE * 0.45) / RATE, c = std::cos(w), a = std::sin(w) / (2 * resonance);
    return {a, 0, -a, 1 + a, -2 * c, 1 - a};
}

Filter Filter::shelf(double hertz, double decibels) {
    // Dividing by 40 gives the square root of the wanted factor, as the formula applies g twice at
    // the top: 4 decibels make g 1.26 and lift treble by 1.58.
    const double w = 2 * PI * hertz / RATE, c = std::cos(w), g = std::pow(10, decibels / 40);
    const double a = std::sin(w) * std::sqrt(2) * std::sqrt(g);
    return {g * ((g + 1) + (g - 1) * c + a), -2 * g * ((g - 1) + (g + 1) * c), g * ((g + 1) + (g - 1) * c - a),
            (g + 1) - (g - 1) * c + a,       2 * ((g - 1) - (g + 1) * c),      (g + 1) - (g - 1) * c - a};
}

// Eight echoes that feed each other through a matrix which keeps their energy.
Stereo reverb(const Stereo& dry, double seconds, double damping) {
    constexpr std::size_t LINES = 8;
    // The lengths share no common factor, so the echoes seldom fall together and ring as one tone.
    constexpr std::array<std::size_t, LINES> LENGTHS = {1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797};
    constexpr std::array<std::size_t, 3> SMEARS = {225, 341, 556};
    std::array<Signal, LINES> lines;
    std::array<double, LINES> keep{}, dark{};
    for (std::size_t l = 0; l < LINES; ++l) {
        lines[l].resize(LENGTHS[l]);
        // A line loses 60 decibels in the given time, whatever its length. At 2 seconds, 1433
        // samples keep 0.894 a pass, and about 62 passes bring that to 0.001.
        keep[l] = std::pow(0.001, static_cast<double>(LENGTHS[l]) / RATE / seconds);
    }
    std::array<std::array<Signal, 3>, 2> smears;
    for (auto& side : smears)
        for (std::size_t s = 0; s < 3; ++s) side[s].resize(SMEARS[s] + (&side == &smears[1] ? 23 : 0));

    Stereo wet;
    const std::size_t length = dry.left.size() + static_cast<std::size_t>(seconds * RATE);
    wet.left.resize(length);
    wet.right.resize(length);
    std::array<Filter, 2> rumble = {Filter::highPass(160), Filter::highPass(160)};
    for (std::size_t i = 0; i < length; ++i) {
        std::array<double, 2> in{};
        for (std::size_t side = 0; side < 2; ++side) {
            const Signal& from = side == 0 ? dry.left : dry.right;
            in[side] = rumble[side](i < from.size() ? from[i] : 0.0F);
            for (Signal& smear : smears[side]) {
                // An all-pass step: it spreads a click over time without colouring it. The right
                // side's buffers are 23 samples longer, so the two sides smear differently.
                float& held = smear[i % smear.size()];
                const double out = held - 0.6 * in[side];
                held = static_cast<float>(in[side] + 0.6 * out);
                in[side] = out;
            }
        }
        std::array<double, LINES> out;
        for (std::size_t l = 0; l < LINES; ++l) {
            // The slot is read here and refilled at the end of the same turn, which makes the
            // delay exactly the length of the line.
            const double heard = lines[l][i % LENGTHS[l]];
            // Damping 0 passes the echo as it is, while 1 would let nothing through. The loss is
            // repeated on every pass, so treble dies sooner than bass.
            dark[l] += (1 - damping) * (heard - dark[l]);
            out[l] = dark[l] * keep[l];
        }
        wet.left[i] = static_cast<float>(out[0] + out[2] - out[4] + out[6]);
        wet.right[i] = static_cast<float>(out[1] - out[3] + out[5] + out[7]);
        // Sums and differences at distances 1, 2 and 4 mix every line into every other. They
        // multiply the energy by 8, which the division by the root of 8 below undoes; without it
        // the echoes would grow.
        for (std::size_t half = 1; half < LINES; half *= 2) {
            for (std::size_t l = 0; l < LINES; ++l) {
                if (l & half) continue;
                const double a = out[l], b = out[l + half];
                out[l] = a + b;
                out[l + half] = a - b;
            }
        }
        for (std::size_t l = 0; l < LINES; ++l)
            lines[l][i % LENGTHS[l]] = static_cast<float>(out[l] / std::sqrt(8.0) + in[l % 2] * 0.5);
    }
    return wet;
}

void closeLoop(Stereo& music, double seconds) {
    const auto length = static_cast<std::size_t>(seconds * RATE);
    for (Signal* side : {&music.left, &music.right}) {
        // The remainder lets a tail longer than the loop wrap round several times. The loop must
        // be at least one sample long, and music shorter than it is filled up with silence.
        for (std::size_t i = length; i < side->size(); ++i) (*side)[i % length] += (*side)[i];
        side->resize(length);
    }
}

void master(Stereo& sound, double loudness) {
    level({&sound.left, &sound.right}, loudness);
}

void master(Signal& sound, double loudness) {
    level({&sound}, loudness);
}

void fadeOut(Signal& sound, double seconds) {
    sound.resize(static_cast<std::size_t>(seconds * RATE));
    // For 0.9 seconds the fade takes a third, 0.3 seconds; from 1.5 seconds on it stays at half a
    // second.
    const std::size_t fade = std::min<std::size_t>(sound.size() / 3, RATE / 2);
    for (std::size_t i = 0; i < fade; ++i) {
        const float left = static_cast<float>(i) / static_cast<float>(fade);
        sound[sound.size() - 1 - i] *= left * left;
    }
}

void fadeOut(Stereo& sound, double seconds) {
    fadeOut(sound.left, seconds);
    fadeOut(sound.right, seconds);
}

void trim(Signal& sound) {
    std::size_t end = sound.size();
    // The threshold follows the sound's own peak, about 50 decibels below it, so quiet sounds
    // aren't cut early. With a peak of zero nothing is below it, and silence keeps its length.
    float peak = 0;
    for (const float s : sound) peak = std::max(peak, std::abs(s));
    while (end > 0 && std::abs(sound[end - 1]) < peak / 300) --end;
    sound.resize(end);
    const std::size_t fade = std::min<std::size_t>(end, RATE / 50), rise = std::min<std::size_t>(end, RATE / 700);
    for (std::size_t i = 0; i < fade; ++i) sound[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    for (std::size_t i = 0; i < rise; ++i) sound[i] *= static_cast<float>(i) / static_cast<float>(rise);
}

stage::Bytes mp3(const Signal& sound) {
    return encode(sound, nullptr, 64);
}

stage::Bytes mp3(const Stereo& sound, bool loops) {
    if (!loops) return encode(sound.left, &sound.right, 112);

    // The encoder blurs what lies next to silence. So it hears a little of the end first and of the beginning last, and
    // players are told to cut that too.
    constexpr int ROLL = 1152;
    const auto rolled = [](const Signal& side) {
        // Each side needs at least ROLL samples, since that many are copied from both its ends.
        Signal longer(side.end() - ROLL, side.end());
        longer.insert(longer.end(), side.begin(), side.end());
        longer.insert(longer.end(), side.begin(), side.begin() + ROLL);
        return longer;
    };
    const Signal left = rolled(sound.left), right = rolled(sound.right);
    stage::Bytes file = encode(left, &right, 112);
    constexpr std::size_t CUTS = 177, CHECKED = 190; // in the first frame: two numbers of 12 bits, and a checksum
    // Three bytes hold both numbers, and each must stay below 4096 after ROLL is added. A start of
    // 1728 (0x6C0) and an end of 1440 (0x5A0) are written back as 6C 05 A0.
    const int start = ((file.at(CUTS) << 4) | (file.at(CUTS + 1) >> 4)) + ROLL;
    const int end = (((file.at(CUTS + 1) & 15) << 8) | file.at(CUTS + 2)) + ROLL;
    file[CUTS] = static_cast<std::uint8_t>(start >> 4);
    file[CUTS + 1] = static_cast<std::uint8_t>((start << 4) | (end >> 8));
    file[CUTS + 2] = static_cast<std::uint8_t>(end);
    // The checksum, a CRC-16, covers the bytes just changed, so it is worked out after them and
    // stored high byte first.
    unsigned sum = 0;
    for (std::size_t i = 0; i < CHECKED; ++i) {
        sum ^= file[i];
        for (int bit = 0; bit < 8; ++bit) sum = (sum & 1) != 0 ? (sum >> 1) ^ 0xA001 : sum >> 1;
    }
    file[CHECKED] = static_cast<std::uint8_t>(sum >> 8);
    file[CHECKED + 1] = static_cast<std::uint8_t>(sum);
    return file;
}

} // namespace sample::sound
