// Blocks touches while a page or dialog is being changed.
#pragma once

#include "client/core/Run.h"
#include "client/ui/core/wrappers.h"

class LoadingView final : public SpriteWrapper, public Singleton<LoadingView> {
public:
    void show(int color = 0, double alpha = 0.5, bool isPreventTouchEvent = true);
    void hide();
    [[nodiscard]] bool isShowing() const { return parent() != nullptr; }

private:
    friend Singleton;
    LoadingView();

    std::shared_ptr<QuadWrapper> _backgroundQuad;
};
