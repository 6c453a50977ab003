/*
 * Scrolls the landscape past for the opening of a battle and completes once a fixed time is over.
 * The first opening stands still until startMission() is called and then pans a set distance over
 * its duration; the second pans from the start, by a fixed step at each call. Both reckon with
 * _processPassedTime, which startMission() and restartCount() set back to zero.
 */
#include "client/tutorial/battle/TutorialInitialAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/ui/scenario/TutorialCommonImage.h"

#include <utility>

namespace {

constexpr double WALK_DURATION = 1.7, WALK_DISTANCE = 450;
constexpr double RUN_DURATION = 3, RUN_A_FRAME = 4.5;

} // namespace

void TutorialInitialAction::start() {
    TutorialCommonImage::instance().setCommonBgVisible(false);
}

void TutorialInitialAction::startMission() {
    _isMoving = true;
    // Time has run on while the stage stood waiting. Without the reset the walk would begin
    // partway or end at once.
    _processPassedTime = 0;
    _context.sound->playBattleBGM(_context.kind.music);
    const auto banner = _context.buildAnimation("battleAnimation", "startAnimation");
    LimitedSkillEffectAnimation::play(_context, {.place = _context.center, .animationData = banner});
    for (const auto& state : _context.battle.units) {
        BattleUnit& unit = _context.pictureOf(*state);
        BattleContext::play(unit, "step_f");
        unit.setVisible(true);
        unit.setStatusPanelVisible(false);
    }
}

void TutorialInitialAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    if (!_isMoving) return;
    const double now = progress(WALK_DURATION);
    // Only the share gained since the last frame is panned, so the steps add up to WALK_DISTANCE
    // at any frame rate: from 0.25 to 0.5 it is 450 * 0.25 = 112.5.
    _context.container->pan(WALK_DISTANCE * (now - std::exchange(_progress, now)), 0);
    if (now == 1) complete();
}

void TutorialInitialAction2::start() {
    TutorialCommonImage::instance().setCommonBgVisible(false);
    _context.assets->stopBGM();
    for (const auto& state : _context.battle.units) BattleContext::play(_context.pictureOf(*state), "run");
}

void TutorialInitialAction2::restartCount() {
    // The second battle calls this from a row of its talk and again at the talk's end. A second
    // reset would prolong the run.
    if (!std::exchange(_isRestarted, true)) _processPassedTime = 0;
}

void TutorialInitialAction2::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    _context.container->pan(RUN_A_FRAME, 0);
    if (progress(RUN_DURATION) == 1) complete();
}
