#include "client/ui/units/player/playerParts.h"

#include "client/database/data/friends.h"
#include "client/database/model/units.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/widgets/panels.h"

Scale9Texture friendStrip(std::string_view picture) {
    return {commonTexture(picture), {64, 64, 8, 8}};
}

std::shared_ptr<UnitIcon> leaderIcon(const LeaderUnit& player) {
    TUserUnitModelData unit = player.leaderUnit();
    // An unknown unit has no picture, and a level below nothing would look like a fault. Unit 0 is an empty icon.
    if (!MUnitModel::findone({{"mst_unit_id", unit.mst_unit_id}})) unit.mst_unit_id = 0;
    const auto icon = stage::make<UnitIcon>(std::move(unit));
    icon->setBottomLabelType("level");
    icon->setTouchable(false);
    return icon;
}
