/*
 * Shows a cut-in by building one sprite at the centre of the screen with two animations in it: a
 * background chosen from the skill, and a figure whose slots are filled with the unit's picture.
 * The picture is looked up first, so a missing one is logged and nothing is added to the stage.
 * Both animations are started together, and a timer takes the whole sprite away.
 */
#include "client/battleSystem/components/CutInAnimation.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/rules/constants.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/utils/SimpleTimer.h"

#include <algorithm>

namespace {

constexpr const char* PACK = "cutin";
constexpr double MILLISECONDS = 1000;
constexpr std::size_t PICTURE_SLOTS = 2;
constexpr double PICTURE_PIVOT = 256;

// The kind of skill goes before its attribute, so a healing skill of fire still gets the healing
// background. The buff test is a range and relies on the order of the values in ActiveSkillType.
// Otherwise a skill attribute of 0 falls back to the unit's own: with a WATER unit that gives
// "cutin_bg_water".
const char* backgroundOf(const MUnitModelData& unit, const MActiveSkillModelData& skill) {
    const int type = skill.skill_type;
    if (type == ActiveSkillType::HEAL || type == ActiveSkillType::REVIVE) return "cutin_bg_heal";
    if (type >= ActiveSkillType::ATTACK_UP && type <= ActiveSkillType::INVICIBLE) return "cutin_bg_buff";
    switch (skill.attribute > 0 ? skill.attribute : unit.def_attribute) {
    case Attribute::FIRE:
        return "cutin_bg_fire";
    case Attribute::PLANT:
        return "cutin_bg_wind";
    case Attribute::WATER:
        return "cutin_bg_water";
    case Attribute::LIGHT:
        return "cutin_bg_light";
    default:
        return "cutin_bg_dark";
    }
}

std::shared_ptr<SkeletalAnimation> buildUnitAnimation(const BattleContext& context, const stage::TexturePtr& picture) {
    auto animation = context.buildAnimation(PACK, "cutin_unit");
    if (!animation->armature()) return animation;
    auto& slots = animation->armature()->slots();
    // The smaller of the two counts bounds the loop, so an armature with a single slot is not
    // overrun, and slots beyond the second keep their own display.
    for (std::size_t i = 0; i < std::min(PICTURE_SLOTS, slots.size()); ++i) {
        const auto image = stage::make<ImageWrapper>(picture);
        image->setCorners({1, 0}, {0, 0}, {1, 1}, {0, 1}); // pictures look to the left, like the figures
        image->setPivot(PICTURE_PIVOT, PICTURE_PIVOT);
        slots[i].setDisplay(image);
    }
    return animation;
}

} // namespace

void CutInAnimation::show(BattleContext& context, const MUnitModelData& unit, const MActiveSkillModelData& skill,
                          bool isPlayerSide) {
    const std::string pictureName = unit.mst_unit_file_id + "_picture";
    const stage::TexturePtr picture = context.assets->getTexture(pictureName);
    if (!picture) return BattleContext::logFault("no picture \"" + pictureName + "\"");

    const auto cutIn = context.container->addChild(stage::make<SpriteWrapper>());
    cutIn->setName("cutIn");
    cutIn->setPosition(context.center.x, context.center.y);
    // Mirroring the parent turns background and figure together about the centre, so neither needs
    // to know the side.
    cutIn->setScaleX(isPlayerSide ? 1 : -1);
    BattleContext::play(*cutIn->addChild(context.buildAnimation(PACK, backgroundOf(unit, skill))), "Start");
    BattleContext::play(*cutIn->addChild(buildUnitAnimation(context, picture)), "Start");
    SimpleTimer([cutIn] { cutIn->removeFromParent(true); }, MILLISECONDS, context.life());
}
