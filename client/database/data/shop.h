// What can be drawn, bought and exchanged.
#pragma once

#include "stage/base/fields.h"

#include <string>

// Declares three flat records without methods for things on offer; numbers start at 0 and texts
// empty, and each FIELDS list names every member of its record.
struct MGachaModelData {
    int mst_gacha_id = 0, mst_gacha_category_id = 0, gacha_type = 0;
    std::string description;
    int num = 0, require_item_num = 0;
    std::string start_time, end_time;
};
FIELDS(MGachaModelData, mst_gacha_id, mst_gacha_category_id, gacha_type, description, num, require_item_num, start_time,
       end_time)

struct MChargeModelData {
    int mst_charge_id = 0;
    std::string product_id, product_name;
    int device_type = 0, price = 0, num = 0;
};
FIELDS(MChargeModelData, mst_charge_id, product_id, product_name, device_type, price, num)

struct MMedalShopItemModelData {
    int mst_medal_shop_item_id = 0;
    std::string description, image_file_id;
    int medal_num = 0, item_type = 0, item_id = 0, item_num = 0;
    // The times are texts and have to be parsed before they can be compared with a clock; empty
    // ones need their own case.
    std::string extra_value, start_time, end_time;
};
FIELDS(MMedalShopItemModelData, mst_medal_shop_item_id, description, image_file_id, medal_num, item_type, item_id,
       item_num, extra_value, start_time, end_time)
