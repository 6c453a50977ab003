/*
 * Builds a map from names to functions, each of which makes one mono signal when it is called.
 * Small factories return closures that remember their numbers, layers place those closures in
 * time, and an effect mixes its layers, adds an echo and cuts the end. Nothing is computed while
 * the map is made: the work is done at the call, and done again at the next, since no result is
 * kept. A fixed table gives one part of the entries; the skills of the elements are put together
 * in a loop.
 */
#include "sample/content/sounds/effects.h"

#include "sample/content/sounds/Song.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace sample::sound {

namespace {

using Sound = std::function<Signal()>;

// `at` counts in seconds from the start of the effect, and layers may overlap. `level` is a
// factor, not decibels: 0.5 lies about 6 decibels below a layer left at 1.
struct Layer {
    double at;
    Sound sound;
    double level = 1; // beside the others: what a sound gives by itself is evened out
};

// An aggregate, so the braces further down follow the order of the fields. It can be called
// without arguments, which makes it a Sound as well: one effect can be a layer of another, as
// those from element() are.
struct Effect {
    std::vector<Layer> layers;
    double room = 0;    // seconds that it echoes
    double seconds = 0; // where it is cut; 0: when it has died away

    Signal operator()() const {
        Signal out;
        for (const Layer& layer : layers) {
            const Signal sound = layer.sound();
            // Brings the layer to -20 decibels and applies its own level on top. A sound measured
            // at -26 gets 10 to the power of 6/20, about 2; one at -14 gets about 0.5.
            add(out, sound, layer.at, layer.level * std::pow(10, (-20 - loudnessOf(sound)) / 20));
        }
        // reverb() works on stereo, so the mono mix goes in on both sides and the left one is
        // taken back. The echo is added 0.01 seconds late, at about a third of its strength.
        if (room > 0) {
            Stereo dry;
            dry.left = dry.right = out;
            add(out, reverb(dry, room).left, 0.01, 0.35);
        }
        // Has to follow the echo, or the tail of the room would ring on past the cut.
        if (seconds > 0) fadeOut(out, seconds);
        return out;
    }
};

// --- What effects are made of ----------------------------------------------------------------------------------------

Sound notes(const Instrument& instrument, const char* text, double step, double loud = 0.7) {
    // The instrument is held by reference and the text as a bare pointer, so both have to outlive
    // the closure. The instruments of this namespace and string literals do; a temporary
    // Instrument would not.
    return [=, &instrument] { return phrase(instrument, text, step, loud); };
}

Sound hit(const Instrument& drum, double pitch = 60, double loud = 0.8) {
    return [=, &drum] { return drum({.pitch = pitch, .seconds = 0.3, .loud = loud}); };
}

// `from` and `to` are in hertz; a bigger `width` is broader and less like a tone. One seed gives
// one noise, so overlapping layers of air need different seeds to differ, as in "attackSE_claw".
Sound air(double from, double to, double seconds, double width = 1, std::uint32_t seed = 1) {
    return [=] { return wind(from, to, seconds, width, seed); };
}

Sound glide(double from, double to, double seconds, double edge = 0) {
    return [=] { return sweep(from, to, seconds, edge); };
}

// Keeps a copy of the sound, so a temporary may be passed. A struck tone turned round swells out
// of silence and breaks off near its loudest.
Sound backwards(const Sound& sound) {
    return [=] {
        Signal turned = sound();
        std::reverse(turned.begin(), turned.end());
        return turned;
    };
}

// Grains scattered over some seconds, denser at first or, with `late`, at last.
Sound scatter(int count, double seconds, bool late, const std::function<Signal(Dice&)>& grain) {
    // The dice are made inside the closure with a fixed seed, so that a second call gives the same
    // grains as the first.
    return [=] {
        Dice dice(7);
        Signal out;
        for (int i = 0; i < count; ++i) {
            const double along = dice.to(1);
            // Squaring crowds the grains together: a throw of 0.5 lands at a quarter of the time,
            // so about half of them begin in the first quarter. With `late` it lands at three
            // quarters. `seconds` bounds where grains begin; the last may ring on beyond it.
            add(out, grain(dice), seconds * (late ? 1 - along * along : along * along), dice.between(0.4, 1));
        }
        return out;
    };
}

// Glass tones on a few fixed steps above `lowest`. From 86, a d, the steps give d, g and a, then
// the same three an octave higher. The 6 in the throw has to follow the length of STEPS.
Sound sparkle(int count, double seconds, double lowest = 86, bool late = false) {
    return scatter(count, seconds, late, [=](Dice& dice) {
        constexpr int STEPS[] = {0, 5, 7, 12, 17, 19};
        return glass({.pitch = lowest + STEPS[dice.below(6)], .seconds = 0.2, .loud = 0.35});
    });
}

Sound crackle(int count, double seconds) {
    return scatter(count, seconds, false, [](Dice& dice) {
        return woodBlock({.pitch = dice.between(62, 84), .loud = dice.between(0.2, 0.6)});
    });
}

// A bubble is a short sine that rises. With the default `low` it starts between 260 and 676 hertz
// and climbs to 1.6 to 2.4 times that within a tenth of a second.
Sound bubbles(int count, double seconds, double low = 260) {
    return scatter(count, seconds, false, [=](Dice& dice) {
        const double from = dice.between(low, low * 2.6);
        return sweep(from, from * dice.between(1.6, 2.4), dice.between(0.05, 0.1));
    });
}

// Puffs of noise of 40 to 120 milliseconds. Each draws a seed of its own, since wind() starts its
// noise from the seed and equal seeds would give equal noise.
Sound leaves(int count, double seconds) {
    return scatter(count, seconds, false, [](Dice& dice) {
        const auto seed = static_cast<std::uint32_t>(dice.below(9999));
        return wind(dice.between(2500, 5000), dice.between(1200, 3000), dice.between(0.04, 0.12), 0.7, seed);
    });
}

// --- The effects -----------------------------------------------------------------------------------------------------

// All that rings keeps to d, g and a, which belong to every key that the music is in.
std::map<std::string, Effect> table() {
    // To read a row: the name, then the layers as time, sound and level, then the echo and the
    // cut. "commonSE_1" has two layers that start together, the wood block at a quarter of the
    // level, no echo, and a cut at 0.24 seconds; "questSE_1" stops after 0.3, so it echoes and has
    // no cut. If a name came twice, the map would keep the first row and say nothing.
    return {
        // Buttons: short, soft and not in the way
        {"commonSE_1", {{{0, notes(glockenspiel, "d6 a6", 0.045)}, {0, hit(woodBlock, 62), 0.25}}, 0, 0.24}},
        {"commonSE_2", {{{0, notes(marimba, "a5 d5", 0.05)}, {0, hit(woodBlock, 55), 0.3}}, 0, 0.24}},
        {"commonSE_3", {{{0, air(500, 2200, 0.35), 0.5}, {0.05, notes(handBell, "d5 a5 d6", 0.07)}}, 0.5, 0.8}},

        // Ailments
        {"questSE_1",
         {{{0, notes(whistling, "a6 f6 a6 f6 a6 f6 d6 -", 0.06), 0.6},
           {0, hit(woodBlock, 70), 0.8},
           {0, sparkle(6, 0.4), 0.5}},
          0.3}},
        {"questSE_2", {{{0, backwards(notes(glass, "d6", 0.1)), 0.6}, {0.05, air(3000, 250, 0.5, 0.6), 0.6}}, 0, 0.6}},
        {"questSE_3",
         {{{0, notes(woodBlock, "X . x x X", 0.05), 0.7},
           {0.22, hit(bigDrum, 66, 1)},
           {0.2, air(700, 150, 0.4, 1), 0.6}},
          0.2}},
        {"questSE_4", {{{0, bubbles(12, 0.5, 160)}, {0, notes(bassoon, "eb3 d3", 0.18), 0.5}}, 0.2}},
        {"questSE_5", {{{0, notes(handBell, "d6+a6", 0.3)}, {0, sparkle(8, 0.4, 91), 0.4}}, 0.6}},

        // The course of a battle
        {"questSE_6", {{{0, notes(glockenspiel, "d6 g6 a6 d7", 0.06)}}, 0.4}},
        {"questSE_9", {{{0, notes(glass, "a6", 0.1)}, {0, hit(woodBlock, 74), 0.2}}, 0, 0.3}},
        {"questSE_10", {{{0, notes(musicBox, "d6 d7", 0.05)}}, 0, 0.3}},
        {"questSE_11",
         {{{0, notes(towerBell, "d3 - - - - d3", 0.25)},
           {0, notes(bigDrum, "X . x . X . x . X x x X", 0.125), 0.9},
           {0.2, notes(lowBrass, "d3+a3 - - - eb3+bb3 - - - d3+a3+d4 - - - - -", 0.15, 0.9), 0.7},
           {0, air(120, 900, 1.8, 0.6), 0.5}},
          1.2,
          3}},
        {"questSE_12",
         {{{0, notes(bassoon, "a4 f4 d4 -", 0.09), 0.7},
           {0.28, hit(frameDrum, 58, 1)},
           {0.3, notes(glass, "d6", 0.1), 0.3},
           {0.25, air(900, 200, 0.4), 0.4}},
          0.3}},
        {"questSE_13", {{{0, notes(harp, "d4 a4 d5", 0.07)}}, 0.3}},
        {"questSE_14", {{{0, air(400, 1500, 0.4, 0.8)}, {0.1, notes(frameDrum, "x . x . X", 0.06), 0.5}}, 0.2}},
        {"questSE_15",
         {{{0, hit(woodBlock, 50, 1), 0.8},
           {0.06, notes(harp, "d5 g5 a5 d6 g6 a6 d7", 0.04), 0.7},
           {0.2, sparkle(12, 0.5, 86), 0.5}},
          0.6}},
        {"questSE_16",
         {{{0, backwards(notes(glass, "d6", 0.1)), 0.3},
           {0, air(500, 3000, 0.4), 0.5},
           {0.3, notes(glockenspiel, "d6+a6+d7", 0.3)},
           {0.3, sparkle(8, 0.3), 0.4}},
          0.5}},

        // Unions, and the giant
        {"commandSE_2",
         {{{0, notes(postHorn, "d5 d5 - a5 - - -", 0.12, 0.9)},
           {0, notes(horns, "d4 d4 - a4 - - -", 0.12, 0.9), 0.8},
           {0, notes(bigDrum, "x x . X . x X", 0.12), 0.7},
           {0.3, notes(clap, "x . x . x . x", 0.12), 0.4}},
          0.9}},
        {"skillSE_ex_22",
         {{{0, notes(choir, "d5+a5 - - - g5+d6 - - -", 0.13)}, {0, notes(handBell, "d6 . a6 . g6 . d7 .", 0.13), 0.6}},
          1.4}},
        {"commandSE_3",
         {{{0, air(2500, 150, 0.9, 1.2)},
           {0.08, hit(bigDrum, 55, 1), 1.3},
           {0.1, notes(crackedBell, "d3", 0.5, 1), 0.9},
           {0.15, crackle(16, 0.8), 0.5}},
          1.2,
          1.8}},
        {"skillSE_sh_16",
         {{{0, glide(40, 62, 1.8, 1.2), 0.6},
           {0, notes(bigDrum, "x . . . x . . . X", 0.15)},
           {0, air(90, 500, 1.8, 0.7), 0.8},
           {1.2, notes(crackedBell, "d3", 0.5, 1), 1}},
          1.4,
          2.6}},
        {"skillSE_em_1",
         {{{0, air(150, 2200, 1.5, 0.5)},
           {0, notes(organ, "d3+a3 - - - - - - -", 0.18), 0.5},
           {0.3, sparkle(14, 1.1, 81, true), 0.3}},
          0.8,
          1.8}},

        // Draws: a bell is rung, and somebody answers
        {"gachaSE_1", {{{0, notes(glass, "d5+a5 . g5 . d6", 0.12, 0.5)}}, 0.8}},
        {"gachaSE_2", {{{0, notes(handBell, "d5 a5", 0.1)}, {0, air(400, 1800, 0.6), 0.5}}, 1}},
        {"gachaSE_3",
         {{{0, notes(handBell, "d5 a5 d6+a6", 0.09)}, {0, air(400, 2400, 0.7), 0.5}, {0.2, sparkle(16, 0.7), 0.5}},
          1.2}},
        {"gachaSE_4",
         {{{0, notes(towerBell, "d4", 0.5), 0.8},
           {0, notes(handBell, "d5 g5 a5 d6+a6+d7", 0.09)},
           {0.2, notes(choir, "d5+a5 - - - -", 0.15), 0.5},
           {0.2, sparkle(30, 0.9), 0.5}},
          1.6,
          2}},
        {"gachaSE_5",
         {{{0, hit(frameDrum, 66)}, {0, air(700, 3000, 0.5), 0.7}, {0.1, notes(harp, "d5 a5 d6 a6", 0.05), 0.6}}, 0.5}},
        {"gachaSE_6", {{{0, notes(musicBox, "a5 d6", 0.05)}, {0, air(900, 2600, 0.2), 0.4}}, 0, 0.32}},
        {"gachaSE_7", {{{0, notes(glass, "d6 a6 d7", 0.05)}, {0, air(600, 2000, 0.4), 0.5}}, 0.5}},
        {"gachaSE_8",
         {{{0, hit(bigDrum, 65), 0.7}, {0, notes(handBell, "d5+a5+d6", 0.5)}, {0.05, sparkle(20, 0.6), 0.5}}, 1}},

        // The workshop: lights rise, and something new is made
        {"compositionSE_1",
         {{{0, notes(harp, "d4 g4 a4 d5 g5 a5 d6 g6 a6 d7 g7 a7", 0.13)},
           {0, air(200, 2600, 1.9, 0.6), 0.6},
           {0.3, sparkle(40, 1.5, 84, true), 0.4}},
          0.8,
          2.2}},
        {"compositionSE_2",
         {{{0, notes(woodBlock, "X . x", 0.09), 0.6},
           {0.02, notes(glockenspiel, "d6 a5 d6 a6 - -", 0.09)},
           {0.1, notes(horns, "d4+a4 - d4+a4+d5 - - -", 0.09), 0.6}},
          0.9}},
        {"compositionSE_3",
         {{{0, hit(bigDrum, 64)},
           {0, notes(handBell, "d5+a5 . g5+d6 . a5+d6+a6", 0.12)},
           {0.4, notes(choir, "d5+a5 - - -", 0.15), 0.5},
           {0.3, sparkle(24, 0.8), 0.5}},
          1.2}},
        {"compositionSE_4", {{{0, notes(towerBell, "d4", 0.5)}, {0, air(300, 1600, 0.8), 0.5}}, 1, 1.8}},
        {"compositionSE_5", {{{0, notes(handBell, "a5 d6 a6+d7", 0.12)}, {0.1, sparkle(24, 0.9), 0.5}}, 1}},
        {"compositionSE_6", {{{0, notes(glockenspiel, "g5 a5 d6 g6", 0.07)}, {0.2, sparkle(6, 0.3), 0.4}}, 0.4, 0.9}},

        // Blows
        {"attackSE_sword",
         {{{0, air(1400, 4200, 0.16, 0.4), 0.9}, {0.1, notes(glass, "g6", 0.1, 0.9), 0.5}, {0.1, hit(snare, 64), 0.5}},
          0.3}},
        {"attackSE_hammer",
         {{{0, air(300, 900, 0.16, 0.8), 0.8}, {0.12, hit(bigDrum, 66, 1)}, {0.12, hit(woodBlock, 50, 1), 0.7}}, 0.3}},
        {"attackSE_spear",
         {{{0, air(900, 5200, 0.13, 0.3), 0.9}, {0.09, hit(snare, 70), 0.6}, {0.09, hit(woodBlock, 68), 0.6}}, 0.3}},
        {"attackSE_bow",
         {{{0, notes(guitar, "d3", 0.05, 1), 0.7},
           {0.03, air(3800, 1600, 0.25, 0.3), 0.7},
           {0.24, hit(woodBlock, 66), 0.8}},
          0.2}},
        {"attackSE_staff",
         {{{0, air(500, 1800, 0.2, 0.6), 0.6},
           {0.08, notes(handBell, "a5", 0.1, 0.9), 0.8},
           {0.08, hit(frameDrum, 66), 0.7}},
          0.5}},
        {"attackSE_horn", {{{0, notes(postHorn, "a4 d5 -", 0.07, 1), 0.8}, {0.1, hit(frameDrum, 62, 1)}}, 0.4}},
        {"attackSE_claw",
         {{{0, air(2600, 900, 0.1, 0.5, 1)},
           {0.06, air(3000, 1000, 0.1, 0.5, 2)},
           {0.12, air(3400, 1100, 0.12, 0.5, 3)},
           {0.08, hit(frameDrum, 68), 0.6}},
          0.2}},
        {"attackSE_wing",
         {{{0, air(250, 700, 0.2, 0.8)}, {0.16, air(700, 250, 0.25, 0.8)}, {0.2, hit(frameDrum, 60), 0.6}}, 0.3}},
        {"attackSE_fist",
         {{{0, air(200, 500, 0.15, 0.8), 0.7},
           {0.1, hit(bigDrum, 60, 1), 1.1},
           {0.1, notes(crackedBell, "d4", 0.2), 0.5}},
          0.5,
          1}},
        {"attackSE_bell", {{{0, notes(handBell, "d5", 0.2, 1)}, {0, hit(frameDrum, 64), 0.8}}, 0.5, 0.9}},
        {"attackSE_splash",
         {{{0, bubbles(10, 0.3, 300)}, {0, air(2400, 500, 0.3, 0.9), 0.8}, {0, hit(frameDrum, 66), 0.5}}, 0.2}},

        // Support
        {"skillSE_heal",
         {{{0, notes(harp, "d5 g5 a5 d6 a5 d6", 0.08)},
           {0.1, notes(choir, "d5+a5 - - - -", 0.12), 0.5},
           {0.1, sparkle(14, 0.7), 0.4}},
          1}},
        {"skillSE_raise",
         {{{0, notes(frameDrum, "x x X", 0.1), 0.8},
           {0, notes(horns, "d4 g4 a4+d5 - -", 0.1, 0.9)},
           {0, air(300, 2400, 0.6), 0.4}},
          0.7}},
        {"skillSE_lower", {{{0, notes(bassoon, "a4 g4 d4 - eb4 d4", 0.1)}, {0, air(2000, 250, 0.7), 0.6}}, 0.4}},
        {"skillSE_shield",
         {{{0, hit(frameDrum, 55, 1)},
           {0, notes(handBell, "d5+a5+d6", 0.5)},
           {0, backwards(notes(glass, "a6", 0.1)), 0.2}},
          1,
          1.4}},
        {"skillSE_revive",
         {{{0, notes(towerBell, "d4", 0.3), 0.6},
           {0.15, notes(musicBox, "d5 g5 a5 d6 g6 a6 d7", 0.08)},
           {0.3, notes(choir, "d5+a5 - - - - -", 0.14), 0.6}},
          1.2,
          2}},
    };
}

// The texture of an element at a chosen length, without echo or cut, which the skill around it
// adds. A name that matches none of the comparisons gets the last texture; "dark" is served that
// way, so a new element needs a line above it.
Effect element(const std::string& name, double seconds) {
    const int count = static_cast<int>(seconds * 16);
    // Grains begin within the first four fifths of the time, which leaves the rest for the last
    // ones to die away. For 0.7 seconds that is 11 grains in 0.56.
    const double half = seconds * 0.8;
    if (name == "fire") return {{{0, air(300, 900, seconds, 0.9)}, {0, crackle(count, half), 0.5}}};
    if (name == "tree") return {{{0, leaves(count * 2, half)}, {0, notes(marimba, "d5 g5 a5 d6", seconds / 8), 0.4}}};
    if (name == "water") return {{{0, bubbles(count, half), 0.7}, {0, air(700, 1600, seconds, 0.5), 0.5}}};
    if (name == "light") return {{{0, sparkle(count, half, 81), 0.8}, {0, notes(handBell, "d6+a6", seconds), 0.5}}};
    return {{{0, air(160, 420, seconds, 0.3), 1.2},
             {0, notes(crackedBell, "d4", seconds), 0.4},
             {0, glide(90, 60, seconds, 1.5), 0.5}}};
}

} // namespace

