// A small badge at the corner of a button or tab: a number from 1 to 99, or a short text. With nothing to say it hides.
#pragma once

#include "client/ui/widgets/wrappers.h"

class IconBadge : public SpriteWrapper {
public:
    explicit IconBadge(int badgeCount = 0);

    [[nodiscard]] int badgeCount() const { return _badgeCount; }
    void setBadgeCount(int value);
    void setBadgeLabel(const std::string& text); // in place of the number; the count stays

private:
    std::shared_ptr<TextFieldWrapper> _text;
    int _badgeCount = 0;
};
