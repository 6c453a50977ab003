// The overlay that asks the player to wait. It takes all touches at once, but is seen only when the wait gets long:
// then a veil and a turning sign. It does not count: any `hide` hides it.
#pragma once

#include "client/ui/widgets/wrappers.h"
#include "client/utils/SimpleTimer.h"

namespace stage {
class Armature;
}

class BusyView : public SpriteWrapper {
public:
    void show(int color = 0, double alpha = 0.5, bool isPreventTouchEvent = true);
    void hide();
    [[nodiscard]] bool isShowing() const { return parent() != nullptr; }
    [[nodiscard]] bool isPreventTouchEvent() const { return _backgroundQuad->touchable(); }
    void setIsPreventTouchEvent(bool value) { _backgroundQuad->setTouchable(value); } // until the next `show`

protected:
    enum class Place { BelowDialogs, AboveDialogs }; // of the layer for errors
    // With `countsAnew` the delay begins with each showing; else an earlier one's goes on.
    BusyView(double displayDelay, Place place, bool countsAnew);

private:
    void reveal();

    const double _displayDelay; // milliseconds
    const Place _place;
    const bool _countsAnew;
    std::shared_ptr<QuadWrapper> _backgroundQuad;
    std::shared_ptr<stage::Armature> _indicator; // none when its file is missing
    double _bgAlpha = 0.5;
    SimpleTimer _delayTimer;
};
