// A giant that cannot be beaten, until a dragon is called.
#include "client/base/TutorialConstant.h"
#include "client/base/ViewPort.h"
#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/battleSystem/utils/BattleSoundUtil.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/battle/TutorialBattleIntervalAction.h"
#include "client/tutorial/battle/TutorialBattleScript.h"
#include "client/tutorial/battle/TutorialInBattleAddFriendAction.h"
#include "client/tutorial/battle/TutorialInitialAction.h"
#include "client/tutorial/battle/TutorialResultAction.h"
#include "client/tutorial/battle/scripts.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/buttons.h"

namespace {

using Steps = TutorialConstant;

constexpr int MUSIC = 130, TURNS_WITHOUT_FRIEND = 6;
constexpr const char* STORY_HIT = "storyHitEffect";
constexpr int FRIEND_CURSOR_X = 245, FRIEND_CURSOR_Y = 500; // on the central 960 points
constexpr double BOSS_OUT_X = -100;                         // from the giant

// The hooks pass goOn along through talks and effects, and all the talks share the one inherited
// talk object. The party fights alone until the turn count reaches TURNS_WITHOUT_FRIEND. Then the
// press on the friend's icon sets _isFriendCalled, which friendCall() reports to the battle.
class SecondBattleScript final : public TutorialBattleScript {
public:
    using TutorialBattleScript::TutorialBattleScript;

    // The talk may outlast the opening. The wave's start then waits for it.
    ActionPtr makeOpening(GoOn completed) override {
        const auto opening = stage::make<TutorialInitialAction2>(_context, std::move(completed));
        const auto playMusic = [this](int fileId) { _context.sound->playBattleBGM(fileId); };
        // Two places may restart the run, the row of the talk that brings the music and the end of
        // the talk. Whichever comes first counts, since restartCount() ignores the other.
        const GoOn marchOn = opening->whileAlive([marching = opening.get()] { marching->restartCount(); });
        talk.play({.id = 26, .step = Steps::TUTORIAL_ID_BATTLE_SECOND_3, .dim = Dim::Gray},
                  [playMusic, marchOn] {
                      marchOn();
                      // Asks for the same music as the row in bgmPlayList, so that it also sounds
                      // when the talk ends without having reached that row.
                      playMusic(MUSIC);
                  },
                  {.bgmPlayList = {{.rowIndex = 1, .fileId = MUSIC, .callback = marchOn}}, .playBattleBGM = playMusic});
        return opening;
    }

    ActionPtr makeWaveStart(GoOn completed) override {
        return stage::make<TutorialBattleIntervalAction2>(_context, *this, std::move(completed));
    }

    void beforeFirstTurn(GoOn goOn) override {
        // Set before the loading, so the stage is dark while the effect is fetched. play() then
        // finds the dim unchanged and leaves the overlay alone.
        talk.setDim(Dim::Black);
        loadEffects(STORY_HIT, [this, goOn] {
            // The black is left standing for the hit. Talk 28 takes it over and lifts it at its
            // own end.
            talk.play({.id = 27,
                       .step = Steps::TUTORIAL_ID_BATTLE_SECOND_4,
                       .dim = Dim::Black,
                       .hasSkipIcon = true,
                       .leavesDim = true},
                      [this, goOn] { playStoryHit(goOn); }, {.endProcess = false, .skipPosition = 3});
        });
    }

    // It falls on the last row of the talk, which stands until then.
    void playStoryHit(const GoOn& goOn) {
        // goOn is copied into the callback, because the effect ends long after this method has
        // returned and the reference may no longer hold.
        const auto talkOn = [this, goOn] {
            talk.play({.id = 28, .step = Steps::TUTORIAL_ID_BATTLE_SECOND_5, .dim = Dim::Black, .hasSkipIcon = true},
                      goOn);
        };
        _context.assets->playSE("commandSE_3");
        // The effect sets the order: at its peak the last row vanishes under it, and talk 28
        // begins when it has gone. removeScene() does not touch the dim, so the screen stays dark
        // in between.
        playEffect({.pack = STORY_HIT,
                    .armature = STORY_HIT,
                    .place = _context.center,
                    .atPeak = [this] { talk.removeScene(); },
                    .gone = talkOn});
    }

