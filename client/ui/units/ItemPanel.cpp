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
    const auto text = [this](const std::string& words, const stage::Rect& place, double size, int color) {
        return addChild(TextFieldUtil::create(words, {.place = place, .size = size, .color = color}));
    };
    text(title, {100, 17, 330, 28}, TextFieldUtil::TEXT_SIZE_MS, Color::BROWN);
    text(description, {100, 48, 220, 40}, TextFieldUtil::TEXT_SIZE_S, Color::LIGHT_BROWN);
    text(getString("×{0}", TextUtil::formatToCurrencyString(itemNum)), {306, 44, 122, 30}, TextFieldUtil::TEXT_SIZE_M,
         Color::BROWN)
        ->setHAlign(stage::HAlign::Right);
}

void ItemPanel::show(const Rows& rows, VerticalScrollView& list) {
    list.removeContents(0, -1, true);
    double y = MARGIN;
    for (const auto& row : rows) {
        list.addContent(row)->setPosition(MARGIN, y);
        y += HEIGHT;
    }
    list.adjustScroll();
}
