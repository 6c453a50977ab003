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
    if (track.loops) closeLoop(music, seconds(song));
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
    for (const Track& track : tracks)
        recipes.push_back({{"sound/" + track.name + ".mp3"}, [&track] { return std::vector{record(track)}; }});
    for (const auto& [name, effect] : effects())
        recipes.push_back({{"sound/se/" + name + ".mp3"}, [effect] { return std::vector{record(effect())}; }});
    for (const Voice& voice : voices())
        recipes.push_back({{voice.path}, [voice] { return std::vector{record(speak(voice.speaker, voice.line))}; }});
    return recipes;
}

} // namespace sample
