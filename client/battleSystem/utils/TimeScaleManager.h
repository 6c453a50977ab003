// The speed of the battle and of all figures: 1, 0 in a pause, and less than 1 for a moment of slow motion.
#pragma once

#include <optional>

class TimeScaleManager final {
public:
    [[nodiscard]] double timeScale() const;
    void setTimeScale(double value); // until further notice: the pause, and the end of it

    void changeTimeScale(double value, double duration); // back to 1 after so many real seconds
    void advanceTime(double passedTime);                 // of the battle's time

private:
    std::optional<double> _timeLeft; // of a change, in the battle's time
};
