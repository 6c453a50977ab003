// What covers the stage while a battle loads: the guide, a turning icon and a tip.
#pragma once

#include "client/ui/widgets/wrappers.h"

class BattleLoadingView final : public SpriteWrapper {
public:
    BattleLoadingView();
};
