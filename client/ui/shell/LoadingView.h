// Shown while a page or dialog is being changed, or data is being taken in.
#pragma once

#include "client/base/Run.h"
#include "client/ui/shell/BusyView.h"

class LoadingView final : public BusyView, public Singleton<LoadingView> {
public:
    static constexpr double DISPLAY_DELAY = 3000; // milliseconds

private:
    friend Singleton;
    LoadingView() : BusyView(DISPLAY_DELAY, Place::BelowDialogs, true) {}
};
