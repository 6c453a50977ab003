// Brings every paid receipt to the server. A receipt gets a file as soon as it is seen, and waits for its turn: posts
// and clean-ups go one after another. The store's copy is given up only when the server has settled the receipt, or has
// answered while the file is safe.
#pragma once

#include "client/payment/PayLogManager.h"

#include <deque>

class AndroidPurchase;
struct PurchaseStatus;

class InAppBillingManager final : public Singleton<InAppBillingManager> {
public:
    static constexpr int BILLING_RESPONSE_RESULT_OK = 0, USER_CANCELED = -1308, IABHELPER_ERROR_BASE = -1000,
                         IABHELPER_REMOTE_EXCEPTION = -1001, IABHELPER_BAD_RESPONSE = -1002,
                         IABHELPER_VERIFICATION_FAILED = -1003, IABHELPER_SEND_INTENT_FAILED = -1004,
                         IABHELPER_USER_CANCELLED = -1005, IABHELPER_UNKNOWN_PURCHASE_RESPONSE = -1006,
                         IABHELPER_MISSING_TOKEN = -1007, IABHELPER_UNKNOWN_ERROR = -1008;

    using Answered = std::function<void(const stage::Value& answer)>;
    using Stuck = std::function<void(const std::string& receipt)>;

    [[nodiscard]] static InAppBillingManager& manager() { return instance(); }
    ~InAppBillingManager();

    // The callbacks stay until the next purchase, so they must hold no view. `failed` gets the server's refusal, or
    // none when nothing was paid. Neither is called when the request takes one of the common ways out.
    bool RequestShowPurchase(const std::string& productId, std::function<void()> completed, Answered failed);
    void postToServer(); // the latest receipt again, unless it has been settled
    void clearPurchaseData();
    // Posts the files that are left, and then what the store still holds.
    void cleanTransactionsAnywhere(Stuck stuck);

private:
    // Held by all that a post or a clean-up still waits for. So it ends with them, also when they end without a word.
    using Turn = std::shared_ptr<const char>;

    friend Singleton;
    InAppBillingManager();
    void statusHandler(const PurchaseStatus& status);
    void receive(const std::string& text);
    void goOn();
    void post(const Receipt& receipt, const Turn& turn, Answered answered);
    void answerHandler(const Receipt& receipt, const stage::Value& answer);
    void takeHeldPurchase();

    std::unique_ptr<AndroidPurchase> _purchase;
    std::function<void()> _completed;
    Answered _failed;
    std::string _currentReceipt;
    std::deque<Receipt> _waiting;
    Stuck _cleanUp; // of a clean-up that waits for its turn
    std::weak_ptr<const char> _turn;
};
