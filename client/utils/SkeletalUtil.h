// What is done to a figure and to the figures in its slots alike.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace stage {
class Armature;
}

struct SkeletalUtil final {
    static void setBlendMode(stage::Armature& armature); // slots whose names begin with "fl_" glow
    static void setColor(stage::Armature& armature, std::uint32_t color);
    // The proportions of a unit: JSON such as {"neck": {"scX": 0.9, "scY": 0.9}}, by bones. Damaged text changes
    // nothing.
    static void setHeadsHighData(stage::Armature& armature, std::string_view headsHighJSONString);
    // From the beginning. Whichever lacks the motion takes its own first one.
    static void gotoAndPlayAll(const std::shared_ptr<stage::Armature>& armature, std::string_view motionName);
    static void gotoAndStopAll(const std::shared_ptr<stage::Armature>& armature, std::string_view motionName);
    // The name of the first armature in a description; empty when it has none. Throws for what is no XML.
    [[nodiscard]] static std::string getTopArmatureName(std::string_view skeletonXml);
    SkeletalUtil() = delete;
};
