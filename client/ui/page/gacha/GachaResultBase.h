// The units of one draw. Their souls turn into icons one after another, and a new unit is greeted first. Then a touch
// on an icon shows its details, and any other closes the result. Every draw ends in this one view; nothing derives from
// it.
#pragma once

#include "client/ui/page/gacha/ResultGachaUnitData.h"
#include "client/ui/shell/LayerViewBase.h"
#include "stage/loop/Tween.h"

#include <set>

class GachaResultBase final : public LayerViewBase {
public:
    // `closing` runs as it begins to fade out. Throws when a unit of the records is not stored.
    GachaResultBase(std::set<int> newUnitMasterIds, std::vector<ResultGachaUnitData> records,
                    Callback closing = nullptr);
    void dispose() override;

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;

private:
    void showSouls();
    void checkIconData(std::size_t index);
    void startGetAnimation(std::size_t index);
    void changeSoulToUnitIcon(std::size_t index);
    void showDetail(const TUserUnitModelData& unit, bool isNew, Callback closed);
    void whenNoDialogIsOpen(Callback call);
    void browse(const stage::TouchEvent& event);
    void hideContents();

    std::vector<ResultGachaUnitData> _records;
    std::set<int> _newUnitMasterIds; // that have not been greeted yet
    Callback _closing;
    std::weak_ptr<LayerViewBase> _greeting;
    stage::Tween _headerFade;
};
