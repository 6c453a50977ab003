// A battle's music, sounds and voices, by the ids and names that the master rows give. What is missing stays silent.
#pragma once

#include <string>
#include <string_view>

class VantorAssetManager;
struct MActiveSkillClientDataModelData;

class BattleSoundUtil final {
public:
    enum VoiceType {
        VOICE_TYPE_INVOKE_SKILL_1 = 1,
        VOICE_TYPE_INVOKE_SKILL_2,
        VOICE_TYPE_ATTACK,
        VOICE_TYPE_CRITICAL,
        VOICE_TYPE_DAMAGE,
        VOICE_TYPE_WIN
    };
    static constexpr const char *SKILL_TYPE_INVOKE = "invoke", *SKILL_TYPE_EXPLODE = "explode",
                                *SKILL_TYPE_BULLET = "bullet", *SKILL_TYPE_SHOWER = "shower", *SKILL_TYPE_EMIT = "emit";

    explicit BattleSoundUtil(VantorAssetManager& assets) : _assets(assets) {}

    void playBattleSE(int soundId) const;
    void playBattleBGM(int soundId) const;
    void playUnitVoice(const std::string& unitFileId, VoiceType type) const;
    void playSkillSE(const MActiveSkillClientDataModelData& skill, const char* key) const;
    void playAbnormalStateSE(int abnormalStatusType) const;

private:
    VantorAssetManager& _assets;
};
