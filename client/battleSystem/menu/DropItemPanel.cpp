/*
 * Shows the drop counters side by side and keeps their sums. Icons, texts and sums are parallel
 * arrays with Counter as their index, so the order of ICONS must match it.
 */
#include "client/battleSystem/menu/DropItemPanel.h"

#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/amounts.h"

namespace {

constexpr const char* ICONS[] = {"item_normal_soul", "item_rare_soul", "item_unit_material", "item_gold"};
constexpr double FIRST_X = 16, STEP = 88, ICON_Y = 2, TEXT_OFFSET = 40;
constexpr double COUNT_WIDTH = 44, GOLD_WIDTH = 96;

} // namespace

DropItemPanel::DropItemPanel(std::string_view emptyCounter) {
    addChild(commonImage("reward_material_panel"));
    for (std::size_t i = 0; i < COUNTERS; ++i) {
        // The third column starts at 16 + 2 * 88 = 192 and its text at 232. A count of width 44
        // ends at 276, short of the next icon at 280.
        const double left = FIRST_X + STEP * static_cast<double>(i);
        _icons[i] = addChild(commonImage(ICONS[i]));
        _icons[i]->setPosition(left, ICON_Y);
        _dropItemTexts[i] = addChild(TextFieldUtil::create(
            std::string(emptyCounter),
            {.place = stage::Rect{left + TEXT_OFFSET, 5, i == GOLD ? GOLD_WIDTH : COUNT_WIDTH, 30},
             .vAlign = stage::VAlign::Center,
             .autoSize = stage::AutoSize::Squeeze,
             .size = TextFieldUtil::TEXT_SIZE_MS}));
    }
}

void DropItemPanel::addItemNum(Counter counter, int num) {
    _dropItemsNum[counter] = boundedSum(_dropItemsNum[counter], num);
    // Even a first call with 0 replaces the emptyCounter text by a number.
    _dropItemTexts[counter]->setText(std::to_string(_dropItemsNum[counter]));
}

stage::Point DropItemPanel::iconCenter(Counter counter) const {
    // The bounds are asked relative to this panel, so a caller with another parent has to convert
    // the point.
    const stage::Rect icon = _icons[counter]->bounds(this);
    return {icon.x + icon.width / 2, icon.y + icon.height / 2};
}
