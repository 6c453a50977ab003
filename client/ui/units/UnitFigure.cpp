/*
 * Builds a unit's armature from a loaded pack, sizes and mirrors it by its client data and starts
 * its waiting animation. The pack must be enqueued and loaded before construction; without an
 * armature the scales and offset are still set, but nothing plays and parts stays empty.
 * keepWithin measures through parts.
 */
#include "client/ui/units/UnitFigure.h"

#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/utils/SkeletalUtil.h"
#include "stage/skeletal/Armature.h"

#include <algorithm>
#include <cmath>

namespace {

// NaN stands for a scale that is not given; a 0 is kept as it is.
double orOne(double scale) {
    return std::isnan(scale) ? 1 : scale;
}

} // namespace

void UnitFigure::enqueue(SkeletalAssetManager& packs, const MUnitModelData& unit) {
    packs.enqueue(ResourceType::MY_PAGE_UNIT, unit.mst_unit_file_id);
}

UnitFigure::UnitFigure(const SkeletalAssetManager& packs, const MUnitModelData& unit, double scale)
    : SkeletalAnimation(packs.buildArmature(unit.mst_unit_file_id)) {
    const MUnitClientDataModelData look =
        MUnitClientDataModel::findone({{"mst_unit_id", unit.mst_unit_id}}).value_or(MUnitClientDataModelData());
    _baseOffsetX = look.base_offset_x;
    setScaleX(-scale * orOne(look.scale_x)); // figures are drawn facing left
    setScaleY(scale * orOne(look.scale_y));
    if (!_armature) return;
    SkeletalUtil::setHeadsHighData(*_armature, look.heads_high_data);
    SkeletalUtil::gotoAndPlayAll(_armature, "wait");
}

std::vector<stage::Rect> UnitFigure::parts(std::string_view bone) const {
    std::vector<stage::Rect> boxes;
    if (!_armature) return boxes;
    for (const stage::Armature::Slot& slot : _armature->slots()) {
        if (slot.name().starts_with("fl_")) continue;
        const stage::DisplayObject& picture = *slot.display();
        if (!picture.visible() || picture.alpha() <= 0 || picture.bounds().empty()) continue;
        if (slot.bone().name().ends_with(bone)) boxes.push_back(picture.bounds(parent()));
    }
    return boxes;
}

// Only shrinks, and scales both axes alike, so proportions and mirroring survive. Tops are
// measured upwards from the figure's origin: with 500 found and 400 allowed, both scales are
// multiplied by 0.8.
void UnitFigure::keepWithin(double height) {
    double tallest = 0;
    for (const stage::Rect& part : parts()) tallest = std::max(tallest, y() - part.y);
    if (tallest <= height) return;
    setScaleX(scaleX() * height / tallest);
    setScaleY(scaleY() * height / tallest);
}
