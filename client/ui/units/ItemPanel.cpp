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
    constexpr double LEFT = 100, RIGHT = 428, GAP = 10;
    const auto amount = addChild(TextFieldUtil::create(getString("×{0}", TextUtil::formatToCurrencyString(itemNum)),
                                                       {.size = TextFieldUtil::TEXT_SIZE_M, .color = Color::BROWN}));
    amount->setPosition(RIGHT - amount->width(), 44);
    const double room = amount->x() - GAP - LEFT;
    addChild(TextFieldUtil::create(title, {.place = stage::Rect{LEFT, 17, RIGHT - LEFT, 28},
                                           .autoSize = stage::AutoSize::Squeeze,
                                           .size = TextFieldUtil::TEXT_SIZE_MS,
                                           .color = Color::BROWN}));
    addChild(TextFieldUtil::create(description, {.place = stage::Rect{LEFT, 46, room, 34},
                                                 .vAlign = stage::VAlign::Center,
                                                 .size = TextFieldUtil::TEXT_SIZE_S,
                                                 .color = Color::LIGHT_BROWN}));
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
