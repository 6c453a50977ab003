// The legend of the three marks that an enemy can wear. Touches pass through it, to the talk below.
#pragma once

#include "client/ui/widgets/wrappers.h"

class BattleContext;

class TutorialTargetMarkDescription final : public SpriteWrapper {
public:
    explicit TutorialTargetMarkDescription(const BattleContext& context);
};
