// Writes what the stage reads: texture atlases, bitmap fonts and skeletal packs. The same input gives the same bytes.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/skeletal/data.h"

#include <string>
#include <vector>

namespace stage::pack {

struct Picture {
    std::string name;
    Pixels pixels;
    double pivotX = 0, pivotY = 0; // the point that lies on the bone, in this picture; only packs use it
    bool whole = false;            // never trimmed: it will be sliced, though its name does not say so
};

struct Atlas {
    Pixels sheet;
    std::string description; // JSON, for the ".xml" file beside the picture
};

// Trims transparent margins to one clear pixel, which keeps edges smooth, but never those of sliced textures ("…_9pt…",
// "…_3pt…"), and repeats the edge pixels of each region round it. Throws when the pictures do not fit on a sheet of
// this size, or when a name stands twice.
[[nodiscard]] Atlas packAtlas(std::vector<Picture> pictures, int largest = 2048);

struct Glyph {
    std::uint32_t codePoint = 0;
    Pixels pixels;
    double offsetX = 0, offsetY = 0; // from the pen and the top of the line
    double advance = 0;
};
struct Font {
    Pixels sheet;
    std::string description; // JSON, for the ".fnt" file beside the picture
};
[[nodiscard]] Font packFont(std::vector<Glyph> glyphs, double size, double lineHeight);

// A ".skel" file. Pictures are trimmed and their pivots moved along. Throws when something names what is not there.
[[nodiscard]] Bytes packSkeleton(const skeletal::Pack& pack, std::vector<Picture> pictures);

// What would make the game stand still or look broken: whatever keeps the pack from being built, slots that never show
// anything, motions that move nothing, and what `expected` asks for and the pack lacks. One sentence a finding.
struct Expected {
    std::string armature, motion;    // no motion: only the bones and slots are looked for
    std::vector<std::string> labels; // in this order; more may stand between them
    std::string next;                // "": nothing may follow
    bool loop = false;
    std::vector<std::string> bones, slots;
};
[[nodiscard]] std::vector<std::string> checkSkeleton(const skeletal::Pack& pack,
                                                     const std::vector<Expected>& expected = {});

// Straight alpha, as PNG asks for it.
[[nodiscard]] Bytes writePng(const Pixels& pixels);

} // namespace stage::pack
