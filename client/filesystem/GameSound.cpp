/*
 * Keeps the channels that were started, one list for each kind, and the volumes beside them in one
 * state for the whole run. Both music and single sounds go through start(), which files the
 * channel, and stop() empties a list again. Stopping leaves the last music and its name in the
 * state, and from these restartBGM() begins anew. Volumes come from the player's settings when the
 * state is made, and go back there with each setVolume().
 */
#include "client/filesystem/GameSound.h"

#include "client/base/ApplicationController.h"
#include "client/base/Run.h"
#include "client/database/model/device.h"
#include "client/utils/MathUtil.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

using Channel = GameSound::Channel;
using Kind = GameSound::Kind;
using Settings = TUserGameSettingModelData;

// Must keep the order of Kind, which serves as the index here, in volumes and in ringing: SE is 1
// and so finds se_volume.
constexpr double Settings::*COLUMNS[] = {&Settings::bgm_volume, &Settings::se_volume, &Settings::voice_volume};

struct State {
    stage::SoundPtr music; // the last that was started
    std::string musicName;
    bool isMusicPlaying = false;
    std::array<std::vector<Channel>, 3> ringing; // in the order in which they were started
    std::array<double, 3> volumes{};

    State() {
        for (std::size_t kind = 0; kind < volumes.size(); ++kind)
            volumes[kind] = TUserGameSettingModel::getValue(COLUMNS[kind]);
    }
};
// Made with the first sound: the store must be open by then.
State& state() {
    return runState<State>();
}

void stop(Kind kind) {
    // The list is emptied before the first channel stops, so a Complete handler that erases from
    // it cannot disturb this loop.
    for (const Channel& channel : std::exchange(state().ringing[kind], {})) channel->stop();
}

Channel start(Kind kind, const stage::SoundPtr& sound) {
    Channel channel =
        sound->play(kind == GameSound::BGM ? stage::Sound::Endless : stage::Sound::Once, state().volumes[kind]);
    if (channel) state().ringing[kind].push_back(channel);
    return channel;
}

} // namespace

void GameSound::playBGM(const std::string& name, const stage::SoundPtr& sound) {
    if (!sound || (state().isMusicPlaying && state().musicName == name)) return;
    stop(BGM);
    if (!ApplicationController::isActive() || !start(BGM, sound)) return;
    // Reached only with a channel, so a start that fails leaves the earlier music for
    // restartBGM().
    state().music = sound;
    state().musicName = name;
    state().isMusicPlaying = true;
}

void GameSound::stopBGM() {
    if (state().ringing[BGM].empty()) return;
    stop(BGM);
    state().isMusicPlaying = false;
}

void GameSound::restartBGM() {
    if (!state().music || !ApplicationController::isActive()) return;
    stopBGM();
    if (start(BGM, state().music)) state().isMusicPlaying = true;
}

bool GameSound::isBGMPlaying() {
    return state().isMusicPlaying;
}

const std::string& GameSound::currentBGMName() {
    return state().musicName;
}

Channel GameSound::play(Kind kind, const stage::SoundPtr& sound) {
    if (!sound || !ApplicationController::isActive()) return nullptr;
    const Channel channel = start(kind, sound);
    if (channel) {
        // The handler holds a bare pointer, as a shared one would let the channel keep itself
        // alive. It is only compared, never followed.
        channel->on<stage::SoundChannel::Complete>([kind, ended = channel.get()] {
            std::erase_if(state().ringing[kind], [&](const Channel& it) { return it.get() == ended; });
        });
    }
    return channel;
}

void GameSound::stopAllSEAndVoice() {
    stop(SE);
    stop(VOICE);
}

std::size_t GameSound::playingCount(Kind kind) {
    return static_cast<std::size_t>(std::ranges::count_if(state().ringing[kind], &stage::SoundChannel::isPlaying));
}

double GameSound::volume(Kind kind) {
    return state().volumes[kind];
}

void GameSound::setVolume(Kind kind, double value) {
    // Kept between 0 and 1, so 1.5 becomes 1. Channels already ringing are changed below; later
    // ones get the value in start().
    state().volumes[kind] = range(value, 0, 1);
    TUserGameSettingModel::setValue(COLUMNS[kind], state().volumes[kind]);
    for (const Channel& channel : state().ringing[kind]) channel->setVolume(state().volumes[kind]);
}
