// What effects are made of: light, sound made visible, and small things that fly about.
#pragma once

#include "sample/content/draw/Drawing.h"
#include "sample/content/draw/Icons.h"
#include "sample/content/effects/Show.h"

#include <string>

namespace sample::effects::pieces {

[[nodiscard]] std::string code(const Color& color); // for the names of pieces

// Light, added to what lies behind.
[[nodiscard]] Piece glow(double radius, const Color& color);
[[nodiscard]] Piece ring(double radius, double width, const Color& color);       // a tone
[[nodiscard]] Piece jaggedRing(double radius, double width, const Color& color); // a tone that hurts
[[nodiscard]] Piece rays(double radius, int count, const Color& color);
[[nodiscard]] Piece beam(double width, double height, const Color& color);   // rises from its foot
[[nodiscard]] Piece streak(double length, double width, const Color& color); // lies to the right of its head
[[nodiscard]] Piece twinkle(double radius, const Color& color = colors::white);

// Things.
[[nodiscard]] Piece solid(const std::string& name, double width, double height, Drawing draw, double density = 1);
[[nodiscard]] Piece picture(const std::string& name, const Icon& icon, double size);
[[nodiscard]] Piece veil(const Color& color); // over the whole screen
[[nodiscard]] Piece smoke(double radius, const Color& color);
[[nodiscard]] Piece flame(double height, const Color& color);
[[nodiscard]] Piece leaf(double length, const Color& color);
[[nodiscard]] Piece petal(double length, const Color& color);
[[nodiscard]] Piece droplet(double height, const Color& color);
[[nodiscard]] Piece shard(double height, const Color& color);
[[nodiscard]] Piece note(double height, const Color& color);
[[nodiscard]] Piece bell(double height, const Color& color = 0xF0BC4A);
[[nodiscard]] Piece dot(double radius, const Color& color);

// Letters as in the title: a dark line, a rim of gold, and a rim that holds them all.
struct Words {
    double size = 60;
    Color top = colors::white, bottom = 0xFFA21E;
    Color line = 0x7A2A1A, rim = 0xFFD98A, outer = 0x26356E;
};
[[nodiscard]] Piece words(const std::string& text, const Words& style = {});
[[nodiscard]] Piece wordsOfLight(const std::string& text, const Words& style = {}); // flashes over them

// One letter after the other pops up. Their rims lie below all of them, so that neighbours never cover each other.
struct Spelling {
    double at = 0, apart = 0.06;
    double x = 0, y = 0; // of the middle
    double tight = 0.98; // from letter to letter, in their size
};
void spell(Act& it, const std::string& text, const Words& style, const Spelling& how);
void letter(Act& it, const std::string& text, const Words& style, bool rims, const Move& move);

} // namespace sample::effects::pieces
