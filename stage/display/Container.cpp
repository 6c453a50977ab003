/*
 * Keeps an ordered list of shared children, each pointing back with a raw _parent, and measures,
 * draws and hit-tests by going through that list. Adding and removing bring list and _parent into
 * agreement before a stage event goes out, so handlers see the tree as it has become and may
 * change it again. Code that runs after handlers therefore looks at _parent afresh. Changes of the
 * list and the clip reach the cached boxes and the redraw marks through extentChanged() and
 * lookChanged().
 */
#include "stage/display/Container.h"

#include "stage/base/FirstError.h"
#include "stage/base/Retired.h"
#include "stage/render/Painter.h"

#include <algorithm>
#include <stdexcept>

namespace stage {

// Others may still hold a child, and its raw _parent must not point to a dead container. No stage
// events are sent here.
Container::~Container() {
    for (const auto& child : _children) child->_parent = nullptr;
}

void Container::insert(const std::shared_ptr<DisplayObject>& child, std::size_t index) {
    if (!child) throw std::invalid_argument("there is no child to add");
    if (!std::get_deleter<Retire>(child))
        throw std::invalid_argument("what lives on the stage is made by stage::make, not by std::make_shared");
    // Otherwise the chain of parents would close into a ring, and every climb to the root would
    // run for ever.
    if (isWithin(*child)) throw std::invalid_argument("an object cannot be added to itself or to what it holds");
    if (child->_parent == this) {
        setChildIndex(*child, index);
        return;
    }
    if (child->_parent) child->_parent->removeChild(*child);
    // Its parent may have refused to let it go, and handlers of the removal may have put it elsewhere.
    if (child->_parent) child->_parent->take(*child);
    index = std::min(index, _children.size()); // or taken others away
    _children.insert(_children.begin() + static_cast<std::ptrdiff_t>(index), child);
    child->_parent = this;
    extentChanged();
    // Comes last because sendStageEvent() passes over listeners that do not stand on the stage
    // yet.
    if (isOnStage()) child->sendStageEvent(true);
}

std::shared_ptr<DisplayObject> Container::childAt(std::size_t index) const {
    return index < _children.size() ? _children[index] : nullptr;
}

std::shared_ptr<DisplayObject> Container::childByName(std::string_view name) const {
    const auto found =
        std::find_if(_children.begin(), _children.end(), [&](const auto& it) { return it->name() == name; });
    return found == _children.end() ? nullptr : *found;
}

int Container::childIndex(const DisplayObject& child) const {
    if (child._parent != this) return -1;
    const auto found =
        std::find_if(_children.begin(), _children.end(), [&](const auto& it) { return it.get() == &child; });
    return static_cast<int>(found - _children.begin());
}

// Rotating shifts only the children between the two places. With A B C D, moving B to 3 gives A C
// D B, and moving D to 0 gives D A B C. An index past the end means the last place. The joined box
// does not depend on the order, so only the look has changed.
void Container::setChildIndex(const DisplayObject& child, std::size_t index) {
    const int now = childIndex(child);
    if (now < 0) return;
    const auto from = _children.begin() + now;
    const auto to = _children.begin() + static_cast<std::ptrdiff_t>(std::min(index, _children.size() - 1));
    if (from < to) {
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
    lookChanged();
}

bool Container::contains(const DisplayObject& object) const {
    return object.isWithin(*this);
}

std::shared_ptr<DisplayObject> Container::take(DisplayObject& child) {
    extentChanged();
    // The child must be one of this container: for a stranger childIndex() gives -1, and the
    // iterator would lie before the first child.
    const auto place = _children.begin() + childIndex(child);
    std::shared_ptr<DisplayObject> taken = std::move(*place);
    _children.erase(place);
    taken->_parent = nullptr;
    return taken;
}

std::shared_ptr<DisplayObject> Container::removeChild(DisplayObject& child, bool dispose) {
    if (child._parent != this) return nullptr;
    // Asked before the child goes, as the event is sent after it: sendStageEvent(false) passes
    // over whoever still stands on the stage.
    const bool wasOnStage = isOnStage();
    std::shared_ptr<DisplayObject> kept = take(child);
    FirstError error;
    if (wasOnStage) error.after([&] { kept->sendStageEvent(false); });
    if (dispose) error.after([&] { kept->dispose(); });
    error.throwOn();
    return kept;
}

// The end is included, and a negative or too large one means the last child: of five children, 1
// and 2 removes the second and the third. With no children, end becomes -1 and nothing happens.
void Container::removeChildren(int begin, int end, bool dispose) {
    const int count = static_cast<int>(_children.size());
    if (end < 0 || end >= count) end = count - 1;
    if (begin < 0 || begin > end) return;
    // Handlers may add and remove others meanwhile, so the children are fixed first.
    const std::vector<std::shared_ptr<DisplayObject>> going(_children.begin() + begin, _children.begin() + end + 1);
    // A child that a handler has meanwhile given to another parent is no longer ours, so
    // removeChild() neither removes nor disposes it.
    for (const auto& child : going) removeChild(*child, dispose);
}

void Container::setClip(std::optional<Rect> rectangle) {
    if (_clip == rectangle) return;
    _clip = rectangle;
    extentChanged();
}

void Container::dispose() {
    FirstError error;
    // Looks for the last child anew each round, so those that handlers add meanwhile go as well.
    // Each round must really take its child out, or the loop would not end.
    while (!_children.empty()) {
        const std::shared_ptr<DisplayObject> child = _children.back();
        error.after([&] { removeChild(*child, true); });
        if (child->_parent == this) take(*child); // an override has refused to let it go
    }
    DisplayObject::dispose();
    error.throwOn();
}

// Invisible children count towards the box; those that are disposed or cover nothing do not. With
// a clip, no child is measured at all.
std::optional<Rect> Container::content() const {
    if (_clip) return _clip;
    std::optional<Rect> all;
    for (const auto& child : _children) {
        const auto box = child->measured();
        if (!box) continue;
        const Rect here = child->matrix().boxOf(*box);
        all = all ? all->joined(here) : here;
    }
    return all;
}

void Container::draw(Painter& painter, const DrawState& state) {
    if (_clip) {
        // Returns before the clip is pushed, so pushes and pops stay paired.
        if (_clip->empty()) return;
        painter.pushClip(state, *_clip);
    }
    DrawState inner;
    inner.smooth = state.smooth;
    for (const auto& child : _children) {
        if (!child->visible() || child->alpha() <= 0 || child->isDisposed()) continue;
        inner.matrix = state.matrix * child->matrix();
        // Alphas multiply down the tree: 0.5 within 0.5 is drawn at 0.25. A child with Normal
        // blending takes over the blend of its surroundings.
        inner.alpha = state.alpha * child->alpha();
        inner.blend = child->blend() == Blend::Normal ? state.blend : child->blend();
        if (_culling && !painter.sees(inner, child->bounds())) continue;
        child->draw(painter, inner);
    }
    if (_clip) painter.popClip();
}

DisplayObject* Container::hit(Point point) {
    if (!visible() || !touchable() || isDisposed()) return nullptr;
    if (_clip && !_clip->contains(point)) return nullptr;
    // Goes from front to back, so the topmost child wins. The point is carried into the child's
    // space: for an unscaled child at (100, 50), (110, 60) becomes (10, 10). A child scaled to 0
    // has no inverse and cannot be hit. Where no child is hit, neither is the container, even as a
    // touch group.
    for (auto child = _children.rbegin(); child != _children.rend(); ++child) {
        const Matrix& place = (*child)->matrix();
        if (!place.invertible()) continue;
        if (DisplayObject* const found = (*child)->hit(place.inverted() * point)) return _touchGroup ? this : found;
    }
    return nullptr;
}

// Adding itself before going down is what puts parents ahead of their children in the list.
void Container::findStageListeners(bool added, std::vector<std::shared_ptr<DisplayObject>>& found) {
    DisplayObject::findStageListeners(added, found);
    for (const auto& child : _children) child->findStageListeners(added, found);
}

} // namespace stage
