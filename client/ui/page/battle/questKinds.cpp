/*
 * Describes each sort of battle as a QuestKind: its rules, music, pictures, result view, following
 * pages and the requests to the server. questKindOf() picks the builder by the quest's type, and
 * quests and event quests share most of their entries through anyQuest(). The requests are stored
 * as functions and sent only when the battle calls them, so what they capture decides which data
 * is read early and which late.
 */
#include "client/ui/page/battle/questKinds.h"

#include "client/base/ApplicationConfig.h"
#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/rules/BattleRules.h"
#include "client/server/api/battle/unionAttackEnd.h"
#include "client/server/api/quest/questEnd.h"
#include "client/ui/page/battleResult/BattleResultView.h"
#include "client/ui/page/battleResult/UnionBattleResultView.h"

namespace {

using Answered = QuestKind::Answered;
using Cleared = QuestKind::Cleared;
using QuestPtr = std::shared_ptr<QuestData>;

// Clearing hands on a parsed ClearResult, while giving up and retrying pass the raw answer
// through.
Answered readingResult(Cleared done) {
    return [done = std::move(done)](const stage::Value& answer) { done(clearResultIn(answer)); };
}

// The returned function shares ownership of the quest, which is read only when the view is made.
template <class View> auto resultViewOf(const QuestPtr& quest) {
    return [quest](const ClearResult& result, std::function<void()> closed) {
        return create<View>(result, *quest, std::move(closed));
    };
}

// What quests and event quests share.
QuestKind anyQuest(const QuestPtr& quest, const AnyQuest& row) {
    // Copied, so giving up and retrying need only the token. Clearing captures the quest itself,
    // because the battle changes it and the request must see its state at the end.
    const std::string token = quest->questToken;
    // Designated initialisers have to keep the order in which QuestKind declares its members.
    return {
        .rules = &BattleRules::QUEST,
        .storyType = quest->questType,
        .music = row.bgm_id,
        .bossMusic = row.boss_bgm_id,
        .boss = row.boss_unit_id,
        .clear = [quest](Cleared done) { send<ClearQuestAPI>(*quest, readingResult(std::move(done))); },
        .giveUp = [token](int wave, Answered done) { send<GiveUpQuestAPI>(token, wave, std::move(done)); },
        .retry = [token](int count, Answered done) { send<RetryQuestAPI>(token, count, std::move(done)); },
        .resultView = resultViewOf<BattleResultView>(quest),
        .pageAfterClear = "QuestMapPage",
    };
}

QuestKind normalQuest(const QuestPtr& quest) {
    // A quest without master data gets a default row, so the fields below hold that row's defaults
    // and no null pointer is followed.
    const MQuestModelData row = quest->questMasterData ? *quest->questMasterData : MQuestModelData();
    // The background, the id and the page after giving up are still missing at this point, since
    // they differ between the two callers.
    QuestKind kind = anyQuest(quest, row);
    kind.background = quest->questBGMasterData;
    kind.questId = row.mst_quest_id;
    kind.pageAfterGiveUp = "QuestMapPage";
    return kind;
}

QuestKind eventQuest(const QuestPtr& quest) {
    // The same fallback as for normal quests, with the event's own table.
    const MEventQuestModelData row =
        quest->eventQuestMasterData ? *quest->eventQuestMasterData : MEventQuestModelData();
    QuestKind kind = anyQuest(quest, row);
    kind.background = quest->eventQuestBGMasterData;
    kind.questId = row.mst_event_quest_id;
    kind.pageAfterGiveUp = "EventQuestMainPage";
    return kind;
}

QuestKind unionAttack(const QuestPtr& quest) {
    const ApplicationConfig& config = ApplicationConfig::instance();
    // Only expert and hard are tested for, so any other difficulty gets the normal skill rate.
    const int difficulty = quest->battleDifficulty;
    const std::string token = quest->unionBattleToken;
    // Members not named here, such as the boss, its music, the story type and the quest id, keep
    // the defaults of QuestKind. The clear request needs just the token, and giving up ignores the
    // wave.
    return {
        .rules = &BattleRules::UNION_ATTACK,
        .enemySkillRate = difficulty == QuestData::BATTLE_DIFFICULTY_EXPERT ? config.unionBattleExpertSkillRate
                          : difficulty == QuestData::BATTLE_DIFFICULTY_HARD ? config.unionBattleHardSkillRate
                                                                            : config.unionBattleNormalSkillRate,
        .background = quest->unionBattleBGMasterData,
        .music = config.unionBattleBGMId,
        .scrollsAtOpening = false,
        .emptyCounter = "-",
        .pauseText = "ユニオンバトルポーズ中ダイアログ文言",
        .retireText = "ユニオンバトルリタイア時警告文言",
        .clearAnimation = "clearUnionAnimation",
        .clear = [token](Cleared done) { send<ClearUnionAttackAPI>(token, readingResult(std::move(done))); },
        .giveUp = [token](int, Answered done) { send<GiveUpUnionAttackAPI>(token, std::move(done)); },
        .retry = [token](int count, Answered done) { send<RetryUnionAttackAPI>(token, count, std::move(done)); },
        .resultView = resultViewOf<UnionBattleResultView>(quest),
        .pageAfterClear = "UnionJoinedTopPage",
        .pageAfterGiveUp = "UnionJoinedTopPage",
    };
}

} // namespace

// The quest must not be null, as its type is read at once.
QuestKind questKindOf(const QuestPtr& quest) {
    switch (quest->questType) {
    case QuestData::QUEST_TYPE_EVENT:
        return eventQuest(quest);
    case QuestData::QUEST_TYPE_UNION:
        return unionAttack(quest);
    // Types without a case of their own count as normal quests.
    default:
        return normalQuest(quest);
    }
}
