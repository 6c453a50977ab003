/*
 * Splits a container into sprites that are found by priority, and searches the display tree for
 * what lies behind an object. Keys and layers are two parallel lists, so a key's position is also
 * that of its layer.
 */
#include "client/ui/shell/layers.h"

#include <algorithm>
#include <stdexcept>

SpriteWrapper& ILayeredContainer::getLayerByPriority(int priority) const {
    const auto found = std::find(_priorityKeys.begin(), _priorityKeys.end(), priority);
    if (found == _priorityKeys.end()) throw std::invalid_argument("有効な表示優先度を指定してください。");
    return *_layers[static_cast<std::size_t>(found - _priorityKeys.begin())];
}

void ILayeredContainer::createLayers(stage::Container& container, std::vector<int> priorityKeys) {
    _priorityKeys = std::move(priorityKeys);
    for (std::size_t i = 0; i < _priorityKeys.size(); ++i) {
        // Children added later draw above, so the keys must come in ascending order. Layers are
        // appended while the keys are replaced: call this once per container.
        _layers.push_back(container.addChild(stage::make<SpriteWrapper>()));
        _layers.back()->setTouchable(true);
    }
}

stage::DisplayObject* hitBehind(const stage::DisplayObject& object, stage::Point global) {
    const stage::DisplayObject* front = &object;
    for (const stage::Container* in = front->parent(); in; front = in, in = in->parent()) {
        // Of the siblings A, B, C, a search from B tries only A, then goes on with what stands
        // before their parent.
        for (int i = in->childIndex(*front) - 1; i >= 0; --i) {
            stage::DisplayObject& behind = *in->children()[static_cast<std::size_t>(i)];
            if (stage::DisplayObject* const found = behind.hit(behind.fromGlobal(global))) return found;
        }
    }
    return nullptr;
}
