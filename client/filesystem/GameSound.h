// What the player hears: one piece of music, effects and voices, each with a volume of its own. All asset managers
// share it, so any of them stops what another has started. While the game is hidden nothing starts.
#pragma once

#include "stage/sound/Sound.h"

#include <string>

class GameSound final {
public:
    enum Kind { BGM, SE, VOICE };
    using Channel = std::shared_ptr<stage::SoundChannel>;

    // Does nothing while this music plays. It stays remembered when it is stopped.
    static void playBGM(const std::string& name, const stage::SoundPtr& sound);
    static void stopBGM();
    static void restartBGM(); // from its beginning, also when it was stopped
    [[nodiscard]] static bool isBGMPlaying();
    [[nodiscard]] static const std::string& currentBGMName();

    // An effect or a voice, once. None when nothing can be heard.
    static Channel play(Kind kind, const stage::SoundPtr& sound);
    static void stopAllSEAndVoice();
    [[nodiscard]] static std::size_t playingCount(Kind kind);

    // From 0 to 1; the player's settings keep it.
    [[nodiscard]] static double volume(Kind kind);
    static void setVolume(Kind kind, double value);

    GameSound() = delete;
};
