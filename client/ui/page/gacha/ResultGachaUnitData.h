// One drawn unit, as the show and its result share it.
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"

#include <memory>
#include <vector>

class SkeletalAnimation;
class UnitIcon;

struct ResultGachaUnitData {
    int masterId = 0, userUnitId = 0;
    std::shared_ptr<const MUnitModelData> masterUnitModelData; // none when the master table lacks the unit
    std::shared_ptr<SkeletalAnimation> soulAnimation;          // moves from the show into the result
    // The result adds these.
    TUserUnitModelData userUnitModelData;
    std::shared_ptr<SkeletalAnimation> unitIconRevealingAnimation;
    std::shared_ptr<UnitIcon> unitIcon;
};
