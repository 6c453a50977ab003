/*
 * Draws the two plates above a list of units, one naming the sort order and one showing owned
 * units against the maximum. Both lay their grounds first and the texts over them, with fields
 * that start empty. The count is filled in at once and after each setter, while the order stays
 * blank until the page calls setSortType.
 */
#include "client/ui/units/list/listPanels.h"

#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

namespace {

std::shared_ptr<TextFieldWrapper> centred(const std::string& text, stage::Rect place, double size, int color) {
    return TextFieldUtil::create(text, {.place = place,
                                        .hAlign = stage::HAlign::Center,
                                        .vAlign = stage::VAlign::Center,
                                        .size = size,
                                        .color = color,
                                        .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK});
}

// The negative offsets let the plate reach out beyond the panel's origin: one 344 wide runs from x
// = -44 to 300.
void addPlate(SpriteWrapper& panel, double width, double fieldWidth) {
    panel.addChild(stage::make<CommonButtonSBasePanel>(width))->setPosition(-44, -11);
    panel.addChild(stage::make<CommonTextSpaceBasePanel>(fieldWidth, 32))->setPosition(-4, 21);
}

} // namespace

// The button gets no handler of its own here; the page listens on the panel.
SortPanel::SortPanel() {
    setTouchable(true);
    addPlate(*this, 344, 116);
    addChild(stage::make<CommonButtonS>(getString("表示順変更"), 144))->setX(112);
    addChild(centred("表示順", {-2, -4, 112, 30}, TextFieldUtil::TEXT_SIZE_S, Color::BEIGE));
    _sortTypeTextField = addChild(centred("", {-2, 18, 112, 36}, TextFieldUtil::TEXT_SIZE_MS, Color::WHITE));
}

// Both numbers are read once, on building. Later changes to the units show only through the
// setters.
UnitPossessionNumberPanel::UnitPossessionNumberPanel()
    : _currentUnitCount(static_cast<int>(TUserUnitModel::find().size())),
      _maxUnitCount(UserStatusData::instance().maxUnitCount()) {
    addPlate(*this, 224, 144);
    addChild(centred("現在 / 最大", {-6, -4, 148, 30}, TextFieldUtil::TEXT_SIZE_S, Color::BEIGE));
    _countTextField = addChild(centred("", {2, 18, 132, 36}, TextFieldUtil::TEXT_SIZE_MS, Color::WHITE));
    showCounts();
}

void UnitPossessionNumberPanel::setCurrentUnitCount(int value) {
    _currentUnitCount = value;
    showCounts();
}

void UnitPossessionNumberPanel::setMaxUnitCount(int value) {
    _maxUnitCount = value;
    showCounts();
}

void UnitPossessionNumberPanel::showCounts() {
    _countTextField->setText(std::to_string(_currentUnitCount) + "/" + std::to_string(_maxUnitCount));
}
