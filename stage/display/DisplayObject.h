// What everything on the stage is: a place in its parent, a size, an alpha, and whether it is seen and touched.
#pragma once

#include "stage/base/events.h"
#include "stage/base/geometry.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace stage {

class Container;
class DisplayTree;
class Painter;
struct DrawState;

// Heard when the object has got its place below a root, or when it has left it and has no parent any more.
struct AddedToStage : Event {};
struct RemovedFromStage : Event {};
// Heard once a frame by every object on the stage, seen or not.
struct FrameEvent : Event {
    double passedTime = 0; // real seconds since the last frame, at most 1
};

enum class Blend : std::uint8_t { Normal, Add };

class DisplayObject : public Dispatcher, public std::enable_shared_from_this<DisplayObject> {
public:
    DisplayObject();
    ~DisplayObject() override;

    // The pivot, a point of the object's own space, lands on (x, y) and is the centre of scaling and turning.
    [[nodiscard]] double x() const { return _x; }
    [[nodiscard]] double y() const { return _y; }
    [[nodiscard]] double pivotX() const { return _pivotX; }
    [[nodiscard]] double pivotY() const { return _pivotY; }
    [[nodiscard]] double scaleX() const { return _scaleX; }
    [[nodiscard]] double scaleY() const { return _scaleY; }
    [[nodiscard]] double rotation() const { return _rotation; } // radians, clockwise on screen
    virtual void setX(double value) { setPlace(_x, value); }
    virtual void setY(double value) { setPlace(_y, value); }
    void setPosition(double x, double y) { setX(x), setY(y); }
    void setPivotX(double value) { setPlace(_pivotX, value); }
    void setPivotY(double value) { setPlace(_pivotY, value); }
    void setPivot(double x, double y) { setPivotX(x), setPivotY(y); }
    virtual void setScaleX(double value) { setPlace(_scaleX, value); }
    virtual void setScaleY(double value) { setPlace(_scaleY, value); }
    void setScale(double value) { setScaleX(value), setScaleY(value); }
    void setRotation(double value);

    // Extent of the bounds in the parent's space. Writing sets the scale, so it works again after 0; a negative value
    // mirrors, and an object without any extent stays as it is.
    [[nodiscard]] virtual double width() const;
    [[nodiscard]] virtual double height() const;
    virtual void setWidth(double value);
    virtual void setHeight(double value);

    [[nodiscard]] double alpha() const { return _alpha; } // 0 to 1; at 0 it is not drawn but takes touches
    virtual void setAlpha(double value);
    // False: neither the object nor anything in it is drawn or hit.
    [[nodiscard]] bool visible() const { return _visible; }
    virtual void setVisible(bool value);
    [[nodiscard]] bool touchable() const { return _touchable; }
    virtual void setTouchable(bool value) { _touchable = value; }
    [[nodiscard]] Blend blend() const { return _blend; }
    void setBlend(Blend value);

    [[nodiscard]] const std::string& name() const { return _name; }
    void setName(std::string value) { _name = std::move(value); }

    [[nodiscard]] Container* parent() const { return _parent; }
    [[nodiscard]] DisplayObject& root();     // the topmost object above this one, or this one
    [[nodiscard]] DisplayTree* tree() const; // none while it stands on no stage
    [[nodiscard]] bool isOnStage() const { return tree() != nullptr; }
    void removeFromParent(bool dispose = false);

    // The box in another object's space; without one, in its own. The two need a common ancestor.
    [[nodiscard]] Rect bounds(const DisplayObject* space = nullptr) const;
    [[nodiscard]] Point convert(Point point, const DisplayObject& to) const; // from the own space
    [[nodiscard]] Point toGlobal(Point point) const;                         // pixels; client code should not need it
    [[nodiscard]] Point fromGlobal(Point point) const;

    void dispose() override;

    // --- For those who derive ---------------------------------------------------------------------------------------

    // What the object itself covers in its own space, whatever its pivot. None: it covers nothing, like an empty box.
    [[nodiscard]] virtual std::optional<Rect> content() const = 0;
    // Draws into its own space. Called only when something of it can be seen.
    virtual void draw(Painter& painter, const DrawState& state) = 0;
    // What it shows in words: a text's letters, a figure's motion. Tests find and tell things by it.
    [[nodiscard]] virtual std::string shown() const { return {}; }
    // The topmost object under a point of the own space, or none.
    [[nodiscard]] virtual DisplayObject* hit(Point point);
    [[nodiscard]] const Matrix& matrix() const; // from the own space to the parent's
    // Its look has changed: draw again. Its extent has changed: measure again too.
    void lookChanged();
    void extentChanged();

protected:
    [[nodiscard]] Dispatcher* bubbleParent() const override;
    [[nodiscard]] std::shared_ptr<Dispatcher> keepAlive() override { return weak_from_this().lock(); }
    void listenersChanged(EventType type, bool any) override;

private:
    friend class Container;
    friend class DisplayTree;

    static std::uint64_t currentPicture();
    static void nextPicture();
    void setPlace(double& field, double value);
    [[nodiscard]] std::optional<Rect> measured() const;            // content() kept until the extent changes
    [[nodiscard]] bool isWithin(const DisplayObject& other) const; // or the same
    [[nodiscard]] Matrix matrixTo(const DisplayObject* ancestor) const;
    [[nodiscard]] Matrix matrixInto(const DisplayObject& space) const;
    // Tells the whole branch, parents first.
    void sendStageEvent(bool added);
    virtual void findStageListeners(bool added, std::vector<std::shared_ptr<DisplayObject>>& found);

    Container* _parent = nullptr; // cleared when the parent lets go or dies
    double _x = 0, _y = 0, _pivotX = 0, _pivotY = 0, _scaleX = 1, _scaleY = 1, _rotation = 0, _alpha = 1;
    mutable Matrix _matrix;
    mutable std::optional<Rect> _measured;
    std::uint64_t _changedIn = 0; // the picture in which a change was last noted up to the root
    mutable bool _matrixValid = true;
    mutable bool _measuredValid = false;
    bool _visible = true;
    bool _touchable = true;
    bool _hearsFrames = false;
    Blend _blend = Blend::Normal;
    std::string _name;
};

} // namespace stage
