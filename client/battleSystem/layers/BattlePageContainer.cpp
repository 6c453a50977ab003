/*
 * Builds the battle's stack of layers from one background row, then moves and zooms it. The
 * constructor fills the eight slots once; afterwards the backgrounds are reached through _scenery
 * and any layer by priority through _layers. Pictures come later: backgroundNames tells what to
 * load, setTextures hands it out, and drawNextAhead is then repeated until it returns false. Scene
 * and skill zooms share _currentZoom, which skillZoom alone writes.
 */
#include "client/battleSystem/layers/BattlePageContainer.h"

#include "client/battleSystem/data/columns.h"
#include "client/database/data/quests.h"
#include "client/filesystem/VantorAssetManager.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

constexpr int PRIORITY_STEP = 10;
constexpr std::size_t MOST_BACKGROUNDS = 5, EFFECT_SLOT = 6, UI_SLOT = 7;

// A column that is too short gives 0 here instead of failing; the constructor reports the shortage
// through _fitsItsRow.
double numberAt(const std::vector<std::string>& list, std::size_t index) {
    return index < list.size() ? stage::Value(list[index]).toReal(0) : 0;
}

} // namespace

BattlePageContainer::BattlePageContainer(const Background* row, stage::Point screenCenter)
    : _screenCenter(screenCenter), _unitsLayer(stage::make<BattlePageUnitsLayer>()) {
    setTouchable(true);
    const Background columns = row ? *row : Background();
    const auto names = columnTexts(columns.file_names), offsets = columnTexts(columns.offset_ys),
               scrolls = columnTexts(columns.auto_scroll_xs), parallaxes = columnTexts(columns.parallaxes);

    std::vector<std::shared_ptr<BattlePageLayer>> slots;
    std::size_t pictures = 0;
    for (std::size_t i = 0; i < std::min(parallaxes.size(), MOST_BACKGROUNDS); ++i) {
        Scenery& scenery = _scenery.emplace_back();
        scenery.layer = slots.emplace_back(stage::make<BattlePageLayer>(stage::Value(parallaxes[i]).toReal(NAN)));
        // An entry that reads as NAN keeps its layer, and so its place in the order, but uses up
        // no picture. With the second of three parallaxes unreadable, the first layer takes name 0
        // and the third takes name 1.
        if (std::isnan(scenery.layer->parallax)) continue;
        if (pictures < names.size()) scenery.fileName = names[pictures];
        scenery.offsetY = numberAt(offsets, pictures);
        scenery.autoScroll = numberAt(scrolls, pictures);
        ++pictures;
    }
    // The place may equal the number of backgrounds, which puts the units in front of them all.
    // With three backgrounds, a place of 1 gives background, units, background, background.
    const bool hasPlace = columns.units_at_on >= 0 && columns.units_at_on <= std::ssize(slots);
    _fitsItsRow = row && hasPlace && parallaxes.size() <= MOST_BACKGROUNDS &&
                  std::min({names.size(), offsets.size(), scrolls.size()}) >= pictures;
    slots.insert(_fitsItsRow ? slots.begin() + columns.units_at_on : slots.end(), _unitsLayer);

    // Five backgrounds and the units make six at most, so the copy ends before EFFECT_SLOT. Slots
    // that it does not reach stay null.
    std::ranges::copy(slots, _layers.begin());
    _layers[EFFECT_SLOT] = stage::make<BattlePageLayer>(1);
    _layers[UI_SLOT] = stage::make<BattlePageLayer>(0);
    for (const auto& layer : _layers)
        if (layer) addChild(layer);
}

std::vector<std::string> BattlePageContainer::backgroundNames() const {
    std::vector<std::string> names;
    for (const Scenery& scenery : _scenery)
        if (!scenery.fileName.empty()) names.push_back(scenery.fileName);
    return names;
}

// A background without a texture keeps what it had. Twice the center's x serves as the width of
// the screen.
void BattlePageContainer::setTextures(const VantorAssetManager& assets) {
    for (const Scenery& scenery : _scenery)
        if (auto texture = assets.getTexture(scenery.fileName))
            scenery.layer->setTexture(std::move(texture), scenery.offsetY, scenery.autoScroll, 2 * _screenCenter.x);
}

bool BattlePageContainer::drawNextAhead() {
    constexpr double UNSEEN = 0.001, SMALL = 0.01; // it costs no more than its way to the graphics
    const auto show = [this](std::size_t index, double alpha, double scale) {
        _scenery[index].layer->setAlpha(alpha);
        _scenery[index].layer->setScale(scale);
    };
    setBgLayerVisible(false);
    // The one from the last call gets its full alpha and scale back. Two backgrounds take three
    // calls, the third only restoring and returning false. All are hidden by then, so
    // setBgLayerVisible(true) has to follow; and since the scale returns to plain 1, this belongs
    // before any zoom.
    if (_drawnAhead > 0) show(_drawnAhead - 1, 1, 1);
    if (_drawnAhead == _scenery.size()) return false;
    show(_drawnAhead, UNSEEN, SMALL);
    _scenery[_drawnAhead++].layer->setVisible(true);
    return true;
}

void BattlePageContainer::setBgLayerVisible(bool value) {
    _isBgLayerVisible = value;
    for (const Scenery& scenery : _scenery) scenery.layer->setVisible(value);
}

BattlePageLayer* BattlePageContainer::getLayerByPriority(int priority) const {
    if (priority < 0 || priority > DisplayPriorityKey::VERY_HIGH || priority % PRIORITY_STEP != 0)
        throw std::invalid_argument("有効な表示優先度を指定してください。");
    // Priority 30 is slot 3, for example. The pointer is null for a slot that the constructor left
    // empty.
    return _layers[static_cast<std::size_t>(priority / PRIORITY_STEP)].get();
}

void BattlePageContainer::advanceTime() {
    // The true flag keeps the layer from adding its auto scroll to the move a second time.
    for (const Scenery& scenery : _scenery)
        if (scenery.layer->autoScroll() != 0) scenery.layer->pan(scenery.layer->autoScroll(), 0, true);
}

void BattlePageContainer::pan(double moveX, double moveY) {
    for (const Scenery& scenery : _scenery) scenery.layer->pan(moveX, moveY);
}

void BattlePageContainer::zoom(double toZoom, std::optional<stage::Point> centerPoint) {
    if (toZoom == _currentZoom) return;
    for (const Scenery& scenery : _scenery) scenery.layer->zoom(toZoom, centerPoint.value_or(_screenCenter));
    // _currentZoom must still hold the old value here, or skillZoom would return at its own check
    // and leave units and effects behind.
    skillZoom(toZoom, centerPoint);
}

void BattlePageContainer::skillPan(double moveX, double moveY) {
    // At a zoom of 1.5 a way of 10 shifts both layers by 15, against the direction of the move.
    for (BattlePageLayer* layer : {static_cast<BattlePageLayer*>(_unitsLayer.get()), &getEffectLayer()})
        layer->setPosition(layer->x() - moveX * _currentZoom, layer->y() - moveY * _currentZoom);
}

void BattlePageContainer::skillZoom(double toZoom, std::optional<stage::Point> centerPoint) {
    if (toZoom == _currentZoom) return;
    _unitsLayer->zoom(toZoom, centerPoint.value_or(_screenCenter));
    getEffectLayer().zoom(toZoom, centerPoint.value_or(_screenCenter));
    _currentZoom = toZoom;
}
