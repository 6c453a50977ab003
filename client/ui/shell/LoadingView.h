// Shown while a page or dialog is being changed, or data is being taken in.
#pragma once

#include "client/base/Run.h"
#include "client/ui/shell/BusyView.h"

class LoadingView final : public BusyView, public Singleton<LoadingView> {
public:
    static constexpr double DISPLAY_DELAY = 3000; // milliseconds

    // Until the page is complete. A question about one of its files hides the veil, which is back when that has closed.
    void beginPage() { _isPageLoading = true, show(); }
    void endPage() { _isPageLoading = false, hide(); }
    void dialogsClosed() {
        if (_isPageLoading) show();
    }

private:
    friend Singleton;
    LoadingView() : BusyView(DISPLAY_DELAY, Place::BelowDialogs, true) {}

    bool _isPageLoading = false;
};
