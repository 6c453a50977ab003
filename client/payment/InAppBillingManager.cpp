/*
 * Takes receipts from status events, from the store's held copy and from a retry, has
 * `PayLogManager` keep them, and posts them one at a time. `receive` queues a receipt, `goOn`
 * picks the next one or a due clean-up, and `post` sends it and gives up the file and the store's
 * copy where the answer allows. The answer then goes to the purchase callbacks or back to the
 * clean-up. A new step starts only when `_turn` has expired.
 */
#include "client/payment/InAppBillingManager.h"

#include "client/payment/AndroidPurchase.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/shop/shop.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/Stage.h"

using stage::Value;

namespace {

// Milliseconds. The player waits during each post. So when the server has been silent for long on a receipt that he has
// not just bought, no other such receipt goes out for a while.
constexpr double LONG_WAIT = 10'000, PAUSE = 300'000;

// The time on the run clock until which receipts that nobody awaits are held back. At 0 there is
// no pause.
struct Silence {
    double pausesUntil = 0;
};

double now() {
    return stage::Stage::instance().clock().run();
}

constexpr std::size_t HELD_FIELDS = 4, HELD_RESULT = 1, HELD_RECEIPT = 2;

// Splits at semicolons and keeps empty fields: "7;0;abc;" gives four, the last one empty, which is
// why HELD_FIELDS is 4. An empty text gives no field at all.
std::vector<std::string> fieldsOf(const std::string& text) {
    std::vector<std::string> fields(text.empty() ? 0 : 1);
    for (const char letter : text) letter == ';' ? (void)fields.emplace_back() : fields.back().push_back(letter);
    return fields;
}

int resultOf(const std::string& text) {
    return Value(text).toInt32(InAppBillingManager::IABHELPER_BAD_RESPONSE);
}

Value parsed(const std::string& text) {
    try {
        return stage::parseJson(text);
    } catch (const stage::DataError&) {
        return {};
    }
}

bool isAccepted(const Value& answer) {
    return answer["status"].toInt32() == StatusCode::OK;
}
bool isRefused(const Value& answer) {
    return answer["status"].toInt32() == StatusCode::INTERNAL_SERVER_ERROR;
}
bool wasUsed(const Value& answer) {
    return answer["error_no"].toInt32() == ErrorCode::PAYMENT_STATUS_USEDRECEIPT;
}
// With one of these three outcomes the receipt's file is deleted. Any other answer, or none,
// leaves it for the next clean-up.
bool isSettled(const Value& answer) {
    return isAccepted(answer) || wasUsed(answer) ||
           answer["error_no"].toInt32() == ErrorCode::PAYMENT_STATUS_INVALIDRECEIPT;
}

} // namespace

InAppBillingManager::InAppBillingManager() : _purchase(std::make_unique<AndroidPurchase>()) {
    // The extension files its note under the buyer's id, so it has to know how to find the player
    // before the first purchase call reads that note.
    platform<PurchaseExtension>()->setBuyer([] { return UserStatusData::instance().userId(); });
    _purchase->on<PurchaseStatus>([this](const PurchaseStatus& status) { statusHandler(status); });
}
InAppBillingManager::~InAppBillingManager() = default;

bool InAppBillingManager::RequestShowPurchase(const std::string& productId, Completed completed, Failed failed) {
    _completed = std::move(completed);
    _failed = std::move(failed);
    _isResting = false;
    // Set before the call, so that an event which arrives during it already counts as awaited.
    _isBuying = true;
    if (_purchase->RequestStartPurchase(productId) == PurchaseExtension::STARTED) return true;
    _isBuying = false; // no event will come
    // A receipt still held can be the reason for the refusal. It is then posted as awaited, and
    // its outcome reaches the callbacks in place of this error.
    if (!takeHeldPurchase(true) && _failed) _failed({.result = IABHELPER_UNKNOWN_ERROR});
    return false;
}

// "-1005;none;;;" reaches `_failed` as -1005. A result of 0 whose receipt is not readable JSON
// becomes IABHELPER_BAD_RESPONSE. When nobody awaits the event, a paid receipt is still posted,
// but a failure is dropped.
void InAppBillingManager::statusHandler(const PurchaseStatus& status) {
    const bool isAwaited = std::exchange(_isBuying, false);
    const std::vector<std::string> fields = fieldsOf(status.level == PurchaseStatus::LEVEL_RESULT ? status.code : "");
    const int result = fields.empty() ? IABHELPER_BAD_RESPONSE : resultOf(fields[0]);
    if (result == BILLING_RESPONSE_RESULT_OK && fields.size() >= 2 && !parsed(fields[1]).isNone()) {
        receive(fields[1], isAwaited);
    } else if (isAwaited && _failed) {
        _failed({.result = result == BILLING_RESPONSE_RESULT_OK ? IABHELPER_BAD_RESPONSE : result});
    }
}

void InAppBillingManager::receive(const std::string& text, bool isAwaited) {
    // Kept before the check for rest, so that a receipt which arrives on the way to the title is
    // there for a later clean-up.
    Waiting it{PayLogManager::instance().keep(text), isAwaited};
    if (_isResting) return;
    _waiting.push_back(std::move(it));
    goOn();
}

void InAppBillingManager::postToServer() {
    if (!_currentReceipt.empty()) receive(std::exchange(_currentReceipt, ""), true);
}

