// Brings every paid receipt to the server. A receipt gets a file as soon as it is seen, and waits for its turn: posts
// and clean-ups go one after another. The store's copy is given up only when the server has settled the receipt, or has
// answered while the file is safe. What the player does not wait for fails without a word, and comes again with the
// next clean-up.
#pragma once

#include "client/payment/PayLogManager.h"

#include <deque>

class AndroidPurchase;
struct PurchaseStatus;

class InAppBillingManager final : public Singleton<InAppBillingManager> {
public:
    // IABHELPER_UNKNOWN_PURCHASE_RESPONSE: only the store knows whether it was paid, and it will be asked again.
    static constexpr int BILLING_RESPONSE_RESULT_OK = 0, USER_CANCELED = -1308, IABHELPER_ERROR_BASE = -1000,
                         IABHELPER_REMOTE_EXCEPTION = -1001, IABHELPER_BAD_RESPONSE = -1002,
                         IABHELPER_VERIFICATION_FAILED = -1003, IABHELPER_SEND_INTENT_FAILED = -1004,
                         IABHELPER_USER_CANCELLED = -1005, IABHELPER_UNKNOWN_PURCHASE_RESPONSE = -1006,
                         IABHELPER_MISSING_TOKEN = -1007, IABHELPER_UNKNOWN_ERROR = -1008;

    struct Failure {
        int result = BILLING_RESPONSE_RESULT_OK; // the store's. When this is OK, the server has refused the receipt
        std::string receipt;
        int errorNo = 0; // of the refusal, as its message
        std::string message;
    };
    using Completed = std::function<void(const std::string& productId)>;
    using Failed = std::function<void(const Failure& failure)>;

    [[nodiscard]] static InAppBillingManager& manager() { return instance(); }
    ~InAppBillingManager();

    // The callbacks stay until the next purchase, so they must hold no view. The product may be that of an earlier
    // order which turned out to be paid: then nothing else is charged. Neither is called when the request takes one of
    // the common ways out.
    bool RequestShowPurchase(const std::string& productId, Completed completed, Failed failed);
    void postToServer(); // the receipt that failed last, unless it has been settled
    void clearPurchaseData();
    // Posts the files that are left, and then what the store still holds. `stuck` hears of a receipt for which the
    // store keeps the server waiting.
    void cleanTransactionsAnywhere(std::function<void(const std::string& receipt)> stuck = nullptr);
    // On the way to the title: nothing is posted before the next clean-up or purchase.
    void rest();

private:
    // Held by all that a post or a clean-up still waits for. So it ends with them, also when they end without a word.
    using Turn = std::shared_ptr<const char>;
    using Answered = std::function<void(const stage::Value& answer)>;
    struct Waiting {
        Receipt receipt;
        bool isAwaited = false; // by its buyer
    };

    friend Singleton;
    InAppBillingManager();
    void statusHandler(const PurchaseStatus& status);
    void receive(const std::string& text, bool isAwaited);
    void goOn();
    void post(const Waiting& it, const Turn& turn, const Answered& answered);
    void answerHandler(const Waiting& it, const stage::Value& answer);
    bool takeHeldPurchase(bool isAwaited);

    std::unique_ptr<AndroidPurchase> _purchase;
    Completed _completed;
    Failed _failed;
    std::function<void(const std::string& receipt)> _stuck;
    std::string _currentReceipt;
    std::deque<Waiting> _waiting;
    bool _isBuying = false, _isCleanUpDue = false, _isResting = false;
    std::weak_ptr<const char> _turn;
};
