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

DisplayObject::~DisplayObject() {
    if (hearsFrames_) DisplayTree::listens(*this, false);
}

void DisplayObject::setPlace(double& field, double value) {
    value = orZero(value);
    if (field == value) return;
    field = value;
    matrixValid_ = false;
    lookChanged();
    if (parent_) parent_->extentChanged();
}

void DisplayObject::setRotation(double value) {
    setPlace(rotation_, value);
}

void DisplayObject::setAlpha(double value) {
    value = std::clamp(orZero(value), 0.0, 1.0);
    if (alpha_ == value) return;
    // Noted while it is not yet invisible, and again once it is visible.
    lookChanged();
    alpha_ = value;
    lookChanged();
}

void DisplayObject::setVisible(bool value) {
    if (visible_ == value) return;
    lookChanged();
    visible_ = value;
    lookChanged();
}

void DisplayObject::setBlend(Blend value) {
    if (blend_ == value) return;
    blend_ = value;
    lookChanged();
}

void DisplayObject::lookChanged() {
    for (DisplayObject* at = this; at && at->visible_ && at->alpha_ > 0; at = at->parent_) {
        if (at->changedIn_ == picture) return;
        at->changedIn_ = picture;
    }
}

void DisplayObject::extentChanged() {
    for (DisplayObject* at = this; at && at->measuredValid_; at = at->parent_) at->measuredValid_ = false;
    lookChanged();
}

const Matrix& DisplayObject::matrix() const {
    if (!matrixValid_) {
        const double cos = rotation_ == 0 ? 1 : std::cos(rotation_), sin = rotation_ == 0 ? 0 : std::sin(rotation_);
        Matrix& m = matrix_;
        m.a = scaleX_ * cos, m.b = scaleX_ * sin, m.c = -scaleY_ * sin, m.d = scaleY_ * cos;
        m.tx = x_ - m.a * pivotX_ - m.c * pivotY_;
        m.ty = y_ - m.b * pivotX_ - m.d * pivotY_;
        matrixValid_ = true;
    }
    return matrix_;
}

std::optional<Rect> DisplayObject::measured() const {
    if (isDisposed()) return std::nullopt;
    if (!measuredValid_) {
        measured_ = content();
        measuredValid_ = true;
    }
    return measured_;
}

double DisplayObject::width() const {
    const auto box = measured();
    return box ? matrix().boxOf(*box).width : 0;
}

double DisplayObject::height() const {
    const auto box = measured();
    return box ? matrix().boxOf(*box).height : 0;
}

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
    while (at->parent_) at = at->parent_;
    return *at;
}

DisplayTree* DisplayObject::tree() const {
    return DisplayTree::of(const_cast<DisplayObject*>(this)->root());
}

void DisplayObject::removeFromParent(bool dispose) {
    if (parent_) {
        parent_->removeChild(*this, dispose);
    } else if (dispose) {
        this->dispose();
    }
}

bool DisplayObject::isWithin(const DisplayObject& other) const {
    const DisplayObject* at = this;
    while (at && at != &other) at = at->parent_;
    return at;
}

Matrix DisplayObject::matrixTo(const DisplayObject* ancestor) const {
    Matrix result;
    for (const DisplayObject* at = this; at && at != ancestor; at = at->parent_) result = at->matrix() * result;
    return result;
}

// By way of the nearest object above both: what lies higher may be scaled to 0, which cannot be undone.
Matrix DisplayObject::matrixInto(const DisplayObject& space) const {
    const DisplayObject* common = &space;
    while (common && !isWithin(*common)) common = common->parent_;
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

DisplayObject* DisplayObject::hit(Point point) {
    if (!visible_ || !touchable_) return nullptr;
    const auto box = measured();
    return box && box->contains(point) ? this : nullptr;
}

Dispatcher* DisplayObject::bubbleParent() const {
    return parent_;
}

void DisplayObject::listenersChanged(EventType type, bool any) {
    if (type != eventType<FrameEvent>() || any == hearsFrames_) return;
    hearsFrames_ = any;
    DisplayTree::listens(*this, any);
}

void DisplayObject::dispose() {
    if (!isDisposed()) {
        lookChanged();
        if (parent_) parent_->extentChanged();
    }
    Dispatcher::dispose();
}

void DisplayObject::sendStageEvent(bool added) {
    std::vector<std::shared_ptr<DisplayObject>> listeners;
    findStageListeners(added, listeners);
    const Moment moment = now();
    FirstError error;
    for (const auto& listener : listeners) {
        // A handler may have moved part of the branch elsewhere; what stands where it should not hears nothing.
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

void DisplayObject::findStageListeners(bool added, std::vector<std::shared_ptr<DisplayObject>>& found) {
    if (added ? hears<AddedToStage>() : hears<RemovedFromStage>()) found.push_back(shared_from_this());
}

std::uint64_t DisplayObject::currentPicture() {
    return picture;
}
void DisplayObject::nextPicture() {
    ++picture;
}

} // namespace stage
