/*
 * Lists a recipe for each mp3 of the music, the effects and the voices. Listing only stores
 * closures; record runs when a recipe's function is called. Both forms of record level the sound
 * before encoding it, and music has its end closed or faded before that.
 */
#include "sample/content/Recipe.h"
#include "sample/content/sounds/effects.h"
#include "sample/content/sounds/music.h"
#include "sample/content/sounds/voices.h"

namespace sample {

using namespace sound;

namespace {

stage::Bytes record(const Track& track) {
    const Song song = track.song();
    Stereo music = play(song);
    if (track.loops)
        closeLoop(music, seconds(song));
    else
        fadeOut(music, seconds(song));
    master(music, -16);
    return mp3(music, track.loops);
}

stage::Bytes record(Signal sound) {
    trim(sound);
    master(sound, -16);
    return mp3(sound);
}

} // namespace

std::vector<Recipe> soundRecipes() {
    std::vector<Recipe> recipes;
    const auto add = [&recipes](const std::string& path, std::function<stage::Bytes()> cook) {
        recipes.push_back({{path}, [cook = std::move(cook)] { return std::vector<stage::Bytes>{cook()}; }});
    };
    for (const Track& track : tracks) add("sound/" + track.name + ".mp3", [&track] { return record(track); });
    for (const auto& [name, effect] : effects())
        add("sound/se/" + name + ".mp3", [make = effect] { return record(make()); });
    for (const auto& [path, voice] : voices()) {
        // The voice is copied because the map from voices() is gone after this loop, while the
        // recipe may run much later.
        add(path + ".mp3", [it = voice] { return record(speak(it.speaker, it.line)); });
        recipes.back().told = voice.line;
    }
    return recipes;
}

} // namespace sample
