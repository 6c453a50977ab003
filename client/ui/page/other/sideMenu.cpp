/*
 * Supplies the parts that menu pages share: toggle entries of which one is chosen, a board with a
 * title, and the format for texts on it. SideMenu makes the buttons and keeps them in the order of
 * adding, but leaves it to the caller to put them on the stage.
 */
#include "client/ui/page/other/sideMenu.h"

#include "client/ui/widgets/panels.h"

#include <cmath>

SideMenu::Entry SideMenu::add(const std::string& label, Size size, std::function<void()> chosen) {
    const stage::TexturePtr lit = commonTexture("menuCommon_panelA_over");
    const auto entry = stage::make<ToggleTextFieldMountedButton>(
        ButtonStates{.upState = commonTexture("menuCommon_panelA_usual"), .downState = lit, .selectedState = lit},
        ButtonLabel{.label = label,
                    .bounds = {2, 19, 452, 56},
                    .fontSize = 30,
                    .fontColor = Color::BROWN,
                    .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN});
    if (size == Size::Small) {
        entry->setScale(0.66);
        entry->setScaleWhenDown(0.95);
    }
    // The index is read before the entry is stored, so it is the entry's own place: 0 for the
    // first. The handler keeps this, so the menu must stay where it is while its entries can be
    // tapped. The choice is made first, so the call finds the new entry already lit.
    entry->on<stage::Triggered>([this, index = _entries.size(), call = std::move(chosen)] {
        choose(index);
        call();
    });
    return _entries.emplace_back(entry);
}

// Does not run the entry's function. NONE matches no index, which leaves every entry unlit and
// open to taps.
void SideMenu::choose(std::size_t index) {
    for (std::size_t i = 0; i < _entries.size(); ++i) {
        _entries[i]->setSelected(i == index);
        _entries[i]->setEnabled(i != index);
    }
}

TitledBoard::TitledBoard(double width, double height, const std::string& title) {
    setTouchable(true);
    addChild(stage::make<CommonBasePanelB>(width, height));
    const auto divider = addChild(commonImage("dividerHorizontal"));
    divider->setPosition(std::trunc((width - divider->width()) / 2), 24);
    TextFormat format = boardText({std::trunc(width / 2) - 200, 17, 400, 44}, TextFieldUtil::TEXT_SIZE_ML);
    format.vAlign = stage::VAlign::Top;
    format.autoSize = stage::AutoSize::Squeeze;
    format.color = Color::BROWN;
    _title = addChild(TextFieldUtil::create(title, format));
}

TextFormat boardText(stage::Rect place, double size, stage::HAlign hAlign) {
    return {.place = place,
            .hAlign = hAlign,
            .vAlign = stage::VAlign::Center,
            .size = size,
            .color = Color::LIGHT_BROWN,
            .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN};
}