std::map<std::string, std::function<Signal()>> effects() {
    std::map<std::string, std::function<Signal()>> all;
    for (const auto& [name, effect] : table()) all[name] = effect;
    // Five elements times five moments make 25 entries, such as "skillSE_fire_invoke". Assigning
    // by name replaces what is there, so a row of the table with one of these names would be lost.
    for (const std::string name : {"fire", "tree", "water", "light", "dark"}) {
        const std::string start = "skillSE_" + name + "_";
        // The element is a mix already, and here it is evened again as one sound, so that elements
        // come out alike in strength however many grains or bells they are made of.
        all[start + "invoke"] = Effect{{{0, element(name, 0.7), 0.8},
                                        {0, notes(glass, "d5 a5 d6", 0.1, 0.5), 0.6},
                                        {0, air(300, 1800, 0.7, 0.8), 0.4}},
                                       0.9};
        // The element follows 0.05 seconds after the gust and the drum. The cut matters for
        // elements with a bell, which rings longer than the time it is given.
        all[start + "emit"] =
            Effect{{{0, air(500, 2400, 0.25, 0.6), 0.8}, {0.05, element(name, 0.4), 0.8}, {0, hit(frameDrum, 64), 0.5}},
                   0.4,
                   0.7};
        all[start + "bullet"] = Effect{{{0, air(2600, 700, 0.4, 0.4), 0.9}, {0, element(name, 0.3), 0.5}}, 0.2, 0.6};
        all[start + "explode"] = Effect{
            {{0, hit(bigDrum, 62, 1), 1.1}, {0, air(1800, 200, 0.6, 1.1)}, {0.03, element(name, 0.6)}}, 0.9, 1.2};
        // Two runs of the element overlap, the second from 0.25 seconds on. There is no cut, so
        // what rings dies away with the echo.
        all[start + "shower"] = Effect{{{0, element(name, 0.9)},
                                        {0.25, element(name, 0.7), 0.8},
                                        {0.1, air(2200, 500, 0.9, 0.8), 0.7},
                                        {0.45, hit(bigDrum, 64), 0.8}},
                                       0.9};
    }
    return all;
}

} // namespace sample::sound
