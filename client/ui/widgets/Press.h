// What all buttons agree on: how long and how far a finger may go before its press is no tap any more, and how a button
// swells once when it is asked to.
#pragma once

#include "stage/loop/Touch.h"

class Press final {
public:
    static constexpr double DEFAULT_MAX_MOUSE_DOWN_TIME = 0.5; // seconds
    static constexpr double MAX_MOUSE_MOVE_DISTANCE = 30;      // points, there and back counted twice

    void begin() { _seconds = _distance = 0; }
    [[nodiscard]] bool isTooLong(double passedSeconds);
    [[nodiscard]] bool isTooFar(const stage::Touch& moved);

private:
    double _seconds = 0, _distance = 0;
};

class PressZoom final {
public:
    static constexpr double ANIMATION_DURATION_IN = 0.1, ANIMATION_DURATION_OUT = 0.05; // seconds
    static constexpr double ZOOM_SCALE = 1.1;

    explicit PressZoom(stage::DisplayObject& button);
    [[nodiscard]] bool step(double passedSeconds); // whether it has ended

private:
    stage::DisplayObject& _button;
    stage::Rect _bounds; // with the size that it has unscaled
    double _seconds = 0;
};
