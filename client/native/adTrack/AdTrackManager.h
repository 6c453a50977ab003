// Tells the tracking service of installs and milestones. Nobody waits for it.
#pragma once

#include "client/base/Run.h"

#include <string>
#include <string_view>

// platform<TrackingKit>() is the way to that service. None is known here, so nothing leaves the game.
class TrackingKit {
public:
    virtual ~TrackingKit() = default;
    virtual void sendConversion(const std::string& /*startPage*/) {}
    virtual void addParameter(const std::string& /*name*/, const std::string& /*value*/) {} // to the next value event
    virtual void sendValue(int /*tag*/, const std::string& /*userId*/) {}
    virtual void startSession() {}

    struct Purchase {
        std::string eventName, action, label, orderId, sku, itemName;
        double price = 0;
        int quantity = 1;
        std::string currency;
    };
    virtual void sendPurchase(const Purchase& /*purchase*/) {}
};

class AdTrackManager final : public Singleton<AdTrackManager> {
public:
    static constexpr std::string_view LTV_PURCHASE = "purchase", LTV_TUTORIAL_CLEAR = "tutorialClear",
                                      LTV_TUTORIAL_NAME_INPUT = "nameInput",
                                      LTV_TUTORIAL_ACHIEVEMENT_LV = "achievementLv";

    // Asked at each event: the id changes when an account is made or taken over.
    void setCustomerIdSource(std::function<std::string()> source) { _customerId = std::move(source); }

    void sendConversionWithStartPage();
    // Each event takes only its own details: the item and its price, the name, or the rank.
    void sendLtvWithAdid(std::string_view scene, const std::string& itemId = "", int price = 0,
                         const std::string& name = "", int lv = 0);

private:
    friend Singleton;
    AdTrackManager() = default;

    std::function<std::string()> _customerId;
};
