// Makes armatures from a ".skel" file. They share its data and live on without it.
#pragma once

#include "stage/base/Bytes.h"

#include <memory>
#include <string_view>
#include <vector>

namespace stage {

class Armature;
namespace skeletal {
struct Rig;
}

class SkeletalPack final {
public:
    // Throws DataError when the file is damaged. Works on any thread.
    explicit SkeletalPack(const Bytes& file);
    ~SkeletalPack();

    // A new one each time, at rest. Without a name, the pack's first; none when it holds no such armature.
    [[nodiscard]] std::shared_ptr<Armature> build(std::string_view name = {}) const;

private:
    std::vector<std::shared_ptr<const skeletal::Rig>> _rigs;
};

} // namespace stage
