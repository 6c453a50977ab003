// The primitives that every screen is made of. All are created untouchable; a container that wants touches switches
// them on itself. A container's tint runs down to its children, and disposing it disposes its whole subtree.
#pragma once

#include "stage/base/Retired.h"
#include "stage/display/Container.h"
#include "stage/display/Image.h"
#include "stage/display/Quad.h"
#include "stage/loop/Touch.h"
#include "stage/text/TextField.h"

// Tints the sprites, quads and images that are in it now; not buttons, texts or figures.
void tintChildren(const stage::Container& container, int color);

template <class Child>
std::shared_ptr<Child> addAt(stage::Container& parent, std::shared_ptr<Child> child, stage::Point place) {
    child->setPosition(place.x, place.y);
    return parent.addChild(std::move(child));
}

void centerPivot(stage::DisplayObject& object); // by its present size, so before it is scaled

class SpriteWrapper : public stage::Container {
public:
    static constexpr double LONG_TOUCH_THRESHOLD_SECONDS = 0.7;

    SpriteWrapper() { setTouchable(false); }

    [[nodiscard]] int color() const { return _color; }
    virtual void setColor(int value); // also of its children, see above
    // Called once for a touch that stays on the sprite and still; none ends the listening. The owner makes it
    // touchable.
    virtual void setLongTouchCallback(std::function<void()> callback);
    void dispose() override;

protected:
    virtual void touchHandler(stage::TouchEvent& event);
    virtual void enterFrameOnTouchingHandler(stage::FrameEvent& event);

private:
    int _color = 0xFFFFFF;
    std::function<void()> _longTouchCallback;
    double _touchingSeconds = 0;
};

class ImageWrapper final : public stage::Image {
public:
    explicit ImageWrapper(stage::TexturePtr texture) : Image(std::move(texture)) { setTouchable(false); }
};

class QuadWrapper final : public stage::Quad {
public:
    explicit QuadWrapper(double width, double height, std::uint32_t color = 0xFFFFFF) : Quad(width, height, color) {
        setTouchable(false);
    }
};

[[nodiscard]] std::shared_ptr<QuadWrapper> screenQuad(std::uint32_t color = 0xFFFFFF); // as large as the view port

class TextFieldWrapper : public stage::TextField {
public:
    template <class... Args> explicit TextFieldWrapper(Args&&... args) : TextField(std::forward<Args>(args)...) {
        setTouchable(false);
    }
};
