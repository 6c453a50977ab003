/*
 * Supplies the ordinary battle's own answers to the script's hooks. Opening, wave start, friend's
 * entry and quest end are each made as an action from the shared context, with the function to
 * call on completion handed over to it. After a defeat the dialog receives both ways on, to fight
 * on or to give up.
 */
#include "client/battleSystem/BattleScript.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/BattleIntervalAction.h"
#include "client/battleSystem/action/scene/InBattleAddFriendAction.h"
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/battleSystem/action/scene/ResultAction.h"
#include "client/battleSystem/dialog/BattleContinueConfirmDialog.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"

ActionPtr BattleScript::makeOpening(GoOn completed) {
    return stage::make<InitialAction>(_context, std::move(completed));
}

ActionPtr BattleScript::makeWaveStart(GoOn completed) {
    return stage::make<BattleIntervalAction>(_context, std::move(completed));
}

ActionPtr BattleScript::makeFriendEntry(GoOn completed) {
    return stage::make<InBattleAddFriendAction>(_context, std::move(completed));
}

ActionPtr BattleScript::makeQuestEnd(bool isClear, GoOn completed) {
    return stage::make<ResultAction>(_context, isClear, std::move(completed));
}

void BattleScript::afterDefeat(GoOn fightOn, GoOn giveUp) {
    BattleContinueConfirmDialog::ask(_context, std::move(fightOn), std::move(giveUp));
}

// The menu is read afresh at every call, so the answer follows its present state.
FriendCall BattleScript::friendCall() {
    return _context.menu->getFriendSelectedStatus() ? FriendCall::StandsBy : FriendCall::None;
}
