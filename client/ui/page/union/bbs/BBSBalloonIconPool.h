// The icons that the balloons of one board share. One is free while it has no parent; the caller places it.
#pragma once

#include <map>
#include <memory>

class UnitIcon;
namespace stage {
class DisplayObject;
}

class BBSBalloonIconPool final {
public:
    static constexpr double ITEM_ICON_SIZE = 60;

    // It knows only the kind of unit, and has no listener for long touches.
    [[nodiscard]] std::shared_ptr<UnitIcon> getUnitIcon(int mstUnitId);
    [[nodiscard]] std::shared_ptr<stage::DisplayObject> getItemIcon(int itemType, int itemId);
    void dispose();

private:
    std::multimap<int, std::shared_ptr<UnitIcon>> _unitIcons;
    std::multimap<std::pair<int, int>, std::shared_ptr<stage::DisplayObject>> _itemIcons;
};
