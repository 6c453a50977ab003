/*
 * Sets up a toggle with the pictures of a tab and, on request, a badge on it.
 */
#include "client/ui/widgets/TabImage.h"

#include "client/ui/widgets/panels.h"

TabImage::TabImage(const std::string& label, int textSize, int badgeCount)
    : Toggle(
          {.upState = commonTexture("tab_usual"),
           .downState = commonTexture("tab_over"),
           .selectedState = commonTexture("tab_selected")},
          {.label = label,
           .bounds = textSize == TextFieldUtil::TEXT_SIZE_ML ? stage::Rect{5, 8, 151, 36} : stage::Rect{8, 0, 152, 44},
           .fontSize = static_cast<double>(textSize),
           .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}) {
    // A count of 0 still makes a badge, hidden for now, that a later count can show; the default
    // of -1 makes none, and later counts are then ignored.
    if (badgeCount <= NOT_USE_ICON_BADGE) return;
    _badge = addChild(stage::make<IconBadge>(badgeCount));
    _badge->setPosition(123, -17);
}

void TabImage::setBadgeCount(int value) {
    if (_badge) _badge->setBadgeCount(value);
}
