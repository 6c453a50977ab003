// The tabs along the bottom of the screen.
#pragma once

#include "client/core/Run.h"
#include "client/ui/core/wrappers.h"

class Footer final : public SpriteWrapper, public Singleton<Footer> {
public:
    void updateSelection() {}

private:
    friend Singleton;
    Footer() = default;
};
