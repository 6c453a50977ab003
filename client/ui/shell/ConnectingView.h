// Shown while the server is being asked.
#pragma once

#include "client/base/Run.h"
#include "client/ui/shell/BusyView.h"

class ConnectingView final : public BusyView, public Singleton<ConnectingView> {
public:
    static constexpr double DISPLAY_DELAY = 1000; // milliseconds

private:
    friend Singleton;
    ConnectingView() : BusyView(DISPLAY_DELAY, Place::AboveDialogs, false) {}
};
