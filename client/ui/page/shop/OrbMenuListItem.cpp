/*
 * Draws one orb pack as a button, with the label and the number of orbs on the upper line and the
 * price below. It keeps the pack's record, so that whoever handles the tap can read from the row
 * what is to be bought.
 */
#include "client/ui/page/shop/OrbMenuListItem.h"

#include "client/language/getString.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

OrbMenuListItem::OrbMenuListItem(MChargeModelData chargeData)
    : TextureMountedButton(
          {.upState = commonTexture("menuCommon_panelA_usual"), .downState = commonTexture("menuCommon_panelA_over")},
          commonTexture("menuParts_shop_buyCrystal"), 28, -4),
      _chargeData(std::move(chargeData)) {
    // Read from the member, because the parameter has already been moved from.
    setName(_chargeData.product_id);
    // Each text gets the same box of 268 points. Label and number can therefore share the line at
    // 13, one set to the left and one to the right.
    const auto addText = [this](const std::string& text, double y, stage::HAlign align) {
        addChild(TextFieldUtil::createWithHTMLText(text, {.place = stage::Rect{140, y, 268, 34},
                                                          .hAlign = align,
                                                          .vAlign = stage::VAlign::Center,
                                                          .size = TextFieldUtil::TEXT_SIZE_ML,
                                                          .color = Color::BROWN}));
    };
    addText(getString("オーブ"), 13, stage::HAlign::Left);
    addText(std::to_string(_chargeData.num) + " <font color='LIGHT_BROWN'>個</font>", 13, stage::HAlign::Right);
    addText("<font color='LIGHT_BROWN'>￥</font>" + TextUtil::formatToCurrencyString(_chargeData.price), 43,
            stage::HAlign::Right);
}
