/*
 * Builds an armature, shows it on the given base and takes it away when its motion completes.
 */
#include "client/ui/widgets/SkeletalSimpleEffectAnimation.h"

#include "client/filesystem/SkeletalAssetManager.h"

std::shared_ptr<SkeletalAnimation>
SkeletalSimpleEffectAnimation::play(const SkeletalAssetManager& manager, SpriteWrapper& base, std::string_view dataName,
                                    std::string_view animationName, stage::Point place, std::string_view armatureName) {
    const std::shared_ptr<stage::Armature> armature = manager.buildArmature(dataName, armatureName);
    if (!armature) return nullptr;
    auto effect = base.addChild(stage::make<SkeletalAnimation>(armature));
    effect->setPosition(place.x, place.y);
    // Holds a plain pointer, because the effect owns the armature and a shared one would keep both
    // alive in a circle.
    armature->on<stage::MotionComplete>([it = effect.get()] { it->removeFromParent(true); });
    armature->play(animationName);
    return effect;
}
