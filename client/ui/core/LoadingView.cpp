/*
 * Lays a sheet over the whole view port, which can hold back touches while something loads.
 */
#include "client/ui/core/LoadingView.h"

#include "client/core/MainGpuSprite.h"
#include "client/core/ViewPort.h"

LoadingView::LoadingView()
    : _backgroundQuad(addChild(stage::make<QuadWrapper>(ViewPort::instance().width(), ViewPort::instance().height()))) {
    setTouchable(true);
}

void LoadingView::show(int color, double, bool isPreventTouchEvent) {
    _backgroundQuad->setColour(static_cast<std::uint32_t>(color));
    _backgroundQuad->setAlpha(0);
    _backgroundQuad->setTouchable(isPreventTouchEvent);
    // A repeated call only updates the sheet. Index 0 puts it beneath whatever else is in that
    // layer.
    if (!isShowing())
        MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::VERY_HIGH).addChildAt(shared(), 0);
}

void LoadingView::hide() {
    removeFromParent();
}
