// The layers of the battle's stage.
#pragma once

#include "client/ui/shell/layers.h"

// One that may show an endless strip of one picture, and follows the scene's moves as far as its parallax says.
class BattlePageLayer : public SpriteWrapper {
public:
    static constexpr int TEXTURE_WIDTH = 2048;

    explicit BattlePageLayer(double itsParallax);

    const double parallax; // 0: it never moves; 1: in full

    // The picture ends at the right edge of the screen, `offsetY` above the bottom.
    void setTexture(stage::TexturePtr texture, double offsetY, double autoScroll, double screenWidth);
    [[nodiscard]] double autoScroll() const { return _autoScroll; } // points a frame, before the parallax

    void pan(double moveX, double moveY, bool autoScrollFlg = false); // only its strip moves
    void zoom(double toZoom, stage::Point centerPoint);               // that point of the layer keeps its place
    void dispose() override;

private:
    std::vector<std::shared_ptr<ImageWrapper>> _images; // one, or two side by side
    double _autoScroll = 0, _screenWidth = 0;
};

// Where the units stand: ground, figures and status panels, by BattleUnit's priorities. Its own children are above all.
class BattlePageUnitsLayer final : public BattlePageLayer, public ILayeredContainer {
public:
    BattlePageUnitsLayer();
};
