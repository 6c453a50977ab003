// The store in which orbs are bought; no money moves. It has three questions, each a form answered with JSON:
//
//     product  product_id            {"name", "price"}, or {} for what it does not sell
//     charge   order_id, product_id  {"receipt"}, the same one however often it is asked; else {"unpaid": true}
//     order    order_id              the same; an order that is unpaid by now can never be charged
#pragma once

#include "stage/base/fields.h"
#include "stage/data/Value.h"

#include <string>

namespace sample {

class Fields;
class GameServer;

struct Order {
    static constexpr const char* SHELF = "order";
    std::string order_id, receipt; // without a receipt it was never paid
    int orbs = 0;
    int credited_to = 0; // a player
};
FIELDS(Order, order_id, receipt, orbs, credited_to)

[[nodiscard]] stage::Value askStore(GameServer& game, const std::string& question, const Fields& fields);

} // namespace sample
