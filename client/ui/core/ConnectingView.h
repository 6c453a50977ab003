// Blocks touches while the server is being asked.
#pragma once

#include "client/core/Run.h"
#include "client/ui/core/wrappers.h"

class ConnectingView final : public SpriteWrapper, public Singleton<ConnectingView> {
public:
    void show(int color = 0, double alpha = 0.5, bool isPreventTouchEvent = true);
    void hide();
    [[nodiscard]] bool isShowing() const { return parent() != nullptr; }

private:
    friend Singleton;
    ConnectingView();

    std::shared_ptr<QuadWrapper> _backgroundQuad;
};
