/*
 * Flies the dropped items to their icons on the panel, plays a gain effect at each, and completes
 * when the last effect is over. The two phases are told apart by `_flights`: while it holds
 * anything the items fly, and once `arrive` has emptied it the effects are waited for. The numbers
 * on the panel come from the quest's data for the wave, not from the pictures that flew.
 */
#include "client/battleSystem/action/scene/InBattleCollectDropItemAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/rules/DropItemType.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/utils/MathUtil.h"
#include "client/utils/amounts.h"

#include <array>
#include <cmath>

namespace {

constexpr double FLIGHT_DURATION = 0.5;
constexpr int GAIN_MOTIONS = 3;

DropItemPanel::Counter counterOf(int dropItemType) {
    switch (dropItemType) {
    case DropItemType::GOLD:
        return DropItemPanel::GOLD;
    case DropItemType::UNIT_NORMAL:
    case DropItemType::STATUS_UP_UNIT_NORMAL:
    case DropItemType::MATERIAL_UNIT_NORMAL:
        return DropItemPanel::NORMAL_SOUL;
    default:
        // What is not named above is split by the order of the type numbers: from EVOLUTION_ITEM_1
        // upwards it is material, below that a rare soul.
        return dropItemType >= DropItemType::EVOLUTION_ITEM_1 ? DropItemPanel::UNIT_MATERIAL : DropItemPanel::RARE_SOUL;
    }
}

} // namespace

// Sums the wave's drops per counter first and then adds each sum to the panel once. Gold counts by
// its amount, anything else as one piece: an enemy with 120 gold and two with a normal soul give
// 120 and 2. Empty places, enemies without a drop and the type 0 add nothing, and `boundedSum`
// keeps a large total within bounds.
void InBattleCollectDropItemAction::count(DropItemPanel& panel, const QuestParty& enemies) {
    std::array<int, DropItemPanel::COUNTERS> sums{};
    for (const auto& enemy : enemies.units()) {
        if (!enemy || !enemy->dropItem) continue;
        for (const int type : dropsOf(*enemy->dropItem)) {
            if (type == 0) continue;
            int& sum = sums[counterOf(type)];
            sum = boundedSum(sum, type == DropItemType::GOLD ? enemy->dropItem->gold : 1);
        }
    }
    for (std::size_t counter = 0; counter < sums.size(); ++counter)
        panel.addItemNum(static_cast<DropItemPanel::Counter>(counter), sums[counter]);
}

void InBattleCollectDropItemAction::start() {
    // The list is taken out of the context, so these pictures now belong to this action and no
    // later wave finds them there.
    for (const BattleContext::Drop& drop : std::exchange(_context.dropItemAnimations, {})) {
        BattleContext::play(*drop.animation, "move");
        _flights.push_back({own(drop.animation),
                            {drop.animation->x(), drop.animation->y()},
                            _context.menu->dropItemPanel().iconCenter(counterOf(drop.type))});
    }
    if (_flights.empty()) complete();
}

void InBattleCollectDropItemAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    if (!_flights.empty()) return fly();
    // An effect leaves the stage as soon as its own motion is over, without waiting for the
    // others.
    std::erase_if(_itemGainAnimation, [](const auto& gain) {
        if (!BattleContext::isComplete(*gain)) return false;
        gain->removeFromParent(true);
        return true;
    });
    if (_itemGainAnimation.empty()) complete();
}

void InBattleCollectDropItemAction::fly() {
    const double way = progress(FLIGHT_DURATION);
    // Each position is worked out from the fixed start and not from the last frame, so no error
    // adds up: from x 100 to 300, a quarter of the way is 150. At 1, `std::lerp` gives the target
    // exactly.
    for (const Flight& flight : _flights)
        flight.drop->setPosition(std::lerp(flight.from.x, flight.to.x, way),
                                 std::lerp(flight.from.y, flight.to.y, way));
    if (way == 1) arrive();
}

void InBattleCollectDropItemAction::arrive() {
    // Emptying the list here is what ends the flight phase; the next frame goes on to the effects.
    for (const Flight& flight : std::exchange(_flights, {})) {
        flight.drop->removeFromParent(true);
        const auto gain = own(_context.container->getUILayer().addChild(_context.buildAnimation("iconItm_atGain")));
        gain->setPosition(flight.to.x, flight.to.y);
        BattleContext::play(*gain, "gain_" + std::to_string(MathUtil::getRandomNumber(1, GAIN_MOTIONS)));
        _itemGainAnimation.push_back(gain);
        _context.assets->playSE("questSE_9");
        _context.assets->playSE("questSE_10");
    }
    const Battle& battle = _context.battle;
    // The panel counts up only now, when the items have reached their icons.
    count(_context.menu->dropItemPanel(), *battle.quest->battleDataList[static_cast<std::size_t>(battle.wave)]);
}
