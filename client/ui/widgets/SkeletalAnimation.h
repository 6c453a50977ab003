// Shows one figure and keeps it moving. Without a figure it shows nothing.
#pragma once

#include "client/ui/widgets/wrappers.h"
#include "stage/skeletal/Armature.h"

class SkeletalAnimation : public SpriteWrapper {
public:
    explicit SkeletalAnimation(std::shared_ptr<stage::Armature> armature);
    [[nodiscard]] const std::shared_ptr<stage::Armature>& armature() const { return _armature; }
    void playAll(std::string_view motion) const; // also in the figures in its slots, from the beginning
    void dispose() override;

protected:
    std::shared_ptr<stage::Armature> _armature;
};
