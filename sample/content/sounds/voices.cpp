#include "sample/content/sounds/voices.h"

#include <fmt/format.h>

namespace sample::sound {

namespace {

const Speaker linde{&glockenspiel, 77, 0.1}, bronzo{&bassClarinet, 48, 0.12}, soldina{&mutedViolin, 62, 0.13},
    corie{&postHorn, 67, 0.085}, ferma{&cello, 52, 0.12}, horn{&bassoon, 57, 0.09};

// --- Lines that stand in no table ------------------------------------------------------------------------------------

const Voice said[] = {
    {"sound/voice/navi_voice_1.mp3", linde, "いらっしゃいませ！"},
    {"sound/voice/navi_voice_2.mp3", linde, "ゆっくり見ていってくださいね。"},
    {"sound/voice/navi_voice_3.mp3", linde, "それ、きれいですよね。"},
    {"sound/voice/navi_voice_4.mp3", linde, "お釣りの計算、任せてください！"},
    {"sound/voice/navi_voice_5.mp3", linde, "……あれ、合わない。"},
    {"sound/voice/navi_voice_6.mp3", linde, "おすすめは、ぜんぶです！"},
    {"sound/voice/navi_voice_7.mp3", linde, "親方には内緒ですよ。"},
    {"sound/voice/navi_voice_8.mp3", linde, "またどうぞ！"},
    {"sound/narration/narration_1.mp3", linde, "さあ、鐘を鳴らしに行きましょう！"},
    {"sound/narration/narration_2.mp3", ferma, "耳をすませて。……来ますよ。"},
    {"sound/narration/narration_3.mp3", bronzo, "腹ごしらえは、すんだか？"},
    {"tutorial/voice/21.mp3", linde, "やりましたね！"},
    {"tutorial/voice/49.mp3", linde, "みんなの音でしたね！"},
};

} // namespace

std::vector<Voice> voices() {
    return {std::begin(said), std::end(said)};
}

} // namespace sample::sound
