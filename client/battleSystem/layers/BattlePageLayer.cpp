/*
 * Runs an endless strip out of at most two copies of one picture. setTexture lays the first copy,
 * and pan shifts the copies, adding one at the right or dropping the one that has left. Zoom works
 * on the layer itself and not on its pictures, so the two do not disturb each other.
 */
#include "client/battleSystem/layers/BattlePageLayer.h"

#include "client/battleSystem/unit/BattleUnit.h"

#include <cmath>

namespace {

constexpr double STAGE_HEIGHT = 640;

} // namespace

BattlePageLayer::BattlePageLayer(double itsParallax) : parallax(itsParallax) {
    setTouchable(true);
}

void BattlePageLayer::setTexture(stage::TexturePtr texture, double offsetY, double autoScroll, double screenWidth) {
    for (const auto& old : _images) old->removeFromParent(true);
    const auto image = addChild(stage::make<ImageWrapper>(std::move(texture)));
    image->setPosition(screenWidth - TEXTURE_WIDTH, STAGE_HEIGHT - image->height() - offsetY);
    _images = {image};
    _autoScroll = autoScroll;
    _screenWidth = screenWidth;
}

void BattlePageLayer::pan(double moveX, double moveY, bool autoScrollFlg) {
    if (parallax == 0 || _images.empty()) return;
    const double dx = (moveX + (autoScrollFlg ? 0 : _autoScroll)) * parallax, dy = moveY * parallax;
    const std::shared_ptr<ImageWrapper> first = _images.front();
    const double right = first->x() + first->width();
    // The second copy is added before the shift, so both move together and no gap opens. On a
    // screen of 1136 the first copy starts with its right edge at 1136; a dx of 5 would bring it
    // to 1131, so the next is set at 1136.
    if (_images.size() == 1 && right - dx <= _screenWidth) {
        _images.push_back(addChild(stage::make<ImageWrapper>(first->texture())));
        _images.back()->setPosition(right, first->y());
    } else if (_images.size() > 1 && right <= 0) {
        first->removeFromParent(true);
        _images.erase(_images.begin());
    }
    for (const auto& image : _images)
        image->setPosition(image->x() - dx, image->y() - dy * image->height() / STAGE_HEIGHT);
}

void BattlePageLayer::zoom(double toZoom, stage::Point centerPoint) {
    if (parallax == 0 || std::isnan(parallax)) return;
    const double scale = 1 + parallax * (toZoom - 1);
    // With parallax 0.5, a zoom from 1 to 2 scales by 1.5; a center at x 568 then shifts the layer
    // by -284, which holds that point still.
    setPosition(x() - (scale - scaleX()) * centerPoint.x, y() - (scale - scaleY()) * centerPoint.y);
    setScale(scale);
}

void BattlePageLayer::dispose() {
    _images.clear();
    SpriteWrapper::dispose();
}

BattlePageUnitsLayer::BattlePageUnitsLayer() : BattlePageLayer(1) {
    setTouchable(false);
    createLayers(*this, {BattleUnit::GROUND, BattleUnit::UNITS, BattleUnit::ABOVE});
}
