// An effect that plays on the effect layer and removes itself.
#pragma once

#include "stage/base/geometry.h"

#include <memory>
#include <string>

class BattleContext;
class SkeletalAnimation;

class LimitedSkillEffectAnimation final {
public:
    struct Effect {
        stage::Point place;
        int skillEffectId = 0; // of the catalogue; 0 without `animationData`: there is no effect
        std::string startMotionName = "start", endMotionName;
        std::string armatureName;                         // empty: the first of the pack
        std::shared_ptr<SkeletalAnimation> animationData; // in place of the id's
        bool isPlayerSide = true;                         // else mirrored
    };

    static void play(BattleContext& context, Effect effect);
    // The last motion of any figure, on whatever layer: it goes when that has ended, or at once if it cannot be played.
    static void playOut(const std::shared_ptr<SkeletalAnimation>& animation, const std::string& motion);
    LimitedSkillEffectAnimation() = delete;
};
