/*
 * Leads the player through a command and a target by letting just the wanted touches pass. open()
 * points at a button; its touch starts a talk through buttonTaken(), and when that ends
 * _isExplained is set and the cursor moves to the mark. From then on acceptsMark() takes the enemy
 * at place 3, unless a talk is playing.
 */
#include "client/tutorial/battle/TutorialInBattleUserInputAction.h"

#include "client/base/TutorialConstant.h"
#include "client/base/ViewPort.h"
#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/TargetMarkAnimation.h"
#include "client/tutorial/battle/TutorialBattleScript.h"
#include "client/tutorial/battle/TutorialTargetMarkDescription.h"
#include "client/ui/scenario/TutorialCommonImage.h"

namespace {

constexpr int TAUGHT_PLACE = 3; // of the enemy that both lessons strike
constexpr int ATTACK_FROM_RIGHT = 260, BUTTON_PITCH = 100, BUTTON_CURSOR_Y = 520;
constexpr int MARK_CURSOR_X = 705, MARK_CURSOR_Y = 345; // on the central 960 points

void showMarks(const BattleContext& context, bool value) {
    for (const auto& mark : context.targettingMark) mark->animation().setVisible(value);
}

} // namespace

void TutorialLesson::pointAtButton(int command) const {
    // Counted from the right edge of the full width: at 1136, command 1 is at 1136 - 260 + 100 =
    // 976. The mark's cursor is instead shifted by the horizontal padding.
    const int x = static_cast<int>(_context.width) - ATTACK_FROM_RIGHT + BUTTON_PITCH * command;
    TutorialCommonImage::instance().showCursorTapBelow(x, BUTTON_CURSOR_Y);
}

// The panel also hears the touches that the dim or the talk has caught.
bool TutorialLesson::acceptsButton(int command) const {
    return !_script.talk.isPlaying() && asksFor(command);
}

void TutorialLesson::buttonTaken() {
    TutorialCommonImage::instance().hideCursorTapBelow();
    explain([this] {
        // Set when the talk has ended, not at the touch. In the first lesson this also stops
        // further touches on the attack, while the second goes on taking skills.
        _isExplained = true;
        TutorialCommonImage::instance().showCursorTapBelow(ViewPort::instance().horizontalPadding() + MARK_CURSOR_X,
                                                           MARK_CURSOR_Y);
    });
}

bool TutorialLesson::acceptsMark(const UnitState& target) const {
    return _isExplained && !_script.talk.isPlaying() && target.position == TAUGHT_PLACE;
}

void TutorialLesson::close() {
    TutorialCommonImage::instance().hideCursorTapBelow();
}

int TutorialInBattleUserInputAction1_1::open() {
    pointAtButton(0);
    return 1; // so that the touch on the attack changes something
}

void TutorialInBattleUserInputAction1_1::explain(std::function<void()> goOn) {
    const auto legend = stage::make<TutorialTargetMarkDescription>(_context);
    _script.talk.play({.id = 10, .step = TutorialConstant::TUTORIAL_ID_BATTLE_FIRST_5, .dim = TutorialTalk::Dim::Black},
                      [this, legend, goOn] {
                          // The legend takes the place of the real marks during the talk. They
                          // must be visible again before goOn() points the cursor at one.
                          legend->removeFromParent(true);
                          showMarks(_context, true);
                          goOn();
                      });
    showMarks(_context, false);
    _script.lay(legend);
}

int TutorialInBattleUserInputAction1_2::open() {
    pointAtButton(1);
    // Begins with the attack, so that touching the skill is a change of command.
    return 0;
}

void TutorialInBattleUserInputAction1_2::explain(std::function<void()> goOn) {
    _script.talk.play({.id = 12, .step = TutorialConstant::TUTORIAL_ID_BATTLE_FIRST_8, .dim = TutorialTalk::Dim::Black},
                      std::move(goOn));
}
