/*
 * Builds the fixed parts of the battle board: the ground with its stack of layers, the card of a
 * union, and the panel shown in their stead. The ground makes its layers first, and its accessors
 * then hand them out for others to fill. A card takes place, tint and mark from one table, while
 * setParams and setPoint change what it says. Positions and ranks count from 1, so each lookup
 * subtracts 1, and a value outside 1 to 4 makes std::array::at throw.
 */
#include "client/ui/page/union/battle/boardParts.h"

#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/widgets/lines.h"
#include "client/utils/TextUtil.h"

using stage::HAlign;

namespace {

struct CardPlace {
    stage::Point card, mark; // the mark's from the card's corner
    int tint;
};
// The two lower cards have their mark 28 above the top edge, the two upper ones 56 down a height
// of 68, so the marks all lie towards the middle of the board.
constexpr std::array<CardPlace, TacticalSituation::POSITIONS> CARDS{{
    {{52, 318}, {8, -28}, Color::UNION_TOP_PANEL_WHITE},
    {{0, 86}, {8, 56}, Color::UNION_TOP_PANEL_BLUE},
    {{260, 50}, {72, 56}, Color::UNION_TOP_PANEL_RED},
    {{310, 282}, {72, -28}, Color::UNION_TOP_PANEL_GREEN},
}};
constexpr double CARD_WIDTH = 152, CARD_HEIGHT = 68, FADE_SECONDS = 0.3;

stage::TexturePtr rankMark(int rank) {
    constexpr std::array<const char*, TacticalSituation::POSITIONS> NAMES{"1st", "2nd", "3rd", "4th"};
    return commonTexture(std::string("uniontop_orderIndicate_") + NAMES.at(static_cast<std::size_t>(rank - 1)));
}

} // namespace

TacticalSituationBasePanel::TacticalSituationBasePanel(const std::string& title, stage::TexturePtr picture) {
    setTouchable(true);
    addChild(stage::make<CommonBasePanelB>(WIDTH, HEIGHT))->setTouchable(true);
    // Needed before the lines below, since baseLayer() and uiLayer() dereference these pointers.
    // Adding them in array order puts the last on top.
    for (auto& layer : _layers) layer = addChild(stage::make<SpriteWrapper>());
    uiLayer().setTouchable(true);
    _title = baseLayer().addChild(brownLine(title, {20, 14, 420, 30}, TextFieldUtil::TEXT_SIZE_MS, HAlign::Center));
    addAt(baseLayer(), commonImage("dividerHorizontal"), {8, 5});
    addAt(baseLayer(), stage::make<ImageWrapper>(std::move(picture)), PICTURE);
}

SpriteWrapper& TacticalSituationBasePanel::unionLayer(int position) const {
    // From back to front this gives positions 3, 2, 4, 1, the order of the cards' y: 50, 86, 282,
    // 318. What stands lower on the board covers what stands higher.
    constexpr std::array<std::size_t, TacticalSituation::POSITIONS> LAYERS{4, 2, 1, 3};
    return *_layers[LAYERS.at(static_cast<std::size_t>(position - 1))];
}

UnionInfomationPanel::UnionInfomationPanel(const TacticalSituation::Union& shown)
    : unionId(shown.unionId), position(shown.position) {
    const CardPlace& place = CARDS.at(static_cast<std::size_t>(position - 1));
    setName("union-card-" + std::to_string(position));
    setPosition(place.card.x, place.card.y);
    setTouchable(true);
    const auto panel = addChild(
        stage::make<CommonPanel<Scale9Image, "uniontop_panel_base_9pts", 24, 24, 8, 8>>(CARD_WIDTH, CARD_HEIGHT));
    panel->setColor(place.tint);
    panel->setTouchable(true);
    addChild(stage::make<CommonPanel<Scale9Image, "uniontop_panel_frame_9pts", 24, 24, 8, 8>>(CARD_WIDTH, CARD_HEIGHT));
    _nameText = addChild(brownLine("", {11, 6, 145, 30}, TextFieldUtil::TEXT_SIZE_MS));
    _nameText->setScaleX(0.9);
    _rankingImage = addAt(*this, stage::make<ImageWrapper>(rankMark(shown.rank)), place.mark);
    _pointText = addChild(brownLine("", {11, 30, 128, 30}, TextFieldUtil::TEXT_SIZE_S, HAlign::Right));
    setParams(shown.name, shown.rank, shown.point);
}

void UnionInfomationPanel::setParams(const std::string& name, int ranking, int point) {
    _nameText->setText(UnionUtil::oneLine(name));
    _rankingImage->setTexture(rankMark(ranking));
    setPoint(point);
}

void UnionInfomationPanel::setPoint(int point) {
    _pointText->setText(TextUtil::formatToCurrencyString(point) + "pt");
}

void NoMatchingPanel::loadAssets() {
    _assetManager->enqueue("ui/page/unionPage/uniontop_bg_no_open.png");
    UIContainerBase::loadAssets();
}

void NoMatchingPanel::createContents() {
    addChild(stage::make<TacticalSituationBasePanel>(_title, _assetManager->getTexture("uniontop_bg_no_open")));
    setAlpha(0);
    on<stage::FrameEvent>([this](const stage::FrameEvent& event) {
        // The step follows elapsed time, not the number of frames: 0.06 seconds add 0.2, and min
        // holds the last step at 1.
        if (alpha() < 1) setAlpha(std::min(alpha() + event.passedTime / FADE_SECONDS, 1.0));
    });
    UIContainerBase::createContents();
}
