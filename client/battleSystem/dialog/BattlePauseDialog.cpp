/*
 * Shows the pause and acts on its two buttons. The text is put together once, when the dialog
 * opens, from the leader of the party and the accompanying unit. Opening does not stop the
 * battle's time; that has to be done by the caller, while going on sets it running again.
 */
#include "client/battleSystem/dialog/BattlePauseDialog.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/dialog/BattleRetireConfirmDialog.h"
#include "client/battleSystem/utils/QuestManager.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

// The values are indices into the button labels and into _buttons, so all three must keep one
// order.
enum Choice { GO_ON, RETIRE };

MLeaderSkillModelData leaderSkillOf(const QuestUnitData* unit) {
    return unit && unit->leaderSkillData ? *unit->leaderSkillData : MLeaderSkillModelData{.name = getString("なし")};
}

std::string bodyOf(const BattleContext& context) {
    const QuestData& quest = *context.battle.quest;
    const QuestUnitData* const helper = quest.friendUnitData.get();
    // The lent leader skill is shown for a friend's unit, and in a union attack for any helper.
    // Otherwise null is passed on and "なし" appears.
    const bool helperLeads = helper && (helper->isFriendUnit || context.battle.rules.unionAttack);
    const auto own = leaderSkillOf(quest.position1UnitData.get());
    const auto lent = leaderSkillOf(helperLeads ? helper : nullptr);
    return getString(context.kind.pauseText, own.name, own.description, lent.name, lent.description);
}

} // namespace

void BattlePauseDialog::open(BattleContext& context) {
    const auto answer = [&context](int choice) {
        // The pause dialog is not closed and the time scale not touched on this path; the quest is
        // given up only from the confirmation's callback.
        if (choice == RETIRE)
            return BattleRetireConfirmDialog::ask(context, [&context] { context.manager->giveUpQuest(); });
        context.time->setTimeScale(1);
        DialogController::closeDialog();
    };
    // The back key counts as going on, so it never retires.
    DialogController::addDialog<BattlePauseDialog>({.body = bodyOf(context),
                                                    .title = getString("PAUSE"),
                                                    .buttonLabels = {getString("戻る"), getString("リタイア")},
                                                    .callback = context.whileAlive(answer),
                                                    .negativeButton = RETIRE,
                                                    .backKeyButton = GO_ON},
                                                   {.stackFlag = false});
}

void BattlePauseDialog::createContents() {
    // Has to come first, since the buttons are reached through _buttons right after it.
    CommonPopupDialog::createContents();
    _buttons[GO_ON]->triggeredSE = ButtonWrapper::SE_CANCEL;
    _buttons[RETIRE]->triggeredSE = ButtonWrapper::SE_DECIDE;
}
