/*
 * Builds the shared pieces of the union's pages: text lines, titles, tags, the leader's block,
 * buttons, boards and menus. Nearly all short texts go through unionLine, which cuts and narrows
 * them, so a long name cannot break a layout. The menu is made of panels that addSlidingRow places
 * one by one, using the list's own count as the row number.
 */
#include "client/ui/page/union/common/unionParts.h"

#include "client/database/data/units.h"
#include "client/language/getString.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"

using stage::HAlign;
using stage::Rect;

std::shared_ptr<TextFieldWrapper> unionLine(std::string_view text, Rect place, double size, int color, HAlign hAlign,
                                            std::optional<stage::TextShadow> decoration) {
    // oneLine cuts at its default of 24 characters, and Squeeze narrows what is still too wide.
    // Longer texts need TextFieldUtil directly, as in unionTextBlock.
    return TextFieldUtil::create(UnionUtil::oneLine(text), {.place = place,
                                                            .hAlign = hAlign,
                                                            .vAlign = stage::VAlign::Center,
                                                            .autoSize = stage::AutoSize::Squeeze,
                                                            .size = size,
                                                            .color = color,
                                                            .decoration = decoration});
}

std::shared_ptr<SpriteWrapper> unionTitle(std::string_view title, double width) {
    constexpr double MARGIN = 72; // leaves room for the class icon
    const auto block = stage::make<SpriteWrapper>();
    block->addChild(stage::make<UnionTitleFrame>(width));
    // The margin is taken off both sides, though the icon stands only on the right, so that the
    // text stays centred: a title 490 wide leaves 490 - 144 = 346 for it.
    block->addChild(unionLine(title, {MARGIN, 0, width - 2 * MARGIN, 40}, TextFieldUtil::TEXT_SIZE_ML, Color::WHITE,
                              HAlign::Center, TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN));
    return block;
}

std::shared_ptr<SpriteWrapper> unionTextBlock(std::string_view caption, const std::string& text, double height,
                                              double size) {
    constexpr double WIDTH = 585, TOP = 24;
    const auto block = stage::make<SpriteWrapper>();
    block->addChild(unionLine(getString(caption), {0, 0, WIDTH, TOP}, TextFieldUtil::TEXT_SIZE_S));
    addAt(*block, stage::make<CommonTextSpaceLScale9BasePanel>(WIDTH, height), {0, TOP});
    // Not a unionLine, since the text may run over several lines. At the default height of 85 it
    // takes 29 to 106, while the panel ends at 109.
    block->addChild(TextFieldUtil::create(text, {.place = Rect{10, TOP + 5, 570, height - 8}, .size = size}));
    return block;
}

std::shared_ptr<SpriteWrapper> unionLeaderBlock(const TUserUnitModelData& unit) {
    const auto block = stage::make<SpriteWrapper>();
    block->setTouchable(true);
    const auto icon = block->addChild(stage::make<UnitIcon>(unit));
    icon->setBottomLabelType("level");
    UnitDetailDialog::showOnLongTouch(*icon);

    // The number stands to the right of its mark and starts 2 higher.
    const auto addNumber = [&](const char* mark, const std::string& number, double y) {
        addAt(*block, commonImage(mark), {122, y});
        block->addChild(unionLine(number, {150, y - 2, 38, 32}, TextFieldUtil::TEXT_SIZE_MS, Color::WHITE, HAlign::Left,
                                  TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN));
    };
    // A rarity of 0 or less shows the mark without a number. Charisma is printed whatever its
    // value.
    const int rarity = icon->masterUnitData->def_rarity;
    addNumber("iconExtra_rare", rarity > 0 ? std::to_string(rarity) : "", 26);
    addNumber("iconExtra_luck", std::to_string(unit.charisma), 66);
    return block;
}

