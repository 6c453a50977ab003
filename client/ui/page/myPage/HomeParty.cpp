#include "client/ui/page/myPage/HomeParty.h"

#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/common/unit/UnitFigure.h"

namespace {

constexpr stage::Point FEET[] = {{445, 512}, {325, 490}, {572, 490}, {222, 468}}; // the leader in front

} // namespace

HomeParty::HomeParty() : _assetManager(stage::make<SkeletalAssetManager>()) {
    auto deck = TUserDeckModel::findone({{"primary_flg", 1}});
    if (!deck) deck = TUserDeckModel::findone();
    if (!deck) return;
    for (const int id : {deck->position_1, deck->position_2, deck->position_3, deck->position_4}) {
        const auto unit = TUserUnitModel::findone({{"user_unit_id", id}});
        _members.push_back(unit ? unit->mst_unit_id : 0);
    }
}

HomeParty::~HomeParty() = default;

void HomeParty::load(std::function<void()> loaded) {
    for (const int member : _members)
        if (const auto unit = MUnitModel::findone({{"mst_unit_id", member}}))
            UnitFigure::enqueue(*_assetManager, *unit);
    _assetManager->loadQueue([this, loaded = std::move(loaded)](double progress) {
        if (progress < 1) return;
        for (std::size_t place = _members.size(); place-- > 0;) enter(place);
        loaded();
    });
}

void HomeParty::enter(std::size_t place) {
    const auto unit = MUnitModel::findone({{"mst_unit_id", _members[place]}});
    if (!unit) return;
    const auto figure = addChild(stage::make<UnitFigure>(*_assetManager, *unit, UnitFigure::LARGE));
    figure->setPosition(ViewPort::instance().horizontalPadding() + FEET[place].x + figure->baseOffsetX(),
                        FEET[place].y);
}

void HomeParty::dispose() {
    _assetManager->dispose();
    SpriteWrapper::dispose();
}
