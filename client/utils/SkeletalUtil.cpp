/*
 * Changes a figure and then, by recursion, the figures held in its slots. Blend and colour go only
 * to slots without a child figure, motions go to each figure on the way, and proportions follow
 * the bones.
 */
#include "client/utils/SkeletalUtil.h"

#include "stage/data/Value.h"
#include "stage/data/xml.h"
#include "stage/skeletal/Armature.h"

namespace {

void scaleBones(stage::Armature& armature, const stage::Value& scales) {
    for (stage::Armature::Bone& bone : armature.bones()) {
        // One table serves all depths; a bone it does not name keeps its scale.
        const stage::Value& scale = scales[bone.name()];
        if (!scale.isNone()) bone.setOffsetScale(scale["scX"].toReal(), scale["scY"].toReal());
        // Goes down only through the first slot of each bone.
        if (!bone.slots().empty() && bone.slots().front()->child()) scaleBones(*bone.slots().front()->child(), scales);
    }
}

void goAll(const std::shared_ptr<stage::Armature>& armature, std::string_view motionName,
           void (stage::Armature::*go)(std::string_view)) {
    // Slots without a child end the descent here.
    if (!armature) return;
    const std::vector<std::string> motions = armature->motions();
    // A figure without motions is passed over, but its children still get theirs. The local list
    // must outlive this call, since the name may be a view into it.
    if (!motions.empty()) (*armature.*go)(armature->has(motionName) ? motionName : motions.front());
    for (const stage::Armature::Slot& slot : armature->slots()) goAll(slot.child(), motionName, go);
}

} // namespace

void SkeletalUtil::setBlendMode(stage::Armature& armature) {
    for (stage::Armature::Slot& slot : armature.slots()) {
        if (slot.child()) {
            setBlendMode(*slot.child());
        } else if (slot.name().starts_with("fl_")) {
            slot.setBlend(stage::Blend::Add);
        }
    }
}

void SkeletalUtil::setColor(stage::Armature& armature, std::uint32_t color) {
    for (stage::Armature::Slot& slot : armature.slots()) {
        if (slot.child()) {
            setColor(*slot.child(), color);
        } else {
            slot.setTint(color);
        }
    }
}

void SkeletalUtil::setHeadsHighData(stage::Armature& armature, std::string_view headsHighJSONString) {
    try {
        // The text is parsed before the first bone is touched, so damaged JSON cannot leave a
        // figure half scaled.
        scaleBones(armature, stage::parseJson(headsHighJSONString));
    } catch (const stage::DataError&) {
        return; // most units have none
    }
}

void SkeletalUtil::gotoAndPlayAll(const std::shared_ptr<stage::Armature>& armature, std::string_view motionName) {
    goAll(armature, motionName, &stage::Armature::play);
}

void SkeletalUtil::gotoAndStopAll(const std::shared_ptr<stage::Armature>& armature, std::string_view motionName) {
    goAll(armature, motionName, &stage::Armature::stopAt);
}

std::string SkeletalUtil::getTopArmatureName(std::string_view skeletonXml) {
    return stage::firstXmlAttribute(skeletonXml, "armature", "name");
}
