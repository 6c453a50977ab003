#include "client/native/purchase/PurchaseExtension.h"

#include "client/base/Settings.h"
#include "client/native/purchase/PurchaseSheet.h"
#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/data/files.h"
#include "stage/data/serial.h"

#include <fmt/format.h>

#include <filesystem>
#include <random>
#include <system_error>

using stage::Value;

FIELDS(HeldPurchase, orderId, receipt, buyer)

namespace {

constexpr int PAID = 0, CANCELLED = -1005, UNKNOWN = -1006, FAILED = -1008;

std::string path(int buyer) {
    const std::string& folder = stage::Stage::instance().settings().storageFolder;
    return buyer == 0 ? folder + "/purchase.dat" : fmt::format("{}/purchase-{}.dat", folder, buyer);
}

bool store(const HeldPurchase& purchase) {
    try {
        stage::files::write(path(purchase.buyer), stage::serial::write(purchase));
        return true;
    } catch (const std::system_error&) {
        return false;
    }
}

// Whoever knows it can ask for the receipt, so it does not come from the game's own chance.
std::string newOrderId() {
    std::random_device device;
    return fmt::format("{:08x}{:08x}{:08x}{:08x}", device(), device(), device(), device());
}

Value parsed(const std::string& text) {
    try {
        return stage::parseJson(text);
    } catch (const stage::DataError&) {
        return {};
    }
}

} // namespace

Value PurchaseExtension::purchaseAPI(Selector selector, const std::string& productId) {
    const bool hasReceipt = !held().receipt.empty();
    switch (selector) {
    case START:
        return start(productId);
    case HAS_DATA:
        if (!hasReceipt && !held().orderId.empty() && !_sheet) askAfterOrder([] {});
        return hasReceipt;
    case GET_DATA:
        return hasReceipt ? fmt::format("{};{};{};", held().orderId, PAID, held().receipt) : std::string();
    case CLEAR_DATA:
        if (hasReceipt) forget();
    }
    return "";
}

HeldPurchase& PurchaseExtension::held() {
    const int buyer = _buyer();
    if (_held && _held->buyer == buyer) return *_held;
    _held.emplace();
    // An earlier version told no buyers apart. If it has left a file, that goes to the first who is here.
    std::error_code missing;
    if (!stage::files::exists(path(buyer))) std::filesystem::rename(path(0), path(buyer), missing);
    try {
        if (stage::files::exists(path(buyer)))
            _held = stage::serial::read<HeldPurchase>(stage::files::read(path(buyer)));
    } catch (const std::exception&) {
        // A damaged note names no order that could be asked after.
    }
    _held->buyer = buyer;
    return *_held;
}

std::string PurchaseExtension::start(const std::string& productId) {
    if (Settings::instance().purchaseStore.empty()) return "There is no store.";
    if (_sheet || !held().receipt.empty()) return "Another purchase is not finished.";
    _sheet = stage::Stage::instance().overlay()->addChild(stage::make<PurchaseSheet>());
    if (held().orderId.empty()) {
        offer(productId);
    } else { // if the last attempt was paid after all, the player gets that and is not charged again
        askAfterOrder([this, productId] { offer(productId); });
    }
    return STARTED;
}

void PurchaseExtension::offer(const std::string& productId) {
    ask("product", {{"product_id", productId}}, [this, productId](const Value& product) {
        if (!product.has("price")) return end(FAILED);
        _sheet->ask(product["name"].toText(), product["price"].toInt32(),
                    [this, productId](bool buys) { buys ? charge(productId) : end(CANCELLED); });
    });
}

void PurchaseExtension::charge(const std::string& productId) {
    const HeldPurchase order{.orderId = newOrderId(), .buyer = _buyer()};
    if (!store(order)) return end(FAILED); // a payment without a note could be lost
    held() = order;
    ask("charge", {{"order_id", order.orderId}, {"product_id", productId}}, [this](const Value& answer) {
        answer.has("receipt") ? paid(answer["receipt"].toText()) : askAfterOrder([this] { end(FAILED); });
    });
}

// An order that the store calls unpaid can never be charged any more, so it is safe to forget.
void PurchaseExtension::askAfterOrder(std::function<void()> unpaid) {
    ask("order", {{"order_id", held().orderId}}, [this, goOn = std::move(unpaid)](const Value& answer) {
        if (answer.has("receipt")) return paid(answer["receipt"].toText());
        if (answer["unpaid"].toFlag()) {
            forget();
            goOn();
        } else if (_sheet) {
            end(UNKNOWN);
        }
    });
}

void PurchaseExtension::ask(const std::string& question, stage::http::Fields fields, Answered answered) {
    const auto tell = [this, number = ++_questions, buyer = _buyer(), call = std::move(answered)](const Value& answer) {
        if (number == _questions && buyer == _buyer()) call(answer);
    };
    stage::http::post(
        {.address = Settings::instance().purchaseStore + question, .fields = std::move(fields)},
        [tell](const std::string& body) { tell(parsed(body)); }, [tell](const stage::http::Failure&) { tell({}); },
        life());
}

void PurchaseExtension::paid(const std::string& receipt) {
    held().receipt = receipt;
    store(held()); // if this fails, the note of the order leads to the receipt again
    end(PAID, receipt);
}

void PurchaseExtension::end(int result, const std::string& receipt) {
    if (const auto sheet = std::exchange(_sheet, nullptr)) sheet->removeFromParent(true);
    PurchaseStatus status;
    status.level = PurchaseStatus::LEVEL_RESULT;
    status.code = fmt::format("{};{};;;", result, receipt);
    dispatch(status);
}

void PurchaseExtension::forget() {
    held() = {.buyer = _buyer()};
    try {
        stage::files::remove(path(_buyer()));
    } catch (const std::system_error&) {
        // The next run offers the receipt again, and the server knows that it is spent.
    }
}
