/*
 * Turns sound ids, voice types and states into asset names and hands them to the asset manager.
 * Effects and music look their file name up in the stored quest rows, and an empty name ends the
 * call without a sound. A skill's sound goes by way of its JSON column to an id, and from there
 * the same way as other effects.
 */
#include "client/battleSystem/utils/BattleSoundUtil.h"

#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/data/columns.h"
#include "client/battleSystem/rules/constants.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/utils/MathUtil.h"

namespace {

int voiceNumber(BattleSoundUtil::VoiceType type) {
    switch (type) {
    case BattleSoundUtil::VOICE_TYPE_INVOKE_SKILL_1:
        return MathUtil::getRandomNumber(2, 3);
    case BattleSoundUtil::VOICE_TYPE_INVOKE_SKILL_2:
        return MathUtil::getRandomNumber(4, 5);
    default:
        // With VOICE_TYPE_ATTACK as 3, attack gives 6, critical 7, damage 8 and win 9.
        return 6 + type - BattleSoundUtil::VOICE_TYPE_ATTACK; // one each, in the order of the types
    }
}

} // namespace

void BattleSoundUtil::playBattleSE(int soundId) const {
    if (const std::string name = QuestRows::stored().fileName(soundId); !name.empty()) _assets.playSE(name);
}

void BattleSoundUtil::playBattleBGM(int soundId) const {
    if (const std::string name = QuestRows::stored().fileName(soundId); !name.empty()) _assets.playBGM(name);
}

void BattleSoundUtil::playUnitVoice(const std::string& unitFileId, VoiceType type) const {
    _assets.playVoice(unitFileId + "_" + std::to_string(voiceNumber(type)));
}

void BattleSoundUtil::playSkillSE(const MActiveSkillClientDataModelData& skill, const char* key) const {
    const stage::Value sounds = columnJson(skill.skill_sound_data);
    if (const int soundId = sounds[key].toInt32(); soundId != 0) playBattleSE(soundId);
}

void BattleSoundUtil::playAbnormalStateSE(int abnormalStatusType) const {
    constexpr const char* FROM_POISON_ON[] = {"questSE_4", "questSE_2", "questSE_1", "questSE_3", "questSE_5"};
    // A type below POISON wraps to a huge unsigned index, so the one check below catches both
    // ends.
    const auto index = static_cast<std::size_t>(abnormalStatusType - AbnormalStatusType::POISON);
    if (index < std::size(FROM_POISON_ON)) _assets.playSE(FROM_POISON_ON[index]);
}
