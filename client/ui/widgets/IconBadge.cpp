/*
 * Puts a text field over a badge picture and shows the whole only while there is something to say.
 * Number and label share that one field, so whichever is set last is seen.
 */
#include "client/ui/widgets/IconBadge.h"

#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

IconBadge::IconBadge(int badgeCount) {
    addChild(commonImage("iconMyPage_badge"));
    _text = addChild(TextFieldUtil::create("", {.place = stage::Rect{-4, 1, 48, 36},
                                                .hAlign = stage::HAlign::Center,
                                                .vAlign = stage::VAlign::Center,
                                                .size = TextFieldUtil::TEXT_SIZE_MS,
                                                .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}));
    setBadgeCount(badgeCount);
}

// Out of range values are clamped: 120 shows as 99, and -3 becomes 0, which hides the badge.
void IconBadge::setBadgeCount(int value) {
    _badgeCount = std::clamp(value, 0, 99);
    _text->setText(std::to_string(_badgeCount));
    setVisible(_badgeCount > 0);
}

void IconBadge::setBadgeLabel(const std::string& text) {
    _text->setText(text);
    setVisible(!text.empty());
}
