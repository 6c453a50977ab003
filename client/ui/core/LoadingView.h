// Shown while a page or dialog is being changed, or data is being taken in.
#pragma once

#include "client/base/Run.h"
#include "client/ui/core/BusyView.h"

class LoadingView final : public BusyView, public Singleton<LoadingView> {
private:
    friend Singleton;
    LoadingView() : BusyView(3000, Place::BelowDialogs, true) {}
};
