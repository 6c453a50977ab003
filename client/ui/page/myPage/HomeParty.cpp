#include "client/ui/page/myPage/HomeParty.h"

#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/core/SkeletalAnimation.h"
#include "client/utils/SkeletalUtil.h"

namespace {

constexpr double SCALE = 1.85;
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
            _assetManager->enqueue(ResourceType::MY_PAGE_UNIT, unit->mst_unit_file_id);
    _assetManager->loadQueue([this, loaded = std::move(loaded)](double progress) {
        if (progress < 1) return;
        for (std::size_t place = _members.size(); place-- > 0;) enter(place);
        loaded();
    });
}

void HomeParty::enter(std::size_t place) {
    const auto unit = MUnitModel::findone({{"mst_unit_id", _members[place]}});
    const auto look = MUnitClientDataModel::findone({{"mst_unit_id", _members[place]}});
    if (!unit || !look) return;
    const auto figure = addChild(stage::make<SkeletalAnimation>(_assetManager->buildArmature(unit->mst_unit_file_id)));
    if (!figure->armature()) return;
    figure->setPosition(ViewPort::instance().horizontalPadding() + FEET[place].x + look->base_offset_x, FEET[place].y);
    figure->setScaleX(-SCALE * look->scale_x); // figures face left
    figure->setScaleY(SCALE * look->scale_y);
    SkeletalUtil::setHeadsHighData(*figure->armature(), look->heads_high_data);
    SkeletalUtil::gotoAndPlayAll(figure->armature(), "wait");
}

void HomeParty::dispose() {
    _assetManager->dispose();
    SpriteWrapper::dispose();
}
