#include "client/battleSystem/menu/ProgressQuad.h"

#include "client/ui/widgets/panels.h"
#include "client/utils/MathUtil.h"

#include <numbers>

namespace {

constexpr double HALF_TURN = std::numbers::pi;
constexpr double SHADE_RADIUS = 60; // reaches the corners of the square

} // namespace

ProgressQuad::ProgressQuad(double itsRatio) {
    setTouchGroup(true);
    setClip(stage::Rect{0, 0, SIZE, SIZE});
    _rightImage = addHalf(0, 0);
    _leftImage = addHalf(SIZE, HALF_TURN);
    setRatio(itsRatio);
}

// A shade that turns about the middle of the square, and so out of the half in which it can be seen.
std::shared_ptr<ImageWrapper> ProgressQuad::addHalf(double top, double turn) {
    const auto half = addChild(stage::make<SpriteWrapper>());
    half->setPosition(SIZE / 2, top);
    half->setRotation(turn);
    half->setClip(stage::Rect{0, 0, SIZE / 2, SIZE});
    auto shade = half->addChild(commonImage("skillButtonProgressQuad"));
    shade->setPivot(0, SHADE_RADIUS);
    shade->setY(SIZE / 2);
    return shade;
}

void ProgressQuad::setRatio(double value) {
    _ratio = range(value, 0, 1);
    const auto open = [](ImageWrapper& shade, double share) {
        shade.setRotation(HALF_TURN * range(share, 0, 1));
        shade.setVisible(share < 1);
    };
    open(*_rightImage, _ratio * 2);
    open(*_leftImage, _ratio * 2 - 1);
    setVisible(_ratio < 1);
}
