// The three companions among whom a new player chooses, as they stand at first from left to right.
#pragma once

#include <array>

struct Candidate {
    int unitId, attributeId;
    int introduction; // its talk scene
    const char* name;
};

inline constexpr std::array<Candidate, 3> CANDIDATES = {{
    {27, 2, 3, "[森のエルフ] リューネ"},
    {21, 1, 4, "[王国の騎士] カイル"},
    {24, 3, 5, "[従騎士] セシル"},
}};
