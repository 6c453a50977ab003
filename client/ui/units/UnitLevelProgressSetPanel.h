// How far a unit is on the way to its next level, and how far added experience would take it.
#pragma once

#include "client/ui/widgets/sliced.h"

struct MUnitModelData;
struct TUserUnitModelData;

// Sent in every frame of the pulse, for whatever shall pulse along.
struct LevelBarPulsed : stage::Event {
    static constexpr bool bubbles = true;
    double alpha = 1;
};

// Lets what a bar would gain fade and brighten, one step a frame.
class BarPulse final {
public:
    void step(stage::DisplayObject& layer);

private:
    int _direction = -1;
};

// Two layers in a frame: what is there, and beneath it what would be. Both in percent.
class UnitLevelProgressBar : public SpriteWrapper {
public:
    UnitLevelProgressBar(int barWidth, int normalRatio, int differentRatio = 0);

    void startDifferentRatioImageAlphaAnimation();

    const int frontImageMaxWidth; // of a layer at 100 percent
    std::shared_ptr<Scale3Image> normalRatioFrontImage, differentRatioFrontImage;

private:
    [[nodiscard]] std::shared_ptr<Scale3Image> addLayer(std::string_view texture, int ratio);
    void pulse(stage::FrameEvent& event);

    BarPulse _pulse;
};

// The experience that is still needed, over that bar. 379 points wide and 64 high.
class UnitLevelProgressSetPanel : public SpriteWrapper {
public:
    // Where a total of experience stands between this level and the next, in percent: below 0 and above 100 when it
    // lies outside. 0 at the last level.
    [[nodiscard]] static int levelRatio(const MUnitModelData& masterUnitData, int level, double exp);

    UnitLevelProgressSetPanel(const TUserUnitModelData& userUnitData, int addExp, const MUnitModelData& masterUnitData);
    UnitLevelProgressSetPanel(const TUserUnitModelData& userUnitData, int addExp); // looks the master row up

    std::shared_ptr<UnitLevelProgressBar> levelProgressBar;
};
