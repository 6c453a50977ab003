/*
 * Sets the root sprite's time scale and counts down a timed change; without a root the scale reads
 * as 1.
 */
#include "client/battleSystem/utils/TimeScaleManager.h"

#include "client/ui/shell/MainGpuSprite.h"

double TimeScaleManager::timeScale() const {
    const MainGpuSprite* const root = MainGpuSprite::instance();
    return root ? root->timeScale() : 1;
}

void TimeScaleManager::setTimeScale(double value) {
    _timeLeft.reset();
    if (MainGpuSprite* const root = MainGpuSprite::instance()) root->setTimeScale(value);
}

void TimeScaleManager::changeTimeScale(double value, double duration) {
    setTimeScale(value);
    // Real seconds turned into battle time: 2 seconds at 0.1 are 0.2. Set last, since setTimeScale
    // clears it.
    _timeLeft = duration * value;
}

void TimeScaleManager::advanceTime(double passedTime) {
    if (!_timeLeft) return;
    *_timeLeft -= passedTime;
    if (*_timeLeft < 0) setTimeScale(1);
}
