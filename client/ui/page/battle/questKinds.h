// The table of quest, event quest and union attack.
#pragma once

#include "client/battleSystem/QuestKind.h"

struct QuestData;

[[nodiscard]] QuestKind questKindOf(const std::shared_ptr<QuestData>& quest);
