/*
 * Ties an armature to the stage's skeletal clock from construction until disposal.
 */
#include "client/ui/widgets/SkeletalAnimation.h"

#include "client/utils/SkeletalUtil.h"
#include "stage/Stage.h"

SkeletalAnimation::SkeletalAnimation(std::shared_ptr<stage::Armature> armature) : _armature(std::move(armature)) {
    setTouchGroup(true);
    if (!_armature) return;
    SkeletalUtil::setBlendMode(*_armature);
    addChild(_armature);
    stage::Stage::instance().skeletalClock().add(_armature);
}

void SkeletalAnimation::playAll(std::string_view motion) const {
    SkeletalUtil::gotoAndPlayAll(_armature, motion);
}

void SkeletalAnimation::dispose() {
    // The clock has to let go first, while the pointer still leads to the armature; after the
    // reset there would be nothing to name to it.
    if (_armature) stage::Stage::instance().skeletalClock().remove(*_armature);
    _armature.reset();
    SpriteWrapper::dispose();
}
