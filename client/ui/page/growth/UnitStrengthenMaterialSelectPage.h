// Picks up to five materials for a base, and shows what they cost and bring. "OK" hands the picks to the strengthening
// page, the way back those that were there before.
#pragma once

#include "client/ui/page/growth/strengthening.h"
#include "client/ui/units/list/UnitListPageBase.h"

class CommonCustomizableButtonM;

class UnitStrengthenMaterialSelectPage : public UnitPickPageBase {
public:
    static constexpr std::string_view NAME = "UnitStrengthenMaterialSelectPage";
    static constexpr int MAX_SELECTABLE_COUNT = 5;
    struct Parameter {
        TUserUnitModelData base;
        Materials materials;
    };
    explicit UnitStrengthenMaterialSelectPage(std::shared_ptr<Parameter> parameter)
        : _parameter(std::move(parameter)) {}

    [[nodiscard]] static stage::Point decideButtonPlace(); // of "OK", on the screen

protected:
    void createContents() override;
    void touchTitleBarHandler() override;
    void showNumbers(const Materials& materials); // gold, count, experience and level, whatever the grid has picked

    const std::shared_ptr<Parameter> _parameter;

private:
    void showPicks() override;
    void handOver(Materials materials) const;

    std::shared_ptr<TextFieldWrapper> _necessaryMoneyTextField, _gainExpTextField, _levelTextField;
    std::shared_ptr<CommonCustomizableButtonM> _decideButton;
    int _selfGold = 0;
};
