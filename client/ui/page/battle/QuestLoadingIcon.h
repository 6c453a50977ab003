// The ring that turns while a battle loads, by the frame and whatever the battle's time does.
#pragma once

#include "client/ui/widgets/wrappers.h"

class QuestLoadingIcon final : public SpriteWrapper {
public:
    QuestLoadingIcon();

private:
    std::shared_ptr<ImageWrapper> _loadingCircle;
};
