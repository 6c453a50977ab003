// What the skills of one kind share: their color, what flies about, and whether it hurts.
#pragma once

#include "sample/content/effects/Pieces.h"

namespace sample::effects {

struct Force {
    std::string name;
    Color tone;  // of its light
    Piece thing; // what it is made of
    bool harms = true;
    double fall = 60;  // how the things come down again; less than 0: they rise
    double spin = 200; // degrees a flight
};

// All of these look to the right, as the player's side does.
void explode(Act& it, const Force& force);             // at the feet of each target
void emit(Act& it, const Force& force);                // a breath, from the mouth
void fly(Act& it, const Force& force, double size);    // a shot on its way, for ever
void strike(Act& it, const Force& force, double size); // where it arrives
void charge(Act& it, const Force& force, bool ends);   // light gathers in the caster

} // namespace sample::effects
