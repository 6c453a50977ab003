// The companion meets three strays, and the guide teaches the attack, the marks and the skill.
#include "client/base/TutorialConstant.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/battle/TutorialBattleIntervalAction.h"
#include "client/tutorial/battle/TutorialBattleScript.h"
#include "client/tutorial/battle/TutorialInBattleUserInputAction.h"
#include "client/tutorial/battle/TutorialInitialAction.h"
#include "client/tutorial/battle/TutorialResultAction.h"
#include "client/tutorial/battle/scripts.h"
#include "client/ui/shell/PageController.h"

namespace {

using Steps = TutorialConstant;

// Each hook holds the battle until it calls goOn, mostly by handing it to a talk as its end. _turn
// picks the talk and the lesson: 0 for the attack, 1 for the skill; later turns bring neither.
class FirstBattleScript final : public TutorialBattleScript {
public:
    using TutorialBattleScript::TutorialBattleScript;

    ActionPtr makeOpening(GoOn completed) override {
        const auto opening = stage::make<TutorialInitialAction>(_context, std::move(completed));
        // The end of this talk sets the waiting opening in motion. The callback is bound to the
        // opening, as it holds no more than a raw pointer to it.
        talk.play({.id = 7, .step = Steps::TUTORIAL_ID_BATTLE_FIRST_2, .hasSkipIcon = true},
                  opening->whileAlive([waiting = opening.get()] { waiting->startMission(); }));
        return opening;
    }

    ActionPtr makeWaveStart(GoOn completed) override {
        return stage::make<TutorialBattleIntervalAction>(_context, std::move(completed));
    }

    // The dim is left only while talk 9 is still to come from afterStatusStep(). When _turn has
    // moved on, no such talk follows, and a dim left behind would stay over the fight.
    void beforeFirstTurn(GoOn goOn) override {
        // The next talk follows in a moment. Between the two the screen is not to flash.
        talk.play({.id = 8,
                   .step = Steps::TUTORIAL_ID_BATTLE_FIRST_3,
                   .dim = Dim::Black,
                   .hasSkipIcon = true,
                   .leavesDim = _turn == ATTACK_TURN},
                  goOn);
    }

    void afterStatusStep(UnitState&, GoOn goOn) override {
        if (_turn != ATTACK_TURN) return goOn();
        talk.play({.id = 9, .step = Steps::TUTORIAL_ID_BATTLE_FIRST_4, .dim = Dim::Black}, goOn);
    }

    int inputOpens(UnitState&) override {
        if (_turn == ATTACK_TURN) _lesson = std::make_unique<TutorialInBattleUserInputAction1_1>(_context, *this);
        if (_turn == SKILL_TURN) _lesson = std::make_unique<TutorialInBattleUserInputAction1_2>(_context, *this);
        // Past both lessons _lesson is empty, since markTaken() has let go of the last one, and
        // the answer is 0.
        return _lesson ? _lesson->open() : 0;
    }
    bool acceptsButton(int command) override { return !_lesson || _lesson->acceptsButton(command); }
    void buttonTaken(int) override {
        if (_lesson) _lesson->buttonTaken();
    }
    bool acceptsMark(const UnitState& target) override { return !_lesson || _lesson->acceptsMark(target); }
    void markTaken() override {
        // The field is emptied before close() runs, so whatever close() sets off finds no lesson.
        // The lesson itself is destroyed at the end of the statement.
        if (_lesson) std::exchange(_lesson, nullptr)->close();
    }

    void afterTurn(UnitState&, GoOn goOn) override {
        // The count moves on before the talk begins: after the attack the case is 0 while _turn is
        // already 1, so everything behind goOn sees the next turn.
        switch (_turn++) {
        case ATTACK_TURN:
            return talk.play({.id = 11, .step = Steps::TUTORIAL_ID_BATTLE_FIRST_7, .dim = Dim::Black}, goOn);
        case SKILL_TURN:
            return talk.play({.id = 13, .step = Steps::TUTORIAL_ID_BATTLE_FIRST_9, .dim = Dim::Black}, goOn);
        default:
            return goOn();
        }
    }

    // The callback given here is not used, as the way leads out of the battle: once the result has
    // closed, the step is passed and the next page opened.
    ActionPtr makeQuestEnd(bool, GoOn) override {
        return stage::make<TutorialResultAction>(_context, nullptr, [this] {
            TutorialProgress::pass(Steps::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_1,
                                   whileAlive([] { PageController::addPage("TutorialUnitStrengthenPage_1"); }));
        });
    }

private:
    static constexpr int ATTACK_TURN = 0, SKILL_TURN = 1;

    // The battle's own count begins anew after a defeat, when the enemy that the lessons point at may have fallen.
    int _turn = 0;
    // Lives from inputOpens() to markTaken(). While it is empty, every button and mark is
    // accepted.
    std::unique_ptr<TutorialLesson> _lesson;
};

} // namespace

std::shared_ptr<BattleScript> makeFirstBattleScript(BattleContext& context) {
    return stage::make<FirstBattleScript>(context);
}
