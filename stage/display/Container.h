// An object made of others. Children are drawn in order, later ones in front.
#pragma once

#include "stage/display/DisplayObject.h"

namespace stage {

class Container : public DisplayObject {
public:
    Container() = default;
    ~Container() override;

    // On top; a child that is already there moves up, and one of another parent leaves that first.
    template <class Child> std::shared_ptr<Child> addChild(std::shared_ptr<Child> child) {
        insert(child, _children.size());
        return child;
    }
    template <class Child> std::shared_ptr<Child> addChildAt(std::shared_ptr<Child> child, std::size_t index) {
        insert(child, index);
        return child;
    }

    [[nodiscard]] const std::vector<std::shared_ptr<DisplayObject>>& children() const { return _children; }
    [[nodiscard]] std::size_t numChildren() const { return _children.size(); }
    [[nodiscard]] std::shared_ptr<DisplayObject> childAt(std::size_t index) const; // none past the end
    [[nodiscard]] std::shared_ptr<DisplayObject> childByName(std::string_view name) const;
    [[nodiscard]] int childIndex(const DisplayObject& child) const; // -1 when it is no child
    void setChildIndex(const DisplayObject& child, std::size_t index);
    [[nodiscard]] bool contains(const DisplayObject& object) const; // itself, or at any depth

    // Gives the child, or none when it is no child of this one.
    virtual std::shared_ptr<DisplayObject> removeChild(DisplayObject& child, bool dispose = false);
    void removeChildren(int begin = 0, int end = -1, bool dispose = false);

    // Makes this object the target of every touch on anything touchable in it.
    [[nodiscard]] bool touchGroup() const { return _touchGroup; }
    void setTouchGroup(bool value) { _touchGroup = value; }

    // In the own space. What lies outside is neither drawn nor hit, and the bounds are exactly this.
    [[nodiscard]] const std::optional<Rect>& clip() const { return _clip; }
    void setClip(std::optional<Rect> rectangle);

    // Measures each child before it is drawn, and passes over those that could not be seen: for long lists.
    void setCulling(bool value) { _culling = value; }

    void dispose() override; // removes each child, then disposes it

    [[nodiscard]] std::optional<Rect> content() const override;
    void draw(Painter& painter, const DrawState& state) override;
    [[nodiscard]] DisplayObject* hit(Point point) override;

private:
    std::shared_ptr<DisplayObject> take(DisplayObject& child); // and tells nobody
    void insert(const std::shared_ptr<DisplayObject>& child, std::size_t index);
    void findStageListeners(bool added, std::vector<std::shared_ptr<DisplayObject>>& found) override;

    std::vector<std::shared_ptr<DisplayObject>> _children;
    std::optional<Rect> _clip;
    bool _touchGroup = false, _culling = false;
};

} // namespace stage
