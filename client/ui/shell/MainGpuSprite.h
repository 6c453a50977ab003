// The root of the main tree: seven layers that hold everything on screen, the game's speed, and the frames that drive
// figures and the server's clock.
#pragma once

#include "client/ui/shell/layers.h"

class MainGpuSprite final : public SpriteWrapper, public ILayeredContainer {
public:
    [[nodiscard]] static std::shared_ptr<MainGpuSprite> create(); // throws when there is one already
    [[nodiscard]] static MainGpuSprite* instance();               // none before the stage has made it
    ~MainGpuSprite() override;

    void startFrames(); // figures and the server's clock stand still until then

    // The battle pauses at 0, slows down below 1, and comes back to 1.
    [[nodiscard]] double timeScale() const { return _timeScale; }
    void setTimeScale(double value);

    // Takes the child out of whatever holds it, at any depth. None, and nothing happens, when it is not on the screen.
    std::shared_ptr<stage::DisplayObject> removeChild(stage::DisplayObject& child, bool dispose = false) override;

    void setViewPort(); // as ViewPort has it now
    void setHeaderAndFooter(bool isUnset = false);

private:
    MainGpuSprite() = default;
    void initialize();
    void enterFrameHandler(stage::FrameEvent& event);

    double _timeScale = 1;
    double _previousTime = 0; // seconds of the run clock
};
