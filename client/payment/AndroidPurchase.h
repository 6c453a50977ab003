// The four calls of the purchase extension by name. It passes the extension's PurchaseStatus events on.
#pragma once

#include "client/base/Run.h"
#include "client/native/purchase/PurchaseExtension.h"

// Turns the extension's generic answers into text and flags, and repeats its status events to its
// own listeners. The extension is shared, so the listener is registered for just as long as this
// object lives.
class AndroidPurchase final : public stage::Dispatcher {
public:
    AndroidPurchase() : _listener(_context->on(this, &AndroidPurchase::statusHandler)) {}
    ~AndroidPurchase() override { _context->off(_listener); }

    std::string RequestStartPurchase(const std::string& productId) {
        return _context->purchaseAPI(PurchaseExtension::START, productId).toText();
    }
    bool GetIsPurchaseData() { return _context->purchaseAPI(PurchaseExtension::HAS_DATA, "").toFlag(); }
    std::string GetPurchaseData() { return _context->purchaseAPI(PurchaseExtension::GET_DATA, "").toText(); }
    void ClearPurchaseData() { _context->purchaseAPI(PurchaseExtension::CLEAR_DATA, ""); }

private:
    void statusHandler(PurchaseStatus& status) { dispatch(PurchaseStatus(status)); }

    // Declared before `_listener`, because members are initialised in this order and the
    // constructor registers the listener through it.
    std::shared_ptr<PurchaseExtension> _context = platform<PurchaseExtension>();
    stage::Listener _listener;
};
