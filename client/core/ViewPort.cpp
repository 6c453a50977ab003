#include "client/core/ViewPort.h"

#include "client/constants/CommonConstant.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double NARROWEST = 1.5;      // narrower screens are shown as this one, with bars
constexpr double PADDING_AT_FULL = 88; // the visible area reaches this far beyond the central 960 points at 16:9

} // namespace

void ViewPort::setViewPort(double screenWidth, double screenHeight) {
    if (screenWidth <= 0 || screenHeight <= 0) return; // a minimised window
    forceSetViewPort(std::max(screenWidth, screenHeight), std::min(screenWidth, screenHeight));
}

void ViewPort::forceSetViewPort(double screenWidth, double screenHeight) {
    fullScreenWidth_ = screenWidth;
    fullScreenHeight_ = screenHeight;
    constexpr double W = CommonConstant::DEFAULT_WIDTH, H = CommonConstant::DEFAULT_HEIGHT;

    const bool narrow = screenWidth / screenHeight < NARROWEST;
    const double width = narrow ? screenHeight * NARROWEST : screenWidth;
    const double factor = std::min(W / width, H / screenHeight);
    const double x = (W - width * factor) / 2, y = (H - screenHeight * factor) / 2;
    stageViewPort_ = {std::trunc(-x), std::trunc(-y), W, H};
    horizontalPadding_ = static_cast<int>(PADDING_AT_FULL - x);
    screenViewPort_ = {0, 0, std::trunc(width * factor), std::trunc(screenHeight * factor)};
    if (narrow) {
        screenViewPort_.y = (screenHeight / (screenWidth / screenViewPort_.width) - screenViewPort_.height) * -0.5;
        screenViewPort_.height += screenViewPort_.y * -2;
    }
    centerPoint_ = {screenViewPort_.width * 0.5, stageViewPort_.height * 0.5};
}

double ViewPort::scale() const {
    return std::min(fullScreenWidth_ / screenViewPort_.width, fullScreenHeight_ / stageViewPort_.height);
}

stage::Rect ViewPort::pixels() const {
    const double width = screenViewPort_.width * scale(), height = stageViewPort_.height * scale();
    // Most phones today are wider than 16:9: the stage stands in their middle, not at the left edge.
    const bool wide = fullScreenWidth_ * 9 > fullScreenHeight_ * 16;
    return {wide ? (fullScreenWidth_ - width) / 2 : 0, screenViewPort_.y * -scale(), width, height};
}
