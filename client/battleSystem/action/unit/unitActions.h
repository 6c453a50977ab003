// The way from a plan to its picture.
#pragma once

#include "client/battleSystem/action/ActionBase.h"

struct Plan;

// The one of the nine unit actions that shows this plan; not yet started. It judges the flash, lands the plan on each
// target once and applies its after-effects; when it completes, stage, camera and time are as it found them.
[[nodiscard]] ActionPtr makeUnitAction(BattleContext& context, Plan plan, ActionBase::Callback completed);
