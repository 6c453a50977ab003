// What a player's card and the rows of the friend lists have in common.
#pragma once

#include "client/ui/widgets/sliced.h"

class UnitIcon;
struct LeaderUnit;

[[nodiscard]] Scale9Texture friendStrip(std::string_view picture = "baseFriendStrip_9pts_usual");

// With its level. It is empty for a unit that the master data does not know, and takes no touches.
[[nodiscard]] std::shared_ptr<UnitIcon> leaderIcon(const LeaderUnit& player);
