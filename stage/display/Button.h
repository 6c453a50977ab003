// The plain button that the client's own buttons stand on: two looks, a press, and "triggered" at its end.
#pragma once

#include "stage/display/Container.h"
#include "stage/loop/Touch.h"
#include "stage/render/Texture.h"

namespace stage {

class Image;

// The finger has left the enabled button, wherever it was by then. The button looks at rest again.
struct Triggered : Event {
    static constexpr bool bubbles = true;
};

class Button : public Container {
public:
    explicit Button(TexturePtr up, TexturePtr down = nullptr);

    [[nodiscard]] const TexturePtr& upTexture() const { return _up; }
    [[nodiscard]] const TexturePtr& downTexture() const { return _down; }
    void setUpTexture(TexturePtr texture);
    void setDownTexture(TexturePtr texture);

    [[nodiscard]] virtual bool enabled() const { return _enabled; }
    virtual void setEnabled(bool value); // off kills a press silently, also when it is switched on again at once

    void setAlphaWhenDisabled(double value);
    void setScaleWhenDown(double value); // of the face, about its centre; 1 with a down texture, else 0.9
    [[nodiscard]] bool isDown() const { return _isDown; }

    // The first child, holding the background. What the owner adds lies above and does not shrink with it.
    [[nodiscard]] const std::shared_ptr<Container>& face() const { return _face; }
    [[nodiscard]] const std::shared_ptr<Image>& background() const { return _background; }

    void dispose() override;

protected:
    virtual void spentTap() {} // in place of Triggered, when the press has had its effect already

private:
    void touched(TouchEvent& event);
    void touchedInVain(SpentTouch& event);
    void comeUp();
    void look(bool down);

    TexturePtr _up, _down;
    std::shared_ptr<Container> _face;
    std::shared_ptr<Image> _background;
    double _alphaWhenDisabled = 1;
    std::optional<double> _scaleWhenDown;
    bool _enabled = true, _isDown = false;
};

} // namespace stage
