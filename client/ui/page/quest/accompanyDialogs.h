// The choice of the player whose leader comes along.
#pragma once

#include "client/ui/page/quest/questRules.h"
#include "client/ui/shell/viewBases.h"
#include "client/ui/widgets/slicedButtons.h"

// One candidate. A long touch on the icon opens the unit's details. Strip and icon are named "accompany-" and
// "leader-", with the player's id.
class AccompanyListItem final : public Scale9ButtonBase {
public:
    explicit AccompanyListItem(const TUserFriendListModelData& accompanyData, bool isUnionBattle = false);
};

class AccompanyDialogBase : public PopupDialogBase {
protected:
    static constexpr bool QUEST = false, UNION_BATTLE = true;
    AccompanyDialogBase(const Candidates& candidates, bool isUnionBattle);

    virtual void choose(const TUserFriendListModelData& candidate) = 0; // opens the next dialog
    void createContents() override;

private:
    const Candidates _candidates;
    const bool _isUnionBattle;
};

class QuestSelectAccompanyDialog final : public AccompanyDialogBase {
public:
    struct Parameter {
        ChosenQuest quest;
        Candidates candidates;
    };
    explicit QuestSelectAccompanyDialog(const std::shared_ptr<const Parameter>& parameter)
        : AccompanyDialogBase(parameter->candidates, QUEST), _quest(parameter->quest) {}

private:
    void choose(const TUserFriendListModelData& candidate) override;

    const ChosenQuest _quest;
};
