// The soul of one drawn unit, which flies from the orb to its place.
#pragma once

#include "client/ui/widgets/SkeletalAnimation.h"

struct MUnitModelData;

class GachaSoulAppearanceAnimation final : public SpriteWrapper {
public:
    enum SpoutType { SPOUT_TYPE_BLUE, SPOUT_TYPE_SILVER, SPOUT_TYPE_GOLD };

    // Blue for a unit that nobody knows. The destination lies on the central 960 points.
    GachaSoulAppearanceAnimation(const MUnitModelData* masterUnitModelData, stage::Point destinationPoint);
    void start();

    std::shared_ptr<SkeletalAnimation> skeletalAnimation;
    SpoutType spoutType = SPOUT_TYPE_BLUE;

private:
    stage::Point _destinationPoint;
};
