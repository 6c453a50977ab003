/*
 * Builds the whole loading screen in the constructor: the shared navigator figure, the turning
 * icon and, if there are any tips, a board with one drawn at random. Everything is placed by one
 * helper that shifts the central 960 points by the screen's padding. The navigator is a single
 * object used by other pages too, so she is reset before she is set up here.
 */
#include "client/ui/page/battle/BattleLoadingView.h"

#include "client/base/ViewPort.h"
#include "client/database/model/information.h"
#include "client/ui/page/battle/QuestLoadingIcon.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/MathUtil.h"

namespace {

// On the central 960 points.
constexpr stage::Point GUIDE_PLACE{180, 560}, ICON_PLACE{840, 20}, TIP_PLACE{372, 210};
constexpr double GUIDE_SCALE = 0.777;
// At TIP_PLACE the board reaches to 372 + 568 = 940 across and 210 + 280 = 490 down.
constexpr double TIP_WIDTH = 568, TIP_HEIGHT = 280, TIP_MARGIN = 40;

std::shared_ptr<SpriteWrapper> makeTip(const MTipsModelData& tip) {
    auto board = stage::make<SpriteWrapper>();
    board->addChild(stage::make<CommonBasePanelB>(TIP_WIDTH, TIP_HEIGHT));
    const auto divider = board->addChild(commonImage("dividerHorizontal"));
    divider->setPosition((TIP_WIDTH - divider->width()) / 2, 40);
    // 568 - 2 * 40 = 488 for both texts.
    const double textWidth = TIP_WIDTH - 2 * TIP_MARGIN;
    board->addChild(TextFieldUtil::create(tip.title, {.place = stage::Rect{TIP_MARGIN, 30, textWidth, 40},
                                                      .hAlign = stage::HAlign::Center,
                                                      .vAlign = stage::VAlign::Center,
                                                      .autoSize = stage::AutoSize::Squeeze,
                                                      .size = TextFieldUtil::TEXT_SIZE_ML,
                                                      .color = Color::BROWN,
                                                      .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    // The body's box begins at 56, while the title's reaches down to 70. The two leading line
    // breaks push the text clear of the title and the divider.
    board->addChild(TextFieldUtil::createWithHTMLText("\n\n" + tip.body,
                                                      {.place = stage::Rect{TIP_MARGIN, 56, textWidth, 196},
                                                       .size = TextFieldUtil::TEXT_SIZE_M,
                                                       .color = Color::LIGHT_BROWN,
                                                       .leading = 8,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    return board;
}

} // namespace

BattleLoadingView::BattleLoadingView() {
    // With a padding of 100, the icon's 840 becomes 940. Only the horizontal place is shifted.
    const auto put = [this](const std::shared_ptr<stage::DisplayObject>& child, stage::Point place) {
        addChild(child)->setPosition(ViewPort::instance().horizontalPadding() + place.x, place.y);
    };
    NavigatorUnit& guide = NavigatorUnit::instance();
    // Has to precede the scale and the motion, which it could otherwise undo.
    guide.dispose(); // takes back what the last page has set on her
    guide.setScale(GUIDE_SCALE);
    guide.setMotionName(std::nullopt);
    put(guide.shared_from_this(), GUIDE_PLACE);
    put(stage::make<QuestLoadingIcon>(), ICON_PLACE);

    const auto tips = MTipsModel::find();
    // The guide and the icon are enough without a tip, and the draw below needs at least one, or
    // its upper bound would be -1.
    if (tips.empty()) return;
    // Both bounds are valid indices: five tips give 0 to 4.
    const int drawn = MathUtil::getRandomNumber(0, static_cast<int>(tips.size()) - 1);
    put(makeTip(tips[static_cast<std::size_t>(drawn)]), TIP_PLACE);
}
