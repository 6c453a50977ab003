// What effects are made of: light, sound made visible, and small things that fly about.
#pragma once

#include "sample/content/draw/Drawing.h"
#include "sample/content/draw/Icons.h"
#include "sample/content/effects/Show.h"

#include <string>

namespace sample::effects::pieces {

// Light, added to what lies behind.
[[nodiscard]] Piece glow(double radius, const Colour& colour);
[[nodiscard]] Piece ring(double radius, double width, const Colour& colour);       // a tone
[[nodiscard]] Piece jaggedRing(double radius, double width, const Colour& colour); // a tone that hurts
[[nodiscard]] Piece rays(double radius, int count, const Colour& colour);
[[nodiscard]] Piece beam(double width, double height, const Colour& colour);   // rises from its foot
[[nodiscard]] Piece streak(double length, double width, const Colour& colour); // lies to the right of its head
[[nodiscard]] Piece twinkle(double radius, const Colour& colour = colours::white);

// Things.
[[nodiscard]] Piece solid(const std::string& name, double width, double height, Drawing draw, double density = 1);
[[nodiscard]] Piece picture(const std::string& name, const Icon& icon, double size);
[[nodiscard]] Piece veil(const Colour& colour); // over the whole screen
[[nodiscard]] Piece smoke(double radius, const Colour& colour);
[[nodiscard]] Piece flame(double height, const Colour& colour);
[[nodiscard]] Piece leaf(double length, const Colour& colour);
[[nodiscard]] Piece petal(double length, const Colour& colour);
[[nodiscard]] Piece droplet(double height, const Colour& colour);
[[nodiscard]] Piece shard(double height, const Colour& colour);
[[nodiscard]] Piece note(double height, const Colour& colour);
[[nodiscard]] Piece bell(double height, const Colour& colour = 0xF0BC4A);
[[nodiscard]] Piece dot(double radius, const Colour& colour);

struct Words {
    double size = 60;
    Colour top = 0xFFFBEA, bottom = 0xF6C65E;
    Colour edge = colours::ink;
    double width = 0; // 0: as wide as the words may need
};
[[nodiscard]] Piece words(const std::string& text, const Words& style = {});
[[nodiscard]] Piece wordsOfLight(const std::string& text, const Words& style = {}); // flashes over them

} // namespace sample::effects::pieces
