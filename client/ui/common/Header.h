// The player's status along the top of the screen.
#pragma once

#include "client/core/Run.h"
#include "client/ui/core/wrappers.h"

class Header final : public SpriteWrapper, public Singleton<Header> {
public:
    void updateRemainingTime() {}

private:
    friend Singleton;
    Header() = default;
};
