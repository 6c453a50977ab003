// The two plates above a list of units.
#pragma once

#include "client/ui/widgets/wrappers.h"

// Names the order. The tap on its button goes up to whoever listens on the panel.
class SortPanel final : public SpriteWrapper {
public:
    SortPanel();

    [[nodiscard]] const std::string& sortType() const { return _sortTypeTextField->text(); } // the words, not the key
    void setSortType(const std::string& label) { _sortTypeTextField->setText(label); }

private:
    std::shared_ptr<TextFieldWrapper> _sortTypeTextField;
};

// How many units the player has, and how many the box holds, when it is built.
class UnitPossessionNumberPanel final : public SpriteWrapper {
public:
    UnitPossessionNumberPanel();

    [[nodiscard]] int currentUnitCount() const { return _currentUnitCount; }
    void setCurrentUnitCount(int value);
    [[nodiscard]] int maxUnitCount() const { return _maxUnitCount; }
    void setMaxUnitCount(int value);

private:
    void showCounts();

    int _currentUnitCount, _maxUnitCount;
    std::shared_ptr<TextFieldWrapper> _countTextField;
};
