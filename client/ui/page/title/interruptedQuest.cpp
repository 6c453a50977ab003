#include "client/ui/page/title/interruptedQuest.h"

#include "client/base/ApplicationConfig.h"
#include "client/battleSystem/data/QuestData.h"
#include "client/database/model/device.h"
#include "client/error/ErrorLogger.h"
#include "client/language/getString.h"
#include "client/ui/common/CommonPopupDialog.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/PageController.h"

void offerInterruptedQuest(std::function<void()> goOn) {
    using Model = TUserQuestResumeDataModel;
    const auto stored = Model::load();
    if (!stored || Model::isOver(*stored, ApplicationConfig::instance().unionBattleLossTime)) {
        Model::clear();
        goOn();
        return;
    }
    const auto giveUp = [goOn = std::move(goOn)] {
        Model::clear();
        DialogController::closeDialog(0);
        goOn();
    };
    if (!readQuest(stored->quest_data)) {
        ErrorLogger::logError(GameError("the interrupted quest is damaged", 0));
        DialogController::addDialog<CommonAlertDialog>(
            {.body = getString("中断したクエストのデータが壊れているため、再開できません。"), .callback = giveUp});
        return;
    }
    // The back key would mean no, and the quest would be lost.
    DialogController::addDialog<CommonPopupDialog>({
        .body = getString("クエスト再開確認文言"),
        .buttonLabels = {getString("はい"), getString("いいえ")},
        .callback =
            [giveUp](int index) {
                if (index == 0) {
                    PageController::addPage("BattlePage", false);
                } else {
                    giveUp();
                }
            },
        .negativeButton = 1,
    });
}
