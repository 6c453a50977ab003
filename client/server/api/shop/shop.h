// What orbs, friend points and medals are spent on, and how orbs are bought. All that an answer changes is stored
// before the caller hears of it.
#pragma once

#include "client/database/data/shop.h"
#include "client/server/core/APIBase.h"

#include <set>
#include <vector>

// The units that a draw has brought, in their order, and which of their masters the player had never owned.
struct DrawnUnits {
    struct Unit {
        int masterId = 0, userUnitId = 0;
    };
    std::vector<Unit> units;
    std::set<int> newMasterIds;

    [[nodiscard]] static DrawnUnits in(const stage::Value& answer);
};

class ExecuteGachaAPI final : public UpdateRequestAPIBase {
public:
    // `errorCallback` runs when the offer has ended, before the player is told so.
    ExecuteGachaAPI(MGachaModelData masterGachaData, int executeCount, Callback completeCallback = nullptr,
                    std::function<void()> errorCallback = nullptr);

private:
    [[nodiscard]] bool isPriceKept() const override;
    [[nodiscard]] bool isUsable() const override { return !data()["user_units"].items().empty(); }
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    MGachaModelData _masterGachaData;
    std::function<void()> _errorCallback;
};

class ExecMedalItemAPI final : public UpdateRequestAPIBase {
public:
    // `errorCallback` is the button of the alert that tells of a refusal.
    ExecMedalItemAPI(MMedalShopItemModelData shopItemData, Callback completeCallback,
                     std::function<void()> errorCallback);

private:
    [[nodiscard]] bool isPriceKept() const override;
    [[nodiscard]] bool isUsable() const override { return brings({"medal"}); }
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    MMedalShopItemModelData _shopItemData;
    std::function<void()> _errorCallback;
};

// What the shop does for one orb.
class OrbServiceAPIBase : public UpdateRequestAPIBase {
public:
    static constexpr int REQUIRED_ORB_COUNT = 1;

protected:
    struct Service {
        const char *file, *member; // of the answer: the new value
        int limitErrorNo;
        void (*mirror)(int value);
    };
    OrbServiceAPIBase(const Service& service, Callback completeCallback);

private:
    [[nodiscard]] bool isUsable() const final { return brings({_service.member}); }
    void okStatusProcess() final;
    bool ngStatusProcess() final { return errorNo() == _service.limitErrorNo && showShortage(); }

    Service _service;
};

class ExecuteItemStaminaRecoverAPI final : public OrbServiceAPIBase {
public:
    explicit ExecuteItemStaminaRecoverAPI(Callback completeCallback);
};

class ExecuteItemBoxExtendAPI final : public OrbServiceAPIBase {
public:
    explicit ExecuteItemBoxExtendAPI(Callback completeCallback);
};

// Hands in a receipt of the store. The callback hears refusals too, and may post again. A receipt that no buyer waits
// for fails unseen, with an empty answer, or it could lock out whoever has paid.
class ExecutePaymentAPI final : public UpdateRequestAPIBase {
public:
    static constexpr const char* FILE = "exec_payment";
    ExecutePaymentAPI(const std::string& receipt, const Callback& completeCallback, bool hasBuyer);

private:
    [[nodiscard]] bool isUsable() const override;
    void okStatusProcess() override;
    bool ngStatusProcess() override;
    bool ioErrorHandler() override { return !_hasBuyer && tell({}); }
    bool tell(const stage::Value& answer);

    Callback _refused;
    const bool _hasBuyer;
};
