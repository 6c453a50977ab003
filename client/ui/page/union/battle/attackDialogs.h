// From a touch on another union to the battle: a member's unit to take along, then the party and the difficulty.
#pragma once

#include "client/server/data/TacticalSituationUtil.h"
#include "client/ui/page/quest/accompanyDialogs.h"
#include "client/ui/page/quest/deckDialogs.h"
#include "client/ui/shell/CommonPopupDialog.h"

struct UnionAttack {
    UnionBonuses bonuses;
    int bgIndex = 0; // the target's position on the board, less one
    int unionId = 0;
};

// Opens the first dialog, with the units that other members have lent.
void openUnionAttack(const Candidates& lent, const UnionAttack& attack);
// Whether the player has so many command points. If not, the warning opens.
[[nodiscard]] bool checkUnionCP(int required);

class UnionBattleAccompanyDialog final : public AccompanyDialogBase {
public:
    struct Parameter {
        Candidates candidates;
        UnionAttack attack;
    };
    explicit UnionBattleAccompanyDialog(const std::shared_ptr<const Parameter>& parameter)
        : AccompanyDialogBase(parameter->candidates, UNION_BATTLE), _attack(parameter->attack) {}

private:
    void choose(const TUserFriendListModelData& candidate) override;

    const UnionAttack _attack;
};

class UnionSelectAttackDeckDialog final : public SelectDeckDialogBase {
public:
    struct Parameter {
        std::optional<TUserFriendListModelData> accompanyData;
        UnionAttack attack;
    };
    explicit UnionSelectAttackDeckDialog(const std::shared_ptr<const Parameter>& parameter)
        : SelectDeckDialogBase(parameter->accompanyData, UNION_BATTLE), _attack(parameter->attack) {}

private:
    void addPanels() override;
    void start(const TUserDeckModelData& deck) override;

    const UnionAttack _attack;
    int _difficulty = 1;
};

class UnionCPWarningDialog final : public CommonPopupDialog {
public:
    struct Parameter {
        int required = 0, owned = 0;
    };
    explicit UnionCPWarningDialog(const std::shared_ptr<const Parameter>& parameter);
};
