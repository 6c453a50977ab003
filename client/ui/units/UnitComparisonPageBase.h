// Shows the unit that holds a place above the one that shall take it, and asks. A blank record is an empty place.
//
//     void SomeConfirmPage::createContents() { setTitleBar(…); UnitComparisonPageBase::createContents(); }
//     void SomeConfirmPage::decide() { send<…>(…); }
#pragma once

#include "client/database/data/player.h"
#include "client/ui/shell/viewBases.h"

class UnitComparisonPageBase : public PageBase {
public:
    [[nodiscard]] static stage::Point decideButtonPlace(); // of "これにする", on the screen

protected:
    UnitComparisonPageBase(TUserUnitModelData before, TUserUnitModelData after);

    void createContents() override;
    virtual void decide() = 0; // the page takes no touches from here on

    const TUserUnitModelData _beforeUserUnitData, _afterUserUnitData;

private:
    void addUnit(const TUserUnitModelData& unit, double top);
};
