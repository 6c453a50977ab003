/*
 * Lays out a divider with a centred name field, and puts an attribute icon beside it. The
 * constructor fills the plate through changeUnit(), which later swaps the candidate.
 */
#include "client/tutorial/opening/TutorialCharaAttributeAndName.h"

#include "client/tutorial/opening/candidates.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/panels.h"

TutorialCharaAttributeAndName::TutorialCharaAttributeAndName(const Candidate& unit) {
    constexpr double NAME_WIDTH = 330;
    constexpr int NAME_COLOR = 0x605048;
    const auto divider = addChild(commonImage("dividerHorizontal"));
    divider->setPosition(3, 12);
    // Centred over the divider's width: one of 400 would give a left edge of (400 - 330) / 2 = 35.
    _nameField = addChild(
        TextFieldUtil::create("", {.place = stage::Rect{(divider->width() - NAME_WIDTH) / 2, 12, NAME_WIDTH, 36},
                                   .hAlign = stage::HAlign::Center,
                                   .size = TextFieldUtil::TEXT_SIZE_ML,
                                   .color = NAME_COLOR}));
    // Comes last, as changeUnit() writes into the name field.
    changeUnit(unit);
}

void TutorialCharaAttributeAndName::changeUnit(const Candidate& unit) {
    // Null on the first call, from the constructor. Later the old icon is removed, or the icons
    // would pile up.
    if (_icon) _icon->removeFromParent(true);
    _icon = addChild(
        stage::make<ImageWrapper>(VantorCommonAssetManager::instance().getAttributeIconTexture(unit.attributeId)));
    _nameField->setText(unit.name);
}
