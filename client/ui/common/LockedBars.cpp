/*
 * Switches touches for header and footer together; if either is missing, neither is changed.
 */
#include "client/ui/common/LockedBars.h"

#include "client/ui/common/Footer.h"
#include "client/ui/common/Header.h"

void LockedBars::set(bool touchable) {
    if (!Header::exists() || !Footer::exists()) return; // the run has ended
    Header::instance().setTouchable(touchable);
    Footer::instance().setTouchable(touchable);
}
