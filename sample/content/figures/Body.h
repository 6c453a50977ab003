// The parts of people that hair, clothes and arms are made of.
#pragma once

#include "sample/content/figures/Brush.h"
#include "sample/content/figures/Person.h"

namespace sample::figures {

inline constexpr Color leather = 0x7A4E30, steel = 0xDCE6EC, linen = 0xF4EEDC;

// Heads are drawn round their own middle, 36 in radius.
[[nodiscard]] Matrix headPlace(const Person& person);
void onHead(Puppet& it, const Person& person, Layer layer, const std::string& bone, const Draw& draw,
            const std::string& slot = "");

struct Sleeve {
    Color upper, lower, hand;
    double flare = 1; // of the cuff: above 1 it opens like a bell
    Color cuff = {0, 0};
};
void sleeves(Puppet& it, const Person& person, const Sleeve& sleeve);

struct Legwear {
    Color leg, shoe, cuff;
    double height = 1; // of the shoe: 1 up to the knee, 0 to the ankle
};
void legs(Puppet& it, const Person& person, const Legwear& wear);

[[nodiscard]] Shape torso(const Frame& frame);
[[nodiscard]] Shape belt(const Frame& frame, double width = 6);
// A hem that flares like the rim of a bell, from the waist down; wide as that many hips.
[[nodiscard]] Shape bellHem(const Frame& frame, double length, double flare);
// The hem as a piece of its own, swinging at the waist, with bands along its rim.
void skirt(Puppet& it, const Person& person, double length, double flare, const Color& color,
           const std::vector<std::pair<double, Color>>& bands = {});
void cloak(Puppet& it, const Person& person, double length, double width, const Color& color, const Color& lining,
           const std::vector<Knot>& hem = {});

// The bright trace of a blow, before the figure. It shows only while a motion lets it shine.
void swing(Puppet& it, const Color& color, double radius = 78);

} // namespace sample::figures
