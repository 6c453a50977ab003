/*
 * Ends the quest in a chain of callbacks. The banner plays first, and advanceTime waits for its
 * end; then a clear asks the quest kind for the result, shows it, tells the story and completes,
 * while a defeat gives the quest up. The callbacks are wrapped in whileAlive, since they may come
 * after the scene has gone.
 */
#include "client/battleSystem/action/scene/ResultAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/banners.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/rules/BattleUnitUtil.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/battleSystem/utils/QuestManager.h"
#include "client/ui/scenario/ScenarioBase.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/utils/MathUtil.h"

void ResultAction::start() {
    if (_isClear) playUnitWinVoice();
    // The false puts the banner at the bottom of the effect layer, beneath the effects already
    // there.
    _missionResultAnimation =
        own(playBanner(_context, _isClear ? _context.kind.clearAnimation : "gameOverAnimation", false));
}

void ResultAction::playUnitWinVoice() const {
    const BattleUnitUtil::Units standing = BattleUnitUtil::getSurviveUnits(_context.battle);
    // With nobody standing the draw below would run from 0 to -1. With three it runs from 0 to 2,
    // both ends included.
    if (standing.empty()) return;
    const int drawn = MathUtil::getRandomNumber(0, static_cast<int>(standing.size()) - 1);
    const MUnitModelData& unit = standing[static_cast<std::size_t>(drawn)]->questUnitData.masterUnitData;
    _context.sound->playUnitVoice(unit.mst_unit_file_id, BattleSoundUtil::VOICE_TYPE_WIN);
}

void ResultAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    if (!_missionResultAnimation || !BattleContext::isComplete(*_missionResultAnimation)) return;
    // Emptying the member makes the check above return from now on, so the quest is cleared or
    // given up only once.
    std::exchange(_missionResultAnimation, nullptr)->removeFromParent(true);
    if (_isClear) {
        _context.kind.clear(whileAlive([this](const ClearResult& result) { showResult(result); }));
    } else {
        _context.manager->giveUpQuest();
    }
}

void ResultAction::showResult(const ClearResult& result) {
    _context.container->getUnitsLayer().setVisible(false);
    _context.menu->disableButtons();
    // The view hangs on the main sprite and not on a battle layer, so own() ties it to this
    // action.
    const auto view = own(_context.kind.resultView(result, whileAlive([this] { tellStory(); })));
    MainGpuSprite::instance()->addChildAtByPriority(view, DisplayPriorityKey::MEDIUM_HIGH);
}

void ResultAction::tellStory() {
    const QuestKind& kind = _context.kind;
    own(_context.menu->addChild(
        create<ScenarioBase>(kind.questId, kind.storyType, whileAlive([this] { complete(); }))));
}
