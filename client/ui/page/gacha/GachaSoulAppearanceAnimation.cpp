#include "client/ui/page/gacha/GachaSoulAppearanceAnimation.h"

#include "client/base/ViewPort.h"
#include "client/battleSystem/rules/DropItemType.h"
#include "client/database/data/units.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/ItemType.h"
#include "client/utils/MathUtil.h"
#include "stage/loop/Tween.h"

GachaSoulAppearanceAnimation::GachaSoulAppearanceAnimation(const MUnitModelData* masterUnitModelData,
                                                           stage::Point destinationPoint)
    : _destinationPoint(destinationPoint) {
    const int type = masterUnitModelData ? DropItemType::getDropItemTypeByItemData(
                                               ItemType::UNIT, masterUnitModelData->mst_unit_id, masterUnitModelData)
                                         : DropItemType::UNIT_NORMAL;
    skeletalAnimation = addChild(VantorCommonAssetManager::instance().getItemAnimation(type, false));
    if (type == DropItemType::UNIT_RARE) spoutType = SPOUT_TYPE_SILVER;
    if (type == DropItemType::UNIT_SUPER_RARE || type == DropItemType::STATUS_UP_UNIT_RARE ||
        type == DropItemType::MATERIAL_UNIT_RARE)
        spoutType = SPOUT_TYPE_GOLD;
}

void GachaSoulAppearanceAnimation::start() {
    const auto jitter = [] { return MathUtil::getRandomNumber(-10, 9); };
    setAlpha(0);
    skeletalAnimation->playAll("start");
    stage::Tween::start(*this, 0.2, "easeInOut").alpha(1);
    stage::Tween::start(*this, 1, "easeInOut")
        .x(ViewPort::instance().horizontalPadding() + _destinationPoint.x + jitter())
        .y(_destinationPoint.y + jitter());
}
