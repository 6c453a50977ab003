// The layers of the screen and of the battle stages, and what lies behind others.
#pragma once

#include "client/ui/widgets/wrappers.h"

// Lowest first.
struct DisplayPriorityKey final {
    static constexpr int BOTTOM = 0;
    static constexpr int BOTTOM_FRONT = 5;
    static constexpr int VERY_LOW = 10;
    static constexpr int LOW = 20;
    static constexpr int MEDIUM_LOW = 30;
    static constexpr int MEDIUM = 40;
    static constexpr int MEDIUM_HIGH = 50;
    static constexpr int HIGH = 60;
    static constexpr int VERY_HIGH = 70;
    static constexpr int TOP = 999;
    DisplayPriorityKey() = delete;
};

// For a container split into fixed layers; a higher priority draws above every lower one. The container derives from
// this beside its own base, and nothing has to be overridden in spite of the name.
class ILayeredContainer {
public:
    virtual ~ILayeredContainer() = default;
    [[nodiscard]] const std::vector<int>& priorityKeys() const { return _priorityKeys; }
    [[nodiscard]] const std::vector<std::shared_ptr<SpriteWrapper>>& layers() const { return _layers; }
    [[nodiscard]] SpriteWrapper& getLayerByPriority(int priority) const; // throws when it has none of that priority
    template <class Child> std::shared_ptr<Child> addChildAtByPriority(std::shared_ptr<Child> child, int priority) {
        return getLayerByPriority(priority).addChild(std::move(child));
    }

protected:
    void createLayers(stage::Container& container, std::vector<int> priorityKeys);

private:
    std::vector<int> _priorityKeys;
    std::vector<std::shared_ptr<SpriteWrapper>> _layers;
};

// What a touch would meet there without this object and all that stands in front of it; none where nothing takes it.
[[nodiscard]] stage::DisplayObject* hitBehind(const stage::DisplayObject& object, stage::Point global);
