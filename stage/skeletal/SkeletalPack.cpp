#include "stage/skeletal/SkeletalPack.h"

#include "stage/base/Retired.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/Rig.h"

#include <algorithm>

namespace stage {

SkeletalPack::SkeletalPack(const Bytes& file) : rigs_(skeletal::makeRigs(skeletal::read(file))) {}

SkeletalPack::~SkeletalPack() = default;

std::shared_ptr<Armature> SkeletalPack::build(std::string_view name) const {
    const auto found =
        std::find_if(rigs_.begin(), rigs_.end(), [&](const auto& it) { return name.empty() || it->name == name; });
    return found == rigs_.end() ? nullptr : make<Armature>(*found);
}

} // namespace stage
