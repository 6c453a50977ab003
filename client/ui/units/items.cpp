/*
 * Turns an item type and an id into a name, a line of text or a picture. Units and evolution items
 * are told apart by their id, and their names come from the master tables. The other kinds are
 * found by type alone in one fixed table, and their id is ignored.
 */
#include "client/ui/units/items.h"

#include "client/database/model/units.h"
#include "client/language/getString.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ItemType.h"
#include "client/utils/TextUtil.h"

#include <algorithm>

namespace {

struct Kind {
    int type;
    const char *name, *picture;
};
// One row serves both the name and the picture, so a kind added here gets both. The name is a key
// for getString() and not yet the text that is shown.
constexpr Kind KINDS[] = {
    {ItemType::GOLD, "ゴルド", "iconItm_Gold"},
    {ItemType::ORB, "オーブ", "iconItm_orb"},
    {ItemType::FRIEND_POINT, "フレンドポイント", "iconItm_treasureBox"},
    {ItemType::MEDAL, "メダル", "union_coin"},
};

std::string textureName(int itemType, int itemId) {
    if (itemType == ItemType::EVOLUTION_ITEM) return "iconEvItem_" + TextUtil::fixDigit(std::to_string(itemId), 2);
    const auto* const kind = std::ranges::find(KINDS, itemType, &Kind::type);
    return kind == std::end(KINDS) ? "" : kind->picture;
}

} // namespace

std::string itemName(int itemType, int itemId) {
    // An id without a row gives an empty name, as an unknown type does.
    const auto nameOf = [](const auto& row) { return row ? row->name : ""; };
    if (itemType == ItemType::UNIT) return nameOf(MUnitModel::findone({{"mst_unit_id", itemId}}));
    if (itemType == ItemType::EVOLUTION_ITEM)
        return nameOf(MEvolutionItemModel::findone({{"mst_evolution_item_id", itemId}}));
    const auto* const kind = std::ranges::find(KINDS, itemType, &Kind::type);
    return kind == std::end(KINDS) ? "" : getString(kind->name);
}

std::string itemText(int itemType, int itemId, int itemNum) {
    return itemName(itemType, itemId) + " " + getString("×{0}", TextUtil::formatToCurrencyString(itemNum));
}

std::shared_ptr<ImageWrapper> evolutionItemImage(int itemId) {
    return commonImage(textureName(ItemType::EVOLUTION_ITEM, itemId));
}

std::shared_ptr<stage::DisplayObject> itemPicture(int itemType, int itemId, double size) {
    if (itemType == ItemType::UNIT) {
        // The icon needs a unit record, so one is made up with just the id and level 1.
        const auto icon = stage::make<UnitIcon>(TUserUnitModelData{.mst_unit_id = itemId, .level = 1});
        icon->setScale(size / UnitIcon::UNIT_ICON_WIDTH);
        // Here the icon is only a picture, so touches are left to whatever it is placed on.
        icon->setTouchable(false);
        return icon;
    }
    const auto image = commonImage(textureName(itemType, itemId));
    image->setWidth(size);
    image->setHeight(size);
    return image;
}
