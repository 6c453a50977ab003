// What stands in for a phone's store: platform<PurchaseExtension>(). It asks the player on a sheet of its own, has the
// store at Settings::purchaseStore charge the order, and holds the receipt, also from one run to the next, until it is
// told to forget it. It holds one purchase of each buyer, who starts no other meanwhile.
#pragma once

#include "stage/base/events.h"
#include "stage/data/Value.h"
#include "stage/http/requests.h"

#include <optional>

class PurchaseSheet;

// Ends every purchase that was started. It comes unasked when an order whose answer was lost turns out to be paid.
struct PurchaseStatus : stage::Event {
    static constexpr const char* LEVEL_RESULT = "100"; // the code is "result;receipt;;;"; 0 stands for paid
    std::string level, code;
};

// An order from before it is charged until the game has taken its receipt.
struct HeldPurchase {
    std::string orderId, receipt; // without a receipt nobody here knows whether it was paid
    int buyer = 0;
};

class PurchaseExtension : public stage::Dispatcher {
public:
    enum Selector {
        START,    // with a product id; answers STARTED, or why not
        HAS_DATA, // also the occasion to ask after an order whose answer never came
        GET_DATA, // "order;result;receipt;"
        CLEAR_DATA,
    };
    static constexpr const char* STARTED = "Success!";

    virtual stage::Value purchaseAPI(Selector selector, const std::string& productId);
    // Players change on a device, and what one has paid must not reach another.
    void setBuyer(std::function<int()> buyer) { _buyer = std::move(buyer); }

private:
    using Answered = std::function<void(const stage::Value& answer)>; // none: the store is out of reach

    [[nodiscard]] HeldPurchase& held();
    [[nodiscard]] std::string start(const std::string& productId);
    void offer(const std::string& productId);
    void charge(const std::string& productId);
    void askAfterOrder(std::function<void()> unpaid);
    void ask(const std::string& question, stage::http::Fields fields, Answered answered);
    void paid(const std::string& receipt);
    void end(int result, const std::string& receipt = "none");
    void forget();

    std::function<int()> _buyer = [] { return 0; };
    std::optional<HeldPurchase> _held;     // none until it has been read
    std::shared_ptr<PurchaseSheet> _sheet; // while a purchase is under way
    int _questions = 0;                    // only the answer to the latest counts
};
