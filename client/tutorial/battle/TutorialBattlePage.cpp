/*
 * Turns the common battle page into the two tutorial battles by filling in its setup. The base
 * page makes sure that there is a quest before the common page builds its contents, and sets what
 * both battles share. Each battle then adds its rules, its script, its ending and its own manner.
 * Winning asks no server: endWith() writes the status and passes a canned answer on, from which
 * the result view is made.
 */
#include "client/tutorial/battle/TutorialBattlePage.h"

#include "client/battleSystem/BattleContext.h"
#include "client/server/api/battle/battleEnd.h"
#include "client/tutorial/TutorialData.h"
#include "client/tutorial/battle/scripts.h"
#include "client/tutorial/battle/tutorialResults.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/shell/PageController.h"

namespace {

const OpensByName<TutorialBattle1Page> firstByName;
const OpensByName<TutorialBattle2Page> secondByName;

// The status is set first: the rank-up window reads it.
template <class View> void endWith(BattleSetup& setup, void (*setStatus)(), stage::Value (*answer)()) {
    setup.kind.clear = [setStatus, answer](const QuestKind::Cleared& cleared) {
        setStatus();
        cleared(clearResultIn(answer()));
    };
    // The quest pointer is copied now and dereferenced when the view is made, so the setup must
    // already hold a quest when endWith() is called. The copy also keeps the quest alive until
    // then.
    setup.kind.resultView = [quest = setup.start.quest](const ClearResult& result, std::function<void()> closed) {
        return create<View>(result, *quest, std::move(closed));
    };
}

} // namespace

void TutorialBattlePageBase::createContents() {
    TutorialCommonImage& overlays = TutorialCommonImage::instance();
    overlays.offWhiteOutAnimation(nullptr);
    overlays.setCommonBgVisible(true); // over the loading
    // _start refers into the page's parameter, so the quest is stored there and not just in this
    // class. A quest that was handed in is kept, and setUpQuest() with its writing of rows is
    // skipped.
    if (!_start.quest) _start.quest = setUpQuest();
    BattlePage::createContents();
}

void TutorialBattlePageBase::arrange(BattleSetup& setup) {
    setup.kind.giveUp = nullptr;
    setup.kind.retry = nullptr;
    // Replaces the whole manner, not just the fields named here. The derived pages therefore call
    // this first and change single fields afterwards; in the other order their changes would be
    // lost.
    setup.manner = {.loadingView = false,
                    .backgroundsAfterLoading = true,
                    .controls = false,
                    .orderIcons = false,
                    .killerCircles = false,
                    .fallenHideWithCommand = false,
                    .waitsForDrops = true,
                    .bannersOnTop = false,
                    .rangedBackgroundAtInvoke = true};
}

void TutorialBattlePageBase::dispose() {
    if (isDisposed()) return; // the overlays may be the next page's by now
    BattlePage::dispose();
    TutorialCommonImage::hideAll();
}

std::shared_ptr<QuestData> TutorialBattle1Page::setUpQuest() const {
    return TutorialData::setUpBattle1();
}

void TutorialBattle1Page::arrange(BattleSetup& setup) {
    TutorialBattlePageBase::arrange(setup);
    setup.kind.rules = &BattleRules::TUTORIAL_1;
    setup.makeScript = makeFirstBattleScript;
    endWith<TutorialBattleResultView>(setup, TutorialData::setUserStatusData, TutorialData::getClearQuestAPIData);

    BattleManner& manner = setup.manner;
    manner.hurtVoices = {.weapons = false, .magic = false, .breath = true};
    manner.breatherRests = BattleManner::BreathEnd::Damage;
}

std::shared_ptr<QuestData> TutorialBattle2Page::setUpQuest() const {
    return TutorialData::setUpBattle2();
}

void TutorialBattle2Page::arrange(BattleSetup& setup) {
    TutorialBattlePageBase::arrange(setup);
    setup.kind.rules = &BattleRules::TUTORIAL_2;
    setup.makeScript = makeSecondBattleScript;
    endWith<TutorialBattleResultView2>(setup, TutorialData::setUserStatusData2, TutorialData::getClearQuestAPIData2);

    BattleManner& manner = setup.manner;
    // The last three are the sounds that TutorialBattleIntervalAction2 plays by their bare names
    // for the giant's coming.
    manner.furtherSounds = {"sound/se/commandSE_3.mp3", "sound/se/skillSE_sh_16.mp3", "sound/se/skillSE_em_1.mp3",
                            "sound/voice/unit_0120_0118_99_2.mp3"};
    manner.partyStartX = -100;
    manner.collectsDrops = false;
    manner.hurtVoices = {.weapons = false, .magic = true, .breath = false};
    manner.meleeSkillCameraReturn = 0.2;
    manner.breatherRests = BattleManner::BreathEnd::ScriptGoesOn;
    manner.breathShowsHurt = false;
}
