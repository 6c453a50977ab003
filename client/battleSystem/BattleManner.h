// What differs between battles only in their picture. The defaults are the ordinary battle.
#pragma once

#include <string>
#include <vector>

struct BattleManner {
    // --- Loading ---
    bool loadingView = true;
    std::vector<std::string> furtherSounds; // paths
    bool backgroundsAfterLoading = false;   // else the opening shows them
    double partyStartX = -300;              // of place 1; each further place stands 100 behind

    // --- Turns ---
    bool controls = true; // pause, automatic battle and the friend's icon; without them the battle cannot be paused
    bool orderIcons = true;
    bool killerCircles = true;
    bool fallenHideWithCommand = true; // those shown for a revive; else only when a target is taken
    bool waitsForDrops = false;        // the next turn, until all drops lie
    bool collectsDrops = true;
    bool bannersOnTop = true; // "win" and "lose" on the effect layer; else at its bottom

    // --- Blows ---
    struct HurtVoices {
        bool weapons = true; // normal attacks, melee and ranged skills
        bool magic = true, breath = true;
    };
    HurtVoices hurtVoices;
    bool rangedBackgroundAtInvoke = false; // else after the charge
    double meleeSkillCameraReturn = 0.1;   // seconds
    enum class BreathEnd { EmitEnded, Damage, ScriptGoesOn };
    BreathEnd breatherRests = BreathEnd::EmitEnded; // when it goes back to "wait"
    bool breathShowsHurt = true; // else only sound, explosion and spark: no voice, number, motion, death or drop
};
