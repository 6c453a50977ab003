// The last step before a battle: the player pages through the decks and marches off with the one on show.
#pragma once

#include "client/ui/page/quest/questRules.h"
#include "client/ui/shell/viewBases.h"

class DeckPager;
struct QuestData;
struct TUserDeckModelData;

class SelectDeckDialogBase : public PopupDialogBase {
protected:
    // A union attack has higher pages and its own advice, and starts on the release rather than on the press.
    static constexpr bool QUEST = false, UNION_BATTLE = true;
    SelectDeckDialogBase(std::optional<TUserFriendListModelData> accompanyData, bool isUnionBattle);

    void createContents() override;

    // The dialog takes no touches any more. It may be gone when an answer comes, so the request is handed values.
    virtual void start(const TUserDeckModelData& deck) = 0;
    virtual void addPanels() {} // above the pages
    void makePrimary();         // the deck on show, also while the pages are still sliding

    const std::optional<TUserFriendListModelData> _accompanyData;

private:
    void addStartButton();

    const bool _isUnionBattle;
    std::shared_ptr<DeckPager> _pager;
};

class QuestSelectDeckDialog final : public SelectDeckDialogBase {
public:
    struct Parameter {
        ChosenQuest quest;
        TUserFriendListModelData accompanyData;
    };
    explicit QuestSelectDeckDialog(const std::shared_ptr<const Parameter>& parameter)
        : SelectDeckDialogBase(parameter->accompanyData, QUEST), _quest(parameter->quest) {}

private:
    void start(const TUserDeckModelData& deck) override;

    const ChosenQuest _quest;
};

// Whether the player can pay for the quest. If not, an alert takes the place of all dialogs.
[[nodiscard]] bool checkStamina(const ChosenQuest& quest);
// Stores the quest for a resumption, until a date in Japan time if one is given, and opens its battle. One that cannot
// be fought is told as an error.
void openBattle(const std::shared_ptr<QuestData>& quest, const std::string& limitTime = {});
