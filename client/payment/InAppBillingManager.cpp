#include "client/payment/InAppBillingManager.h"

#include "client/payment/AndroidPurchase.h"
#include "client/server/api/shop/shop.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/DelayFrameUtil.h"

#include <algorithm>

using stage::Value;

namespace {

constexpr std::size_t HELD_FIELDS = 4, HELD_RESULT = 1, HELD_RECEIPT = 2;

std::vector<std::string> fieldsOf(const std::string& text) {
    std::vector<std::string> fields(text.empty() ? 0 : 1);
    for (const char letter : text) letter == ';' ? (void)fields.emplace_back() : fields.back().push_back(letter);
    return fields;
}

bool isSuccess(const std::string& result) {
    return Value(result).toInt32(InAppBillingManager::IABHELPER_BAD_RESPONSE) ==
           InAppBillingManager::BILLING_RESPONSE_RESULT_OK;
}

bool isJson(const std::string& text) {
    try {
        return !stage::parseJson(text).isNone();
    } catch (const stage::DataError&) {
        return false;
    }
}

bool isAccepted(const Value& answer) {
    return answer["status"].toInt32() == StatusCode::OK;
}
bool wasUsed(const Value& answer) {
    return answer["error_no"].toInt32() == ErrorCode::PAYMENT_STATUS_USEDRECEIPT;
}
bool isSettled(const Value& answer) {
    return isAccepted(answer) || wasUsed(answer) ||
           answer["error_no"].toInt32() == ErrorCode::PAYMENT_STATUS_INVALIDRECEIPT;
}

} // namespace

InAppBillingManager::InAppBillingManager() : _purchase(std::make_unique<AndroidPurchase>()) {
    platform<PurchaseExtension>()->setBuyer([] { return UserStatusData::instance().userId(); });
    _purchase->on<PurchaseStatus>([this](const PurchaseStatus& status) { statusHandler(status); });
}
InAppBillingManager::~InAppBillingManager() = default;

bool InAppBillingManager::RequestShowPurchase(const std::string& productId, std::function<void()> completed,
                                              Answered failed) {
    _completed = std::move(completed);
    _failed = std::move(failed);
    const bool hasStarted = _purchase->RequestStartPurchase(productId) == PurchaseExtension::STARTED;
    if (!hasStarted && _failed) _failed({}); // no event will come
    return hasStarted;
}

void InAppBillingManager::statusHandler(const PurchaseStatus& status) {
    const std::vector<std::string> fields = fieldsOf(status.level == PurchaseStatus::LEVEL_RESULT ? status.code : "");
    if (fields.size() >= 2 && isSuccess(fields[0]) && isJson(fields[1])) {
        receive(fields[1]);
    } else if (_failed) {
        _failed({});
    }
}

void InAppBillingManager::receive(const std::string& text) {
    _currentReceipt = text;
    if (std::ranges::count(_waiting, text, &Receipt::text) > 0) return;
    _waiting.push_back(PayLogManager::instance().keep(text));
    goOn();
}

void InAppBillingManager::postToServer() {
    if (!_currentReceipt.empty()) receive(std::string(_currentReceipt));
}

void InAppBillingManager::clearPurchaseData() {
    _purchase->ClearPurchaseData();
}

void InAppBillingManager::cleanTransactionsAnywhere(Stuck stuck) {
    _cleanUp = std::move(stuck);
    goOn();
}

// New receipts go first: a clean-up would post their files without telling the buyer.
void InAppBillingManager::goOn() {
    if (_waiting.empty() && !_cleanUp) return;
    if (_turn.expired()) {
        const Turn turn = std::make_shared<const char>();
        _turn = turn;
        if (_waiting.empty()) {
            PayLogManager::instance().executeIncompleteLog({
                .post = [this, turn](const Receipt& receipt,
                                     Answered answered) { post(receipt, turn, std::move(answered)); },
                .stuck = std::exchange(_cleanUp, nullptr),
                .completed = [this] { takeHeldPurchase(); },
            });
        } else {
            const Receipt receipt = std::move(_waiting.front());
            _waiting.pop_front();
            post(receipt, turn, [this, receipt](const Value& answer) { answerHandler(receipt, answer); });
        }
    }
    DelayFrameUtil::callWhen([this] { return _turn.expired(); }, [this] { goOn(); }, _purchase->life());
}

void InAppBillingManager::post(const Receipt& receipt, const Turn& turn, Answered answered) {
    send<ExecutePaymentAPI>(receipt.text, [this, receipt, turn, tell = std::move(answered)](const Value& answer) {
        const PayLogManager& logs = PayLogManager::instance();
        const std::vector<std::string> held = fieldsOf(_purchase->GetPurchaseData());
        const bool isHeld = held.size() > HELD_RECEIPT && held[HELD_RECEIPT] == receipt.text;
        if (isHeld && (isSettled(answer) || logs.readLog(receipt.fileId))) clearPurchaseData();
        if (isSettled(answer)) {
            if (_currentReceipt == receipt.text) _currentReceipt.clear();
            if (!wasUsed(answer)) logs.deleteLog(receipt.fileId);
        }
        tell(answer);
    });
}

void InAppBillingManager::answerHandler(const Receipt& receipt, const Value& answer) {
    if (wasUsed(answer)) PayLogManager::instance().deleteLog(receipt.fileId);
    if (!isSettled(answer)) _currentReceipt = receipt.text; // the one that the player is asked to try again
    if (isAccepted(answer)) {
        if (_completed) _completed();
    } else if (_failed) {
        _failed(answer);
    }
}

void InAppBillingManager::takeHeldPurchase() {
    if (!_purchase->GetIsPurchaseData()) return;
    const std::vector<std::string> held = fieldsOf(_purchase->GetPurchaseData());
    if (held.size() < HELD_FIELDS) {
        clearPurchaseData();
    } else if (isSuccess(held[HELD_RESULT])) {
        receive(held[HELD_RECEIPT]);
    }
}
