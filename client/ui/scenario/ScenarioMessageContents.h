// The message box of a scene: the three lines of a row, its voice and its music, and the marker that invites a tap. A
// newer call cuts the fades of an older one short, which then never reports.
#pragma once

#include "client/ui/scenario/ScenarioStyle.h"
#include "client/ui/widgets/wrappers.h"
#include "stage/loop/Tween.h"

#include <array>

class HTMLTextField;
class ScenarioPlayer;
class VantorAssetManager;
namespace stage {
class SoundChannel;
}

class ScenarioNextImage final : public stage::Image {
public:
    using Image::Image;

    // Pulses between this alpha and 1.
    void startAlphaAnimation(double minimumAlpha);
    void endAlphaAnimation();

private:
    void enterFrameHandler(stage::FrameEvent& event);

    double _minimumAlpha = 0;
    int _adjustValue = 1;
};

class ScenarioMessageContents final : public SpriteWrapper {
public:
    using Callback = std::function<void()>;

    // Keeps a copy of the player's rows. Voices and music are played from the asset manager, which has loaded them.
    ScenarioMessageContents(const ScenarioPlayer& scenarioBase, std::shared_ptr<VantorAssetManager> assetManager);
    void dispose() override;

    // Reports when the lines and the marker are in. Without the marker only a row without text reports.
    void displayTargetMessageAndPlaySound(int targetIndex, Callback displayEndCallBack, bool isNextImage = true);
    void hideMessage(Callback hideEndCallback);
    void hideNextImage(double hideAnimationTime, Callback hideEndCallback);
    void stopCurrentVoice();

    void setScenarioData(int id); // the rows of another tutorial scene, if it has any
    [[nodiscard]] const std::shared_ptr<ScenarioNextImage>& nextImage() const { return _nextImage; } // none at first

private:
    struct Line {
        std::shared_ptr<HTMLTextField> field;
        stage::Tween fade;
    };

    void fadeLines(double alpha, double seconds, Callback done);
    void fadeNextImage(double alpha, double seconds, Callback done);
    void showNextImage(Callback done);
    void playSound(const ScenarioStep& row);

    const ScenarioStyle& _style;
    ScenarioRows _rows;
    std::shared_ptr<VantorAssetManager> _assetManager;
    std::array<Line, 3> _lines;
    std::shared_ptr<ScenarioNextImage> _nextImage;
    stage::Tween _nextImageFade;
    std::shared_ptr<stage::SoundChannel> _voice;
};

using TutorialScenarioMessageContents = ScenarioMessageContents;
using TutorialScenarioNextImage = ScenarioNextImage;