UnionTagFrame::UnionTagFrame(std::string_view tagLabel, std::string_view frameLabel, double width, double height) {
    addChild(commonImage("union_captionSpace"));
    // The caption has 96 - 14 = 82 points: 10 are kept free before it and 4 after it.
    addChild(
        unionLine(getString(tagLabel), {10, 0, CAPTION_WIDTH - 14, HEIGHT}, TextFieldUtil::TEXT_SIZE_S, Color::WHITE));
    const auto band = addAt(*this, stage::make<UnionGrayFrame>(width, height), {CAPTION_WIDTH, 0});
    // Width and height may be NAN, their defaults, so the text takes its measures from the
    // finished band. It starts 10 inside the band and ends 6 before its right edge.
    addChild(unionLine(frameLabel, {CAPTION_WIDTH + 10, 0, band->stretchedWidth() - 16, band->stretchedHeight()},
                       TextFieldUtil::TEXT_SIZE_M, Color::BLACK));
}

UnionTopButton::UnionTopButton(std::string_view label) {
    setTouchable(true);
    addChild(stage::make<CommonButtonSBasePanel>(WIDTH));
    // 43 + 150 + 43 = 236 centres the button on its plate; a new WIDTH needs a new offset.
    addAt(*this, stage::make<CommonButtonS>(getString(label), 150), {43, CommonBasedButtonS::BUTTON_OFFSET_Y});
}

UnionMenuPanelButton::UnionMenuPanelButton(double scaleX, double scaleY)
    : ButtonWrapper(
          {.upState = commonTexture("menuCommon_panelA_usual"), .downState = commonTexture("menuCommon_panelA_over")}) {
    // The scale applies to the whole button and whatever is inside it, which is why UnionMenuPanel
    // keeps its label outside.
    setScaleX(scaleX);
    setScaleY(scaleY);
}

UnionMenuPanel::UnionMenuPanel(const std::string& label, double scaleX, double scaleY, double fontSize) {
    setTouchable(true);
    const auto button = addChild(stage::make<UnionMenuPanelButton>(scaleX, scaleY));
    button->setName(label);
    // The label is a sibling of the button, so a scale such as MENU_SCALE_Y does not flatten its
    // letters. The button has to be added first: bounds() then gives its scaled size, in which the
    // text is centred.
    _label = addChild(TextFieldUtil::create(label, {.place = bounds(),
                                                    .hAlign = HAlign::Center,
                                                    .vAlign = stage::VAlign::Center,
                                                    .size = fontSize,
                                                    .color = Color::BROWN,
                                                    .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
}

std::shared_ptr<SpriteWrapper> unionTopBoard(std::string_view heading) {
    const auto board = stage::make<SpriteWrapper>();
    board->setTouchable(true);
    board->addChild(stage::make<CommonBasePanelB>(460, 430));
    board->addChild(unionLine(heading, {30, 20, 400, 34}, TextFieldUtil::TEXT_SIZE_MS, Color::BROWN, HAlign::Center));
    addAt(*board, commonImage("dividerHorizontal"), {10, 26});
    return board;
}

// The rows keep the order of the entries; without entries the menu is empty.
std::shared_ptr<VerticalScrollView> unionMenu(const std::vector<UnionMenuEntry>& entries, double height) {
    const auto menu = create<VerticalScrollView>(480, height);
    for (const UnionMenuEntry& entry : entries) {
        const auto panel = stage::make<UnionMenuPanel>(entry.label, 1, UnionMenuPanel::MENU_SCALE_Y);
        // The listener sits on the panel, where the tap of the button inside it arrives.
        panel->on<stage::Triggered>(entry.action);
        addSlidingRow(*menu, panel, {0, 0}, UnionMenuPanel::MENU_PITCH);
    }
    return menu;
}

void addSlidingRow(VerticalScrollView& list, const std::shared_ptr<stage::DisplayObject>& row, stage::Point first,
                   double pitch) {
    constexpr double DELAY = 0.04;
    // Read before addContent, as adding the row raises the count. The third row has index 2: with
    // a pitch of 95 it stands 190 below `first` and slides in after 0.08. Anything else added to
    // the list earlier counts as a row too.
    const int index = list.numContents();
    row->setPosition(first.x, first.y + pitch * index);
    list.addContent(row, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, DELAY * index);
}
