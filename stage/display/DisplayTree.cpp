/*
 * Keeps one list of the living trees and one of the objects that listen for frames, both shared by
 * the whole program. Objects enter and leave the second list through listens, and sendFrame walks
 * it twice, first for the roots and then for what hangs below them. Both may happen inside each
 * other, so a walk goes by index and leaves the tidying to its end.
 */
#include "stage/display/DisplayTree.h"

#include "stage/base/delivery.h"

#include <algorithm>

namespace stage {
namespace {

std::vector<DisplayTree*>& trees() {
    // Never freed, so it can still be used while other statics are being destroyed.
    static auto* const list = new std::vector<DisplayTree*>;
    return *list;
}

// In order of registration. One removed during a walk leaves a null until the walk has ended.
struct FrameListeners {
    std::vector<DisplayObject*> objects;
    int walking = 0;
};
FrameListeners& frameListeners() {
    static auto* const list = new FrameListeners;
    return *list;
}

} // namespace

DisplayTree::DisplayTree() {
    trees().push_back(this);
}

DisplayTree::~DisplayTree() {
    setRoot(nullptr);
    std::erase(trees(), this);
}

void DisplayTree::setRoot(std::shared_ptr<Container> root) {
    // The tree has let go of the old root before the event goes out, so `of` no longer finds it;
    // the local pointer keeps it alive until then.
    if (const std::shared_ptr<Container> old = std::exchange(_root, nullptr)) old->sendStageEvent(false);
    _root = std::move(root);
    if (_root) _root->sendStageEvent(true);
}

DisplayTree* DisplayTree::of(const DisplayObject& root) {
    for (DisplayTree* const tree : trees()) {
        if (tree->_root.get() == &root) return tree;
    }
    return nullptr;
}

void DisplayTree::listens(DisplayObject& object, bool any) {
    FrameListeners& all = frameListeners();
    if (any) {
        all.objects.push_back(&object);
        return;
    }
    const auto found = std::find(all.objects.begin(), all.objects.end(), &object);
    if (found == all.objects.end()) return;
    if (all.walking > 0) {
        *found = nullptr;
    } else {
        all.objects.erase(found);
    }
}

void DisplayTree::sendFrame(double passedTime) {
    FrameListeners& all = frameListeners();
    ++all.walking;
    // Fixed before the first delivery: what registers meanwhile lands behind it and waits for the
    // next frame.
    const std::size_t count = all.objects.size();
    const Dispatcher::Moment moment = Dispatcher::now();
    const auto send = [&](DisplayObject& object) {
        deliver(Delivery::Frame, [&] {
            FrameEvent event;
            event.passedTime = passedTime;
            object.dispatch(event, moment);
        });
    };
    const auto isRoot = [](const DisplayObject& object) { return !object.parent() && of(object); };
    for (std::size_t i = 0; i < count; ++i) {
        if (all.objects[i] && isRoot(*all.objects[i])) send(*all.objects[i]);
    }
    for (std::size_t i = 0; i < count; ++i) {
        // Parent and stage are looked up only now, as an earlier listener may have moved this
        // object.
        DisplayObject* const object = all.objects[i];
        if (object && object->parent() && object->isOnStage()) send(*object);
    }
    // A listener may send a frame itself. Only the outermost walk removes the nulls, else the
    // indices of the outer one would shift.
    if (--all.walking == 0) std::erase(all.objects, nullptr);
}

bool DisplayTree::changed() const {
    return _root && _root->_changedIn == DisplayObject::currentPicture();
}

} // namespace stage