void InAppBillingManager::clearPurchaseData() {
    _purchase->ClearPurchaseData();
}

void InAppBillingManager::cleanTransactionsAnywhere(std::function<void(const std::string& receipt)> stuck) {
    _stuck = std::move(stuck);
    _isResting = false;
    _isCleanUpDue = true;
    goOn();
}

void InAppBillingManager::rest() {
    _isResting = true;
    _isCleanUpDue = false;
    // Whatever waited went through `keep` first, so dropping the queue does not drop the files.
    _waiting.clear();
    _currentReceipt.clear();
}

// New receipts go first: the buyer waits for them, and a clean-up would post their files without telling him. So it
// ends as soon as there is one, and begins anew after that.
void InAppBillingManager::goOn() {
    // While a turn is open this does nothing, because the poll at the end of the call that opened
    // it goes on later. The local `turn` keeps it open until this call returns, even if an answer
    // comes at once.
    if (!_turn.expired() || (_waiting.empty() && !_isCleanUpDue)) return;
    const Turn turn = std::make_shared<const char>();
    _turn = turn;
    if (_waiting.empty()) {
        _isCleanUpDue = false;
        PayLogManager::instance().executeIncompleteLog({
            .post =
                [this, turn](const Receipt& receipt, const Answered& answered) {
                    // Not calling `answered` breaks the chain of resends. That releases the turn,
                    // and the clean-up stays due until the new receipts have gone out.
                    _isCleanUpDue |= !_waiting.empty();
                    if (!_isCleanUpDue) post({receipt}, turn, answered);
                },
            .stuck =
                [this](const Receipt& receipt) {
                    if (_stuck && !_isResting) _stuck(receipt.text);
                },
            .completed = [this] { takeHeldPurchase(false); },
        });
    } else {
        const Waiting next = std::move(_waiting.front());
        _waiting.pop_front();
        post(next, turn, [this, next](const Value& answer) { answerHandler(next, answer); });
    }
    // A change of pages may be the way to the title.
    DelayFrameUtil::callWhen([this] { return _turn.expired() && !RequestScreen::isPageChanging(); }, [this] { goOn(); },
                             _purchase->life());
}

void InAppBillingManager::post(const Waiting& it, const Turn& turn, const Answered& answered) {
    // `turn` is captured without being used: it keeps the turn open for as long as the answer is
    // outstanding.
    const auto told = [this, receipt = it.receipt, turn, answered, sent = now()](const Value& answer) {
        // No answer after 12 seconds starts a pause of 5 minutes; no answer after 3 seconds does
        // not.
        if (answer.isNone() && now() - sent > LONG_WAIT) runState<Silence>().pausesUntil = now() + PAUSE;
        const auto settle = [=] {
            if (isSettled(answer)) PayLogManager::instance().deleteLog(receipt.fileId);
            answered(answer);
        };
        // Read only now, since the store may hold another receipt than it did at the time of
        // sending. That one must not be cleared.
        const std::vector<std::string> held = fieldsOf(_purchase->GetPurchaseData());
        const bool isHeld = held.size() > HELD_RECEIPT && held[HELD_RECEIPT] == receipt.text;
        // After a server error the store's copy may go only if the file can really be read back,
        // as writing it may have failed silently.
        const bool isSafe = isRefused(answer) && PayLogManager::instance().readLog(receipt.fileId);
        if (isHeld && (isSettled(answer) || isSafe)) clearPurchaseData();
        // One that was used has been credited, but this device has not heard of it.
        wasUsed(answer) ? refreshAppData(settle) : settle();
    };
    const bool isPausing = !it.isAwaited && now() < runState<Silence>().pausesUntil;
    // What is not sent gets an empty answer, the same as silence, so a clean-up moves on to its
    // next file.
    if (_isResting || isPausing || !send<ExecutePaymentAPI>(it.receipt.text, told, it.isAwaited)) answered({});
}

void InAppBillingManager::answerHandler(const Waiting& it, const Value& answer) {
    if (isAccepted(answer)) {
        // The product is read from the receipt, as it need not be the one that was last requested.
        if (_completed) _completed(parsed(it.receipt.text)["product"].toText());
    } else if (it.isAwaited) {
        if (!isSettled(answer)) _currentReceipt = it.receipt.text; // the player is asked to try it again
        if (_failed)
            _failed({.receipt = it.receipt.text,
                     .errorNo = answer["error_no"].toInt32(),
                     .message = answer["message"].toText()});
    }
}

bool InAppBillingManager::takeHeldPurchase(bool isAwaited) {
    if (!_purchase->GetIsPurchaseData()) return false;
    const std::vector<std::string> held = fieldsOf(_purchase->GetPurchaseData());
    // Fewer fields cannot be a whole entry. Left in place, it would block the next purchase.
    if (held.size() < HELD_FIELDS) clearPurchaseData();
    if (held.size() < HELD_FIELDS || resultOf(held[HELD_RESULT]) != BILLING_RESPONSE_RESULT_OK) return false;
    const std::string& text = held[HELD_RECEIPT];
    // If the file is still there after a clean-up, its post has just failed, and another one now
    // would only repeat it.
    const bool wasJustPosted = !isAwaited && PayLogManager::instance().find(text); // by the clean-up
    if (!wasJustPosted) receive(text, isAwaited);
    return true;
}
