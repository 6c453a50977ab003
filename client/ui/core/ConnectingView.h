// Shown while the server is being asked.
#pragma once

#include "client/base/Run.h"
#include "client/ui/core/BusyView.h"

class ConnectingView final : public BusyView, public Singleton<ConnectingView> {
private:
    friend Singleton;
    ConnectingView() : BusyView(1000, Place::AboveDialogs, false) {}
};
