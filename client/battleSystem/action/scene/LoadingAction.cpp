/*
 * Prepares the battle as a chain of steps, at most one a frame, so that the work is spread out.
 * The batches load one after another, each started by advanceTime after the callback of the one
 * before; then come the backgrounds, the units and the menu. The menu is built last and its pause
 * button enabled only in the final step.
 */
#include "client/battleSystem/action/scene/LoadingAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/InBattleCollectDropItemAction.h"
#include "client/battleSystem/action/scene/InitialAction.h"
#include "client/battleSystem/action/scene/batches.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"

void LoadingAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    switch (_step) {
    case Step::NextBatch:
        return loadNextBatch();
    case Step::Loading:
        return;
    case Step::Background:
        _step = Step::DrawAhead;
        return setBackground();
    case Step::DrawAhead:
        return drawAhead();
    case Step::PlayerUnits:
        _step = Step::UIMenu;
        return setPlayerUnits();
    case Step::UIMenu:
        _step = Step::Complete;
        return setUIMenu();
    case Step::Complete:
        _context.menu->setPauseEnabled(true);
        return complete();
    }
}

void LoadingAction::loadNextBatch() {
    // Set before the call, because a batch without files calls back at once: set afterwards, it
    // would overwrite the callback's step and the loading would hang.
    _step = Step::Loading;
    loadBatch(_context, _batch,
              whileAlive([this] { _step = ++_batch < batchCount() ? Step::NextBatch : Step::Background; }));
}

void LoadingAction::setBackground() {
    _context.container->setTextures(*_context.assets);
    _context.container->setBgLayerVisible(false);
}

void LoadingAction::drawAhead() {
    // True means that a background was drawn and the next frame should ask again; the step moves
    // on only when none is left.
    if (_context.container->drawNextAhead()) return;
    _step = Step::PlayerUnits;
    _context.host.filesLoaded();
    _context.container->setBgLayerVisible(_context.manner.backgroundsAfterLoading);
}

void LoadingAction::setPlayerUnits() {
    for (const auto& state : _context.battle.units) {
        BattleUnit& unit = _context.addUnit(*state);
        // Whoever has lost its place to the friend waits where the friend does.
        const int place = state->position > 0 ? state->position : _context.battle.friendPosition;
        // The same point from which InitialAction starts the run. A unit at position 0 gets the
        // friend's place instead, as startOf counts places from 1.
        const stage::Point start = InitialAction::startOf(_context.manner, place);
        unit.setPosition(start.x, start.y);
        unit.setVisible(false);
    }
}

void LoadingAction::setUIMenu() {
    const Battle& battle = _context.battle;
    const auto menu = _context.menu = stage::make<BattlePageUIMenu>(_context);
    menu->setUIPartsVisible(false);
    // Drops of the waves already won are counted in at once: with battle.wave at 2, those of
    // entries 0 and 1. At wave 0 nothing is added.
    for (int won = 0; won < battle.wave; ++won)
        InBattleCollectDropItemAction::count(menu->dropItemPanel(),
                                             *battle.quest->battleDataList[static_cast<std::size_t>(won)]);
    if (battle.friendPosition > 0) menu->releaseActiveFriend();
    _context.container->getUILayer().addChild(menu);
}
