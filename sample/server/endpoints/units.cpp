// Decks, protection, sales and the crafting of evolution items.
#include "client/database/data/units.h"

#include "client/utils/ItemType.h"
#include "sample/server/Endpoint.h"
#include "sample/world/values.h"

#include <set>

using stage::Value;

namespace sample {

namespace {

// The complaint in sellUnits spells this number out in words, so the two change together.
constexpr std::size_t MOST_SOLD = 10;

Value changeDeck(Call& call) {
    TUserDeckModelData& deck = deckOf(call.player, call.fields.integer("user_deck_id"));
    std::set<int> members;
    // Gives the unit id asked for at one position. 0 leaves the place empty and may come up
    // several times; another id must be a unit of the player, and the set turns down its second
    // appearance, so 5, 0, 0, 7 passes and 5, 7, 5, 0 does not.
    const auto member = [&](std::string_view position) {
        const int id = call.fields.integer(position);
        if (id != 0 && !members.insert(unitOf(call.player, id).user_unit_id).second)
            complain("a unit stands twice in the deck");
        return id;
    };
    deck.position_1 = member("position_1");
    deck.position_2 = member("position_2");
    deck.position_3 = member("position_3");
    deck.position_4 = member("position_4");
    if (deck.position_1 == 0) complain("the deck has no leader");
    return {};
}

Value lockUnit(Call& call) {
    unitOf(call.player, call.fields.integer("user_unit_id")).locked = call.fields.integer("value", 0, 1);
    return {};
}

Value sellUnits(Call& call) {
    const std::vector<int> ids = call.fields.numbers("user_unit_ids");
    if (ids.empty() || ids.size() > MOST_SOLD) complain("a sale is of one to ten units");
    const int scale = call.config["unit_sell_price_scale"].toInt32();
    // A unit that is named twice is nobody's the second time.
    for (const int id : ids) {
        // A copy, because giveUp takes the unit out of the box and its kind is still needed for
        // the price.
        const TUserUnitModelData unit =
            giveUp(call.player, id, {ErrorCode::LOCKED_UNIT_NOT_SALE, ErrorCode::DECK_UNIT_NOT_SALE});
        call.gifts().giveBeyondRoom(ItemType::GOLD, 0,
                                    call.master.get<MUnitModelData>(unit.mst_unit_id).sale_price * scale);
    }
    return {{"gold", call.player.status.gold}};
}

Value craftItem(Call& call) {
    const auto item = call.master.get<MEvolutionItemModelData>(call.fields.integer("item_id"));
    const int used = call.fields.integer("num", 1);
    // Has to come before the next check, which divides by require_item_num.
    if (item.after_evolution_item_id <= 0 || item.require_item_num <= 0) complain("this item is crafted into nothing");
    // num counts the items used up, not those made: when three are required, 6 makes two and 7 is
    // turned down.
    if (used % item.require_item_num != 0) complain("these are no whole craftings");
    // Paying comes first, so a player who holds too few is refused before anything is given.
    payItems(call.player, item.mst_evolution_item_id, used);
    call.gifts().giveBeyondRoom(ItemType::EVOLUTION_ITEM, item.after_evolution_item_id, used / item.require_item_num);
    return toValue(call.player.items);
}

} // namespace

Feature unitsFeature() {
    return {.endpoints =
                {
                    {"chg_deck",
                     Base::Update,
                     {"user_deck_id", "position_1", "position_2", "position_3", "position_4"},
                     changeDeck},
                    {"exec_evolution_item", Base::Update, {"item_id", "num"}, craftItem},
                    {"exec_sell_unit", Base::Update, {"user_unit_ids"}, sellUnits},
                    {"lock_unit", Base::Update, {"user_unit_id", "value"}, lockUnit},
                },
            .config = {{"unit_sell_price_scale", 1}}};
}

} // namespace sample
