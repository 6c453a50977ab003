/*
 * Draws one evolution item with its name, count and optional arrow, and the dialog that asks
 * before a crafting or tells of its success. The item's constructor fixes the required number and
 * makes the arrow only if there is something to craft; setItemCount then keeps the number and the
 * state of the arrow in step. The dialog has one layout, whose texts, picture and buttons follow
 * the type in its parameter.
 */
#include "client/ui/page/unit/EvolutionItem.h"

#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"

#include <numbers>

namespace {

// PLATE_X comes to (80 - 112) / 2 = -16, so the wider plate sticks out by 16 on both sides and
// stays centred under the icon.
constexpr double ICON_SIZE = 80, PLATE_WIDTH = 112, PLATE_X = (ICON_SIZE - PLATE_WIDTH) / 2, PLATE_Y = 64;
constexpr double NAME_Y = -36, LINE_HEIGHT = 28;
constexpr int MOST_SHOWN = 999;

std::shared_ptr<TextFieldWrapper> line(const std::string& text, double top) {
    return coloredLine(text, {PLATE_X, top, PLATE_WIDTH, LINE_HEIGHT}, TextFieldUtil::TEXT_SIZE_MS,
                       stage::HAlign::Center, Color::WHITE, TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK);
}

} // namespace

EvolutionItemCursor::EvolutionItemCursor(stage::TexturePtr upState)
    : ButtonWrapper(ButtonStates{.upState = std::move(upState)}) {
    setScaleWhenDown(1.1);
}

EvolutionItem::EvolutionItem(const MEvolutionItemModelData& masterEvolutionItemData, int itemCursorAngle)
    : _requiredCount(masterEvolutionItemData.require_item_num) {
    const MEvolutionItemModelData& item = masterEvolutionItemData;
    setTouchable(true);
    // Without a higher item _cursor stays null, which setItemCount has to check.
    if (item.after_evolution_item_id > 0) {
        _cursor = addChild(stage::make<EvolutionItemCursor>(commonTexture("cursorEvItem")));
        _cursor->setName("craft-" + std::to_string(item.mst_evolution_item_id));
        // The pivot lies on the middle of the icon, (40, 40), so that the arrow turns round the
        // item and not round its own corner.
        _cursor->setPivot(60, 60);
        _cursor->setPosition(ICON_SIZE / 2, ICON_SIZE / 2);
        // The angle comes in degrees but is set in radians: -90 becomes -pi/2, which points up.
        _cursor->setRotation(itemCursorAngle * std::numbers::pi / 180);
    }
    addChild(commonImage("baseEvItem"))->setPosition(PLATE_X, PLATE_Y);
    addChild(evolutionItemImage(item.mst_evolution_item_id));
    addChild(line(item.name, NAME_Y));
    _countTextField = addChild(line("", PLATE_Y));
    // Comes last, as it writes to the text field and sets the arrow, so both must exist by then.
    setItemCount(0);
}

// Only the text is limited to 0 to 999. The full value is kept and compared, so 1200 shows as 999
// but still meets a requirement of 1000.
void EvolutionItem::setItemCount(int value) {
    _itemCount = value;
    _countTextField->setText(std::to_string(std::clamp(value, 0, MOST_SHOWN)));
    if (!_cursor) return;
    const bool isEnough = value >= _requiredCount;
    _cursor->setEnabled(isEnough);
    _cursor->setCursorColor(isEnough ? Color::EVOLUTION_ITEM_CURSOR_LIT : Color::EVOLUTION_ITEM_CURSOR_DIM);
}

void EvolutionItemDialog::createContents() {
    const MEvolutionItemModelData& source = _parameter->source;
    const bool asks = _parameter->type == DIALOG_TYPE_CONFIRM;
    addPopupContent(stage::make<CommonBasePanelB>(656, 400));
    addText(getString(asks ? "アイテム錬成" : "錬成成功"), {128, 17, 400, 38}, TextFieldUtil::TEXT_SIZE_ML,
            Color::BROWN);
    addPopupContent(commonImage("dividerHorizontal"))->setPosition(108, 24);
    // The question shows the item that is used up, the result the one that came out of it.
    addPopupContent(evolutionItemImage(asks ? source.mst_evolution_item_id : source.after_evolution_item_id))
        ->setPosition(288, 88);
    addText(asks ? getString("{0}を{1}個使用して{2}を錬成します。よろしいですか？", source.name,
                             source.require_item_num, _parameter->productName)
                 : getString("{0}を錬成しました。", _parameter->productName),
            {16, 124, 624, 200}, TextFieldUtil::TEXT_SIZE_M, Color::LIGHT_BROWN);

    const auto close = [] { DialogController::closeDialog(); };
    if (asks) {
        addButton("はい", 144, false, [this] {
            // Touches go off before the callback runs, so that a second tap cannot order the same
            // crafting twice.
            setTouchable(false);
            if (_parameter->confirmCallback) _parameter->confirmCallback();
        });
        addButton("いいえ", 344, true, close);
    } else {
        // A single button stands at 244, midway between the 144 and 344 of the pair.
        addButton("OK", 244, false, close);
    }
    // The back key acts like "いいえ" or "OK": it closes and never confirms.
    _onTriggeredDeviceBackKey = close;
    PopupDialogBase::createContents();
}

void EvolutionItemDialog::addText(const std::string& text, stage::Rect place, double size, int textColor) {
    addPopupContent(TextFieldUtil::create(text, {.place = place,
                                                 .hAlign = stage::HAlign::Center,
                                                 .vAlign = stage::VAlign::Center,
                                                 .size = size,
                                                 .color = textColor,
                                                 .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
}

void EvolutionItemDialog::addButton(std::string_view label, double left, bool isNegative, Callback answer) {
    const auto button = addPopupContent(stage::make<CommonButtonM>(getString(label), isNegative));
    button->setPosition(left, 296);
    button->on<stage::Triggered>(std::move(answer));
}
