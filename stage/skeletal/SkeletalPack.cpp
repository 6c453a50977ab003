/*
 * Reads a pack into rigs once, with faults refused on the way, and sets each new armature on a rig
 * that it shares with others of its name.
 */
#include "stage/skeletal/SkeletalPack.h"

#include "stage/base/Retired.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/Rig.h"

#include <algorithm>

namespace stage {

SkeletalPack::SkeletalPack(const Bytes& file) : _rigs(skeletal::makeRigs(skeletal::read(file))) {}

SkeletalPack::~SkeletalPack() = default;

std::shared_ptr<Armature> SkeletalPack::build(std::string_view name) const {
    // An empty name matches the first rig at once.
    const auto found =
        std::find_if(_rigs.begin(), _rigs.end(), [&](const auto& it) { return name.empty() || it->name == name; });
    return found == _rigs.end() ? nullptr : make<Armature>(*found);
}

} // namespace stage
