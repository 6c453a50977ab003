/*
 * Holds an object's place and look, and works out its matrix and its box only when they are asked
 * for. Setters drop what has become stale and climb the parents: extentChanged() invalidates
 * boxes, lookChanged() marks the objects whose picture must be drawn again. Both climbs stop early
 * where an earlier change has done the work. Conversions between spaces are built by multiplying
 * matrices along the parent chain, and stage events go to a list of listeners gathered beforehand.
 */
#include "stage/display/DisplayObject.h"

#include "stage/base/FirstError.h"
#include "stage/base/numbers.h"
#include "stage/display/Container.h"
#include "stage/display/DisplayTree.h"

#include <cmath>

namespace stage {
namespace {

// Counts pictures. A change is noted up to the root once for each, so that a thousand setters cost a thousand
// comparisons, not a thousand walks.
std::uint64_t picture = 1;

} // namespace

DisplayObject::DisplayObject() = default;

// An object may die while it still has frame listeners, and the tree must not go on listing it.
DisplayObject::~DisplayObject() {
    if (_hearsFrames) DisplayTree::listens(*this, false);
}

// The object's own box lies in its own space and stays valid wherever it is put; only the parent's
// box depends on the place.
void DisplayObject::setPlace(double& field, double value) {
    value = orZero(value);
    if (field == value) return;
    field = value;
    _matrixValid = false;
    lookChanged();
    if (_parent) _parent->extentChanged();
}

void DisplayObject::setRotation(double value) {
    setPlace(_rotation, value);
}

void DisplayObject::setAlpha(double value) {
    value = std::clamp(orZero(value), 0.0, 1.0);
    if (_alpha == value) return;
    // Changes count only for visible objects, so this one is noted both before and after.
    lookChanged();
    _alpha = value;
    lookChanged();
}

void DisplayObject::setVisible(bool value) {
    if (_visible == value) return;
    lookChanged();
    _visible = value;
    lookChanged();
}

void DisplayObject::setBlend(Blend value) {
    if (_blend == value) return;
    _blend = value;
    lookChanged();
}

// Climbs only through what can be seen, so a change below a hidden object never marks the root. An
// object already marked in this picture ends the climb, as its parents were dealt with then.
void DisplayObject::lookChanged() {
    for (DisplayObject* at = this; at && at->_visible && at->_alpha > 0; at = at->_parent) {
        if (at->_changedIn == picture) return;
        at->_changedIn = picture;
    }
}

void DisplayObject::extentChanged() {
    // Stopping at the first invalid box is enough: a box above that was measured through it would
    // have made it valid again.
    for (DisplayObject* at = this; at && at->_measuredValid; at = at->_parent) at->_measuredValid = false;
    lookChanged();
}

const Matrix& DisplayObject::matrix() const {
    if (!_matrixValid) {
        const double cos = _rotation == 0 ? 1 : std::cos(_rotation), sin = _rotation == 0 ? 0 : std::sin(_rotation);
        Matrix& m = _matrix;
        m.a = _scaleX * cos, m.b = _scaleX * sin, m.c = -_scaleY * sin, m.d = _scaleY * cos;
        // The shift is chosen so that the pivot lands on x and y. With x 100, pivotX 20 and scaleX
        // 2, unrotated, tx is 60, and the pivot goes to 20 * 2 + 60 = 100.
        m.tx = _x - m.a * _pivotX - m.c * _pivotY;
        m.ty = _y - m.b * _pivotX - m.d * _pivotY;
        _matrixValid = true;
    }
    return _matrix;
}

// Disposed objects are asked about first, so a box cached earlier no longer counts for them.
std::optional<Rect> DisplayObject::measured() const {
    if (isDisposed()) return std::nullopt;
    if (!_measuredValid) {
        _measured = content();
        _measuredValid = true;
    }
    return _measured;
}

double DisplayObject::width() const {
    const auto box = measured();
    return box ? matrix().boxOf(*box).width : 0;
}

double DisplayObject::height() const {
    const auto box = measured();
    return box ? matrix().boxOf(*box).height : 0;
}

// Divides by the unscaled box, not by the present width: a box 50 wide set to 200 gets the scale
// 4, whatever the scale was before.
void DisplayObject::setWidth(double value) {
    const auto box = measured();
    if (box && box->width > 0) setScaleX(orZero(value) / box->width);
}

void DisplayObject::setHeight(double value) {
    const auto box = measured();
    if (box && box->height > 0) setScaleY(orZero(value) / box->height);
}

DisplayObject& DisplayObject::root() {
    DisplayObject* at = this;
    while (at->_parent) at = at->_parent;
    return *at;
}

DisplayTree* DisplayObject::tree() const {
    return DisplayTree::of(const_cast<DisplayObject*>(this)->root());
}

void DisplayObject::removeFromParent(bool dispose) {
    if (_parent) {
        _parent->removeChild(*this, dispose);
    } else if (dispose) {
        this->dispose();
    }
}

bool DisplayObject::isWithin(const DisplayObject& other) const {
    const DisplayObject* at = this;
    while (at && at != &other) at = at->_parent;
    return at;
}

// Each parent's matrix goes on the left, so the object's own is applied to a point first. Without
// an ancestor the climb takes in the root's matrix as well.
Matrix DisplayObject::matrixTo(const DisplayObject* ancestor) const {
    Matrix result;
    for (const DisplayObject* at = this; at && at != ancestor; at = at->_parent) result = at->matrix() * result;
    return result;
}

// By way of the nearest object above both: what lies higher may be scaled to 0, which cannot be undone.
Matrix DisplayObject::matrixInto(const DisplayObject& space) const {
    // When the other space lies above this object, nothing needs inverting. Otherwise both paths
    // go up to the common object and the second is undone: with this object at x 30 and the space
    // at x 10 in one parent, 0 becomes 20.
    const DisplayObject* common = &space;
    while (common && !isWithin(*common)) common = common->_parent;
    return common == &space ? matrixTo(common) : space.matrixTo(common).inverted() * matrixTo(common);
}

Rect DisplayObject::bounds(const DisplayObject* space) const {
    const Rect box = measured().value_or(Rect{});
    return space ? matrixInto(*space).boxOf(box) : box;
}

Point DisplayObject::convert(Point point, const DisplayObject& to) const {
    return matrixInto(to) * point;
}

// Global is the space in which the root itself has its place.
Point DisplayObject::toGlobal(Point point) const {
    return matrixTo(nullptr) * point;
}
Point DisplayObject::fromGlobal(Point point) const {
    return matrixTo(nullptr).inverted() * point;
}

// Alpha plays no part here. A disposed object is never hit, because measured() gives it no box.
DisplayObject* DisplayObject::hit(Point point) {
    if (!_visible || !_touchable) return nullptr;
    const auto box = measured();
    return box && box->contains(point) ? this : nullptr;
}

Dispatcher* DisplayObject::bubbleParent() const {
    return _parent;
}

// The tree hears only of the change between no frame listener and some, not of each listener that
// comes or goes.
void DisplayObject::listenersChanged(EventType type, bool any) {
    if (type != eventType<FrameEvent>() || any == _hearsFrames) return;
    _hearsFrames = any;
    DisplayTree::listens(*this, any);
}

void DisplayObject::dispose() {
    // Must come before the base class marks the object as disposed. From then on it has no box, so
    // the parent has to measure again; a second call has nothing left to note.
    if (!isDisposed()) {
        lookChanged();
        if (_parent) _parent->extentChanged();
    }
    Dispatcher::dispose();
}

void DisplayObject::sendStageEvent(bool added) {
    // Gathered before the first handler runs, so that handlers may rebuild the branch without
    // upsetting the walk. The shared pointers keep each listener alive until its turn.
    std::vector<std::shared_ptr<DisplayObject>> listeners;
    findStageListeners(added, listeners);
    const Moment moment = now();
    FirstError error;
    for (const auto& listener : listeners) {
        // A handler may have moved part of the branch elsewhere; moved objects get no event.
        if (listener->isOnStage() != added) continue;
        error.after([&] {
            if (added) {
                listener->dispatch(AddedToStage{}, moment);
            } else {
                listener->dispatch(RemovedFromStage{}, moment);
            }
        });
    }
    error.throwOn();
}

// shared_from_this() needs an object owned by a shared pointer, which Container::insert() makes
// sure of for children.
void DisplayObject::findStageListeners(bool added, std::vector<std::shared_ptr<DisplayObject>>& found) {
    if (added ? hears<AddedToStage>() : hears<RemovedFromStage>()) found.push_back(shared_from_this());
}

std::uint64_t DisplayObject::currentPicture() {
    return picture;
}
// Every mark made so far is now out of date, so the next change climbs again without anything
// having been reset.
void DisplayObject::nextPicture() {
    ++picture;
}

} // namespace stage
