// Pictures of skeletal packs as the stage draws them.
#pragma once

#include "stage/display/Container.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

#include <functional>
#include <memory>
#include <string>

namespace sample {

class Studio final {
public:
    explicit Studio(std::string folder); // where the pictures go

    [[nodiscard]] const std::string& folder() const { return _folder; }
    // A stage of this size, for one picture.
    void show(const std::string& name, int width, int height, const std::function<void(stage::Container&)>& fill,
              std::uint32_t color = 0x9FBFA8) const;

private:
    std::string _folder;
};

[[nodiscard]] stage::Bytes readFile(const std::string& file);

// Posed at that moment of a motion, with its glowing slots as the game lights them.
std::shared_ptr<stage::Armature> pose(stage::Container& parent, const stage::SkeletalPack& pack,
                                      const std::string& armature, const std::string& motion, double seconds, double x,
                                      double y, double scale);

} // namespace sample
