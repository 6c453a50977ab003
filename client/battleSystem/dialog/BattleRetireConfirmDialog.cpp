/*
 * Opens the question through the dialog controller with a body text that comes from the battle's
 * kind; giveUp is moved into the yes callback by way of the context's whileAlive.
 */
#include "client/battleSystem/dialog/BattleRetireConfirmDialog.h"

#include "client/battleSystem/BattleContext.h"
#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"

void BattleRetireConfirmDialog::ask(const BattleContext& context, std::function<void()> giveUp) {
    DialogController::addDialog<BattleRetireConfirmDialog>({.body = getString(context.kind.retireText),
                                                            .title = getString("本当にリタイアしますか？"),
                                                            .yesCallback = context.whileAlive(std::move(giveUp))});
}
