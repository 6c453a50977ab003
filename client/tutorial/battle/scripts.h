// The two battles, each told from top to bottom in its own file.
#pragma once

#include <memory>

class BattleContext;
class BattleScript;

[[nodiscard]] std::shared_ptr<BattleScript> makeFirstBattleScript(BattleContext& context);
[[nodiscard]] std::shared_ptr<BattleScript> makeSecondBattleScript(BattleContext& context);
