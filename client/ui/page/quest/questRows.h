// The rows of the quest lists and of the event menu, and the list in which they stand.
#pragma once

#include "client/ui/page/quest/questRules.h"
#include "client/ui/widgets/buttons.h"

class VerticalScrollView;

// With a name on a plate and the mark at its corner.
class QuestRowBase : public ButtonWrapper {
protected:
    QuestRowBase(const std::string& title, double plateWidth, QuestMark mark, std::string_view disabledPicture);
};

// Its name is "quest-" and the quest's id.
class QuestListDialogItem final : public QuestRowBase {
public:
    explicit QuestListDialogItem(const ListedQuest& listed);

private:
    void addReward(int orbs);
};

// Its name is "event-" and the event's id.
class EventQuestMenuItem : public QuestRowBase {
public:
    explicit EventQuestMenuItem(const ListedEvent& listed);
};

// For an event that has not begun. It looks disabled, and takes taps all the same.
class DisableEventQuestMenuItem final : public EventQuestMenuItem {
public:
    explicit DisableEventQuestMenuItem(const ListedEvent& listed);
};

// 524 × 384 points; its rows slide in one after another.
[[nodiscard]] std::shared_ptr<VerticalScrollView> questRowList(const std::vector<std::shared_ptr<QuestRowBase>>& rows);

[[nodiscard]] std::string remainingTimeText(int seconds);
// Empty without a campaign, and for one of an unknown type.
[[nodiscard]] std::shared_ptr<TextFieldWrapper> campaignLabel(const std::optional<Campaign>& campaign,
                                                              stage::Rect place, double size, stage::HAlign align);
