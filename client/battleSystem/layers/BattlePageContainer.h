// The stage of a battle, from back to front: backgrounds with the units among them, the effects, the HUD. Its own
// children are above all of these.
#pragma once

#include "client/battleSystem/layers/BattlePageLayer.h"
#include "client/ui/shell/layers.h"

#include <array>
#include <optional>

class VantorAssetManager;
struct Background;

class BattlePageContainer final : public SpriteWrapper {
public:
    // Of a row that does not fit, or of none, it takes the layers that there are and puts the units in front of them.
    BattlePageContainer(const Background* row, stage::Point screenCenter);
    [[nodiscard]] bool fitsItsRow() const { return _fitsItsRow; }

    [[nodiscard]] std::vector<std::string> backgroundNames() const;
    void setTextures(const VantorAssetManager& assets); // once those are loaded
    // Draws the next background unseen, or says that all have been. Each takes the graphics a while when it is first
    // drawn, and the frame that shows them all would be a long one.
    bool drawNextAhead();
    void setBgLayerVisible(bool value);
    [[nodiscard]] bool isBgLayerVisible() const { return _isBgLayerVisible; }

    // 0 to 70 in steps of 10, else it throws. None where the row does not reach.
    [[nodiscard]] BattlePageLayer* getLayerByPriority(int priority) const;
    [[nodiscard]] BattlePageUnitsLayer& getUnitsLayer() const { return *_unitsLayer; }
    [[nodiscard]] SpriteWrapper& getUnitsLayer(int priority) const { return _unitsLayer->getLayerByPriority(priority); }
    [[nodiscard]] BattlePageLayer& getEffectLayer() const { return *getLayerByPriority(DisplayPriorityKey::HIGH); }
    [[nodiscard]] BattlePageLayer& getUILayer() const { return *getLayerByPriority(DisplayPriorityKey::VERY_HIGH); }

    void advanceTime(); // backgrounds drift by the frame, also in a pause

    // The scene moves every layer by its parallax; a skill moves only units and effects. Zooms keep the screen's
    // center in place unless told another point.
    void pan(double moveX, double moveY);
    void zoom(double toZoom, std::optional<stage::Point> centerPoint = {});
    void skillPan(double moveX, double moveY); // a way on the stage as it is without zoom
    void skillZoom(double toZoom, std::optional<stage::Point> centerPoint = {});
    [[nodiscard]] double currentZoom() const { return _currentZoom; }

private:
    struct Scenery {
        std::shared_ptr<BattlePageLayer> layer;
        std::string fileName; // empty: it stays without a picture
        double offsetY = 0, autoScroll = 0;
    };

    stage::Point _screenCenter;
    std::array<std::shared_ptr<BattlePageLayer>, 8> _layers;
    std::shared_ptr<BattlePageUnitsLayer> _unitsLayer;
    std::vector<Scenery> _scenery;
    double _currentZoom = 1;
    std::size_t _drawnAhead = 0;
    bool _fitsItsRow = false, _isBgLayerVisible = true;
};
