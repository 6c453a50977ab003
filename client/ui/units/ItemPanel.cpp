/*
 * Builds a list row as a button with picture, title, description, item name and amount, and stacks
 * such rows in a scroll view. Texts are laid out around the amount, whose width is known only once
 * it has been created.
 */
#include "client/ui/units/ItemPanel.h"

#include "client/language/getString.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

namespace {

constexpr double HEIGHT = 104, MARGIN = 4;

} // namespace

ItemPanel::ItemPanel(const std::string& title, const std::string& description, int itemType, int itemId, int itemNum)
    : ButtonWrapper(
          {.upState = commonTexture("menuCommon_panelA_usual"), .downState = commonTexture("menuCommon_panelA_over")}) {
    addChild(itemPicture(itemType, itemId, 68))->setPosition(18, 10);
    constexpr double LEFT = 100, RIGHT = 428, GAP = 10, ITEM_Y = 50, ITEM_HEIGHT = 24;
    const auto amount = addChild(TextFieldUtil::create(getString("×{0}", TextUtil::formatToCurrencyString(itemNum)),
                                                       {.size = TextFieldUtil::TEXT_SIZE_M, .color = Color::BROWN}));
    // Right-aligned and centred on the item's line: an amount 60 wide and 20 high goes to x 368, y
    // 52.
    amount->setPosition(RIGHT - amount->width(), ITEM_Y + (ITEM_HEIGHT - amount->height()) / 2);
    const auto line = [this](const std::string& text, stage::Rect place, double size, int color) {
        addChild(TextFieldUtil::create(text, {.place = place,
                                              .vAlign = stage::VAlign::Center,
                                              .autoSize = stage::AutoSize::Squeeze,
                                              .size = size,
                                              .color = color}));
    };
    // Without a description the title moves down from 13 to 20 and takes another text size, to
    // fill the free space.
    const bool isAlone = description.empty();
    line(title, {LEFT, isAlone ? 20.0 : 13.0, RIGHT - LEFT, 22}, isAlone ? TextFieldUtil::TEXT_SIZE_MS : 18,
         Color::BROWN);
    line(description, {LEFT, 34, RIGHT - LEFT, 18}, 14, Color::LIGHT_BROWN);
    // The name gets what the amount leaves: with the amount at x 368, it is 258 wide.
    line(itemName(itemType, itemId), {LEFT, ITEM_Y, amount->x() - GAP - LEFT, ITEM_HEIGHT}, TextFieldUtil::TEXT_SIZE_S,
         Color::DARK_ORANGE);
}

void ItemPanel::show(const Rows& rows, VerticalScrollView& list) {
    list.removeContents(0, -1, true);
    double y = MARGIN;
    for (const auto& row : rows) {
        // Rows follow each other at y 4, 108, 212 and so on.
        list.addContent(row)->setPosition(MARGIN, y);
        y += HEIGHT;
    }
    // Only after all rows are in place, since the reach of the scrolling depends on them.
    list.adjustScroll();
}
