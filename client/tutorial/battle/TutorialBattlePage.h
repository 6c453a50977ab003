// The tutorial's two battles: the one battle with other rules, another manner and a script. They are fought on canned
// data: no quest is started, saved or cleared. Opened without a quest, each sets up its own.
#pragma once

#include "client/ui/page/battle/BattlePage.h"

struct QuestData;

class TutorialBattlePageBase : public BattlePage {
public:
    explicit TutorialBattlePageBase(const std::shared_ptr<Parameter>& parameter)
        : BattlePage(parameter), _start(parameter->start) {}
    void dispose() override;

protected:
    [[nodiscard]] virtual std::shared_ptr<QuestData> setUpQuest() const = 0;
    void arrange(BattleSetup& setup) override; // what both share

private:
    void createContents() override;

    BattleStart& _start; // in the parameter, which the base holds
};

class TutorialBattle1Page final : public TutorialBattlePageBase {
public:
    static constexpr std::string_view NAME = "TutorialBattle1Page";
    using TutorialBattlePageBase::TutorialBattlePageBase;

private:
    [[nodiscard]] std::shared_ptr<QuestData> setUpQuest() const override;
    void arrange(BattleSetup& setup) override;
};

class TutorialBattle2Page final : public TutorialBattlePageBase {
public:
    static constexpr std::string_view NAME = "TutorialBattle2Page";
    using TutorialBattlePageBase::TutorialBattlePageBase;

private:
    [[nodiscard]] std::shared_ptr<QuestData> setUpQuest() const override;
    void arrange(BattleSetup& setup) override;
};
