#include "client/native/adTrack/AdTrackManager.h"

namespace {

// The tracking service's numbers for the events.
constexpr int LTV_TAG_PURCHASE_ANDROID = 3835, LTV_TAG_TUTORIAL_CLEAR_ANDROID = 3834, LTV_TAG_NAME_INPUT_ANDROID = 3847,
              LTV_TAG_ACHIEVEMENT_LV_ANDROID = 3836;

} // namespace

void AdTrackManager::sendConversionWithStartPage() {
    platform<TrackingKit>()->sendConversion("default");
}

void AdTrackManager::sendLtvWithAdid(std::string_view scene, const std::string& itemId, int price,
                                     const std::string& name, int lv) {
    TrackingKit& service = *platform<TrackingKit>();
    int tag = 0;
    if (scene == LTV_PURCHASE) {
        tag = LTV_TAG_PURCHASE_ANDROID;
        if (!itemId.empty()) service.addParameter("_sku", itemId);
        if (price > 0) service.addParameter("_price", std::to_string(price));
    } else if (scene == LTV_TUTORIAL_CLEAR) {
        tag = LTV_TAG_TUTORIAL_CLEAR_ANDROID;
    } else if (scene == LTV_TUTORIAL_NAME_INPUT) {
        tag = LTV_TAG_NAME_INPUT_ANDROID;
        if (!name.empty()) service.addParameter("Name", name);
    } else if (scene == LTV_TUTORIAL_ACHIEVEMENT_LV) {
        tag = LTV_TAG_ACHIEVEMENT_LV_ANDROID;
        if (lv > 0) service.addParameter("Lv", std::to_string(lv));
    } else {
        return;
    }
    service.sendValue(tag, _customerId ? _customerId() : "");
}
