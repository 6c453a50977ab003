// The shade over a resting skill, which opens clockwise from twelve o'clock.
#pragma once

#include "client/ui/widgets/wrappers.h"

class ProgressQuad : public SpriteWrapper {
public:
    static constexpr double SIZE = 84;

    explicit ProgressQuad(double itsRatio = 0);

    [[nodiscard]] double ratio() const { return _ratio; } // how much is uncovered, from 0 to 1
    void setRatio(double value);

protected:
    std::shared_ptr<ImageWrapper> _rightImage, _leftImage;
    double _ratio = 0;

private:
    std::shared_ptr<ImageWrapper> addHalf(double top, double turn);
};
