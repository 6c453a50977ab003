/*
 * Plays the clear banner, waits for its end, then hides the units and shows the result view, whose
 * closing completes the action. advanceTime() watches the banner frame by frame. An interlude, if
 * there is one, comes between the two and has to call what it is given, or the view never opens.
 */
#include "client/tutorial/battle/TutorialResultAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/banners.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/UIContainerBase.h"

#include <utility>

void TutorialResultAction::start() {
    _missionResultAnimation = own(playBanner(_context, _context.kind.clearAnimation, false));
}

void TutorialResultAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    if (!_missionResultAnimation || !BattleContext::isComplete(*_missionResultAnimation)) return;
    // The field is emptied here, so the check above returns from the next frame on and the view is
    // opened only once.
    std::exchange(_missionResultAnimation, nullptr)->removeFromParent(true);
    _afterBanner ? _afterBanner(whileAlive([this] { showResult(); })) : showResult();
}

void TutorialResultAction::showResult() {
    _context.container->getUnitsLayer().setVisible(false);
    _context.kind.clear([this](const ClearResult& result) { // canned, so it comes at once
        const auto view = own(_context.kind.resultView(result, whileAlive([this] { complete(); })));
        MainGpuSprite::instance()->addChildAtByPriority(view, DisplayPriorityKey::MEDIUM_HIGH);
    });
}
