// The kinds of skeletal packs, by the folder in which each lies.
#pragma once

#include <string_view>

// Names the folder that SkeletalAssetManager::enqueue() puts before a file name. The two are
// joined as they are, with ".skel" behind them, so each value must end in a slash: ITEM and
// "iconItm_gold" give "item/iconItm_gold.skel".
struct ResourceType final {
    static constexpr std::string_view BATTLE_EMBED = "animation/battle/";
    // Four constants share this value, so the folder alone does not tell which of them was meant.
    static constexpr std::string_view BATTLE_UNIT = "unit/";
    static constexpr std::string_view TUTORIAL_BATTLE_UNIT = "unit/";
    static constexpr std::string_view TUTORIAL_BATTLE_UNIT2 = "unit/";
    static constexpr std::string_view MY_PAGE_UNIT = "unit/";
    static constexpr std::string_view EFFECT = "material/";
    // Lies beneath EFFECT, as do the bullet, invoke and skill folders: EFFECT with "bullet/a"
    // leads to the same file as BULLET_EFFECT with "a".
    static constexpr std::string_view ADDITIONAL_EFFECT = "material/additionalEffect/";
    static constexpr std::string_view BULLET_EFFECT = "material/bullet/";
    static constexpr std::string_view INVOKE_EFFECT = "material/invokeEffect/";
    static constexpr std::string_view SKILL_BG_ANIMATION = "material/skillBgAnimation/";
    static constexpr std::string_view SKILL_SPECIAL_ANIMATION = "material/skillSpecialAnimation/";
    static constexpr std::string_view SKILL_EFFECT = "material/skillEffect/";
    static constexpr std::string_view SCENARIO_UNIT = "scenario/";
    static constexpr std::string_view GACHA = "animation/gacha/";
    static constexpr std::string_view UNIT_EFFECT_ANIMATION = "animation/unit/";
    static constexpr std::string_view ITEM = "item/";
    static constexpr std::string_view TUTORIAL_EFFECT = "animation/tutorial/";
    static constexpr std::string_view TITLE_ANIMATION = "ui/page/titlePage/";
    static constexpr std::string_view MY_PAGE_BG_ANIMATION = "animation/myPage/";
    static constexpr std::string_view UNION_EMBED = "animation/union/";
    ResourceType() = delete;
};
