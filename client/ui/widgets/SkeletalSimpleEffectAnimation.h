// An effect that plays once and is gone.
#pragma once

#include "client/ui/widgets/SkeletalAnimation.h"

class SkeletalAssetManager;

class SkeletalSimpleEffectAnimation final {
public:
    // Without an armature's name the first of the pack. It may be disposed before its end; one that repeats has to be,
    // or goes with its base. None when the pack is not loaded.
    static std::shared_ptr<SkeletalAnimation> play(const SkeletalAssetManager& manager, SpriteWrapper& base,
                                                   std::string_view dataName, std::string_view animationName,
                                                   stage::Point place = {}, std::string_view armatureName = {});
    SkeletalSimpleEffectAnimation() = delete;
};
