// The quests of one area or of one event, beside its banner. A tap on one leads to the choice of who comes along.
#pragma once

#include "client/ui/page/quest/questRules.h"
#include "client/ui/shell/viewBases.h"

class QuestListDialogBase : public PopupDialogBase {
protected:
    void addList(const std::vector<ListedQuest>& quests, stage::Point place);

private:
    void choose(const ChosenQuest& quest);
};

class QuestListDialog final : public QuestListDialogBase {
public:
    struct Parameter {
        MQuestListModelData area;
    };
    explicit QuestListDialog(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

private:
    void loadAssets() override;
    void createContents() override;

    const std::shared_ptr<const Parameter> _parameter;
    std::string _bannerName;
};

class EventQuestDialog final : public QuestListDialogBase {
public:
    struct Parameter {
        MEventQuestListModelData event;
        stage::TexturePtr banner; // none: the dialog loads it
    };
    explicit EventQuestDialog(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

private:
    void loadAssets() override;
    void createContents() override;

    const std::shared_ptr<const Parameter> _parameter;
    std::string _bannerName;
};

[[nodiscard]] std::string bannerFileOf(const MEventQuestListModelData& event);
