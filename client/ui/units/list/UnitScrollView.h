// The player's units as a grid of icons, in the order that the player last chose in any such grid. Members of a deck
// and protected units carry marks; grey ones cannot be tapped; a long touch shows the details.
//
//     create<UnitScrollView>(UnitScrollView::Options{.touchCallback = [this](UnitIcon& icon) { … }})
//
// A grid of other units derives from it and answers the three questions below. It reads the tables only when it is
// built: a page that changes units opens itself again.
#pragma once

#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/list/UnitListCondition.h"
#include "client/ui/widgets/CustomVerticalScrollView.h"

#include <set>
#include <variant>

class UnitScrollView : public CustomVerticalScrollView {
public:
    static constexpr std::string_view SORT_TYPE_LEVEL = "level", SORT_TYPE_HIT_POINT = "hp",
                                      SORT_TYPE_ATTACK = "attack", SORT_TYPE_DEFENSE = "defense",
                                      SORT_TYPE_SPEED = "speed", SORT_TYPE_RARITY = "def_rarity",
                                      SORT_TYPE_CHARISMA = "charisma", SORT_TYPE_CREATED = "created",
                                      SORT_TYPE_ATTRIBUTE = "def_attribute", SORT_TYPE_UNIT_TYPE = "def_unit_type";

    // Six icons a row, and a tap chooses one. With a label, the first cell is a blank unit that carries it.
    struct OneChoice {
        std::string blankUnitLabel;
    };
    // Four icons a row, and taps pick several, numbered in their order. Members of a deck and protected units are grey,
    // and at the limit all that are not picked.
    struct Picks {
        int selectLimitNumber = 5;
    };
    using IconCallback = std::function<void(UnitIcon& icon)>;
    struct Options {
        IconCallback touchCallback; // after every tap on an icon that is not grey
        std::variant<OneChoice, Picks> kind;
        std::vector<UnitListCondition> unselectableConditionArray;               // any of these greys a unit,
        std::vector<UnitListUnselectableFunctionData> unselectableFunctionArray; // and any of these
        std::vector<UnitListCondition> displayConditionArray;                    // any lists it; none: all are listed
        int userDeckId = -1;            // whose members carry the mark; -1: those of every deck
        IconCallback longTouchCallback; // none: the details, without the lock
    };
    struct Row {
        TUserUnitModelData unit;
        std::shared_ptr<const MUnitModelData> master;
        std::int64_t createdUnixTime = 0;
        std::shared_ptr<UnitIcon> icon;
        bool deckUnitFlag = false;
        bool isRuledOut = false; // grey whatever is picked
    };

    explicit UnitScrollView(Options options);

    [[nodiscard]] const std::vector<Row>& userUnitDataListArray() const { return _rows; } // as they stand
    [[nodiscard]] std::shared_ptr<UnitIcon> iconOf(int userUnitId) const;                 // none when it is not listed
    [[nodiscard]] bool allowsPicks() const { return std::holds_alternative<Picks>(_options.kind); }

    [[nodiscard]] static std::vector<std::string_view> sortTypeKeyArray(); // in the order of stepping
    [[nodiscard]] std::string_view sortType() const;
    [[nodiscard]] std::string sortTypeLabel() const;
    void setSortType(std::string_view key); // stores it too; nothing happens for what is no key
    void setNextSortIndex();

    [[nodiscard]] const std::vector<std::shared_ptr<UnitIcon>>& getSelectingIconArray() const { return _picks; }
    // Neither calls back. The first picks or unpicks these units as taps would, in the order in which they stand.
    void changeIconSelectStatus(const std::vector<TUserUnitModelData>& units);
    void clearAllSelectingStatus();

    void dispose() override;

protected:
    [[nodiscard]] virtual std::vector<TUserUnitModelData> listedUnits() const;   // all that the player owns
    [[nodiscard]] virtual bool isDeckUnit(const TUserUnitModelData& unit) const; // carries the party mark
    [[nodiscard]] virtual bool isUnselectable(const UnitIcon& icon) const;       // by the conditions of the options

    [[nodiscard]] double contentHeight() const override;
    void createContents() override;
    virtual void createInitialContents();
    virtual void sortData();
    virtual void createUnitScrollViewData(); // the icons of the rows, with their marks and greying
    virtual void addUnitIcon(std::size_t startIndex, std::size_t endIndex);

private:
    void readDecks();
    [[nodiscard]] std::string blankUnitLabel() const; // empty: there is no such cell
    void addRow(TUserUnitModelData unit);
    void placeIcons();
    void addMoreIcons(stage::FrameEvent& event);
    void tapped(const std::shared_ptr<UnitIcon>& icon);
    void longTouched(UnitIcon& icon) const;
    void togglePick(const std::shared_ptr<UnitIcon>& icon);
    [[nodiscard]] bool isFull() const;
    void updateGreying();

    Options _options;
    std::size_t _sortIndex = 0;
    std::set<int> _deckUnitIds;
    std::vector<Row> _rows;
    std::vector<std::shared_ptr<UnitIcon>> _unitIconArray; // in the order in which they are added
    std::size_t _addedIcons = 0;
    std::vector<std::shared_ptr<UnitIcon>> _picks;
};
