/*
 * Looks for a stored quest and either drops it, reports it as damaged, or asks whether to go on
 * with it. The caller's goOn runs in every case but one: when the player says yes, the battle page
 * opens instead.
 */
#include "client/ui/page/title/interruptedQuest.h"

#include "client/base/ApplicationConfig.h"
#include "client/battleSystem/data/QuestData.h"
#include "client/database/model/device.h"
#include "client/error/ErrorLogger.h"
#include "client/language/getString.h"
#include "client/ui/page/battle/BattlePage.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"

void offerInterruptedQuest(std::function<void()> goOn) {
    using Model = TUserQuestResumeDataModel;
    const auto stored = Model::load();
    if (!stored || Model::isOver(*stored, ApplicationConfig::instance().unionBattleLossTime)) {
        Model::clear();
        goOn();
        return;
    }
    // goOn is moved in here, so from this point on only giveUp may be used. It closes the dialog
    // before going on, so that it cannot close one which goOn opens.
    const auto giveUp = [goOn = std::move(goOn)] {
        Model::clear();
        DialogController::closeDialog(0);
        goOn();
    };
    const BattleStart start{readQuest(stored->quest_data), stored->current_battle_index, stored->retry_count,
                            stored->friend_position};
    // The wave is an index from 0: with three battles, 0 to 2 are accepted and 3 counts as
    // damaged.
    if (!start.quest || start.wave < 0 || start.wave >= std::ssize(start.quest->battleDataList)) {
        ErrorLogger::logError(GameError("the interrupted quest is damaged", 0));
        DialogController::addDialog<CommonAlertDialog>(
            {.body = getString("中断したクエストのデータが壊れているため、再開できません。"), .callback = giveUp});
        return;
    }
    start.quest->isResumeQuest = true;
    // The back key would mean no, and the quest would be lost.
    DialogController::addDialog<CommonPopupDialog>({
        .body = getString("クエスト再開確認文言"),
        .buttonLabels = {getString("はい"), getString("いいえ")},
        .callback =
            [giveUp, start](int index) {
                // A yes does not clear the stored data here.
                if (index == 0) {
                    PageController::openAlone<BattlePage>({.start = start});
                } else {
                    giveUp();
                }
            },
        .negativeButton = 1,
        .comesUnasked = true, // after a touch on the title
    });
}
