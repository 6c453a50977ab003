/*
 * Keeps icons by key and hands out one that has no parent, making another when all of that key are
 * in use. The caller must give an icon its parent before the next request, or the same one is
 * handed out twice.
 */
#include "client/ui/page/union/bbs/BBSBalloonIconPool.h"

#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/buttons.h"
#include "client/utils/ItemType.h"

namespace {

template <class Icons, class Make> auto freeOrNew(Icons& icons, const typename Icons::key_type& key, Make make) {
    for (auto [it, end] = icons.equal_range(key); it != end; ++it)
        if (!it->second->parent()) return it->second;
    return icons.emplace(key, make())->second;
}

} // namespace

std::shared_ptr<UnitIcon> BBSBalloonIconPool::getUnitIcon(int mstUnitId) {
    const auto icon = freeOrNew(_unitIcons, mstUnitId,
                                [=] { return stage::make<UnitIcon>(TUserUnitModelData{.mst_unit_id = mstUnitId}); });
    // A reused icon may still carry the listener of its last balloon, which would report the wrong
    // unit.
    icon->off<LongTouched>();
    return icon;
}

std::shared_ptr<stage::DisplayObject> BBSBalloonIconPool::getItemIcon(int itemType, int itemId) {
    // Evolution items are told apart by id; the other types share one key each, with -1.
    return freeOrNew(_itemIcons, {itemType, itemType == ItemType::EVOLUTION_ITEM ? itemId : -1},
                     [=] { return itemPicture(itemType, itemId, ITEM_ICON_SIZE); });
}

void BBSBalloonIconPool::dispose() {
    for (const auto& [key, icon] : std::exchange(_unitIcons, {})) icon->dispose();
    for (const auto& [key, icon] : std::exchange(_itemIcons, {})) icon->dispose();
}
