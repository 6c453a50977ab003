// The panels of the defense pages. They show what UnionDefenseDeckData holds when they are built.
#pragma once

#include "client/server/data/UnionDefenseDeckData.h"
#include "client/ui/widgets/wrappers.h"

// One unit that the player has dispatched, or the empty place. A tap on its icon or its button arrives here.
class UnionDefenseUnitStatusPanel final : public SpriteWrapper {
public:
    explicit UnionDefenseUnitStatusPanel(const UnionDefenseDeckData::Unit& unit);
};

// Both of them, named "dispatch-1" and "dispatch-2". Each leads to the choice of another unit.
class UnionDefenseUnitPanel final : public SpriteWrapper {
public:
    UnionDefenseUnitPanel();
};

// The union's party, to look at.
class UnionDefenseDeckPanel final : public SpriteWrapper {
public:
    UnionDefenseDeckPanel();
    void update();
};

// The same with numbers and the leader's skill. Each place, named "defense-" and its position, leads to the choice of
// its unit.
class UnionDefenseDeckEditPanel final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 778, HEIGHT = 357;
    UnionDefenseDeckEditPanel();

private:
    void addSlot(int position, const UnionDefenseDeckData::Unit& unit);
    void addLeaderSkill(const TUserUnitModelData& leader);
};
