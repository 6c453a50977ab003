/*
 * Plays the opening of a quest in steps. start() sets off the narration and the wipe, the first
 * frame adds music and banner, and once the banner has played out the party runs in; the end of
 * the run completes the action. LoadingAction places the units by startOf too, so they already
 * wait where the run begins.
 */
#include "client/battleSystem/action/scene/InitialAction.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/action/scene/banners.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/battleSystem/utils/TimeScaleManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double START_Y = 400, START_SPACING = 100;
constexpr double SCROLL_A_FRAME = 5; // under the banner
constexpr double PLAYER_UNITS_MOVING_DURATION = 0.1, RUN_IN_SCROLL = 450;

} // namespace

// Place 1 starts at partyStartX and each further place 100 more to the left: place 3 at
// partyStartX - 200.
stage::Point InitialAction::startOf(const BattleManner& manner, int place) {
    return {manner.partyStartX - START_SPACING * (place - 1), START_Y};
}

void InitialAction::start() {
    _context.assets->playVoice(_context.battle.quest->narrationFileName);
    playWipe(_context, "wipe_atStart");
    _context.container->setBgLayerVisible(true);
}

void InitialAction::advanceTime(double passedTime) {
    ActionBase::advanceTime(passedTime);
    if (_step == Step::RunIn) return runIn();
    if (_step == Step::Begin) showBanner();
    // The pan is per frame, not per second, so without the check for a time scale of 0 the
    // landscape would move on while time stands still.
    if (_context.kind.scrollsAtOpening && _context.time->timeScale() != 0) _context.container->pan(SCROLL_A_FRAME, 0);
    if (BattleContext::isComplete(*_missionStartAnimation)) beginRunIn();
}

void InitialAction::showBanner() {
    _step = Step::Banner;
    _context.sound->playBattleBGM(_context.kind.music);
    _missionStartAnimation = own(playBanner(_context, "startAnimation"));
}

void InitialAction::beginRunIn() {
    _step = Step::RunIn;
    _processPassedTime = 0;
    for (const auto& state : _context.battle.units) {
        BattleUnit& unit = _context.pictureOf(*state);
        unit.setVisible(state->isAlive());
        unit.setStatusPanelVisible(false);
        BattleContext::play(unit, "step_f");
    }
}

// The landscape rushes all the time; the party covers its way in the second half.
void InitialAction::runIn() {
    const double now = progress(PLAYER_UNITS_MOVING_DURATION);
    // Pans by the gain since the last frame: from 0.25 to 0.5 is 112.5 of the 450. The sum is the
    // same at any frame rate.
    _context.container->pan(RUN_IN_SCROLL * (now - std::exchange(_progress, now)), 0);
    const double way = std::max(0.0, 2 * now - 1);
    for (const auto& state : _context.battle.units) {
        if (state->position == 0) continue;
        BattleUnit& unit = _context.pictureOf(*state);
        const stage::Point from = startOf(_context.manner, state->position);
        // Puts the unit at its final place first, which the next line reads back as the end of its
        // way. At progress 0.75, way is 0.5 and the unit is drawn halfway.
        unit.standAtPlace(_context.center.x);
        unit.setPosition(std::lerp(from.x, unit.x(), way), std::lerp(from.y, unit.y(), way));
    }
    if (now == 1) complete();
}
