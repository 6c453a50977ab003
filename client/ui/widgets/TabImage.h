// One tab of a row. Its owner selects it, and may give it a number by which to tell it from the others.
#pragma once

#include "client/ui/widgets/IconBadge.h"
#include "client/ui/widgets/buttons.h"

class TabImage : public ToggleTextFieldMountedButton {
public:
    static constexpr int NOT_USE_ICON_BADGE = -1;

    explicit TabImage(const std::string& label, int textSize = TextFieldUtil::TEXT_SIZE_M,
                      int badgeCount = NOT_USE_ICON_BADGE);

    [[nodiscard]] int badgeCount() const { return _badge ? _badge->badgeCount() : 0; }
    void setBadgeCount(int value); // of a tab that was made with one

    int tabType = 0;

private:
    std::shared_ptr<IconBadge> _badge;
};
