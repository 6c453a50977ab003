// Shows the ID by which others find the player. A tap copies it, and goes no further.
#pragma once

#include "client/ui/widgets/wrappers.h"

class OwnIdButton final : public SpriteWrapper {
public:
    OwnIdButton();
};
