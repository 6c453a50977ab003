// The pages on which the player looks through units: a board, a grid on it, and above them the count and the order.
//
//     void SomePage::createContents() {
//         addBoard();
//         setUnitScrollView({.touchCallback = [this](UnitIcon& icon) { … }});   // or later, when an answer has come
//         setTitleBar(…);
//         UnitListPageBase::createContents();
//     }
#pragma once

#include "client/ui/shell/viewBases.h"
#include "client/ui/units/list/UnitScrollView.h"

class SortPanel;

class UnitListPageBase : public PageBase {
public:
    [[nodiscard]] const std::shared_ptr<UnitScrollView>& unitScrollView() const { return _unitScrollView; }
    // Where the unit's icon stands on the screen now; none when it is not listed.
    [[nodiscard]] std::optional<stage::Point> placeOfUnit(int userUnitId) const;

protected:
    enum class Count { Shown, None };
    void addBoard(Count count = Count::Shown);
    void setUnitScrollView(UnitScrollView::Options options);
    void setUnitScrollView(std::shared_ptr<UnitScrollView> grid); // one of another class, made by `create`

    void creationCompleteHandler() override;
    virtual void stepSortType(); // for the button; the panel shows the new order afterwards

    std::shared_ptr<UnitScrollView> _unitScrollView;
    UIAnimationData::Type _entrance = UIAnimationData::ANIMATION_TYPE_NONE; // of board, grid and plates
    double _platesY = 61;

private:
    std::shared_ptr<stage::DisplayObject> _board;
    std::shared_ptr<SortPanel> _sortPanel;
    bool _isComplete = false;
};

// The same for picking several: the grid at the right, and at the left a column with numbers and two buttons.
//
//     void SomePage::createContents() {
//         addPicks(5, getString("選択数"), {.unselectableConditionArray = …});
//         _gold = addNumber(getString("必要ゴルド"), 145);
//         addDecideButton(stage::make<CommonButtonM>(…), [this] { … });
//         UnitPickPageBase::createContents();   // shows the picks for the first time
//     }
class UnitPickPageBase : public UnitListPageBase {
public:
    static constexpr stage::Point CLEAR_BUTTON_PLACE{96, 332}, DECIDE_BUTTON_PLACE{96, 434}; // from the left padding

protected:
    // Board, grid, the number of picks and "選択クリア". The grid's kind and callback are set here.
    void addPicks(int limit, const std::string& countLabel, UnitScrollView::Options options = {});
    // A line of the column. Gives the field of its value, a rich text.
    std::shared_ptr<TextFieldWrapper> addNumber(const std::string& label, double top);
    void addDecideButton(std::shared_ptr<stage::DisplayObject> button, Callback pressed); // acts on the press

    void createContents() override;
    virtual void showPicks(); // whenever they have changed; the base's shows their number, in red at the limit
    void showCount(std::size_t count);
    [[nodiscard]] std::vector<TUserUnitModelData> pickedUnits() const; // in the order of picking

    std::shared_ptr<TextFieldWrapper> _selectingNumberTextField;

private:
    void addButton(std::shared_ptr<stage::DisplayObject> button, stage::Point place, Callback pressed);

    int _limit = 0;
};
