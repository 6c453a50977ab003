// What can be drawn, bought and exchanged.
#pragma once

#include "client/database/TableModel.h"
#include "client/database/data/shop.h"

// Binds the tables of gachas, charges and medal shop items to their row types.
struct MGachaModel : TableModel<MGachaModelData, "mst_gacha"> {
    static constexpr int GACHA_TYPE_RARE = 1, GACHA_TYPE_FRIEND_POINT = 2;
};
// The values match those of TUserBasicModel, whose DEVICE_TYPE_DESKTOP has no counterpart here.
struct MChargeModel : TableModel<MChargeModelData, "mst_charge"> {
    static constexpr int DEVICE_TYPE_IOS = 1, DEVICE_TYPE_ANDROID = 2;
};
struct MMedalShopItemModel : TableModel<MMedalShopItemModelData, "mst_medal_shop_item"> {};