    void afterTurn(UnitState&, GoOn goOn) override {
        // The test is for equality, so the offer is tied to a single count; the turns before and
        // after it go straight on.
        if (_context.battle.turnCount != TURNS_WITHOUT_FRIEND) return goOn();
        talk.play({.id = 29,
                   .step = Steps::TUTORIAL_ID_BATTLE_SECOND_6,
                   .dim = Dim::Gray,
                   .hasSkipIcon = true,
                   .leavesDim = true},
                  [this, goOn] { offerFriend(goOn); });
    }

    // The battle rests here: goOn is called by nothing but the press on the icon. The gray left by
    // talk 29 stays until then.
    void offerFriend(const GoOn& goOn) {
        _friend = BattlePageUIMenu::makeFriendIcon(_context);
        lay(_friend.icon);
        lay(_friend.frame);
        // The padding moves x from the central 960 points to the real stage: with a padding of 80
        // the cursor points at 80 + 245 = 325.
        TutorialCommonImage::instance().showCursorTapBelow(ViewPort::instance().horizontalPadding() + FRIEND_CURSOR_X,
                                                           FRIEND_CURSOR_Y);
        onPress(*_friend.icon, [this, goOn] {
            // The flag has to stand before goOn() runs, or a battle that asks friendCall() on its
            // way would still hear None.
            _isFriendCalled = true;
            TutorialCommonImage::instance().hideCursorTapBelow();
            talk.setDim(Dim::None);
            goOn();
            _friend.frame->removeFromParent(true);
            // This handler belongs to the icon, so the icon goes last, when nothing the handler
            // holds is needed any more.
            _friend.icon->removeFromParent(true);
        });
    }

    FriendCall friendCall() override { return _isFriendCalled ? FriendCall::Called : FriendCall::None; }

    ActionPtr makeFriendEntry(GoOn completed) override {
        // The entry is not complete when its action ends but when talk 30 does. Units and
        // background are shown before completed(), so the battle goes on with a full stage.
        return stage::make<TutorialInBattleAddFriendAction>(_context, [this, completed] {
            talk.play({.id = 30, .step = Steps::TUTORIAL_ID_BATTLE_SECOND_7}, [this, completed] {
                _context.units->setUnitVisible(_context.battle, true);
                _context.container->setBgLayerVisible(true);
                completed();
            });
        });
    }

    // The giant has not fallen: it stands with an empty bar until the effect covers it.
    void afterBreath(const Plan& plan, GoOn goOn) override {
        // Without a target there is no giant to take away, and back() must not be called on an
        // empty list.
        if (plan.targets.empty()) return goOn();
        // The last target is taken for the giant. Only a plain pointer goes into the callbacks, so
        // its picture must outlive both the loading and the effect.
        BattleUnit* const giant = &_context.pictureOf(*plan.targets.back().unit);
        loadEffects(BOSS_EFFECTS, [this, giant, goOn] {
            // The effect stands 100 to the left of the giant: at x = 300 it plays at 200.
            playEffect({.pack = BOSS_EFFECTS,
                        .armature = "bossOut",
                        .place = {giant->x() + BOSS_OUT_X, giant->y()},
                        .atPeak = [giant] { giant->setVisible(false); },
                        .gone = goOn});
        });
    }

    ActionPtr makeQuestEnd(bool, GoOn) override {
        // Serves as the interlude of the result action: the result view opens when talk 31 ends,
        // because showResult is handed on as the end of that talk.
        const auto afterBanner = [this](const GoOn& showResult) {
            talk.play({.id = 31, .step = Steps::TUTORIAL_ID_BATTLE_SECOND_8, .dim = Dim::Black}, showResult);
        };
        return stage::make<TutorialResultAction>(_context, afterBanner, [this] {
            talk.play({.id = 32, .step = Steps::TUTORIAL_ID_BATTLE_SECOND_9, .hasSkipIcon = true}, [this] { leave(); });
        });
    }

    void leave() {
        // Two waits follow each other, the passing of the step and the fade to black. Each
        // callback is bound to the script separately, so a script that ends during either wait
        // opens no page.
        const GoOn openPrologue = whileAlive([] { PageController::addPage("TutorialProloguePage1"); });
        TutorialProgress::pass(Steps::TUTORIAL_ID_PROLOGUE_1, whileAlive([openPrologue] {
                                   TutorialCommonImage::instance().onBlackOutAnimation(openPrologue);
                               }));
    }

private:
    BattlePageUIMenu::FriendIcon _friend;
    bool _isFriendCalled = false;
};

} // namespace

std::shared_ptr<BattleScript> makeSecondBattleScript(BattleContext& context) {
    return stage::make<SecondBattleScript>(context);
}
