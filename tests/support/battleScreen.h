// Battles on the real page, for journeys and benchmarks: quests to fight, what the screen is at, and a player.
#pragma once

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/InBattleAction.h"
#include "client/battleSystem/utils/QuestManager.h"
#include "client/database/model/device.h"
#include "client/ui/page/battle/BattlePage.h"
#include "client/ui/shell/PageController.h"
#include "stage/testing/Hand.h"
#include "tests/support/battles.h"

namespace battles {

template <class Row> std::shared_ptr<Row> masterRow(int Row::*key, int id) {
    for (const Row& row : sample::masterRows<Row>())
        if (row.*key == id) return std::make_shared<Row>(row);
    return nullptr;
}

// With its background. No server knows its token.
inline std::shared_ptr<QuestData> shownQuest(int id, const std::vector<UnitAt>& party, UnitAt helper = {},
                                             std::uint64_t seed = 1) {
    SeededRandom random(seed);
    const auto quest = questOf(id, party, helper, random);
    quest->questBGMasterData = masterRow(&MQuestBGModelData::mst_quest_bg_id, quest->questMasterData->mst_quest_bg_id);
    return quest;
}

inline std::shared_ptr<QuestData> unionAttack(const std::vector<UnitAt>& party, const std::vector<UnitAt>& defenders) {
    const auto quest = std::make_shared<QuestData>();
    quest->questType = QuestData::QUEST_TYPE_UNION;
    quest->unionBattleToken = "an attack";
    quest->battleDifficulty = QuestData::BATTLE_DIFFICULTY_EXPERT;
    quest->yellCorrection = 0.1;
    quest->enemyPrayCorrection = 0.05;
    quest->unionBattleBGMasterData = masterRow(&MUnionBattleBGModelData::mst_union_battle_bg_id, 1);
    place(*quest, unitsAt(party));
    place(*quest->battleDataList.emplace_back(std::make_shared<QuestBattleData>()), unitsAt(defenders));
    return quest;
}

struct Caster {
    int unit = 0, skill = 0; // the skill's number; 0: the normal attack
};

// The last unit of the sample world that has the skill, which is the most grown one.
inline Caster casterOf(int skillId) {
    Caster caster;
    for (const auto& [id, unit] : rows().units()) {
        if (unit->def_active_skill_2 == skillId) caster = {id, 2};
        if (unit->def_active_skill_1 == skillId) caster = {id, 1};
    }
    return caster;
}

// As the party dialogs do.
template <class Page = BattlePage> void open(const std::shared_ptr<QuestData>& quest, std::uint64_t seed = 1) {
    TUserQuestResumeDataModel::save(writeQuest(*quest));
    PageController::openAlone<Page>({.start = {quest}, .seed = seed});
}

inline BattleContext* onScreen() {
    const auto* const page = dynamic_cast<BattlePage*>(PageController::currentPage().get());
    return page ? page->context() : nullptr;
}

// That scene runs, or that action within a turn.
template <class Action> bool isAt() {
    if (!onScreen()) return false;
    const ActionBase* const scene = onScreen()->manager->currentAction().get();
    const auto* const wave = dynamic_cast<const InBattleAction*>(scene);
    return dynamic_cast<const Action*>(scene) ||
           (wave && dynamic_cast<const Action*>(wave->currentBattleAction().get()));
}

inline bool awaitsCommand(const stage::testing::Hand& hand) {
    return onScreen() && !onScreen()->targettingMark.empty() && hand.shows("command 0");
}

// Varies commands and targets by what the battle shows alone, so that it chooses the same on screen and in memory.
inline Command somePlayersChoice(const Battle& battle, UnitState& unit) {
    int skill = battle.turnCount % 3;
    while (reachOf(battle, unit, skill).empty()) --skill;
    const std::vector<Reach> reach = reachOf(battle, unit, skill);
    return {skill, reach[static_cast<std::size_t>(battle.turnCount / 3) % reach.size()].unit};
}

inline void give(stage::testing::Hand& hand, const Command& command) {
    hand.tap("command " + std::to_string(command.skill));
    hand.tap((command.target->isPlayerSide ? "mark ally " : "mark enemy ") + std::to_string(command.target->position));
}

} // namespace battles
