// What a battle loads, in batches by kind. Only the waves from the current one on count.
#pragma once

#include <cstddef>
#include <functional>

class BattleContext;

[[nodiscard]] std::size_t batchCount();
// One at a time. A batch without files calls back at once; after a failed download it waits for the player's retry.
void loadBatch(BattleContext& context, std::size_t index, std::function<void()> loaded);
