// The pieces of the map of evolution items: an item with its number, the arrow that crafts it, and the dialog before
// and after a crafting.
#pragma once

#include "client/database/data/units.h"
#include "client/ui/shell/viewBases.h"
#include "client/ui/widgets/buttons.h"

class EvolutionItemCursor final : public ButtonWrapper {
public:
    explicit EvolutionItemCursor(stage::TexturePtr upState);

    [[nodiscard]] int cursorColor() const { return color(); }
    void setCursorColor(int value) { setColor(value); }
};

// The tap on its arrow goes up to whoever listens on the item. One that is crafted into nothing has no arrow.
class EvolutionItem final : public SpriteWrapper {
public:
    EvolutionItem(const MEvolutionItemModelData& masterEvolutionItemData, int itemCursorAngle); // degrees; 0: right

    [[nodiscard]] int itemCount() const { return _itemCount; }
    void setItemCount(int value); // the arrow lights up when there are enough

private:
    const int _requiredCount;
    int _itemCount = 0;
    std::shared_ptr<EvolutionItemCursor> _cursor;
    std::shared_ptr<TextFieldWrapper> _countTextField;
};

class EvolutionItemDialog final : public PopupDialogBase {
public:
    enum Type { DIALOG_TYPE_CONFIRM, DIALOG_TYPE_RESULT };
    struct Parameter {
        Type type = DIALOG_TYPE_CONFIRM;
        MEvolutionItemModelData source;
        std::string productName;
        Callback confirmCallback; // the dialog stays, and takes no more touches
    };
    explicit EvolutionItemDialog(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

private:
    void createContents() override;
    void addText(const std::string& text, stage::Rect place, double size, int textColor);
    void addButton(std::string_view label, double left, bool isNegative, Callback answer);

    const std::shared_ptr<const Parameter> _parameter;
};
