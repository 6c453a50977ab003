#include "client/base/ViewPort.h"

#include "client/base/CommonConstant.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double NARROWEST = 1.5;      // narrower screens are shown as this one, with bars
constexpr double PADDING_AT_FULL = 88; // the visible area reaches this far beyond the central 960 points at 16:9

// Without the error of the division, by which 960 points would be cut down to 959.
double exact(double points) {
    return std::round(points * 1e6) / 1e6;
}

} // namespace

void ViewPort::setViewPort(double screenWidth, double screenHeight) {
    forceSetViewPort(std::max(screenWidth, screenHeight), std::min(screenWidth, screenHeight));
}

void ViewPort::forceSetViewPort(double screenWidth, double screenHeight) {
    if (screenWidth <= 0 || screenHeight <= 0) return; // a minimised window
    _isFitted = true;
    _fullScreenWidth = screenWidth;
    _fullScreenHeight = screenHeight;
    constexpr double W = CommonConstant::DEFAULT_WIDTH, H = CommonConstant::DEFAULT_HEIGHT;

    const bool narrow = screenWidth / screenHeight < NARROWEST;
    const double width = narrow ? screenHeight * NARROWEST : screenWidth;
    const double factor = std::min(W / width, H / screenHeight);
    const double fittedWidth = exact(width * factor), fittedHeight = exact(screenHeight * factor);
    const double x = (W - fittedWidth) / 2, y = (H - fittedHeight) / 2;
    _stageViewPort = {std::trunc(-x), std::trunc(-y), W, H};
    _horizontalPadding = static_cast<int>(PADDING_AT_FULL - x);
    _screenViewPort = {0, 0, std::trunc(fittedWidth), std::trunc(fittedHeight)};
    if (narrow) {
        _screenViewPort.y = (screenHeight / (screenWidth / _screenViewPort.width) - _screenViewPort.height) * -0.5;
        _screenViewPort.height += _screenViewPort.y * -2;
    }
    _centerPoint = {_screenViewPort.width * 0.5, _stageViewPort.height * 0.5};
    dispatch(Changed{});
}

void ViewPort::resizeWindow(double width, double height) {
    if (width <= 0 || height <= 0 || (width == _fullScreenWidth && height == _fullScreenHeight)) return;
    _isFitted = false;
    _fullScreenWidth = width;
    _fullScreenHeight = height;
    dispatch(Changed{});
}

void ViewPort::fitToWindow() {
    if (!_isFitted) forceSetViewPort(_fullScreenWidth, _fullScreenHeight);
}

double ViewPort::scale() const {
    return std::min(_fullScreenWidth / _screenViewPort.width, _fullScreenHeight / _stageViewPort.height);
}

stage::Rect ViewPort::pixels() const {
    const double width = _screenViewPort.width * scale(), height = _stageViewPort.height * scale();
    if (!_isFitted) return {(_fullScreenWidth - width) / 2, (_fullScreenHeight - height) / 2, width, height};
    // Most phones today are wider than 16:9: the stage stands in their middle, not at the left edge.
    const bool wide = _fullScreenWidth * 9 > _fullScreenHeight * 16;
    return {wide ? (_fullScreenWidth - width) / 2 : 0, _screenViewPort.y * -scale(), width, height};
}
