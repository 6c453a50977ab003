/*
 * Answers the store's questions from the master's products and the realm's orders. A product
 * question only reads; the other two look for the order id first, repeat what is recorded for it,
 * and otherwise record a new order, paid only if a charge names a known product.
 */
#include "sample/server/Store.h"

#include "client/database/data/shop.h"
#include "sample/server/GameServer.h"
#include "sample/server/secrets.h"

#include <algorithm>
#include <cctype>

using stage::Value;

namespace sample {

namespace {

std::optional<MChargeModelData> productOf(const GameServer& game, const Fields& fields) {
    for (const MChargeModelData& product : game.master.all<MChargeModelData>())
        if (product.product_id == fields["product_id"]) return product;
    return std::nullopt;
}

Value outcome(const Order& order) {
    return order.receipt.empty() ? Value{{"unpaid", true}} : Value{{"receipt", order.receipt}};
}

} // namespace

Value askStore(GameServer& game, const std::string& question, const Fields& fields) {
    if (question == "product") {
        const auto product = productOf(game, fields);
        return product ? Value{{"name", product->product_name}, {"price", product->price}} : Value::map();
    }
    Order order{.order_id = fields["order_id"]};
    if (order.order_id.empty() ||
        !std::ranges::all_of(order.order_id, [](unsigned char it) { return std::isalnum(it); }))
        complain("an order id is made of letters and digits");
    Shelf<Order>& orders = game.realm.shelf<Order>();
    // Whichever question comes first settles an id: after `order` has noted A1, a `charge` of A1
    // ends here as unpaid.
    for (const auto& [id, known] : orders)
        if (known->order_id == order.order_id) return outcome(*known);

    // An order that is only asked after is noted as well: its charge may still be on the way.
    if (const auto product = question == "charge" ? productOf(game, fields) : std::nullopt) {
        order.orbs = product->num;
        // The random part is drawn once and stored, so asking again returns the same receipt.
        order.receipt =
            stage::writeJson({{"order", order.order_id}, {"product", product->product_id}, {"secret", randomId()}});
    }
    game.change([&] { orders.put(orders.nextId(), order); });
    return outcome(order);
}

} // namespace sample
